#pragma once

// The sharpening filters that work by the size of detail.

#include <string>
#include <string_view>

#include "processing/algorithms/Algorithm.h"
#include "processing/filters/MultiResolution.h"

class Algorithm_EnhanceFilter : public AlgorithmFilter {
  public:
    Algorithm_EnhanceFilter(const BufferTools* tools, int mode);

    bool Process(BDBuffer2D& output) override;
    // Takes the mode of the set; the filter's own set stays.
    bool SetInfos(const InfosBase& infos) override;

  protected:
    SubbandGains m_gains;

  private:
    int m_mode;
};

// The same with gains of the user's.
class Algorithm_EnhanceFilterForTuning : public Algorithm_EnhanceFilter {
  public:
    explicit Algorithm_EnhanceFilterForTuning(const BufferTools* tools);

    bool SetInfos(const InfosBase& infos) override;
    void SetGains(const SubbandGains& gains) { m_gains = gains; }
};

// For samples of 12 bits; others need an adapter.
class Algorithm_MultiResolutionFilter : public AlgorithmFilter {
  public:
    Algorithm_MultiResolutionFilter(const BufferTools* tools, int preset);

    bool Process(BDBuffer2D& output) override;
    // Takes the preset of the set, unless the filter was made for CR intra-oral images.
    bool SetInfos(const InfosBase& infos) override;
    // Only for the preset CUSTOM_MODE.
    bool SetParameters(const MultiResolutionParameters& parameters);

  private:
    int m_preset;
    const bool m_keepsPreset;
    MultiResolutionParameters m_parameters{};
};

// Names of the modes DEFAULT to CRIO_ENHANCE. Back from a name in any letter case; -1 for no name.
std::string EnhanceModeToName(int mode, const std::string& defaultText);
int EnhanceModeFromName(std::string_view name);
