#pragma once

// What lies in a folder, in an order that does not depend on the file system. Pipes, devices and links that
// lead nowhere are left out; a folder that cannot be read is empty.

#include <wx/string.h>

#include <vector>

namespace Browser {

struct FolderEntry {
    wxString path;
    bool isFolder;
    bool isLink;
};

// Folders before files, each by name without regard to case; hidden ones too.
std::vector<FolderEntry> ListFolderEntries(const wxString& folder);

// A file itself, or all files at any depth below a folder: those of its subfolders first. Links to folders
// below it are not followed, because they may lead in a circle.
std::vector<wxString> ListFilesAt(const wxString& path);

}  // namespace Browser
