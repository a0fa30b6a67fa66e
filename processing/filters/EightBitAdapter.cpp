#include "processing/filters/EightBitAdapter.h"

#include <algorithm>
#include <atomic>
#include <cstdint>

#include "imaging/buffertools/RowBands.h"
#include "processing/filters/ForEachPlane.h"

namespace {

constexpr int kRowStep = 3;
constexpr int kBandRows = 72 * kRowStep;  // keeps the working images small

// Between the depth of an image and 8 bits.
template <class Sample>
class DepthConversion {
  public:
    DepthConversion(int bits, bool roundToNearest)
        : m_white((1 << bits) - 1),
          m_down(std::max(bits - 8, 0)),
          m_up(std::max(8 - bits, 0)),
          m_half(roundToNearest ? (1 << m_down) / 2 : 0) {}

    void ToNarrow(const Sample* samples, int count, std::uint8_t* narrow) const {
        const DepthConversion c = *this;  // bytes written might be its own
        for (int x = 0; x < count; ++x) {
            const int sample = ((samples[x] & c.m_white) + c.m_half) >> c.m_down << c.m_up;
            narrow[x] = static_cast<std::uint8_t>(std::min(sample, 255));
        }
    }
    void FromNarrow(const std::uint8_t* narrow, int count, Sample* samples) const {
        const DepthConversion c = *this;
        for (int x = 0; x < count; ++x) samples[x] = static_cast<Sample>(narrow[x] >> c.m_up << c.m_down);
    }

  private:
    int m_white;
    int m_down;
    int m_up;
    int m_half;
};

template <class Sample>
class BandFilter {
  public:
    BandFilter(const BDBuffer2D& source, const BDBuffer2D& destination, int reach, const PlaneFilter8& filter,
               bool roundToNearest)
        : m_source(source),
          m_destination(destination),
          m_reach(reach),
          m_filter(filter),
          m_conversion(source.bits, roundToNearest) {}

    bool Run() const {
        std::atomic<bool> done = true;
        const int steps = (m_source.height + kRowStep - 1) / kRowStep;
        return ForRowBands(steps,
                           [&](int first, int last) {
                               const int end = std::min(last * kRowStep, m_source.height);
                               for (int y = first * kRowStep; y < end && done; y += kBandRows) {
                                   if (!FilterRows(y, std::min(y + kBandRows, end))) done = false;
                               }
                           }) &&
               done;
    }

  private:
    bool FilterRows(int first, int last) const {
        const int width = m_source.width;
        const int top = std::max(first - m_reach, 0);
        const int bottom = std::min(last + m_reach, m_source.height);
        BDImageMemory narrow;
        BDImageMemory filtered;
        if (!narrow.Create(width, bottom - top, 1, 8) || !filtered.Create(narrow)) return false;
        for (int y = top; y < bottom; ++y) {
            m_conversion.ToNarrow(m_source.GetRowAs<Sample>(0, y), width, narrow.GetRow(0, y - top));
        }
        if (!m_filter(narrow, filtered)) return false;
        for (int y = first; y < last; ++y) {
            m_conversion.FromNarrow(filtered.GetRow(0, y - top), width, m_destination.GetRowAs<Sample>(0, y));
        }
        return true;
    }

    const BDBuffer2D& m_source;
    const BDBuffer2D& m_destination;
    const int m_reach;
    const PlaneFilter8& m_filter;
    const DepthConversion<Sample> m_conversion;
};

}  // namespace

bool FilterAt8Bits(const BDBuffer2D& source, const BDBuffer2D& destination, int reach,
                   const PlaneFilter8& filter, bool roundToNearest) {
    return source.FitsInto(destination) && WithSampleType(source, [&](auto sample) {
               return BandFilter<decltype(sample)>(source, destination, reach, filter, roundToNearest).Run();
           });
}
