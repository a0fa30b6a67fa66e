#pragma once

// The picture of a page. OravexCanvas shows a buffer with the annotations of its file over it.
// OravexCanvasAlgoHilite adds what the user does there: the right button switches the highlight, the wheel
// zooms, a double click goes to full screen; Space prints, Backspace previews and "+" sets the page up.

#include <memory>
#include <string>

#include "apps/workbench/CanvasControls.h"
#include "apps/workbench/Highlight.h"
#include "apps/workbench/ImageOrientation.h"
#include "gui/controls/ImageCanvas.h"

namespace Controls {
class wxRenderer;
}
namespace Workbench {
class wxRenderPrintPreview;
}

class OravexCanvas : public Controls::wxImageCanvas {
  public:
    // Black, and in fit mode.
    explicit OravexCanvas(wxWindow* parent, wxWindowID id = wxID_ANY);
    ~OravexCanvas() override;

    // Shows a copy of the buffer. One that cannot be shown empties the canvas.
    virtual bool SetImage(const BDBuffer2D& buffer);
    // Not valid while the canvas is empty.
    const BDBuffer2D& GetShownBuffer() const { return m_shown; }

    // Reads the layers beside an image file; false when it has none.
    bool LoadOverlay(const std::string& imagePath);
    // Whoever shows a mirrored or turned picture says so here, or the marks lie on the wrong anatomy.
    void SetOrientation(const ImageOrientation& orientation) { m_orientation = orientation; }
    const ImageOrientation& GetOrientation() const { return m_orientation; }

    void DrawContent(wxDC& dc) override;

  protected:
    // Null without layers.
    const Controls::wxRenderer* GetRenderer() const { return m_renderer.get(); }

  private:
    void DrawOverlay(wxDC& dc);

    BDImageMemory m_shown;
    std::unique_ptr<Controls::wxRenderer> m_renderer;
    ImageOrientation m_orientation;
};

class OravexCanvasAlgoHilite : public OravexCanvas {
  public:
    explicit OravexCanvasAlgoHilite(wxWindow* parent, wxWindowID id = wxID_ANY);
    ~OravexCanvasAlgoHilite() override;

    // May be null.
    void SetControlPanel(CanvasControls* controls) { m_controls = controls; }
    // After LoadOverlay. Only an image with layers can be printed.
    bool LoadPrintLayer();
    bool SetImage(const BDBuffer2D& buffer) override;
    // Picture, highlight, zoom and control pane; not the annotations.
    void CopyStateTo(OravexCanvasAlgoHilite& other) const;

    // In image pixels.
    bool SetHighlightSize(int width, int height);
    const BDSize& GetHighlightSize() const { return m_highlight.GetSize(); }
    // Gives the new state.
    bool ToggleHighlight();
    bool IsHighlightOn() const { return m_highlightOn; }
    // To a client position. Gives whether it shows there: beside the image it does not.
    bool MoveHighlight(const wxPoint& position);
    void HideHighlight();

    void DrawContent(wxDC& dc) override;
    bool OnMouseWheel(wxMouseEvent& event) override;
    void OnMouseMotion(wxMouseEvent& event) override;
    void OnLeaveWindow(wxMouseEvent& event) override;
    void OnLeftDClick(wxMouseEvent& event) override;
    void OnRightDown(wxMouseEvent& event) override;
    void OnKeyDown(wxKeyEvent& event) override;

  private:
    bool SetHighlightCentre(const wxPoint& pixel);

    CanvasControls* m_controls = nullptr;
    Highlight m_highlight;
    bool m_highlightOn = false;
    wxBitmap m_highlightBitmap;
    wxPoint m_highlightPosition;  // in image pixels
    std::unique_ptr<Workbench::wxRenderPrintPreview> m_printing;
};
