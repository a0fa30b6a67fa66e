#include "gui/controls/ImageCanvas.h"

#include <wx/dc.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "gui/controls/BitmapFunctions.h"
#include "gui/controls/BitmapScaler.h"

namespace Controls {

wxDEFINE_EVENT(wxEVT_IMAGE_CANVAS_ZOOM, wxCommandEvent);

namespace {

constexpr std::array<float, 17> zoomTable = {0.1f, 0.25f, 0.33f, 0.5f, 0.66f, 0.75f, 1, 1.5f, 2,
                                             3,    4,     5,     6,    7,     8,     9, 10};
constexpr unsigned actualSizeIndex = 6;
constexpr unsigned lastZoomIndex = zoomTable.size() - 1;

wxSize Scaled(const wxSize& size, float zoom) {
    return {std::max(1, static_cast<int>(size.x * zoom)), std::max(1, static_cast<int>(size.y * zoom))};
}

// Along one axis: the view start that keeps the middle of the window on the same place of the image.
int KeepCentre(int viewStart, int client, int oldLength, int newLength) {
    if (newLength <= client) return 0;
    const double half = client / 2.0;
    const double start = (viewStart + half) * newLength / std::max({oldLength, client, 1}) - half;
    return std::clamp(static_cast<int>(start + 0.5), 0, newLength - client);
}

}  // namespace

wxImageCanvas::wxImageCanvas(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                             long style)
    : m_scaler(std::make_unique<BitmapScaler>()), m_zoomIndex(actualSizeIndex) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Create(parent, id, position, size, style | wxHSCROLL | wxVSCROLL, "panel");
    if ((style & (wxHSCROLL | wxVSCROLL)) == 0) ShowScrollbars(wxSHOW_SB_NEVER, wxSHOW_SB_NEVER);
    // A language that is written from the right must not mirror the patient.
    SetLayoutDirection(wxLayout_LeftToRight);
    m_viewSize = GetClientSize();
    BindEvents();
}

wxImageCanvas::~wxImageCanvas() = default;

void wxImageCanvas::BindEvents() {
    Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        m_viewSize = GetClientSize();
        OnSize(event);
    });
    Bind(wxEVT_MOUSEWHEEL, &wxImageCanvas::CollectWheel, this);
    Bind(wxEVT_MOTION, [this](wxMouseEvent& event) {
        m_mouseDelta = event.GetPosition() - m_lastMouse;
        m_lastMouse = event.GetPosition();
        OnMouseMotion(event);
    });
    for (const auto& [type, operation] : {std::pair{wxEVT_LEFT_DOWN, &wxImageCanvas::OnLeftDown},
                                          {wxEVT_LEFT_UP, &wxImageCanvas::OnLeftUp},
                                          {wxEVT_LEFT_DCLICK, &wxImageCanvas::OnLeftDClick},
                                          {wxEVT_RIGHT_DOWN, &wxImageCanvas::OnRightDown},
                                          {wxEVT_RIGHT_UP, &wxImageCanvas::OnRightUp}}) {
        Bind(type, [this, operation = operation](wxMouseEvent& event) {
            if (event.ButtonDown()) SetFocus();
            m_lastMouse = event.GetPosition();
            if (event.LeftDown()) m_dragOrigin = CalcUnscrolledPosition(m_lastMouse);
            (this->*operation)(event);
        });
    }
    Bind(wxEVT_ENTER_WINDOW, [this](wxMouseEvent& event) {
        m_mouseDelta = {0, 0};
        OnEnterWindow(event);
        event.Skip();
    });
    Bind(wxEVT_LEAVE_WINDOW, &wxImageCanvas::OnLeaveWindow, this);
    for (const auto& [type, operation] :
         {std::pair{wxEVT_KEY_DOWN, &wxImageCanvas::OnKeyDown}, {wxEVT_KEY_UP, &wxImageCanvas::OnKeyUp}}) {
        Bind(type, [this, operation = operation](wxKeyEvent& event) {
            event.Skip();
            (this->*operation)(event);
        });
    }
    for (const auto& type : {wxEVT_SCROLLWIN_TOP, wxEVT_SCROLLWIN_BOTTOM, wxEVT_SCROLLWIN_LINEUP,
                             wxEVT_SCROLLWIN_LINEDOWN, wxEVT_SCROLLWIN_PAGEUP, wxEVT_SCROLLWIN_PAGEDOWN,
                             wxEVT_SCROLLWIN_THUMBTRACK, wxEVT_SCROLLWIN_THUMBRELEASE}) {
        Bind(type, [this](wxScrollWinEvent& event) {
            // Moving the bars for a new layout is no scrolling by the user.
            if (m_layingOut) return;
            OnScrollWin(event);
            event.Skip();
        });
    }
}

// A touchpad or a fine wheel reports one notch in many small parts.
void wxImageCanvas::CollectWheel(wxMouseEvent& event) {
    if (event.GetWheelAxis() != wxMOUSE_WHEEL_VERTICAL) return event.Skip();
    m_lastMouse = event.GetPosition();
    if (m_wheelTurned * event.GetWheelRotation() < 0) m_wheelTurned = 0;
    m_wheelTurned += event.GetWheelRotation();
    // The parts are cut to whole numbers, so their sum may fall a little short.
    if (std::abs(m_wheelTurned) < 0.9 * event.GetWheelDelta()) return;
    event.m_wheelRotation = std::exchange(m_wheelTurned, 0);
    OnMouseWheel(event);
}

bool wxImageCanvas::SetBitmap(const wxBitmap& bitmap) {
    m_bitmap = bitmap;
    m_scaler->Clear();
    if (!m_bitmap.IsOk()) {
        Relayout();
        return false;
    }
    m_laidOutSize = m_bitmap.GetSize();
    if (!m_autoFit || !ZoomToFit()) RelayoutAndNotify();
    return true;
}

bool wxImageCanvas::UpdateBitmap(const wxBitmap& bitmap) {
    if (!bitmap.IsOk()) return false;
    if (!m_bitmap.IsOk() || m_bitmap.GetSize() != bitmap.GetSize()) return SetBitmap(bitmap);
    m_bitmap = bitmap;
    m_scaler->Clear();
    Refresh();
    return true;
}

bool wxImageCanvas::Rotate(int quarterTurns) { return Transform(RotateImage, quarterTurns); }
bool wxImageCanvas::Mirror(int mode) { return Transform(MirrorImage, mode); }

bool wxImageCanvas::Transform(bool (*operation)(const wxImage&, wxImage&, int), int argument) {
    if (m_bitmap.IsOk() && (argument & 3) != 0) {
        wxImage image = m_bitmap.ConvertToImage();
        m_bitmap = wxNullBitmap;
        if (operation(image, image, argument)) m_bitmap = wxBitmap(image);
    }
    return m_bitmap.IsOk();
}

int wxImageCanvas::GetZoomPercent() const { return static_cast<int>(m_zoom * 100); }

unsigned wxImageCanvas::GetZoomCount() const { return zoomTable.size(); }

bool wxImageCanvas::GetZoomLevel(unsigned index, float& factor) const {
    if (index > lastZoomIndex) return false;
    factor = zoomTable[index];
    return true;
}

float wxImageCanvas::GetFitZoom() const {
    if (!m_bitmap.IsOk() || m_bitmap.GetWidth() == 0 || m_bitmap.GetHeight() == 0) return 1;
    const wxSize client = GetClientSize();
    return std::min(static_cast<float>(client.x) / m_bitmap.GetWidth(),
                    static_cast<float>(client.y) / m_bitmap.GetHeight());
}

bool wxImageCanvas::ApplyZoomIndex(unsigned index) {
    m_zoomIndex = std::min(index, lastZoomIndex);
    if (m_zoom == zoomTable[m_zoomIndex]) return false;
    m_zoom = zoomTable[m_zoomIndex];
    RelayoutAndNotify();
    return true;
}

bool wxImageCanvas::SetZoom(float factor) {
    if (!m_autoFit && factor <= zoomTable.front()) return ApplyZoomIndex(0);
    if (factor >= zoomTable.back()) return ApplyZoomIndex(lastZoomIndex);
    if (!(factor > 0)) return false;
    m_zoom = factor;
    m_zoomIndex = std::upper_bound(zoomTable.begin() + 1, zoomTable.end(), factor) - zoomTable.begin() - 1;
    RelayoutAndNotify();
    return true;
}

bool wxImageCanvas::ZoomToFit() {
    const float fit = GetFitZoom();
    return fit > 0 && SetZoom(fit);
}

bool wxImageCanvas::SetZoomIndex(unsigned index) { return !m_autoFit && ApplyZoomIndex(index); }

bool wxImageCanvas::ZoomOut() {
    const bool betweenSteps = zoomTable[m_zoomIndex] < m_zoom;
    return SetZoomIndex(m_zoomIndex == 0 || betweenSteps ? m_zoomIndex : m_zoomIndex - 1);
}

bool wxImageCanvas::ZoomToActualSize() { return !m_autoFit && SetZoom(1); }

void wxImageCanvas::SetAutoFit(bool on) {
    if (on == m_autoFit) return;
    if (on) ZoomToFit();
    const wxScrollbarVisibility bars = on ? wxSHOW_SB_NEVER : wxSHOW_SB_DEFAULT;
    ShowScrollbars(bars, bars);
    m_autoFit = on;
    // The bars have made room, and the smallest step of the table no longer holds.
    if (on && GetFitZoom() != m_zoom) ZoomToFit();
}

wxSize wxImageCanvas::GetScaledSize() const {
    return m_bitmap.IsOk() ? Scaled(m_bitmap.GetSize(), m_zoom) : wxSize(0, 0);
}

wxRect wxImageCanvas::GetImageRect(const wxDC& dc) const {
    const wxSize size = GetScaledSize();
    return {dc.DeviceToLogicalXRel(m_offset.x), dc.DeviceToLogicalYRel(m_offset.y),
            dc.DeviceToLogicalXRel(size.x), dc.DeviceToLogicalYRel(size.y)};
}

bool wxImageCanvas::IsScrollable() const {
    const wxSize client = GetClientSize();
    const wxSize whole = GetVirtualSize();
    return client.x < whole.x || client.y < whole.y;
}

bool wxImageCanvas::ClientToImage(const wxPoint& unscrolled, wxPoint& pixel, bool& outside) const {
    pixel = {0, 0};
    outside = !m_bitmap.IsOk();
    if (outside) return false;
    const auto toPixel = [&](int position, int offset, int count) {
        const double index = std::trunc((static_cast<float>(position) - offset) / m_zoom);
        outside = outside || index < 0 || index >= count;
        return static_cast<int>(std::clamp(index, 0.0, count - 1.0));
    };
    pixel = {toPixel(unscrolled.x, m_offset.x, m_bitmap.GetWidth()),
             toPixel(unscrolled.y, m_offset.y, m_bitmap.GetHeight())};
    return true;
}

void wxImageCanvas::UpdateScrollbars() {
    const wxSize scaled = GetScaledSize();
    const wxPoint start(KeepCentre(GetViewStart().x, m_viewSize.x, m_laidOutSize.x, scaled.x),
                        KeepCentre(GetViewStart().y, m_viewSize.y, m_laidOutSize.y, scaled.y));
    // A position given along with the range would be cut to the old range.
    SetScrollbars(1, 1, scaled.x, scaled.y, 0, 0, true);
    Scroll(start);
    m_laidOutSize = scaled;
    // A drag goes on from what lies under the mouse now.
    m_dragOrigin = CalcUnscrolledPosition(m_lastMouse);
    Centre();
}

void wxImageCanvas::Centre() {
    const wxSize spare = m_viewSize - GetScaledSize();
    m_offset = {std::max(0, spare.x / 2), std::max(0, spare.y / 2)};
}

void wxImageCanvas::Relayout() {
    // Scroll bars that come or go raise a size event.
    if (m_layingOut) return;
    m_layingOut = true;
    UpdateScrollbars();
    m_layingOut = false;
    if (m_bitmap.IsOk() && HasFlag(wxTRANSPARENT_WINDOW) && IsShown()) SetFocus();
    Refresh();
}

void wxImageCanvas::RelayoutAndNotify() {
    wxCommandEvent event(wxEVT_IMAGE_CANVAS_ZOOM, GetId());
    event.SetEventObject(this);
    event.SetExtraLong(GetZoomPercent());
    ProcessWindowEvent(event);
    Relayout();
}

void wxImageCanvas::ScrollWindow(int, int, const wxRect*) { Refresh(); }

void wxImageCanvas::OnDraw(wxDC& dc) {
    if (m_viewSize != GetClientSize()) {
        m_viewSize = GetClientSize();
        Centre();
        Refresh();
    }
    // Whole, and not only the margins: an image may be transparent.
    dc.SetBackground(GetBackgroundColour());
    dc.Clear();
    if (CanDraw()) DrawContent(dc);
}

void wxImageCanvas::DrawContent(wxDC& dc) { StretchBitmap(dc, m_bitmap, m_offset, m_zoom); }

void wxImageCanvas::StretchBitmap(wxDC& dc, const wxBitmap& bitmap, const wxPoint& position, float zoom) {
    if (!bitmap.IsOk() || !(zoom > 0)) return;
    m_scaler->Draw(dc, bitmap, {position, Scaled(bitmap.GetSize(), zoom)}, zoom, UseGraphicsContext());
}

bool wxImageCanvas::OnSize(wxSizeEvent&) {
    if (m_autoFit && ZoomToFit()) return true;
    Relayout();
    return false;
}

bool wxImageCanvas::OnMouseWheel(wxMouseEvent& event) {
    if (m_autoFit) {
        event.Skip();
        return false;
    }
    if (event.GetWheelRotation() == 0) return false;
    return event.GetWheelRotation() > 0 ? ApplyZoomIndex(m_zoomIndex + 1) : ZoomOut();
}

void wxImageCanvas::OnLeftDown(wxMouseEvent&) {
    if (IsScrollable()) SetCursor(wxCursor(wxCURSOR_HAND));
}

void wxImageCanvas::OnMouseMotion(wxMouseEvent& event) {
    if (!event.LeftIsDown() || !IsScrollable()) return;
    const wxPoint start = m_dragOrigin - event.GetPosition();
    // To Scroll, -1 means "stay".
    Scroll(std::max(0, start.x), std::max(0, start.y));
}

void wxImageCanvas::OnLeftUp(wxMouseEvent&) { SetCursor(wxNullCursor); }

}  // namespace Controls
