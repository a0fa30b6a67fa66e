#include "apps/viewer/LumivoHistogram.h"

#include <wx/intl.h>

#include "gui/controls/BitmapFunctions.h"
#include "imaging/luts/BufferHistogram.h"

namespace Viewer {

LumivoHistogram::LumivoHistogram(wxWindow* parent, wxWindowID id)
    : wxImageCanvas(parent, id, wxDefaultPosition, wxDefaultSize, wxSUNKEN_BORDER) {
    SetBackgroundColour(*wxWHITE);
    SetAutoFit(true);
    // The status bar tells the zoom of the image, not this one.
    Bind(Controls::wxEVT_IMAGE_CANVAS_ZOOM, [](wxCommandEvent&) {});
    // The second of two quick clicks comes under another name.
    Bind(wxEVT_RIGHT_DCLICK, &LumivoHistogram::OnRightDown, this);
}

bool LumivoHistogram::SetHistogramImage(const BDBuffer2D& image) {
    constexpr unsigned flags = kHistogramAllChannels | kHistogramLimitScale | kHistogramGreyRamp |
                               kHistogramBackground | kHistogramGrid;
    BDImage picture;
    const bool drawn = image.IsValid() && picture.Create(256, 128, 3, 8) &&
                       DrawBufferHistogramImage(GetBufferTools(), image, picture, flags);
    BufferToBitmap(m_histogram, drawn ? &picture : nullptr);
    UpdateView();
    return m_histogram.IsOk();
}

bool LumivoHistogram::SetThumbnail(const BDBuffer2D& image) {
    BufferToBitmap(m_thumbnail, &image);
    UpdateView();
    return m_thumbnail.IsOk();
}

void LumivoHistogram::OnRightDown(wxMouseEvent&) {
    m_showsThumbnail = !m_showsThumbnail;
    UpdateView();
}

void LumivoHistogram::OnKeyDown(wxKeyEvent& event) {
    if (m_showsThumbnail && event.HasAnyModifiers()) ZoomToActualSize();
}

void LumivoHistogram::UpdateView() {
    m_showsThumbnail = m_thumbnail.IsOk() && (m_showsThumbnail || !m_histogram.IsOk());
    SetBitmap(m_showsThumbnail ? m_thumbnail : m_histogram);
    SetAutoFit(!m_showsThumbnail);
    if (m_showsThumbnail) ZoomToActualSize();
    if (GetBitmap().IsOk()) {
        SetToolTip(m_showsThumbnail ? _("Thumbnail") : _("Histogram"));
    } else {
        UnsetToolTip();
    }
}

}  // namespace Viewer
