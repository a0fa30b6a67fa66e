#include "processing/chain/ImageProcessor.h"

#include <functional>
#include <map>

#include "processing/chain/ChainTesting.h"

namespace {

struct CountingNotifier : NotifierCallback {
    explicit CountingNotifier(ImageProcessor& owner) : NotifierCallback(&owner, Step::LUTJOBS) {
        owner.SetNotifier(this);
    }
    bool OnLutWindowChanged() override { return ++changes; }
    bool OnLutWindowReset() override { return ++resets; }

    int changes = 0;
    int resets = 0;
};

// Knows what a new processor makes of a profile and a window, for one image.
class FreshPictures {
  public:
    bool Matches(TestProcessor& other) {
        const BDImage picture = other.Picture();
        const StepInfo& step = *other.FindStep(Step::LUTJOBS);
        BDImage& known = m_known[{other.Profile(), step.GetValue(), step.GetValue2()}];
        if (!known.IsValid()) {
            TestProcessor fresh(*other.GetInputImage(), other.GetDeviceFamily());
            EXPECT_TRUE(fresh.LoadStepsFromText(other.Profile()) && fresh.Update(false) &&
                        fresh.SetStepParameterEx(Step::LUTJOBS, step.GetValue(), step.GetValue2()));
            known = fresh.Picture();
        }
        return picture.IsEqual(known);
    }

  private:
    std::map<std::tuple<std::string, int, int>, BDImage> m_known;
};

TEST(ImageProcessor, EveryFamilyComesOutAsAPicture) {
    const TestImage image = MakeRadiograph(320, 256, 1, 12, 0);
    for (int family = 0; family <= DeviceFamily::CEPHV4; ++family) {
        SCOPED_TRACE(DeviceFamilyIdToName(family));
        TestProcessor processor(image, family);
        const BDImage picture = processor.Picture();
        ASSERT_TRUE(picture.HasSameFormat(image));
        EXPECT_GT(std::abs(GetSample(picture, 160, 154) - GetSample(picture, 160, 10)), 500);
        // The default job of QVT5 is a straight line.
        EXPECT_EQ(picture.IsEqual(image), !processor.FindStep(Step::LUTJOBS) || IsQvt5Family(family));
    }
}

TEST(ImageProcessor, AWindowIsARamp) {
    const TestImage image = MakeRadiograph(200, 100, 1, 12, 0);
    TestProcessor processor(image, DeviceFamily::KNOWN_DX);
    EXPECT_FALSE(processor.SetStepParameterEx(Step::LUTJOBS, 300, 2800));
    ASSERT_TRUE(processor.Update(false));
    EXPECT_FALSE(processor.SetStepParameterEx(Step::LUTJOBS, -1, 2800));
    ASSERT_TRUE(processor.SetStepParameterEx(Step::LUTJOBS, 300, 2800));
    const TestImage ramp(200, 100, 1, 12, [&](int x, int y, int) {
        return std::clamp<int>(std::lround((GetSample(image, x, y) - 300) * 4095.0 / 2500), 0, 4095);
    });
    EXPECT_TRUE(processor.Picture().IsEqual(ramp, 1));

    // A window that the job refuses leaves picture and window as they are.
    ASSERT_TRUE(processor.SetStepParameterEx(Step::LUTJOBS, 70000, 80000));
    EXPECT_TRUE(processor.Picture().IsEqual(ramp, 1));
    EXPECT_EQ(processor.FindStep(Step::LUTJOBS)->GetValue2(), 2800);
    EXPECT_EQ(processor.GetStepManager()->GetKeptAlgorithm(Step::LUTJOBS, 0)->GetValue2(0), 2800);
}

TEST(ImageProcessor, TheDefaultWindowGivesTheFirstPictureBack) {
    // These jobs work at another depth than the image has.
    const TestImage image = MakeRadiograph(320, 256, 1, 8, 3);
    for (const int job : {Id::CRIODEJ, Id::CRCEPHOPTIM}) {
        TestProcessor processor(image, job == Id::CRIODEJ ? DeviceFamily::CRIO : DeviceFamily::CRCEPH);
        CountingNotifier notifier(processor);
        processor.Enable(job);
        const BDImage first = processor.Picture();
        ASSERT_TRUE(processor.SetStepParameterEx(Step::LUTJOBS, 60, 200));
        EXPECT_FALSE(processor.Picture().IsEqual(first));
        ASSERT_TRUE(
            processor.SetStepParameterEx(Step::LUTJOBS, notifier.GetDefaultLow(), notifier.GetDefaultHigh()));
        EXPECT_TRUE(processor.Picture().IsEqual(first)) << job;
    }
}

using Action = std::function<void(TestProcessor&)>;

// Each order once with a look at the picture after every action, and once with one look at the end.
// The order names the actions by their place, ascending.
void ExpectNoOrderMatters(int family, const std::vector<Action>& actions,
                          std::vector<int> order = {0, 1, 2, 3}) {
    const TestImage image = MakeRadiograph(64, 64, 1, 12, 0);
    FreshPictures fresh;
    do {
        SCOPED_TRACE(testing::PrintToString(order));
        TestProcessor watched(image, family);
        TestProcessor blind(image, family);
        ASSERT_TRUE(watched.Update(false) && blind.Update(false));
        for (const int action : order) {
            actions[action](watched);
            actions[action](blind);
            ASSERT_TRUE(fresh.Matches(watched)) << action;
        }
        ASSERT_TRUE(fresh.Matches(blind));
    } while (std::ranges::next_permutation(order).found);
}

Action Window(int low, int high) {
    return [=](TestProcessor& processor) {
        EXPECT_TRUE(processor.SetStepParameterEx(Step::LUTJOBS, low, high));
    };
}
Action Toggle(int id) {
    return [=](TestProcessor& processor) {
        processor.Enable(id, !processor.IsStepAlgorithmEnabled(processor.FindStepOfAlgorithm(id), id));
    };
}
Action Set(int id, int value) {
    return [=](TestProcessor& processor) { processor.Set(id, value); };
}

TEST(ImageProcessor, TheOrderOfWindowsJobsAndFiltersDoesNotMatter) {
    ExpectNoOrderMatters(
        DeviceFamily::QVT_7,
        {Window(500, 3000), Toggle(Id::QVT7ENDO), Toggle(Id::ENHANCEFILTER), Window(900, 2500)},
        {0, 1, 2, 2, 3});
}

TEST(ImageProcessor, TheOrderOfShiftsDoesNotMatter) {
    ExpectNoOrderMatters(DeviceFamily::QVT_7, {Window(500, 3000), Set(Id::QVT7PERIO, -2), Set(Id::QVT7DEJ, 0),
                                               Toggle(Id::ENHANCEFILTER)});
    ExpectNoOrderMatters(DeviceFamily::QVT_6, {Window(500, 3000), Set(Id::QVT6PERIO, 2),
                                               Set(Id::QVT6PERIO, 1), Toggle(Id::ENHANCEFILTERQVT6)});
}

TEST(ImageProcessor, TheOrderOfColoursAndTurnsDoesNotMatter) {
    ExpectNoOrderMatters(DeviceFamily::KNOWN_DX, {Set(Id::BRIGHTNESS, 40), Toggle(Id::BRIGHTNESS),
                                                  Set(Id::GAMMA, -30), Toggle(Id::ROTATE_90R)});
}

TEST(ImageProcessor, AWindowOutlastsAFilterThatComesWithItButNotAnotherJob) {
    const TestImage image = MakeRadiograph(96, 80, 1, 12, 0);
    TestProcessor processor(image, DeviceFamily::QVT_7);
    const StepInfo& step = *processor.FindStep(Step::LUTJOBS);
    processor.Picture();
    Window(500, 3000)(processor);
    processor.Enable(Id::ENHANCEFILTER);
    processor.Picture();
    EXPECT_EQ(step.GetValue(), 500);

    Window(600, 3000)(processor);
    processor.Enable(Id::QVT7DEJ);
    processor.Picture();
    EXPECT_EQ(step.GetValue(), step.GetKeptAlgorithmAt(0)->GetDefaultValue(0));
}

TEST(ImageProcessor, OnlyWhatAChangeTouchesRunsAgain) {
    const TestImage image = MakeRadiograph(96, 80, 1, 12, 0);
    for (const int shift : {0, 1}) {
        TestProcessor processor(image, DeviceFamily::QVT_7);
        processor.Enable(Id::ENHANCEFILTER);
        processor.Set(Id::QVT7PERIO, shift);
        processor.Set(Id::CONTRAST, 20);
        // Which steps rewrite a sample of their image that was spoilt.
        const auto stepsThatRun = [&](const Action& action) {
            processor.Picture();
            const int steps[] = {Step::FILTERING, Step::LUTJOBS, Step::COLORS};
            for (const int id : steps) SetSample(*processor.FindStep(id)->GetOutput(), 40, 48, 0, 7);
            action(processor);
            EXPECT_TRUE(processor.Update(true));
            std::string ran;
            for (const int id : steps)
                ran += GetSample(*processor.FindStep(id)->GetOutput(), 40, 48) == 7 ? '-' : 'x';
            return ran;
        };
        EXPECT_EQ(stepsThatRun([](TestProcessor&) {}), "---");
        EXPECT_EQ(stepsThatRun(Toggle(Id::FLIP_V)), "---");
        EXPECT_EQ(stepsThatRun(Set(Id::CONTRAST, 20)), "---");
        EXPECT_EQ(stepsThatRun(Set(Id::CONTRAST, 30)), "--x");
        EXPECT_EQ(stepsThatRun(Window(500, 3000)), "-xx");
    }
}

TEST(ImageProcessor, ReleasedImagesComeBack) {
    const TestImage image = MakeRadiograph(96, 80, 1, 12, 0);
    TestProcessor processor(image, DeviceFamily::QVT_7);
    for (const int id : {Id::EMBOSSFILTER, Id::NEGATIVE}) {
        processor.Enable(id);
        const BDImage before = processor.Picture();
        // COLORS has the lower number and runs later.
        processor.ReleaseStepOutputs(Step::POSTPROCESSING);
        EXPECT_EQ(processor.FindStep(Step::POSTPROCESSING)->GetOutput(), nullptr);
        EXPECT_EQ(processor.GetStepManager()->GetOutput(), nullptr);
        EXPECT_TRUE(processor.FindStep(Step::LUTJOBS)->IsUpToDate());
        EXPECT_TRUE(processor.Picture().IsEqual(before));
    }
}

TEST(ImageProcessor, EveryColourAlgorithmWorksAloneAndWithTheOthers) {
    for (const int components : {1, 3}) {
        const TestImage image = MakeRadiograph(96, 80, components, 8, 0);
        TestProcessor all(image, DeviceFamily::VL_IO);
        BDImage last = all.Picture();
        for (int i = 0; i < all.GetAlgorithmCount(Step::COLORS); ++i) {
            const int id = all.GetAlgorithmIdAt(Step::COLORS, i);
            SCOPED_TRACE(AlgorithmIdToString(id, ""));
            TestProcessor alone(image, DeviceFamily::VL_IO);
            for (TestProcessor* processor : {&alone, &all}) {
                processor->HasAdjustableValue(id) ? processor->Set(id, 10) : processor->Enable(id);
            }
            EXPECT_FALSE(alone.Picture().IsEqual(image));
            EXPECT_FALSE(all.Picture().IsEqual(last));
            last = all.Picture();
            EXPECT_EQ(last.components, id > Id::NEGATIVE ? 3 : components);
        }
        // Whoever shows the picture keeps its address.
        const std::uint8_t* pixels = all.GetProcessedImage()->plane[0];
        EXPECT_TRUE(all.SetColorParameter(Id::CONTRAST, -128));
        EXPECT_EQ(all.GetProcessedImage()->plane[0], pixels);
        signed char contrast = 0;
        EXPECT_TRUE(all.GetColorParameter(Id::CONTRAST, contrast) && contrast == -128);
        EXPECT_TRUE(all.EnableStepAlgorithms(Step::COLORS, false) && all.Picture().IsEqual(image));
    }
}

TEST(ImageProcessor, TellsItsNotifier) {
    const TestImage image = MakeRadiograph(96, 80, 1, 12, 0);
    TestProcessor processor(image, DeviceFamily::QVT_6);
    CountingNotifier notifier(processor);
    processor.Picture();
    processor.Picture();
    EXPECT_EQ(notifier.changes, 1);
    EXPECT_EQ(notifier.GetRangeMax(), 4095);
    EXPECT_EQ(notifier.GetHigh(), notifier.GetDefaultHigh());

    EXPECT_FALSE(notifier.SetRequestedRange(5000, 6000));
    EXPECT_TRUE(notifier.SetRequestedRange(500, 3000) && notifier.ApplyRequestedRange());
    EXPECT_FALSE(processor.SetStepParameter(Step::LUTJOBS, Id::PANOBEST, true, nullptr));
    EXPECT_FALSE(processor.SetImage(nullptr, DeviceFamily::PANO));
    EXPECT_TRUE(processor.Update(true));
    EXPECT_EQ(notifier.GetLow(), 500);
    EXPECT_EQ(notifier.TakeMessages(),
              (std::deque<std::string>{
                  "Update() successfully done.\n", "SetStepParameterEx() succesfully done.\n",
                  "SetStepParameter() failed! (Unable to update the current step)\n",
                  "SetImage() failed! (Invalid source image)\n", "Update() successfully done.\n"}));

    // The table outlasts the job that made it, and a job that is switched off gives way to the first.
    processor.Enable(Id::QVT6DEJ);
    processor.Enable(Id::QVT6DEJ, false);
    EXPECT_TRUE(processor.Update(false));
    EXPECT_TRUE(processor.IsStepAlgorithmEnabled(Step::LUTJOBS, Id::QVT6PERIO));
    EXPECT_EQ(GetSample(notifier.GetLut()->GetTable(), 4095, 0),
              GetSample(notifier.GetLut()->GetTable(), 3500, 0));
}

TEST(ImageProcessor, AFailureGivesTheUnprocessedImageUntilItIsMended) {
    const TestImage image = MakeRadiograph(320, 256, 1, 12, 0);
    TestProcessor processor(image, DeviceFamily::PANO);
    CountingNotifier notifier(processor);
    processor.Picture();
    processor.Set(Id::ENHANCEFILTERPANOV1, 99);
    bool unprocessed = false;
    EXPECT_TRUE(processor.GetProcessedImage(&unprocessed)->IsEqual(image));
    EXPECT_TRUE(unprocessed);
    EXPECT_EQ(notifier.resets, 1);
    EXPECT_EQ(notifier.GetLut(), nullptr);
    processor.Set(Id::ENHANCEFILTERPANOV1, 3);
    EXPECT_FALSE(processor.Picture().IsEqual(image));
}

TEST(ImageProcessor, ProcessorAndNotifierEndInEitherOrder) {
    const TestImage image = MakeRadiograph(96, 80, 1, 12, 0);
    auto processor = std::make_unique<TestProcessor>(image, DeviceFamily::KNOWN_DX);
    std::make_unique<CountingNotifier>(*processor).reset();
    EXPECT_TRUE(processor->Update(true));

    CountingNotifier notifier(*processor);
    EXPECT_TRUE(processor->Update(true) && notifier.GetLut());
    processor.reset();
    EXPECT_FALSE(notifier.GetLut() || notifier.ApplyRequestedRange());
}

TEST(ImageProcessor, WithoutAnImageEverythingFails) {
    ImageProcessorSdk processor(GetBufferTools());
    std::string text;
    int state = 0;
    EXPECT_EQ(processor.GetStepCount(), -1);
    EXPECT_EQ(processor.GetLookPreset(nullptr, nullptr), -1);
    EXPECT_FALSE(processor.GetProcessedImage() || processor.Update(true) || processor.GetFlipState(state) ||
                 processor.SetStepParameter(Step::COLORS, Id::GAMMA, 1) || processor.SaveStepsToText(text) ||
                 processor.LoadStepsFromText("<Steps/>") || processor.RestoreDefaults());
}

TEST(ImageProcessor, KnowsTheLookOfThePicture) {
    const struct {
        int family;
        int components;
        std::vector<int> enabled;
        int preset;
        int count;
    } cases[] = {
        {DeviceFamily::CEPHV2, 1, {}, 0, 3},
        {DeviceFamily::CEPHV2, 1, {Id::CEPHV2BONE}, 2, 3},
        {DeviceFamily::CEPHV4, 1, {}, 0, 0},
        {DeviceFamily::PANO, 1, {Id::PANOBEST}, 0, 1},
        {DeviceFamily::PANOV7, 1, {Id::PANOV7HIGH}, 1, 1},
        {DeviceFamily::CRPANO, 1, {Id::ENHANCEFILTER}, 1, 2},
        {DeviceFamily::CRPANO, 1, {Id::ENHANCEFILTER, Id::CRPANOHIGH}, 2, 2},
        {DeviceFamily::QVT_5HS, 1, {Id::ENHANCEFILTERQVT5HS}, 1, 1},
        {DeviceFamily::QVT_6A, 1, {Id::ENHANCEFILTERQVT6}, 1, 1},
        {DeviceFamily::CRIO, 1, {Id::EMBOSSFILTER}, 1, 1},
        {DeviceFamily::DX_CEPH, 1, {Id::ENHANCEFILTER}, 1, 1},
        {DeviceFamily::DX_CEPH, 3, {Id::SOFTENSHARPENFILTER}, 0, 1},  // with a strength of 0
    };
    for (const auto& test : cases) {
        const TestImage image = MakeRadiograph(8, 8, test.components, 8, 0);
        TestProcessor processor(image, test.family);
        for (const int id : test.enabled) processor.Enable(id);
        int count = -1;
        EXPECT_EQ(processor.GetLookPreset(nullptr, &count), test.preset) << test.family;
        EXPECT_EQ(count, test.count) << test.family;
    }
}

}  // namespace
