#include "apps/common/SuiteApp.h"

#include <langinfo.h>
#include <wx/display.h>
#include <wx/init.h>
#include <wx/intl.h>
#include <wx/log.h>

#include <clocale>
#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "gui/controls/Localization.h"
#include "gui/controls/WxText.h"
#include "imaging/buffertools/BufferTools.h"
#include "platform/LargeBlocks.h"
#include "platform/ProgramFolder.h"
#include "platform/Version.h"

namespace {

// In any other encoding the toolkit loses the names of files. It reads the environment again when it starts,
// so that is where the change has to be made.
void UseUtf8Characters() {
    if (std::setlocale(LC_CTYPE, "") && std::string_view(nl_langinfo(CODESET)) == "UTF-8") return;
    if (const char* all = std::getenv("LC_ALL"); all && *all) {
        setenv("LANG", all, 1);
        unsetenv("LC_ALL");
    }
    setenv("LC_CTYPE", "C.UTF-8", 1);
    std::setlocale(LC_CTYPE, "");
}

// The frame takes the size that it is going to have, or all would be laid out and painted twice. The size
// that it had comes back when the user restores it for the first time.
void StartMaximised(wxFrame& frame) {
    frame.Bind(wxEVT_SIZE, [&frame, size = frame.GetSize(), wasMaximised = false,
                            restored = false](wxSizeEvent& event) mutable {
        event.Skip();
        wasMaximised |= frame.IsMaximized();
        if (!wasMaximised || restored || frame.IsMaximized()) return;
        restored = true;
        frame.CallAfter(
            [&frame, size] { frame.SetSize(wxRect(size).CentreIn(wxDisplay(&frame).GetClientArea())); });
    });
    frame.SetSize(wxDisplay(0u).GetClientArea());
    frame.SetClientSize(frame.GetClientSize());  // or GTK first lays the menus out in no room at all
    frame.Maximize();
}

}  // namespace

int RunWindowProgram(const std::function<SuiteApp*()>& createApp, int argc, char** argv) {
    // The toolkit's complaints are for developers. Window tests don't come through here, and fail on them.
    wxDisableAsserts();
    wxAppConsole::CheckBuildOptions(WX_BUILD_OPTIONS_SIGNATURE, "this program");
    Platform::KeepFreedBlocks();
    UseUtf8Characters();
    // Nothing here draws with OpenGL, and GTK would load its drivers just to look at them.
    setenv("GDK_GL", "disable", 0);
    // Only a scroll bar that stays in sight tells that there is more of an image, a list or a panel.
    setenv("GTK_OVERLAY_SCROLLING", "0", 0);

    SuiteApp* app = createApp();
    wxApp::SetInstance(app);
    // The toolkit is not shown the arguments: it would take some for its own and recode the others.
    if (argc > 1) app->m_arguments.assign(argv + 1, argv + argc);
    int nameOnly = std::min(argc, 1);
    return wxEntry(nameOnly, argv);
}

bool SuiteApp::Initialize(int& argumentCount, wxChar** arguments) {
    // The toolkit would tell of a missing display in a message box, and crash.
    const wxLogNull quiet;
    if (wxApp::Initialize(argumentCount, arguments)) return true;
    std::fputs("Cannot open the display; this program needs a graphical desktop.\n", stderr);
    return false;
}

bool SuiteApp::CallOnInit() {
    // Starting the toolkit has brought in the user's decimal separator; files and labels have a point.
    std::setlocale(LC_NUMERIC, "C");
    return OnInit();
}

int SuiteApp::OnExit() {
    ReleaseBufferTools();
    ReleaseLocalization();
    return 0;
}

wxArrayString SuiteApp::GetArguments() const {
    wxArrayString arguments;
    for (const std::string& argument : m_arguments) arguments.Add(FromPathBytes(argument));
    return arguments;
}

CommandLine SuiteApp::StartUp(const wxString& program, const char* pathsDescription,
                              const std::vector<CommandSwitch>& switches) {
    CommandLine commandLine = ParseCommandLine(program, GetArguments(), pathsDescription, switches);
    InitLocalization(FromPathBytes(Platform::ProgramFolder()), program, "languages");
    if (commandLine.language) SetUILanguage(*commandLine.language);
    return commandLine;
}

wxString GetVersionLabel() { return ToWxString(Platform::GetVersionText()); }

wxString GetFrameTitle(const wxString& program) {
    return wxString::Format("%s (%s)", wxGetTranslation(program), GetVersionLabel());
}

wxSize GetScreenSize() { return wxDisplay(0u).GetGeometry().GetSize(); }

wxSize GetHalfScreenSize() { return GetScreenSize() / 2; }

void ShowMainFrame(wxFrame& frame, bool maximised) {
    frame.SetMinSize(GetHalfScreenSize());
    // Without a client size the toolkit asks the window manager for the borders first, and the first window
    // loses its position meanwhile.
    frame.SetClientSize(frame.GetClientSize());
    frame.CentreOnScreen();
    if (maximised) StartMaximised(frame);
    frame.Show();
}
