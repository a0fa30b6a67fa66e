#pragma once

// Pixels in memory. Every image of the suite lies in a planar buffer: one plane for each component, rows of
// samples in 1, 2 or 4 bytes, one stride for all planes. BDBuffer2D is a view and owns nothing; it stays
// usable while the BDImageMemory (or the codec) that holds the pixels is neither released nor created anew.
// Failure is a false result, and no operation leaves a half-built destination behind.

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>

#include "platform/LargeBlocks.h"

// Bytes of an image whose sizes came from outside, computed in 64 bits: height rows for each component,
// each of width samples and rounded up to the alignment. 0 when a value is not positive, when the alignment
// is no power of two, or when the image would exceed 2^31 - 1 bytes.
std::size_t CheckedImageBytes(std::int64_t width, std::int64_t height, std::int64_t components,
                              std::int64_t bytesPerSample, std::int64_t alignment = 1);

// Bits that an unsigned value needs: 0 for 0, 8 for 255, 9 for 256.
int BitsForValue(std::uint32_t value);
// The same for the magnitude of a signed value.
int BitsForSignedValue(int value);

// Divides by 2^shift, rounding toward zero; a negative shift multiplies.
int ShiftValue(int value, int shift);

// The format of one sample. Of 2 or 4 components the last is alpha.
struct BDPixelType {
    int components = 0;
    int bits = 0;  // significant bits of a sample, 1 to 32
    bool isUnsigned = true;

    int GetContainerBits() const;  // 8, 16 or 32: how a sample is stored; 0 without a valid number of bits
    int GetBytesPerSample() const { return GetContainerBits() / 8; }
    int GetMinValue() const;
    int GetMaxValue() const;  // at most 2^31 - 1, also for unsigned samples of 32 bits
    int Clamp(int value) const;
    int ClampShifted(int value, int shift) const { return Clamp(ShiftValue(value, shift)); }

    // Samples of the other format fit here unchanged: same bits and signedness, and components enough.
    bool CanHold(const BDPixelType& other) const;
    bool Equals(const BDPixelType& other) const;
};

// A pixel format with a size, without pixels.
struct BDBuffer2DInfo : BDPixelType {
    int width = 0;
    int height = 0;

    BDBuffer2DInfo() = default;
    BDBuffer2DInfo(int width, int height, int components, int bits, bool isUnsigned = true);

    void SetFormat(const BDBuffer2DInfo& other) { *this = other; }
    bool HasSameFormat(const BDBuffer2DInfo& other) const;

    // Reads the format from the header of an image file; flags as in BDImageCodec.h.
    bool Read(const std::string& path, unsigned flags = 0);
};

class BDBuffer2D;
class BDImageMemory;
struct BDRect;

// Hears how many rows are done; false stops the work, which then fails.
using BDImageProgressCallback = bool (*)(const BDBuffer2D& image, int rows, void* user);

class BDBuffer2D : public BDBuffer2DInfo {
  public:
    static constexpr int MaxPlanes = 4;
    static constexpr int NoPlane = 4;

    std::array<std::uint8_t*, MaxPlanes> plane{};  // first byte of row 0; null beyond the components
    int stride = 0;                                // bytes from row to row, in every plane

    BDBuffer2D() = default;
    // A format without planes yet.
    BDBuffer2D(int width, int height, int components, int bits, int stride, bool isUnsigned);
    BDBuffer2D(const BDBuffer2DInfo& format, int stride);
    BDBuffer2D(const BDBuffer2D&) = default;
    BDBuffer2D& operator=(const BDBuffer2D&) = default;
    virtual ~BDBuffer2D() = default;

    bool IsValid() const { return components != 0 && plane[0] != nullptr; }
    std::size_t GetRowBytes() const { return static_cast<std::size_t>(width) * GetBytesPerSample(); }
    std::uint8_t* GetRow(int planeIndex, int row) const {
        return plane[planeIndex] + static_cast<std::ptrdiff_t>(row) * stride;
    }
    template <class Sample>
    Sample* GetRowAs(int planeIndex, int row) const {
        return reinterpret_cast<Sample*>(GetRow(planeIndex, row));
    }

    bool SetPlane(void* pointer, int index);
    void ResetPlanes(int newStride);
    void ClearPlanes() { ResetPlanes(0); }
    // Takes components, bits, signedness and size; planes and stride stay.
    void SetFormat(const BDBuffer2DInfo& other) { BDBuffer2DInfo::operator=(other); }
    // This buffer can be copied into the other one.
    bool FitsInto(const BDBuffer2D& other) const;

    // Views. Each gives whether the destination is valid; it may be this buffer itself.
    // The planes at the given indices in that order; an index that does not exist is skipped.
    bool SelectPlanes(BDBuffer2D& destination, int i0, int i1, int i2, int i3) const;
    bool GetPlane(BDBuffer2D& destination, int index) const;
    int GetAlphaIndex() const;  // NoPlane without alpha
    bool GetAlphaPlane(BDBuffer2D& destination) const { return GetPlane(destination, GetAlphaIndex()); }
    bool HasAlpha() const { return GetAlphaIndex() != NoPlane; }
    // Everything but alpha; expandGray gives a grey image as three times the same plane.
    bool GetColorPlanes(BDBuffer2D& destination, bool expandGray) const;
    // The rectangle must lie inside this buffer; clip it first.
    bool GetSubBuffer(BDBuffer2D& destination, int x, int y, int width, int height) const;
    bool GetSubBuffer(BDBuffer2D& destination, const BDRect& rect) const;

    // Pixels.
    // Fills the top left part of a larger destination.
    bool CopyTo(const BDBuffer2D& destination) const;
    // A copy with memory of its own.
    bool CloneTo(BDImageMemory& destination, int alignment = 0) const;
    // Sets every sample to the value, limited to the range of the format.
    bool Fill(int value) const;
    // Samples of 1 or 2 bytes may differ by the tolerance.
    bool IsEqual(const BDBuffer2D& other, int tolerance = 0) const;
    // An image of the rectangle's size: what the rectangle covers of this buffer, the fill value elsewhere.
    bool ExtractRect(BDImageMemory& destination, const BDRect& rect, int fillValue) const;
    // One 8-bit plane of the rectangle's size: 255 where the rectangle lies on this buffer, else 0.
    bool CreateOverlapMask(BDImageMemory& destination, const BDRect& rect) const;

    // Writes an image file in the format that the extension names; flags as in BDImageCodec.h.
    bool Save(const std::string& path, BDImageProgressCallback progress, void* user,
              unsigned flags = 0) const;
    bool Save(const std::string& path, unsigned flags = 0) const {
        return Save(path, nullptr, nullptr, flags);
    }
};

// A block of bytes that is kept when the same size is asked for again.
class BDMemory {
  public:
    BDMemory() = default;
    BDMemory(BDMemory&& other) noexcept;
    BDMemory& operator=(BDMemory&& other) noexcept;

    // The block, its bytes not initialised; null, with the old block kept, when there is no memory.
    std::uint8_t* Allocate(std::size_t size);
    void Free();
    std::uint8_t* GetData() const { return m_data.get(); }
    std::size_t GetSize() const { return m_size; }
    bool Contains(const std::uint8_t* address) const;

  private:
    Platform::BlockPointer m_data;
    std::size_t m_size = 0;
};

// A buffer that owns its pixels. Constructors take a format and allocate nothing.
class BDImageMemory : public BDBuffer2D {
  public:
    BDImageMemory() = default;
    explicit BDImageMemory(const BDBuffer2DInfo& format) : BDBuffer2D(format, 0) {}
    BDImageMemory(int width, int height, int components, int bits, bool isUnsigned = true)
        : BDBuffer2D(width, height, components, bits, 0, isUnsigned) {}
    BDImageMemory(const BDImageMemory&) = delete;
    BDImageMemory& operator=(const BDImageMemory&) = delete;
    BDImageMemory(BDImageMemory&& other) noexcept;
    BDImageMemory& operator=(BDImageMemory&& other) noexcept;

    // Planes for the present format, not initialised. Rows start at multiples of the alignment, a power of
    // two; 0 means 32. Changes nothing on failure.
    bool Allocate(int alignment = 0);
    bool AllocateChecked(int alignment = 0) { return Allocate(alignment); }
    // Takes the format and allocates; empty on failure.
    bool Create(const BDBuffer2DInfo& format, int alignment = 0);
    bool Create(int width, int height, int components, int bits, int alignment = 0);
    // Frees the pixels; FreeMemory keeps bits and size, Release clears them too.
    void FreeMemory();
    void Release();

  private:
    friend class BDBuffer2D;
    BDMemory m_memory;
};

// An image that can be loaded from a file.
class BDImage : public BDImageMemory {
  public:
    using BDImageMemory::BDImageMemory;

    // Flags as in BDImageCodec.h.
    bool Load(const std::string& path, BDImageProgressCallback progress = nullptr, void* user = nullptr,
              unsigned flags = 0);
    bool Read(const std::string& path, unsigned flags = 0) { return Load(path, nullptr, nullptr, flags); }
};

struct BDSize {
    int width = 0;
    int height = 0;

    BDSize() = default;
    BDSize(int width, int height);  // negative sizes become 0
};

struct BDRect {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;

    BDRect() = default;
    BDRect(int x, int y, int width, int height);  // negative sizes become 0
    static BDRect FromBuffer(const BDBuffer2DInfo& buffer) { return {0, 0, buffer.width, buffer.height}; }

    bool IsEmpty() const { return width <= 0 || height <= 0; }
    // Keeps what both cover; without any, the size becomes 0 and the result false.
    bool Intersect(const BDRect& other);
    // As Intersect, but nothing left is (0, 0, 0, 0), and an empty rectangle inside the bounds may stay.
    bool ClipTo(const BDRect& bounds);
    // Grows to multiples of the steps; a step below 2 leaves its direction alone. True when not empty.
    bool AlignToGrid(int stepX, int stepY);
    void Offset(int dx, int dy);
    // Moves the edges outward; (0, 0, 0, 0) when nothing is left.
    void Inflate(int left, int top, int right, int bottom);
    bool IsInside(const BDRect& other) const;
    bool operator==(const BDRect& other) const;

    // A view of the rectangle, aligned to the steps and clipped to the source; false when nothing is left.
    bool GetAlignedSubBuffer(const BDBuffer2D& source, BDBuffer2D& destination, int stepX = 1,
                             int stepY = 1) const;
};
