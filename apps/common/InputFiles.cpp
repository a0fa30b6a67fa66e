#include "apps/common/InputFiles.h"

#include <algorithm>
#include <filesystem>
#include <string>
#include <vector>

#include "gui/controls/WxText.h"
#include "gui/dicomcontrols/TextFit.h"

namespace fs = std::filesystem;

namespace {

bool IsRegularFile(const fs::path& path) {
    std::error_code error;
    return fs::is_regular_file(path, error);
}

std::vector<fs::path> ListFolder(const fs::path& folder) {
    std::vector<fs::path> files;
    std::error_code error;
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        const fs::path& path = entry->path();
        if (!path.filename().native().starts_with('.') && IsRegularFile(path)) files.push_back(path);
    }
    std::ranges::sort(files);
    return files;
}

}  // namespace

wxArrayString ListInputFiles(const wxArrayString& paths) {
    wxArrayString files;
    for (const wxString& name : paths) {
        std::error_code error;
        const fs::path path = fs::absolute(ToPathBytes(name), error);
        if (error) continue;
        for (const fs::path& file : IsRegularFile(path) ? std::vector{path} : ListFolder(path)) {
            files.Add(FromPathBytes(file));
        }
    }
    return files;
}

wxString ToShownPath(const wxString& path) {
    return DicomControls::ToSingleLine(ToWxString(ToPathBytes(path)));
}

wxString ToShownName(const wxString& path) {
    const wxString name = path.AfterLast('/');
    return ToShownPath(name.empty() ? path : name);
}
