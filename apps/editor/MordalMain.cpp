// Mordal [FILE or FOLDER]...: shows the attributes of DICOM files and writes edited copies of them.

#include <cstdlib>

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

int main(int argc, char** argv) {
    // On a small screen only a scroll bar that stays in sight tells that a panel has more fields.
    setenv("GTK_OVERLAY_SCROLLING", "0", 0);
    return RunWindowProgram<MordalApp>(argc, argv);
}
