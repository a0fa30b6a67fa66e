#pragma once

// The filter text of a file dialog: pairs of what is shown and its patterns, all separated by "|".
// GTK matches patterns literally, so "*.*" hides the files without a dot, as DICOM files often are. Whoever
// opens the dialog replaces it by "*".

#include <wx/string.h>

#include <vector>

namespace Controls {

// One kind of file.
class wxWildCardFile {
  public:
    // An empty description becomes "Unknown files"; an empty extension is not added.
    explicit wxWildCardFile(const wxString& description, const wxString& firstExtension = {});

    // Case and dots do not matter; nothing but dots means any extension.
    void AddExtension(const wxString& extension);
    bool HasExtensions() const { return !m_extensions.empty(); }

    // "*.a;*.A;*.b;*.B" to match with, or without upper case "*.a,*.b" to show.
    wxString GetPatterns(bool withUpperCase) const;
    wxString GetWildcard() const;

  private:
    friend class wxWildCardFileList;

    wxString m_description;
    std::vector<wxString> m_extensions;
};

class wxWildCardFileList {
  public:
    // With a description, two or more kinds get a first entry that stands for them all.
    explicit wxWildCardFileList(const wxString& description = {}) : m_description(description) {}

    // A kind without extensions is left out.
    void Add(const wxWildCardFile& file);
    // With a description, a last entry stands for all files.
    wxString GetWildcard(const wxString& allFilesDescription = {}) const;

  private:
    wxString m_description;
    std::vector<wxWildCardFile> m_files;
};

}  // namespace Controls
