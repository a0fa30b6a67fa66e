#include <gtest/gtest.h>

#include <cstring>

#include "imaging/bdcodec/BDCodecJpeg.h"

namespace {

class Ramp : public BDRowSource {
  public:
    explicit Ramp(int bits) : m_mask((1 << bits) - 1), m_bytes(bits <= 8 ? 1 : 2) {}
    static int At(int row, std::size_t i) { return static_cast<int>(row * 7 + i * 13 + i * i); }
    bool ReadRow(int row, std::uint8_t* samples, std::size_t bytes) override {
        for (std::size_t i = 0; i < bytes / m_bytes; ++i) {
            const int value = At(row, i) & m_mask;
            std::memcpy(samples + i * m_bytes, &value, m_bytes);
        }
        return true;
    }

  private:
    int m_mask;
    std::size_t m_bytes;
};

TEST(BDCodecJpeg, LosslessRoundTrip) {
    for (const int components : {1, 3}) {
        for (const int bits : {8, 12, 16}) {
            Ramp ramp(bits);
            BDEncoderJpeg encoder(BDBuffer2DInfo(37, 23, components, bits), ramp);
            encoder.lossless = true;
            encoder.comment = std::string("a\0b", 3);
            std::vector<std::uint8_t> stream;
            ASSERT_TRUE(encoder.EncodeToMemory(stream));
            BDMemoryRowSink sink;
            BDDecoderJpeg decoder(&sink);
            ASSERT_TRUE(decoder.DecodeMemory(stream.data(), stream.size()));
            EXPECT_EQ(decoder.bits, bits);
            EXPECT_EQ(decoder.GetComment(), encoder.comment);
            std::vector<std::uint8_t> row(decoder.GetRowBytes());
            for (int y = 0; y < 23; ++y) {
                ramp.ReadRow(y, row.data(), row.size());
                ASSERT_EQ(std::memcmp(row.data(), sink.pixels.data() + y * row.size(), row.size()), 0)
                    << components << " " << bits << " " << y;
            }
        }
    }
}

}  // namespace
