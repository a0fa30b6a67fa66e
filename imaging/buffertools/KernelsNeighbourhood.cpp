// Mean, extremes, range and median over a square of samples. The cost of a sample does not grow with the
// square, but for the median, where it grows with the side.

#include <new>
#include <utility>
#include <vector>

#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/KernelRows.h"

using namespace Kernels;

namespace {

// Where the windows of a side stand in a plane and where their results go.
struct Windows {
    int k;
    int columns;  // windows in a row
    int rows;
    int anchor;  // place of the result from the window's top left, in both directions

    Windows(int width, int height, int side)
        : k(side), columns(width - side + 1), rows(height - side + 1), anchor(side - side / 2 - 1) {}
    bool Exist() const { return k >= 2 && columns >= 1 && rows >= 1; }

    template <class Sample>
    Sample* ResultRow(Sample* dst, int y, int stride) const {
        return RowAt(dst, y + anchor, stride) + anchor;
    }
};

// Runs a filter, filter(windows), and completes its result with the source's samples.
template <class Sample, class Filter>
bool FilterInFrame(const Sample* src, Sample* dst, int width, int height, int k, int srcStride, int dstStride,
                   Filter filter) {
    if (!src || !dst || src == dst) return false;
    const Windows windows(width, height, k);
    if (!windows.Exist()) return CopyPlane(src, dst, width, height, srcStride, dstStride);
    try {
        filter(windows);
    } catch (const std::bad_alloc&) {
        return false;
    }
    const Frame frame(width, height, windows.anchor, k / 2, windows.anchor, k / 2);
    return CopyFrame(src, dst, width, height, frame, srcStride, dstStride);
}

template <class Sample>
WIDE_VECTORS void MoveColumnSums(std::uint32_t* sums, const Sample* entering, const Sample* leaving,
                                 int count) {
    for (int x = 0; x < count; ++x) sums[x] += static_cast<std::uint32_t>(entering[x]) - leaving[x];
}

// Quotients of whole numbers in floating point, which are cut correctly as long as Real holds the sum.
template <class Real, class Sum, class Sample>
WIDE_VECTORS void DivideSums(const Sum* sums, Real area, Sample* means, int count) {
    for (int x = 0; x < count; ++x) {
        means[x] = static_cast<Sample>(static_cast<int>(static_cast<Real>(sums[x]) / area));
    }
}

// Sum must hold the sum of a window.
template <class Real, class Sum, class Sample>
void BoxMeans(const Sample* src, Sample* dst, const Windows& windows, int srcStride, int dstStride) {
    const int k = windows.k;
    const int width = windows.columns + k - 1;
    const std::vector<Sample> nothing(width);
    std::vector<std::uint32_t> columnSums(width);
    std::vector<Sum> sums(windows.columns);
    for (int y = 0; y < k - 1; ++y) {
        MoveColumnSums(columnSums.data(), RowAt(src, y, srcStride), nothing.data(), width);
    }
    for (int y = 0; y < windows.rows; ++y) {
        const Sample* leaving = y > 0 ? RowAt(src, y - 1, srcStride) : nothing.data();
        MoveColumnSums(columnSums.data(), RowAt(src, y + k - 1, srcStride), leaving, width);
        Sum sum = 0;
        for (int x = 0; x < k; ++x) sum += columnSums[x];
        sums[0] = sum;
        for (int x = 1; x < windows.columns; ++x) {
            // The difference first: the next sum then waits for one addition only.
            sum += static_cast<Sum>(columnSums[x + k - 1]) - static_cast<Sum>(columnSums[x - 1]);
            sums[x] = sum;
        }
        DivideSums(sums.data(), static_cast<Real>(k) * k, windows.ResultRow(dst, y, dstStride),
                   windows.columns);
    }
}

template <class Sample>
bool FilterBox(const Sample* src, Sample* dst, int width, int height, int k, int srcStride, int dstStride) {
    return FilterInFrame(src, dst, width, height, k, srcStride, dstStride, [&](const Windows& windows) {
        const std::int64_t largestSum = std::int64_t{std::numeric_limits<Sample>::max()} * k * k;
        if (largestSum < 1 << 24) {
            BoxMeans<float, std::int32_t>(src, dst, windows, srcStride, dstStride);
        } else if (largestSum <= std::numeric_limits<std::int32_t>::max()) {
            BoxMeans<double, std::int32_t>(src, dst, windows, srcStride, dstStride);
        } else {
            BoxMeans<double, std::int64_t>(src, dst, windows, srcStride, dstStride);
        }
    });
}

template <class Pick, class Sample>
WIDE_VECTORS void PickEach(const Sample* a, const Sample* b, std::size_t count, Sample* out) {
#pragma GCC ivdep
    for (std::size_t x = 0; x < count; ++x) out[x] = Pick()(a[x], b[x]);
}

// Gives the extremes of the windows, one row after the other. The source rows are taken in blocks of k. A
// window that starts in one block and ends in the next is the end of the first, for which running extremes
// were made from its last row upwards, and the beginning of the second, which grows row by row.
template <class Sample, class Pick>
class ExtremeRows {
  public:
    ExtremeRows(const Sample* src, const Windows& windows, int stride)
        : m_src(src),
          m_windows(windows),
          m_stride(stride),
          m_size(static_cast<std::size_t>(windows.columns)),
          m_block(m_size * windows.k),
          m_next(m_size * windows.k),
          m_head(m_size),
          m_result(m_size),
          m_line(windows.columns + windows.k - 1),
          m_wider(m_line.size()) {
        LoadNextBlock();
    }

    const Sample* Next() {
        const int place = m_row++ % m_windows.k;
        if (place == 0) {
            std::swap(m_block, m_next);
            for (int i = m_windows.k - 2; i >= 0; --i) {
                PickEach<Pick>(BlockRow(i), BlockRow(i + 1), m_size, BlockRow(i));
            }
            LoadNextBlock();
            return BlockRow(0);
        }
        const Sample* entering = &m_next[m_size * (place - 1)];
        if (place == 1) {
            std::copy_n(entering, m_size, m_head.begin());
        } else {
            PickEach<Pick>(m_head.data(), entering, m_size, m_head.data());
        }
        PickEach<Pick>(BlockRow(place), m_head.data(), m_size, m_result.data());
        return m_result.data();
    }

  private:
    Sample* BlockRow(int row) { return &m_block[m_size * row]; }

    // The last block may have fewer rows. What then stands in the others reaches no window.
    void LoadNextBlock() {
        const int height = m_windows.rows + m_windows.k - 1;
        for (int i = 0; i < m_windows.k && m_loaded < height; ++i) {
            LoadLine(RowAt(m_src, m_loaded++, m_stride), &m_next[m_size * i]);
        }
    }

    // Extremes of 2, 4, 8 ... neighbours until a pair of them covers k.
    void LoadLine(const Sample* source, Sample* out) {
        const auto k = static_cast<std::size_t>(m_windows.k);
        std::size_t count = m_line.size();
        std::copy_n(source, count, m_line.begin());
        std::size_t covered = 1;
        for (; covered * 2 <= k; covered *= 2) {
            count -= covered;
            PickEach<Pick>(m_line.data(), m_line.data() + covered, count, m_wider.data());
            std::swap(m_line, m_wider);
        }
        PickEach<Pick>(m_line.data(), m_line.data() + (k - covered), m_size, out);
    }

    const Sample* m_src;
    const Windows m_windows;
    const int m_stride;
    const std::size_t m_size;
    std::vector<Sample> m_block;  // running extremes from the last row of the block upwards
    std::vector<Sample> m_next;   // the rows of the block below
    std::vector<Sample> m_head;   // extremes of the first rows of the block below
    std::vector<Sample> m_result;
    std::vector<Sample> m_line;
    std::vector<Sample> m_wider;
    int m_row = 0;
    int m_loaded = 0;
};

template <class Pick, class Sample>
bool FilterExtreme(const Sample* src, Sample* dst, int width, int height, int k, int srcStride,
                   int dstStride) {
    return FilterInFrame(src, dst, width, height, k, srcStride, dstStride, [&](const Windows& windows) {
        ExtremeRows<Sample, Pick> extremes(src, windows, srcStride);
        for (int y = 0; y < windows.rows; ++y) {
            std::copy_n(extremes.Next(), windows.columns, windows.ResultRow(dst, y, dstStride));
        }
    });
}

template <class Sample>
bool FilterRange(const Sample* src, Sample* dst, int width, int height, int k, int srcStride, int dstStride) {
    if (!src || !dst || src == dst) return false;
    const Windows windows(width, height, k);
    if (!windows.Exist()) return FillPlane(dst, width, height, Sample{0}, dstStride);
    try {
        ExtremeRows<Sample, Smaller> smallest(src, windows, srcStride);
        ExtremeRows<Sample, Larger> largest(src, windows, srcStride);
        for (int y = 0; y < windows.rows; ++y) {
            const Sample* low = smallest.Next();
            const Sample* high = largest.Next();
            Sample* d = windows.ResultRow(dst, y, dstStride);
            for (int x = 0; x < windows.columns; ++x) d[x] = static_cast<Sample>(high[x] - low[x]);
        }
    } catch (const std::bad_alloc&) {
        return false;
    }
    const Frame frame(width, height, windows.anchor, k / 2, windows.anchor, k / 2);
    return FillFrame(dst, width, height, frame, Sample{0}, dstStride);
}

template <class Sample>
Sample MiddleOf(Sample a, Sample b, Sample c) {
    const Sample low = Smaller()(a, b);
    const Sample high = Larger()(a, b);
    return Larger()(low, Smaller()(high, c));
}

// Sorts each column of three rows.
template <class Sample>
WIDE_VECTORS void SortColumns(const Sample* r0, const Sample* r1, const Sample* r2, Sample* low,
                              Sample* middle, Sample* high, int count) {
#pragma GCC ivdep
    for (int x = 0; x < count; ++x) {
        const Sample smaller = Smaller()(r0[x], r1[x]);
        const Sample larger = Larger()(r0[x], r1[x]);
        low[x] = Smaller()(smaller, r2[x]);
        middle[x] = Larger()(smaller, Smaller()(larger, r2[x]));
        high[x] = Larger()(larger, r2[x]);
    }
}

// The median of nine is the median of three: the largest of the columns' smallest samples, the middle of
// their middle ones and the smallest of their largest ones.
template <class Sample>
WIDE_VECTORS void MedianOfSorted(const Sample* low, const Sample* middle, const Sample* high, Sample* medians,
                                 int count) {
#pragma GCC ivdep
    for (int x = 0; x < count; ++x) {
        const Sample a = Larger()(Larger()(low[x], low[x + 1]), low[x + 2]);
        const Sample b = MiddleOf(middle[x], middle[x + 1], middle[x + 2]);
        const Sample c = Smaller()(Smaller()(high[x], high[x + 1]), high[x + 2]);
        medians[x] = MiddleOf(a, b, c);
    }
}

template <class Sample>
void Median3(const Sample* src, Sample* dst, const Windows& windows, int srcStride, int dstStride) {
    const int width = windows.columns + 2;
    std::vector<Sample> low(width), middle(width), high(width);
    for (int y = 0; y < windows.rows; ++y) {
        SortColumns(RowAt(src, y, srcStride), RowAt(src, y + 1, srcStride), RowAt(src, y + 2, srcStride),
                    low.data(), middle.data(), high.data(), width);
        MedianOfSorted(low.data(), middle.data(), high.data(), windows.ResultRow(dst, y, dstStride),
                       windows.columns);
    }
}

// Medians of small windows, for a run of them at a time: of a set with half of the samples and two more,
// neither the smallest nor the largest can be the median. Both go, the next sample comes, until one is left.
template <class Sample>
class MedianBySorting {
  public:
    // Beyond it counting is faster, for which few values matter more than few samples.
    static constexpr int kMaxSide = sizeof(Sample) == 1 ? 7 : 9;

    explicit MedianBySorting(int k) : m_k(k), m_half(k * k / 2) {}

    // The medians of the windows that begin at count neighbouring samples, at most kRun.
    WIDE_VECTORS void Run(const Sample* samples, int stride, int count, Sample* medians) {
        const int total = m_k * m_k;
        const auto load = [&](int sample, Sample* line) {
            const Sample* from = RowAt(samples, sample / m_k, stride) + sample % m_k;
            // With an even number of samples the upper one of the middle two is wanted: one more large
            // sample makes it the middle.
            for (int x = 0; x < count; ++x) line[x] = sample < total ? from[x] : kLargest;
        };
        int size = m_half + 2;
        for (int i = 0; i < size; ++i) load(i, m_set[i]);
        for (int next = size; size > 3; ++next) {
            MoveExtremesOut(size--);
            load(next, m_set[0]);
        }
        MoveExtremesOut(size);
        std::copy_n(m_set[1], count, medians);
    }

    static constexpr int kRun = 64;

  private:
    static constexpr Sample kLargest = std::numeric_limits<Sample>::max();

    static void Sort(Sample* low, Sample* high) {
#pragma GCC ivdep
        for (int x = 0; x < kRun; ++x) {
            const Sample a = low[x];
            const Sample b = high[x];
            low[x] = Smaller()(a, b);
            high[x] = Larger()(a, b);
        }
    }

    // The smallest sample of the set to its front, the largest to its end.
    void MoveExtremesOut(int size) {
        for (int i = 0; i < size / 2; ++i) Sort(m_set[i], m_set[size - 1 - i]);
        for (int i = 1; i < (size + 1) / 2; ++i) Sort(m_set[0], m_set[i]);
        for (int i = size / 2; i < size - 1; ++i) Sort(m_set[i], m_set[size - 1]);
    }

    const int m_k;
    const int m_half;
    alignas(32) Sample m_set[kMaxSide * kMaxSide / 2 + 2][kRun] = {};
};

template <class Sample>
void MedianOfSmall(const Sample* src, Sample* dst, const Windows& windows, int srcStride, int dstStride) {
    MedianBySorting<Sample> sorting(windows.k);
    constexpr int run = MedianBySorting<Sample>::kRun;
    for (int y = 0; y < windows.rows; ++y) {
        for (int x = 0; x < windows.columns; x += run) {
            sorting.Run(RowAt(src, y, srcStride) + x, srcStride, std::min(run, windows.columns - x),
                        windows.ResultRow(dst, y, dstStride) + x);
        }
    }
}

// The counts of a window's samples, and the sample of a rank, which is followed from window to window
// instead of searched anew. Groups of 256 values are also counted as a whole, for long ways.
template <class Sample>
class RankFinder {
  public:
    explicit RankFinder(std::uint32_t rank) : m_rank(rank), m_counts(kValues), m_groups(kValues / kGroup) {}

    void Add(Sample v) {
        ++m_counts[v];
        ++m_groups[v / kGroup];
        m_below += v < m_value;
    }
    void Remove(Sample v) {
        --m_counts[v];
        --m_groups[v / kGroup];
        m_below -= v < m_value;
    }
    // The window must hold more samples than the rank.
    Sample Find() {
        while (m_below > m_rank) {
            if (m_value % kGroup == 0 && m_below - m_groups[m_value / kGroup - 1] > m_rank) {
                m_value -= kGroup;
                m_below -= m_groups[m_value / kGroup];
            } else {
                m_below -= m_counts[--m_value];
            }
        }
        while (m_below + m_counts[m_value] <= m_rank) {
            if (m_value % kGroup == 0 && m_below + m_groups[m_value / kGroup] <= m_rank) {
                m_below += m_groups[m_value / kGroup];
                m_value += kGroup;
            } else {
                m_below += m_counts[m_value++];
            }
        }
        return static_cast<Sample>(m_value);
    }

  private:
    static constexpr int kValues = std::numeric_limits<Sample>::max() + 1;
    static constexpr int kGroup = 256;

    const std::uint32_t m_rank;
    std::vector<std::uint32_t> m_counts;
    std::vector<std::uint32_t> m_groups;
    int m_value = 0;
    std::uint32_t m_below = 0;  // samples smaller than m_value
};

template <class Sample>
void MedianByCounts(const Sample* src, Sample* dst, const Windows& windows, int srcStride, int dstStride) {
    const int k = windows.k;
    RankFinder<Sample> finder(static_cast<std::uint32_t>(static_cast<std::int64_t>(k) * k / 2));
    const auto eachInColumn = [&](int x, int y, auto action) {
        for (int row = y; row < y + k; ++row) action(RowAt(src, row, srcStride)[x]);
    };
    const auto add = [&](Sample v) { finder.Add(v); };
    const auto remove = [&](Sample v) { finder.Remove(v); };
    for (int y = 0; y < windows.rows; ++y) {
        Sample* d = windows.ResultRow(dst, y, dstStride);
        for (int x = 0; x < k - 1; ++x) eachInColumn(x, y, add);
        for (int x = 0; x < windows.columns; ++x) {
            eachInColumn(x + k - 1, y, add);
            d[x] = finder.Find();
            eachInColumn(x, y, remove);
        }
        for (int x = windows.columns; x < windows.columns + k - 1; ++x) eachInColumn(x, y, remove);
    }
}

template <class Sample>
bool FilterMedian(const Sample* src, Sample* dst, int width, int height, int k, int srcStride,
                  int dstStride) {
    return FilterInFrame(src, dst, width, height, k, srcStride, dstStride, [&](const Windows& windows) {
        if (k == 3) {
            Median3(src, dst, windows, srcStride, dstStride);
        } else if (k <= MedianBySorting<Sample>::kMaxSide) {
            MedianOfSmall(src, dst, windows, srcStride, dstStride);
        } else {
            MedianByCounts(src, dst, windows, srcStride, dstStride);
        }
    });
}

// One extreme into the work plane, the other from there into the destination.
template <class First, class Second, class Sample>
bool FilterTwice(const Sample* src, Sample* dst, Sample* work, int width, int height, int k, int srcStride,
                 int dstStride, int workStride) {
    std::vector<Sample> own;
    if (!work && width > 0 && height > 0) {
        try {
            own.resize(static_cast<std::size_t>(width) * height);
        } catch (const std::bad_alloc&) {
            return false;
        }
        work = own.data();
        workStride = static_cast<int>(RowBytes<Sample>(width));
    }
    return FilterExtreme<First>(src, work, width, height, k, srcStride, workStride) &&
           FilterExtreme<Second>(work, dst, width, height, k, workStride, dstStride);
}

template <class Sample>
bool Morphology(int operation, const Sample* src, Sample* dst, int width, int height, int k, int srcStride,
                int dstStride) {
    constexpr Sample* noWork = nullptr;
    switch (operation) {
        case 0:
            return FilterExtreme<Smaller>(src, dst, width, height, k, srcStride, dstStride);
        case 1:
            return FilterExtreme<Larger>(src, dst, width, height, k, srcStride, dstStride);
        case 2:
            return FilterBox(src, dst, width, height, k, srcStride, dstStride);
        case 3:
            return FilterRange(src, dst, width, height, k, srcStride, dstStride);
        case 4:
            return FilterTwice<Smaller, Larger>(src, dst, noWork, width, height, k, srcStride, dstStride, 0);
        case 5:
            return FilterTwice<Larger, Smaller>(src, dst, noWork, width, height, k, srcStride, dstStride, 0);
        case 6:
            return FilterMedian(src, dst, width, height, k, srcStride, dstStride);
        default:
            return false;
    }
}

}  // namespace

bool BufferTools::FilterBox8u(const U8* src, U8* dst, int width, int height, int k, int srcStride,
                              int dstStride) const {
    return FilterBox(src, dst, width, height, k, srcStride, dstStride);
}
bool BufferTools::FilterBox16u(const U16* src, U16* dst, int width, int height, int k, int srcStride,
                               int dstStride) const {
    return FilterBox(src, dst, width, height, k, srcStride, dstStride);
}
bool BufferTools::FilterMin8u(const U8* src, U8* dst, int width, int height, int k, int srcStride,
                              int dstStride) const {
    return FilterExtreme<Smaller>(src, dst, width, height, k, srcStride, dstStride);
}
bool BufferTools::FilterMin16u(const U16* src, U16* dst, int width, int height, int k, int srcStride,
                               int dstStride) const {
    return FilterExtreme<Smaller>(src, dst, width, height, k, srcStride, dstStride);
}
bool BufferTools::FilterMax8u(const U8* src, U8* dst, int width, int height, int k, int srcStride,
                              int dstStride) const {
    return FilterExtreme<Larger>(src, dst, width, height, k, srcStride, dstStride);
}
bool BufferTools::FilterMax16u(const U16* src, U16* dst, int width, int height, int k, int srcStride,
                               int dstStride) const {
    return FilterExtreme<Larger>(src, dst, width, height, k, srcStride, dstStride);
}
bool BufferTools::FilterMedian8u(const U8* src, U8* dst, int width, int height, int k, int srcStride,
                                 int dstStride) const {
    return FilterMedian(src, dst, width, height, k, srcStride, dstStride);
}
bool BufferTools::FilterMedian16u(const U16* src, U16* dst, int width, int height, int k, int srcStride,
                                  int dstStride) const {
    return FilterMedian(src, dst, width, height, k, srcStride, dstStride);
}
bool BufferTools::FilterRange8u(const U8* src, U8* dst, int width, int height, int k, int srcStride,
                                int dstStride) const {
    return FilterRange(src, dst, width, height, k, srcStride, dstStride);
}
bool BufferTools::FilterRange16u(const U16* src, U16* dst, int width, int height, int k, int srcStride,
                                 int dstStride) const {
    return FilterRange(src, dst, width, height, k, srcStride, dstStride);
}

bool BufferTools::Morphology8u(int operation, const U8* src, U8* dst, int width, int height, int k,
                               int srcStride, int dstStride) const {
    return Morphology(operation, src, dst, width, height, k, srcStride, dstStride);
}
bool BufferTools::Morphology16u(int operation, const U16* src, U16* dst, int width, int height, int k,
                                int srcStride, int dstStride) const {
    return Morphology(operation, src, dst, width, height, k, srcStride, dstStride);
}
bool BufferTools::Opening8u(const U8* src, U8* dst, U8* work, int width, int height, int k, int srcStride,
                            int dstStride, int workStride) const {
    return FilterTwice<Smaller, Larger>(src, dst, work, width, height, k, srcStride, dstStride, workStride);
}
bool BufferTools::Opening16u(const U16* src, U16* dst, U16* work, int width, int height, int k, int srcStride,
                             int dstStride, int workStride) const {
    return FilterTwice<Smaller, Larger>(src, dst, work, width, height, k, srcStride, dstStride, workStride);
}
bool BufferTools::Closing8u(const U8* src, U8* dst, U8* work, int width, int height, int k, int srcStride,
                            int dstStride, int workStride) const {
    return FilterTwice<Larger, Smaller>(src, dst, work, width, height, k, srcStride, dstStride, workStride);
}
bool BufferTools::Closing16u(const U16* src, U16* dst, U16* work, int width, int height, int k, int srcStride,
                             int dstStride, int workStride) const {
    return FilterTwice<Larger, Smaller>(src, dst, work, width, height, k, srcStride, dstStride, workStride);
}
