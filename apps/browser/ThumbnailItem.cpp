#include "apps/browser/ThumbnailItem.h"

#include <algorithm>
#include <string_view>

#include "apps/browser/Pictures.h"
#include "apps/browser/ThumbnailService.h"

namespace Browser {
namespace {

constexpr int widestCharacter = 16;
constexpr std::wstring_view breakAfter = L" -,._";

}  // namespace

void wxThumbnailItem::SetFilename(const wxString& path) {
    m_path = path;
    m_bitmap = wxNullBitmap;
}

void wxThumbnailItem::SetPicture(const wxImage& picture) {
    m_picture = picture;
    m_bitmap = wxNullBitmap;
}

wxImage wxThumbnailItem::GetDefaultImage() const { return GetPictureImage(Picture::NoFile); }

const wxBitmap& wxThumbnailItem::GetBitmap(wxEvtHandler* control, const wxSize& box) {
    if (m_bitmap.IsOk()) return m_bitmap;
    wxImage picture = m_picture.IsOk() ? m_picture : GetThumbnail(control, m_path, box);
    if (!picture.IsOk()) picture = GetDefaultImage();
    const wxSize size = picture.GetSize();
    const double scale = std::min(static_cast<double>(box.x) / size.x, static_cast<double>(box.y) / size.y);
    const auto scaled = [scale](int side) { return std::max(static_cast<int>(side * scale), 1); };
    m_bitmap = wxBitmap(picture.Scale(scaled(size.x), scaled(size.y)));
    return m_bitmap;
}

void wxThumbnailItem::WrapLabel(int width, const TextMeasure& measure) {
    if (!m_breaks.empty() || width < widestCharacter) return;
    m_breaks = {0};
    const std::size_t length = m_label.length();
    if (length == 0) return;

    // So many characters always fit.
    const std::size_t step = width / widestCharacter;
    std::vector<int> ends = length > step ? measure(m_label) : std::vector<int>();
    ends.insert(ends.begin(), 0);
    ends.resize(length + 1, ends.back());

    std::size_t candidate = 0;
    for (std::size_t i = step; i < length; ++i) {
        if (ends[i] - ends[m_breaks.back()] > width) {
            m_breaks.push_back(candidate ? candidate : i);
            i = m_breaks.back() + step;
            candidate = 0;
        }
        if (i < length && breakAfter.find(static_cast<wchar_t>(m_label[i])) != breakAfter.npos)
            candidate = i + 1;
    }
    m_breaks.push_back(length);
}

int wxThumbnailItem::GetLabelLineCount() const { return std::max(static_cast<int>(m_breaks.size()) - 1, 0); }

wxString wxThumbnailItem::GetLabelLine(int line) const {
    if (line < 0 || line >= GetLabelLineCount()) return {};
    return m_label.substr(m_breaks[line], m_breaks[line + 1] - m_breaks[line]);
}

}  // namespace Browser
