#include "processing/filters/MultiBand.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numeric>
#include <utility>
#include <vector>

#include "imaging/buffertools/KernelRows.h"
#include "imaging/buffertools/RowBands.h"
#include "processing/filters/BlockScaling.h"
#include "processing/filters/CephCurves.h"
#include "processing/filters/ForEachPlane.h"
#include "processing/filters/RowConvolution.h"
#include "processing/filters/SeparableConvolution.h"
#include "processing/filters/Truncate.h"

namespace {

using Rows = RowSource<std::uint16_t>;

constexpr int kCurveSmoothing = 100;
// The sums of the 16 levels that an image can have at most stay within an int.
constexpr std::int64_t kLargestDetail = 1 << 26;

// For each row or column of an image with margins, where its samples come from. Margins are mirrored; only
// the one in front may leave out the edge itself.
std::vector<int> MapMargins(int size, int paddedSize, bool repeatEdgeInFront) {
    const int margin = (paddedSize - size + 1) / 2;
    const int end = paddedSize - margin;
    std::vector<int> source(paddedSize);
    std::iota(source.begin(), source.end(), -margin);
    for (int i = 0; i < margin; ++i) {
        source[end + i] = source[end - 1 - i];
        source[i] = source[2 * margin - i - (repeatEdgeInFront ? 1 : 0)];
    }
    return source;
}

// The image with margins that make both sides multiples of a step.
class PaddedRows : public Rows {
  public:
    PaddedRows(const BDBuffer2D& image, int step)
        : Rows(RoundUpTo(step, image.width), RoundUpTo(step, image.height)),
          m_image(image),
          m_rows(MapMargins(image.height, height, false)),
          m_columns(MapMargins(image.width, width, true)) {}

    void ReadRow(int row, std::uint16_t* samples) const override {
        if (m_image.GetBytesPerSample() == 1) {
            CopyRow(m_image.GetRowAs<std::uint8_t>(0, m_rows[row]), samples);
        } else {
            CopyRow(m_image.GetRowAs<std::uint16_t>(0, m_rows[row]), samples);
        }
    }
    // Where the image begins.
    int GetTop() const { return (height - m_image.height + 1) / 2; }
    int GetLeft() const { return (width - m_image.width + 1) / 2; }

  private:
    template <class Sample>
    void CopyRow(const Sample* source, std::uint16_t* samples) const {
        const int maxValue = m_image.GetMaxValue();
        const int left = GetLeft();
        const auto limit = [&](Sample sample) {
            return static_cast<std::uint16_t>(std::min<int>(sample, maxValue));
        };
        for (int x = 0; x < left; ++x) samples[x] = limit(source[m_columns[x]]);
        for (int x = left; x < width - left; ++x) samples[x] = limit(source[x - left]);
        for (int x = width - left; x < width; ++x) samples[x] = limit(source[m_columns[x]]);
    }

    const BDBuffer2D m_image;
    const std::vector<int> m_rows;
    const std::vector<int> m_columns;
};

// Brings low .. high to 0 .. maxValue, rounding down.
template <class Sample>
WIDE_VECTORS void StretchRow(const std::int32_t* sums, int count, int low, int high, int maxValue,
                             Sample* result) {
    const double scale = 1.0 / std::max(static_cast<double>(high) - low, 1.0);
    for (int x = 0; x < count; ++x) {
        // Half a unit keeps the quotient clear of the integers, where the reciprocal could round it down.
        const double product = (static_cast<double>(sums[x]) - low) * maxValue + 0.5;
        result[x] = static_cast<Sample>(static_cast<std::int32_t>(product * scale));
    }
}

// The band of one level: what the narrow blur shows and the wide one does not. Its values are shifted by the
// largest sample value, so that none is negative.
class Band {
  public:
    explicit Band(int maxValue) : m_maxValue(maxValue) {}

    bool Create(const Rows& source, const RowKernel<std::uint16_t>& narrowKernel,
                const RowKernel<std::uint16_t>& wideKernel);
    // For each value of the band the detail that it adds to the picture.
    std::vector<int> GetDetailTable(int clip128, int k100, double exponent) const;
    // The wide blur, the detail and the sums of the smaller levels, enlarged; these may be missing. The sums
    // take the place of the band.
    bool AddUp(const std::vector<int>& detail, const BDBuffer2D& smaller, int reduction, BDImageMemory& sums);

  private:
    // Both blurs of a row share the place that the row of sums takes later.
    std::uint16_t* GetNarrowRow(int row) const { return m_rows.GetRowAs<std::uint16_t>(0, row); }
    std::uint16_t* GetWideRow(int row) const { return GetNarrowRow(row) + m_rows.width; }
    Extremes<int> FindRange() const;
    std::vector<int> StretchValues(const Extremes<int>& range) const;

    const int m_maxValue;
    BDImageMemory m_rows;
};

bool Band::Create(const Rows& source, const RowKernel<std::uint16_t>& narrowKernel,
                  const RowKernel<std::uint16_t>& wideKernel) {
    if (!m_rows.Create(source.width, source.height, 1, 32)) return false;
    return ForRowBands(source.height, [&](int first, int last) {
        BlurredRows<std::uint16_t> narrow(source, narrowKernel, first);
        BlurredRows<std::uint16_t> wide(source, wideKernel, first);
        for (int y = first; y < last; ++y) {
            narrow.ReadNext(GetNarrowRow(y));
            wide.ReadNext(GetWideRow(y));
        }
    });
}

WIDE_VECTORS void AddDetail(const std::uint16_t* narrow, const std::uint16_t* wide, const int* detail,
                            int maxValue, int count, std::int32_t* sums) {
    for (int x = 0; x < count; ++x) sums[x] += detail[narrow[x] + maxValue - wide[x]] + wide[x];
}

bool Band::AddUp(const std::vector<int>& detail, const BDBuffer2D& smaller, int reduction,
                 BDImageMemory& sums) {
    const bool done = ForRowBands(m_rows.height, [&](int first, int last) {
        std::vector<std::int32_t> row(m_rows.width);
        for (int y = first; y < last; ++y) {
            if (smaller.IsValid()) {
                EnlargedRows<std::int32_t>(smaller, reduction).ReadRow(y, row.data());
            } else {
                std::fill(row.begin(), row.end(), 0);
            }
            AddDetail(GetNarrowRow(y), GetWideRow(y), detail.data(), m_maxValue, m_rows.width, row.data());
            std::copy(row.begin(), row.end(), m_rows.GetRowAs<std::int32_t>(0, y));
        }
    });
    sums = std::move(m_rows);
    return done;
}

Extremes<int> Band::FindRange() const {
    return FindExtremes(m_rows.height, [&](int y) {
        const std::uint16_t* narrow = GetNarrowRow(y);
        const std::uint16_t* wide = GetWideRow(y);
        return FindRowExtremes(m_rows.width, [=, this](int x) { return narrow[x] + m_maxValue - wide[x]; });
    });
}

// For each value of the band its place when the band is stretched to the range of samples. A flat band stays.
std::vector<int> Band::StretchValues(const Extremes<int>& range) const {
    std::vector<int> stretched(2 * static_cast<std::size_t>(m_maxValue) + 1);
    if (range.low < range.high) {
        std::vector<int> values(range.high - range.low + 1);
        std::iota(values.begin(), values.end(), range.low);
        StretchRow(values.data(), static_cast<int>(values.size()), range.low, range.high, m_maxValue,
                   &stretched[range.low]);
    } else {
        stretched[range.low] = std::min(range.low, m_maxValue);
    }
    return stretched;
}

struct RowSums {
    std::uint64_t values = 0;
    std::uint64_t squares = 0;
};

WIDE_VECTORS RowSums SumRow(const std::uint16_t* narrow, const std::uint16_t* wide, const int* stretched,
                            int maxValue, int count) {
    RowSums sums;
    for (int x = 0; x < count; ++x) {
        const auto value = static_cast<std::uint32_t>(stretched[narrow[x] + maxValue - wide[x]]);
        sums.values += value;
        sums.squares += value * value;
    }
    return sums;
}

std::vector<int> Band::GetDetailTable(int clip128, int k100, double exponent) const {
    const Extremes<int> range = FindRange();
    std::vector<int> table = StretchValues(range);
    const int width = m_rows.width;
    const auto rows = ForEachRow(m_rows.height, [&](int y) {
        return SumRow(GetNarrowRow(y), GetWideRow(y), table.data(), m_maxValue, width);
    });
    // Mean and deviation in 1/128 of a sample; each row rounds its mean down.
    std::int64_t mean128 = 0;
    double squares = 0;
    for (const RowSums& row : rows) mean128 += static_cast<std::int64_t>(row.values * 128 / width);
    mean128 /= m_rows.height;
    for (const RowSums& row : rows) {
        squares += 16384.0 * row.squares - 256.0 * row.values * mean128 + double(mean128) * mean128 * width;
    }
    const double variance = squares / (static_cast<double>(width) * m_rows.height);
    const int deviation128 = Truncate(std::sqrt(std::max(variance, 0.0)));

    const std::int64_t halfWindow = std::max<std::int64_t>(std::int64_t{deviation128} * clip128 >> 7, 0);
    CephSCurve curve;
    curve.first = static_cast<int>(std::max<std::int64_t>((mean128 - halfWindow) >> 7, 0));
    curve.last = static_cast<int>(std::min<std::int64_t>((mean128 + halfWindow) >> 7, m_maxValue));
    curve.lastValue = m_maxValue;
    curve.exponent = exponent;
    std::vector<int> contrast(static_cast<std::size_t>(m_maxValue) + 1);
    curve.Fill(contrast);
    MovingAverage(contrast, kCurveSmoothing);

    for (int i = range.low; i <= range.high; ++i) {
        const std::int64_t detail = std::int64_t{contrast[table[i]]} * k100 / 100;
        table[i] = static_cast<int>(std::clamp(detail, -kLargestDetail, kLargestDetail));
    }
    return table;
}

struct Filter {
    const MultiBandSettings& settings;
    const RowKernel<std::uint16_t> narrow;
    const RowKernel<std::uint16_t> wide;
    const int maxValue;
};

// What a level and all smaller ones add up to.
bool SumLevels(const Rows& source, const Filter& filter, int index, BDImageMemory& sums) {
    const MultiBandSettings& settings = filter.settings;
    const int reduction = settings.reduction;
    BDImageMemory smaller;  // stays empty at the last level
    if (index + 1 < settings.levels) {
        BDImageMemory reduced;
        if (!reduced.Create(source.width / reduction, source.height / reduction, 1, 16) ||
            !ReduceByBlocks(source, reduced, reduction) ||
            !SumLevels(PlaneRows<std::uint16_t>(reduced), filter, index + 1, smaller)) {
            return false;
        }
    }
    Band band(filter.maxValue);
    return band.Create(source, filter.narrow, filter.wide) &&
           band.AddUp(band.GetDetailTable(settings.clip128[index], settings.k100[index],
                                          settings.exponent.empty() ? 1.0 : settings.exponent[index]),
                      smaller, reduction, sums);
}

// The part of the sums that begins at the given column and row, brought to the full range of samples.
template <class Sample>
bool Normalise(const BDBuffer2D& sums, int left, int top, const BDBuffer2D& destination) {
    const int width = destination.width;
    const auto getRow = [&](int y) { return sums.GetRowAs<std::int32_t>(0, top + y) + left; };
    const auto range = FindExtremes(destination.height, [&](int y) {
        return FindRowExtremes(width, [row = getRow(y)](int x) { return row[x]; });
    });
    return range.low <= range.high && ForRows(destination.height, [&](int y) {
               StretchRow(getRow(y), width, range.low, range.high, destination.GetMaxValue(),
                          destination.GetRowAs<Sample>(0, y));
           });
}

// The side that an image needs for so many levels; 0 when no image is that large.
int GetSmallestSide(const MultiBandSettings& settings) {
    if (settings.levels < 1 || settings.reduction < (settings.levels > 1 ? 2 : 1)) return 0;
    std::int64_t side = 1;
    for (int i = 0; i < settings.levels; ++i) {
        side *= settings.reduction;
        if (side > std::numeric_limits<std::uint16_t>::max()) return 0;
    }
    return static_cast<int>(side);
}

bool HasEntries(const MultiBandSettings& settings) {
    const auto levels = static_cast<std::size_t>(settings.levels);
    return settings.clip128.size() >= levels && settings.k100.size() >= levels &&
           (settings.exponent.empty() || settings.exponent.size() >= levels);
}

bool CanProcess(const BDBuffer2D& image, const MultiBandSettings& settings) {
    // Twenty times what any device is tuned with. A settings file may ask for blurs that take minutes.
    constexpr int mostTaps = 1025;
    const int shortSide = std::min(image.width, image.height);
    const int smallestSide = GetSmallestSide(settings);
    return image.IsValid() && image.GetBytesPerSample() <= 2 && smallestSide != 0 &&
           shortSide >= smallestSide && HasEntries(settings) && settings.histogramBorder >= 0 &&
           settings.histogramBorder < shortSide && std::min(settings.narrowTaps, settings.wideTaps) > 0 &&
           std::max(settings.narrowTaps, settings.wideTaps) <= mostTaps &&
           std::min(settings.narrowSigma, settings.wideSigma) > 0;
}

}  // namespace

bool CephMultiBand(const BDBuffer2D& source, const BDBuffer2D& destination, const MultiBandSettings& settings,
                   BDHistogram* histogram) {
    if (!CanProcess(source, settings) || !destination.IsValid() || !source.HasSameFormat(destination))
        return false;
    const Filter filter{settings,
                        {CephGaussianKernel(settings.narrowSigma, settings.narrowTaps), false},
                        {CephGaussianKernel(settings.wideSigma, settings.wideTaps), false},
                        source.GetMaxValue()};
    const PaddedRows rows(source, GetSmallestSide(settings));
    BDImageMemory sums;
    if (!SumLevels(rows, filter, 0, sums)) return false;
    const bool done = WithSampleType(source, [&](auto sample) {
        return Normalise<decltype(sample)>(sums, rows.GetLeft(), rows.GetTop(), destination);
    });
    return done && (!histogram ||
                    CephCountInside(GetBufferTools(), destination, settings.histogramBorder, *histogram));
}
