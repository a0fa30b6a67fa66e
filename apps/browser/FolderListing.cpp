#include "apps/browser/FolderListing.h"

#include <wx/filefn.h>

#include <algorithm>
#include <filesystem>

#include "gui/controls/WxText.h"

namespace Browser {
namespace {

bool ComesBefore(const FolderEntry& a, const FolderEntry& b) {
    if (a.isFolder != b.isFolder) return a.isFolder;
    const int order = a.path.CmpNoCase(b.path);
    return order != 0 ? order < 0 : a.path < b.path;
}

void AddFilesBelow(const wxString& folder, std::vector<wxString>& files) {
    for (const FolderEntry& entry : ListFolderEntries(folder)) {
        if (!entry.isFolder)
            files.push_back(entry.path);
        else if (!entry.isLink)
            AddFilesBelow(entry.path, files);
    }
}

}  // namespace

std::vector<FolderEntry> ListFolderEntries(const wxString& folder) {
    std::vector<FolderEntry> entries;
    std::error_code error, ignored;
    for (std::filesystem::directory_iterator entry(ToPathBytes(folder), error), end; !error && entry != end;
         entry.increment(error)) {
        if (const bool isFolder = entry->is_directory(ignored); isFolder || entry->is_regular_file(ignored))
            entries.push_back({FromPathBytes(entry->path()), isFolder, entry->is_symlink(ignored)});
    }
    std::ranges::sort(entries, ComesBefore);
    return entries;
}

std::vector<wxString> ListFilesAt(const wxString& path) {
    if (wxFileExists(path)) return {path};
    std::vector<wxString> files;
    AddFilesBelow(path, files);
    return files;
}

}  // namespace Browser
