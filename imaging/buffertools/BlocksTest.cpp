#include "imaging/buffertools/Blocks.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <atomic>
#include <cstdlib>
#include <stdexcept>

namespace {

// Notes the tiles, from their addresses; one of them may fail.
class TileRecorder : public BDBlocks2D {
  public:
    explicit TileRecorder(const BDBuffer2D& image, int failing = -1) : m_image(image), m_failing(failing) {}

    bool ProcessBlock(const BDBuffer2D& source, const BDBuffer2D&, int index) override {
        const auto place = static_cast<int>(source.plane[0] - m_image.plane[0]);
        if (index < static_cast<int>(tiles.size())) {
            tiles[index] = {place % m_image.stride, place / m_image.stride, source.width, source.height};
        }
        ++calls;
        if (index == m_failing) throw std::runtime_error("tile");
        return true;
    }
    void Finish() override { ++finished; }

    std::vector<std::array<int, 4>> tiles = std::vector<std::array<int, 4>>(16);
    std::atomic<int> calls{0};
    int finished = 0;

  private:
    const BDBuffer2D& m_image;
    const int m_failing;
};

using Tiles = std::vector<std::array<int, 4>>;

struct SplitCase {
    int width, height, countX, countY, overlapX, overlapY;
    bool inPlace;
    Tiles tiles;
};

TEST(Blocks, CoverTheImage) {
    const SplitCase cases[] = {
        {1000, 10, 1, 4, 0, 0, true, {{0, 0, 1000, 3}, {0, 3, 1000, 3}, {0, 6, 1000, 3}, {0, 9, 1000, 1}}},
        {1024, 5, 4, 1, 2, 0, false, {{0, 0, 258, 5}, {256, 0, 258, 5}, {512, 0, 258, 5}, {768, 0, 256, 5}}},
        {1024, 5, 4, 1, 2, 0, true, {{0, 0, 1024, 5}}},  // overlapping tiles would read what others wrote
        {3, 5, 5, 1, 0, 0, false, {{0, 0, 3, 5}}},       // fewer columns than tiles
        {64, 64, 0, 0, 0, 0, false, {{0, 0, 64, 64}}},   // nobody allowed parallel work
    };
    for (const SplitCase& c : cases) {
        BDImageMemory source, destination;
        ASSERT_TRUE(source.Create(c.width, c.height, 1, 8) && destination.Create(source));
        TileRecorder blocks(source);
        ASSERT_TRUE(blocks.Split(source, c.inPlace ? source : destination, c.countX, c.countY, c.overlapX,
                                 c.overlapY));
        ASSERT_TRUE(blocks.Run(true));
        blocks.tiles.resize(blocks.GetBlockCount());
        EXPECT_EQ(blocks.tiles, c.tiles) << c.width << " x " << c.height;
    }
}

TEST(Blocks, FailureEndsTheRunButNotTheOtherThreads) {
    BDImageMemory image;
    ASSERT_TRUE(image.Create(8, 8, 1, 8));
    for (const bool parallel : {false, true}) {
        SetParallelEnabled(parallel);
        TileRecorder blocks(image, 1);
        ASSERT_TRUE(blocks.Split(image, image, 1, 4, 0, 0));
        EXPECT_FALSE(blocks.Run(true));
        EXPECT_EQ(blocks.calls, parallel ? 4 : 2);
        EXPECT_EQ(blocks.finished, 1);
    }
    SetParallelEnabled(false);
}

TEST(Blocks, EnvironmentForbidsParallelWork) {
    const std::pair<const char*, bool> cases[] = {{"yes", true}, {"10", true}, {"TRUE", false}, {"1", false}};
    for (const auto& [value, allowed] : cases) {
        ::setenv("FORCE_DISABLE_BLOCKS_PARALLEL", value, 1);
        EXPECT_EQ(SetParallelEnabled(true), allowed) << value;
    }
    ::unsetenv("FORCE_DISABLE_BLOCKS_PARALLEL");
    EXPECT_FALSE(IsParallelEnabled()) << "off for good until someone turns it on again";
}

TEST(Blocks, CopyBufferRepeatsPlanes) {
    BDImageMemory grey, colour;
    ASSERT_TRUE(grey.Create(5, 3, 1, 12) && colour.Create(7, 4, 3, 12));
    grey.Fill(1234);
    colour.Fill(7);
    const BufferTools* tools = GetBufferTools();
    const auto samples = [&] {
        return std::array{*colour.GetRowAs<std::uint16_t>(0, 2), *colour.GetRowAs<std::uint16_t>(2, 2),
                          colour.GetRowAs<std::uint16_t>(0, 2)[5]};
    };
    EXPECT_TRUE(CopyPlanes(tools, grey, colour));
    EXPECT_THAT(samples(), testing::ElementsAre(1234, 7, 7));
    EXPECT_TRUE(CopyBuffer(tools, grey, colour, true));
    EXPECT_THAT(samples(), testing::ElementsAre(1234, 1234, 7));
    EXPECT_FALSE(CopyBuffer(tools, colour, grey));
    BDImageMemory deep, copy;
    ASSERT_TRUE(deep.Create(5, 3, 1, 32) && copy.Create(deep));
    EXPECT_FALSE(CopyBuffer(tools, deep, copy));
}

}  // namespace
