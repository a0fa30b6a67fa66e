#include "apps/common/FileDialogs.h"

#include <wx/filedlg.h>
#include <wx/filefn.h>
#include <wx/filename.h>
#include <wx/intl.h>
#include <wx/msgdlg.h>

#include "apps/common/InputFiles.h"
#include "gui/controls/WildCardFile.h"
#include "gui/controls/WxText.h"
#include "imaging/bdcodec/BDImageCodec.h"

namespace {

wxArrayString Split(const wxString& text, wxChar separator) { return wxSplit(text, separator, '\0'); }

wxString ToGtkPatterns(const wxString& patterns) {
    wxArrayString result;
    for (const wxString& written : Split(patterns, ';')) {
        const wxString pattern = written == "*.*" ? wxString("*") : written;
        for (const wxString& spelling : {pattern, pattern.Upper()}) {
            if (!spelling.empty() && result.Index(spelling) == wxNOT_FOUND) result.Add(spelling);
        }
    }
    return wxJoin(result, ';', '\0');
}

bool MayReplace(wxWindow* parent, const wxString& path) {
    const wxString question = wxString::Format(
        _("File '%s' already exists, do you really want to overwrite it?"), ToShownName(path));
    return wxMessageBox(question, _("Confirm"), wxYES_NO | wxNO_DEFAULT | wxICON_QUESTION, parent) == wxYES;
}

}  // namespace

wxString BuildCodecWildcard(const wxString& combinedDescription, std::initializer_list<CodecFilter> filters,
                            unsigned capability) {
    Controls::wxWildCardFileList list(combinedDescription);
    for (const CodecFilter& filter : filters) {
        if ((BDImageCodec::GetCapabilitiesById(filter.codec) & capability) == 0) continue;
        Controls::wxWildCardFile file(filter.description);
        for (const std::string_view extension : BDImageCodec::GetExtensionsById(filter.codec)) {
            file.AddExtension(ToWxString(extension));
        }
        list.Add(file);
    }
    return list.GetWildcard();
}

wxString BuildDicomWildcard() {
    return BuildCodecWildcard(_("All image files"), {{_("Dicom files"), BDImageCodec::Dicom}},
                              BDImageCodec::CapabilityLoad);
}

wxArrayString AskFilesToOpen(wxWindow* parent, const wxString& message, const wxString& wildcard) {
    wxFileDialog dialog(parent, message, {}, {}, ToGtkWildcard(wildcard),
                        wxFD_OPEN | wxFD_FILE_MUST_EXIST | wxFD_MULTIPLE);
    wxArrayString paths;
    if (dialog.ShowModal() == wxID_OK) dialog.GetPaths(paths);
    return paths;
}

wxString AskFileToSave(wxWindow* parent, const wxString& message, const wxString& wildcard,
                       const wxString& proposal) {
    wxFileDialog dialog(parent, message, wxPathOnly(proposal), wxFileNameFromPath(proposal),
                        ToGtkWildcard(wildcard), wxFD_SAVE | wxFD_OVERWRITE_PROMPT);
    while (dialog.ShowModal() == wxID_OK) {
        const wxString typed = dialog.GetPath();
        const wxString path = WithFilterExtension(typed, wildcard, dialog.GetFilterIndex());
        // The dialog has asked about the name as it was typed.
        if (path == typed || !wxFileName::Exists(path) || MayReplace(parent, path)) return path;
    }
    return {};
}

void ReportSaveFailure(wxWindow* parent, const wxString& program, const wxString& path) {
    wxMessageBox(wxString::Format(_("Cannot save this image as '%s' file"), ToShownPath(path)),
                 wxGetTranslation(program), wxOK | wxICON_INFORMATION, parent);
}

wxString ToGtkWildcard(const wxString& wildcard) {
    wxArrayString parts = Split(wildcard, '|');
    if (parts.size() == 1) return ToGtkPatterns(wildcard);
    for (size_t i = 1; i < parts.size(); i += 2) parts[i] = ToGtkPatterns(parts[i]);
    return wxJoin(parts, '|', '\0');
}

wxString WithFilterExtension(const wxString& path, const wxString& wildcard, int filterIndex) {
    const wxArrayString parts = Split(wildcard, '|');
    const size_t index = parts.size() == 1 ? 0 : 2 * static_cast<size_t>(filterIndex) + 1;
    if (wxFileName(path).HasExt() || index >= parts.size()) return path;
    const wxString extension = parts[index].BeforeFirst(';').AfterFirst('.');
    return extension.empty() || wxIsWild(extension) ? path : path + "." + extension;
}
