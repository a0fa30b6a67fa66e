#pragma once

// Checks and completes rows before they become a new DICOM file: a missing value gets a default or is written
// empty, a contradiction is corrected, and every such finding is recorded. There is a controller for each SOP
// class that the suite knows more about; CreateFileDataController picks it.

#include <functional>
#include <memory>

#include "datamodel/adapters/DataErrors.h"
#include "datamodel/codes/SopClass.h"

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
    bool IsPresentInFile(int attributeId) const { return m_isPresent && m_isPresent(attributeId); }

  private:
    DataErrors m_errors;
    std::function<bool(int)> m_isPresent;
};

std::unique_ptr<DicomFileDataController> CreateFileDataController(SOPClass::Enum sopClass);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
