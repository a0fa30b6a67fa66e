#pragma once

// Which files a list of paths stands for, and how their names are shown.

#include <wx/arrstr.h>

// Full paths, in the order of the list. A folder stands for the files directly inside it that are not hidden,
// sorted by name. Only regular files and links to them count: reading a pipe or a device might never end.
wxArrayString ListInputFiles(const wxArrayString& paths);

// For showing only, on one line: a name that is no UTF-8 is read as Western European.
wxString ToShownPath(const wxString& path);
// The same of its last part.
wxString ToShownName(const wxString& path);
