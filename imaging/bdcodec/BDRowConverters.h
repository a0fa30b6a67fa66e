#pragma once

// Rows between planar buffers and the interleaved rows of the codecs, with a change of sample width and
// precision on the way. Samples are unsigned integers of 8, 16 or 32 bits; strides are in bytes and may be
// negative. A positive shift lowers the precision (12 bits to 8: 4), a negative one raises it, and without a
// shift samples keep their value as far as they fit.

#include <array>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <type_traits>

#include "imaging/bdcodec/BDBuffer.h"

namespace BDRowConverters {

// Calls the action with the function that converts one sample, so that loops are compiled for each kind.
template <class Source, class Destination, class Action>
void WithConvertor(int shift, Action&& action) {
    const int count = (shift < 0 ? -shift : shift) & 31;
    if (shift == 0) {
        action([](Source sample) { return static_cast<Destination>(sample); });
    } else if (shift > 0) {
        action([count](Source sample) { return static_cast<Destination>(std::uint32_t{sample} >> count); });
    } else {
        action([count](Source sample) { return static_cast<Destination>(std::uint32_t{sample} << count); });
    }
}

}  // namespace BDRowConverters

template <class Source, class Destination>
void ConvertRows(const void* source, void* destination, int samples, int rows, std::ptrdiff_t sourceStride,
                 std::ptrdiff_t destinationStride, int shift = 0) {
    const auto* from = static_cast<const std::uint8_t*>(source);
    auto* to = static_cast<std::uint8_t*>(destination);
    if (std::is_same_v<Source, Destination> && shift == 0) {
        const std::size_t bytes = sizeof(Source) * samples;
        for (int i = 0; i < rows; ++i) {
            std::memcpy(to + i * destinationStride, from + i * sourceStride, bytes);
        }
        return;
    }
    BDRowConverters::WithConvertor<Source, Destination>(shift, [&](auto convert) {
        for (int i = 0; i < rows; ++i) {
            const auto* in = reinterpret_cast<const Source*>(from + i * sourceStride);
            auto* out = reinterpret_cast<Destination*>(to + i * destinationStride);
            for (int x = 0; x < samples; ++x) out[x] = convert(in[x]);
        }
    });
}

// Three planes to pixels of three samples.
template <class Source, class Destination>
void InterlaceRows(const std::array<const void*, 3>& planes, void* destination, int width, int rows,
                   std::ptrdiff_t sourceStride, std::ptrdiff_t destinationStride, int shift = 0) {
    BDRowConverters::WithConvertor<Source, Destination>(shift, [&](auto convert) {
        for (int i = 0; i < rows; ++i) {
            const auto row = [&](int plane) {
                return reinterpret_cast<const Source*>(static_cast<const std::uint8_t*>(planes[plane]) +
                                                       i * sourceStride);
            };
            const Source *first = row(0), *second = row(1), *third = row(2);
            auto* out = reinterpret_cast<Destination*>(static_cast<std::uint8_t*>(destination) +
                                                       i * destinationStride);
            for (int x = 0; x < width; ++x) {
                out[3 * x] = convert(first[x]);
                out[3 * x + 1] = convert(second[x]);
                out[3 * x + 2] = convert(third[x]);
            }
        }
    });
}

// Pixels of three samples to three planes.
template <class Source, class Destination>
void DeinterlaceRows(const void* source, const std::array<void*, 3>& planes, int width, int rows,
                     std::ptrdiff_t sourceStride, std::ptrdiff_t destinationStride, int shift = 0) {
    BDRowConverters::WithConvertor<Source, Destination>(shift, [&](auto convert) {
        for (int i = 0; i < rows; ++i) {
            const auto row = [&](int plane) {
                return reinterpret_cast<Destination*>(static_cast<std::uint8_t*>(planes[plane]) +
                                                      i * destinationStride);
            };
            Destination *first = row(0), *second = row(1), *third = row(2);
            const auto* in =
                reinterpret_cast<const Source*>(static_cast<const std::uint8_t*>(source) + i * sourceStride);
            for (int x = 0; x < width; ++x) {
                first[x] = convert(in[3 * x]);
                second[x] = convert(in[3 * x + 1]);
                third[x] = convert(in[3 * x + 2]);
            }
        }
    });
}

// Gives interleaved rows of a buffer with one or three planes. The samples given have one byte when the
// buffer's bits less the shift are 8 or fewer, else two.
class BDInterlacer {
  public:
    BDInterlacer() = default;
    BDInterlacer(const BDBuffer2D& buffer, int shift);

    // False for buffers of other planes or of samples above 16 bits.
    bool IsValid() const;
    bool Interlace(int row, void* destination, std::ptrdiff_t destinationStride, int rows) const;

  private:
    BDBuffer2D m_buffer;
    int m_shift = 0;
};

// Takes such rows into a buffer; their samples are as wide as the buffer's.
class BDDeinterlacer {
  public:
    BDDeinterlacer() = default;
    explicit BDDeinterlacer(const BDBuffer2D& buffer);

    bool IsValid() const;
    bool Deinterlace(int row, const void* source, std::ptrdiff_t sourceStride, int rows) const;

  private:
    BDBuffer2D m_buffer;
};
