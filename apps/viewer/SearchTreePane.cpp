#include "apps/viewer/SearchTreePane.h"

#include <wx/checkbox.h>
#include <wx/intl.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include "apps/viewer/ViewerIds.h"
#include "gui/dicomcontrols/DumpTree.h"
#include "gui/dicomcontrols/TreeFinder.h"

namespace Viewer {

// Knows its own selections from those of the user.
class SearchTreePane::LumivoTreeListCtrlFinder : public DicomControls::wxFinderTreeListCtrl {
  public:
    using wxFinderTreeListCtrl::wxFinderTreeListCtrl;

    bool IsSelecting() const { return m_selecting; }

  private:
    void SelectMatch(const wxTreeItemId& item) override {
        m_selecting = true;
        wxFinderTreeListCtrl::SelectMatch(item);
        m_selecting = false;
    }

    bool m_selecting = false;
};

SearchTreePane::SearchTreePane(wxWindow* parent) : wxPanel(parent) {
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(BuildSearchRow(), wxSizerFlags().Expand());
    m_tree = new DicomControls::wxPatientDataSetDumpTreeListCtrl(this, IdFileTree, wxDefaultPosition,
                                                                 wxDefaultSize, wxSUNKEN_BORDER);
    column->Add(m_tree, wxSizerFlags(1).Expand());
    SetSizer(column);
    m_finder = std::make_unique<LumivoTreeListCtrlFinder>(m_tree);
    Bind(wxEVT_TREE_SEL_CHANGED, &SearchTreePane::OnTreeSelectionChanged, this);
}

SearchTreePane::~SearchTreePane() { DestroyChildren(); }

bool SearchTreePane::DumpFile(const wxString& path) { return m_tree->DumpFile(path); }

void SearchTreePane::Search(bool backward) {
    const wxString text = m_text->GetValue();
    if (text.empty()) {
        m_matchCount->SetLabel({});
        m_text->SetFocus();
        return;
    }
    m_finder->SetCriteria({text, m_matchCase->IsChecked(), m_wholeWord->IsChecked()});
    const size_t count = m_finder->GetMatchCount();
    m_matchCount->SetLabel(wxString::Format("%zu", count));
    if (count == 0) {
        const wxString message = wxString::Format(
            _("The text \"%s\" has not been found in the tree according to the search criteria!"), text);
        wxMessageBox(message, _("Search result"), wxOK | wxICON_INFORMATION, this);
        m_text->SetFocus();
        m_text->SelectAll();
    } else if (!(backward ? m_finder->FindPrevious() : m_finder->FindNext())) {
        wxMessageBox(_("An error occurs while navigating through the found matches!!!"), _("Error detected"),
                     wxOK | wxICON_ERROR, this);
    }
}

wxSizer* SearchTreePane::BuildSearchRow() {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    const wxSizerFlags item = wxSizerFlags().CentreVertical().Border(wxLEFT | wxTOP | wxBOTTOM, FromDIP(5));

    row->Add(new wxStaticText(this, wxID_ANY, _("Search in tree:")), item);
    m_text = new wxTextCtrl(this, IdSearchText, {}, wxDefaultPosition, wxDefaultSize, wxTE_PROCESS_ENTER);
    m_text->SetMinSize(wxSize(FromDIP(150), wxDefaultCoord));
    m_text->SetToolTip(
        _("Text to search in the DICOM tree (F3=next occurrence | Shift+F3=previous occurrence)"));
    m_text->Bind(wxEVT_TEXT_ENTER, [this](wxCommandEvent&) { Search(false); });
    row->Add(m_text, wxSizerFlags(item).Proportion(1));

    m_matchCase = new wxCheckBox(this, IdMatchCase, _("Match case"));
    row->Add(m_matchCase, item);
    m_wholeWord = new wxCheckBox(this, IdWholeWord, _("Whole word"));
    row->Add(m_wholeWord, item);
    row->Add(new wxStaticLine(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLI_VERTICAL),
             wxSizerFlags().Expand().Border(wxALL, FromDIP(8)));

    row->Add(new wxStaticText(this, wxID_ANY, _("Matches:")), item);
    m_matchCount = new wxStaticText(this, IdMatchCount, {}, wxDefaultPosition,
                                    wxSize(GetTextExtent("000000").x, wxDefaultCoord),
                                    wxSUNKEN_BORDER | wxALIGN_CENTRE_HORIZONTAL | wxST_NO_AUTORESIZE);
    m_matchCount->SetToolTip(_("Count of match(es) found"));
    row->Add(m_matchCount, item);
    return row;
}

void SearchTreePane::OnTreeSelectionChanged(wxTreeEvent& event) {
    if (!m_finder->IsSelecting()) m_finder->Rewind();
    event.Skip();
}

}  // namespace Viewer
