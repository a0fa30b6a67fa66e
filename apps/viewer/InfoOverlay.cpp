#include "apps/viewer/InfoOverlay.h"

#include <wx/settings.h>

#include <algorithm>

#include "gui/dicomcontrols/TextFit.h"

namespace Viewer {

wxOverlay::wxOverlay(int fontSize, int margin, const wxColour& colour)
    : m_fontSize(fontSize), m_margin(margin), m_colour(colour) {}

void wxOverlay::ClearText(Corner corner) {
    if (corner == AllCorners) {
        m_lines = {};
    } else {
        m_lines.at(corner).clear();
    }
}

void wxOverlay::AddText(const wxString& text, Corner corner) {
    if (corner != AllCorners) m_lines.at(corner).push_back(DicomControls::ToSingleLine(text));
}

void wxOverlay::Draw(wxDC& dc, const wxRect& area) const {
    wxFont font = wxSystemSettings::GetFont(wxSYS_DEFAULT_GUI_FONT);
    font.SetWeight(wxFONTWEIGHT_NORMAL);
    font.SetPointSize(m_fontSize);
    const wxDCFontChanger fontChanger(dc, font);
    const wxDCTextColourChanger colourChanger(dc, m_colour);

    const int step = m_fontSize + m_margin;
    const auto count = [this](Corner corner) { return static_cast<int>(m_lines[corner].size()); };
    const auto line = [&](Corner corner, int index) {
        return index >= 0 && index < count(corner) ? &m_lines[corner][index] : nullptr;
    };
    for (int row = 0; row < std::max(count(TopLeft), count(TopRight)); ++row) {
        DrawRow(dc, area, m_margin + row * step, line(TopLeft, row), line(TopRight, row));
    }
    // Rows are counted from the bottom here. A side that its upper lines fill has no lower ones.
    const auto lowerLine = [&](Corner upper, Corner lower, int row) {
        return m_margin + count(upper) * step < area.height ? line(lower, count(lower) - row) : nullptr;
    };
    for (int row = 1; row <= std::max(count(BottomLeft), count(BottomRight)); ++row) {
        DrawRow(dc, area, area.height - m_margin - row * step, lowerLine(TopLeft, BottomLeft, row),
                lowerLine(TopRight, BottomRight, row));
    }
}

void wxOverlay::DrawRow(wxDC& dc, const wxRect& area, int y, const wxString* left,
                        const wxString* right) const {
    int room = area.width - 2 * m_margin;
    int width = 0, height = 0;
    if (left) {
        dc.DrawText(DicomControls::EllipsizeText(dc, *left, room, width, height, true), area.x + m_margin,
                    area.y + y);
        room -= width + 2 * m_margin;
    }
    if (right) {
        const wxString text = DicomControls::EllipsizeText(dc, *right, room, width, height, false);
        dc.DrawText(text, area.x + area.width - m_margin - width, area.y + y);
    }
}

}  // namespace Viewer
