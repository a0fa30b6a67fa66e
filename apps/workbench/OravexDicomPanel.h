#pragma once

// The page of one image file: a control pane on the left, the canvas on the right, and the image with its
// processor behind them. A kind of page brings its processor and its pane, and says what is shown at first:
//
//     MyPage::MyPage(wxWindow* notebook) : OravexDicomPanel(notebook, MakeProcessor(), splitterId) {
//         InstallControlPanel(new MyPane(GetSplitter(), paneId, *this));
//     }

#include <wx/splitter.h>

#include <memory>
#include <optional>

#include "apps/common/DocumentPage.h"
#include "imaging/bdcodec/BDBuffer.h"

namespace BrelmontDental::DataModule {
class PatientDataSet;
}
class ControlPane;
class ImageProcessorEx;
class MyNotifierCallback;
class OravexCanvasAlgoHilite;

class OravexDicomPanel : public DocumentPage {
  public:
    ~OravexDicomPanel() override;

    // Reads the frame and sets the processor up for it: with the settings in PATH.pres.xml, or else with
    // those saved for the image's family. False when there is no picture to show.
    bool Load(const wxString& path, unsigned frame = 0);

    OravexCanvasAlgoHilite& GetCanvas() const { return *m_canvas; }
    // The pixels as they were loaded; the processor's input.
    const BDImage& GetImage() const { return m_image; }
    ImageProcessorEx& GetImageProcessor() const { return *m_processor; }
    MyNotifierCallback& GetNotifier() const { return *m_notifier; }

    // Switches an algorithm of a step and, when there is one, sets its value. With apply the steps run; the
    // canvas is left alone.
    bool SetStepAlgorithm(int stepId, int algorithmId, bool enable, std::optional<int> value, bool apply);

  protected:
    OravexDicomPanel(wxWindow* notebook, std::unique_ptr<ImageProcessorEx> processor, wxWindowID splitterId);

    wxSplitterWindow* GetSplitter() const { return m_splitter; }
    // Once, from the constructor. The pane is a child of the splitter.
    void InstallControlPanel(ControlPane* pane);
    // Fills the pane for the processor and gives it this width, or more where its controls need more.
    bool BuildControlPanel(int width);

    // The last step of Load, and its result. The processor has the image when it is configured; nothing has
    // run.
    virtual bool ShowLoadedImage(const BrelmontDental::DataModule::PatientDataSet& dataSet,
                                 bool configured) = 0;

  private:
    BDImage m_image;
    std::unique_ptr<ImageProcessorEx> m_processor;
    std::unique_ptr<MyNotifierCallback> m_notifier;
    wxSplitterWindow* m_splitter;
    OravexCanvasAlgoHilite* m_canvas;
    ControlPane* m_pane = nullptr;
};
