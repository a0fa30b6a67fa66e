#include "apps/workbench/free/FilterGallery.h"

#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/translation.h>

#include <algorithm>

#include "apps/workbench/free/GalleryControls.h"

namespace {

using Gallery = OravexControlPanelFreeFilterGallery;

const wxSize kListSize(125, 200);
const wxSize kSettingsAreaSize(241, 270);
constexpr int kLeastSettingsHeight = 120;
constexpr int kScrollStep = 10;

struct Button {
    Gallery::Id id;
    int width;
    const char* label;
    const char* tooltip;
};

// clang-format off
constexpr Button kButtons[] = {
    {Gallery::AddId, 30, wxTRANSLATE(">>"), wxTRANSLATE("Move the selected available algorithm into the list of algorithms to run")},
    {Gallery::RemoveId, 30, wxTRANSLATE("<<"), wxTRANSLATE("Remove the selected algorithm to run from the list")},
    {Gallery::UpId, 30, wxTRANSLATE("Up"), wxTRANSLATE("Move the selected algorithm to run up in the list")},
    {Gallery::DownId, 30, wxTRANSLATE("Down"), wxTRANSLATE("Move the selected algorithm to run down in the list")},
    {Gallery::AllId, 42, wxTRANSLATE("All"), wxTRANSLATE("Insert all available algorithms")},
    {Gallery::FactoryId, 42, wxTRANSLATE("Factory"), wxTRANSLATE("Insert the algorithms corresponding to the factory default settings for this image type")},
    {Gallery::ClearId, 42, wxTRANSLATE("Clear"), wxTRANSLATE("Clear the list of algorithms to run")},
    {Gallery::RunId, 42, wxTRANSLATE("Run"), wxTRANSLATE("Run the list of algorithms in its corresponding order")},
};
// clang-format on

wxListBox* CreateList(wxWindow* parent, wxWindowID id) {
    return InPaneFont(
        new wxListBox(parent, id, wxDefaultPosition, parent->FromDIP(kListSize), 0, nullptr, wxLB_SINGLE));
}

// The toolkit does not follow the Tab key into a group box.
void ScrollIntoView(wxScrolledWindow& area, const wxWindow& control) {
    const int step = area.FromDIP(kScrollStep);
    const int top = area.ScreenToClient(control.GetScreenPosition()).y;
    const int below = top + control.GetSize().y - area.GetClientSize().y;
    const int steps = top < 0 ? top / step - 1 : below > 0 ? below / step + 1 : 0;
    if (steps != 0) area.Scroll(wxDefaultCoord, std::max(0, area.GetViewStart().y + steps));
}

}  // namespace

OravexControlPanelFreeFilterGallery::OravexControlPanelFreeFilterGallery(wxWindow* parent) : wxPanel(parent) {
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(BuildLists(), wxSizerFlags().Expand());
    column->Add(BuildStatusLine(), wxSizerFlags().Expand().Border(wxTOP, FromDIP(5)));
    column->Add(BuildSettingsArea(), wxSizerFlags().Expand().Border(wxTOP, FromDIP(5)));
    SetSizer(column);
}

wxSizer* OravexControlPanelFreeFilterGallery::BuildLists() {
    auto* grid = new wxFlexGridSizer(3, FromDIP(wxSize(3, 3)));
    grid->AddGrowableCol(0);
    grid->AddGrowableCol(2);
    const wxSizerFlags filled = wxSizerFlags().Expand();
    const wxSizerFlags centred = wxSizerFlags().Center();

    grid->Add(m_availableList = CreateList(this, AvailableListId), filled);
    grid->Add(BuildButtons(wxVERTICAL, AddId, DownId), centred);
    grid->Add(m_runList = CreateList(this, RunListId), filled);

    grid->Add(CreateCaption(this, _("<Available algorithms>")), centred);
    grid->AddSpacer(0);
    grid->Add(CreateCaption(this, _("<Algorithms to run>")), centred);

    grid->Add(BuildButtons(wxHORIZONTAL, AllId, FactoryId), filled);
    grid->AddSpacer(0);
    grid->Add(BuildButtons(wxHORIZONTAL, ClearId, RunId), filled);
    return grid;
}

// All of one size.
wxSizer* OravexControlPanelFreeFilterGallery::BuildButtons(wxOrientation orientation, Id first, Id last) {
    auto* grid = new wxGridSizer(orientation == wxVERTICAL ? 1 : last - first + 1, FromDIP(wxSize(3, 5)));
    for (const Button& entry : kButtons) {
        if (entry.id < first || entry.id > last) continue;
        wxButton* const button =
            CreateSmallButton(this, entry.id, wxGetTranslation(entry.label), entry.width);
        button->SetToolTip(wxGetTranslation(entry.tooltip));
        grid->Add(button, wxSizerFlags().Expand());
        m_buttons[entry.id] = button;
    }
    return grid;
}

wxSizer* OravexControlPanelFreeFilterGallery::BuildStatusLine() {
    wxStaticBoxSizer* const group = CreatePaneGroup(this, _("Processing"));
    // A text has no border of its own.
    auto* field =
        new wxPanel(group->GetStaticBox(), wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_THEME);
    field->SetBackgroundColour(*wxLIGHT_GREY);
    m_status = CreateQuickActionText(field, _("=> Ready..."), GetPaneFont(), StatusId);
    SetStatus(_("=> Ready..."));
    field->SetSizer(new wxBoxSizer(wxVERTICAL));
    field->GetSizer()->Add(m_status, wxSizerFlags().Expand().Border(wxALL, FromDIP(2)));
    group->Add(field, wxSizerFlags().Expand().Border(wxALL, FromDIP(3)));
    return group;
}

wxSizer* OravexControlPanelFreeFilterGallery::BuildSettingsArea() {
    wxStaticBoxSizer* const group = CreatePaneGroup(this, _("Selected algorithm settings"));
    m_settingsArea =
        new wxScrolledWindow(group->GetStaticBox(), SettingsAreaId, wxDefaultPosition,
                             FromDIP(kSettingsAreaSize), wxHSCROLL | wxVSCROLL | wxTAB_TRAVERSAL);
    // That of the panels in it.
    m_settingsArea->SetOwnBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_MENU));
    m_settingsArea->SetScrollRate(FromDIP(kScrollStep), FromDIP(kScrollStep));
    m_settingsParent = new wxPanel(m_settingsArea);
    m_settingsParent->SetSizer(new wxBoxSizer(wxVERTICAL));
    m_settingsArea->SetSizer(new wxBoxSizer(wxVERTICAL));
    m_settingsArea->GetSizer()->Add(m_settingsParent, wxSizerFlags().Expand());
    m_settingsArea->Bind(wxEVT_CHILD_FOCUS, [this](wxChildFocusEvent& event) {
        if (const wxWindow* control = FindFocus()) ScrollIntoView(*m_settingsArea, *control);
        event.Skip();
    });
    group->Add(m_settingsArea, wxSizerFlags(1).Expand().Border(wxALL, FromDIP(3)));
    return group;
}

void OravexControlPanelFreeFilterGallery::SetStatus(const wxString& text, bool failure) {
    m_status->SetForegroundColour(failure ? *wxRED : *wxBLACK);
    m_status->SetLabelText(text);
    m_status->Update();
}

void OravexControlPanelFreeFilterGallery::ShowSettings(wxWindow* panel) {
    wxSizer* const sizer = m_settingsParent->GetSizer();
    sizer->ShowItems(false);
    sizer->Clear();
    m_settingsArea->Scroll(0, 0);
    if (panel) sizer->Add(panel, wxSizerFlags().Expand())->Show(true);
    // FitInside would keep the width that the area had without its scroll bar.
    m_settingsArea->SetVirtualSize(sizer->GetMinSize());
    m_settingsArea->Layout();
    m_settingsParent->Layout();
}

void OravexControlPanelFreeFilterGallery::FitToHeight(int height) {
    const int rest = GetSizer()->GetMinSize().y - m_settingsArea->GetMinHeight();
    m_settingsArea->SetMinSize(
        {m_settingsArea->GetMinWidth(), std::max(FromDIP(kLeastSettingsHeight), height - rest)});
    InvalidateBestSize();
}
