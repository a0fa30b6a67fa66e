#pragma once

// Adjustments that are three steps for the user and one for the pixels: hue, lightness and saturation end in
// one conversion, brightness, contrast and gamma in one table. The steps of a trio share a composite filter,
// which their parameter sets are linked to:
//
//     Algorithm_HueLightnessSaturationFilter composite;
//     composite.Enable(AlgorithmId::HUE, true);
//     infos.SetLinkedFilter(&composite);
//
// Every step hands its value to the composite filter. All but the last of the enabled ones copy the image,
// the last one applies all values at once.

#include <algorithm>
#include <array>
#include <memory>

#include "processing/algorithms/AlgorithmWithStrength.h"
#include "processing/algorithms/InfosTone.h"

class TrioFilter : public CompositeFilter {
  public:
    // False for an algorithm that is no part of the trio.
    bool Enable(int algorithmId, bool enabled);

    void SetPart(ParameterId::Enum parameter, int value) override;
    void ResetPart(ParameterId::Enum parameter) override;
    bool Process(const BufferTools* tools, const BDBuffer2D& input, BDBuffer2D& output) override;

  protected:
    using Values = std::array<int, 3>;

    // The first parts of the trio; the other two follow them.
    TrioFilter(int firstAlgorithmId, ParameterId::Enum firstParameter)
        : m_firstAlgorithmId(firstAlgorithmId), m_firstParameter(firstParameter) {}
    // The values of parts that are not enabled are 0.
    virtual bool Apply(const BufferTools* tools, const BDBuffer2D& input, BDBuffer2D& output,
                       const Values& values) const = 0;

  private:
    struct Part {
        int value = 0;
        bool enabled = false;
        bool isSet = false;  // since the values were last applied
    };
    Part* FindPart(int number) { return number >= 0 && number < 3 ? &m_parts[number] : nullptr; }

    const int m_firstAlgorithmId;
    const ParameterId::Enum m_firstParameter;
    std::array<Part, 3> m_parts;
};

// Hue in degrees, lightness and saturation from -100 to 100. For colour images of 8 bits.
class Algorithm_HueLightnessSaturationFilter : public TrioFilter {
  public:
    Algorithm_HueLightnessSaturationFilter() : TrioFilter(AlgorithmId::HUE, ParameterId::HLS_HUEVALUE) {}

  protected:
    bool Apply(const BufferTools* tools, const BDBuffer2D& input, BDBuffer2D& output,
               const Values& values) const override;
};

// From -128 to 127 each.
class Algorithm_BrightnessContrastGammaFilter : public TrioFilter {
  public:
    Algorithm_BrightnessContrastGammaFilter()
        : TrioFilter(AlgorithmId::BRIGHTNESS, ParameterId::BRIGHTNESSVALUE) {}

  protected:
    bool Apply(const BufferTools* tools, const BDBuffer2D& input, BDBuffer2D& output,
               const Values& values) const override;
};

// A step of a trio. The value is that of its parameter set, an Infos; without a linked filter it fails.
template <class Base, class Infos, int minimum, int maximum>
class AdjustmentStep : public Base {
  public:
    AdjustmentStep(const BufferTools* tools, int value)
        : Base(tools, std::clamp(value, minimum, maximum), minimum, maximum) {
        this->m_infos = std::make_unique<Infos>(this->GetStrength());
        this->m_infos->Validate();
    }
    bool SetInfos(const InfosBase& infos) override { return this->template TakeInfos<Infos>(infos); }

  protected:
    bool ProcessWithStrength(const BDBuffer2D& input, BDBuffer2D& output, int) override {
        const auto* infos = dynamic_cast<const Infos*>(this->GetInfos());
        CompositeFilter* filter = infos ? infos->GetLinkedFilter() : nullptr;
        if (!filter) return false;
        filter->SetPart(infos->GetParameters().front(), infos->GetAdjustment());
        return filter->Process(this->m_tools, input, output);
    }
};

using Algorithm_HueFilter = AdjustmentStep<AlgorithmFilterWithStrength, InfosHue, -180, 180>;
using Algorithm_LightnessFilter = AdjustmentStep<AlgorithmFilterWithStrength, InfosLightness, -100, 100>;
using Algorithm_SaturationFilter = AdjustmentStep<AlgorithmFilterWithStrength, InfosSaturation, -100, 100>;
