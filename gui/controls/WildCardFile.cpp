#include "gui/controls/WildCardFile.h"

#include <wx/translation.h>

namespace Controls {
namespace {

void Append(wxString& list, char separator, const wxString& item) {
    if (!list.empty()) list += separator;
    list += item;
}

}  // namespace

wxWildCardFile::wxWildCardFile(const wxString& description, const wxString& firstExtension)
    : m_description(description.empty() ? _("Unknown files") : description) {
    if (!firstExtension.empty()) AddExtension(firstExtension);
}

void wxWildCardFile::AddExtension(const wxString& extension) {
    wxString plain = extension.Lower();
    plain.Replace(".", "");
    m_extensions.push_back(plain.empty() ? wxString("*") : plain);
}

wxString wxWildCardFile::GetPatterns(bool withUpperCase) const {
    wxString patterns;
    for (const wxString& extension : m_extensions) {
        Append(patterns, withUpperCase ? ';' : ',', "*." + extension);
        if (withUpperCase) Append(patterns, ';', "*." + extension.Upper());
    }
    return patterns;
}

wxString wxWildCardFile::GetWildcard() const {
    return m_description + " (" + GetPatterns(false) + ")|" + GetPatterns(true);
}

void wxWildCardFileList::Add(const wxWildCardFile& file) {
    if (file.HasExtensions()) m_files.push_back(file);
}

wxString wxWildCardFileList::GetWildcard(const wxString& allFilesDescription) const {
    wxString filter;
    if (m_files.size() >= 2 && !m_description.empty()) {
        wxWildCardFile combined(m_description);
        for (const wxWildCardFile& file : m_files)
            for (const wxString& extension : file.m_extensions) combined.AddExtension(extension);
        filter = combined.GetWildcard();
    }
    for (const wxWildCardFile& file : m_files) Append(filter, '|', file.GetWildcard());
    if (!allFilesDescription.empty()) Append(filter, '|', allFilesDescription + " (*.*)|;*.*");
    return filter;
}

}  // namespace Controls
