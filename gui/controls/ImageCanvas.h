#pragma once

// The scrolled window that shows one bitmap at a zoom factor. A smaller image is centred, the wheel zooms, a
// drag pans, and the point in the middle of the window stays there when the zoom changes. In fit mode the
// zoom follows the size of the window instead. Derived canvases override the On... operations and draw over
// DrawContent.
//
// Positions are of three kinds: client (the mouse's), unscrolled (client plus view start; those of the device
// context while painting) and image pixels.

#include <wx/bitmap.h>
#include <wx/scrolwin.h>

#include <memory>

class BitmapScaler;

namespace Controls {

// Sent on every change of zoom and for every new bitmap, up to the parents. GetExtraLong is GetZoomPercent.
wxDECLARE_EVENT(wxEVT_IMAGE_CANVAS_ZOOM, wxCommandEvent);

class wxImageCanvas : public wxScrolledWindow {
  public:
    // A style without scroll bars keeps them away until fit mode has been on and off again.
    explicit wxImageCanvas(wxWindow* parent, wxWindowID id = wxID_ANY,
                           const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize,
                           long style = wxHSCROLL | wxVSCROLL);
    ~wxImageCanvas() override;

    // An invalid bitmap empties the canvas and gives false.
    virtual bool SetBitmap(const wxBitmap& bitmap);
    // As SetBitmap, but one of the same size keeps zoom and view and sends no event; an invalid one is
    // refused.
    bool UpdateBitmap(const wxBitmap& bitmap);
    // A derived canvas may draw into it. Its size changes through SetBitmap only.
    wxBitmap& GetBitmap() { return m_bitmap; }
    const wxBitmap& GetBitmap() const { return m_bitmap; }
    // As RotateImage and MirrorImage. They give whether a bitmap is shown; call SetBitmap or Refresh
    // afterwards.
    virtual bool Rotate(int quarterTurns);
    virtual bool Mirror(int mode);

    // Screen pixels for each image pixel.
    float GetZoom() const { return m_zoom; }
    int GetZoomPercent() const;  // truncated
    // The table of zoom steps, ascending from 0.1 to 10. A zoom between two steps has the index of the lower.
    unsigned GetZoomCount() const;
    unsigned GetZoomIndex() const { return m_zoomIndex; }
    bool GetZoomLevel(unsigned index, float& factor) const;
    // At which the whole bitmap just fits; 1 without a bitmap.
    float GetFitZoom() const;

    // These give whether the canvas was laid out anew.
    // At most 10, and outside fit mode at least 0.1.
    bool SetZoom(float factor);
    // Once, without entering fit mode. Nothing happens while the client area is empty.
    bool ZoomToFit();
    // The next three are refused in fit mode. An index past the table means its last step.
    bool SetZoomIndex(unsigned index);
    bool ZoomOut();
    bool ZoomToActualSize();

    void SetAutoFit(bool on);
    bool IsAutoFit() const { return m_autoFit; }

    // The margins that centre a small image: the unscrolled position of its top left corner.
    wxPoint GetOffset() const { return m_offset; }
    // The scaled image, in the logical units of the context.
    wxRect GetImageRect(const wxDC& dc) const;
    bool IsScrollable() const;
    // The pixel at an unscrolled position, or the nearest one when that lies outside. False without a bitmap.
    bool ClientToImage(const wxPoint& unscrolled, wxPoint& pixel, bool& outside) const;
    // How far the mouse moved with the last motion event.
    wxPoint GetMouseDelta() const { return m_mouseDelta; }

    // Draws the image on a context that is prepared for scrolling and cleared to the background colour.
    virtual void DrawContent(wxDC& dc);
    // Draws as much of the enlarged bitmap as the context's clip box shows. The position is in device units.
    void StretchBitmap(wxDC& dc, const wxBitmap& bitmap, const wxPoint& position, float zoom);
    // While false, a paint shows the background only.
    virtual bool CanDraw() { return true; }
    // True scales smoothly, false shows the nearest pixel.
    virtual bool UseGraphicsContext() { return false; }

    // Both give whether they set the zoom. The wheel arrives in whole notches.
    virtual bool OnSize(wxSizeEvent& event);
    virtual bool OnMouseWheel(wxMouseEvent& event);
    // These three pan.
    virtual void OnLeftDown(wxMouseEvent& event);
    virtual void OnMouseMotion(wxMouseEvent& event);
    virtual void OnLeftUp(wxMouseEvent& event);

    virtual void OnEnterWindow(wxMouseEvent&) {}
    virtual void OnLeaveWindow(wxMouseEvent&) {}
    virtual void OnLeftDClick(wxMouseEvent&) {}
    virtual void OnRightDown(wxMouseEvent&) {}
    virtual void OnRightUp(wxMouseEvent&) {}
    virtual void OnScrollWin(wxScrollWinEvent&) {}
    // Keys arrive skipped, since the menus get theirs after the canvas. Skip(false) keeps one from them.
    virtual void OnKeyDown(wxKeyEvent&) {}
    virtual void OnKeyUp(wxKeyEvent&) {}

    // Paints anew: what a derived canvas draws at a fixed place must not move with the image.
    void ScrollWindow(int dx, int dy, const wxRect* rect = nullptr) override;

  protected:
    // Also in fit mode.
    bool ApplyZoomIndex(unsigned index);
    void Relayout();
    void RelayoutAndNotify();

  private:
    void BindEvents();
    void CollectWheel(wxMouseEvent& event);
    void OnDraw(wxDC& dc) override;
    void UpdateScrollbars();
    void Centre();
    wxSize GetScaledSize() const;
    bool Transform(bool (*operation)(const wxImage&, wxImage&, int), int argument);

    wxBitmap m_bitmap;
    std::unique_ptr<BitmapScaler> m_scaler;
    float m_zoom = 1;
    unsigned m_zoomIndex;
    bool m_autoFit = false;
    wxPoint m_offset;
    // The client size at the last size or paint event. Just after the scroll bars have changed, the toolkit
    // subtracts them from it even when they lie over the image.
    wxSize m_viewSize;
    wxSize m_laidOutSize;  // of the image that the view start refers to
    bool m_layingOut = false;
    wxPoint m_dragOrigin{-1, -1};  // unscrolled
    wxPoint m_lastMouse;
    wxPoint m_mouseDelta;
    int m_wheelTurned = 0;  // since the last whole notch
};

}  // namespace Controls
