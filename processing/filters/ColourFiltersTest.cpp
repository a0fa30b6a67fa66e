#include "processing/filters/ColourFilters.h"

#include <gtest/gtest.h>

#include "processing/algorithms/AlgorithmFactory.h"
#include "processing/algorithms/TestImages.h"

namespace {

TestImage MakeColours(int bits, int red, int green, int blue, int components = 3) {
    return TestImage(6, 4, components, bits, [=](int x, int, int plane) {
        return plane == 3 ? 77 : (plane == 0 ? red : plane == 1 ? green : blue) + x;
    });
}

// Runs the steps with their values, linked to the filter.
class Steps {
  public:
    explicit Steps(TrioFilter& filter) : m_filter(filter) {}

    void Add(int id, int value) {
        ASSERT_TRUE(m_filter.Enable(id, true));
        m_steps.push_back(CreateAlgorithm(id));
        auto* infos = dynamic_cast<InfosAdjustment*>(m_steps.back()->GetMutableInfos());
        ASSERT_NE(infos, nullptr);
        infos->SetAdjustment(value);
        infos->SetLinkedFilter(&m_filter);
    }
    bool RunOne(std::size_t step, const BDBuffer2D& input, BDImage& output) {
        return output.Create(input) && m_steps[step]->Run(input, output);
    }
    bool Run(const BDBuffer2D& input, BDImage& output) {
        BDImage between;
        input.CloneTo(output);
        for (std::size_t step = 0; step < m_steps.size(); ++step) {
            std::swap(between, output);
            if (!RunOne(step, between, output)) return false;
        }
        return true;
    }

  private:
    TrioFilter& m_filter;
    std::vector<std::unique_ptr<AlgorithmSingleInputEx>> m_steps;
};

void ExpectColour(const BDBuffer2D& image, int red, int green, int blue) {
    EXPECT_NEAR(GetSample(image, 0, 0, 0), red, 4);
    EXPECT_NEAR(GetSample(image, 0, 0, 1), green, 4);
    EXPECT_NEAR(GetSample(image, 0, 0, 2), blue, 4);
}

TEST(ColourFilters, AdjustHueLightnessAndSaturation) {
    struct {
        int id, value, red, green, blue;
    } const cases[] = {
        {AlgorithmId::HUE, 120, 40, 200, 40},       {AlgorithmId::HUE, -120, 40, 40, 200},
        {AlgorithmId::HUE, 360, 200, 40, 40},       {AlgorithmId::SATURATION, -100, 120, 120, 120},
        {AlgorithmId::LIGHTNESS, -100, 0, 0, 0},    {AlgorithmId::LIGHTNESS, 100, 255, 255, 255},
        {AlgorithmId::LIGHTNESS, -50, 100, 20, 20}, {AlgorithmId::SATURATION, 0, 200, 40, 40}};
    const TestImage image = MakeColours(8, 200, 40, 40);
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << AlgorithmIdToString(c.id, "") << ' ' << c.value);
        Algorithm_HueLightnessSaturationFilter filter;
        Steps steps(filter);
        steps.Add(c.id, c.value);
        BDImage output;
        ASSERT_TRUE(steps.Run(image, output));
        ExpectColour(output, c.red, c.green, c.blue);

        const TestImage deep = MakeColours(12, 200, 40, 40);
        EXPECT_EQ(steps.Run(deep, output), c.value == 0);
    }
}

TEST(ColourFilters, ApplyATrioOnceAtItsLastStep) {
    const TestImage image = MakeColours(8, 100, 100, 100, 4);
    Algorithm_BrightnessContrastGammaFilter filter;
    EXPECT_FALSE(filter.Enable(AlgorithmId::HUE, true));
    Steps steps(filter);
    steps.Add(AlgorithmId::BRIGHTNESS, 30);
    steps.Add(AlgorithmId::CONTRAST, 40);
    steps.Add(AlgorithmId::GAMMA, -20);
    BDImage expected;
    ASSERT_TRUE(steps.Run(image, expected));
    EXPECT_GT(GetSample(expected, 0, 0), 110);
    EXPECT_EQ(GetSample(expected, 0, 0, 3), 77);  // alpha is no colour

    // A pass that broke off leaves no trace in the next one.
    BDImage output;
    ASSERT_TRUE(steps.RunOne(0, image, output) && steps.RunOne(1, image, output));
    EXPECT_TRUE(output.IsEqual(image));
    ASSERT_TRUE(steps.Run(image, output));
    EXPECT_TRUE(output.IsEqual(expected));

    for (const auto parameter :
         {ParameterId::BRIGHTNESSVALUE, ParameterId::CONTRASTVALUE, ParameterId::GAMMAVALUE}) {
        filter.ResetPart(parameter);
    }
    ASSERT_TRUE(steps.Run(image, output));
    EXPECT_TRUE(output.IsEqual(image));
    EXPECT_FALSE(CreateAlgorithm(AlgorithmId::GAMMA)->Run(image, output));
}

}  // namespace
