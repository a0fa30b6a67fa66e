// Mordal [FILE or FOLDER]...: shows the attributes of DICOM files and writes edited copies of them.

#include "apps/common/SuiteApp.h"
#include "apps/editor/MordalFrame.h"

namespace {

class MordalApp : public SuiteApp {
  public:
    // There are no options: every argument is a path, also one that begins with a dash.
    bool OnInit() override {
        auto* const frame = new Editor::MordalFrame(GetFrameTitle("Mordal"), GetHalfScreenSize());
        ShowMainFrame(*frame);
        frame->OpenFiles(GetArguments());
        return true;
    }
};

}  // namespace

int main(int argc, char** argv) { return RunWindowProgram<MordalApp>(argc, argv); }
