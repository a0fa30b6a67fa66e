#pragma once

// The slider and the "Animate" box below an image of several frames.

#include <wx/timer.h>

#include <functional>

#include "apps/viewer/PageLayout.h"

class wxSlider;

namespace Viewer {

// Runs back and forth over the frames, and rests for one step at each end.
class FrameAnimation {
  public:
    int Step(int frame, int frameCount);

  private:
    bool m_forward = false;
};

// Frames count from 0 here, and from 1 for the user.
class FrameBar : public ControlBar {
  public:
    FrameBar(wxWindow* parent, std::function<void(int frame)> showFrame);

    // The bar is hidden unless there are two or more.
    void SetFrameCount(int count);
    void SetFrame(int frame);

  private:
    int GetFrame() const;
    void OnFrameScroll(wxCommandEvent& event);
    void OnAnimate(wxCommandEvent& event);
    void OnAnimationTimer(wxTimerEvent& event);

    std::function<void(int)> m_showFrame;
    wxSlider* m_slider;
    wxTimer m_timer;
    FrameAnimation m_animation;
};

}  // namespace Viewer
