#include "apps/workbench/free/OravexControlPanelFree.h"

#include <wx/choice.h>
#include <wx/dialog.h>
#include <wx/textctrl.h>

#include "apps/workbench/OravexDicomFilePanel.h"
#include "apps/workbench/WorkbenchTesting.h"
#include "apps/workbench/free/FilterGallery.h"
#include "apps/workbench/free/ModifierCeph.h"
#include "apps/workbench/free/OravexDicomFilePanelFree.h"
#include "processing/algorithms/TestImages.h"

namespace {

using namespace Testing;
using Gallery = OravexControlPanelFreeFilterGallery;

class FreeModeTest : public WorkbenchTest {
  protected:
    void OpenFree(const std::string& path) {
        Frame().ProcessCommand(OravexFrame::FreeModeId);
        m_page = &Open<OravexDicomFilePanelFree>(path);
        m_gallery = m_page->GetControlPanel().GetGallery();
    }

    void Press(Gallery::Id id) { Click(m_gallery->GetButton(id)); }
    void Add(std::initializer_list<const char*> names) {
        for (const char* name : names) {
            ASSERT_TRUE(m_gallery->GetAvailableList().SetStringSelection(name)) << name;
            Press(Gallery::AddId);
        }
    }
    // A list takes Enter for a double click.
    static void ActivateFirst(wxListBox& list) {
        Click(list, {30, 8});
        PressKey(WXK_RETURN);
    }
    void Select(int position) {
        m_gallery->GetRunList().SetSelection(position);
        m_gallery->GetRunList().SendSelectionChangedEvent(wxEVT_LISTBOX);
        Settle();
    }
    // The labels, with a star before the selected one.
    std::string RunList() const {
        const wxListBox& list = m_gallery->GetRunList();
        wxString text;
        for (unsigned i = 0; i < list.GetCount(); ++i) {
            text << (i ? ", " : "") << (list.IsSelected(i) ? "*" : "") << list.GetString(i);
        }
        return text.utf8_string();
    }
    std::string Run() {
        Press(Gallery::RunId);
        return m_gallery->FindWindow(Gallery::StatusId)->GetLabel().utf8_string();
    }
    // A control of the one settings panel that is shown.
    template <class Control = wxWindow>
    Control& Setting(int id) const {
        std::vector<wxWindow*> shown;
        for (wxWindow* panel : m_gallery->GetSettingsParent().GetChildren()) {
            if (panel->IsShown()) shown.push_back(panel);
        }
        EXPECT_EQ(shown.size(), 1u);
        return dynamic_cast<Control&>(*shown.at(0)->FindWindow(id));
    }
    void ToggleDisabled() { Click(Setting(AlgorithmModifierBase::DisabledId), {8, 8}); }
    bool ShowsOriginal() const { return Shown(*m_page).IsEqual(m_page->GetImage()); }

    OravexDicomFilePanelFree* m_page = nullptr;
    Gallery* m_gallery = nullptr;
};

TEST_F(FreeModeTest, EditsTheRunList) {
    OpenFree(MakeFile("a.dcm", kSensor7));
    EXPECT_TRUE(ShowsOriginal());
    Press(Gallery::AddId);
    EXPECT_EQ(RunList(), "");
    EXPECT_FALSE(m_gallery->GetButton(Gallery::RunId).IsEnabled());

    ActivateFirst(m_gallery->GetAvailableList());
    EXPECT_TRUE(m_gallery->GetButton(Gallery::RunId).IsEnabled());
    Add({"flip_h", "gamma"});
    Press(Gallery::DownId);
    Select(0);
    Press(Gallery::UpId);
    Add({"negative"});
    EXPECT_EQ(RunList(), "enhancefilter, *negative, flip_h, gamma");

    ToggleDisabled();
    Press(Gallery::DownId);
    EXPECT_EQ(RunList(), "enhancefilter, flip_h, *negative (d), gamma");
    ToggleDisabled();
    EXPECT_EQ(RunList(), "enhancefilter, flip_h, *negative, gamma");
    Press(Gallery::RemoveId);
    EXPECT_EQ(RunList(), "enhancefilter, flip_h, *gamma");
    Press(Gallery::RemoveId);
    ActivateFirst(m_gallery->GetRunList());
    EXPECT_EQ(RunList(), "*flip_h");

    Press(Gallery::FactoryId);
    Add({"qvt7endo"});
    EXPECT_EQ(m_gallery->GetAvailableList().FindString("qvt6endo"), wxNOT_FOUND);
    Press(Gallery::AllId);
    EXPECT_EQ(m_gallery->GetAvailableList().GetCount(), 103u);
    EXPECT_EQ(RunList(), "flip_h, *qvt7endo");
    Press(Gallery::ClearId);
    EXPECT_EQ(RunList(), "");
    EXPECT_TRUE(m_gallery->GetSettingsParent().GetChildren().empty());
    EXPECT_FALSE(m_gallery->GetButton(Gallery::RunId).IsEnabled());
}

TEST_F(FreeModeTest, TellsHowARunEnded) {
    OpenFree(MakeFile("a.dcm", kSensor7));
    Add({"gamma"});
    ToggleDisabled();
    EXPECT_EQ(Run(), "");
    Add({"flip_v"});
    EXPECT_EQ(Run(), "=> Successfully done.");
    EXPECT_TRUE(m_page->GetCanvas().GetOrientation().mirrored);
    const BDImage mirrored = Shown(*m_page);
    EXPECT_FALSE(ShowsOriginal());

    Add({"cephv1bone", "negative"});
    EXPECT_EQ(Run(), "=> Algo <cephv1bone> failed!");
    EXPECT_EQ(RunList(), "gamma (d), flip_v, *cephv1bone, negative");
    EXPECT_TRUE(Shown(*m_page).IsEqual(mirrored));

    Press(Gallery::RemoveId);
    Press(Gallery::RemoveId);
    ToggleDisabled();
    EXPECT_EQ(Run(), "=> No enabled algorithm(s), back to original!");
    EXPECT_TRUE(ShowsOriginal());
    EXPECT_FALSE(m_page->GetCanvas().GetOrientation().mirrored);

    ToggleDisabled();
    EXPECT_EQ(Run(), "=> Successfully done.");
    Press(Gallery::ClearId);
    EXPECT_EQ(Run(), "=> Original image restored.");
    EXPECT_TRUE(ShowsOriginal());
}

TEST_F(FreeModeTest, AChainMayColourAndTurnThePicture) {
    const std::string file = m_folder.File("grey.tif");
    const TestImage grey = MakeRadiograph(300, 200, 1, 8, 1);
    ASSERT_TRUE(grey.Save(file) && grey.Save(m_folder.File("grey.pgm")));
    OpenFree(file);
    Add({"gamma", "color1"});
    EXPECT_EQ(Run(), "=> Successfully done.");
    const BDImage upright = Shown(*m_page);
    Add({"rotate_90r"});
    EXPECT_EQ(Run(), "=> Successfully done.");
    const BDImage turned = Shown(*m_page);
    ASSERT_TRUE(turned.HasSameFormat({200, 300, 3, 8}));

    // Each grey value has one colour, so the colours must lie as the grey values that another program turned.
    RunTool("pamflip -cw grey.pgm > turned.pgm");
    BDImage witness;
    ASSERT_TRUE(witness.Load(m_folder.File("turned.pgm")));
    int colours[256][3] = {};
    for (int i = 0; i < 300 * 200 * 3; ++i) {
        const int x = i % 300, y = i / 300 % 200, plane = i / (300 * 200);
        colours[GetSample(grey, x, y)][plane] = GetSample(upright, x, y, plane);
    }
    EXPECT_TRUE(turned.IsEqual(TestImage(
        200, 300, 3, 8, [&](int x, int y, int plane) { return colours[GetSample(witness, x, y)][plane]; })));
}

TEST_F(FreeModeTest, BearsRoughUse) {
    using Ceph = AlgorithmModifierCephBoneEdges;
    const std::string file = MakeFile("a.dcm", kCephalometric);
    Open<OravexDicomFilePanel>(file);
    OpenFree(file);
    Click(m_page->GetCanvas(), wxDefaultPosition, wxMOUSE_BTN_RIGHT);
    Add({"rotate_90l", "cephv2bone"});
    auto& program = Setting<wxChoice>(Ceph::ProgramId);
    program.SetStringSelection("CUSTOM");
    program.SendSelectionChangedEvent(wxEVT_CHOICE);
    Setting<wxTextCtrl>(Ceph::LevelId).SetValue("65535");
    Setting<wxTextCtrl>(Ceph::SampleFrequencyId).SetValue("1");
    Click(Setting(Ceph::ApplyId));
    EXPECT_EQ(Run(), "=> Algo <cephv2bone> failed!");
    MoveMouse(m_page->GetCanvas());

    const auto leaveWithEscape = [](wxDialog&) { PressKey(WXK_ESCAPE); };
    UseDialog(leaveWithEscape);
    m_page->GetControlPanel().ToggleFullScreen();
    Notebook().DeletePage(1);
    OpenFree(file);
    UseDialog(leaveWithEscape);
    m_page->GetControlPanel().ToggleFullScreen();
    Show(Frame());
    for (const char* name : {"crioendo", "enhancefilterex", "cephv3edges"}) {
        Add({name});
        EXPECT_EQ(RunList(), std::string("*") + name);
        Press(Gallery::RemoveId);
    }
    Add({"crioperio"});
}

}  // namespace
