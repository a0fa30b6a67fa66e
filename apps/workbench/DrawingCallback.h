#pragma once

// Draws a picture with its annotations on paper or into the preview, at the scale that the printout has put
// into the settings.

#include <wx/bitmap.h>

#include "apps/workbench/ImageOrientation.h"
#include "gui/controls/DrawingInfos.h"
#include "gui/controls/annotations/drawing/AnnotationRenderer.h"

class DrawingCallbackBase {
  public:
    virtual ~DrawingCallbackBase() = default;

    virtual bool Draw(wxDC& dc) = 0;
    DrawingInfos& GetDrawingInfos() { return m_infos; }

  private:
    DrawingInfos m_infos;
};

class MyDrawingCallbackBase : public DrawingCallbackBase {
  public:
    // The settings start as the renderer's, turned as the bitmap is.
    MyDrawingCallbackBase(const wxBitmap& bitmap, const Controls::wxRenderer& renderer,
                          const ImageOrientation& orientation);

    bool Draw(wxDC& dc) override;

  private:
    wxBitmap m_bitmap;
    Controls::wxRenderer m_renderer;
    bool m_drawLayers;
};
