#include "apps/viewer/PageLayout.h"

#include <wx/sizer.h>

#include <algorithm>

namespace Viewer {

namespace {

constexpr int leastPaneHeight = 380;
constexpr int leastPaneWidth = 120;

}  // namespace

void FillWith(wxWindow& parent, wxWindow& child, int border) {
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(&child, 1, wxEXPAND | wxALL, border);
    parent.SetSizer(sizer);
}

bool ControlBar::Layout() {
    if (!GetSizer()) return false;
    wxSize size = GetClientSize();
    size.IncTo(GetSizer()->GetMinSize());
    GetSizer()->SetDimension({0, 0}, size);
    return true;
}

ShareSplitter::ShareSplitter(wxWindow* parent, wxWindowID id, int minimumPaneSize, double share)
    : wxSplitterWindow(parent, id, wxDefaultPosition, wxDefaultSize, wxSP_LIVE_UPDATE | wxCLIP_CHILDREN),
      m_share(share) {
    SetMinimumPaneSize(FromDIP(minimumPaneSize));
    Bind(wxEVT_SIZE, &ShareSplitter::OnSize, this);
    Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent& event) {
        m_placedByUser = true;
        event.Skip();
    });
}

int ShareSplitter::ProposeSashPosition() { return static_cast<int>(GetClientSize().y * m_share); }

void ShareSplitter::OnSize(wxSizeEvent& event) {
    event.Skip();
    if (!IsSplit()) return;
    const wxSplitMode mode = GetSplitMode();
    const int position = ProposeSashPosition();
    if (GetSplitMode() != mode) m_placedByUser = false;
    if (!m_placedByUser) SetSashPosition(std::max(position, GetMinimumPaneSize()));
}

FilePageSplitter::FilePageSplitter(wxWindow* parent, wxWindowID id)
    : ShareSplitter(parent, id, leastPaneHeight, 0) {}

// The image gets all that the attributes can do without.
int FilePageSplitter::ProposeSashPosition() {
    const wxSize size = GetClientSize();
    const bool stacked = size.y >= 2 * FromDIP(leastPaneHeight) + GetSashSize();
    SetSplitMode(stacked ? wxSPLIT_HORIZONTAL : wxSPLIT_VERTICAL);
    SetMinimumPaneSize(FromDIP(stacked ? leastPaneHeight : leastPaneWidth));
    if (stacked) return GetMinimumPaneSize();
    const int beside = size.x - GetSashSize() - GetWindow2()->GetBestSize().x;
    return std::min(size.x * 46 / 100, beside);
}

}  // namespace Viewer
