#pragma once

// Tests with windows derive their fixture from WindowTest. It gives the test program a virtual display of its
// own and a running toolkit, and fails a test on an assertion of the toolkit or a dialog that nobody
// expected.
//
//     using SliderTest = Testing::WindowTest;
//     TEST_F(SliderTest, FollowsTheMouse) {
//         auto* slider = new Slider(NewFrame({200, 30}));
//         Show(*slider);
//         Drag(*slider, {10, 15}, {100, 15});
//         EXPECT_TRUE(WaitUntil([&] { return slider->GetValue() == 50; }));
//     }
//
// Mouse and keys go through the display, as a person's do: they reach what is on top and what has the focus.
// Every function that gives input returns when the windows have handled it and are painted.
// Programs that a test starts come up on the same display, with LC_ALL set to C.UTF-8.

#include <gtest/gtest.h>
#include <wx/frame.h>
#include <wx/image.h>
#include <wx/mousestate.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

class wxDialog;

namespace Testing {

class WindowTest : public ::testing::Test {
  public:
    static constexpr int screenWidth = 1600;
    static constexpr int screenHeight = 1000;

    // Maximising, full screen and title bars need one. Call it before a window is shown; it ends with the
    // test.
    void StartWindowManager();

    // An empty frame, not yet shown. A single child fills it.
    static wxFrame* NewFrame(const wxSize& clientSize = {600, 400});
    // Shows the top-level window around this one, gives it the keyboard and waits until it is painted.
    static void Show(wxWindow& window);

    // Lets the windows handle all that is due now: events, CallAfter, layout, painting, Destroy.
    static void Settle();
    // Handles events until the condition holds; false when it does not within half a minute.
    [[nodiscard]] static bool WaitUntil(const std::function<bool()>& condition);

    // Positions are client coordinates of the window and may lie outside it; the default is its middle.
    // Two clicks never count as a double click, however fast they come.
    static void MoveMouse(wxWindow& window, const wxPoint& position = wxDefaultPosition);
    static void PressMouse(wxMouseButton button = wxMOUSE_BTN_LEFT);
    static void ReleaseMouse(wxMouseButton button = wxMOUSE_BTN_LEFT);
    static void Click(wxWindow& window, const wxPoint& position = wxDefaultPosition,
                      wxMouseButton button = wxMOUSE_BTN_LEFT);
    static void DoubleClick(wxWindow& window, const wxPoint& position = wxDefaultPosition,
                            wxMouseButton button = wxMOUSE_BTN_LEFT);
    static void Drag(wxWindow& window, const wxPoint& from, const wxPoint& to);
    // Positive notches turn the wheel away from the user.
    static void TurnWheel(wxWindow& window, int notches, const wxPoint& position = wxDefaultPosition);

    // A key is a WXK_ code or an ASCII character; letters name their key in either case. Modifiers are wxMOD_
    // bits.
    static void PressKey(int key, int modifiers = wxMOD_NONE);
    // Holds a key down or lets it go, such as WXK_CONTROL around a drag.
    static void HoldKey(int key, bool down);
    static void TypeText(const std::string& ascii);

    // Each call below stands for one modal dialog to come, in order. One that does not come fails the test.
    // The dialog is not shown; ShowModal gives the identifier: wxID_OK, wxID_YES, ...
    void AnswerDialog(int id);
    void AnswerDialog(std::function<int(wxDialog&)> answer);
    // A file or folder dialog in which the user picks this path, and this filter unless it is negative.
    void AnswerFileDialog(const std::string& path, int filterIndex = -1);
    // The dialog is shown and the function uses it; when it leaves the dialog open, that is cancelled.
    // Not for the system's own dialogs (messages, files, printing).
    void UseDialog(std::function<void(wxDialog&)> use);
    // For each modal dialog so far: the message of a message box, the title of any other.
    const std::vector<std::string>& DialogTexts() const;

    // What the screen shows of the client area; of a top-level window all of it, with its bars.
    static wxImage Picture(wxWindow& window);
    static wxColour ColourAt(const wxImage& picture, int x, int y);
    // For people to look at: writes NAME.png into the folder that SUITE_PICTURES names, when that is set.
    static void KeepPicture(wxWindow& window, const std::string& name);

  protected:
    // The toolkit runs from here on, so members of a derived fixture may be windows and bitmaps.
    WindowTest();
    ~WindowTest() override;
    // Deletes the top-level windows that are left: after the test's own variables, before a fixture's
    // members.
    void TearDown() override;

  private:
    class Dialogs;
    std::unique_ptr<Dialogs> m_dialogs;
    std::unique_ptr<class Server> m_windowManager;
};

}  // namespace Testing
