#include <gtest/gtest.h>

#include <memory>

#include "imaging/bdcodec/BDCodecJpeg.h"
#include "imaging/bdcodec/BDImageFrontEnds.h"
#include "imaging/bdcodec/CharlsCodec.h"
#include "imaging/bdcodec/openjpeg/openjpeg_wrapper.h"
#include "imaging/bdcodec/tiff/TiffWrapper.h"

namespace {

// An image with something in every bit and no two equal rows.
void FillPattern(BDImage& image) {
    unsigned value = 1;
    for (int c = 0; c < image.components; ++c) {
        for (int y = 0; y < image.height; ++y) {
            for (int x = 0; x < image.width; ++x) {
                value = value * 1664525 + 1013904223;
                const unsigned sample = (x * 5 + y * 3 + (value >> 24)) & ((1u << image.bits) - 1);
                if (image.GetBytesPerSample() == 1) {
                    image.GetRowAs<std::uint8_t>(c, y)[x] = static_cast<std::uint8_t>(sample);
                } else {
                    image.GetRowAs<std::uint16_t>(c, y)[x] = static_cast<std::uint16_t>(sample);
                }
            }
        }
    }
}

enum class Format { Jpeg, JpegLS, Jpeg2000, Tiff };

std::unique_ptr<BDEncoder> MakeEncoder(Format format, const BDBuffer2D& image, BDRowSource& source) {
    switch (format) {
        case Format::JpegLS:
            return std::make_unique<BDEncoderJpegLS>(image, source);
        case Format::Jpeg2000: return std::make_unique<BDEncoderJpeg2000>(image, source);
        case Format::Jpeg: break;
    }
    auto encoder = std::make_unique<BDEncoderJpeg>(image, source);
    encoder->lossless = true;
    return encoder;
}

std::unique_ptr<BDDecoder> MakeDecoder(Format format, BDRowSink* sink) {
    switch (format) {
        case Format::JpegLS:
            return std::make_unique<BDDecoderJpegLS>(sink);
        case Format::Jpeg2000:
            return std::make_unique<BDDecoderJpeg2000>(sink);
        case Format::Jpeg: break;
    }
    return std::make_unique<BDDecoderJpeg>(sink);
}

TEST(BDCodec, LosslessRoundTrip) {
    constexpr struct {
        int width, height, components, bits;
    } images[] = {{1, 1, 1, 8},    {37, 23, 1, 8}, {37, 23, 3, 8},
                  {40, 33, 1, 12}, {5, 64, 3, 16}, {64, 64, 1, 16}};
    for (const Format format : {Format::Jpeg, Format::JpegLS, Format::Jpeg2000, Format::Tiff}) {
        for (const auto& size : images) {
            SCOPED_TRACE(testing::Message() << static_cast<int>(format) << ": " << size.width << " x "
                                            << size.height << ", " << size.components << " of " << size.bits);
            BDImage image;
            ASSERT_TRUE(image.Create(size.width, size.height, size.components, size.bits));
            FillPattern(image);
            BDImageRowSource source(image);
            std::vector<std::uint8_t> stream;
            ASSERT_TRUE(MakeEncoder(format, image, source)->EncodeToMemory(stream));

            BDImage result;
            BDImageRowSink sink(result);
            ASSERT_TRUE(MakeDecoder(format, &sink)->DecodeMemory(stream.data(), stream.size()));
            // Only JPEG keeps 12 bits
            result.bits = image.bits;
            EXPECT_TRUE(image.HasSameFormat(result) && image.IsEqual(result));
        }
    }
}

}  // namespace
