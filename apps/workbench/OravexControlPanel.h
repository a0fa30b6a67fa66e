#pragma once

// The control pane of the standard mode: preferences, one page for each processing step, histogram, highlight
// and zoom, information. The pages tell the pane what the user wants; it changes the processor and shows the
// result.

#include <vector>

#include "apps/workbench/ControlPane.h"

class OravexControlPanelHilite;
class OravexControlPanelHistogram;
class OravexControlPanelImageInfos;
class StepPage;

class OravexControlPanel : public ControlPane {
  public:
    OravexControlPanel(wxWindow* parent, wxWindowID id, OravexDicomPanel& page)
        : ControlPane(parent, id, page) {}

    // All pages are built. Before that nothing changes the image.
    bool IsReady() const { return m_imageInfos != nullptr; }
    void DestroySubPanel() override;

    // Null while they are not built.
    StepPage* GetStepPage(int stepId) const;
    OravexControlPanelHistogram* GetHistogramPage() const { return m_histogram; }
    OravexControlPanelHilite* GetHilitePage() const { return m_hilite; }
    OravexControlPanelImageInfos* GetImageInfosPage() const { return m_imageInfos; }

    // Switches an algorithm and shows the result. One that cannot process this image is switched back.
    bool SwitchAlgorithm(int stepId, int algorithmId, bool enable);
    // Runs the steps that are out of date and shows the picture. With recomputeThresholds the threshold
    // slider is set to the window of the LUT step.
    bool UpdateDisplay(bool recomputeThresholds);
    // The same once the events that are waiting have been handled: of many slider steps only the last is
    // drawn.
    void RequestDisplay();
    // Hands the processor's picture to histogram and canvas.
    bool ShowProcessedImage();
    // The steps have failed on this image, and the canvas has it as it was loaded.
    bool ShowsUnprocessed() const { return m_showsUnprocessed; }
    // Tells the user when the file cannot be written. False also for a family that has no default profile,
    // whose button is disabled.
    bool SaveCurrentSettingsAsDefault();

    void EnableZoomControls(bool enable) override;
    void EnableHighlightControls(bool enable) override;
    void SetZoomIndex(unsigned index) override;

  private:
    bool BuildPages(ImageProcessor& processor) override;
    void UpdateSwitches();

    std::vector<StepPage*> m_steps;
    OravexControlPanelHistogram* m_histogram = nullptr;
    OravexControlPanelHilite* m_hilite = nullptr;
    OravexControlPanelImageInfos* m_imageInfos = nullptr;
    bool m_displayRequested = false;
    bool m_showsUnprocessed = false;
};
