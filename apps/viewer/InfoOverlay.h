#pragma once

// Lines of text in the four corners of an image. The toolkit has a class of the same name.

#include <wx/colour.h>
#include <wx/dc.h>

#include <array>
#include <vector>

namespace Viewer {

class wxOverlay {
  public:
    enum Corner : int { TopLeft, TopRight, BottomLeft, BottomRight, AllCorners };

    // The font size is in points and the margin in pixels; together they are the distance of two lines.
    wxOverlay(int fontSize, int margin, const wxColour& colour);

    void ClearText(Corner corner);
    // Below the corner's other lines.
    void AddText(const wxString& text, Corner corner);
    const std::vector<wxString>& GetText(Corner corner) const { return m_lines.at(corner); }

    // Lines are shortened so that the two of a row do not meet.
    void Draw(wxDC& dc, const wxRect& area) const;

  private:
    // Null lines are left out.
    void DrawRow(wxDC& dc, const wxRect& area, int y, const wxString* left, const wxString* right) const;

    std::array<std::vector<wxString>, AllCorners> m_lines;
    int m_fontSize;
    int m_margin;
    wxColour m_colour;
};

}  // namespace Viewer
