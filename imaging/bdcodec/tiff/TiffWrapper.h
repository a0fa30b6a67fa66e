#pragma once

// TIFF. Files of several pages can be read; one page is written. The image description may hold any bytes:
// the maker's own files keep a block of data in it.

#include <memory>

#include "imaging/bdcodec/BDCodec.h"

class BDEncoderTiff : public BDEncoder {
  public:
    enum Compression { Uncompressed = 0, Lzw = 1, LzwWithPredictor = 2 };

    Compression compression = Lzw;
    bool scaleToContainer = false;  // stretch the samples over the whole 8 or 16 bits
    bool write8Bits = false;

    BDEncoderTiff(const BDBuffer2DInfo& format, BDRowSource& source, BDCodecProgress* progress = nullptr);
    ~BDEncoderTiff() override;

    int GetPrecisionShift() const override;

  protected:
    bool BeginCompress(std::vector<std::uint8_t>& stream) override;
    bool WriteRow(int row, const std::uint8_t* samples, std::size_t bytes) override;
    bool FinishCompress() override;
    void Close() override;

  private:
    bool HasBinaryComment() const { return comment.size() > 1 && comment.find('\0') != std::string::npos; }

    struct State;
    std::unique_ptr<State> m_state;
};

// Gives grey or RGB: palettes are applied, alpha is dropped, and black is always 0.
class BDDecoderTiff : public BDDecoder {
  public:
    explicit BDDecoderTiff(BDRowSink* sink = nullptr, BDCodecProgress* progress = nullptr);
    ~BDDecoderTiff() override;

    // 0: the description of the page as a text. 1: all bytes of the file's first description.
    const std::string& GetComment(int index = 0) const override {
        return index == 0 ? m_comment : m_rawComment;
    }
    // The number that the decoded page gives itself, or else its index.
    int GetPageNumber() const { return m_pageNumber; }

  protected:
    bool ReadHeader(std::span<const std::uint8_t> stream) override;
    bool StartDecompress() override;
    bool ReadRow(int row, std::uint8_t* samples, std::size_t bytes) override;
    void Close() override;

  private:
    bool ReadFormat();
    bool DecodeJpeg();
    bool DecodePlanes();
    bool IsMakersDescription() const;

    struct State;
    std::unique_ptr<State> m_state;
    std::string m_rawComment;
    int m_pageNumber = 0;
};
