// The functions that read a DICOMDIR.

#include <exception>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "datamodel/dicomcodec/DicomStreamReader.h"
#include "datamodel/dicomcodec/ElementAccess.h"
#include "datamodel/dicomcodec/dicomdir/DirectoryRecords.h"
#include "datamodel/toolkit/dcmacc32/Exports.h"
#include "datamodel/toolkit/dcmacc32/NodeTree.h"
#include "datamodel/values/Paths.h"

using namespace BrelmontDental::DataModule;
using namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule;

struct DcmList {
    std::vector<DcmRecord> records;
};

struct DcmRecord {
    std::unique_ptr<DcmNode> node;
    // Only for a file, and only when it lies in the folder of the DICOMDIR
    std::string path;
    DcmList lower;
};

struct DcmDir {
    std::string folder;
    DicomDataSet root;
    std::unique_ptr<DcmList> patients;
};

namespace {

const char* GetText(const DcmRecord* record, int attributeId) {
    const DicomDataSetElement* const element =
        record ? record->node->dataSet->FindAttribute(attributeId) : nullptr;
    const std::string* const bytes = element ? element->GetBytes() : nullptr;
    return bytes && !bytes->empty() ? bytes->c_str() : nullptr;
}

DcmList MakeList(const std::vector<DirectoryRecord>& records, const std::string& folder) {
    DcmList list;
    for (const DirectoryRecord& record : records) {
        DcmRecord& handle = list.records.emplace_back();
        handle.node = std::make_unique<DcmNode>();
        handle.node->dataSet = record.item;
        StringDataType fileId;
        ReadValue(*record.item, AttributeId::ReferencedFileID, fileId);
        if (!fileId.IsEmpty()) handle.path = ResolveStoredPath(folder, fileId.GetValue());
        handle.lower = MakeList(record.lower, folder);
    }
    return list;
}

}  // namespace

DcmDir* dcAccOpenDicomDir(const char* path, int) {
    const auto stream = path ? FileInputDataStream::Open(path) : nullptr;
    if (!stream) return nullptr;
    auto directory = std::make_unique<DcmDir>();
    directory->folder = GetDirectoryPart(path);
    const DicomReadResult result = ReadDicomDataSet(stream, directory->root);
    return result.status == DicomReadResult::Complete ? directory.release() : nullptr;
}

void dcAccCloseDicomDir(DcmDir* directory) { delete directory; }

int dcAccIsDicomDir(const DcmDir* directory) {
    return directory && directory->root.FindAttribute(AttributeId::DirectoryRecordSequence);
}

int dcAccDirBrowse(DcmDir* directory, int, int) {
    if (!dcAccIsDicomDir(directory)) return 0;
    try {
        directory->patients =
            std::make_unique<DcmList>(MakeList(ReadDirectoryRecords(directory->root), directory->folder));
        return 1;
    } catch (const std::exception&) {
        return 0;
    }
}

#define DCM_TEXT(name, attribute) \
    const char* name(const DcmRecord* record) { return GetText(record, AttributeId::attribute); }
#define DCM_NODE(name) \
    DcmNode* name(const DcmRecord* record) { return record ? record->node.get() : nullptr; }
#define DCM_LOWER_LIST(name) \
    const DcmList* name(const DcmRecord* record) { return record ? &record->lower : nullptr; }

const DcmList* dcAccDirGetPatientList(const DcmDir* directory) {
    return directory ? directory->patients.get() : nullptr;
}
DCM_NODE(dcAccDirGetPatientNode)
DCM_TEXT(dcAccDirGetPatientID, PatientID)
DCM_TEXT(dcAccDirGetPatientsName, PatientsName)
DCM_TEXT(dcAccDirGetPatientBirthDate, PatientsBirthDate)
DCM_TEXT(dcAccDirGetPatientSex, PatientsSex)

DCM_LOWER_LIST(dcAccDirGetStudyList)
DCM_NODE(dcAccDirGetStudyNode)
DCM_TEXT(dcAccDirGetStudyUID, StudyInstanceUID)
DCM_TEXT(dcAccDirGetStudyID, StudyID)
DCM_TEXT(dcAccDirGetStudyDate, StudyDate)
DCM_TEXT(dcAccDirGetStudyTime, StudyTime)
DCM_TEXT(dcAccDirGetStudyAccessionNumber, AccessionNumber)
DCM_TEXT(dcAccDirGetStudyDesc, StudyDescription)

DCM_LOWER_LIST(dcAccDirGetSeriesList)
DCM_NODE(dcAccDirGetSeriesNode)
DCM_TEXT(dcAccDirGetSeriesUID, SeriesInstanceUID)
DCM_TEXT(dcAccDirGetSeriesDesc, SeriesDescription)
DCM_TEXT(dcAccDirGetSeriesNumber, SeriesNumber)
DCM_TEXT(dcAccDirGetSeriesModality, Modality)

DCM_LOWER_LIST(dcAccDirGetLeafList)
DCM_NODE(dcAccDirGetLeafNode)
DCM_TEXT(dcAccDirGetLeafInstanceUID, ReferencedSOPInstanceUIDInFile)
DCM_TEXT(dcAccDirGetLeafSOPClassUID, ReferencedSOPClassUIDInFile)
DCM_TEXT(dcAccDirGetLeafSpecificCharacterSet, SpecificCharacterSet)

const char* dcAccDirGetLeafFullPath(const DcmRecord* leaf) {
    return leaf && !leaf->path.empty() ? leaf->path.c_str() : nullptr;
}

int dcAccDirGetLeafInstanceNumber(const DcmRecord* leaf) {
    NumberDataType<int> number;
    if (leaf) ReadValue(*leaf->node->dataSet, AttributeId::InstanceNumber, number);
    return number.IsEmpty() ? 0 : number.GetValue();
}

int dcAccListGetCount(const DcmList* list) { return list ? static_cast<int>(list->records.size()) : 0; }
const DcmRecord* dcAccListGetElementAt(const DcmList* list, int index) {
    return list && index >= 0 && index < dcAccListGetCount(list) ? &list->records[index] : nullptr;
}
