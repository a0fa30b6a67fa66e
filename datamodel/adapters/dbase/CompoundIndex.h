#pragma once

// The index file of a FoxPro table (extension cdx): sorted keys with record numbers, several tags in one
// file. This system looks things up in memory and needs no index, but other programs trust it. So it is made
// anew from the table after every change.

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {

inline constexpr std::size_t maxKeyLength = 240;

struct IndexEntry {
    std::string key;  // as long as all keys of its tag, filled up with blanks
    std::uint32_t record;

    bool operator<(const IndexEntry& other) const {
        const int difference = key.compare(other.key);
        return difference != 0 ? difference < 0 : record < other.record;
    }
};

struct IndexTag {
    std::string name;
    std::string keyExpression;
    std::string filterExpression;
    bool isUnique = false;
    std::size_t keyLength = 0;
    std::vector<IndexEntry> entries;  // sorted
};

// The bytes of the file. Tags are given in the order of their names.
std::string MakeCompoundIndex(std::span<const IndexTag> tags);

// Nothing for a damaged file.
std::optional<std::vector<std::string>> ReadTagNames(std::string_view file);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
