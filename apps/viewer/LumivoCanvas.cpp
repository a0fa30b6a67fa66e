#include "apps/viewer/LumivoCanvas.h"

#include <wx/image.h>

#include "apps/viewer/ViewerPictures.h"
#include "gui/controls/BitmapFunctions.h"

namespace Viewer {

wxDEFINE_EVENT(EVT_WINDOW_DRAG, wxCommandEvent);

namespace {

wxCursor MakeWindowCursor() {
    wxImage picture(windowCursorXpm);
    picture.SetMaskColour(0, 128, 128);
    picture.SetOption(wxIMAGE_OPTION_CUR_HOTSPOT_X, picture.GetWidth() / 2);
    picture.SetOption(wxIMAGE_OPTION_CUR_HOTSPOT_Y, picture.GetHeight() / 2);
    return wxCursor(picture);
}

}  // namespace

void wxImageCanvasEx::SetUseGraphicsContext(bool smooth) {
    m_smooth = smooth;
    Refresh();
}

LumivoCanvas::LumivoCanvas(wxWindow* parent, wxWindowID id)
    : wxImageCanvasEx(parent, id, wxDefaultPosition, wxDefaultSize, wxSUNKEN_BORDER),
      m_overlay(12, FromDIP(6), wxColour(254, 128, 37)) {
    SetBackgroundColour(*wxBLACK);
    SetAutoFit(true);
    // The second of two quick clicks comes under another name.
    Bind(wxEVT_RIGHT_DCLICK, &LumivoCanvas::OnRightDown, this);
}

bool LumivoCanvas::SetImage(const BDBuffer2D& image) {
    wxBitmap bitmap;
    return BufferToBitmap(bitmap, &image) ? UpdateBitmap(bitmap) : SetBitmap(wxNullBitmap);
}

void LumivoCanvas::SetOverlayEnabled(bool enabled) {
    if (enabled == m_overlayEnabled) return;
    m_overlayEnabled = m_overlayShown = enabled;
    Refresh();
}

void LumivoCanvas::ShowOverlay(bool shown) {
    if (!m_overlayEnabled || shown == m_overlayShown) return;
    m_overlayShown = shown;
    Refresh();
}

void LumivoCanvas::DrawContent(wxDC& dc) {
    wxImageCanvasEx::DrawContent(dc);
    if (m_overlayShown) m_overlay.Draw(dc, wxRect(GetViewStart(), GetClientSize()));
}

bool LumivoCanvas::OnMouseWheel(wxMouseEvent& event) {
    SetAutoFit(false);
    return wxImageCanvasEx::OnMouseWheel(event);
}

void LumivoCanvas::OnLeftDown(wxMouseEvent& event) {
    if (IsScrollable()) HideOverlay();
    wxImageCanvasEx::OnLeftDown(event);
}

void LumivoCanvas::OnLeftUp(wxMouseEvent& event) {
    wxImageCanvasEx::OnLeftUp(event);
    ShowOverlay(true);
}

void LumivoCanvas::OnScrollWin(wxScrollWinEvent& event) {
    ShowOverlay(event.GetEventType() != wxEVT_SCROLLWIN_THUMBTRACK);
}

LumivoCanvasAlgo::LumivoCanvasAlgo(wxWindow* parent, wxWindowID id)
    : LumivoCanvas(parent, id), m_windowCursor(MakeWindowCursor()) {}

void LumivoCanvasAlgo::OnLeftDown(wxMouseEvent& event) {
    LumivoCanvas::OnLeftDown(event);
    if (!event.ControlDown()) SetCursor(m_windowCursor);
}

void LumivoCanvasAlgo::OnMouseMotion(wxMouseEvent& event) {
    if (event.ControlDown()) return LumivoCanvas::OnMouseMotion(event);
    if (!event.LeftIsDown()) return;
    wxCommandEvent drag(EVT_WINDOW_DRAG, GetId());
    drag.SetEventObject(this);
    drag.SetInt(GetMouseDelta().x);
    drag.SetExtraLong(GetMouseDelta().y);
    ProcessWindowEvent(drag);
}

}  // namespace Viewer
