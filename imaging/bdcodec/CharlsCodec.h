#pragma once

// JPEG-LS. Streams are written lossless, with samples of whole bytes: an image of 12 bits becomes one of 16.

#include <memory>

#include "imaging/bdcodec/BDCodec.h"

namespace charls {
class jpegls_decoder;
}

class BDEncoderJpegLS : public BDEncoder {
  public:
    using BDEncoder::BDEncoder;

  protected:
    bool BeginCompress(std::vector<std::uint8_t>& stream) override;
    bool WriteRow(int row, const std::uint8_t* samples, std::size_t bytes) override;
    bool FinishCompress() override;
    void Close() override;

  private:
    std::vector<std::uint8_t>* m_stream = nullptr;
    std::vector<std::uint8_t> m_pixels;
};

class BDDecoderJpegLS : public BDDecoder {
  public:
    explicit BDDecoderJpegLS(BDRowSink* sink = nullptr, BDCodecProgress* progress = nullptr);
    ~BDDecoderJpegLS() override;

    bool IsLossless() const override { return m_isLossless; }

  protected:
    bool ReadHeader(std::span<const std::uint8_t> stream) override;
    bool StartDecompress() override;
    bool ReadRow(int row, std::uint8_t* samples, std::size_t bytes) override;
    void Close() override;

  private:
    std::unique_ptr<charls::jpegls_decoder> m_decoder;
    std::vector<std::uint8_t> m_endedStream;
    BDMemory m_pixels;
    bool m_isLossless = true;
    bool m_isPlanar = false;
};
