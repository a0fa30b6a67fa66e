#include "imaging/bdcodec/DisplayRows.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <array>

namespace {

TEST(DisplayRows, ScaleTo8Bits) {
    for (const int bits : {6, 8, 12}) {
        BDImage image(2, 1, 1, bits);
        ASSERT_TRUE(image.Allocate() && image.Fill(3 << (bits - 6)));
        std::array<std::uint8_t, 6> rgb{};
        std::array<std::uint8_t, 2> grey{};
        EXPECT_TRUE(ConvertBufferToRgb24(image, rgb.data(), 6) &&
                    ConvertBufferToGray8(image, grey.data(), 2));
        EXPECT_THAT(rgb, testing::Each(12));
        EXPECT_THAT(grey, testing::Each(12));
    }
    BDImage color(1, 1, 3, 8);
    std::uint8_t sample = 0;
    ASSERT_TRUE(color.Allocate());
    EXPECT_FALSE(ConvertBufferToGray8(color, &sample, 1));
    EXPECT_FALSE(ConvertBufferToRgb24(BDBuffer2D(), &sample, 1));
}

}  // namespace
