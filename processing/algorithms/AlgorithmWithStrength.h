#pragma once

// An algorithm that one number drives: it has neither table nor pairs. A strength outside its limits makes
// Process fail before the output is touched.

#include "processing/algorithms/AlgorithmLut.h"

template <class Base>
class AlgorithmWithStrength : public Base {
  public:
    // With perChannel the channels are processed one by one even where ProcessChannels does all at once.
    AlgorithmWithStrength(const BufferTools* tools, int strength, bool perChannel)
        : Base(tools), m_strength(strength), m_perChannel(perChannel) {}

    virtual int GetMinStrength() const = 0;
    virtual int GetMaxStrength() const = 0;
    int GetStrength() const { return m_strength; }
    // Refuses a value outside the limits.
    bool SetStrength(int strength) {
        if (!IsAllowed(strength)) return false;
        m_strength = strength;
        return true;
    }

    bool Init(const BDBuffer2D& input) override { return AlgorithmSingleInput::Init(input); }
    bool SetInput(const BDBuffer2D& input) override { return AlgorithmSingleInput::SetInput(input); }
    bool Process(BDBuffer2D& output) override {
        if (!this->CanProcessInto(output) || !IsAllowed(m_strength)) return false;
        return m_perChannel ? ProcessEachChannel(*this->m_input, output, m_strength)
                            : ProcessChannels(*this->m_input, output, m_strength);
    }

  protected:
    // All channels; as it stands one after the other, up to the first failure.
    virtual bool ProcessChannels(const BDBuffer2D& input, BDBuffer2D& output, int strength) {
        return ProcessEachChannel(input, output, strength);
    }
    virtual bool ProcessChannel(const BDBuffer2D& input, BDBuffer2D& output, int strength,
                                unsigned channel) = 0;

    int m_strength;

  private:
    bool IsAllowed(int strength) const {
        return strength >= GetMinStrength() && strength <= GetMaxStrength();
    }
    bool ProcessEachChannel(const BDBuffer2D& input, BDBuffer2D& output, int strength) {
        for (int channel = 0; channel < input.components; ++channel) {
            if (!ProcessChannel(input, output, strength, static_cast<unsigned>(channel))) return false;
        }
        return true;
    }

    const bool m_perChannel;
};

using AlgorithmLutWithStrength = AlgorithmWithStrength<AlgorithmLut>;
using AlgorithmFilterWithStrength = AlgorithmWithStrength<AlgorithmFilter>;
