#pragma once

// Filters that a user steers with one strength: soften and sharpen, and relief for colour images.

#include "processing/algorithms/AlgorithmWithStrength.h"
#include "processing/algorithms/InfosEnhance.h"

// The strength is the one of the filter's own parameter set, an Infos; that of the constructor is its
// default.
template <class Infos, int minimum, int maximum>
class FilterWithInfos : public AlgorithmFilterWithStrength {
  public:
    FilterWithInfos(const BufferTools* tools, int strength)
        : AlgorithmFilterWithStrength(tools, std::clamp(strength, minimum, maximum), true) {
        m_infos = std::make_unique<Infos>(m_strength);
        m_infos->Validate();
    }
    int GetMinStrength() const override { return minimum; }
    int GetMaxStrength() const override { return maximum; }
    bool SetInfos(const InfosBase& infos) override { return this->template TakeInfos<Infos>(infos); }

  protected:
    bool ProcessChannel(const BDBuffer2D& input, BDBuffer2D& output, int strength, unsigned channel) final {
        const auto* infos = dynamic_cast<const Infos*>(GetInfos());
        BDBuffer2D source;
        BDBuffer2D destination;
        return input.GetPlane(source, static_cast<int>(channel)) &&
               output.GetPlane(destination, static_cast<int>(channel)) &&
               ProcessPlane(source, destination, infos ? infos->GetStrength() : strength);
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
