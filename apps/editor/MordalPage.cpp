#include "apps/editor/MordalPage.h"
#include "apps/common/Panes.h"

#include <wx/button.h>
#include <wx/intl.h>
#include <wx/sizer.h>
#include <wx/splitter.h>
#include <wx/utils.h>

#include <algorithm>

#include "apps/common/FileDialogs.h"
#include "apps/editor/MordalTabCtrl.h"
#include "gui/dicomcontrols/DumpTree.h"

namespace Editor {
namespace {

constexpr wxWindowID splitterId = 10024;
constexpr wxWindowID treeId = 10025;
constexpr wxWindowID tabsId = 10026;
constexpr wxWindowID saveAsId = 10027;
constexpr int leastPaneWidth = 400;
constexpr int paneBorder = 5;
// Longer values than this are for scrolling to.
constexpr int widestValue = 400;

}  // namespace

MordalPage::MordalPage(wxWindow* notebook) : DocumentPage(notebook) {
    m_splitter = new wxSplitterWindow(this, splitterId, wxDefaultPosition, wxDefaultSize,
                                      wxSP_LIVE_UPDATE | wxCLIP_CHILDREN);
    m_splitter->SetMinimumPaneSize(FromDIP(leastPaneWidth));
    wxWindow* const editPane = BuildEditPane(m_splitter);
    m_tree = new MordalTreeCtrl(m_splitter, treeId, wxDefaultPosition, wxDefaultSize,
                                wxTR_DEFAULT_STYLE | wxBORDER_SUNKEN);
    m_splitter->SplitVertically(editPane, m_tree);
    FillWith(*this, *m_splitter);
}

wxWindow* MordalPage::BuildEditPane(wxWindow* parent) {
    auto* const pane = new wxPanel(parent);
    m_tabs = new MordalTabCtrl(pane, tabsId);
    auto* const saveAs = new wxButton(pane, saveAsId, _("Save As..."));
    saveAs->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { OnSaveAs(); });

    auto* const sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_tabs, wxSizerFlags(1).Expand().Border(wxALL, FromDIP(paneBorder)));
    sizer->Add(saveAs, wxSizerFlags().Right().Border(wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(paneBorder)));
    pane->SetSizer(sizer);
    return pane;
}

bool MordalPage::Load(const wxString& path) {
    if (!m_tabs->Load(path) || !m_tree->DumpFile(path)) return false;
    // What the panels do not need is the tree's.
    const int paneWidth = m_tabs->GetLeastWidth() + 2 * FromDIP(paneBorder);
    m_splitter->GetWindow1()->SetMinSize(wxSize(paneWidth, -1));
    m_splitter->SetSashPosition(paneWidth);
    SetPath(path);
    return true;
}

int MordalPage::GetWantedWidth() const {
    int width = m_splitter->GetWindow1()->GetMinWidth();
    for (int column = 0; column < MordalTreeCtrl::ValueColumn; ++column)
        width += m_tree->GetColumnWidth(column);
    return width + std::min(m_tree->GetColumnWidth(MordalTreeCtrl::ValueColumn), FromDIP(widestValue));
}

bool MordalPage::Save(const wxString& newPath) {
    const wxBusyCursor busy;
    return m_tabs->Save(newPath);
}

void MordalPage::OnSaveAs() {
    const wxString newPath = AskFileToSave(this, "Save as new DICOM file", "*.*", GetPath() + ".upd.dcm");
    if (!newPath.empty() && !Save(newPath)) ReportSaveFailure(this, "Mordal", newPath);
}

}  // namespace Editor
