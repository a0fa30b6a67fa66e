#pragma once

// Compressed images, row by row: an encoder asks a BDRowSource for rows and makes a stream of them, a decoder
// gives the rows of a stream to a BDRowSink. The samples of a row are interleaved (R G B R G B ...), in one
// byte each up to 8 bits and in two above. Every format has one encoder and one decoder class; they serve
// image files, DICOM frames and streams inside other streams alike.
//
//     BDImageRowSink sink(image);
//     BDDecoderJpeg decoder(&sink);
//     if (!decoder.DecodeFile(path)) return false;
//
// Nothing here throws: damaged data, a library's error and missing memory all end as a false result.

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "imaging/bdcodec/BDBuffer.h"

class BDCodecProgress {
  public:
    virtual ~BDCodecProgress() = default;
    // 0 to 100; false stops the run, which then fails.
    virtual bool OnProgress(int /*percent*/) { return true; }
};

class BDEncoder;
class BDDecoder;

class BDRowSource {
  public:
    virtual ~BDRowSource() = default;
    virtual bool BeginRows(const BDEncoder& /*encoder*/) { return true; }
    // Rows are asked for from the top, by some encoders more than once.
    virtual bool ReadRow(int row, std::uint8_t* samples, std::size_t bytes) = 0;
};

class BDRowSink {
  public:
    virtual ~BDRowSink() = default;
    // The decoder knows size and format now. False refuses the image.
    virtual bool BeginRows(const BDDecoder& /*decoder*/) { return true; }
    // The samples may be changed in place.
    virtual bool StoreRow(int row, std::uint8_t* samples, std::size_t bytes) = 0;
    virtual bool EndRows() { return true; }
    // The run failed at any point: what has been stored is worthless.
    virtual void AbortRows() {}
};

class BDEncoder {
  public:
    int width = 0;
    int height = 0;
    int components = 0;   // 1 or 3
    int bits = 0;         // significant bits of a sample, 1 to 16
    std::string comment;  // goes into the stream where the format has a place for it; any bytes

    BDEncoder(const BDBuffer2DInfo& format, BDRowSource& source, BDCodecProgress* progress = nullptr);
    virtual ~BDEncoder() = default;
    BDEncoder(const BDEncoder&) = delete;
    BDEncoder& operator=(const BDEncoder&) = delete;

    virtual bool IsValid() const;
    // How far the source must shift samples to the right to bring them to the precision of the stream;
    // negative for left. A source whose values must not change ignores it.
    virtual int GetPrecisionShift() const { return 0; }
    int GetContainerBits() const { return bits <= 8 ? 8 : 16; }
    // One row as the source gives it, after the shift.
    std::size_t GetRowBytes() const;

    bool EncodeToMemory(std::vector<std::uint8_t>& stream);
    // An existing file is replaced only by a complete new one.
    virtual bool EncodeToFile(const std::string& path);

  protected:
    // How often the encoder has to see all rows.
    virtual int GetPassCount() const { return 1; }
    // The steps of a run, in this order. Close always comes, also after a failure.
    virtual bool BeginCompress(std::vector<std::uint8_t>& stream) = 0;
    virtual bool WriteRow(int row, const std::uint8_t* samples, std::size_t bytes) = 0;
    virtual bool FinishCompress() { return true; }
    virtual void Close() {}

  private:
    bool Compress(std::vector<std::uint8_t>& stream);

    BDRowSource& m_source;
    BDCodecProgress* m_progress;
};

class BDDecoder {
  public:
    // What the header says; 0 before a header was read.
    int width = 0;
    int height = 0;
    int components = 0;
    int bits = 0;
    int frameIndex = 0;  // the page to decode, from 0; set it before decoding

    // Without a sink only headers can be read.
    explicit BDDecoder(BDRowSink* sink = nullptr, BDCodecProgress* progress = nullptr);
    virtual ~BDDecoder() = default;
    BDDecoder(const BDDecoder&) = delete;
    BDDecoder& operator=(const BDDecoder&) = delete;

    bool DecodeMemory(const void* data, std::size_t size, bool headerOnly = false);
    bool DecodeFile(const std::string& path, bool headerOnly = false);

    int GetContainerBits() const { return (bits + 7) / 8 * 8; }
    std::size_t GetRowBytes() const;
    BDBuffer2DInfo GetFormat() const { return {width, height, components, bits}; }
    int GetPageCount() const { return m_pageCount; }
    // Text 1 differs only for TIFF: the whole description entry, with its zero bytes.
    virtual const std::string& GetComment(int /*index*/ = 0) const { return m_comment; }
    // The encoder kept every value. Else samples may lie beyond the range that the image has.
    virtual bool IsLossless() const { return true; }
    // The decoder has made RGB of other colours by itself.
    virtual bool HasConvertedColors() const { return false; }
    // The rows came out, but data was missing or wrong: part of the picture is made up.
    bool IsDamaged() const { return m_damaged; }

  protected:
    // The steps of a run, in this order. Close always comes, also after a failure.
    virtual bool ReadHeader(std::span<const std::uint8_t> stream) = 0;
    virtual bool StartDecompress() { return true; }
    virtual bool ReadRow(int row, std::uint8_t* samples, std::size_t bytes) = 0;
    virtual void Close() {}
    // Formats that give something for samples that are missing, however many these are.
    virtual bool FillsGaps() const { return false; }

    int m_pageCount = 0;
    std::string m_comment;
    bool m_damaged = false;

  private:
    bool Decompress(std::span<const std::uint8_t> stream, bool headerOnly);
    bool DecodeRows();

    BDRowSink* m_sink;
    BDCodecProgress* m_progress;
};

// Decodes into one block: packed rows of interleaved samples.
class BDMemoryRowSink : public BDRowSink {
  public:
    std::vector<std::uint8_t> pixels;

    bool BeginRows(const BDDecoder& decoder) override;
    bool StoreRow(int row, std::uint8_t* samples, std::size_t bytes) override;
    void AbortRows() override { pixels.clear(); }
};
