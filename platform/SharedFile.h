#pragma once

// A file that several programs read and change in place, such as a table of fixed records. Programs keep out
// of each other's way with locks, which bind only those that ask for them. A lock ends with its object.

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/FileIo.h"

namespace Platform {

class SharedFile {
  public:
    enum class Access { Read, Write };

    // False for a missing file, and for anything but a regular one.
    bool Open(const std::string& path, Access access);
    // Readers share the file, a writer has it alone. Tries once a second; false when somebody else still has
    // it after that many attempts.
    bool Lock(int attempts);

    // 0 without a file.
    std::uint64_t GetSize() const;
    // False when the file ends before; the output is as long as the file reaches then.
    bool Read(std::uint64_t offset, std::size_t size, std::string& out) const;
    bool Write(std::uint64_t offset, std::string_view bytes);
    bool SetSize(std::uint64_t size);
    // Waits until everything is on the disk.
    bool Sync();

  private:
    File m_file;
    Access m_access = Access::Read;
};

}  // namespace Platform
