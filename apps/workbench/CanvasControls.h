#pragma once

// What a canvas asks of the control pane beside it. A pane without such controls need not answer.

class CanvasControls {
  public:
    virtual bool ToggleFullScreen() = 0;
    // True also means that the image no longer fits itself to the window.
    virtual void EnableZoomControls(bool) {}
    virtual void EnableHighlightControls(bool) {}
    virtual void SetZoomIndex(unsigned) {}

  protected:
    ~CanvasControls() = default;
};
