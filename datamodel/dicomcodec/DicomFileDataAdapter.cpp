#include "datamodel/dicomcodec/DicomFileDataAdapter.h"

#include <algorithm>

#include "datamodel/adapters/AddPatientRows.h"
#include "datamodel/adapters/DataTransformer.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/dicomcodec/DataSetTexts.h"
#include "datamodel/dicomcodec/DicomElementWalk.h"
#include "datamodel/dicomcodec/DicomStreamWriter.h"
#include "datamodel/dicomcodec/PixelDataAccess.h"
#include "datamodel/dicomcodec/mapping/RowMapping.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

SOPClassValue ChooseSOPClass(const DicomDataSet& dataSet, SOPClass::Enum requested) {
    if (requested != SOPClass::Unknown) return SOPClassValue(requested);
    SOPClassValue sopClass;
    if (ReadValue(dataSet, AttributeId::SOPClassUID, sopClass) && !sopClass.IsEmpty()) return sopClass;
    CodedStringDataType<Modality::Enum> modality;
    ReadValue(dataSet, AttributeId::Modality, modality);
    return SOPClassValue(SOPClass::FromModality(modality.GetValue()));
}

// A file without a meta group is described as if it had one.
void CompleteFileMetaInformation(InstanceDataRow& row) {
    DicomFileMetaInformationDataType& meta = row.FileMetaInformation;
    if (!meta.MediaStorageSOPClassUID.IsEmpty() || !meta.MediaStorageSOPInstanceUID.IsEmpty() ||
        !meta.TransferSyntaxUID.IsEmpty())
        return;
    meta.MediaStorageSOPClassUID = row.SOPClassUID;
    meta.MediaStorageSOPInstanceUID.AssignIfSet(row.SOPInstanceUID);
    meta.TransferSyntaxUID =
        CodedStringDataType<TransferSyntax::Enum>(TransferSyntax::ImplicitVRLittleEndian);
}

bool DecodePixels(const DicomDataSet& dataSet, InstanceDataRow& row, const FillRequest& request) {
    constexpr int frames = FillOption::IconAndFrame | FillOption::OneFrame | FillOption::AllFrames;
    const bool wanted = row.IsKind(DataRowKind::RawData) ||
                        (row.IsKind(DataRowKind::Image) && (request.options & frames) != 0);
    if (!wanted) return true;
    const auto& transferSyntax = row.FileMetaInformation.TransferSyntaxUID;
    if (transferSyntax.IsEmpty()) return false;
    const auto decoder = DataTransformerModule::CreateDataTransformerDecoder(
        FindPixelSyntax(dataSet, transferSyntax.GetValue()), request.rowAlignment, request.layout);
    return decoder && decoder->DecodeImage(row);
}

}  // namespace

DicomReadResult DicomFileDataAdapter::Load(const std::string& path, DicomDataSet& dataSet) const {
    const std::shared_ptr<const IDataStream> stream = FileInputDataStream::Open(path);
    return stream ? ReadDicomDataSet(stream, dataSet) : DicomReadResult();
}

bool DicomFileDataAdapter::Save(const DicomDataSet& dataSet, DicomEncoding encoding) const {
    return SaveDicomFile(m_path, dataSet, encoding);
}

bool DicomFileDataAdapter::OpenForReading() {
    return Guard([this] {
        Close();
        const bool usable = Load(m_path, m_dataSet).IsUsable(m_dataSet);
        if (usable) m_charSets = GetDeclaredCharSets(m_dataSet);
        return usable;
    });
}

void DicomFileDataAdapter::Close() {
    m_dataSet.Clear();
    m_charSets = MultiCharSetDataType();
}

bool DicomFileDataAdapter::Fill(PatientDataSet& dataSet, DataCollection<InstanceDataRow*>& instances,
                                const FillRequest& request) {
    instances.Clear();
    const bool filled = Guard([&] {
        if (!OpenForReading()) return false;
        const SOPClassValue sopClass = ChooseSOPClass(m_dataSet, request.sopClass);
        const auto rows = NewInstanceWithParents(dataSet, sopClass);
        if (!rows) return false;
        ElementMapper map(ElementMapper::Direction::Read, m_dataSet, m_charSets);
        MapPatientRow(map, *rows->patient);
        MapStudyRow(map, *rows->study);
        MapSeriesRow(map, *rows->series);
        MapEquipmentRow(map, *rows->equipment);
        MapInstanceRow(map, *rows->instance, {request});
        CompleteFileMetaInformation(*rows->instance);
        rows->instance->SourceFile.SetValue(m_path);
        return !map.HasFailed() && DecodePixels(m_dataSet, *rows->instance, request) &&
               AddRowsToPatientDataSet(dataSet, *rows, request.options, instances);
    });
    Close();
    return filled;
}

bool DicomFileDataAdapter::FillDataSet(DataSet& dataSet) {
    auto* const patients = dynamic_cast<PatientDataSet*>(&dataSet);
    DataCollection<InstanceDataRow*> instances;
    return patients && Fill(*patients, instances, {});
}

bool DicomFileDataAdapter::UpdateCustomData(InstanceDataRow& row, const std::string& key) {
    const bool loaded =
        Guard([&] { return OpenForReading() && LoadCustomDataValues(m_dataSet, row.CustomData, key); });
    Close();
    return loaded;
}

bool DicomFileDataAdapter::Traverse(CallbackHandler& handler) {
    return Guard([&] {
        Close();
        const DicomReadResult read = Load(m_path, m_dataSet);
        const bool finished = WalkElements(m_dataSet, handler);
        Close();
        return finished && read.IsSound();
    });
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
