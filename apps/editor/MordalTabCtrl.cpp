#include "apps/editor/MordalTabCtrl.h"

#include <wx/intl.h>
#include <wx/sizer.h>

#include <algorithm>

#include "apps/editor/Panels.h"
#include "apps/editor/Pictures.h"
#include "gui/controls/WxText.h"

namespace Editor {
namespace {

constexpr int tabPictureWidth = 16;
constexpr int tabRowMargins = 20;
constexpr int scrollBarWidth = 20;

int GetTabImage(Picture picture) { return static_cast<int>(picture) - static_cast<int>(Picture::PatientTab); }

}  // namespace

MordalTabCtrl::MordalTabCtrl(wxWindow* parent, wxWindowID id)
    : wxNotebook(parent, id, wxDefaultPosition, parent->FromDIP(wxSize(200, 160))) {
    Images images;
    for (int i = static_cast<int>(Picture::PatientTab); i <= static_cast<int>(Picture::AdvancedTab); ++i)
        images.push_back(GetPicture(static_cast<Picture>(i)));
    SetImages(images);
    // With the margins of the theme, half of the tabs would be out of sight.
    GTKApplyCssStyle("notebook > header > tabs > tab { margin: 0; padding: 0 0 0 3px; font-size: 90%; }");
}

template <typename Panel>
Panel* MordalTabCtrl::AddPanel(const wxString& label, Picture picture) {
    auto* const panel = new Panel(this);
    AddPage(panel, label, m_panels.empty(), GetTabImage(picture));
    m_panels.push_back(panel);
    return panel;
}

bool MordalTabCtrl::Load(const wxString& path) {
    m_panels.clear();
    m_advanced = nullptr;
    DeleteAllPages();
    if (!m_session.Load(ToPathBytes(path))) return false;

    AddPanel<MordalPatientPanel>(_(" Patient "), Picture::PatientTab);
    AddPanel<MordalStudyPanel>(_(" Study "), Picture::StudyTab);
    AddPanel<MordalSeriesPanel>(_(" Series "), Picture::SeriesTab);
    AddPanel<MordalEquipmentPanel>(_(" Equipment "), Picture::EquipmentTab);
    AddPanel<MordalInstancePanel>(_(" Instance "), Picture::InstanceTab);
    m_advanced = AddPanel<MordalAdvancedPanel>(_(" Advanced "), Picture::AdvancedTab);
    return std::ranges::all_of(m_panels,
                               [this](MordalPanel* panel) { return panel->Load(*m_session.GetInstance()); });
}

bool MordalTabCtrl::Save(const wxString& newPath) {
    const auto store = [this](DataModule::InstanceDataRow& changes) {
        return std::ranges::all_of(m_panels, [&](const MordalPanel* panel) { return panel->Store(changes); });
    };
    return m_advanced && m_session.Save(ToPathBytes(newPath), store, m_advanced->GetExclusions());
}

int MordalTabCtrl::GetLeastWidth() const {
    int width = FromDIP(tabRowMargins);
    for (size_t tab = 0; tab < GetPageCount(); ++tab)
        width += GetTextExtent(GetPageText(tab)).x + FromDIP(tabPictureWidth);
    for (const MordalPanel* const panel : m_panels)
        width = std::max(width, panel->GetSizer()->GetMinSize().x + FromDIP(scrollBarWidth));
    return width;
}

}  // namespace Editor
