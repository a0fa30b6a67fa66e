// Lumivo, the viewer: shows images and DICOMDIRs with all their attributes.

#include "apps/common/SuiteApp.h"
#include "apps/viewer/LumivoFrame.h"

namespace {

class LumivoApp : public SuiteApp {
  public:
    bool OnInit() override {
        const CommandLine commandLine = StartUp("Lumivo", "input file(s)");
        auto* frame =
            new Viewer::LumivoFrame(GetFrameTitle("Lumivo"), GetHalfScreenSize(), commandLine.rightToLeft);
        ShowMainFrame(*frame, true);
        frame->OpenFiles(commandLine.paths);
        return true;
    }
};

}  // namespace

int main(int argc, char** argv) { return RunWindowProgram<LumivoApp>(argc, argv); }
