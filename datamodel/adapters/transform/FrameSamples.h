#pragma once

// The samples of a frame row by row, whatever their layout. All transformers work on rows of interleaved
// samples in the width of Bits Allocated; these classes bring them in and out of frames.

#include <cstdint>
#include <optional>

#include "datamodel/codes/PixelTerms.h"
#include "datamodel/values/PixelFrames.h"

namespace BrelmontDental::DataModule::DataTransformerModule {

struct FrameFormat {
    int width;
    int height;
    int samplesPerPixel;  // 1 or 3
    int bytesPerSample;   // 1 or 2
    int bitsStored;
    bool isSigned;

    // Nothing for a description with gaps or of pixels that no transformer takes.
    static std::optional<FrameFormat> FromDescription(const PixelDescription& description);

    std::size_t GetRowSamples() const { return static_cast<std::size_t>(width) * samplesPerPixel; }
    std::size_t GetRowBytes() const { return GetRowSamples() * bytesPerSample; }
    // Bytes of a row in a fragment of this layout, without a gap to the next.
    int GetPackedStride(int layout) const {
        return width * bytesPerSample * (layout == Interlacing::Planes ? 1 : samplesPerPixel);
    }
};

// Gives the rows of a decoded frame from the top.
class FrameReader {
  public:
    // The frame must outlive the reader.
    FrameReader(const FrameDataType& frame, const FrameFormat& format);

    // False when the frame does not cover its pixels.
    bool IsValid() const;
    void ReadRow(int row, std::uint8_t* samples) const;

  private:
    const std::uint8_t* GetRow(int plane, int row) const;

    const FrameDataType& m_frame;
    FrameFormat m_format;
    int m_layout;
    std::ptrdiff_t m_stride;
};

// Takes rows into a block of the wanted layout.
class FrameWriter {
  public:
    FrameWriter(const FrameFormat& format, int layout, int rowStride);

    // False when there is no memory.
    bool IsValid() const { return m_block.GetData() != nullptr; }
    const FrameFormat& GetFormat() const { return m_format; }
    void WriteRow(int row, const std::uint8_t* samples);
    // Puts the block into the frame, in place of its fragments: one for each plane, or one for all.
    void MoveTo(FrameDataType& frame);
    // The whole block: colour planes one after another.
    PointerDataType TakeBlock() { return PointerDataType(std::move(m_block)); }

  private:
    FrameFormat m_format;
    int m_layout;
    std::ptrdiff_t m_stride;
    std::size_t m_planeBytes;
    SmartBuffer m_block;
};

// The samples are Y, Cb and Cr, one of each for every pixel once decoded.
inline bool IsYbr(PhotometricInterpretation::Enum colors) {
    return colors == PhotometricInterpretation::YBR_FULL || colors == PhotometricInterpretation::YBR_FULL_422;
}

// Makes RGB of a row of Y, Cb and Cr with 8 bits.
void ConvertYbrRow(std::uint8_t* samples, int width);

}  // namespace BrelmontDental::DataModule::DataTransformerModule
