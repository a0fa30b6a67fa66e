#pragma once

// Filters that a user steers with one strength: soften and sharpen, and relief for colour images.

#include <algorithm>
#include <memory>

#include "processing/algorithms/AlgorithmWithStrength.h"
#include "processing/algorithms/InfosEnhance.h"
#include "processing/filters/ForEachPlane.h"

// The strength is that of the filter's own parameter set, an Infos.
template <class Infos, int minimum, int maximum>
class FilterWithInfos : public AlgorithmFilterWithStrength {
  public:
    FilterWithInfos(const BufferTools* tools, int strength)
        : AlgorithmFilterWithStrength(tools, std::clamp(strength, minimum, maximum), minimum, maximum) {
        m_infos = std::make_unique<Infos>(GetStrength());
        m_infos->Validate();
    }
    bool SetInfos(const InfosBase& infos) override { return TakeInfos<Infos>(infos); }
    bool SetStrength(int strength) override {
        if (!AlgorithmFilterWithStrength::SetStrength(strength)) return false;
        if (auto* infos = dynamic_cast<Infos*>(GetMutableInfos())) infos->SetStrength(strength);
        return true;
    }

  protected:
    bool ProcessWithStrength(const BDBuffer2D& input, BDBuffer2D& output, int strength) final {
        if (const auto* infos = dynamic_cast<const Infos*>(GetInfos())) strength = infos->GetStrength();
        return IsAllowed(strength) &&
               ForEachPlane(input, output, [&](const BDBuffer2D& source, const BDBuffer2D& destination) {
                   return ProcessPlane(source, destination, strength);
               });
    }
    virtual bool ProcessPlane(const BDBuffer2D& source, const BDBuffer2D& destination, int strength) = 0;
};

// Softens with a strength below 0 and sharpens above.
class Algorithm_SoftenSharpenFilter : public FilterWithInfos<InfosSoftenSharpenStrength, -128, 127> {
  public:
    using FilterWithInfos::FilterWithInfos;

  protected:
    bool ProcessPlane(const BDBuffer2D& source, const BDBuffer2D& destination, int strength) override;
};

class Algorithm_EmbossColorFilter : public FilterWithInfos<InfosEmbossColorStrength, 0, 10> {
  public:
    using FilterWithInfos::FilterWithInfos;

  protected:
    bool ProcessPlane(const BDBuffer2D& source, const BDBuffer2D& destination, int strength) override;
};
