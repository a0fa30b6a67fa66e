#pragma once

// The functions of the DICOM toolkit library, which the toolkit-backed adapters load while the program runs.
// The library implements them and the adapters bind them from the one list below.
//
// Handles are opaque, and null stands for a failure or for something that is not there. A node is a data set,
// an element, a sequence or an item of one; a record is one of a DICOMDIR. Whatever is handed out under a
// data set or a DICOMDIR, texts included, belongs to it and goes when that is closed.
//
// Functions with an int result give 1 for success. Value representations are those of
// ToolkitValueRepresentation.h.

#include <cstdint>

struct DcmNode;
struct DcmDir;
struct DcmList;
struct DcmRecord;

// In the order in which the names are bound: one that is missing takes all behind it along. Those that nobody
// calls are UNUSED; they exist and give 0.
//
// - dcAccOpenDataSetFile takes the options 1024, dcAccSaveDataSetAs takes 4, and what is named "reserved" is
// 0.
//   The tree has the file's meta group, and is written in the transfer syntax that its meta group names.
// - dcAccGetFirst gives the first element of a data set or item, and the first item of a sequence.
// - dcAccAllocateDataSetNode gives an empty data set. dcAccSeqAddTail makes it an item; it belongs to the
//   sequence from then on.
// - An element turns into a sequence when its value representation is set to SQ.
// - dcAccGetValue and dcAccGetPixelData fill the caller's buffer; never more than the value has.
// - dcAccGetEncodedPixelInfo tells where a frame lies in the file that was opened. It fails for a frame in
//   several pieces.
// - dcAccDirBrowse has to come before the lists. A list is null only on failure.
// - dcCreateDicomdir makes the DICOMDIR of a folder with everything below it. Without a profile, or with an
//   empty one, files may have any names. When it fails it names the entry and the reason on standard error.
// clang-format off
#define DCM_ACC32_FUNCTIONS(CALLED, UNUSED)                                                                     \
    UNUSED(dcFindElementIdType)                                                                                 \
    UNUSED(dcFindElementIdInfo)                                                                                 \
    UNUSED(dcFindValueRepresentation)                                                                           \
    UNUSED(dcGetTagPrintableName)                                                                               \
    UNUSED(dcGetVRPrintableName)                                                                                \
    UNUSED(dcGetTagElementId)                                                                                   \
    CALLED(int, dcIsDicomFile, (const char* path))                                                              \
    UNUSED(dcSetPrivateDictionaryFile)                                                                          \
    UNUSED(dcTryToDecodeUNSequences)                                                                            \
    UNUSED(dcAccGetNodeType)                                                                                    \
    UNUSED(dcAccSetNodeType)                                                                                    \
    CALLED(int, dcAccGetValueRep, (const DcmNode* node))                                                        \
    CALLED(int, dcAccSetValueRep, (DcmNode* node, int valueRepresentation))                                     \
    CALLED(int, dcAccGetGroup, (const DcmNode* node))                                                           \
    UNUSED(dcAccSetGroup)                                                                                       \
    CALLED(int, dcAccGetElement, (const DcmNode* node))                                                         \
    UNUSED(dcAccSetElement)                                                                                     \
    CALLED(std::uint32_t, dcAccGetLength, (const DcmNode* node))                                                \
    UNUSED(dcAccSetLength)                                                                                      \
    CALLED(DcmNode*, dcAccGetNext, (DcmNode* node))                                                             \
    UNUSED(dcAccSetNext)                                                                                        \
    CALLED(DcmNode*, dcAccGetFirst, (DcmNode* node))                                                            \
    UNUSED(dcAccSetFirst)                                                                                       \
    CALLED(DcmNode*, dcAccOpenDataSetFile, (const char* path, int options))                                     \
    CALLED(void, dcAccCloseDataSet, (DcmNode* root))                                                            \
    CALLED(DcmNode*, dcAccAllocateDataSetNode, ())                                                              \
    CALLED(DcmNode*, dcAccFindNodeWithGroupElement, (DcmNode* parent, int group, int element))                  \
    UNUSED(dcAccFindNodeWithElementId)                                                                          \
    UNUSED(dcAccAllocEmptyNode)                                                                                 \
    UNUSED(dcAccAllocNode)                                                                                      \
    UNUSED(dcAccFreeNode)                                                                                       \
    UNUSED(dcAccFreeNodeHierarchy)                                                                              \
    CALLED(int, dcAccGetValue, (const DcmNode* node, void* buffer, std::uint32_t size))                         \
    UNUSED(dcAccGetUSValue)                                                                                     \
    UNUSED(dcAccGetULValue)                                                                                     \
    UNUSED(dcAccGetSSValue)                                                                                     \
    UNUSED(dcAccGetDSIntValue)                                                                                  \
    UNUSED(dcAccGetDSDoubleValue)                                                                               \
    UNUSED(dcAccDump)                                                                                           \
    UNUSED(dcAccDumpToStream)                                                                                   \
    UNUSED(dcAccDumpToFile)                                                                                     \
    CALLED(int, dcAccSaveDataSetAs, (DcmNode* root, const char* path, int options))                             \
    CALLED(int, dcAccSeqAddTail, (DcmNode* sequence, DcmNode* item))                                            \
    UNUSED(dcAccSeqAddHead)                                                                                     \
    UNUSED(dcAccSeqGetHead)                                                                                     \
    CALLED(int, dcAccRemoveNode, (DcmNode* parent, DcmNode* element))                                           \
    CALLED(DcmNode*, dcAccInsertNodeWithGroupElement,                                                           \
           (DcmNode* parent, int group, int element, int reserved1, int reserved2))                             \
    UNUSED(dcAccInsertNodeWithElementId)                                                                        \
    CALLED(int, dcAccSetValue, (DcmNode* node, const void* bytes, std::uint32_t size))                          \
    UNUSED(dcAccAddGroupLengths)                                                                                \
    UNUSED(dcAccWriteNode)                                                                                      \
    CALLED(DcmNode*, dcAccInsertEncodedPixelDataNode, (DcmNode* parent, int frameCount))                        \
    UNUSED(dcAccGetFileData)                                                                                    \
    CALLED(int, dcAccGetPixelData, (const DcmNode* node, int frame, std::uint32_t frameSize, void* buffer))     \
    CALLED(int, dcAccIsEncodedPixelData, (const DcmNode* node))                                                 \
    CALLED(int, dcAccSetEncodedPixelData, (DcmNode* node, int frame, std::uint32_t size, const void* bytes))    \
    CALLED(int, dcAccGetEncodedPixelInfo,                                                                       \
           (const DcmNode* node, int frame, std::uint32_t* size, std::uint64_t* offset))                        \
    CALLED(DcmDir*, dcAccOpenDicomDir, (const char* path, int options))                                         \
    CALLED(void, dcAccCloseDicomDir, (DcmDir* directory))                                                       \
    CALLED(int, dcAccIsDicomDir, (const DcmDir* directory))                                                     \
    CALLED(int, dcAccDirBrowse, (DcmDir* directory, int reserved1, int reserved2))                              \
    CALLED(const DcmList*, dcAccDirGetPatientList, (const DcmDir* directory))                                   \
    CALLED(const char*, dcAccDirGetPatientID, (const DcmRecord* patient))                                       \
    CALLED(const char*, dcAccDirGetPatientsName, (const DcmRecord* patient))                                    \
    CALLED(const char*, dcAccDirGetPatientBirthDate, (const DcmRecord* patient))                                \
    CALLED(const char*, dcAccDirGetPatientSex, (const DcmRecord* patient))                                      \
    CALLED(DcmNode*, dcAccDirGetPatientNode, (const DcmRecord* patient))                                        \
    UNUSED(dcAccDirGetPatientClientData)                                                                        \
    UNUSED(dcAccDirSetPatientClientData)                                                                        \
    CALLED(const DcmList*, dcAccDirGetStudyList, (const DcmRecord* patient))                                    \
    CALLED(const char*, dcAccDirGetStudyUID, (const DcmRecord* study))                                          \
    CALLED(const char*, dcAccDirGetStudyID, (const DcmRecord* study))                                           \
    CALLED(const char*, dcAccDirGetStudyDate, (const DcmRecord* study))                                         \
    CALLED(const char*, dcAccDirGetStudyTime, (const DcmRecord* study))                                         \
    CALLED(const char*, dcAccDirGetStudyAccessionNumber, (const DcmRecord* study))                              \
    CALLED(const char*, dcAccDirGetStudyDesc, (const DcmRecord* study))                                         \
    UNUSED(dcAccDirGetStudyManufacturer)                                                                        \
    UNUSED(dcAccDirGetStudyModality)                                                                            \
    CALLED(DcmNode*, dcAccDirGetStudyNode, (const DcmRecord* study))                                            \
    UNUSED(dcAccDirGetStudyClientData)                                                                          \
    UNUSED(dcAccDirSetStudyClientData)                                                                          \
    CALLED(const DcmList*, dcAccDirGetSeriesList, (const DcmRecord* study))                                     \
    CALLED(const char*, dcAccDirGetSeriesUID, (const DcmRecord* series))                                        \
    CALLED(const char*, dcAccDirGetSeriesDesc, (const DcmRecord* series))                                       \
    CALLED(const char*, dcAccDirGetSeriesNumber, (const DcmRecord* series))                                     \
    CALLED(const char*, dcAccDirGetSeriesModality, (const DcmRecord* series))                                   \
    CALLED(DcmNode*, dcAccDirGetSeriesNode, (const DcmRecord* series))                                          \
    UNUSED(dcAccDirGetSeriesClientData)                                                                         \
    UNUSED(dcAccDirSetSeriesClientData)                                                                         \
    CALLED(const DcmList*, dcAccDirGetLeafList, (const DcmRecord* series))                                      \
    UNUSED(dcAccDirGetLeafType)                                                                                 \
    UNUSED(dcAccDirGetLeafRecordType)                                                                           \
    CALLED(const char*, dcAccDirGetLeafInstanceUID, (const DcmRecord* leaf))                                    \
    CALLED(const char*, dcAccDirGetLeafSOPClassUID, (const DcmRecord* leaf))                                    \
    UNUSED(dcAccDirGetLeafFilename)                                                                             \
    CALLED(const char*, dcAccDirGetLeafFullPath, (const DcmRecord* leaf))                                       \
    CALLED(int, dcAccDirGetLeafInstanceNumber, (const DcmRecord* leaf))                                         \
    CALLED(const char*, dcAccDirGetLeafSpecificCharacterSet, (const DcmRecord* leaf))                           \
    CALLED(DcmNode*, dcAccDirGetLeafNode, (const DcmRecord* leaf))                                              \
    UNUSED(dcAccDirGetLeafClientData)                                                                           \
    UNUSED(dcAccDirSetLeafClientData)                                                                           \
    UNUSED(dcAccDirGetReportVerificationFlag)                                                                   \
    UNUSED(dcAccDirGetReportCompletionFlag)                                                                     \
    UNUSED(dcAccDirGetReportContentDate)                                                                        \
    UNUSED(dcAccDirGetReportContentTime)                                                                        \
    UNUSED(dcAccDirGetKeyObjectContentDate)                                                                     \
    UNUSED(dcAccDirGetKeyObjectContentTime)                                                                     \
    UNUSED(dcAccDirGetPresentationCreationDate)                                                                 \
    UNUSED(dcAccDirGetPresentationCreationTime)                                                                 \
    UNUSED(dcAccDirGetPresentationCreatorsName)                                                                 \
    UNUSED(dcAccDirGetPresentationLabel)                                                                        \
    UNUSED(dcAccDirGetPresentationDescription)                                                                  \
    UNUSED(dcAccDirGetImageRows)                                                                                \
    UNUSED(dcAccDirGetImageColumns)                                                                             \
    UNUSED(dcAccDirGetImageNumberOfFrames)                                                                      \
    UNUSED(dcAccDirGetImagePhotoInterp)                                                                         \
    UNUSED(dcAccDirGetImageType)                                                                                \
    CALLED(int, dcAccListGetCount, (const DcmList* list))                                                       \
    CALLED(const DcmRecord*, dcAccListGetElementAt, (const DcmList* list, int index))                           \
    CALLED(int, dcCreateDicomdir, (const char* folder, const char* profile, int reserved))
// clang-format on
