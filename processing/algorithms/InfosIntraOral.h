#pragma once

// Parameter sets of the intra-oral jobs.

#include "processing/algorithms/InfosBase.h"

struct QvtValues {
    // Sample values of the sensor; -1 when not known.
    int darkValue = -1;
    int saturationValue = -1;
    int pixelPaddingValue = -1;

    bool operator==(const QvtValues&) const = default;
};

// The calibration of an intra-oral sensor. The set's type is the number of generations by which the user
// shifts the LUT job, TIMESHIFTINDEX.
class InfosQVT : public InfosOf<InfosQVT, QvtValues> {
  public:
    InfosQVT(int darkValue, int saturationValue, int pixelPaddingValue);

    bool Validate() override { return SetValid(true); }
    bool ClearList() override;
    std::span<const ParameterId::Enum> GetParameters() const override;
    std::string GetSummary() const override;

    bool CanShiftLutJob() const override { return true; }
    // The same mode of the sensor generation that lies shift generations away.
    bool ShiftLutJob(int job, int shift, int& shiftedJob) const override;
    bool GetLutJobShiftRange(int job, int& lowest, int& highest) const override;

    int GetDarkValue() const { return m_values.darkValue; }
    int GetSaturationValue() const { return m_values.saturationValue; }
    int GetPixelPaddingValue() const { return m_values.pixelPaddingValue; }
    void SetDarkValue(int value) { m_values.darkValue = value; }
    void SetSaturationValue(int value) { m_values.saturationValue = value; }
    void SetPixelPaddingValue(int value) { m_values.pixelPaddingValue = value; }

  protected:
    bool SetFamilyValue(int id, const std::string& text) override;
    bool GetFamilyValue(int id, std::string& text) const override;
};

// The QVT jobs as a table: a row for each sensor generation, QVT5 to QVT9, a column for each mode.
bool QvtLutJobToSensorIndex(int job, int& row);
bool QvtLutJobToMode(int job, int row, int& column);
bool QvtModeToLutJob(int column, int row, int& job);
// The range of GetLutJobShiftRange; 0 for a job that is not in the table.
int QvtLutJobValueMin(int job);
int QvtLutJobValueMax(int job);

// What the external processing says of its last run.
struct CrioProcessingResult {
    bool processed = false;
    bool flag = false;
    float real = 0;
    float secondReal = 0;

    bool operator==(const CrioProcessingResult&) const = default;
};

struct CrioValues {
    int filterType = LutJobIndex::None;  // a LUT-job index
    int ecartType100 = 0;
    int margin = 0;
    int minThreshold = 0;
    int maxThreshold = 0;
    // The window that the algorithm found, or that it must use when the flag beside it is set.
    int lutComputedMin = 0;
    int lutComputedMax = 0;
    bool keepLutComputedMin = false;
    bool keepLutComputedMax = false;
    float power = 0;
    int preprocessingLevel = 0;  // -1: from the size of the table
    CrioProcessingResult processingResult;
    int extensionCode = -1;  // packed settings word of the external processing; -1 when not given
    std::string versionNumber;
    std::string presentationState;

    bool operator==(const CrioValues&) const = default;
};

// Settings of the CR intra-oral jobs. The algorithm writes the window it used back into its set.
class InfosCRIO : public InfosOf<InfosCRIO, CrioValues> {
  public:
    InfosCRIO(int lutJobIndex, int ecartType100);

    bool Validate() override { return SetValid(ComputeDerived()); }
    void CopyWithDefaults(const InfosBase& other) override;
    bool ClearList() override;
    std::span<const ParameterId::Enum> GetParameters() const override;
    std::string GetSummary() const override;

    const CrioValues& GetCrioValues() const { return m_values; }
    // Stores them as they are; Validate works out what follows from the filter type.
    CrioValues& EditCrioValues() { return m_values; }

    int GetFilterType() const { return m_values.filterType; }
    std::string GetFilterTypeText() const { return LutJobIndexToString(m_values.filterType); }
    int GetPowerX100() const;  // to the nearest; as a parameter text the power is cut
    bool KeepsLutComputed() const { return m_values.keepLutComputedMin && m_values.keepLutComputedMax; }
    // The settings word for the external processing: the stored one, or one from version and state.
    int ResolveExtensionCode() const;

  protected:
    bool SetFamilyValue(int id, const std::string& text) override;
    bool GetFamilyValue(int id, std::string& text) const override;
    bool SetDerivedValue(int id, const std::string& text) override;
    bool GetDerivedValue(int id, std::string& text) const override;

  private:
    bool ComputeDerived();

    int m_defaultEcartType100;
};
