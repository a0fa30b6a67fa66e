#pragma once

// The separable convolution on which the blurs are built. It takes rows from a source and gives the blurred
// rows one after the other, so that a chain of steps needs no image in between.
//
//     BlurredRows<std::uint16_t> rows(source, kernel, first);
//     for (int y = first; y < last; ++y) rows.ReadNext(output.GetRowAs<std::uint16_t>(0, y));

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <type_traits>
#include <vector>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/RowBands.h"
#include "processing/filters/ConvolutionKernel.h"

// An image that gives its rows on demand. Several threads may read at the same time.
template <class Sample>
class RowSource {
  public:
    RowSource(int width, int height) : width(width), height(height) {}
    virtual ~RowSource() = default;
    virtual void ReadRow(int row, Sample* samples) const = 0;

    const int width;
    const int height;
};

// The first plane of a buffer.
template <class Sample>
class PlaneRows : public RowSource<Sample> {
  public:
    explicit PlaneRows(const BDBuffer2D& plane)
        : RowSource<Sample>(plane.width, plane.height), m_plane(plane) {}
    void ReadRow(int row, Sample* samples) const override {
        std::memcpy(samples, m_plane.GetRow(0, row), m_plane.GetRowBytes());
    }

  private:
    const BDBuffer2D m_plane;
};

// The next multiple of a step.
inline int RoundUpTo(int step, int size) { return (size + step - 1) / step * step; }

// Where a mirror at either end of a row, which repeats the edge sample, finds a position beyond the row.
inline int MirrorIndex(int position, int length) {
    if (position < 0) return (-1 - position) % length;
    if (position >= length) return length - 1 - (position - length) % length;
    return position;
}

// Weights for rows of integers or real numbers.
template <class Sample>
class RowKernel {
  public:
    static constexpr bool kIsReal = std::is_floating_point_v<Sample>;
    using Weight = std::conditional_t<kIsReal, Sample, std::uint32_t>;

    // An integer kernel of one row; its weights must not add up to more than its divisor.
    RowKernel(const BDConvolutionKernel& kernel, bool roundToNearest)
        : RowKernel({kernel.weights.begin(), kernel.weights.end()}, kernel.divisor,
                    roundToNearest && kernel.divisor > 1 ? kernel.divisor / 2 + kernel.divisor % 2 : 0) {}
    // Integer sums start at the given offset and are divided by the divisor, rounding down.
    explicit RowKernel(std::vector<Weight> weights, Weight divisor = 1, Weight offset = 0);

    int GetTaps() const { return static_cast<int>(m_weights.size()); }
    // Whether every sample stays as it is.
    bool IsIdentity() const { return m_weights.size() == 1 && m_weights[0] == m_divisor; }
    // result[x] = the weighted sum of taps[0][x], taps[1][x] and so on.
    void Sum(const Sample* const* taps, int count, Sample* result) const;

  private:
    template <class Accumulator, class Factor>
    void SumAs(const Sample* const* taps, int count, Sample* result) const;

    std::vector<Weight> m_weights;
    Weight m_divisor;
    Weight m_offset;
    bool m_isNarrow = false;  // sums fit 32 bits, weights 16
};

template <class Sample>
class BlurredRows {
  public:
    // Begins with the given row.
    BlurredRows(const RowSource<Sample>& source, const RowKernel<Sample>& kernel, int firstRow);
    void ReadNext(Sample* samples);

  private:
    Sample* GetSlot(int row) { return &m_ring[static_cast<std::size_t>(row % m_taps) * m_source.width]; }
    void BlurAlongRow(int row);

    const RowSource<Sample>& m_source;
    const RowKernel<Sample>& m_kernel;
    const int m_taps;
    const int m_before;  // taps left of and above the sample
    int m_row;
    int m_nextSourceRow;
    std::vector<Sample> m_ring;  // the last rows, blurred along themselves
    std::vector<Sample> m_line;  // a source row with its mirrored ends
    std::vector<const Sample*> m_pointers;
};

// Writes the whole blurred image into the first plane of the destination, which the source must not read.
template <class Sample>
bool BlurRows(const RowSource<Sample>& source, const BDBuffer2D& destination,
              const RowKernel<Sample>& kernel) {
    return ForRowBands(source.height, [&](int first, int last) {
        BlurredRows<Sample> rows(source, kernel, first);
        for (int y = first; y < last; ++y) rows.ReadNext(destination.GetRowAs<Sample>(0, y));
    });
}

template <class Sample>
BlurredRows<Sample>::BlurredRows(const RowSource<Sample>& source, const RowKernel<Sample>& kernel,
                                 int firstRow)
    : m_source(source),
      m_kernel(kernel),
      m_taps(kernel.GetTaps()),
      m_before(m_taps / 2),
      m_row(firstRow),
      m_nextSourceRow(std::max(firstRow - m_before, 0)),
      m_ring(static_cast<std::size_t>(std::min(m_taps, source.height)) * source.width),
      m_line(static_cast<std::size_t>(source.width) + m_taps),
      m_pointers(m_taps) {}

template <class Sample>
void BlurredRows<Sample>::BlurAlongRow(int row) {
    const int width = m_source.width;
    Sample* samples = m_line.data() + m_before;
    m_source.ReadRow(row, samples);
    for (int x = -m_before; x < 0; ++x) samples[x] = samples[MirrorIndex(x, width)];
    for (int x = width; x < width + m_taps - m_before; ++x) samples[x] = samples[MirrorIndex(x, width)];
    for (int tap = 0; tap < m_taps; ++tap) m_pointers[tap] = m_line.data() + tap;
    m_kernel.Sum(m_pointers.data(), width, GetSlot(row));
}

template <class Sample>
void BlurredRows<Sample>::ReadNext(Sample* samples) {
    if (m_kernel.IsIdentity()) return m_source.ReadRow(m_row++, samples);
    const int height = m_source.height;
    const int end = std::min(m_row + m_taps - m_before, height);
    for (; m_nextSourceRow < end; ++m_nextSourceRow) BlurAlongRow(m_nextSourceRow);
    for (int tap = 0; tap < m_taps; ++tap) {
        m_pointers[tap] = GetSlot(MirrorIndex(m_row - m_before + tap, height));
    }
    m_kernel.Sum(m_pointers.data(), m_source.width, samples);
    ++m_row;
}
