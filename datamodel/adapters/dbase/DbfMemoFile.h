#pragma once

// The long texts of a FoxPro table (extension fpt). Records name them by the number of their first block. A
// changed text gets new blocks: the old ones stay as they are until nobody can need them.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/SharedFile.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {

class DbfMemoFile {
  public:
    static bool Create(const std::string& path);

    bool Open(const std::string& path, Platform::SharedFile::Access access);
    // Nothing for a number that leads to no text.
    std::optional<std::string> Read(std::uint32_t block) const;
    // Gives the number of the first block; 0 on failure.
    std::uint32_t Append(std::string_view text);

  private:
    Platform::SharedFile m_file;
    std::uint64_t m_blockSize = 0;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
