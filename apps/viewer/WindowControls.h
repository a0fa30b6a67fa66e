#pragma once

// The controls above the image. Their two sliders hold the window that the image is shown with.

#include <functional>
#include <vector>

#include "apps/viewer/PageLayout.h"
#include "apps/viewer/WindowLevel.h"
#include "loading/ImageInfos.h"

class wxCheckBox;
class wxChoice;
class wxSlider;

namespace Viewer {

class WindowControls : public ControlBar {
  public:
    // What the user asks of the page.
    struct Actions {
        std::function<void(const WindowRequest&)> applyWindow;
        std::function<void()> autoWindow;
        std::function<void(bool)> showProcessed;
        std::function<void(bool)> interpolate;
        std::function<void()> showInfo;
    };

    WindowControls(wxWindow* parent, Actions actions);

    // Takes the ranges and the presets of a file, and goes to the preset; the first one when there is no
    // such.
    void SetImageInfos(const ImageInfos& infos, unsigned int preset);
    // The box is there only while there is a choice.
    void SetProcessed(bool available, bool shown);

    // Moves the sliders, as far as they go, and gives where they stand then.
    WindowLevel MoveSliders(const WindowRequest& request);
    // What a movement of the mouse over a page of this size asks for.
    WindowRequest GetDragRequest(const wxPoint& movement, const wxSize& pageSize) const;

  private:
    wxSizer* BuildSliders();
    wxSizer* BuildButtons();
    wxWindow* NewButton(int id, const wxString& label, const wxString& tip, std::function<void()> action);
    wxCheckBox* NewCheckBox(int id, const wxString& label, const wxString& tip,
                            std::function<void(bool)> action);
    void ResetWindow() { m_actions.applyWindow({m_default.center, m_default.width}); }
    void OnPresetSelected(wxCommandEvent& event);

    Actions m_actions;
    WindowRanges m_ranges;
    std::vector<WindowLevel> m_presets;
    WindowLevel m_default;  // the preset that was chosen last

    wxSlider* m_centerSlider;
    wxSlider* m_widthSlider;
    wxChoice* m_presetChoice;
    wxCheckBox* m_processedBox;
};

}  // namespace Viewer
