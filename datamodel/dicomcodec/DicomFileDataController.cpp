#include "datamodel/dicomcodec/DicomFileDataController.h"

#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/dicomcodec/controllers/ControllerError.h"
#include "datamodel/dictionary/DicomDictionary.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

using Id = AttributeId;

bool DicomFileDataController::PrepareInstance(InstanceDataRow& instance) {
    CheckPresent(instance.SOPClassUID, Id::SOPClassUID);
    DicomFileMetaInformationDataType& meta = instance.FileMetaInformation;
    EnsureSameValue(meta.MediaStorageSOPClassUID, Id::MediaStorageSOPClassUID, instance.SOPClassUID);
    EnsureValue(instance.SOPInstanceUID, Id::SOPInstanceUID, UIDDataType(GenerateUID(UidKind::Instance)));
    EnsureSameValue(meta.MediaStorageSOPInstanceUID, Id::MediaStorageSOPInstanceUID, instance.SOPInstanceUID);
    EnsureValue(meta.TransferSyntaxUID, Id::TransferSyntaxUID, {TransferSyntax::ExplicitVRLittleEndian});
    return true;
}

bool DicomFileDataController::PrepareSeries(SeriesDataRow& series) {
    CheckPresent(series.Modality, Id::Modality);
    EnsureValue(series.SeriesInstanceUID, Id::SeriesInstanceUID, UIDDataType(GenerateUID(UidKind::Series)));
    WriteEvenIfEmpty(series.SeriesNumber);
    for (const auto& [position, related] : series.RelatedSeriesSequence) {
        CheckItemUid(related.StudyInstanceUID, Id::StudyInstanceUID, Id::RelatedSeriesSequence);
        CheckItemUid(related.SeriesInstanceUID, Id::SeriesInstanceUID, Id::RelatedSeriesSequence);
    }
    return true;
}

bool DicomFileDataController::PrepareEquipment(EquipmentDataRow& equipment) {
    WriteEvenIfEmpty(equipment.Manufacturer);
    return true;
}

bool DicomFileDataController::PrepareStudy(StudyDataRow& study) {
    EnsureValue(study.StudyInstanceUID, Id::StudyInstanceUID, UIDDataType(GenerateUID(UidKind::Study)));
    WriteEvenIfEmpty(study.StudyDate);
    WriteEvenIfEmpty(study.ReferringPhysiciansName);
    WriteEvenIfEmpty(study.StudyID);
    WriteEvenIfEmpty(study.AccessionNumber);
    return true;
}

bool DicomFileDataController::PreparePatient(PatientDataRow& patient) {
    WriteEvenIfEmpty(patient.PatientsName);
    WriteEvenIfEmpty(patient.PatientID);
    WriteEvenIfEmpty(patient.PatientsBirthDate);
    EnsureValue(patient.PatientsSex, Id::PatientsSex, {Sex::Other});
    return true;
}

void DicomFileDataController::Report(DataErrorSeverity::Enum severity, DataErrorKind::Enum kind,
                                     int attributeId, std::string text) {
    m_errors.Add(std::make_unique<DicomDataControllerError>(severity, kind, attributeId, std::move(text)));
}

void DicomFileDataController::ReportItemUid(int attributeId, int sequenceId) {
    Report(DataErrorSeverity::Error, DataErrorKind::AttributeMissingEmptyUsed, attributeId,
           "(within " + FormatAttributeTag(sequenceId) + " " +
               std::string(GetAttributeIdentifier(sequenceId)) + ")");
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
