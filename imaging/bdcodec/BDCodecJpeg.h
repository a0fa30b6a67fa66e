#pragma once

// JPEG of 8, 12 and 16 bits, lossy and lossless. The JPEG library is built for one precision at a time, so
// there are three builds of it behind these two classes, and a compressor of our own for lossless streams.

#include <memory>

#include "imaging/bdcodec/BDCodec.h"

class BDJpegCompressor;
class BDJpegDecompressor;

class BDEncoderJpeg : public BDEncoder {
  public:
    static constexpr int DefaultQuality = 75;

    int quality = DefaultQuality;  // 0 to 100, for lossy streams
    bool lossless = false;         // streams of 16 bits are always lossless
    int precision = 0;             // of the stream: 8, 12 or 16; 0 for the smallest that holds the bits
    bool keepRowColors = false;    // lossy colour: halve it along rows only (4:2:2), not along columns too

    BDEncoderJpeg(const BDBuffer2DInfo& format, BDRowSource& source, BDCodecProgress* progress = nullptr);
    ~BDEncoderJpeg() override;

    bool IsValid() const override;
    int GetPrecision() const;
    bool IsLossless() const;
    int GetPrecisionShift() const override { return bits - GetPrecision(); }

  protected:
    int GetPassCount() const override { return IsLossless() ? 2 : 1; }
    bool BeginCompress(std::vector<std::uint8_t>& stream) override;
    bool WriteRow(int row, const std::uint8_t* samples, std::size_t bytes) override;
    bool FinishCompress() override;
    void Close() override;

  private:
    std::unique_ptr<BDJpegCompressor> m_compressor;
};

// Colour comes out as RGB. A stream that is cut short gives what is there and counts as damaged.
class BDDecoderJpeg : public BDDecoder {
  public:
    // A lossy stream that does not tell its colours is taken for YCbCr; set this when it is known to be RGB.
    bool unmarkedIsRgb = false;
    // Gives the components of a lossless stream as they are, whatever it tells.
    bool keepLosslessColors = false;

    explicit BDDecoderJpeg(BDRowSink* sink = nullptr, BDCodecProgress* progress = nullptr);
    ~BDDecoderJpeg() override;

    bool IsLossless() const override { return m_isLossless; }
    bool HasConvertedColors() const override { return components == 3 && !m_isRgb; }

  protected:
    bool ReadHeader(std::span<const std::uint8_t> stream) override;
    bool StartDecompress() override;
    bool ReadRow(int row, std::uint8_t* samples, std::size_t bytes) override;
    void Close() override;

  private:
    std::unique_ptr<BDJpegDecompressor> m_decompressor;
    bool m_isLossless = false;
    bool m_isRgb = false;
};
