#pragma once

// Arithmetic and tests of paths, which are UTF-8 texts. To open and write files, use platform/FileIo.h.
//
// A path that holds a slash is one of this system, and only slashes separate its parts. A path with
// backslashes and no slash was stored on Windows, and backslashes separate it.

#include <cstddef>
#include <string>

namespace BrelmontDental::DataModule {

// Length of the part that GetDirectoryPart never cuts: leading slashes, a drive with its separator, or two
// backslashes and a server name. The whole length when nothing follows the server name.
std::size_t GetPathRootLength(const std::string& path);
// A root keeps its separator.
std::string RemoveTrailingSeparators(const std::string& path);
// Path of the folder that holds the file. Empty for a bare name, which callers read as the current folder,
// and for a bare root.
std::string GetDirectoryPart(const std::string& path);
// The name alone when it is an absolute path. Writes the separator that the directory has.
std::string JoinPath(const std::string& directory, const std::string& name);

bool PathExists(const std::string& path, bool wantDirectory);
// Exists and is not a folder.
bool IsFile(const std::string& path);
bool IsDirectory(const std::string& path);
// An existing file or folder that this process may write.
bool IsWritable(const std::string& path);
// A regular file that can be opened for reading.
bool FileExistsUtf8(const std::string& path);
bool RemoveFile(const std::string& path);

// Path of a file that a stored text names below a folder: a file ID of a DICOMDIR, an entry of a package, a
// path in a configuration. Both separators count, and a part that does not exist as written is looked for in
// other letter cases, because such texts were often written on Windows. Parts that do not exist at all are
// taken as written. Empty when the text could lead out of the folder (an empty part, ".", "..", a drive).
std::string ResolveStoredPath(const std::string& folder, const std::string& stored);

}  // namespace BrelmontDental::DataModule
