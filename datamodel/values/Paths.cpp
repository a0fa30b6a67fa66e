#include "datamodel/values/Paths.h"

#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <system_error>

#include "datamodel/values/TextUtils.h"
#include "platform/FileIo.h"

namespace BrelmontDental::DataModule {

namespace {

char SeparatorOf(const std::string& path) {
    return path.find('/') == std::string::npos && path.find('\\') != std::string::npos ? '\\' : '/';
}

bool BeginsWithDrive(const std::string& path) {
    return path.size() >= 2 && path[1] == ':' && ToLower(path)[0] >= 'a' && ToLower(path)[0] <= 'z';
}

bool StaysInFolder(const std::string& part) {
    return !part.empty() && part != "." && part != ".." && !BeginsWithDrive(part) &&
           part.find('\0') == std::string::npos;
}

// The name under which a folder holds an entry; the wanted name when it holds none.
std::string FindEntry(const std::string& folder, const std::string& wanted) {
    // Media are often mounted with all names in one letter case, and reading a large folder for each of its
    // files takes long.
    for (const std::string& name : {wanted, ToUpper(wanted), ToLower(wanted)}) {
        struct stat status;
        if (lstat(JoinPath(folder, name).c_str(), &status) == 0) return name;
    }
    std::string found;
    std::error_code error;
    for (std::filesystem::directory_iterator entry(folder.empty() ? "." : folder, error), end;
         !error && entry != end; entry.increment(error)) {
        const std::string name = entry->path().filename().string();
        // The order of a folder's entries is accidental, so the first name by its bytes is taken.
        if (EqualsNoCase(name, wanted) && (found.empty() || name < found)) found = name;
    }
    return found.empty() ? wanted : found;
}

}  // namespace

std::size_t GetPathRootLength(const std::string& path) {
    const char separator = SeparatorOf(path);
    if (BeginsWithDrive(path)) return path.size() > 2 && path[2] == separator ? 3 : 2;
    const std::size_t leading = std::min(path.find_first_not_of(separator), path.size());
    if (separator == '/' || leading < 2) return leading;
    return std::min(path.find(separator, 2), path.size());
}

std::string RemoveTrailingSeparators(const std::string& path) {
    const char separator = SeparatorOf(path);
    std::string result = path;
    while (result.size() > 1 && result.back() == separator && !(result.size() == 3 && result[1] == ':'))
        result.pop_back();
    return result;
}

std::string GetDirectoryPart(const std::string& path) {
    const std::size_t root = GetPathRootLength(path);
    if (root >= path.size()) return {};
    const std::size_t last = path.rfind(SeparatorOf(path));
    return path.substr(0, last == std::string::npos ? root : std::max(root, last));
}

std::string JoinPath(const std::string& directory, const std::string& name) {
    if (name.empty()) return directory;
    if (directory.empty() || name.front() == SeparatorOf(name)) return name;
    const char separator = SeparatorOf(directory);
    const bool bareDrive = directory.size() == 2 && BeginsWithDrive(directory);
    return bareDrive || directory.back() == separator ? directory + name : directory + separator + name;
}

bool PathExists(const std::string& path, bool wantDirectory) {
    struct stat status;
    return stat(RemoveTrailingSeparators(path).c_str(), &status) == 0 &&
           S_ISDIR(status.st_mode) == wantDirectory;
}

bool IsFile(const std::string& path) { return PathExists(path, false); }

bool IsDirectory(const std::string& path) { return PathExists(path, true); }

bool IsWritable(const std::string& path) { return access(path.c_str(), W_OK) == 0; }

bool FileExistsUtf8(const std::string& path) { return Platform::OpenFile(path, "rb") != nullptr; }

bool RemoveFile(const std::string& path) { return unlink(path.c_str()) == 0; }

std::string ResolveStoredPath(const std::string& folder, const std::string& stored) {
    std::string text = stored;
    std::replace(text.begin(), text.end(), '\\', '/');
    std::string path = folder;
    for (const std::string& part : Split(text, '/')) {
        if (!StaysInFolder(part)) return {};
        path = JoinPath(path, FindEntry(path, part));
    }
    return path;
}

}  // namespace BrelmontDental::DataModule
