#include <gtest/gtest.h>

#include <memory>
#include <vector>

#include "imaging/bdcodec/BDCodecJpeg.h"
#include "imaging/bdcodec/BDImageFrontEnds.h"
#include "imaging/bdcodec/CharlsCodec.h"
#include "imaging/bdcodec/TestImages.h"
#include "imaging/bdcodec/openjpeg/openjpeg_wrapper.h"
#include "imaging/bdcodec/pnm/PnmWrapper.h"
#include "imaging/bdcodec/tiff/TiffWrapper.h"

namespace {

struct Codec {
    const char* name;
    std::unique_ptr<BDEncoder> (*makeEncoder)(const BDBuffer2D& image, BDRowSource& source,
                                              BDCodecProgress* progress);
    std::unique_ptr<BDDecoder> (*makeDecoder)(BDRowSink* sink, BDCodecProgress* progress);
};

template <class Encoder, class Decoder>
constexpr Codec MakeCodec(const char* name) {
    return {name,
            [](const BDBuffer2D& image, BDRowSource& source,
               BDCodecProgress* progress) -> std::unique_ptr<BDEncoder> {
                auto encoder = std::make_unique<Encoder>(image, source, progress);
                if constexpr (std::is_same_v<Encoder, BDEncoderJpeg>) encoder->lossless = true;
                return encoder;
            },
            [](BDRowSink* sink, BDCodecProgress* progress) -> std::unique_ptr<BDDecoder> {
                return std::make_unique<Decoder>(sink, progress);
            }};
}

constexpr Codec codecs[] = {
    MakeCodec<BDEncoderJpeg, BDDecoderJpeg>("JPEG"), MakeCodec<BDEncoderJpegLS, BDDecoderJpegLS>("JPEG-LS"),
    MakeCodec<BDEncoderJpeg2000, BDDecoderJpeg2000>("JPEG 2000"),
    MakeCodec<BDEncoderTiff, BDDecoderTiff>("TIFF"), MakeCodec<BDEncoderPnm, BDDecoderPnm>("PNM")};

std::vector<std::uint8_t> Encode(const Codec& codec, const BDBuffer2D& image,
                                 BDCodecProgress* progress = nullptr) {
    BDImageRowSource source(image);
    std::vector<std::uint8_t> stream;
    EXPECT_EQ(codec.makeEncoder(image, source, progress)->EncodeToMemory(stream), progress == nullptr);
    return stream;
}

TEST(BDCodec, KeepsEverySample) {
    constexpr struct {
        int width, height, components, bits;
    } formats[] = {{1, 1, 1, 8},    {37, 23, 1, 8}, {37, 23, 3, 8},
                   {40, 33, 1, 12}, {5, 64, 3, 16}, {64, 64, 1, 16}};
    for (const Codec& codec : codecs) {
        for (const auto& format : formats) {
            SCOPED_TRACE(testing::Message() << codec.name << ": " << format.width << " x " << format.height
                                            << ", " << format.components << " of " << format.bits);
            BDImage image;
            MakeTestImage(image, format.width, format.height, format.components, format.bits);
            const std::vector<std::uint8_t> stream = Encode(codec, image);
            BDImage result;
            BDImageRowSink sink(result);
            ASSERT_TRUE(codec.makeDecoder(&sink, nullptr)->DecodeMemory(stream.data(), stream.size()));
            // Some formats make 16 bits of 12.
            result.bits = image.bits;
            EXPECT_TRUE(image.HasSameFormat(result) && image.IsEqual(result));
        }
    }
}

// Damaged streams may give a picture or fail; the sanitizers watch.
TEST(BDCodec, SurvivesDamagedStreams) {
    BDImage image;
    MakeTestImage(image, 33, 34, 3, 8);
    for (const Codec& codec : codecs) {
        SCOPED_TRACE(codec.name);
        const std::vector<std::uint8_t> stream = Encode(codec, image);
        const auto decode = [&](std::vector<std::uint8_t> damaged) {
            BDImage result;
            BDImageRowSink sink(result);
            const auto decoder = codec.makeDecoder(&sink, nullptr);
            const bool done = decoder->DecodeMemory(damaged.data(), damaged.size());
            EXPECT_EQ(done, result.IsValid());
            return done && !decoder->IsDamaged();
        };
        ASSERT_TRUE(decode(stream));
        for (std::size_t size = 0; size + 2 < stream.size(); size += 1 + size / 8) {
            EXPECT_FALSE(decode({stream.begin(), stream.begin() + size})) << size;
        }
        for (std::size_t i = 0; i < stream.size(); i += 1 + i / 16) {
            std::vector<std::uint8_t> changed = stream;
            changed[i] ^= 0x55;
            decode(changed);
        }
    }
}

class CountingProgress : public BDCodecProgress {
  public:
    std::vector<int> percents;
    int stopAt = 101;
    bool OnProgress(int percent) override {
        percents.push_back(percent);
        return percent < stopAt;
    }
};

TEST(BDCodec, ReportsProgressAndStops) {
    BDImage image;
    MakeTestImage(image, 9, 3, 1, 8);
    for (const Codec& codec : codecs) {
        SCOPED_TRACE(codec.name);
        const std::vector<std::uint8_t> stream = Encode(codec, image);
        BDImage result;
        BDImageRowSink sink(result);
        CountingProgress progress;
        const auto decoder = codec.makeDecoder(&sink, &progress);
        EXPECT_TRUE(decoder->DecodeMemory(stream.data(), stream.size(), true));
        EXPECT_TRUE(progress.percents.empty());
        EXPECT_TRUE(decoder->DecodeMemory(stream.data(), stream.size()));
        EXPECT_EQ(progress.percents, (std::vector{0, 33, 66, 100, 100}));
        progress.stopAt = 66;
        EXPECT_FALSE(decoder->DecodeMemory(stream.data(), stream.size()));
        EXPECT_FALSE(result.IsValid());
        EXPECT_TRUE(Encode(codec, image, &progress).empty());
    }
}

}  // namespace
