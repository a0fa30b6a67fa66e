// All filters that one strength steers, against a model in Python.

#include "processing/filters/StrengthFilters.h"

#include <gtest/gtest.h>

#include <cmath>

#include "processing/algorithms/AlgorithmFactory.h"
#include "processing/filters/FilterTesting.h"
#include "processing/filters/SensorEnhance.h"
#include "testing/TestSupport.h"

namespace {

// Soft shapes of every size, lines, steps and noise.
TestImage MakePicture(int bits) {
    std::uint32_t noise = 3;
    return TestImage(101, 310, 1, bits, [&, bits](int x, int y, int) {
        noise = noise * 1664525u + 1013904223u;
        const double grey = 0.5 + 0.3 * std::sin(x * 0.15) * std::cos(y * y * 0.002) +
                            (x % 37 == 5 ? 0.3 : 0) - (y % 41 == 7 ? 0.2 : 0) + (noise >> 24) / 2560.0;
        return static_cast<int>(std::clamp(grey, 0.0, 1.0) * ((1 << bits) - 1));
    });
}

// By how many levels a filter's result differs from that of the model, -1 when something fails.
int CompareWithModel(int id, int strength, int bits) {
    const TestImage image = MakePicture(bits);
    BDImage output;
    const auto filter = CreateAlgorithm(id);
    if (filter->GetInfos()) {
        filter->GetMutableInfos()->SetByName("FILTERSTRENGTH", std::to_string(strength));
    } else if (auto* withStrength = dynamic_cast<AlgorithmFilterWithStrength*>(filter.get())) {
        withStrength->SetStrength(strength);
    }
    if (!output.Create(image) || !filter->Run(image, output)) return -1;

    const Testing::TempFolder folder;
    Testing::WriteBytes(folder.File("image"), ToPgm(image));
    Testing::WriteBytes(folder.File("result"), ToPgm(output));
    return std::stoi(Testing::RunPython(Testing::ReadBytes("processing/filters/FilterModel.py"),
                                        {AlgorithmIdToString(id, ""), std::to_string(strength),
                                         std::to_string(bits), folder.File("image"), folder.File("result")}));
}

TEST(StrengthFilters, EqualTheModel) {
    struct {
        int id, strength, bits;
    } const cases[] = {
        {AlgorithmId::SOFTENSHARPENFILTER, 127, 12},  {AlgorithmId::SOFTENSHARPENFILTER, 40, 8},
        {AlgorithmId::SOFTENSHARPENFILTER, -128, 16}, {AlgorithmId::EMBOSSCOLORFILTER, 10, 8},
        {AlgorithmId::EMBOSSCOLORFILTER, 3, 16},      {AlgorithmId::ENHANCEFILTERQVT6, 8, 12},
        {AlgorithmId::ENHANCEFILTERQVT5HR, 5, 8},     {AlgorithmId::ENHANCEFILTERQVT5HS, 8, 8},
        {AlgorithmId::ENHANCEFILTERQVT5HS, 8, 16},    {AlgorithmId::ENHANCEFILTERPANOV1, 2, 12},
        {AlgorithmId::ENHANCEFILTERPANOV1, 9, 8},     {AlgorithmId::PANOSHARPNESS, 0, 12}};
    for (const auto& c : cases) {
        EXPECT_EQ(CompareWithModel(c.id, c.strength, c.bits), 0)
            << AlgorithmIdToString(c.id, "") << ' ' << c.strength << " at " << c.bits << " bits";
    }
}

TEST(StrengthFilters, RefuseWhatTheyCannotDo) {
    const TestImage image(9, 9, 1, 8, [](int x, int y, int) { return 20 * x + y; });
    const TestImage narrow(8, 9, 1, 8, [](int, int, int) { return 100; });
    BDImage output;
    ASSERT_TRUE(output.Create(image));
    EXPECT_FALSE(Algorithm_QVT5HREnhanceFilter(nullptr, 0).Run(image, output));
    EXPECT_FALSE(Algorithm_QVT5HSEnhanceFilter(nullptr, 0).Run(image, output));
    EXPECT_FALSE(Algorithm_QVT6EnhanceFilter(nullptr, 8).Run(narrow, output));
    EXPECT_FALSE(Algorithm_EmbossColorFilter(nullptr, 0).SetInfos(InfosSoftenSharpenStrength(3)));

    Algorithm_EmbossColorFilter emboss(nullptr, 99);
    EXPECT_EQ(emboss.GetStrength(), 10);
    for (const int strength : {-1, 11}) {
        ASSERT_TRUE(emboss.SetInfos(InfosEmbossColorStrength(strength)));
        EXPECT_FALSE(emboss.Run(image, output));
    }
    ASSERT_TRUE(emboss.SetStrength(0));
    ASSERT_TRUE(emboss.Run(image, output));
    EXPECT_TRUE(output.IsEqual(image));
    ASSERT_TRUE(Algorithm_QVT6EnhanceFilter(nullptr, 0).Run(image, output));
    EXPECT_TRUE(output.IsEqual(image));
}

}  // namespace
