#pragma once

// The controls of one processing step: a button, a slider or a check box for each algorithm that has one, and
// for the LUT step its thresholds. Buttons and check boxes have their algorithm's identifier, which other
// windows of the program have too: ask this page for them.

#include <wx/panel.h>

#include <map>

#include "gui/controls/SkinButtons.h"

class AlgoInfo;
class OravexControlPanel;
class StepInfo;
class ThresholdBar;
class wxSlider;
class wxStaticText;

class StepPage : public wxPanel {
  public:
    StepPage(wxWindow* parent, OravexControlPanel& pane, const StepInfo& step);

    int GetStepId() const { return m_stepId; }
    // Null for what the page does not have.
    wxWindow* GetAlgorithmControl(int algorithmId) const;
    ThresholdBar* GetThresholdBar() const { return m_thresholds; }
    wxWindow* GetColorResetButton() const { return m_colorReset; }

    // Sets buttons and check boxes to what the processor has enabled. Beside an unprocessed picture none is
    // pressed and the sliders are disabled.
    void UpdateSwitches();

  private:
    struct ColorRow {
        wxSlider* slider;
        wxStaticText* text;
    };

    bool CreateAlgorithmControl(wxSizer& sizer, const AlgoInfo& entry);
    wxWindow* CreateAlgorithmButton(int algorithmId);
    bool AddColorRow(wxSizer& sizer, const AlgoInfo& entry);
    void AddColorResetButton(wxSizer& sizer);
    void BuildColorCheckBoxes(wxSizer& sizer);

    void OnColorSlider(int algorithmId);
    void ResetColorSliders();

    OravexControlPanel& m_pane;
    const int m_stepId;
    Controls::wxSkinButtonRadioGroup m_radioGroup;
    std::map<int, wxWindow*> m_controls;  // by algorithm
    std::map<int, ColorRow> m_colorRows;
    ThresholdBar* m_thresholds = nullptr;
    wxWindow* m_colorReset = nullptr;
};
