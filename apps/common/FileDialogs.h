#pragma once

// The dialogs for opening and saving, and their filters. Filters are written as the toolkit wants them,
// "description|*.a;*.b|..."; what GTK needs beyond that is seen to here.

#include <wx/arrstr.h>
#include <wx/window.h>

#include <initializer_list>

// One line of a filter: every extension of an image codec.
struct CodecFilter {
    wxString description;
    int codec;  // a BDImageCodec::Id
};

// Codecs without the capability (BDImageCodec::CapabilityLoad, CapabilitySave) are left out. With a combined
// description, two lines or more get one for all of them in front.
wxString BuildCodecWildcard(const wxString& combinedDescription, std::initializer_list<CodecFilter> filters,
                            unsigned capability);
// "Dicom files" alone.
wxString BuildDicomWildcard();

// Existing files; none when the user cancels.
wxArrayString AskFilesToOpen(wxWindow* parent, const wxString& message, const wxString& wildcard);
// Empty when the user cancels. A name without an extension gets the first one of the chosen filter, and no
// existing file is named without the user's consent. The proposal may be a name or a whole path.
wxString AskFileToSave(wxWindow* parent, const wxString& message, const wxString& wildcard,
                       const wxString& proposal = {});
// "Cannot save this image as '...' file", under the translated name of the program.
void ReportSaveFailure(wxWindow* parent, const wxString& program, const wxString& path);

// GTK matches patterns literally: "*.*" becomes "*", and every pattern is there in upper case too.
wxString ToGtkWildcard(const wxString& wildcard);
// The path with the first extension of that filter, unless its name has one or the filter names none.
wxString WithFilterExtension(const wxString& path, const wxString& wildcard, int filterIndex);
