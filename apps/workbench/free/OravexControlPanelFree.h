#pragma once

// The control pane of the free mode. The user picks algorithms into a run list, orders them, adjusts each in
// its settings panel, and runs the list on the unprocessed image. What went wrong is told in the status line.

#include <memory>
#include <vector>

#include "apps/workbench/ControlPane.h"
#include "apps/workbench/free/AlgorithmChain.h"
#include "apps/workbench/free/ModifierBase.h"
#include "processing/chain/ImageProcessorEx.h"

class OravexControlPanelFreeFilterGallery;
class OravexDicomFilePanelFree;

class OravexControlPanelFree : public ControlPane, private ModifierOwner {
  public:
    OravexControlPanelFree(wxWindow* parent, wxWindowID id, OravexDicomFilePanelFree& page);
    ~OravexControlPanelFree() override;

    void DestroySubPanel() override;
    // Null while it is not built.
    OravexControlPanelFreeFilterGallery* GetGallery() const { return m_gallery; }

  private:
    // An entry of the run list, at the same position.
    struct RunEntry {
        wxString name;
        std::unique_ptr<ChainAlgorithm> algorithm;
        AlgorithmModifierBase* settings;  // a window of the gallery; null without an algorithm
    };

    bool BuildPages(ImageProcessor& processor) override;
    void BindGallery();
    bool RefreshRunList() override;

    // The buttons.
    bool InsertAll() { return FillAlgorithmList(false); }
    bool InsertFactory() { return FillAlgorithmList(true); }
    bool AddSelected();
    bool RemoveSelected();
    bool MoveUp() { return MoveSelected(-1); }
    bool MoveDown() { return MoveSelected(1); }
    bool ClearRunList();
    bool RunChain();

    bool FillAlgorithmList(bool factory);
    bool MoveSelected(int step);
    void DeleteEntry(int position);
    // wxNOT_FOUND selects nothing.
    void SelectEntry(int position);
    void ShowSelectedSettings();
    void UpdateRunListLabels();
    void UpdateButtons();

    // The positions are those of enabled entries.
    bool RunAlgorithms(const std::vector<int>& positions);
    bool ShowUnprocessed(const wxString& status);

    OravexDicomFilePanelFree& m_freePage;
    ImageProcessorFree* m_processor = nullptr;
    OravexControlPanelFreeFilterGallery* m_gallery = nullptr;
    std::vector<AlgorithmDescription> m_available;
    std::vector<RunEntry> m_entries;
    bool m_resultShown = false;
};
