#pragma once

// What the records of a DICOMDIR tell of the files that they stand for, besides their links.

#include <cstdint>
#include <span>

#include "datamodel/dicomcodec/dicomdir/DirectoryRecordType.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

struct RecordAttribute {
    enum Presence {
        Always,  // without a value, too
        WhenSet,
        Extension,  // when set, and not known to the standard: only in directories for the suite itself
    };

    // Unknown stands for all records of files.
    DirectoryRecordType::Enum type;
    std::uint32_t tag;
    Presence presence;

    bool BelongsTo(DirectoryRecordType::Enum recordType) const {
        return type == recordType ||
               (type == DirectoryRecordType::Unknown && recordType > DirectoryRecordType::Series);
    }
};

std::span<const RecordAttribute> GetRecordAttributes();
bool IsRecordAttribute(DirectoryRecordType::Enum type, std::uint32_t tag);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
