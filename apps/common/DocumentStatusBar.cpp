#include "apps/common/DocumentStatusBar.h"

#include <iterator>

#include "apps/common/InputFiles.h"
#include "gui/controls/WxText.h"

namespace {

enum Field { PathField, SizeField, ZoomField };

}  // namespace

DocumentStatusBar::DocumentStatusBar(wxWindow* parent, StatusFields fields) : wxStatusBar(parent) {
    if (fields == StatusFields::Path) return;
    // The toolkit keeps a margin free at both ends of a field.
    const auto widthOf = [this](const std::string& text) {
        return GetTextExtent(ToWxString(text)).x + FromDIP(8);
    };
    const int widths[] = {
        -1, widthOf(FormatImageSize({9999, 9999, 16, 3, 999})),
        widthOf(FormatZoomPercent(1000)) + GetBestSize().y};  // and the grip, which is square
    SetFieldsCount(std::size(widths), widths);
}

void DocumentStatusBar::SetFileName(const wxString& path) { SetField(PathField, ToShownPath(path)); }

void DocumentStatusBar::SetImageSize(const ImageDescription& image) {
    SetField(SizeField, ToWxString(FormatImageSize(image)));
}

void DocumentStatusBar::SetZoom(int percent) { SetField(ZoomField, ToWxString(FormatZoomPercent(percent))); }

void DocumentStatusBar::Clear() {
    SetFileName({});
    SetImageSize({});
    SetZoom(-1);
}

void DocumentStatusBar::SetField(int field, const wxString& text) {
    if (field < GetFieldsCount()) SetStatusText(text, field);
}
