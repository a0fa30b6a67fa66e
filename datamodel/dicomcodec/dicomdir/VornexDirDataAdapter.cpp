#include "datamodel/dicomcodec/dicomdir/VornexDirDataAdapter.h"

#include <algorithm>
#include <exception>
#include <memory>
#include <vector>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/dicomcodec/DataSetTexts.h"
#include "datamodel/dicomcodec/DicomStreamReader.h"
#include "datamodel/dicomcodec/dicomdir/DirectoryRecords.h"
#include "datamodel/dicomcodec/dicomdir/RecordMapping.h"
#include "datamodel/values/Paths.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Type = DirectoryRecordType;

// Reads records into rows of the data set; each function gives false when the data set does not take one.
// A record that repeats another is no fault: the files below it are listed too.
class RecordReader {
  public:
    RecordReader(PatientDataSet& dataSet, std::string folder)
        : m_dataSet(dataSet), m_folder(std::move(folder)) {}

    bool ReadPatient(const DirectoryRecord& record) {
        PatientDataRow* const row = m_dataSet.NewPatientRow();
        if (!row) return false;
        Map(record, [row](ElementMapper& map) { MapPatientRecord(map, *row); });
        PatientDataRow* const known = m_dataSet.FindPatient(*row);
        PatientDataRow& patient = known ? *known : *row;
        return (known || m_dataSet.AddPatient(row, false)) &&
               ReadLower(record, [&](const DirectoryRecord& study) { return ReadStudy(study, patient); });
    }

  private:
    template <typename MapRecord>
    static void Map(const DirectoryRecord& record, MapRecord mapRecord) {
        const MultiCharSetDataType charSets = GetDeclaredCharSets(*record.item);
        ElementMapper map(ElementMapper::Direction::Read, *record.item, charSets);
        mapRecord(map);
    }

    template <typename ReadRecord>
    static bool ReadLower(const DirectoryRecord& record, ReadRecord readRecord) {
        return std::all_of(record.lower.begin(), record.lower.end(), readRecord);
    }

    bool ReadStudy(const DirectoryRecord& record, PatientDataRow& patient) {
        StudyDataRow* const row = m_dataSet.NewStudyRow();
        if (!row) return false;
        Map(record, [row](ElementMapper& map) { MapStudyRecord(map, *row); });
        return m_dataSet.AddStudy(&patient, row, false) &&
               ReadLower(record, [&](const DirectoryRecord& series) { return ReadSeries(series, *row); });
    }

    bool ReadSeries(const DirectoryRecord& record, StudyDataRow& study) {
        const SOPClassValue anyClass(SOPClass::Unknown);
        SeriesDataRow* const row = m_dataSet.NewSeriesRow(anyClass);
        EquipmentDataRow* const equipment = m_dataSet.NewEquipmentRow(anyClass);
        if (!row || !equipment) return false;
        Map(record, [&](ElementMapper& map) { MapSeriesRecord(map, *row, *equipment); });
        return m_dataSet.AddSeries(&study, row, false) && m_dataSet.AddEquipment(row, equipment) &&
               ReadLower(record,
                         [&](const DirectoryRecord& instance) { return ReadInstance(instance, *row); });
    }

    bool ReadInstance(const DirectoryRecord& record, SeriesDataRow& series) {
        const SOPClass::Enum sopClass = GetSOPClass(record.type);
        if (sopClass == SOPClass::Unknown) return true;
        InstanceDataRow* const row = m_dataSet.NewInstanceRow(SOPClassValue(sopClass));
        if (!row) return false;
        row->SpecificCharacterSet = GetDeclaredCharSets(*record.item);
        Map(record, [row](ElementMapper& map) { MapInstanceRecord(map, *row); });
        const std::string path = ResolveStoredPath(m_folder, row->ReferencedFileID.GetValue());
        if (!path.empty()) row->SourceFile.SetValue(path);
        return m_dataSet.AddInstance(&series, row, false);
    }

    // The class of row for a type of record; Unknown for records that the data model has no rows for.
    static SOPClass::Enum GetSOPClass(Type::Enum type) {
        switch (type) {
            case Type::Image:
                return SOPClass::UnknownImageStorage;
            case Type::RawData:
                return SOPClass::RawDataStorage;
            case Type::EncapsulatedDocument:
                return SOPClass::EncapsulatedPDFStorage;
            default:
                return SOPClass::Unknown;
        }
    }

    PatientDataSet& m_dataSet;
    std::string m_folder;
};

// Fills a new record in the character sets of an instance, or in UTF-8 when those cannot hold its texts.
template <typename MapRecord>
void FillRecord(NewDirectoryRecord& record, const MultiCharSetDataType& charSets, MapRecord mapRecord) {
    if (!record.values.IsEmpty()) return;
    MultiCharSetDataType used = charSets;
    ElementMapper map(ElementMapper::Direction::Write, record.values, used);
    mapRecord(map);
    if (map.HasLostText()) {
        used = MultiCharSetDataType(CharSet::Utf8);
        record.values.Clear();
        ElementMapper again(ElementMapper::Direction::Write, record.values, used);
        mapRecord(again);
    }
    if (used.IsWriteNeeded(true)) WriteValue(record.values, AttributeId::SpecificCharacterSet, used, used);
}

bool AddInstance(NewDirectoryRecord& root, InstanceDataRow& instance) {
    SeriesDataRow* const series = GetSeriesOfInstance(&instance);
    StudyDataRow* const study = GetStudyOfSeries(series);
    PatientDataRow* const patient = GetPatientOfStudy(study);
    EquipmentDataRow* const equipment = GetEquipmentOfSeries(series);
    if (!patient || !equipment) return false;

    const MultiCharSetDataType& charSets = instance.SpecificCharacterSet;
    const auto key = [](const DataRow& row) { return std::to_string(row.GetNumber()); };
    NewDirectoryRecord& patientRecord = root.FindOrAdd(key(*patient), Type::Patient);
    FillRecord(patientRecord, charSets, [&](ElementMapper& map) { MapPatientRecord(map, *patient); });
    NewDirectoryRecord& studyRecord = patientRecord.FindOrAdd(key(*study), Type::Study);
    FillRecord(studyRecord, charSets, [&](ElementMapper& map) { MapStudyRecord(map, *study); });
    NewDirectoryRecord& seriesRecord = studyRecord.FindOrAdd(key(*series), Type::Series);
    FillRecord(seriesRecord, charSets,
               [&](ElementMapper& map) { MapSeriesRecord(map, *series, *equipment); });
    NewDirectoryRecord& record = seriesRecord.FindOrAdd(key(instance), GetRecordType(instance));
    FillRecord(record, charSets, [&](ElementMapper& map) { MapInstanceRecord(map, instance); });
    return true;
}

}  // namespace

bool VornexDirDataAdapter::ReadRecords(PatientDataSet& dataSet) {
    const std::shared_ptr<const IDataStream> stream = FileInputDataStream::Open(GetPath());
    DicomDataSet root;
    const DicomReadResult read = stream ? ReadDicomDataSet(stream, root) : DicomReadResult();
    // Files that a damaged directory no longer lists would be missing without a word.
    if (read.status != DicomReadResult::Complete || (!read.everything && !AreAllLinksSound(root)))
        return false;
    const std::vector<DirectoryRecord> patients = ReadDirectoryRecords(root);
    RecordReader reader(dataSet, GetDirectoryPart(GetPath()));
    return !patients.empty() &&
           std::all_of(patients.begin(), patients.end(),
                       [&reader](const DirectoryRecord& record) { return reader.ReadPatient(record); });
}

bool VornexDirDataAdapter::WriteRows(const DataCollection<InstanceDataRow*>& instances) {
    constexpr FileSetDescription fileSet{"SOME_LABEL", "README.XML", "ISO_IR 192"};
    std::vector<InstanceDataRow*> rows(instances.begin(), instances.end());
    std::stable_sort(rows.begin(), rows.end(), [](const InstanceDataRow* a, const InstanceDataRow* b) {
        return a->ReferencedFileID.GetValue() < b->ReferencedFileID.GetValue();
    });
    try {
        NewDirectoryRecord root;
        return std::all_of(rows.begin(), rows.end(),
                           [&root](InstanceDataRow* row) { return AddInstance(root, *row); }) &&
               WriteDicomDir(GetPath(), root, fileSet);
    } catch (const std::exception&) {
        return false;
    }
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
