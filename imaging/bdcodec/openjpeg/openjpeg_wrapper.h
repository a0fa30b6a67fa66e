#pragma once

// JPEG 2000, as a bare codestream or in the JP2 file format. Streams are written lossless.

#include <memory>

#include "imaging/bdcodec/BDCodec.h"

class BDEncoderJpeg2000 : public BDEncoder {
  public:
    int precision = 0;      // bits that the stream says; 0 for whole bytes: an image of 12 bits becomes one of 16
    bool isSigned = false;  // samples are two's complement in their container

    BDEncoderJpeg2000(const BDBuffer2DInfo& format, BDRowSource& source, BDCodecProgress* progress = nullptr);
    ~BDEncoderJpeg2000() override;

    // The JP2 format for the extension jp2, else a codestream.
    bool EncodeToFile(const std::string& path) override;

  protected:
    bool BeginCompress(std::vector<std::uint8_t>& stream) override;
    bool WriteRow(int row, const std::uint8_t* samples, std::size_t bytes) override;
    bool FinishCompress() override;
    void Close() override;

  private:
    struct State;
    std::unique_ptr<State> m_state;
    bool m_writeJp2 = false;
};

class BDDecoderJpeg2000 : public BDDecoder {
  public:
    explicit BDDecoderJpeg2000(BDRowSink* sink = nullptr, BDCodecProgress* progress = nullptr);
    ~BDDecoderJpeg2000() override;

    bool IsLossless() const override { return m_isLossless; }
    bool HasConvertedColors() const override { return m_hasConvertedColors; }

  protected:
    bool ReadHeader(std::span<const std::uint8_t> stream) override;
    bool StartDecompress() override;
    bool ReadRow(int row, std::uint8_t* samples, std::size_t bytes) override;
    void Close() override;

  private:
    // Takes size and precision from the library's image.
    bool TakeFormat();

    struct State;
    std::unique_ptr<State> m_state;
    bool m_isLossless = true;
    bool m_hasConvertedColors = false;
};
