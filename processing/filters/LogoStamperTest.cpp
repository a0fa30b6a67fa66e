#include "processing/filters/LogoStamper.h"

#include <gtest/gtest.h>

#include <utility>

#include "processing/algorithms/TestImages.h"
#include "processing/filters/Stamps.h"

namespace {

constexpr int kLetterL = 3;

TEST(LogoStamper, PaintsOnlyTheLetter) {
    for (const int bits : {8, 12, 16}) {
        const TestImage image(200, 160, 3, bits, [](int, int, int plane) { return 50 + plane; });
        BDImage output;
        ASSERT_TRUE(output.Create(image));
        Algorithm_LogoStamper stamper(nullptr, Algorithm_LogoStamper::TopRight, 0, 10, 5);
        EXPECT_FALSE(stamper.Run(image, output));
        EXPECT_FALSE(stamper.SetStamp(8));
        ASSERT_TRUE(stamper.SetStamp(kLetterL));
        ASSERT_TRUE(stamper.Run(image, output));
        const Stamp& letter = *GetStamp(kLetterL);
        for (int plane = 0; plane < 3; ++plane) {
            int painted = 0;
            for (int y = 0; y < 160; ++y) {
                for (int x = 0; x < 200; ++x) {
                    const int u = x - (200 - 10 - letter.width);
                    const int v = y - 5;
                    const bool inside = u >= 0 && u < letter.width && v >= 0 && v < letter.height &&
                                        letter.samples[v * letter.width + u] == 255;
                    ASSERT_EQ(GetSample(output, x, y, plane), inside ? output.GetMaxValue() : 50 + plane);
                    painted += inside;
                }
            }
            EXPECT_GT(painted, 300);
        }
        EXPECT_EQ(GetSample(image, 160, 20), 50);
        ASSERT_TRUE(stamper.Run(output, output));
    }
}

TEST(LogoStamper, LeavesOutWhatDoesNotFit) {
    const auto stamp = [](int size, int margin) {
        TestImage image(size, size, 1, 8, [](int, int, int) { return 7; });
        Algorithm_LogoStamper stamper(nullptr, Algorithm_LogoStamper::AllCorners, 254, margin, margin);
        stamper.SetStamp(0);
        const bool done = stamper.Run(image, image);
        return std::pair(done, GetSample(image, size / 2 - 1, size / 2 - 1));
    };
    EXPECT_EQ(stamp(64, 0), std::pair(false, 7));  // 32 is half of it
    EXPECT_EQ(stamp(66, 0), std::pair(true, 7));
    EXPECT_FALSE(stamp(66, 40).first);
}

}  // namespace
