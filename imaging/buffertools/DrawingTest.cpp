#include "imaging/buffertools/Drawing.h"

#include <gtest/gtest.h>

#include <array>

namespace {

// The first plane as text: a row for each row, "#" for what is not 0.
std::string Show(const BDBuffer2D& image) {
    std::string text;
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) text += image.GetRow(0, y)[x] ? '#' : '.';
        text += '\n';
    }
    return text;
}

class Drawing : public testing::Test {
  protected:
    void SetUp() override { Clear(8, 6); }
    void Clear(int width, int height) {
        ASSERT_TRUE(m_image.Create(width, height, 1, 8));
        m_image.Fill(0);
    }

    const BufferTools* m_tools = GetBufferTools();
    const std::array<int, 1> m_white{255};
    BDImageMemory m_image;
};

TEST_F(Drawing, ClipsRectangles) {
    EXPECT_TRUE(DrawFilledRectangle(m_tools, m_image, -2, -2, 4, 4, m_white));
    EXPECT_TRUE(DrawFilledRectangle(m_tools, m_image, 7, 4, 0x7FFFFFFF, 0x7FFFFFFF, m_white));
    EXPECT_TRUE(DrawHorizontalLine(m_tools, m_image, 3, 6, 4, m_white));
    EXPECT_TRUE(DrawVerticalLine(m_tools, m_image, 4, 1, 2, m_white));
    EXPECT_EQ(Show(m_image), "##......\n##..#...\n....#...\n........\n.......#\n.......#\n");
}

TEST_F(Drawing, LinesTouchTheirEndsFromEitherSide) {
    EXPECT_TRUE(DrawLine(m_tools, m_image, 0, 0, 3, 1, m_white));
    EXPECT_TRUE(DrawLine(m_tools, m_image, 7, 5, 4, 4, m_white));
    EXPECT_EQ(Show(m_image), "##......\n..##....\n........\n........\n....##..\n......##\n");

    Clear(4, 4);
    EXPECT_TRUE(DrawLine(m_tools, m_image, -2000000000, -2000000000, 2000000000, 2000000000, m_white));
    EXPECT_TRUE(DrawLine(m_tools, m_image, 10, 0, 20, 3, m_white));
    EXPECT_EQ(Show(m_image), "#...\n.#..\n..#.\n...#\n");
}

TEST_F(Drawing, FillsRoundShapes) {
    EXPECT_TRUE(DrawFilledCircle(m_tools, m_image, 3, 3, 0, m_white));
    EXPECT_TRUE(DrawFilledCircle(m_tools, m_image, 3, 2, 2, m_white));
    EXPECT_FALSE(DrawFilledCircle(m_tools, m_image, 3, 2, -1, m_white));
    EXPECT_EQ(Show(m_image), "..##....\n.####...\n.####...\n.####...\n..##....\n........\n");

    // Large radii go beyond 32 bits on the way.
    Clear(3000, 3);
    EXPECT_TRUE(DrawFilledEllipseValue(m_tools, m_image, 1500, 1, 1400, 900, 255));
    EXPECT_EQ(Show(m_image).find('#'), 100u);
    EXPECT_EQ(Show(m_image).find("#."), 2899u);
}

TEST_F(Drawing, GivesEachPlaneItsValue) {
    BDImageMemory colour;
    ASSERT_TRUE(colour.Create(2, 2, 3, 12));
    EXPECT_TRUE(DrawFilledRectangle(m_tools, colour, 0, 0, 2, 2, std::array{10, 99999}));
    EXPECT_EQ(*colour.GetRowAs<std::uint16_t>(0, 1), 10);
    EXPECT_EQ(*colour.GetRowAs<std::uint16_t>(1, 1), 4095);
    EXPECT_EQ(*colour.GetRowAs<std::uint16_t>(2, 1), 10);
}

}  // namespace
