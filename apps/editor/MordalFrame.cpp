#include "apps/editor/MordalFrame.h"

#include <wx/display.h>
#include <wx/icon.h>
#include <wx/intl.h>
#include <wx/menu.h>

#include <algorithm>
#include <utility>

#include "apps/common/FileDialogs.h"
#include "apps/editor/MordalPage.h"
#include "apps/editor/Pictures.h"

namespace Editor {
namespace {

constexpr wxWindowID notebookId = 10023;
constexpr wxWindowID openId = 10071;
constexpr wxWindowID saveAsId = 10072;
constexpr wxWindowID exitId = 10073;

wxMenuBar* BuildMenuBar() {
    auto* const file = new wxMenu;
    file->Append(openId, _("Open\tCtrl-O"));
    file->Append(saveAsId, _("Save As...\tCtrl-S"));
    file->Append(exitId, _("Exit\tCtrl-X"));
    auto* const bar = new wxMenuBar;
    bar->Append(file, _("File"));
    return bar;
}

// Around its middle, and within its screen.
void EnlargeFor(const MordalPage& page, wxTopLevelWindow& frame) {
    // What the frame and the tree's scroll bar take, and the height of a frame in which no panel scrolls.
    constexpr int margins = 50, linesOfText = 33;
    if (frame.IsMaximized()) return;
    const wxRect screen = wxDisplay(&frame).GetClientArea(), old = frame.GetRect();
    wxSize size(page.GetWantedWidth() + frame.FromDIP(margins), linesOfText * frame.GetCharHeight());
    size.DecTo(screen.GetSize() - frame.FromDIP(wxSize(10, 40)));
    size.IncTo(old.GetSize());
    if (size == old.GetSize()) return;
    wxRect place = wxRect(size).CentreIn(old);
    place.x = std::max(screen.x, std::min(place.x, screen.GetRight() - size.x));
    place.y = std::max(screen.y, std::min(place.y, screen.GetBottom() - size.y));
    frame.SetSize(place);
}

}  // namespace

MordalNotebook::MordalNotebook(wxWindow* parent) : DocumentNotebook(parent, notebookId) {}

bool MordalNotebook::OpenFile(const wxString& path) {
    auto* const page = new MordalPage(this);
    if (!page->Load(path)) {
        page->Destroy();
        return false;
    }
    auto* const frame = wxDynamicCast(wxGetTopLevelParent(this), wxTopLevelWindow);
    if (!std::exchange(m_hasHadPage, true)) EnlargeFor(*page, *frame);
    return AddDocument(page, path);
}

MordalPage* MordalNotebook::GetSelectedPage() const { return static_cast<MordalPage*>(CurrentPage()); }

MordalFrame::MordalFrame(const wxString& title, const wxSize& size)
    : DocumentFrame(title, size, false, StatusFields::Path), m_notebook(CreateNotebook<MordalNotebook>()) {
    SetMenuBar(BuildMenuBar());
    BindCommand(openId, [this] { OpenChosenFiles("Open a DICOM file...", BuildDicomWildcard()); });
    BindCommand(
        saveAsId, [this] { m_notebook->GetSelectedPage()->OnSaveAs(); },
        [this] { return m_notebook->GetSelectedPage() != nullptr; });
    BindCommand(exitId, [this] { Close(); });

    wxIcon icon;
    icon.CopyFromBitmap(GetPicture(Picture::ProgramIcon));
    SetIcon(icon);
}

}  // namespace Editor
