#include "shell/DibSectionHolder.h"

#include <gmock/gmock.h>

using namespace Kestrin;
using testing::ElementsAre;

TEST(DibSectionHolder, RowsGoUpArePaddedAndBeginWithBlue) {
    BDImage image;
    DibSectionHolder holder;
    EXPECT_FALSE(holder.SetImage(image));
    ASSERT_TRUE(image.Create(1, 2, 3, 12));
    for (int plane = 0; plane < 3; ++plane)
        for (int row = 0; row < 2; ++row)
            *image.GetRowAs<std::uint16_t>(plane, row) = (10 * row + plane + 1) << 4;
    ASSERT_TRUE(holder.SetImage(image));
    const BitmapHandle colour = holder.Detach();

    BDBuffer2D planes;
    ASSERT_TRUE(image.GetPlane(planes, 0));
    ASSERT_TRUE(holder.SetImage(planes));
    EXPECT_THAT(holder.Detach()->GetBits(), ElementsAre(11, 0, 0, 0, 1, 0, 0, 0));
    EXPECT_THAT(colour->GetBits(), ElementsAre(13, 12, 11, 0, 3, 2, 1, 0));

    ASSERT_TRUE(image.SelectPlanes(planes, 0, 1, 2, 2));
    EXPECT_FALSE(holder.SetImage(planes));
}
