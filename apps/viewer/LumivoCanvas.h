#pragma once

// The image of a file page, with the texts in its corners. A drag changes the window, a drag with Control
// pans, the wheel zooms, and the right button switches the texts off and on.

#include <wx/cursor.h>

#include "apps/viewer/InfoOverlay.h"
#include "gui/controls/ImageCanvas.h"

class BDBuffer2D;

namespace Viewer {

// A command event with the movement of the mouse in pixels: across as its integer, down as its extra long.
wxDECLARE_EVENT(EVT_WINDOW_DRAG, wxCommandEvent);

// Scales smoothly until it is told not to.
class wxImageCanvasEx : public Controls::wxImageCanvas {
  public:
    using wxImageCanvas::wxImageCanvas;

    void SetUseGraphicsContext(bool smooth);
    bool UseGraphicsContext() override { return m_smooth; }

  private:
    bool m_smooth = true;
};

// Fits the image to the window until the wheel is turned.
class LumivoCanvas : public wxImageCanvasEx {
  public:
    LumivoCanvas(wxWindow* parent, wxWindowID id);

    // An image of the size of the last one keeps zoom and view. False, and the canvas is empty, without one.
    bool SetImage(const BDBuffer2D& image);

    const wxOverlay& GetOverlay() const { return m_overlay; }
    void ClearOverlayText(wxOverlay::Corner corner) { m_overlay.ClearText(corner); }
    void AddOverlayText(const wxString& text, wxOverlay::Corner corner) { m_overlay.AddText(text, corner); }
    // The user's choice.
    void SetOverlayEnabled(bool enabled);
    void ToggleOverlay() { SetOverlayEnabled(!m_overlayEnabled); }
    // For the time of a drag; does nothing while the overlay is not enabled.
    void ShowOverlay(bool shown);
    void HideOverlay() { ShowOverlay(false); }

    void DrawContent(wxDC& dc) override;
    bool OnMouseWheel(wxMouseEvent& event) override;
    void OnLeftDown(wxMouseEvent& event) override;
    void OnLeftUp(wxMouseEvent& event) override;
    void OnRightDown(wxMouseEvent&) override { ToggleOverlay(); }
    void OnScrollWin(wxScrollWinEvent& event) override;

  private:
    wxOverlay m_overlay;
    bool m_overlayEnabled = true;
    bool m_overlayShown = true;
};

// Sends EVT_WINDOW_DRAG.
class LumivoCanvasAlgo : public LumivoCanvas {
  public:
    LumivoCanvasAlgo(wxWindow* parent, wxWindowID id);

    void OnLeftDown(wxMouseEvent& event) override;
    void OnMouseMotion(wxMouseEvent& event) override;

  private:
    wxCursor m_windowCursor;
};

}  // namespace Viewer
