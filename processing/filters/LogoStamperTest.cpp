#include "processing/filters/LogoStamper.h"

#include <gtest/gtest.h>

#include <set>

#include "processing/algorithms/TestImages.h"

namespace {

TestImage MakeGrey(int width, int height, int components, int bits, int grey) {
    return TestImage(width, height, components, bits, [grey](int, int, int plane) { return grey + plane; });
}

TEST(Stamps, KeepTheGreysThatMayBeTransparent) {
    for (int id = 0; id < StampId::Count; ++id) {
        const BDBuffer2D stamp = GetStamp(id);
        const bool letter = id == StampId::LetterL || id == StampId::LetterR;
        EXPECT_TRUE(
            stamp.HasSameFormat(letter ? BDBuffer2DInfo(37, 47, 1, 8) : BDBuffer2DInfo(32, 32, 1, 8)));
        std::set<int> greys;
        for (int y = 0; y < stamp.height; ++y) {
            for (int x = 0; x < stamp.width; ++x) greys.insert(GetSample(stamp, x, y));
        }
        if (letter) {
            EXPECT_EQ(greys, (std::set{0, 255}));
        } else if (id == StampId::Cross) {
            EXPECT_EQ(greys, (std::set{0, 192, 255}));
        } else if (id != StampId::Notice) {
            EXPECT_EQ(greys.count(0), 0u);  // black shapes must not vanish where 0 is transparent
        }
    }
    EXPECT_FALSE(GetStamp(StampId::Count).IsValid());
}

TEST(LogoStamper, PaintsEveryPlaneAtItsDepth) {
    for (const int bits : {8, 12, 16}) {
        const TestImage image = MakeGrey(200, 160, 3, bits, 50);
        BDImage output;
        ASSERT_TRUE(output.Create(image));
        Algorithm_LogoStamper stamper(nullptr, StampCorner::TopRight, 0, 10, 5);
        EXPECT_FALSE(stamper.Run(image, output));  // no stamp yet
        EXPECT_FALSE(stamper.SetStamp(StampId::Count));
        ASSERT_TRUE(stamper.SetStamp(StampId::LetterL));
        ASSERT_TRUE(stamper.Run(image, output));

        const BDBuffer2D letter = GetStamp(StampId::LetterL);
        const TestImage expected(200, 160, 3, bits, [&](int x, int y, int plane) {
            const int u = x - (200 - 10 - 37);
            const int v = y - 5;
            const bool painted = u >= 0 && u < 37 && v >= 0 && v < 47 && GetSample(letter, u, v) == 255;
            return painted ? image.GetMaxValue() : 50 + plane;
        });
        EXPECT_TRUE(output.IsEqual(expected));

        BDImage inPlace;
        ASSERT_TRUE(image.CloneTo(inPlace) && stamper.Run(inPlace, inPlace));
        EXPECT_TRUE(inPlace.IsEqual(expected));
    }
}

TEST(LogoStamper, RefusesCornersWithoutRoom) {
    const struct {
        int size;
        int margin;
        bool fits;
    } cases[] = {{64, 0, false}, {66, 0, true}, {66, 34, true}, {66, 35, false}, {66, -1, false}};
    for (const auto& c : cases) {
        TestImage image = MakeGrey(c.size, c.size, 1, 16, 7);
        const TestImage before = MakeGrey(c.size, c.size, 1, 16, 7);
        Algorithm_LogoStamper stamper(nullptr, StampCorner::All, 254, c.margin, c.margin);
        ASSERT_TRUE(stamper.SetStamp(StampId::Cross));
        EXPECT_EQ(stamper.Run(image, image), c.fits) << c.size << " " << c.margin;
        EXPECT_EQ(image.IsEqual(before), !c.fits) << c.size << " " << c.margin;
    }
}

}  // namespace
