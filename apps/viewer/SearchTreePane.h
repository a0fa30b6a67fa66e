#pragma once

// The attributes of a file, below the bar that searches them.

#include <wx/panel.h>

#include <memory>

class wxCheckBox;
class wxStaticText;
class wxTextCtrl;
class wxTreeEvent;

namespace DicomControls {
class wxPatientDataSetDumpTreeListCtrl;
}

namespace Viewer {

class SearchTreePane : public wxPanel {
  public:
    explicit SearchTreePane(wxWindow* parent);
    ~SearchTreePane() override;

    // False when the file cannot be read to its end.
    bool DumpFile(const wxString& path);

    // Goes to the next or the previous match. Without a text to look for, it asks for one with the focus.
    void Search(bool backward);

  private:
    class LumivoTreeListCtrlFinder;

    wxWindow* BuildSearchBar();
    void OnTreeSelectionChanged(wxTreeEvent& event);

    wxTextCtrl* m_text;
    wxCheckBox* m_matchCase;
    wxCheckBox* m_wholeWord;
    wxStaticText* m_matchCount;
    DicomControls::wxPatientDataSetDumpTreeListCtrl* m_tree;
    std::unique_ptr<LumivoTreeListCtrlFinder> m_finder;
};

}  // namespace Viewer
