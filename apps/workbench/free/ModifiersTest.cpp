#include <wx/checkbox.h>
#include <wx/choice.h>
#include <wx/slider.h>
#include <wx/textctrl.h>

#include "apps/workbench/free/AlgorithmChain.h"
#include "apps/workbench/free/ModifierCeph.h"
#include "apps/workbench/free/ModifierCrio.h"
#include "apps/workbench/free/ModifierEnhance.h"
#include "apps/workbench/free/ModifierFactory.h"
#include "apps/workbench/free/ModifierFixed.h"
#include "processing/algorithms/InfosCeph.h"
#include "processing/algorithms/InfosIntraOral.h"
#include "processing/algorithms/TestImages.h"
#include "testing/windows/WindowTest.h"

namespace {

using Base = AlgorithmModifierBase;
using Ceph = AlgorithmModifierCephBoneEdges;
using Crio = AlgorithmModifierCRIO;

class ModifiersTest : public Testing::WindowTest, public ModifierOwner {
  protected:
    bool RefreshRunList() override { return ++m_refreshes > 0; }

    // The panel of one algorithm, for another where that is given.
    void Open(int panelId, int algorithmId = AlgorithmId::None) {
        if (m_panel) m_panel->Destroy();
        m_algorithm.emplace(algorithmId ? algorithmId : panelId);
        Reopen(panelId);
    }
    void Reopen(int panelId) {
        m_panel = CreateAlgorithmModifier(panelId, m_algorithm->Get(), this, m_frame);
        ASSERT_FALSE(m_panel->IsShown());
        m_panel->SetSize(m_frame->GetClientSize());
        m_panel->Show();
        m_panel->Layout();
        Show(*m_panel);
    }

    template <class Control = wxWindow>
    Control& Find(int id) {
        return dynamic_cast<Control&>(*m_panel->FindWindow(id));
    }
    std::string Text(int id) { return Find<wxTextCtrl>(id).GetValue().utf8_string(); }
    void Enter(int id, const char* text) { Find<wxTextCtrl>(id).SetValue(text); }
    void Choose(int id, const char* name) {
        auto& choice = Find<wxChoice>(id);
        ASSERT_TRUE(choice.SetStringSelection(name));
        choice.SendSelectionChangedEvent(wxEVT_CHOICE);
    }
    std::vector<int> Enabled(int first, int last) {
        std::vector<int> ids;
        for (int id = first; id <= last; ++id) {
            if (dynamic_cast<wxTextCtrl*>(&Find(id)) && Find(id).IsEnabled()) ids.push_back(id);
        }
        return ids;
    }
    template <class Infos>
    const Infos& Edited() {
        return dynamic_cast<const Infos&>(*m_panel->GetEdited());
    }
    // Not valid after a failure.
    BDImage Run() {
        BDImage result;
        return m_algorithm->Run(m_image, result) ? std::move(result) : BDImage();
    }

    wxFrame* const m_frame = NewFrame({320, 480});
    const TestImage m_image = MakeRadiograph(260, 240, 1, 12, 1);
    std::optional<ChainAlgorithm> m_algorithm;
    Base* m_panel = nullptr;
    int m_refreshes = 0;
};

TEST_F(ModifiersTest, PanelsWithoutSettingsOnlyDisable) {
    Open(AlgorithmId::PANOLINEAR);
    EXPECT_EQ(m_panel->FindWindow(Base::ApplyId), nullptr);
    for (const int id : {10024, 20000, 20088}) {
        EXPECT_EQ(CreateAlgorithmModifier(id, m_algorithm->Get(), this, m_frame), nullptr);
    }
    EXPECT_EQ(CreateAlgorithmModifier(AlgorithmId::GAMMA, nullptr, this, m_frame), nullptr);

    Open(AlgorithmId::GAMMA);
    EXPECT_EQ(Find(AlgorithmModifierBCG::ValueId).GetLabel(), "0");
    EXPECT_FALSE(Find(AlgorithmModifierBCG::SliderId).IsEnabled());
    Click(Find(Base::ApplyId));
    Click(Find(Base::ResetId));
    EXPECT_EQ(m_refreshes, 0);
    Click(Find(Base::DisabledId), {8, 8});
    EXPECT_FALSE(m_panel->IsAlgorithmEnabled());
    EXPECT_GT(m_refreshes, 0);
    EXPECT_FALSE(Find(Base::ApplyId).IsEnabled());

    for (const int id : {AlgorithmId::ENHANCEFILTER, AlgorithmId::ENHANCEFILTEREX, AlgorithmId::CRIOENDO,
                         AlgorithmId::CEPHV2BONE}) {
        Open(id, AlgorithmId::FLIP_H);
        EXPECT_EQ(m_panel->GetEdited(), nullptr);
        Click(Find(Base::ResetId));
    }
}

TEST_F(ModifiersTest, OnlyApplyReachesTheAlgorithm) {
    constexpr int mode = AlgorithmModifierEnhanceFilter::ModeId;
    Open(AlgorithmId::ENHANCEFILTER);
    EXPECT_EQ(Find<wxChoice>(mode).GetCount(), 10u);
    EXPECT_FALSE(Find(Base::ApplyId).IsEnabled());
    const BDImage fine = Run();

    Choose(mode, "HEAVY");
    EXPECT_EQ(Edited<InfosEnhanceFilter>().GetStrength(), 4);
    EXPECT_FALSE(Find(Base::ResetId).IsEnabled());
    EXPECT_TRUE(Run().IsEqual(fine));
    Click(Find(Base::ApplyId));
    EXPECT_FALSE(Find(Base::ApplyId).IsEnabled());
    const BDImage heavy = Run();
    EXPECT_FALSE(heavy.IsEqual(fine));

    Click(Find(Base::ResetId));
    EXPECT_EQ(Find<wxChoice>(mode).GetStringSelection(), "FINE");
    EXPECT_TRUE(Run().IsEqual(heavy));
    Click(Find(Base::ApplyId));
    EXPECT_TRUE(Run().IsEqual(fine));
    EXPECT_FALSE(Find(Base::ResetId).IsEnabled());
}

TEST_F(ModifiersTest, AGainFollowsTheDrag) {
    constexpr int second = AlgorithmModifierTunedEnhanceFilter::FirstSliderId + 2;
    m_algorithm.emplace(AlgorithmId::ENHANCEFILTEREX);
    m_algorithm->Get()->GetMutableInfos()->CopyFrom(InfosTunedEnhanceFilter({1, 0.29f, 1, 1, 1, 1}));
    Reopen(AlgorithmId::ENHANCEFILTEREX);
    auto& slider = Find<wxSlider>(second);
    EXPECT_EQ(slider.GetValue(), 28);
    EXPECT_EQ(Find(second + 1).GetLabel(), "0.29");
    const BDImage before = Run();

    const wxSize size = slider.GetSize();
    MoveMouse(slider, {18, size.y / 2});
    PressMouse();
    MoveMouse(slider);
    MoveMouse(slider, {size.x - 2, size.y / 2});
    EXPECT_TRUE(WaitUntil([&] { return Find(second + 1).GetLabel() == "10.00"; }));
    EXPECT_EQ(Edited<InfosTunedEnhanceFilter>().GetSubbands(), (SubbandGains{1, 10, 1, 1, 1, 1}));
    EXPECT_FALSE(m_panel->IsThumbReleased());
    ReleaseMouse();
    EXPECT_TRUE(m_panel->IsThumbReleased());

    Click(Find(Base::ApplyId));
    EXPECT_FALSE(Run().IsEqual(before));
    Click(Find(Base::ResetId));
    EXPECT_EQ(slider.GetValue(), 28);
}

TEST_F(ModifiersTest, CephNumbersFollowTheProgramOrTheKeys) {
    Open(AlgorithmId::CEPHV2BONE);
    EXPECT_FALSE(m_panel->IsEditedModified());
    EXPECT_EQ(Text(Ceph::S100Id), "70");
    Choose(Ceph::ProgramId, "SIDE");
    EXPECT_EQ(Text(Ceph::S100Id), "85");
    EXPECT_TRUE(Enabled(Ceph::HistoBorderId, Ceph::Clip128Id).empty());
    Choose(Ceph::ProgramId, "CUSTOM");
    EXPECT_EQ(Enabled(Ceph::HistoBorderId, Ceph::Clip128Id).size(), 11u);

    const auto& edited = Edited<InfosCEPHV2>();
    for (const auto& [id, text] : {std::pair{Ceph::S100Id, "-5"},
                                   {Ceph::LevelId, "-1"},
                                   {Ceph::K100Id, "70000"},
                                   {Ceph::K100Id, "12a"},
                                   {Ceph::SubmentoId, "65536"},
                                   {Ceph::StrengthId, "7"}}) {
        Enter(id, text);
    }
    Choose(Ceph::ProgramId, "CUSTOM");
    EXPECT_EQ(edited.GetTuning().s100, -5);
    EXPECT_EQ(edited.GetTuning().level, 65535);
    EXPECT_EQ(edited.GetTuning().k100, 4464);
    EXPECT_TRUE(edited.GetTuning().submentoVertex);
    EXPECT_EQ(edited.GetFilterStrength(), 3);

    // A CR job has one program, but its fields follow the list there and back.
    Open(AlgorithmId::CRCEPHEDGES);
    Choose(Ceph::ProgramId, "CUSTOM");
    Enter(Ceph::LevelId, "2");
    EXPECT_EQ(Edited<InfosCRCEPH>().GetProgram(), CrFamily::CRFAMILY);
    Choose(Ceph::ProgramId, "CRFAMILY");
    EXPECT_TRUE(Enabled(Ceph::HistoBorderId, Ceph::Clip128Id).empty());
    EXPECT_FALSE(m_panel->IsEditedModified());
}

TEST_F(ModifiersTest, TypedCephNumbersActOrAreRefusedByTheRun) {
    Open(AlgorithmId::CEPHV2EDGES);
    const auto runWith = [this](std::initializer_list<std::pair<int, const char*>> typed) {
        Choose(Ceph::ProgramId, "SIDE");
        Choose(Ceph::ProgramId, "CUSTOM");
        for (const auto& [id, text] : typed) Enter(id, text);
        Click(Find(Base::ApplyId));
        return Run();
    };
    const BDImage custom = runWith({});
    for (const auto& typed : {std::pair{Ceph::LevelId, "2"}, {Ceph::K100Id, "20"}, {Ceph::Clip128Id, "20"}}) {
        const BDImage result = runWith({typed});
        EXPECT_TRUE(result.IsValid() && !result.IsEqual(custom)) << typed.first;
    }
    EXPECT_FALSE(runWith({{Ceph::LevelId, "65535"}, {Ceph::SampleFrequencyId, "1"}}).IsValid());
    EXPECT_FALSE(runWith({{Ceph::SampleFrequencyId, "0"}}).IsValid());
    EXPECT_FALSE(runWith({{Ceph::HistoBorderId, "65535"}}).IsValid());
}

TEST_F(ModifiersTest, CrioShowsTheComputedEndsAndTakesTypedOnes) {
    using Ids = std::vector<int>;
    Open(AlgorithmId::CRIOENDO);
    EXPECT_EQ(Enabled(Crio::DeviationId, Crio::HighOutputId),
              (Ids{Crio::MarginId, Crio::LowThresholdId, Crio::HighThresholdId, Crio::GammaId,
                   Crio::HighOutputId}));
    EXPECT_EQ(Text(Crio::GammaId), "230");
    Enter(Crio::GammaId, "235");
    Enter(Crio::MarginId, "4294967297");
    EXPECT_EQ(Edited<InfosCRIO>().GetCrioValues().power, 2.35f);
    EXPECT_EQ(Edited<InfosCRIO>().GetCrioValues().margin, 200);
    Enter(Crio::MarginId, "2147483647");
    Click(Find(Base::ApplyId));
    EXPECT_TRUE(Run().IsValid());

    Open(AlgorithmId::CRIOPERIO);
    const BDImage computed = Run();
    m_panel->RefreshFromAlgorithm();
    const std::string maximum = Text(Crio::MaximumId);
    EXPECT_NE(maximum, "0");
    EXPECT_TRUE(Find(Base::ApplyId).IsEnabled());

    Click(Find(Crio::OverrideMinimumId), {8, 8});
    EXPECT_EQ(Enabled(Crio::DeviationId, Crio::HighOutputId), (Ids{Crio::DeviationId, Crio::MinimumId}));
    Click(Find(Crio::MinimumId));
    PressKey('A', wxMOD_CONTROL);
    TypeText("1500");
    Click(Find(Base::ApplyId));
    EXPECT_FALSE(Run().IsEqual(computed));
    m_panel->RefreshFromAlgorithm();
    EXPECT_EQ(Text(Crio::MinimumId), "1500");
    EXPECT_EQ(Text(Crio::MaximumId), maximum);

    Click(Find(Base::ResetId));
    EXPECT_FALSE(Find<wxCheckBox>(Crio::OverrideMinimumId).GetValue());
    Click(Find(Base::ApplyId));
    EXPECT_TRUE(Run().IsEqual(computed));
}

}  // namespace
