#pragma once

// What the control panes of both modes are: a column of fold pages beside the canvas, built anew for each
// image, and the way to full screen. A pane works on the page that it lies in, whichever tab the notebook
// takes for the selected one.

#include <wx/panel.h>

#include "apps/workbench/CanvasControls.h"
#include "apps/workbench/FullScreenDialog.h"
#include "gui/controls/FoldPanelBar.h"

class ImageProcessor;
class OravexDicomPanel;

class ControlPane : public wxPanel, public CanvasControls {
  public:
    OravexDicomPanel& GetPage() const { return m_page; }

    // Throws the pages away and builds them for this processor. False for null and when BuildPages fails.
    bool BuildFor(ImageProcessor* processor);
    // A pane that keeps pointers into its pages clears them here.
    virtual void DestroySubPanel();

    // Opens the dialog and returns when it is closed, or closes it. When the dialog has ended by itself, the
    // next call only takes note of that.
    bool ToggleFullScreen() override;

  protected:
    ControlPane(wxWindow* parent, wxWindowID id, OravexDicomPanel& page);

    virtual bool BuildPages(ImageProcessor& processor) = 0;

    // For BuildPages: appends a fold page that holds new Content(parent, arguments...).
    template <class Content, class... Arguments>
    Content* AddPage(const wxString& caption, bool collapsed, Arguments&&... arguments) {
        Controls::wxFoldPanel* const page = m_bar->AddFoldPanel(caption, collapsed);
        auto* content = new Content(page, std::forward<Arguments>(arguments)...);
        m_bar->AddFoldPanelWindow(page, content, 8, 5, 10);
        return content;
    }
    // Null while nothing is built.
    Controls::wxFoldPanelBar* GetFoldPanelBar() const { return m_bar; }

    // Lets the controls for zoom and highlight tell of the page's own canvas.
    void ShowCanvasState();

  private:
    OravexDicomPanel& m_page;
    Controls::wxFoldPanelBar* m_bar = nullptr;
    FullScreenDialogHolder m_dialogHolder;
    bool m_fullScreen = false;
};
