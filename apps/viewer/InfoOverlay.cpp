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

    // A desktop that enlarges all texts makes a point more than it usually is.
    const int step = std::max(m_fontSize + m_margin, dc.GetCharHeight() * 9 / 10);
    const auto count = [this](Corner corner) { return static_cast<int>(m_lines[corner].size()); };
    const auto line = [&](Corner corner, int index) {
        return index >= 0 && index < count(corner) ? &m_lines[corner][index] : nullptr;
    };
    for (int row = 0; row < std::max(count(TopLeft), count(TopRight)); ++row) {
        DrawRow(dc, area, m_margin + row * step, line(TopLeft, row), line(TopRight, row));
    }
    // Rows are counted from the bottom here. Where there is no room for all, the upper corners hold.
    const int upperEnd = m_margin + std::max(count(TopLeft), count(TopRight)) * step;
    for (int row = 1; row <= std::max(count(BottomLeft), count(BottomRight)); ++row) {
        const int y = area.height - m_margin - row * step;
        if (y < upperEnd) break;
        DrawRow(dc, area, y, line(BottomLeft, count(BottomLeft) - row),
                line(BottomRight, count(BottomRight) - row));
    }
}

void wxOverlay::DrawRow(wxDC& dc, const wxRect& area, int y, const wxString* left,
                        const wxString* right) const {
    const auto draw = [&](const wxString& text, int x) {
        // The shadow keeps the text legible on enamel and metal.
        for (const auto& [colour, shift] : {std::pair{*wxBLACK, 1}, {m_colour, 0}}) {
            const wxDCTextColourChanger changer(dc, colour);
            dc.DrawText(text, area.x + x + shift, area.y + y + shift);
        }
    };
    int room = area.width - 2 * m_margin;
    int width = 0, height = 0;
    if (left) {
        draw(DicomControls::EllipsizeText(dc, *left, room, width, height, true), m_margin);
        room -= width + 2 * m_margin;
    }
    if (right) {
        const wxString text = DicomControls::EllipsizeText(dc, *right, room, width, height, false);
        draw(text, area.width - m_margin - width);
    }
}

}  // namespace Viewer
