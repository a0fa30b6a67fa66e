// Turns and mirrors against netpbm's pamflip.

#include <gtest/gtest.h>

#include <sstream>
#include <vector>

#include "imaging/buffertools/BufferTools.h"
#include "testing/TestSupport.h"

namespace {

struct Picture {
    int width, height;
    std::vector<std::uint16_t> samples;

    Picture(int width, int height) : width(width), height(height), samples(width * height) {}
    int Stride() const { return width * 2; }
};

Picture Flip(const Picture& picture, const std::string& option) {
    std::ostringstream text;
    text << "P2 " << picture.width << ' ' << picture.height << " 65535\n";
    for (const std::uint16_t sample : picture.samples) text << sample << '\n';
    const Testing::TempFolder folder;
    Testing::WriteBytes(folder.File("in.pgm"), text.str());
    std::istringstream result(
        Testing::RunTool("pamflip " + option + " -plain " + Testing::Quote(folder.File("in.pgm"))));
    std::string kind;
    int width = 0, height = 0, largest = 0;
    result >> kind >> width >> height >> largest;
    Picture flipped(width, height);
    for (std::uint16_t& sample : flipped.samples) result >> sample;
    return flipped;
}

struct Case {
    const char* option;
    bool (BufferTools::*kernel)(const std::uint16_t*, std::uint16_t*, int, int, int, int, int) const;
    int code;
};

constexpr Case kCases[] = {
    {"-lr", &BufferTools::Mirror16u, 1},   {"-tb", &BufferTools::Mirror16u, 2},
    {"-r180", &BufferTools::Mirror16u, 3}, {"-r180", &BufferTools::Rotate16u, 2},
    {"-cw", &BufferTools::Rotate16u, 3},   {"-ccw", &BufferTools::Rotate16u, 1},
};

TEST(KernelsGeometry, TurnsAndMirrorsLikeNetpbm) {
    for (const auto& [width, height] : {std::pair{3, 2}, {71, 45}}) {
        Picture picture(width, height);
        for (std::size_t i = 0; i < picture.samples.size(); ++i)
            picture.samples[i] = static_cast<std::uint16_t>(i * 17);
        for (const Case& c : kCases) {
            const Picture expected = Flip(picture, c.option);
            Picture result(expected.width, expected.height);
            ASSERT_TRUE((GetBufferTools()->*c.kernel)(picture.samples.data(), result.samples.data(), width,
                                                      height, c.code, picture.Stride(), result.Stride()));
            EXPECT_EQ(result.samples, expected.samples) << c.option;

            if (c.code % 2 == 1 && expected.width != width) continue;
            Picture inPlace(picture);
            ASSERT_TRUE((GetBufferTools()->*c.kernel)(inPlace.samples.data(), inPlace.samples.data(), width,
                                                      height, c.code, inPlace.Stride(), inPlace.Stride()));
            EXPECT_EQ(inPlace.samples, expected.samples) << c.option << " in place";
        }
    }
}

}  // namespace
