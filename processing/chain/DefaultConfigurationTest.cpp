#include "processing/chain/DefaultConfiguration.h"

#include "processing/chain/ChainTesting.h"

namespace {

// Steps by number with their algorithms; "!" marks an exclusive step and "*" what is enabled.
std::string Describe(int family, int components, bool noDefaults) {
    const TestImage image = MakeRadiograph(8, 8, components, 8, 0);
    ImageProcessor processor(GetBufferTools());
    EXPECT_TRUE(processor.SetImage(&image, family, {noDefaults, true, true}));
    std::string text;
    for (const auto& step : processor.GetStepManager()->GetSteps()) {
        text += std::to_string(step->GetStepId()) + (step->IsExclusive() ? "! " : " ");
        for (const AlgoInfo& entry : step->GetAlgorithms()) {
            text += AlgorithmIdToString(entry.GetAlgorithmId(), "?") + (entry.IsEnabled() ? "* " : " ");
        }
    }
    return text;
}

TEST(DefaultConfiguration, GivesEachFamilyItsSteps) {
    const std::string turns = "0 FLIP_V ROTATE_180 ROTATE_90R ";
    const std::string tones = "3 BRIGHTNESS CONTRAST GAMMA ";
    const std::string palettes = "NEGATIVE BLUE1 BLUE2 COLOR1 COLOR2 ";
    const std::pair<int, std::string> cases[] = {
        {DeviceFamily::QVT_7A, turns + "1 ENHANCEFILTER 2! QVT7PERIO* QVT7ENDO QVT7DEJ 4 EMBOSSFILTER "},
        {DeviceFamily::QVT_6, turns + "2! QVT6PERIO* QVT6ENDO QVT6DEJ 1 ENHANCEFILTERQVT6 4 EMBOSSFILTER "},
        // Neither the engine nor the external processing is installed.
        {DeviceFamily::CEPHV4, "0 FLIP_V 2! CEPHV4LINEAR* "},
        {DeviceFamily::CRIOV2, turns + "2! CRIOV2PERIO* CRIOV2ENDO CRIOV2DEJ 4 EMBOSSFILTER "},
        {DeviceFamily::CT_3D, turns + "1 ENHANCEFILTER "},
        {DeviceFamily::UNKNOWN, turns + "1 ENHANCEFILTER 4 EMBOSSFILTER "},
        {-5, turns + "1 ENHANCEFILTER 4 EMBOSSFILTER "},
    };
    for (const auto& [family, steps] : cases) EXPECT_EQ(Describe(family, 1, false), steps + tones + palettes);

    EXPECT_EQ(Describe(DeviceFamily::QVT_7, 1, true), turns + tones + palettes);
    EXPECT_EQ(Describe(DeviceFamily::PANO, 3, false),
              "0 FLIP_V 2! PANOLINEAR* PANOBEST PANOHIGH " + tones +
                  "HUE LIGHTNESS SATURATION SOFTENSHARPENFILTER EMBOSSCOLORFILTER " + palettes);
}

TEST(DefaultConfiguration, EveryValueOnOfferCanBeReadAndHasItsDefaultInRange) {
    for (const int components : {1, 3}) {
        const TestImage image = MakeRadiograph(8, 8, components, 8, 0);
        for (int family = 0; family <= DeviceFamily::CEPHV4; ++family) {
            TestProcessor processor(image, family);
            for (int id = Id::FirstFilter; IsValidAlgorithmId(id); id = NextAlgorithmId(id)) {
                const int step = processor.FindStepOfAlgorithm(id);
                int value = 0;
                int minimum = 0;
                int maximum = 0;
                if (!processor.GetParameterRange(step, id, minimum, maximum)) continue;
                SCOPED_TRACE(AlgorithmIdToString(id, ""));
                EXPECT_TRUE(processor.GetAlgorithmValue(step, id, value) && value >= minimum &&
                            value <= maximum);
                for (const int end : {minimum, maximum}) {
                    EXPECT_TRUE(processor.SetStepParameter(step, id, end));
                    EXPECT_TRUE(processor.GetAlgorithmValue(step, id, value) && value == end);
                }
            }
        }
    }
}

}  // namespace
