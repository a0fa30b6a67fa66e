#include "apps/browser/SarnixFrame.h"

#include <wx/icon.h>

#include <map>
#include <utility>

#include "apps/browser/BrowserIds.h"
#include "apps/browser/Pictures.h"
#include "apps/browser/SarnixNotebook.h"
#include "apps/common/Panes.h"
#include "gui/controls/WxText.h"
#include "platform/Process.h"

namespace Browser {
namespace {

template <class List>
List* NewList(wxWindow* parent, wxWindowID id) {
    auto* list = new List(parent, id, wxDefaultPosition, parent->FromDIP(wxSize(160, 120)),
                          wxLC_REPORT | wxSUNKEN_BORDER);
    list->SetMinSize(wxDefaultSize);  // the splitter's business
    return list;
}

}  // namespace

SarnixFrame::SarnixFrame(const wxString& title, const wxSize& size, bool rightToLeft, std::string viewer)
    : wxFrame(nullptr, wxID_ANY, title, wxDefaultPosition, size), m_viewer(std::move(viewer)) {
    SetLayoutDirection(rightToLeft ? wxLayout_RightToLeft : wxLayout_LeftToRight);
    SetIcon(GetPicture(Picture::ProgramIcon).GetIcon(wxDefaultSize));
    CreateStatusBar();
    BuildFramePanel();

    // Here rather than at the lists, so that a list has sorted itself when the click arrives.
    Bind(wxEVT_LIST_ITEM_SELECTED, &SarnixFrame::OnPatientSelection, this, IdPatientList);
    Bind(wxEVT_LIST_ITEM_DESELECTED, &SarnixFrame::OnPatientSelection, this, IdPatientList);
    Bind(wxEVT_LIST_ITEM_ACTIVATED, &SarnixFrame::OnImageActivated, this, IdImageList);
    Bind(wxEVT_LIST_COL_CLICK, &SarnixFrame::SyncThumbnailOrder, this, IdImageList);
    Bind(wxEVT_COMMAND_THUMBNAILS_ITEM_ACTIVATED, &SarnixFrame::OnThumbnailActivated, this, IdThumbnails);
}

SarnixFrame::~SarnixFrame() { m_views.Clear(); }

void SarnixFrame::BuildFramePanel() {
    auto* panel = new wxPanel(this);
    auto* splitter = new ShareSplitter(panel, IdFrameSplitter, 150, 0.26);
    wxWindow* data = BuildDataSplitter(splitter);
    m_notebook = new SarnixNotebook(splitter, m_views);
    m_notebook->MoveBeforeInTabOrder(data);
    m_notebook->SetMinSize(wxDefaultSize);
    splitter->SplitVertically(m_notebook, data);
    FillWith(*panel, *splitter, FromDIP(5));
}

wxWindow* SarnixFrame::BuildDataSplitter(wxWindow* parent) {
    auto* splitter = new ShareSplitter(parent, IdDataSplitter, 100, 0.28);
    m_views.patients = NewList<SarnixPatientListCtrl>(splitter, IdPatientList);
    splitter->SplitHorizontally(m_views.patients, BuildImageSplitter(splitter));
    return splitter;
}

wxWindow* SarnixFrame::BuildImageSplitter(wxWindow* parent) {
    auto* splitter = new ShareSplitter(parent, IdImageSplitter, 150, 0.42);
    m_views.images = NewList<SarnixImageListCtrl>(splitter, IdImageList);
    m_views.thumbnails =
        new SarnixThumbnails(splitter, IdThumbnails, wxDefaultPosition, FromDIP(wxSize(200, 160)),
                             wxHSCROLL | wxVSCROLL | wxSUNKEN_BORDER);
    splitter->SplitHorizontally(m_views.images, m_views.thumbnails);
    return splitter;
}

void SarnixFrame::OpenRootFromArguments(const wxString& folder) {
    SarnixSourcePanel& page = m_notebook->GetFirstPage();
    if (!page.SetRootDirectory(folder)) page.SetRootDirectory(".");
}

// Selecting many patients sends an event for each.
void SarnixFrame::OnPatientSelection(wxListEvent&) {
    if (!std::exchange(m_imagesOutdated, true)) CallAfter(&SarnixFrame::ShowImagesOfPatients);
}

void SarnixFrame::ShowImagesOfPatients() {
    m_imagesOutdated = false;
    m_views.images->SetPatients(m_views.patients->GetSelectedRows());
    ShowImagesAsThumbnails();
}

void SarnixFrame::ShowImagesAsThumbnails() {
    m_views.thumbnails->Clear();
    for (long item = 0; item < m_views.images->GetItemCount(); ++item)
        m_views.thumbnails->AddInstance(m_views.images->GetItemRow(item));
}

void SarnixFrame::SyncThumbnailOrder(wxListEvent&) {
    std::map<wxString, int> positions;
    for (int item = 0; item < m_views.images->GetItemCount(); ++item)
        positions[GetSourcePath(m_views.images->GetItemRow(item))] = item;
    for (int index = 0; index < m_views.thumbnails->GetItemCount(); ++index) {
        wxThumbnailItem& thumbnail = *m_views.thumbnails->GetItem(index);
        if (const auto found = positions.find(thumbnail.GetFilename()); found != positions.end())
            thumbnail.SetOrder(found->second);
    }
    m_views.thumbnails->SortByOrder();
}

void SarnixFrame::OnImageActivated(wxListEvent&) { OpenInViewer(m_views.images->GetSelectedRows()); }

void SarnixFrame::OnThumbnailActivated(wxCommandEvent&) {
    std::vector<const DataModule::InstanceDataRow*> rows;
    for (const int index : m_views.thumbnails->GetSelection())
        rows.push_back(m_views.thumbnails->GetItemRow(index));
    OpenInViewer(rows);
}

void SarnixFrame::OpenInViewer(const std::vector<const DataModule::InstanceDataRow*>& rows) const {
    std::vector<std::string> paths;
    for (const DataModule::InstanceDataRow* row : rows) {
        if (const wxString path = GetSourcePath(row); !path.empty()) paths.push_back(ToPathBytes(path));
    }
    if (!paths.empty()) Platform::LaunchDetached(m_viewer, paths);
}

}  // namespace Browser
