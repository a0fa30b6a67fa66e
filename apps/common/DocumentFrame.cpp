#include "apps/common/DocumentFrame.h"

#include <wx/dnd.h>
#include <wx/utils.h>

#include "apps/common/FileDialogs.h"
#include "apps/common/InputFiles.h"
#include "apps/common/Panes.h"

namespace {

class FileDropTarget : public wxFileDropTarget {
  public:
    explicit FileDropTarget(DocumentFrame& frame) : m_frame(frame) {}

    bool OnDropFiles(wxCoord, wxCoord, const wxArrayString& paths) override {
        // Afterwards: the program that the files come from waits for this answer with the mouse in its grip.
        m_frame.CallAfter([&frame = m_frame, paths] { frame.OpenFiles(paths); });
        return true;
    }

  private:
    DocumentFrame& m_frame;
};

}  // namespace

DocumentFrame::DocumentFrame(const wxString& title, const wxSize& size, bool rightToLeft, StatusFields fields)
    : wxFrame(nullptr, wxID_ANY, title, wxDefaultPosition, size) {
    SetLayoutDirection(rightToLeft ? wxLayout_RightToLeft : wxLayout_LeftToRight);
    SetStatusBarPane(-1);  // the help texts of menus would overwrite the path
    SetStatusBar(new DocumentStatusBar(this, fields));
    m_panel = new wxPanel(this);
    SetDropTarget(new FileDropTarget(*this));
}

bool DocumentFrame::OpenFile(const wxString& path) {
    const wxBusyCursor busy;
    return m_documents && m_documents->OpenFile(path);
}

int DocumentFrame::OpenFiles(const wxArrayString& paths) {
    int opened = 0;
    for (const wxString& path : ListInputFiles(paths)) opened += OpenFile(path);
    return opened;
}

int DocumentFrame::OpenChosenFiles(const wxString& message, const wxString& wildcard) {
    return OpenFiles(AskFilesToOpen(this, message, wildcard));
}

void DocumentFrame::BindCommand(int id, std::function<void()> action, std::function<bool()> condition) {
    Bind(
        wxEVT_MENU,
        [action, condition](wxCommandEvent&) {
            if (!condition || condition()) action();
        },
        id);
    if (condition)
        Bind(
            wxEVT_UPDATE_UI, [condition](wxUpdateUIEvent& event) { event.Enable(condition()); }, id);
}

void DocumentFrame::InstallNotebook(DocumentNotebook* notebook) {
    m_documents = notebook;
    FillWith(*m_panel, *notebook, FromDIP(5));
}
