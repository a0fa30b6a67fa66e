#pragma once

// The Netpbm formats. Raw greymaps and pixmaps are written; all seven kinds are read, PAM when it is grey or
// RGB. What is wrong with a file goes to the debug log in Netpbm's own words.

#include "imaging/bdcodec/BDCodec.h"

class BDEncoderPnm : public BDEncoder {
  public:
    using BDEncoder::BDEncoder;
    bool IsValid() const override { return bits >= 8 && BDEncoder::IsValid(); }

  protected:
    bool BeginCompress(std::vector<std::uint8_t>& stream) override;
    bool WriteRow(int row, const std::uint8_t* samples, std::size_t bytes) override;

  private:
    std::vector<std::uint8_t>* m_stream = nullptr;
};

class BDDecoderPnm : public BDDecoder {
  public:
    using BDDecoder::BDDecoder;

  protected:
    bool ReadHeader(std::span<const std::uint8_t> stream) override;
    bool StartDecompress() override;
    bool ReadRow(int row, std::uint8_t* samples, std::size_t bytes) override;

    bool FillsGaps() const override { return !m_isRaw; }

  private:
    std::span<const std::uint8_t> m_data;  // what follows the header
    bool m_isBitmap = false;
    bool m_isRaw = false;
};
