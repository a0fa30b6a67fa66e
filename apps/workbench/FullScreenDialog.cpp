#include "apps/workbench/FullScreenDialog.h"

#include <wx/display.h>
#include <wx/sizer.h>

#include "apps/workbench/OravexCanvas.h"

namespace {

class FullScreenDialog : public wxDialog {
  public:
    // Window managers keep a window that cannot be resized out of full screen.
    explicit FullScreenDialog(const OravexCanvasAlgoHilite& source)
        : wxDialog(nullptr, wxID_ANY, wxEmptyString, wxDefaultPosition, wxDefaultSize,
                   wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER, "FullScreenDialogBox"),
          m_canvas(new OravexCanvasAlgoHilite(this)) {
        SetSizer(new wxBoxSizer(wxVERTICAL));
        GetSizer()->Add(m_canvas, 1, wxEXPAND);
        SetSize(wxDisplay(&source).GetGeometry());
        Layout();
        source.CopyStateTo(*m_canvas);
        Bind(wxEVT_CHAR_HOOK, [this](wxKeyEvent& event) {
            if (event.GetKeyCode() != WXK_ESCAPE) return event.Skip();
            EndModal(wxID_CANCEL);
        });
    }

    OravexCanvasAlgoHilite& GetCanvas() { return *m_canvas; }

  private:
    OravexCanvasAlgoHilite* m_canvas;
};

}  // namespace

bool FullScreenDialogHolder::Open(OravexCanvasAlgoHilite& source) {
    if (m_dialog) return false;
    // The page, and this holder with it, may be gone when the modal run ends.
    const wxWeakRef<OravexCanvasAlgoHilite> page(&source);
    FullScreenDialog dialog(source);
    m_dialog = &dialog;
    dialog.ShowFullScreen(true);
    dialog.ShowModal();
    dialog.GetCanvas().SetControlPanel(nullptr);
    if (page) page->SetZoomIndex(dialog.GetCanvas().GetZoomIndex());
    return true;
}

void FullScreenDialogHolder::Close() {
    if (m_dialog && m_dialog->IsModal()) m_dialog->EndModal(wxID_OK);
}
