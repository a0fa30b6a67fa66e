#include "apps/workbench/ControlPane.h"

#include <wx/sizer.h>

#include "apps/workbench/OravexCanvas.h"
#include "apps/workbench/OravexDicomPanel.h"

ControlPane::ControlPane(wxWindow* parent, wxWindowID id, OravexDicomPanel& page)
    : wxPanel(parent, id), m_page(page) {
    SetSizer(new wxBoxSizer(wxVERTICAL));
}

bool ControlPane::BuildFor(ImageProcessor* processor) {
    if (!processor) return false;
    DestroySubPanel();
    m_bar = new Controls::wxFoldPanelBar(this);
    GetSizer()->Add(m_bar, 1, wxEXPAND);
    const bool built = BuildPages(*processor);
    m_bar->Relayout();
    InvalidateBestSize();
    Layout();
    return built;
}

void ControlPane::DestroySubPanel() {
    if (m_bar) std::exchange(m_bar, nullptr)->Destroy();
    Refresh();
}

bool ControlPane::ToggleFullScreen() {
    m_fullScreen = !m_fullScreen;
    if (!m_fullScreen) {
        m_dialogHolder.Close();
        return true;
    }
    const wxWeakRef<ControlPane> self(this);
    const bool opened = m_dialogHolder.Open(m_page.GetCanvas());
    // The dialog's canvas has been reporting to these controls.
    if (self) ShowCanvasState();
    return opened;
}

void ControlPane::ShowCanvasState() {
    const OravexCanvasAlgoHilite& canvas = m_page.GetCanvas();
    SetZoomIndex(canvas.GetZoomIndex());
    EnableZoomControls(!canvas.IsAutoFit());
    EnableHighlightControls(canvas.IsHighlightOn());
}
