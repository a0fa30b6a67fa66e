#include "gui/controls/ImagePanel.h"

#include <wx/dcclient.h>
#include <wx/image.h>

#include <algorithm>

namespace Controls {

wxImagePanel::wxImagePanel(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                           long style) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Create(parent, id, position, size, style | wxFULL_REPAINT_ON_RESIZE, "panel");
    Bind(wxEVT_PAINT, &wxImagePanel::OnPaint, this);
}

bool wxImagePanel::SetImage(const wxImage& image) {
    m_bitmap = image.IsOk() ? wxBitmap(image) : wxNullBitmap;
    return m_bitmap.IsOk();
}

void wxImagePanel::OnPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    dc.SetBackground(GetBackgroundColour());
    dc.Clear();
    if (!m_bitmap.IsOk()) return;
    const wxSize spare = GetClientSize() - m_bitmap.GetSize();
    dc.DrawBitmap(m_bitmap, std::max(0, spare.x / 2), std::max(0, spare.y / 2), true);
}

}  // namespace Controls
