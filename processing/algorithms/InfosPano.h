#pragma once

// The parameter set of the panoramic jobs from PANOV2 on; one class serves all generations. It names the LUT
// job and the program of the exposure, works out the tuning of the multi-band pre-processing from the job,
// and carries the settings of the automatic tone curve.

#include <memory>

#include "processing/algorithms/InfosBase.h"
#include "processing/luts/PanoLutParameters.h"

struct PanoTuning {
    int level = 0;
    int sampleFrequency = 0;
    int gauss1FilterSize = 0;
    int gauss2FilterSize = 0;
    int sigma1x100 = 0;
    int sigma2x100 = 0;
    int histoBorder = 0;
    // At least one entry for each level.
    std::vector<int> k100Coeffs;
    std::vector<int> clip128Coeffs;

    bool operator==(const PanoTuning&) const = default;
};

struct PanoValues {
    int filterType = LutJobIndex::None;  // a LUT-job index
    int program = -1;                    // see PanoPrograms.h
    PanoTuning tuning;
    PanoLutParameters lutParameters;

    bool operator==(const PanoValues&) const = default;
};

class InfosPANOV2 : public InfosOf<InfosPANOV2, PanoValues> {
  public:
    // Valid only for the jobs PANOV2LINEAR to PANOV8HIGH. The set stays with the generation of this job.
    explicit InfosPANOV2(int lutJobIndex);

    bool Validate() override;
    bool IsSameKind(const InfosBase& other) const override;
    bool ClearList() override;
    std::span<const ParameterId::Enum> GetParameters() const override;
    std::string GetSummary() const override;

    int GetFilterType() const { return m_values.filterType; }
    std::string GetFilterTypeText() const { return LutJobIndexToString(m_values.filterType); }
    int GetProgram() const { return m_values.program; }
    const PanoTuning& GetTuning() const { return m_values.tuning; }
    const PanoLutParameters& GetPanoLutParameters() const { return m_values.lutParameters; }

    // Neither works the tuning out again; Validate does.
    void SetFilterType(int lutJobIndex) { m_values.filterType = lutJobIndex; }
    // Keeps the low 16 bits of each single value.
    void SetTuning(const PanoTuning& tuning);
    void SetPanoLutParameters(const PanoLutParameters& parameters) { m_values.lutParameters = parameters; }

  protected:
    bool SetFamilyValue(int id, const std::string& text) override;
    bool GetFamilyValue(int id, std::string& text) const override;
    bool SetDerivedValue(int id, const std::string& text) override;
    bool GetDerivedValue(int id, std::string& text) const override;

  private:
    bool ComputeDerived();
    bool StoreValue(int id, const std::string& text);

    int m_generation;
};
