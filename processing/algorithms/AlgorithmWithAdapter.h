#pragma once

// Runs an algorithm at the sample depth that it was tuned for. The adapter converts the input to the working
// depth, lets the wrapped algorithm process that copy, and converts the result to the depth of the output;
// windows are given and taken on the scale of the caller's image.
//
//     AlgorithmFilterWithAdapter filter(tools, std::move(multiResolution), 12);
//     filter.Run(image, output);
//
// Depths are 8 to 16 bits, and 32. Between any two from 9 to 16 bits each plane is stretched from its own
// lowest and highest sample to the whole range; all other conversions shift.
//
// When the wrapped algorithm fails, the output shows the input with a warning mark in its corners.

#include <memory>

#include "processing/algorithms/AlgorithmLut.h"

template <class Base>
class AlgorithmWithAdapter : public Base {
  public:
    // Working depth 0: that of the input.
    AlgorithmWithAdapter(const BufferTools* tools, std::unique_ptr<Base> wrapped, int workingBits);

    // The wrapped algorithm sees the converted image here and keeps it until the next Init or Reset: a
    // parameter may change in between, and the next Process shows it.
    bool Init(const BDBuffer2D& input) override;
    bool SetInput(const BDBuffer2D& input) override;
    bool Process(BDBuffer2D& output) override;
    bool Finish() override { return m_wrapped && m_wrapped->Finish(); }
    bool Reset() override;

    bool SetParameter(int value, int value2, unsigned channel) override;
    bool ApplyDefaultParameters() override;
    int GetDefaultValue(unsigned channel) const override;
    int GetDefaultValue2(unsigned channel) const override;
    int GetValue(unsigned channel) const override;
    int GetValue2(unsigned channel) const override;
    unsigned GetChannelCount() const override { return m_wrapped ? m_wrapped->GetChannelCount() : 0; }

    const BDLut* GetLut() const override { return m_wrapped ? m_wrapped->GetLut() : nullptr; }
    bool ProducesColor() const override { return m_wrapped && m_wrapped->ProducesColor(); }
    const InfosBase* GetInfos() const override { return m_wrapped ? m_wrapped->GetInfos() : nullptr; }
    InfosBase* GetMutableInfos() override { return m_wrapped ? m_wrapped->GetMutableInfos() : nullptr; }
    bool SetInfos(const InfosBase& infos) override { return m_wrapped && m_wrapped->SetInfos(infos); }

    // The last Process gave the input with the warning mark.
    bool HasWarned() const { return m_warned; }

  protected:
    const std::unique_ptr<Base> m_wrapped;

  private:
    bool ProcessAtWorkingDepth(BDBuffer2D& output);
    int ToWorkingDepth(int value) const;
    int ToInputDepth(int value) const;

    const int m_requestedBits;
    int m_workingBits = 0;
    bool m_initialised = false;  // the wrapped algorithm took the present input
    bool m_warned = false;
    BDImage m_workingInput;  // empty when the input has the working depth
    // The result at the working depth: in the memory of the output where the samples have the same size.
    BDBuffer2D m_resultInOutput;
    BDImage m_workingOutput;
};

class AlgorithmLutWithAdapter : public AlgorithmWithAdapter<AlgorithmLut> {
  public:
    using AlgorithmWithAdapter::AlgorithmWithAdapter;

    int GetLutJobIndex() const override;
    bool IsDefault(unsigned channel) const override;
    // The window that Init found.
    bool GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) override;
    bool FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) override;
};

using AlgorithmFilterWithAdapter = AlgorithmWithAdapter<AlgorithmFilter>;

// Copies its input.
class Algorithm_IdentityFilter : public AlgorithmFilter {
  public:
    using AlgorithmFilter::AlgorithmFilter;
    bool Process(BDBuffer2D& output) override;
};

// A value of one depth on the scale of another, to the nearest; false for a depth of 0.
bool ScaleValue(int value, int fromBits, int toBits, int& result);
