#include "datamodel/xml/ZipMap.h"

#include <unzip.h>
#include <zip.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <random>

#include "datamodel/values/Paths.h"
#include "platform/FileIo.h"

namespace {

// All entries of a file together; real ones have a few documents.
constexpr std::uint64_t maxTotalSize = std::uint64_t{1} << 30;

using Platform::SafeFileWriter;

// The number of entries that the record at the end of a zip file tells; -1 when there is no such record, or
// not all of it. The library would read zeros for what is missing, and does not open a file without entries.
int CountEntries(const std::string& path) {
    constexpr std::size_t recordSize = 22, maxCommentSize = 65535;
    std::uint64_t size = 0;
    const Platform::File file = Platform::OpenFile(path, "rb");
    if (!file || !Platform::GetFileSize(file.get(), size)) return -1;
    std::string end(std::min<std::uint64_t>(size, recordSize + maxCommentSize), '\0');
    if (Platform::ReadFileAt(file.get(), size - end.size(), end.data(), end.size()) != end.size()) return -1;
    const std::size_t record = end.rfind("PK\5\6");
    if (record == std::string::npos || end.size() - record < recordSize) return -1;
    const auto number = [&end, record](std::size_t offset) {
        return static_cast<unsigned char>(end[record + offset]) |
               static_cast<unsigned char>(end[record + offset + 1]) << 8;
    };
    return end.size() - record >= recordSize + static_cast<std::size_t>(number(20)) ? number(10) : -1;
}

std::string FindUnusedName(const std::string& path) {
    std::random_device random;
    std::string name;
    std::error_code error;
    do name = path + "." + std::to_string(random());
    while (std::filesystem::exists(std::filesystem::symlink_status(name, error)));
    return name;
}

struct UnzipCloser {
    void operator()(void* file) const { unzClose(file); }
};
using UnzipFile = std::unique_ptr<void, UnzipCloser>;

UnzipFile OpenForReading(const std::string& path) {
    zlib_filefunc64_def functions;
    fill_fopen64_filefunc(&functions);
    functions.zopen64_file = [](void*, const void* name, int) -> void* {
        return Platform::FOpenUtf8(static_cast<const char*>(name), "rb");
    };
    return UnzipFile(unzOpen2_64(path.c_str(), &functions));
}

// Reads what is there rather than what the entry claims, so that a false size costs no memory.
bool ReadBytes(unzFile file, std::uint64_t size, std::string& bytes) {
    if (unzOpenCurrentFile(file) != UNZ_OK) return false;
    std::array<char, 65536> chunk;
    int count = 0;
    while (bytes.size() <= size && (count = unzReadCurrentFile(file, chunk.data(), chunk.size())) > 0)
        bytes.append(chunk.data(), static_cast<std::size_t>(count));
    // Closing compares the checksum.
    return unzCloseCurrentFile(file) == UNZ_OK && count == 0 && bytes.size() == size;
}

// Reads the entry and adds its size to the total.
bool ReadCurrentEntry(unzFile file, std::uint64_t& total, std::map<std::string, std::string>& entries) {
    unz_file_info64 info;
    std::array<char, ZipMap::MaxNameLength + 1> name;
    if (unzGetCurrentFileInfo64(file, &info, name.data(), name.size(), nullptr, 0, nullptr, 0) != UNZ_OK ||
        info.size_filename >= name.size() || info.uncompressed_size > maxTotalSize - total)
        return false;
    total += info.uncompressed_size;
    std::string bytes;
    if (!ReadBytes(file, info.uncompressed_size, bytes)) return false;
    // Of two entries with one name the first counts.
    entries.emplace(std::string(name.data(), info.size_filename), std::move(bytes));
    return true;
}

bool ReadEntries(unzFile file, int count, std::map<std::string, std::string>& entries) {
    std::uint64_t total = 0;
    for (int i = 0; i < count; ++i) {
        if (i > 0 && unzGoToNextFile(file) != UNZ_OK) return false;
        if (!ReadCurrentEntry(file, total, entries)) return false;
    }
    return true;
}

zipFile OpenForWriting(SafeFileWriter& writer) {
    zlib_filefunc64_def functions = {};
    functions.opaque = &writer;
    functions.zopen64_file = [](void* target, const void*, int) { return target; };
    functions.zwrite_file = [](void*, void* target, const void* data, uLong size) {
        return static_cast<SafeFileWriter*>(target)->Write(data, size) ? size : 0;
    };
    functions.ztell64_file = [](void*, void* target) -> ZPOS64_T {
        return static_cast<SafeFileWriter*>(target)->Tell();
    };
    // A new file is only ever sought from its start.
    functions.zseek64_file = [](void*, void* target, ZPOS64_T offset, int origin) -> long {
        const bool isFromStart = origin == ZLIB_FILEFUNC_SEEK_SET;
        return isFromStart && static_cast<SafeFileWriter*>(target)->Seek(offset) ? 0 : -1;
    };
    functions.zclose_file = [](void*, void*) { return 0; };
    functions.zerror_file = [](void*, void*) { return 0; };
    return zipOpen2_64("", APPEND_STATUS_CREATE, nullptr, &functions);
}

bool WriteEntry(zipFile file, const std::string& name, const std::string& bytes) {
    zip_fileinfo info = {};
    // The earliest date there is
    info.tmz_date.tm_year = 1980;
    info.tmz_date.tm_mday = 1;
    constexpr int stored = 0;
    return zipOpenNewFileInZip(file, name.c_str(), &info, nullptr, 0, nullptr, 0, nullptr, stored, 0) ==
               ZIP_OK &&
           zipWriteInFileInZip(file, bytes.data(), static_cast<unsigned>(bytes.size())) == ZIP_OK &&
           zipCloseFileInZip(file) == ZIP_OK;
}

bool WriteEntries(const std::map<std::string, std::string>& entries, SafeFileWriter& writer) {
    std::uint64_t total = 0;
    for (const auto& [name, bytes] : entries) total += bytes.size();
    if (total > maxTotalSize) return false;
    const zipFile file = OpenForWriting(writer);
    if (!file) return false;
    const bool written = std::all_of(entries.begin(), entries.end(), [file](const auto& entry) {
        return WriteEntry(file, entry.first, entry.second);
    });
    return zipClose(file, nullptr) == ZIP_OK && written;
}

}  // namespace

bool ZipMap::Load(const std::string& path) {
    m_entries.clear();
    const int count = CountEntries(path);
    if (count <= 0) return count == 0;
    const UnzipFile file = OpenForReading(path);
    if (file && ReadEntries(file.get(), count, m_entries)) return true;
    m_entries.clear();
    return false;
}

bool ZipMap::Save(const std::string& path) const {
    using BrelmontDental::DataModule::IsDirectory;
    if (IsDirectory(path)) return false;
    const std::string backup = path + ".old", written = FindUnusedName(path);
    const auto write = [this](SafeFileWriter& writer) { return WriteEntries(m_entries, writer); };
    if (!m_entries.empty() && !Platform::WriteFileSafely(written, write)) return false;

    const bool hasBackup = std::rename(path.c_str(), backup.c_str()) == 0;
    const bool isMovedAway = hasBackup || errno == ENOENT;
    if (isMovedAway && (m_entries.empty() || std::rename(written.c_str(), path.c_str()) == 0)) return true;
    if (hasBackup) std::rename(backup.c_str(), path.c_str());
    std::remove(written.c_str());
    return false;
}

void ZipMap::Get(const std::string& name, std::string& bytes) const {
    if (const auto found = m_entries.find(name); found != m_entries.end()) bytes = found->second;
}

bool ZipMap::Put(const std::string& name, std::string bytes) {
    const bool isTerminated = name.find('\0') != std::string::npos;
    if (name.empty() || name.size() > MaxNameLength || isTerminated) return false;
    m_entries.insert_or_assign(name, std::move(bytes));
    return true;
}

std::vector<std::string> ZipMap::GetNames() const {
    std::vector<std::string> names;
    for (const auto& [name, bytes] : m_entries) names.push_back(name);
    return names;
}
