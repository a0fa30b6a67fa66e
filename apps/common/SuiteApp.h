#pragma once

// How a window program starts and ends:
//
//     int main(int argc, char** argv) { return RunWindowProgram<LumivoApp>(argc, argv); }
//
//     bool LumivoApp::OnInit() {
//         const CommandLine commandLine = StartUp("Lumivo", "input file(s)");
//         auto* frame = new LumivoFrame(GetFrameTitle("Lumivo"), GetHalfScreenSize(), ...);
//         ShowMainFrame(*frame);
//         frame->OpenFiles(commandLine.paths);
//         return true;
//     }

#include <wx/app.h>
#include <wx/arrstr.h>
#include <wx/frame.h>

#include <functional>
#include <string>
#include <vector>

#include "apps/common/CommandLine.h"

class SuiteApp : public wxApp {
  public:
    // Takes the place of the toolkit's own, which would refuse our options and paths.
    bool OnInit() override = 0;
    int OnExit() override;

  protected:
    // What follows the program's name. Names that are no UTF-8 are kept: ToPathBytes gives them back.
    wxArrayString GetArguments() const;

    // Reads the command line and installs the program's catalog, in the language that the line asks for.
    CommandLine StartUp(const wxString& program, const char* pathsDescription,
                        const std::vector<CommandSwitch>& switches = {});

  private:
    friend int RunWindowProgram(const std::function<SuiteApp*()>& createApp, int argc, char** argv);
    bool Initialize(int& argumentCount, wxChar** arguments) override;
    bool CallOnInit() override;

    std::vector<std::string> m_arguments;
};

// The whole of main. Without a display it says so in one line and gives a failure code.
int RunWindowProgram(const std::function<SuiteApp*()>& createApp, int argc, char** argv);

template <class App>
int RunWindowProgram(int argc, char** argv) {
    return RunWindowProgram([] { return new App; }, argc, argv);
}

// The suite's version and the build date.
wxString GetVersionLabel();
// The translated name of the program, and the version label in parentheses.
wxString GetFrameTitle(const wxString& program);

// Of the first monitor, with its task bars.
wxSize GetScreenSize();
wxSize GetHalfScreenSize();

// Centres the frame and shows it. It cannot be made smaller than half the screen.
void ShowMainFrame(wxFrame& frame, bool maximised = false);
