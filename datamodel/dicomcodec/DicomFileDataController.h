#pragma once

// Checks and completes rows before they become a new DICOM file: a missing value gets a default or is written
// empty, a contradiction is corrected, and every such finding is recorded. There is a controller for each SOP
// class that the suite knows more about; CreateFileDataController picks it.

#include <functional>
#include <memory>
#include <string>

#include "datamodel/adapters/DataErrors.h"
#include "datamodel/codes/SopClass.h"
#include "datamodel/values/MultiDataType.h"

namespace BrelmontDental::DataModule {
class EquipmentDataRow;
class InstanceDataRow;
class PatientDataRow;
class SeriesDataRow;
class StudyDataRow;
}  // namespace BrelmontDental::DataModule

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

class DicomFileDataController {
  public:
    virtual ~DicomFileDataController() = default;

    // These get copies of the rows, which they may change. False when the row cannot be written at all. They
    // are called in this order, for rows that are linked to each other.
    virtual bool PrepareInstance(InstanceDataRow& instance);
    virtual bool PrepareSeries(SeriesDataRow& series);
    virtual bool PrepareEquipment(EquipmentDataRow& equipment);
    virtual bool PrepareStudy(StudyDataRow& study);
    virtual bool PreparePatient(PatientDataRow& patient);

    DataErrors& GetErrors() { return m_errors; }

    // For an update of a file: tells which attributes the file has with a value. Checks pass over those when
    // the row has none, since the row holds only what changes.
    void SetPresenceTest(std::function<bool(int attributeId)> isPresent) {
        m_isPresent = std::move(isPresent);
    }

  protected:
    void Report(DataErrorSeverity::Enum severity, DataErrorKind::Enum kind, int attributeId,
                std::string text = {});
    void ReportWrongValue(int attributeId, std::string value) {
        Report(DataErrorSeverity::Error, DataErrorKind::WrongValue, attributeId, std::move(value));
    }

    // An empty value that is modified is written as an empty element.
    template <typename Value>
    static void WriteEvenIfEmpty(Value& value) {
        if (IsItemEmpty(value)) value.SetModified(true);
    }
    // For attributes that a file must have, if only empty: a missing one is an error.
    template <typename Value>
    void CheckPresent(Value& value, int attributeId) {
        if (!IsMissing(value, attributeId)) return;
        Report(DataErrorSeverity::Error, DataErrorKind::AttributeMissingEmptyUsed, attributeId);
        value.SetModified(true);
    }
    template <typename Value>
    void EnsureValue(Value& value, int attributeId, const Value& replacement) {
        if (!IsMissing(value, attributeId)) return;
        Report(DataErrorSeverity::Error, DataErrorKind::AttributeMissingDefaultUsed, attributeId,
               replacement.ToString());
        value = replacement;
    }
    // The value must be that of the reference, and becomes it.
    template <typename Value>
    void EnsureSameValue(Value& value, int attributeId, const Value& reference) {
        if (IsItemEmpty(value)) return EnsureValue(value, attributeId, reference);
        if (value.IsEqual(reference)) return;
        ReportWrongValue(attributeId, value.ToString());
        value = reference;
    }
    // Finds references that name nothing. They are written as they are.
    template <typename Value>
    void CheckItemUid(const Value& uid, int attributeId, int sequenceId) {
        if (uid.IsEmpty()) ReportItemUid(attributeId, sequenceId);
    }

    bool IsUpdating() const { return m_isPresent != nullptr; }
    template <typename Value>
    bool IsMissing(const Value& value, int attributeId) const {
        return IsItemEmpty(value) && !(m_isPresent && m_isPresent(attributeId));
    }

  private:
    void ReportItemUid(int attributeId, int sequenceId);

    DataErrors m_errors;
    std::function<bool(int)> m_isPresent;
};

// Never null.
std::unique_ptr<DicomFileDataController> CreateFileDataController(SOPClass::Enum sopClass);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
