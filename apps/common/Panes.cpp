#include "apps/common/Panes.h"

#include <wx/sizer.h>

#include <algorithm>

void FillWith(wxWindow& parent, wxWindow& child, int border) {
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(&child, 1, wxEXPAND | wxALL, border);
    parent.SetSizer(sizer);
}

ShareSplitter::ShareSplitter(wxWindow* parent, wxWindowID id, int minimumPaneSize, double share)
    : wxSplitterWindow(parent, id, wxDefaultPosition, wxDefaultSize, wxSP_LIVE_UPDATE | wxCLIP_CHILDREN),
      m_leastSize(FromDIP(minimumPaneSize)),
      m_share(share) {
    SetMinimumPaneSize(m_leastSize);
    Bind(wxEVT_SIZE, &ShareSplitter::OnSize, this);
    Bind(
        wxEVT_SPLITTER_SASH_POS_CHANGING,
        [this](wxSplitterEvent& event) {
            m_share = static_cast<double>(event.GetSashPosition()) / std::max(GetWindowSize(), 1);
        },
        id);
}

void ShareSplitter::OnSize(wxSizeEvent&) {
    const int room = GetWindowSize();
    const bool fits = room >= 2 * m_leastSize + GetSashSize();
    SetMinimumPaneSize(fits ? m_leastSize : std::max(room / 3, 1));
    SetSashPosition(std::max(static_cast<int>(room * m_share), 1));
}
