#include "datamodel/toolkit/EtiamDirDataAdapter.h"

#include <memory>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/toolkit/ToolkitNodes.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

// Texts of one record, in the character sets that it declares.
class RecordTexts {
  public:
    RecordTexts(const DcmAcc32& toolkit, DcmNode* record) {
        MultiCharSetDataType declared;
        ReadNodeAttribute(toolkit, record, AttributeId::SpecificCharacterSet, MultiCharSetDataType(),
                          declared);
        m_charSets = declared;
    }

    // A text that the record lacks leaves the value as it is.
    template <typename T>
    void Read(const char* text, int attributeId, T& value) const {
        if (text) DecodeAttribute(attributeId, text, m_charSets, value);
    }

    const MultiCharSetDataType& GetCharSets() const { return m_charSets; }

  private:
    MultiCharSetDataType m_charSets;
};

// Reads the records of an open DICOMDIR into rows; each function gives false when the toolkit has no list of
// what is below a record, or when the data set does not take a row.
class DirectoryReader {
  public:
    DirectoryReader(const DcmAcc32& toolkit, PatientDataSet& dataSet)
        : m_toolkit(toolkit), m_dataSet(dataSet) {}

    bool Read(const DcmDir* directory) {
        return ReadList(m_toolkit.dcAccDirGetPatientList(directory),
                        [this](const DcmRecord* record) { return ReadPatient(record); });
    }

  private:
    template <typename ReadRecord>
    bool ReadList(const DcmList* list, ReadRecord readRecord) {
        if (!list) return false;
        for (int i = 0; i < m_toolkit.dcAccListGetCount(list); ++i)
            if (!readRecord(m_toolkit.dcAccListGetElementAt(list, i))) return false;
        return true;
    }

    bool ReadPatient(const DcmRecord* record) {
        PatientDataRow* const row = m_dataSet.NewPatientRow();
        if (!row) return false;
        const RecordTexts texts(m_toolkit, m_toolkit.dcAccDirGetPatientNode(record));
        texts.Read(m_toolkit.dcAccDirGetPatientsName(record), AttributeId::PatientsName, row->PatientsName);
        texts.Read(m_toolkit.dcAccDirGetPatientID(record), AttributeId::PatientID, row->PatientID);
        texts.Read(m_toolkit.dcAccDirGetPatientBirthDate(record), AttributeId::PatientsBirthDate,
                   row->PatientsBirthDate);
        texts.Read(m_toolkit.dcAccDirGetPatientSex(record), AttributeId::PatientsSex, row->PatientsSex);
        return m_dataSet.AddPatient(row, true) &&
               ReadList(m_toolkit.dcAccDirGetStudyList(record),
                        [&](const DcmRecord* study) { return ReadStudy(study, *row); });
    }

    bool ReadStudy(const DcmRecord* record, PatientDataRow& patient) {
        StudyDataRow* const row = m_dataSet.NewStudyRow();
        if (!row) return false;
        const RecordTexts texts(m_toolkit, m_toolkit.dcAccDirGetStudyNode(record));
        texts.Read(m_toolkit.dcAccDirGetStudyUID(record), AttributeId::StudyInstanceUID,
                   row->StudyInstanceUID);
        texts.Read(m_toolkit.dcAccDirGetStudyDate(record), AttributeId::StudyDate, row->StudyDate);
        texts.Read(m_toolkit.dcAccDirGetStudyTime(record), AttributeId::StudyTime, row->StudyDate);
        texts.Read(m_toolkit.dcAccDirGetStudyID(record), AttributeId::StudyID, row->StudyID);
        texts.Read(m_toolkit.dcAccDirGetStudyAccessionNumber(record), AttributeId::AccessionNumber,
                   row->AccessionNumber);
        texts.Read(m_toolkit.dcAccDirGetStudyDesc(record), AttributeId::StudyDescription,
                   row->StudyDescription);
        return m_dataSet.AddStudy(&patient, row, true) &&
               ReadList(m_toolkit.dcAccDirGetSeriesList(record),
                        [&](const DcmRecord* series) { return ReadSeries(series, *row); });
    }

    bool ReadSeries(const DcmRecord* record, StudyDataRow& study) {
        SeriesDataRow* const row = m_dataSet.NewSeriesRow(SOPClassValue(SOPClass::Unknown));
        if (!row) return false;
        const RecordTexts texts(m_toolkit, m_toolkit.dcAccDirGetSeriesNode(record));
        texts.Read(m_toolkit.dcAccDirGetSeriesModality(record), AttributeId::Modality, row->Modality);
        texts.Read(m_toolkit.dcAccDirGetSeriesUID(record), AttributeId::SeriesInstanceUID,
                   row->SeriesInstanceUID);
        texts.Read(m_toolkit.dcAccDirGetSeriesNumber(record), AttributeId::SeriesNumber, row->SeriesNumber);
        texts.Read(m_toolkit.dcAccDirGetSeriesDesc(record), AttributeId::SeriesDescription,
                   row->SeriesDescription);
        return m_dataSet.AddSeries(&study, row, true) &&
               ReadList(m_toolkit.dcAccDirGetLeafList(record),
                        [&](const DcmRecord* leaf) { return ReadInstance(leaf, *row); });
    }

    bool ReadInstance(const DcmRecord* record, SeriesDataRow& series) {
        InstanceDataRow* const row = m_dataSet.NewInstanceRow(SOPClassValue(SOPClass::Unknown));
        if (!row) return false;
        DcmNode* const node = m_toolkit.dcAccDirGetLeafNode(record);
        const RecordTexts texts(m_toolkit, node);
        texts.Read(m_toolkit.dcAccDirGetLeafSOPClassUID(record), AttributeId::SOPClassUID, row->SOPClassUID);
        texts.Read(m_toolkit.dcAccDirGetLeafInstanceUID(record), AttributeId::SOPInstanceUID,
                   row->SOPInstanceUID);
        if (const char* const path = m_toolkit.dcAccDirGetLeafFullPath(record))
            row->SourceFile.SetValue(path);

        const auto read = [&](int attributeId, auto& value) {
            ReadNodeAttribute(m_toolkit, node, attributeId, texts.GetCharSets(), value);
        };
        DicomFileMetaInformationDataType& meta = row->FileMetaInformation;
        read(AttributeId::ReferencedFileID, row->ReferencedFileID);
        read(AttributeId::ReferencedTransferSyntaxUIDInFile, meta.TransferSyntaxUID);
        read(AttributeId::ReferencedSOPClassUIDInFile, meta.MediaStorageSOPClassUID);
        read(AttributeId::ReferencedSOPInstanceUIDInFile, meta.MediaStorageSOPInstanceUID);
        row->InstanceNumber.SetValue(m_toolkit.dcAccDirGetLeafInstanceNumber(record));
        return m_dataSet.AddInstance(&series, row, true);
    }

    const DcmAcc32& m_toolkit;
    PatientDataSet& m_dataSet;
};

// What the toolkit calls the profile; null for none.
const char* GetProfileName(int request) {
    switch (request) {
        case DicomDirProfile::GeneralCd:
            return "STD-GEN-CD";
        case DicomDirProfile::GeneralDvdRam:
            return "STD-GEN-DVD-RAM";
        case DicomDirProfile::DentalCd:
            return "STD-DEN-CD";
        case DicomDirProfile::AnyNames:
            return nullptr;
        default:
            return "";
    }
}

}  // namespace

bool EtiamDirDataAdapter::IsInitialized() const { return IsDcmAcc32Available(); }

bool EtiamDirDataAdapter::Execute(int request) {
    const DcmAcc32* const toolkit = GetDcmAcc32();
    return toolkit && toolkit->dcCreateDicomdir(GetPath().c_str(), GetProfileName(request), 0) > 0;
}

bool EtiamDirDataAdapter::ReadRecords(PatientDataSet& dataSet) {
    const DcmAcc32* const toolkit = GetDcmAcc32();
    if (!toolkit) return false;
    const std::unique_ptr<DcmDir, void (*)(DcmDir*)> directory(
        toolkit->dcAccOpenDicomDir(GetPath().c_str(), openOptions), toolkit->dcAccCloseDicomDir);
    return directory && toolkit->dcAccIsDicomDir(directory.get()) &&
           toolkit->dcAccDirBrowse(directory.get(), 0, 0) &&
           DirectoryReader(*toolkit, dataSet).Read(directory.get());
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
