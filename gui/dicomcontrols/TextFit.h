#pragma once

// Drawing texts that come from files, which may have any length and any characters, into little room.

#include <wx/dc.h>
#include <wx/string.h>

#include <cstddef>

namespace DicomControls {

// More characters than these are never measured or drawn: no screen has room for them.
inline constexpr std::size_t longestDrawnText = 4096;

// Up to the first NUL, with blanks in place of line breaks and tabs.
wxString ToSingleLine(const wxString& text);

// The text if it fits, else its longest beginning (cutAtEnd) or end that fits together with the ellipsis;
// empty when the ellipsis is not narrower than the room. Width and height are those of the result.
wxString EllipsizeText(const wxDC& dc, const wxString& text, int maximumWidth, int& width, int& height,
                       bool cutAtEnd, const wxString& ellipsis = "...");

void DrawRectangleOutline(wxDC& dc, const wxRect& rectangle, const wxColour& colour, int borderWidth);

}  // namespace DicomControls
