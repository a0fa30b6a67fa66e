#include "processing/chain/PostProcessor.h"

#include <map>

#include "processing/chain/ChainTesting.h"
#include "testing/TestSupport.h"

namespace {

const std::map<int, std::string> kPamflip = {{Id::FLIP_V, "-lr"},
                                             {Id::FLIP_H, "-tb"},
                                             {Id::ROTATE_180, "-r180"},
                                             {Id::ROTATE_90R, "-cw"},
                                             {Id::ROTATE_90L, "-ccw"}};

std::string ToPgm(const BDBuffer2D& image) {
    std::string pgm = "P5\n" + std::to_string(image.width) + " " + std::to_string(image.height) + "\n255\n";
    for (int y = 0; y < image.height; ++y) pgm.append(image.GetRowAs<char>(0, y), image.width);
    return pgm;
}

// There are only eight pictures, so the witness is asked forty times.
std::string Pamflip(const std::string& pgm, int operation) {
    static std::map<std::pair<std::string, int>, std::string> known;
    std::string& result = known[{pgm, operation}];
    if (result.empty()) {
        result =
            Testing::RunTool("printf %s " + Testing::Quote(pgm) + " | pamflip " + kPamflip.at(operation));
    }
    return result;
}

void ExpectPicture(const PostProcessor& processor, const BDBuffer2D& input, const std::string& expected) {
    EXPECT_EQ(ToPgm(*processor.GetOutput()), expected);
    std::string described = ToPgm(input);
    for (const int id : {Id::FLIP_V, Id::ROTATE_180, Id::ROTATE_90R}) {
        if (processor.GetState(id)) described = Pamflip(described, id);
    }
    EXPECT_EQ(described, expected);
}

TEST(PostProcessor, TurnsAsNetpbmDoes) {
    const TestImage image(3, 2, 1, 8, [](int x, int y, int) { return 'a' + 3 * y + x; });
    for (int sequence = 0; sequence < 6 * 6 * 6 * 6; ++sequence) {
        SCOPED_TRACE(sequence);
        PostProcessor watched;
        PostProcessor blind;
        ASSERT_TRUE(watched.SetInput(&image) && blind.SetInput(&image));
        std::string expected = ToPgm(image);
        for (int digits = sequence; digits > 0; digits /= 6) {
            if (digits % 6 == 0) continue;
            const int operation = Id::FLIP_H + digits % 6 - 1;
            expected = Pamflip(expected, operation);
            ASSERT_TRUE(watched.AddOperation(operation) && blind.AddOperation(operation));
            watched.Process(false);
            ExpectPicture(watched, image, expected);
        }
        blind.Process(false);
        ExpectPicture(blind, image, expected);
        watched.Process(true);
        ExpectPicture(watched, image, expected);
    }
}

TEST(PostProcessor, AFailedOperationLeavesPictureAndStateAlone) {
    const TestImage image(3, 2, 1, 32, [](int x, int, int) { return x; });  // too deep to turn
    PostProcessor processor;
    EXPECT_FALSE(processor.AddOperation(Id::NEGATIVE));
    ASSERT_TRUE(processor.SetInput(&image) && processor.AddOperation(Id::ROTATE_90R));
    processor.Process(false);
    EXPECT_EQ(processor.GetOutput(), &image);
    EXPECT_TRUE(processor.IsEmpty());
}

TEST(PostProcessor, MirrorsAreSwitchedAndTurnsAddUp) {
    const TestImage image(3, 2, 1, 8, [](int x, int y, int) { return 'a' + 3 * y + x; });
    TestProcessor processor(image, DeviceFamily::KNOWN_IO);
    for (const int id : {Id::FLIP_V, Id::FLIP_V, Id::ROTATE_90R, Id::ROTATE_90R, Id::ROTATE_90R}) {
        processor.Enable(id);
    }
    processor.Enable(Id::ROTATE_90R, false);
    EXPECT_EQ(ToPgm(processor.Picture()), "P5\n2 3\n255\nadbecf");
    int flip = 0;
    int rotation = 0;
    EXPECT_TRUE(processor.GetFlipState(flip) && processor.GetRotationState(rotation));
    EXPECT_EQ(std::pair(flip, rotation), std::pair(1, 3));
}

}  // namespace
