#include "testing/windows/WindowTest.h"

#include <gtk/gtk.h>
#include <wx/app.h>
#include <wx/dirdlg.h>
#include <wx/evtloop.h>
#include <wx/filedlg.h>
#include <wx/modalhook.h>
#include <wx/msgdlg.h>

#include <chrono>
#include <clocale>
#include <deque>
#include <thread>

#include "testing/TestSupport.h"
#include "testing/windows/Server.h"

// What these libraries keep until the end. A name here also hides the leaks of whatever that library calls,
// so the toolkit, which calls our handlers, is not among them.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig.so\n"
           "leak:libglib-2.0.so\n"
           "leak:libX11.so\n"
           "leak:librsvg-2.so\n";
}
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

namespace Testing {
namespace {

using namespace std::chrono_literals;

void FailOnAssertion(const wxString& file, int line, const wxString& function, const wxString& condition,
                     const wxString& message) {
    ADD_FAILURE_AT(file.utf8_str(), line) << "toolkit assertion in " << function.utf8_string() << ": "
                                          << condition.utf8_string() << " " << message.utf8_string();
}

// GTK cannot start twice, so the tests of one process share display and toolkit.
class Toolkit {
  public:
    Toolkit() {
        StartDisplay();
        std::setlocale(LC_CTYPE, "C.UTF-8");
        wxApp::SetInstance(new wxApp);
        static char name[] = "test";
        static char* arguments[] = {name, nullptr};
        int count = 1;
        if (!wxEntryStart(count, arguments)) throw std::runtime_error("the toolkit did not start");
        std::setlocale(LC_NUMERIC, "C");
        wxSetAssertHandler(FailOnAssertion);
        wxTheApp->SetExitOnFrameDelete(false);
        g_object_set(gtk_settings_get_default(), "gtk-enable-animations", FALSE, "gtk-cursor-blink", FALSE,
                     "gtk-double-click-time", 0, nullptr);
        m_loop = std::make_unique<wxGUIEventLoop>();
        wxEventLoopBase::SetActive(m_loop.get());
    }

    ~Toolkit() {
        wxEventLoopBase::SetActive(nullptr);
        m_loop.reset();
        wxEntryCleanup();
    }

  private:
    void StartDisplay() {
        const std::string screen =
            std::to_string(WindowTest::screenWidth) + "x" + std::to_string(WindowTest::screenHeight) + "x24";
        Server display({"Xvfb", "-displayfd", "1", "-screen", "0", screen, "-dpi", "96", "-nolisten", "tcp",
                        "-extension", "GLX"});
        // Nothing of the desktop of whoever runs the tests is used or changed.
        const std::pair<const char*, std::string> variables[] = {
            {"DISPLAY", ":" + display.ReadLine()},
            {"GDK_BACKEND", "x11"},
            {"GDK_SCALE", "1"},
            {"GDK_GL", "disable"},
            {"GTK_THEME", "Adwaita"},
            {"GTK_IM_MODULE", "gtk-im-context-simple"},
            {"GIO_USE_VFS", "local"},
            {"GSETTINGS_BACKEND", "memory"},
            {"DBUS_SESSION_BUS_ADDRESS", "disabled:"},
            {"NO_AT_BRIDGE", "1"},
            {"LC_ALL", "C.UTF-8"},
            {"LANGUAGE", ""},
            {"XDG_CACHE_HOME", m_home.Path()},
            {"XDG_CONFIG_HOME", m_home.Path()},
            {"XDG_DATA_HOME", m_home.Path()},
        };
        for (const auto& [name, value] : variables) ::setenv(name, value.c_str(), 1);
        // The toolkit talks to its display to the very end.
        display.Detach();
    }

    TempFolder m_home;
    std::unique_ptr<wxGUIEventLoop> m_loop;
};

void HandleEvents() {
    gdk_display_sync(gdk_display_get_default());
    wxWakeUpIdle();
    // An animation or an idle handler may never run dry.
    for (int round = 0; round < 500 && gtk_events_pending(); ++round) gtk_main_iteration_do(FALSE);
}

bool HandleEventsUntil(const std::function<bool()>& condition, std::chrono::seconds limit) {
    const auto end = std::chrono::steady_clock::now() + limit;
    for (HandleEvents(); !condition(); HandleEvents()) {
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(2ms);
    }
    return true;
}

GdkWindow* SurfaceOf(wxWindow& window) { return gtk_widget_get_window(window.GetHandle()); }

// GTK holds back mouse motion, layout and painting until a window's next frame.
void AwaitFrames() {
    std::vector<std::pair<GdkWindow*, gint64>> awaited;
    for (wxWindow* window : wxTopLevelWindows) {
        GdkWindow* surface = SurfaceOf(*window);
        if (!surface || !gdk_window_is_viewable(surface)) continue;
        GdkFrameClock* clock = gdk_window_get_frame_clock(surface);
        awaited.emplace_back(g_object_ref(surface), gdk_frame_clock_get_frame_counter(clock));
        gdk_frame_clock_request_phase(clock, GDK_FRAME_CLOCK_PHASE_AFTER_PAINT);
    }
    for (const auto& [surface, frame] : awaited) {
        const auto painted = [surface = surface, frame = frame] {
            return gdk_window_is_destroyed(surface) || !gdk_window_is_viewable(surface) ||
                   gdk_frame_clock_get_frame_counter(gdk_window_get_frame_clock(surface)) > frame;
        };
        HandleEventsUntil(painted, 5s);
        g_object_unref(surface);
    }
}

void DeleteWindows() {
    HandleEvents();
    while (!wxTopLevelWindows.empty()) delete wxTopLevelWindows.back();
    HandleEvents();
}

}  // namespace

class WindowTest::Dialogs : public wxModalDialogHook {
  public:
    std::deque<std::function<int(wxDialog&)>> answers;
    std::vector<std::string> texts;

  private:
    int Enter(wxDialog* dialog) override {
        const auto* box = dynamic_cast<wxMessageDialogBase*>(dialog);
        texts.push_back((box ? box->GetMessage() : dialog->GetTitle()).utf8_string());
        if (answers.empty()) {
            ADD_FAILURE() << "a dialog that the test did not expect: " << texts.back();
            return wxID_CANCEL;
        }
        const auto answer = std::move(answers.front());
        answers.pop_front();
        return answer(*dialog);
    }
    void Exit(wxDialog*) override {}
};

WindowTest::WindowTest() : m_dialogs(std::make_unique<Dialogs>()) {
    static Toolkit toolkit;
    m_dialogs->Register();
    // The mouse waits where no window is.
    GdkDisplay* display = gdk_display_get_default();
    gdk_device_warp(gdk_seat_get_pointer(gdk_display_get_default_seat(display)),
                    gdk_display_get_default_screen(display), screenWidth - 1, screenHeight - 1);
}

WindowTest::~WindowTest() {
    DeleteWindows();
    EXPECT_EQ(m_dialogs->answers.size(), 0u) << "dialogs that the test expected did not come";
}

void WindowTest::TearDown() { DeleteWindows(); }

void WindowTest::StartWindowManager() {
    m_windowManager = std::make_unique<Server>(
        std::vector<std::string>{"openbox", "--sm-disable", "--startup", "echo ready"});
    while (m_windowManager->ReadLine() != "ready") {
    }
}

wxFrame* WindowTest::NewFrame(const wxSize& clientSize) {
    auto* frame = new wxFrame(nullptr, wxID_ANY, "Test", wxPoint(40, 40));
    frame->SetClientSize(clientSize);
    return frame;
}

void WindowTest::Show(wxWindow& window) {
    wxWindow* top = wxGetTopLevelParent(&window);
    top->Show();
    GtkWidget* widget = top->GetHandle();
    EXPECT_TRUE(WaitUntil([&] { return gtk_widget_get_mapped(widget); })) << "the window did not appear";
    Settle();
    EXPECT_TRUE(WaitUntil([&] {
        if (gtk_window_is_active(GTK_WINDOW(widget))) return true;
        gdk_window_focus(SurfaceOf(*top), GDK_CURRENT_TIME);
        return false;
    })) << "the window did not get the keyboard";
    Settle();
}

void WindowTest::Settle() {
    // What the first frame handles may ask for a second.
    for (int round = 0; round < 2; ++round) {
        HandleEvents();
        AwaitFrames();
    }
}

bool WindowTest::WaitUntil(const std::function<bool()>& condition) {
    return HandleEventsUntil(condition, 30s);
}

void WindowTest::AnswerDialog(int id) {
    AnswerDialog([id](wxDialog&) { return id; });
}

void WindowTest::AnswerDialog(std::function<int(wxDialog&)> answer) {
    m_dialogs->answers.push_back(std::move(answer));
}

void WindowTest::AnswerFileDialog(const std::string& path, int filterIndex) {
    AnswerDialog([=](wxDialog& dialog) {
        const wxString name(path.c_str(), *wxConvFileName);
        if (auto* folders = dynamic_cast<wxDirDialog*>(&dialog)) {
            folders->SetPath(name);
        } else if (auto* files = dynamic_cast<wxFileDialog*>(&dialog)) {
            if (filterIndex >= 0) files->SetFilterIndex(filterIndex);
            files->SetPath(name);
        } else {
            ADD_FAILURE() << "not a file dialog: " << dialog.GetTitle().utf8_string();
            return wxID_CANCEL;
        }
        // The system's dialog knows its choice only when it is on the screen and has read the folder.
        gtk_widget_show(dialog.GetHandle());
        EXPECT_TRUE(WaitUntil([&] {
            gchar* chosen = gtk_file_chooser_get_filename(GTK_FILE_CHOOSER(dialog.GetHandle()));
            const bool done = chosen && path == chosen;
            g_free(chosen);
            return done;
        })) << "the dialog does not offer "
            << path;
        if (dynamic_cast<wxDirDialog*>(&dialog)) static_cast<wxDirDialog&>(dialog).GTKOnAccept();
        gtk_widget_hide(dialog.GetHandle());
        return wxID_OK;
    });
}

void WindowTest::UseDialog(std::function<void(wxDialog&)> use) {
    AnswerDialog([use = std::move(use)](wxDialog& dialog) {
        // Not through CallAfter, which holds back the events that the function is going to wait for.
        using Task = std::function<void()>;
        auto* task = new Task([use, &dialog] {
            Show(dialog);
            use(dialog);
            if (dialog.IsModal()) dialog.EndModal(wxID_CANCEL);
        });
        g_idle_add_full(
            G_PRIORITY_DEFAULT_IDLE,
            [](gpointer data) -> gboolean {
                (*static_cast<Task*>(data))();
                return G_SOURCE_REMOVE;
            },
            task, [](gpointer data) { delete static_cast<Task*>(data); });
        return wxID_NONE;
    });
}

const std::vector<std::string>& WindowTest::DialogTexts() const { return m_dialogs->texts; }

wxImage WindowTest::Picture(wxWindow& window) {
    Settle();
    wxRect area(window.ClientToScreen(wxPoint(0, 0)), window.GetClientSize());
    if (window.IsTopLevel()) {
        GdkWindow* surface = SurfaceOf(window);
        gdk_window_get_origin(surface, &area.x, &area.y);
        area.SetSize({gdk_window_get_width(surface), gdk_window_get_height(surface)});
    }
    GdkPixbuf* pixels =
        gdk_pixbuf_get_from_window(gdk_get_default_root_window(), area.x, area.y, area.width, area.height);
    return wxBitmap(pixels).ConvertToImage();
}

wxColour WindowTest::ColourAt(const wxImage& picture, int x, int y) {
    return {picture.GetRed(x, y), picture.GetGreen(x, y), picture.GetBlue(x, y)};
}

void WindowTest::KeepPicture(wxWindow& window, const std::string& name) {
    const char* folder = std::getenv("SUITE_PICTURES");
    if (!folder) return;
    const std::string path = std::string(folder) + "/" + name + ".png";
    EXPECT_TRUE(wxBitmap(Picture(window)).SaveFile(wxString::FromUTF8(path), wxBITMAP_TYPE_PNG)) << path;
}

}  // namespace Testing
