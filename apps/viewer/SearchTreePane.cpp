#include "apps/viewer/SearchTreePane.h"

#include <wx/checkbox.h>
#include <wx/intl.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include "apps/viewer/PageLayout.h"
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
    column->Add(BuildSearchBar(), wxSizerFlags().Expand());
    m_tree = new DicomControls::wxPatientDataSetDumpTreeListCtrl(this, IdFileTree, wxDefaultPosition,
                                                                 wxDefaultSize, wxSUNKEN_BORDER);
    column->Add(m_tree, wxSizerFlags(1).Expand());
    SetSizer(column);
    m_finder = std::make_unique<LumivoTreeListCtrlFinder>(m_tree);
    Bind(wxEVT_TREE_SEL_CHANGED, &SearchTreePane::OnTreeSelectionChanged, this);
}

SearchTreePane::~SearchTreePane() { DestroyChildren(); }

bool SearchTreePane::DumpFile(const wxString& path) {
    if (m_tree->DumpFile(path)) return true;
    m_tree->AutosizeColumns();  // for the rows that there are
    return false;
}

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

wxWindow* SearchTreePane::BuildSearchBar() {
    auto* bar = new ControlBar(this);
    const wxSizerFlags item = wxSizerFlags().CentreVertical().Border(wxLEFT | wxTOP | wxBOTTOM, FromDIP(5));

    auto* what = new wxBoxSizer(wxHORIZONTAL);
    what->Add(new wxStaticText(bar, wxID_ANY, _("Search in tree:")), item);
    m_text = new wxTextCtrl(bar, IdSearchText, {}, wxDefaultPosition, wxDefaultSize, wxTE_PROCESS_ENTER);
    m_text->SetMinSize(wxSize(FromDIP(150), wxDefaultCoord));
    m_text->SetToolTip(
        _("Text to search in the DICOM tree (F3=next occurrence | Shift+F3=previous occurrence)"));
    m_text->Bind(wxEVT_TEXT_ENTER, [this](wxCommandEvent&) { Search(false); });
    what->Add(m_text, wxSizerFlags(item).Proportion(1));

    auto* how = new wxBoxSizer(wxHORIZONTAL);
    m_matchCase = new wxCheckBox(bar, IdMatchCase, _("Match case"));
    how->Add(m_matchCase, item);
    m_wholeWord = new wxCheckBox(bar, IdWholeWord, _("Whole word"));
    how->Add(m_wholeWord, item);
    how->Add(new wxStaticLine(bar, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLI_VERTICAL),
             wxSizerFlags().Expand().Border(wxALL, FromDIP(6)));
    how->Add(new wxStaticText(bar, wxID_ANY, _("Matches:")), item);
    m_matchCount = new wxStaticText(bar, IdMatchCount, {}, wxDefaultPosition,
                                    wxSize(GetTextExtent("00000").x, wxDefaultCoord),
                                    wxSUNKEN_BORDER | wxALIGN_CENTRE_HORIZONTAL | wxST_NO_AUTORESIZE);
    m_matchCount->SetToolTip(_("Count of match(es) found"));
    how->Add(m_matchCount, item);

    auto* both = new wxBoxSizer(wxHORIZONTAL);
    both->Add(what, wxSizerFlags(1).Expand());
    both->Add(how, wxSizerFlags().Expand());
    bar->SetSizer(both);
    // A narrow pane gets two rows, but a mere strip leaves its height to the tree.
    Bind(wxEVT_SIZE, [both, how, oneRow = both->GetMinSize().x](wxSizeEvent& event) {
        const int width = event.GetSize().x;
        both->SetOrientation(width < oneRow && width >= how->GetMinSize().x / 2 ? wxVERTICAL : wxHORIZONTAL);
        event.Skip();
    });
    return bar;
}

void SearchTreePane::OnTreeSelectionChanged(wxTreeEvent& event) {
    if (!m_finder->IsSelecting()) m_finder->Rewind();
    event.Skip();
}

}  // namespace Viewer
