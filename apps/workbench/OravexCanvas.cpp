#include "apps/workbench/OravexCanvas.h"

#include <wx/dc.h>
#include <wx/toplevel.h>

#include "apps/workbench/RenderPrint.h"
#include "gui/controls/BitmapFunctions.h"
#include "gui/controls/annotations/drawing/AnnotationRenderer.h"

OravexCanvas::OravexCanvas(wxWindow* parent, wxWindowID id) : wxImageCanvas(parent, id) {
    SetBackgroundColour(*wxBLACK);
    SetAutoFit(true);
}

OravexCanvas::~OravexCanvas() = default;

bool OravexCanvas::SetImage(const BDBuffer2D& buffer) {
    BDImageMemory copy;
    wxBitmap bitmap;
    if (buffer.IsValid() && buffer.CloneTo(copy) && BufferToBitmap(bitmap, &copy) && UpdateBitmap(bitmap)) {
        m_shown = std::move(copy);
        return true;
    }
    m_shown.Release();
    SetBitmap(wxNullBitmap);
    return false;
}

bool OravexCanvas::LoadOverlay(const std::string& imagePath) {
    m_renderer = Controls::CreateRenderer(imagePath, imagePath + ".ovl.xml");
    return m_renderer != nullptr;
}

void OravexCanvas::DrawContent(wxDC& dc) {
    wxImageCanvas::DrawContent(dc);
    DrawOverlay(dc);
}

void OravexCanvas::DrawOverlay(wxDC& dc) {
    if (!m_renderer || !GetBitmap().IsOk() || m_orientation.quarterTurned) return;
    DrawingInfos infos = m_renderer->GetDrawingInfos();
    infos.SetOrientation(m_orientation.GetMirrorBits());
    m_renderer->SetDrawingInfos(infos);

    const wxPoint scrolled = dc.GetDeviceOrigin();
    const wxPoint corner = GetOffset() + scrolled;
    double scaleX = 1;
    double scaleY = 1;
    dc.GetUserScale(&scaleX, &scaleY);
    dc.SetUserScale(GetZoom(), GetZoom());
    m_renderer->Draw(dc, corner.x, corner.y, scrolled.x, scrolled.y);
    dc.SetUserScale(scaleX, scaleY);
}

OravexCanvasAlgoHilite::OravexCanvasAlgoHilite(wxWindow* parent, wxWindowID id) : OravexCanvas(parent, id) {
    Bind(Controls::wxEVT_IMAGE_CANVAS_ZOOM, [this](wxCommandEvent& event) {
        if (m_controls) m_controls->SetZoomIndex(GetZoomIndex());
        event.Skip();
    });
}

OravexCanvasAlgoHilite::~OravexCanvasAlgoHilite() = default;

bool OravexCanvasAlgoHilite::LoadPrintLayer() {
    m_printing.reset();
    if (!GetRenderer()) return false;
    m_printing = std::make_unique<Workbench::wxRenderPrintPreview>(
        *wxGetTopLevelParent(this), [this, renderer = *GetRenderer()] {
            return std::make_unique<MyDrawingCallbackBase>(GetBitmap(), renderer, GetOrientation());
        });
    return true;
}

bool OravexCanvasAlgoHilite::SetImage(const BDBuffer2D& buffer) {
    m_highlightBitmap = wxNullBitmap;
    return OravexCanvas::SetImage(buffer) && m_highlight.Prepare(GetShownBuffer());
}

void OravexCanvasAlgoHilite::CopyStateTo(OravexCanvasAlgoHilite& other) const {
    other.m_highlightOn = m_highlightOn;
    other.m_highlight.SetSize(m_highlight.GetSize());
    other.SetAutoFit(IsAutoFit());
    other.SetImage(GetShownBuffer());
    other.SetZoomIndex(GetZoomIndex());
    other.SetControlPanel(m_controls);
}

bool OravexCanvasAlgoHilite::SetHighlightSize(int width, int height) {
    m_highlight.SetSize({width, height});
    return !GetShownBuffer().IsValid() || m_highlight.Prepare(GetShownBuffer());
}

bool OravexCanvasAlgoHilite::ToggleHighlight() {
    m_highlightOn = !m_highlightOn;
    if (m_controls) m_controls->EnableHighlightControls(m_highlightOn);
    return m_highlightOn;
}

bool OravexCanvasAlgoHilite::MoveHighlight(const wxPoint& position) {
    HideHighlight();
    wxPoint pixel;
    bool outside = true;
    if (!ClientToImage(CalcUnscrolledPosition(position), pixel, outside) || outside) return false;
    if (!SetHighlightCentre(pixel)) return false;
    Refresh(false);
    return true;
}

bool OravexCanvasAlgoHilite::SetHighlightCentre(const wxPoint& pixel) {
    const BDRect rect = m_highlight.GetRectAround(pixel.x, pixel.y);
    m_highlightPosition = {rect.x, rect.y};
    BDImageMemory picture;
    return m_highlight.Render(GetShownBuffer(), rect, picture) && BufferToBitmap(m_highlightBitmap, &picture);
}

void OravexCanvasAlgoHilite::HideHighlight() {
    if (m_highlightBitmap.IsOk()) Refresh(false);
    m_highlightBitmap = wxNullBitmap;
}

// The highlight is part of the picture for this one paint: it is scaled exactly as its surroundings are, and
// is never left in a picture that is printed or replaced.
void OravexCanvasAlgoHilite::DrawContent(wxDC& dc) {
    wxBitmap savedArea;
    if (m_highlightBitmap.IsOk() &&
        CopyBitmapRect(GetBitmap(), {m_highlightPosition, m_highlightBitmap.GetSize()}, savedArea)) {
        DrawBitmapAt(m_highlightBitmap, GetBitmap(), m_highlightPosition);
    }
    OravexCanvas::DrawContent(dc);
    if (savedArea.IsOk()) DrawBitmapAt(savedArea, GetBitmap(), m_highlightPosition);
}

bool OravexCanvasAlgoHilite::OnMouseWheel(wxMouseEvent& event) {
    if (IsAutoFit()) {
        SetAutoFit(false);
        if (m_controls) m_controls->EnableZoomControls(true);
    }
    if (!OravexCanvas::OnMouseWheel(event)) return false;
    if (m_highlightOn) MoveHighlight(event.GetPosition());
    return true;
}

void OravexCanvasAlgoHilite::OnMouseMotion(wxMouseEvent& event) {
    OravexCanvas::OnMouseMotion(event);
    if (m_highlightOn) MoveHighlight(event.GetPosition());
    // Taking the focus raises the window: a mouse that passes by must not do that.
    auto* const topLevel = dynamic_cast<wxTopLevelWindow*>(wxGetTopLevelParent(this));
    if (!HasFocus() && topLevel && topLevel->IsActive()) SetFocus();
}

void OravexCanvasAlgoHilite::OnLeaveWindow(wxMouseEvent&) { HideHighlight(); }

void OravexCanvasAlgoHilite::OnLeftDClick(wxMouseEvent&) {
    if (m_controls) m_controls->ToggleFullScreen();
}

void OravexCanvasAlgoHilite::OnRightDown(wxMouseEvent& event) {
    if (ToggleHighlight()) {
        MoveHighlight(event.GetPosition());
    } else {
        HideHighlight();
    }
}

void OravexCanvasAlgoHilite::OnKeyDown(wxKeyEvent& event) {
    if (!m_printing || event.HasModifiers()) return;
    const int key = event.GetKeyCode();
    if (key == WXK_BACK) {
        m_printing->Preview();
    } else if (key == WXK_SPACE) {
        m_printing->Print();
    } else if (key == '+' || key == WXK_ADD || key == WXK_NUMPAD_ADD || (key == '=' && event.ShiftDown())) {
        m_printing->PageSetup();
    } else {
        return;
    }
    event.Skip(false);
}
