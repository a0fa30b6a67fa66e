#include "apps/workbench/free/OravexControlPanelFree.h"

#include <wx/sizer.h>
#include <wx/translation.h>
#include <wx/utils.h>

#include <algorithm>

#include "apps/workbench/free/FilterGallery.h"
#include "apps/workbench/free/ModifierFactory.h"
#include "apps/workbench/free/OravexDicomFilePanelFree.h"
#include "datamodel/values/TextUtils.h"
#include "gui/controls/WxText.h"

namespace {
using Gallery = OravexControlPanelFreeFilterGallery;
}

OravexControlPanelFree::OravexControlPanelFree(wxWindow* parent, wxWindowID id,
                                               OravexDicomFilePanelFree& page)
    : ControlPane(parent, id, page), m_freePage(page) {}

// The settings panels point into the entries.
OravexControlPanelFree::~OravexControlPanelFree() { DestroyChildren(); }

void OravexControlPanelFree::DestroySubPanel() {
    m_gallery = nullptr;
    ControlPane::DestroySubPanel();
    m_entries.clear();
    m_available.clear();
    m_processor = nullptr;
    m_resultShown = false;
}

bool OravexControlPanelFree::BuildPages(ImageProcessor& processor) {
    m_processor = dynamic_cast<ImageProcessorFree*>(&processor);
    if (!m_processor) return false;
    m_gallery = AddPage<Gallery>(_("Filter gallery"), false);
    BindGallery();
    InsertAll();
    UpdateButtons();
    return true;
}

void OravexControlPanelFree::BindGallery() {
    using Self = OravexControlPanelFree;
    const auto command = [this](bool (Self::*operation)()) {
        return [this, operation](wxCommandEvent&) {
            const wxBusyCursor busy;
            (this->*operation)();
            UpdateButtons();
        };
    };
    constexpr std::pair<Gallery::Id, bool (Self::*)()> buttons[] = {
        {Gallery::AddId, &Self::AddSelected},    {Gallery::RemoveId, &Self::RemoveSelected},
        {Gallery::UpId, &Self::MoveUp},          {Gallery::DownId, &Self::MoveDown},
        {Gallery::AllId, &Self::InsertAll},      {Gallery::FactoryId, &Self::InsertFactory},
        {Gallery::ClearId, &Self::ClearRunList}, {Gallery::RunId, &Self::RunChain}};
    for (const auto& [id, operation] : buttons)
        m_gallery->GetButton(id).Bind(wxEVT_BUTTON, command(operation));
    m_gallery->GetAvailableList().Bind(wxEVT_LISTBOX_DCLICK, command(&Self::AddSelected));
    m_gallery->GetRunList().Bind(wxEVT_LISTBOX_DCLICK, command(&Self::RemoveSelected));
    m_gallery->GetRunList().Bind(wxEVT_LISTBOX, [this](wxCommandEvent&) { ShowSelectedSettings(); });

    // The page fills the pane, so that one scroll bar does not lie within another.
    GetFoldPanelBar()->Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        event.Skip();
        if (!m_gallery || !m_gallery->IsShown()) return;
        const int around = m_gallery->GetParent()->GetSizer()->GetMinSize().y - m_gallery->GetBestSize().y;
        m_gallery->FitToHeight(event.GetSize().y - around);
    });
}

bool OravexControlPanelFree::FillAlgorithmList(bool factory) {
    std::vector<AlgorithmDescription> algorithms;
    if (!(factory ? m_processor->ListStepAlgorithmDescriptions(algorithms)
                  : m_processor->ListAlgorithmDescriptions(algorithms))) {
        return false;
    }
    m_available = std::move(algorithms);
    wxArrayString names;
    for (const AlgorithmDescription& algorithm : m_available) {
        names.Add(ToWxString(BrelmontDental::DataModule::ToLower(algorithm.name)));
    }
    m_gallery->GetAvailableList().Set(names);
    return true;
}

bool OravexControlPanelFree::AddSelected() {
    const int chosen = m_gallery->GetAvailableList().GetSelection();
    if (chosen == wxNOT_FOUND) return false;
    const wxString name = m_gallery->GetAvailableList().GetString(chosen);
    auto algorithm = std::make_unique<ChainAlgorithm>(m_available[chosen].algorithmId);
    AlgorithmModifierBase* const settings =
        CreateAlgorithmModifier(algorithm->GetId(), algorithm->Get(), this, &m_gallery->GetSettingsParent());

    wxListBox& list = m_gallery->GetRunList();
    const int position = list.GetSelection() == wxNOT_FOUND ? list.GetCount() : list.GetSelection() + 1;
    m_entries.insert(m_entries.begin() + position, {name, std::move(algorithm), settings});
    list.Insert(name, position);
    SelectEntry(position);
    return true;
}

bool OravexControlPanelFree::RemoveSelected() {
    const int position = m_gallery->GetRunList().GetSelection();
    if (position == wxNOT_FOUND) return false;
    DeleteEntry(position);
    SelectEntry(std::min(position, static_cast<int>(m_entries.size()) - 1));
    return true;
}

bool OravexControlPanelFree::MoveSelected(int step) {
    const int from = m_gallery->GetRunList().GetSelection();
    const int to = from + step;
    if (from == wxNOT_FOUND || to < 0 || to >= std::ssize(m_entries)) return false;
    std::swap(m_entries[from], m_entries[to]);
    UpdateRunListLabels();
    SelectEntry(to);
    return true;
}

bool OravexControlPanelFree::ClearRunList() {
    m_gallery->SetStatus({});
    while (!m_entries.empty()) DeleteEntry(static_cast<int>(m_entries.size()) - 1);
    ShowSelectedSettings();
    return true;
}

void OravexControlPanelFree::DeleteEntry(int position) {
    const RunEntry entry = std::move(m_entries[position]);
    m_entries.erase(m_entries.begin() + position);
    m_gallery->GetRunList().Delete(position);
    if (entry.settings) entry.settings->Destroy();
}

void OravexControlPanelFree::SelectEntry(int position) {
    m_gallery->GetRunList().SetSelection(position);
    ShowSelectedSettings();
}

void OravexControlPanelFree::ShowSelectedSettings() {
    const int position = m_gallery->GetRunList().GetSelection();
    m_gallery->ShowSettings(position == wxNOT_FOUND ? nullptr : m_entries[position].settings);
}

bool OravexControlPanelFree::RefreshRunList() {
    if (!m_gallery) return false;
    UpdateRunListLabels();
    UpdateButtons();
    return true;
}

void OravexControlPanelFree::UpdateRunListLabels() {
    wxListBox& list = m_gallery->GetRunList();
    for (unsigned position = 0; position < m_entries.size(); ++position) {
        const RunEntry& entry = m_entries[position];
        const bool disabled = entry.settings && !entry.settings->IsAlgorithmEnabled();
        const wxString label = disabled ? entry.name + " (d)" : entry.name;
        if (list.GetString(position) != label) list.SetString(position, label);
    }
}

void OravexControlPanelFree::UpdateButtons() {
    m_gallery->GetButton(Gallery::ClearId).Enable(!m_entries.empty());
    // Running an empty list is the way back to the unprocessed image.
    m_gallery->GetButton(Gallery::RunId).Enable(!m_entries.empty() || m_resultShown);
}

bool OravexControlPanelFree::RunChain() {
    m_gallery->SetStatus("=> Running...");
    if (m_entries.empty()) return ShowUnprocessed("=> Original image restored.");
    std::vector<int> enabled;
    for (int position = 0; position < std::ssize(m_entries); ++position) {
        if (!m_entries[position].settings) {
            m_gallery->SetStatus("=> Unable to obtain algorithm informations!", true);
            return false;
        }
        if (m_entries[position].settings->IsAlgorithmEnabled()) enabled.push_back(position);
    }
    if (enabled.empty()) return ShowUnprocessed("=> No enabled algorithm(s), back to original!");
    if (!RunAlgorithms(enabled)) return false;

    m_resultShown = true;
    for (const RunEntry& entry : m_entries) entry.settings->RefreshFromAlgorithm();
    m_gallery->SetStatus("=> Successfully done.");
    return true;
}

bool OravexControlPanelFree::RunAlgorithms(const std::vector<int>& positions) {
    AlgorithmChainerBaseEx chain;
    for (const int position : positions) chain.Add(m_entries[position].algorithm.get());
    // Another page may have left the custom settings of its image there.
    m_processor->FillGallery();
    BDImage result;
    const auto outcome = chain.Run(m_freePage.GetImage(), result);
    if (outcome.succeeded && m_freePage.ShowProcessedImage(result, chain.GetOrientation())) return true;

    // A result that cannot be shown is put down to the last algorithm.
    const int failed = outcome.failedIndex < 0 ? positions.back() : positions[outcome.failedIndex];
    SelectEntry(failed);
    m_gallery->SetStatus(wxString::Format("=> Algo <%s> failed!", m_entries[failed].name), true);
    return false;
}

bool OravexControlPanelFree::ShowUnprocessed(const wxString& status) {
    const bool wasShown = std::exchange(m_resultShown, false);
    m_gallery->SetStatus(wasShown ? status : wxString());
    return !wasShown || m_freePage.RestoreUnprocessedImage();
}
