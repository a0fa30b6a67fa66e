#pragma once

// An algorithm that one number drives: it has neither table nor pairs. A strength outside its limits makes
// Process fail before the output is touched.

#include "processing/algorithms/AlgorithmLut.h"

template <class Base>
class AlgorithmWithStrength : public Base {
  public:
    AlgorithmWithStrength(const BufferTools* tools, int strength, int minimum, int maximum)
        : Base(tools), m_strength(strength), m_minimum(minimum), m_maximum(maximum) {}

    int GetMinStrength() const { return m_minimum; }
    int GetMaxStrength() const { return m_maximum; }
    int GetStrength() const { return m_strength; }
    // Refuses a value outside the limits.
    virtual bool SetStrength(int strength) {
        if (!IsAllowed(strength)) return false;
        m_strength = strength;
        return true;
    }

    bool Init(const BDBuffer2D& input) override { return AlgorithmSingleInput::Init(input); }
    bool SetInput(const BDBuffer2D& input) override { return AlgorithmSingleInput::SetInput(input); }
    bool Process(BDBuffer2D& output) override {
        return this->CanProcessInto(output) && IsAllowed(m_strength) &&
               ProcessWithStrength(*this->m_input, output, m_strength);
    }

  protected:
    virtual bool ProcessWithStrength(const BDBuffer2D& input, BDBuffer2D& output, int strength) = 0;
    bool IsAllowed(int strength) const { return strength >= m_minimum && strength <= m_maximum; }

  private:
    int m_strength;
    const int m_minimum;
    const int m_maximum;
};

using AlgorithmLutWithStrength = AlgorithmWithStrength<AlgorithmLut>;
using AlgorithmFilterWithStrength = AlgorithmWithStrength<AlgorithmFilter>;
