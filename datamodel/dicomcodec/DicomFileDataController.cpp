#include "datamodel/dicomcodec/DicomFileDataController.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

bool DicomFileDataController::PrepareInstance(InstanceDataRow&) { return true; }
bool DicomFileDataController::PrepareSeries(SeriesDataRow&) { return true; }
bool DicomFileDataController::PrepareEquipment(EquipmentDataRow&) { return true; }
bool DicomFileDataController::PrepareStudy(StudyDataRow&) { return true; }
bool DicomFileDataController::PreparePatient(PatientDataRow&) { return true; }

std::unique_ptr<DicomFileDataController> CreateFileDataController(SOPClass::Enum) {
    return std::make_unique<DicomFileDataController>();
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
