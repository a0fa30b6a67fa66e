#pragma once

// Files by their UTF-8 names. A name is passed to the system byte for byte, so that a file whose name is
// not valid UTF-8 can be opened too. Folders, pipes and devices are never opened: a folder would read as a
// file of endless length and a pipe would block.

#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace Platform {

struct FileCloser {
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using File = std::unique_ptr<std::FILE, FileCloser>;

// Opens a regular file in a mode of fopen; null when it cannot be opened or is not a regular file.
// "w" and "a" create a missing file. To replace a file that somebody may need, use WriteFileSafely.
std::FILE* FOpenUtf8(const std::string& path, const char* mode);

// The same with an owner.
inline File OpenFile(const std::string& path, const char* mode) { return File(FOpenUtf8(path, mode)); }

// Length of an existing regular file; false for anything else.
bool GetFileSize(const std::string& path, std::uint64_t& size);
// The same for an open file.
bool GetFileSize(std::FILE* file, std::uint64_t& size);

// Reads at an offset without moving the position of the file; several threads may do so at once. Gives the
// number of bytes read, which is smaller than asked for only at the end of the file or after an error.
std::size_t ReadFileAt(std::FILE* file, std::uint64_t offset, void* buffer, std::size_t size);

// True when both names lead to one existing file, through links and different spellings too.
bool IsSameFile(const std::string& first, const std::string& second);

// What the writer of WriteFileSafely writes through. Write gives false on failure, and so does the whole
// WriteFileSafely then, whatever the writer does with it.
class SafeFileWriter {
  public:
    virtual ~SafeFileWriter() = default;
    virtual bool Write(const void* data, std::size_t size) = 0;
    // Moves to an offset from the start of the file, to fill in a length or an offset that was left open.
    virtual bool Seek(std::uint64_t offset) = 0;
    virtual std::uint64_t Tell() const = 0;
};

// Writes a file so that a reader sees either the old content or the whole new one: a temporary file in the
// same folder, every write, flush, sync and close checked, then renamed over the target. When the writer
// returns false or anything fails, the result is false, the old file is untouched and nothing is left
// behind. The file that a link names is replaced, not the link; permissions of an existing file are kept.
// An existing target that is no regular file (a terminal, a pipe) is written directly; a folder fails.
bool WriteFileSafely(const std::string& path, const std::function<bool(SafeFileWriter&)>& writer);
bool WriteFileSafely(const std::string& path, std::string_view content);
bool WriteFileSafely(const std::string& path, std::span<const std::byte> content);

}  // namespace Platform
