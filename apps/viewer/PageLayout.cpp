#include "apps/viewer/PageLayout.h"

#include <wx/sizer.h>

#include <algorithm>

namespace Viewer {

namespace {

constexpr int leastPaneHeight = 380;
constexpr int leastPaneWidth = 120;

}  // namespace

bool ControlBar::Layout() {
    if (!GetSizer()) return false;
    wxSize size = GetClientSize();
    size.IncTo(GetSizer()->GetMinSize());
    GetSizer()->SetDimension({0, 0}, size);
    return true;
}

FilePageSplitter::FilePageSplitter(wxWindow* parent, wxWindowID id)
    : wxSplitterWindow(parent, id, wxDefaultPosition, wxDefaultSize, wxSP_LIVE_UPDATE | wxCLIP_CHILDREN) {
    SetMinimumPaneSize(FromDIP(leastPaneHeight));
    Bind(wxEVT_SIZE, &FilePageSplitter::OnSize, this);
    Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent& event) {
        m_placedByUser = true;
        event.Skip();
    });
}

// The image gets all that the attributes can do without.
int FilePageSplitter::ProposeSashPosition() const {
    if (GetSplitMode() == wxSPLIT_HORIZONTAL) return GetMinimumPaneSize();
    const int width = GetClientSize().x;
    const int beside = width - GetSashSize() - GetWindow2()->GetBestSize().x;
    return std::max(std::min(width * 46 / 100, beside), GetMinimumPaneSize());
}

void FilePageSplitter::OnSize(wxSizeEvent& event) {
    event.Skip();
    if (!IsSplit()) return;
    const bool stacked = GetClientSize().y >= 2 * FromDIP(leastPaneHeight) + GetSashSize();
    const wxSplitMode mode = stacked ? wxSPLIT_HORIZONTAL : wxSPLIT_VERTICAL;
    if (mode != GetSplitMode()) m_placedByUser = false;
    SetSplitMode(mode);
    SetMinimumPaneSize(FromDIP(stacked ? leastPaneHeight : leastPaneWidth));
    if (!m_placedByUser) SetSashPosition(ProposeSashPosition());
}

}  // namespace Viewer
