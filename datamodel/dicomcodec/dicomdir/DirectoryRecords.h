#pragma once

// The records of a DICOMDIR as a tree: patients, below them their studies, then series, then the files. In
// the file they are a flat list, linked by the places that they have there.
//
// To write one, begin with a record of no type and add what is below it:
//
//     NewDirectoryRecord root;
//     NewDirectoryRecord& patient = root.FindOrAdd(id, DirectoryRecordType::Patient);
//     if (patient.values.IsEmpty()) ...
//     WriteDicomDir(path, root, {});

#include <functional>
#include <list>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "datamodel/dicomcodec/DicomDataSet.h"
#include "datamodel/dicomcodec/dicomdir/DirectoryRecordType.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

struct DirectoryRecord {
    DirectoryRecordType::Enum type = DirectoryRecordType::Unknown;
    DicomDataSet* item = nullptr;
    // Patients hold only studies, studies only series, and series whatever the file has there.
    std::vector<DirectoryRecord> lower;
};

// The patients of a DICOMDIR. The records point into the data set. No patients when it is no DICOMDIR,
// or when a wrong link cuts records off: the rest would pass for the whole.
std::vector<DirectoryRecord> ReadDirectoryRecords(const DicomDataSet& root);
// Whether a record begins at every place that the directory or one of its records points to.
bool AreAllLinksSound(const DicomDataSet& root);

struct NewDirectoryRecord {
    DirectoryRecordType::Enum type = DirectoryRecordType::Unknown;
    // Everything but type and links. Attributes that the type always has may be missing.
    DicomDataSet values;
    std::list<NewDirectoryRecord> lower;

    // The record below this one that was added with the key; otherwise a new one.
    NewDirectoryRecord& FindOrAdd(const std::string& key, DirectoryRecordType::Enum lowerType);

  private:
    std::map<std::string, NewDirectoryRecord*, std::less<>> m_keys;
};

struct FileSetDescription {
    std::string_view id{};
    // A text file for people in the folder of the DICOMDIR, and its character set
    std::string_view descriptorFileId{};
    std::string_view descriptorCharacterSet{};
};

// Writes the records below the root and takes their values for it. Without any, or when the file cannot be
// written, the result is false and an old file stays.
bool WriteDicomDir(const std::string& path, NewDirectoryRecord& root, const FileSetDescription& fileSet);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
