// The workbench: shows images processed as their device's family asks, and lets the user tune every step.

#include "apps/common/SuiteApp.h"
#include "apps/workbench/OravexFrame.h"
#include "apps/workbench/ProcessingMode.h"

namespace {

class OravexApp : public SuiteApp {
  public:
    bool OnInit() override {
        const CommandLine commandLine =
            StartUp("Oravex", "input file(s)", {{"f", "free", "force free mode"}});
        if (commandLine.switches.contains("f")) SetFreeMode(1);
        auto* frame =
            new OravexFrame(GetFrameTitle("Oravex"), GetHalfScreenSize() * 8 / 5, commandLine.rightToLeft);
        ShowMainFrame(*frame);
        frame->OpenFiles(commandLine.paths);
        return true;
    }
};

}  // namespace

int main(int argc, char** argv) { return RunWindowProgram<OravexApp>(argc, argv); }
