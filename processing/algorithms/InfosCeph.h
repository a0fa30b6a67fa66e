#pragma once

// Parameter sets of the cephalometric jobs. A user chooses the LUT job, the program and a strength of 1 to
// 6; the set works out the tuning of the filters from them. Settings files may then replace the tuning.
// Algorithms only read it.

#include "processing/algorithms/CrFamilies.h"
#include "processing/algorithms/InfosBase.h"

struct CephTuning {
    int clip128 = 0;
    int level = 0;
    int k100 = 0;
    int sampleFrequency = 0;
    int gauss1FilterSize = 0;
    int sigma1x100 = 0;
    int s100 = 0;
    int s200 = 0;
    int histoBorder = 0;
    bool submentoVertex = false;
    // One entry for each level; the algorithms refuse any other number.
    std::vector<int> clip128Coeffs;
    std::vector<int> k100Coeffs;
    std::vector<double> deCoeffs;

    bool operator==(const CephTuning&) const = default;
};

struct CephValues {
    int filterType = LutJobIndex::None;  // a LUT-job index
    int program = CrFamily::CRFAMILY;
    int strength = 0;
    int ecartType = 0;  // only of InfosCRCEPH
    CephTuning tuning;

    bool operator==(const CephValues&) const = default;
};

class InfosCEPHV2 : public InfosOf<InfosCEPHV2, CephValues> {
  public:
    InfosCEPHV2(int lutJobIndex, int program, int strength);

    bool Validate() override;
    bool IsSameKind(const InfosBase& other) const override;
    void CopyWithDefaults(const InfosBase& other) override;
    bool ClearList() override;
    std::span<const ParameterId::Enum> GetParameters() const override;
    std::string GetSummary() const override;

    int GetFilterType() const { return m_values.filterType; }
    std::string GetFilterTypeText() const { return LutJobIndexToString(m_values.filterType); }
    int GetProgram() const { return m_values.program; }
    std::string GetProgramText() const { return CrFamilyIdToName(m_values.program); }
    int GetFilterStrength() const { return m_values.strength; }
    const CephTuning& GetTuning() const { return m_values.tuning; }

    // None of these works the tuning out again; Validate does.
    void SetFilterType(int lutJobIndex) { m_values.filterType = lutJobIndex; }
    void SetProgram(int program) { m_values.program = program; }
    bool SetFilterStrength(int strength);  // 1 to 6
    // Keeps the low 16 bits of each single value.
    void SetTuning(const CephTuning& tuning);
    // Makes the lists follow the single values of a tuning that was set by hand.
    void RebuildCoeffs() { ComputeCoeffs(m_values.tuning); }

  protected:
    // The tuning for the filter type, program and strength, without the lists.
    virtual CephTuning ComputeTuning() const;
    // The lists for the other values of a tuning.
    virtual void ComputeCoeffs(CephTuning& tuning) const;

    bool SetFamilyValue(int id, const std::string& text) override;
    bool GetFamilyValue(int id, std::string& text) const override;
    bool SetDerivedValue(int id, const std::string& text) override;
    bool GetDerivedValue(int id, std::string& text) const override;

  private:
    int m_defaultStrength;
};

class InfosCEPHV3 : public InfosCEPHV2 {
  public:
    using InfosCEPHV2::InfosCEPHV2;
    bool IsSameKind(const InfosBase& other) const override;

  protected:
    CephTuning ComputeTuning() const override;
    void ComputeCoeffs(CephTuning& tuning) const override;
};

class InfosCEPHV4 : public InfosCEPHV3 {
  public:
    InfosCEPHV4();

  protected:
    void ComputeCoeffs(CephTuning& tuning) const override;
};

// Adds the width of a blur that comes before everything else, in hundredths of a pixel.
class InfosCRCEPH : public InfosCEPHV2 {
  public:
    InfosCRCEPH(int lutJobIndex, int ecartType, int strength);

    bool IsSameKind(const InfosBase& other) const override;
    void CopyFrom(const InfosBase& other) override;
    bool IsEqual(const InfosBase& other) const override;
    std::span<const ParameterId::Enum> GetParameters() const override;

    int GetEcartType() const { return m_values.ecartType; }
    void SetEcartType(int ecartType) { m_values.ecartType = ecartType; }

  protected:
    bool SetFamilyValue(int id, const std::string& text) override;
    bool GetFamilyValue(int id, std::string& text) const override;
    bool SetDerivedValue(int id, const std::string& text) override;
};
