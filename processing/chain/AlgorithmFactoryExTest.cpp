#include "processing/chain/AlgorithmFactoryEx.h"

#include "processing/algorithms/AlgorithmFactory.h"
#include "processing/algorithms/AlgorithmWithAdapter.h"
#include "processing/chain/ChainTesting.h"
#include "processing/filters/EnhanceFilters.h"
#include "processing/filters/PanoFilters.h"

namespace {

using Algorithms = std::vector<std::shared_ptr<AlgorithmSingleInputEx>>;

std::unique_ptr<AlgorithmFilter> Sharpen(int preset) {
    return std::make_unique<Algorithm_MultiResolutionFilter>(nullptr, preset);
}
std::unique_ptr<AlgorithmFilter> At12Bits(std::unique_ptr<AlgorithmFilter> filter) {
    return std::make_unique<AlgorithmFilterWithAdapter>(nullptr, std::move(filter), 12);
}

TEST(AlgorithmFactoryEx, BuildsFilterAndJobToSuitEachOther) {
    const auto plain = [](int id) { return CreateAlgorithm(id); };
    const struct {
        int family;
        int bits;
        int job;
        int shift;
        Algorithms expected;
    } cases[] = {
        {DeviceFamily::KNOWN_DX, 12, Id::DXFILTER, 0, {plain(Id::DXFILTER), plain(Id::ENHANCEFILTER)}},
        {DeviceFamily::CRPANO,
         12,
         Id::CRPANOBEST,
         0,
         {std::make_unique<Algorithm_PANOFilter>(nullptr, LutJobIndex::CRPANOBEST_ENHANCED)}},
        {DeviceFamily::CRIO, 16, Id::CRIOENDO, 0, {At12Bits(Sharpen(11)), plain(Id::CRIOENDO)}},
        {DeviceFamily::QVT_7, 12, Id::QVT7DEJ, 0, {Sharpen(7), plain(Id::QVT7DEJ)}},
        {DeviceFamily::QVT_7, 16, Id::QVT7DEJ, 0, {At12Bits(Sharpen(7)), plain(Id::QVT7DEJ)}},
        // From QVT8 on the filter has a preset of its own.
        {DeviceFamily::QVT_8, 12, Id::QVT8ENDO, 0, {Sharpen(1), plain(Id::QVT7ENDO)}},
        {DeviceFamily::QVT_9, 12, Id::QVT9DEJGAMMA, 0, {Sharpen(1), plain(Id::QVT9DEJGAMMA)}},
        // Shifts.
        {DeviceFamily::QVT_7, 12, Id::QVT7ENDO, 1, {Sharpen(8), plain(Id::QVT7ENDO)}},
        {DeviceFamily::QVT_7, 12, Id::QVT7ENDO, -2, {plain(Id::QVT5ENDO), plain(Id::ENHANCEFILTERQVT5HR)}},
        {DeviceFamily::QVT_7, 12, Id::QVT7ENDO, 9, {Sharpen(7), plain(Id::QVT7ENDO)}},
        {DeviceFamily::QVT_5HS, 12, Id::QVT5DEJ, 1, {plain(Id::QVT6DEJ), plain(Id::ENHANCEFILTERQVT6)}},
        {DeviceFamily::QVT_6, 12, Id::QVT6PERIO, 3, {Sharpen(7), plain(Id::QVT7PERIO)}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(AlgorithmIdToString(test.job, "") + " " + std::to_string(test.shift));
        const TestImage image = MakeRadiograph(320, 256, 1, test.bits, 0);
        BDImage expected;
        ASSERT_TRUE(image.CloneTo(expected));
        for (const auto& algorithm : test.expected) {
            BDImage next;
            ASSERT_TRUE(next.Create(image) && algorithm->Run(expected, next));
            expected = std::move(next);
        }

        TestProcessor processor(image, test.family);
        test.shift ? processor.Set(test.job, test.shift) : processor.Enable(test.job);
        for (const AlgoInfo& entry : processor.FindStep(Step::FILTERING)->GetAlgorithms()) {
            processor.Enable(entry.GetAlgorithmId(), IsEnhanceFilter(entry.GetAlgorithmId()));
        }
        EXPECT_TRUE(processor.Picture().IsEqual(expected));
    }
}

}  // namespace
