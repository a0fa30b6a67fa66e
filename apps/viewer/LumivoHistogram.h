#pragma once

// The histogram of the image as it is shown or, after a click of the right button, the icon of its file.

#include "gui/controls/ImageCanvas.h"

class BDBuffer2D;

namespace Viewer {

class LumivoHistogram : public Controls::wxImageCanvas {
  public:
    LumivoHistogram(wxWindow* parent, wxWindowID id);

    // False, and that picture is gone, when none can be made of the image.
    bool SetHistogramImage(const BDBuffer2D& image);
    bool SetThumbnail(const BDBuffer2D& image);

    void OnRightDown(wxMouseEvent& event) override;
    void OnKeyDown(wxKeyEvent& event) override;

  private:
    void UpdateView();

    wxBitmap m_histogram;
    wxBitmap m_thumbnail;
    bool m_showsThumbnail = false;
};

}  // namespace Viewer
