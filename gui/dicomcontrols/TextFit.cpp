#include "gui/dicomcontrols/TextFit.h"

#include <algorithm>

#include "gui/controls/BitmapFunctions.h"

namespace DicomControls {
namespace {

wxString Shorten(const wxDC& dc, const wxString& text, int maximumWidth, bool cutAtEnd,
                 const wxString& ellipsis) {
    const auto getWidth = [&](const wxString& candidate) { return dc.GetTextExtent(candidate).x; };
    if (text.empty() || getWidth(ellipsis) >= maximumWidth) return {};
    if (text.length() <= longestDrawnText && getWidth(text) <= maximumWidth) return text;

    const auto keep = [&](std::size_t count) {
        return cutAtEnd ? text.Left(count) + ellipsis : ellipsis + text.Right(count);
    };
    std::size_t fitting = 0;
    std::size_t tooMany = std::min(text.length(), longestDrawnText + 1);
    while (tooMany - fitting > 1) {
        const std::size_t middle = fitting + (tooMany - fitting) / 2;
        (getWidth(keep(middle)) <= maximumWidth ? fitting : tooMany) = middle;
    }
    return keep(fitting);
}

}  // namespace

wxString ToSingleLine(const wxString& text) {
    std::wstring line = text.wc_str();
    std::replace_if(
        line.begin(), line.end(),
        [](wchar_t c) {
            // Tab to carriage return, and the three line ends that only Unicode has
            return (c >= L'\t' && c <= L'\r') || c == 0x85 || c == 0x2028 || c == 0x2029;
        },
        L' ');
    return line;
}

wxString EllipsizeText(const wxDC& dc, const wxString& text, int maximumWidth, int& width, int& height,
                       bool cutAtEnd, const wxString& ellipsis) {
    const wxString result = Shorten(dc, text, maximumWidth, cutAtEnd, ellipsis);
    dc.GetTextExtent(result, &width, &height);
    return result;
}

void DrawRectangleOutline(wxDC& dc, const wxRect& rectangle, const wxColour& colour, int borderWidth) {
    DrawRectangleFilled(dc, rectangle, wxNullColour, colour, borderWidth);
}

}  // namespace DicomControls
