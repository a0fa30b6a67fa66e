#pragma once

// The page of one file: its histogram and attributes, and its image with the controls of window and frame.

#include "apps/viewer/FrameImages.h"
#include "apps/viewer/LumivoDicomPanel.h"
#include "apps/viewer/WindowLevel.h"

namespace Viewer {

class FrameBar;
class LumivoCanvasAlgo;
class LumivoHistogram;
class SearchTreePane;
class WindowControls;

class LumivoDicomFilePanel : public LumivoDicomPanel {
  public:
    explicit LumivoDicomFilePanel(wxWindow* notebook);
    ~LumivoDicomFilePanel() override;

    // A file without pixels that can be decoded still has its attributes.
    bool Load(const wxString& path, unsigned int frame, unsigned int preset) override;

    bool HasImage() const override { return m_images.GetShown().IsValid(); }
    // With 8 bits a sample, and without the window. Never onto the file of the page, under any of its names.
    bool SaveImage(const wxString& path) const override;
    // With the window, one pixel to a dot from the corner of the sheet. An image that would reach into the
    // right or the lower margin is fitted between the margins instead.
    bool PrintImage(wxDC& dc, const wxRect& sheet, const wxRect& printable) const override;
    int GetZoomPercent() const override;

    bool CanSearch() const override { return true; }
    void FindNext() override;
    void FindPrevious() override;

    // Keeps the window.
    bool ShowFrame(int frame);
    // What lies outside the ranges of the sliders is clamped. False without an image.
    bool ApplyWindow(const WindowRequest& request);

  private:
    wxWindow* BuildTreeHistogramPane(wxWindow* parent);
    wxWindow* BuildWindowPane(wxWindow* parent);

    void OnAutoWindow();
    void OnProcessedImage(bool processed);
    void OnInterpolation(bool interpolate);
    void OnInfo();
    void OnCanvasWindowDrag(wxCommandEvent& event);

    FrameImages m_images;
    int m_currentFrame = -1;  // while none is shown

    LumivoHistogram* m_histogram;
    SearchTreePane* m_attributes;
    WindowControls* m_controls;
    LumivoCanvasAlgo* m_canvas;
    FrameBar* m_frameBar;
};

}  // namespace Viewer
