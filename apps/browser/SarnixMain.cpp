// Sarnix, the browser: lists the patients and images below a folder and hands them to the viewer.

#include "apps/browser/SarnixFrame.h"
#include "apps/common/SuiteApp.h"
#include "platform/ProgramFolder.h"

namespace {

class SarnixApp : public SuiteApp {
  public:
    bool OnInit() override {
        const CommandLine commandLine = StartUp("Sarnix", "input file");
        auto* frame =
            new Browser::SarnixFrame(GetFrameTitle("Sarnix"), GetHalfScreenSize(), commandLine.rightToLeft,
                                     Platform::ProgramFolder() + "/Lumivo");
        ShowMainFrame(*frame);
        frame->OpenRootFromArguments(commandLine.paths.empty() ? wxString() : commandLine.paths[0]);
        return true;
    }
};

}  // namespace

int main(int argc, char** argv) { return RunWindowProgram<SarnixApp>(argc, argv); }
