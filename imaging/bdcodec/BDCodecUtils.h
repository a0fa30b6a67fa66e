#pragma once

// Whole files to memory and back.

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

namespace BDCodecUtils {

class FileToMemory {
  public:
    // Reads a whole file in place of what is held. False, with nothing held, for an empty file and for
    // everything that is no regular file.
    bool Read(const std::string& path);

    const std::uint8_t* GetData() const { return m_bytes.data(); }
    std::size_t GetSize() const { return m_bytes.size(); }

  private:
    std::vector<std::uint8_t> m_bytes;
};

// False for a large image that a file of this size cannot really hold: a few bytes may claim gigabytes.
bool CanHoldImage(std::size_t fileBytes, std::size_t imageBytes);

}  // namespace BDCodecUtils

// Replaces the file by the bytes of a text; false for an empty text, which leaves the file alone.
bool WriteStringToFile(const std::string& path, const std::string& text);
// The bytes of a file as they are. False, with the text left alone, for an empty or unreadable file.
bool ReadFileToString(const std::string& path, std::string& text);
