// Mouse and keys of WindowTest. They go over the toolkit's own connection to the display, so they have
// arrived when the display has answered once.

#include "testing/windows/WindowTest.h"

// After the others: the X headers define common words as macros.
#include <X11/XKBlib.h>
#include <X11/extensions/XTest.h>
#include <X11/keysym.h>
#include <gdk/gdkx.h>
#include <gtk/gtk.h>

namespace Testing {
namespace {

constexpr std::pair<int, KeySym> namedKeys[] = {
    {WXK_BACK, XK_BackSpace},
    {WXK_TAB, XK_Tab},
    {WXK_RETURN, XK_Return},
    {'\n', XK_Return},
    {WXK_ESCAPE, XK_Escape},
    {WXK_DELETE, XK_Delete},
    {WXK_INSERT, XK_Insert},
    {WXK_SHIFT, XK_Shift_L},
    {WXK_ALT, XK_Alt_L},
    {WXK_CONTROL, XK_Control_L},
    {WXK_WINDOWS_MENU, XK_Menu},
    {WXK_HOME, XK_Home},
    {WXK_END, XK_End},
    {WXK_LEFT, XK_Left},
    {WXK_UP, XK_Up},
    {WXK_RIGHT, XK_Right},
    {WXK_DOWN, XK_Down},
    {WXK_PAGEUP, XK_Page_Up},
    {WXK_PAGEDOWN, XK_Page_Down},
    {WXK_NUMPAD_ENTER, XK_KP_Enter},
    {WXK_NUMPAD_ADD, XK_KP_Add},
    {WXK_NUMPAD_SUBTRACT, XK_KP_Subtract},
    {WXK_NUMPAD_MULTIPLY, XK_KP_Multiply},
    {WXK_NUMPAD_DIVIDE, XK_KP_Divide},
};

constexpr std::pair<int, int> modifierKeys[] = {
    {wxMOD_CONTROL, WXK_CONTROL},
    {wxMOD_ALT, WXK_ALT},
    {wxMOD_SHIFT, WXK_SHIFT},
};

Display* Connection() { return gdk_x11_get_default_xdisplay(); }

KeySym SymbolOf(int key) {
    for (const auto& [code, symbol] : namedKeys)
        if (code == key) return symbol;
    if (key >= WXK_F1 && key <= WXK_F12) return XK_F1 + (key - WXK_F1);
    EXPECT_TRUE(key >= ' ' && key <= '~') << "no such key: " << key;
    return g_ascii_tolower(static_cast<char>(key));
}

void SendKey(int key, bool down) {
    XTestFakeKeyEvent(Connection(), XKeysymToKeycode(Connection(), SymbolOf(key)), down, CurrentTime);
}

void SendStroke(int key, int modifiers) {
    const KeySym symbol = SymbolOf(key);
    if (XkbKeycodeToKeysym(Connection(), XKeysymToKeycode(Connection(), symbol), 0, 0) != symbol)
        modifiers |= wxMOD_SHIFT;
    for (const bool down : {true, false}) {
        if (!down) SendKey(key, false);
        for (const auto& [bit, modifier] : modifierKeys)
            if (modifiers & bit) SendKey(modifier, down);
        if (down) SendKey(key, true);
    }
}

// The toolkit numbers left, middle and right as the display does.
void SendButton(unsigned button, bool down) { XTestFakeButtonEvent(Connection(), button, down, CurrentTime); }

void SendClick(unsigned button) {
    SendButton(button, true);
    SendButton(button, false);
}

void SetDoubleClickTime(int milliseconds) {
    g_object_set(gtk_settings_get_default(), "gtk-double-click-time", milliseconds, nullptr);
}

// A button that a key has activated looks pressed for a moment before it acts.
void SettleAfterKeys() {
    WindowTest::Settle();
    const auto acted = [] {
        for (wxWindow* window : wxTopLevelWindows) {
            GtkWindow* top = GTK_WINDOW(window->GetHandle());
            for (GtkWidget* widget : {gtk_window_get_default_widget(top), gtk_window_get_focus(top)})
                if (GTK_IS_BUTTON(widget) && (gtk_widget_get_state_flags(widget) & GTK_STATE_FLAG_ACTIVE))
                    return false;
        }
        return true;
    };
    if (acted()) return;
    EXPECT_TRUE(WindowTest::WaitUntil(acted));
    WindowTest::Settle();
}

}  // namespace

void WindowTest::MoveMouse(wxWindow& window, const wxPoint& position) {
    const wxPoint middle = wxPoint(0, 0) + window.GetClientSize() / 2;
    const wxPoint target = window.ClientToScreen(position == wxDefaultPosition ? middle : position);
    XTestFakeMotionEvent(Connection(), -1, target.x, target.y, CurrentTime);
    Settle();
}

void WindowTest::PressMouse(wxMouseButton button) {
    SendButton(button, true);
    Settle();
}

void WindowTest::ReleaseMouse(wxMouseButton button) {
    SendButton(button, false);
    Settle();
}

void WindowTest::Click(wxWindow& window, const wxPoint& position, wxMouseButton button) {
    MoveMouse(window, position);
    SendClick(button);
    Settle();
}

void WindowTest::DoubleClick(wxWindow& window, const wxPoint& position, wxMouseButton button) {
    MoveMouse(window, position);
    // Time for a double click is allowed only between the two releases, so no earlier or later click counts.
    const auto onEvent = [](GdkXEvent* native, GdkEvent*, gpointer data) {
        const XGenericEventCookie& cookie = static_cast<XEvent*>(native)->xcookie;
        if (cookie.type == GenericEvent && cookie.evtype == ButtonRelease)
            SetDoubleClickTime(++*static_cast<int*>(data) == 1 ? 30000 : 0);
        return GDK_FILTER_CONTINUE;
    };
    int releases = 0;
    gdk_window_add_filter(nullptr, onEvent, &releases);
    SendClick(button);
    SendClick(button);
    Settle();
    gdk_window_remove_filter(nullptr, onEvent, &releases);
}

void WindowTest::Drag(wxWindow& window, const wxPoint& from, const wxPoint& to) {
    MoveMouse(window, from);
    PressMouse();
    // Some windows begin a drag with one motion and follow only the next.
    MoveMouse(window, (from + to) / 2);
    MoveMouse(window, to);
    ReleaseMouse();
}

void WindowTest::TurnWheel(wxWindow& window, int notches, const wxPoint& position) {
    MoveMouse(window, position);
    for (int notch = 0; notch < std::abs(notches); ++notch) {
        SendClick(notches > 0 ? Button4 : Button5);
        Settle();
    }
}

void WindowTest::PressKey(int key, int modifiers) {
    SendStroke(key, modifiers);
    SettleAfterKeys();
}

void WindowTest::HoldKey(int key, bool down) {
    SendKey(key, down);
    Settle();
}

void WindowTest::TypeText(const std::string& ascii) {
    for (const char letter : ascii) SendStroke(letter, g_ascii_isupper(letter) ? wxMOD_SHIFT : wxMOD_NONE);
    SettleAfterKeys();
}

}  // namespace Testing
