#include "apps/viewer/Splitters.h"

#include <wx/sizer.h>

#include <algorithm>

namespace Viewer {

namespace {

constexpr long splitterStyle = wxSP_LIVE_UPDATE | wxCLIP_CHILDREN;

}  // namespace

wxSplitterWindow* NewSplitter(wxWindow* parent, wxWindowID id, int minimumPaneSize, double share) {
    auto* splitter = new wxSplitterWindow(parent, id, wxDefaultPosition, wxDefaultSize, splitterStyle);
    splitter->SetMinimumPaneSize(parent->FromDIP(minimumPaneSize));
    splitter->SetSashGravity(share);
    return splitter;
}

void FillWith(wxWindow& parent, wxWindow& child, int border) {
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(&child, 1, wxEXPAND | wxALL, border);
    parent.SetSizer(sizer);
}

FilePageSplitter::FilePageSplitter(wxWindow* parent, wxWindowID id)
    : wxSplitterWindow(parent, id, wxDefaultPosition, wxDefaultSize, splitterStyle) {
    SetMinimumPaneSize(FromDIP(380));
    Bind(wxEVT_SIZE, &FilePageSplitter::OnSize, this);
    Bind(
        wxEVT_SPLITTER_SASH_POS_CHANGING, [this](wxSplitterEvent&) { m_placedByUser = true; }, GetId());
}

void FilePageSplitter::OnSize(wxSizeEvent& event) {
    event.Skip();
    if (!IsSplit()) return;
    const wxSize size = GetClientSize();
    const bool stacked = size.y >= 2 * GetMinimumPaneSize() + GetSashSize();
    const wxSplitMode mode = stacked ? wxSPLIT_HORIZONTAL : wxSPLIT_VERTICAL;
    if (mode == GetSplitMode() && m_placedByUser) return;
    m_placedByUser = false;
    SetSplitMode(mode);
    // The image gets all that the attributes can do without.
    SetSashPosition(stacked ? GetMinimumPaneSize() : std::min(size.x / 2, GetWindow1()->GetBestSize().x),
                    false);
}

}  // namespace Viewer
