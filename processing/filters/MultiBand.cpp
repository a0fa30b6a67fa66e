#include "processing/filters/MultiBand.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numeric>
#include <vector>

#include "imaging/buffertools/KernelRows.h"
#include "processing/filters/BlockScaling.h"
#include "processing/filters/CephCurves.h"
#include "processing/filters/ForEachPlane.h"
#include "processing/filters/RowBands.h"
#include "processing/filters/RowConvolution.h"
#include "processing/filters/SeparableConvolution.h"
#include "processing/filters/Truncate.h"

namespace {

using Rows = RowSource<std::uint16_t>;
using SumRows = RowSource<std::int32_t>;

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

    int GetWidth() const { return m_wide.width; }
    int GetHeight() const { return m_wide.height; }
    const std::uint16_t* GetWideRow(int row) const { return m_wide.GetRowAs<std::uint16_t>(0, row); }
    // Calls use(column, value) for a row of the band.
    template <class Use>
    void ForRow(int row, Use use) const {
        const auto* narrow = m_narrow.GetRowAs<std::uint16_t>(0, row);
        const std::uint16_t* wide = GetWideRow(row);
        for (int x = 0; x < m_wide.width; ++x) use(x, narrow[x] + m_maxValue - wide[x]);
    }

    // For each value of the band the detail that it adds to the picture.
    std::vector<int> GetDetailTable(int clip128, int k100, double exponent) const;

  private:
    std::vector<int> StretchValues() const;

    const int m_maxValue;
    BDImageMemory m_narrow;
    BDImageMemory m_wide;
};

bool Band::Create(const Rows& source, const RowKernel<std::uint16_t>& narrowKernel,
                  const RowKernel<std::uint16_t>& wideKernel) {
    if (!m_narrow.Create(source.width, source.height, 1, 16) || !m_wide.Create(m_narrow)) return false;
    return ForRowBands(source.height, [&](int first, int last) {
        BlurredRows<std::uint16_t> narrow(source, narrowKernel, first);
        BlurredRows<std::uint16_t> wide(source, wideKernel, first);
        for (int y = first; y < last; ++y) {
            narrow.ReadNext(m_narrow.GetRowAs<std::uint16_t>(0, y));
            wide.ReadNext(m_wide.GetRowAs<std::uint16_t>(0, y));
        }
    });
}

// For each value of the band its place when the band is stretched to the range of samples. A flat band stays.
std::vector<int> Band::StretchValues() const {
    const auto range = FindExtremes(GetHeight(), [&](int y) {
        Extremes<int> row;
        ForRow(y, [&](int, int value) { row.Add(value); });
        return row;
    });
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

std::vector<int> Band::GetDetailTable(int clip128, int k100, double exponent) const {
    std::vector<int> table = StretchValues();
    struct Sums {
        std::int64_t values = 0;
        std::int64_t squares = 0;
    };
    const auto rows = ForEachRow(GetHeight(), [&](int y) {
        Sums sums;
        ForRow(y, [&](int, int value) {
            const std::int64_t stretched = table[value];
            sums.values += stretched;
            sums.squares += stretched * stretched;
        });
        return sums;
    });
    // Mean and deviation in 1/128 of a sample; each row rounds its mean down.
    std::int64_t mean128 = 0;
    double squares = 0;
    for (const Sums& row : rows) mean128 += row.values * 128 / GetWidth();
    mean128 /= GetHeight();
    for (const Sums& row : rows) {
        squares +=
            16384.0 * row.squares - 256.0 * row.values * mean128 + double(mean128) * mean128 * GetWidth();
    }
    const double variance = squares / (static_cast<double>(GetWidth()) * GetHeight());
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

    for (int& value : table) {
        const std::int64_t detail = std::int64_t{contrast[value]} * k100 / 100;
        value = static_cast<int>(std::clamp(detail, -kLargestDetail, kLargestDetail));
    }
    return table;
}

struct Filter {
    const MultiBandSettings& settings;
    const RowKernel<std::uint16_t> narrow;
    const RowKernel<std::uint16_t> wide;
    const int maxValue;
};

// What a level and all smaller ones add up to: the wide blur, the detail of the band, and the sum of the
// smaller levels, enlarged.
class Level : public SumRows {
  public:
    Level(const Rows& source, const Filter& filter, int index)
        : SumRows(source.width, source.height),
          m_source(source),
          m_filter(filter),
          m_index(index),
          m_band(filter.maxValue) {}

    bool Build();
    void ReadRow(int row, std::int32_t* sums) const override;

  private:
    bool SumSmallerLevels();

    const Rows& m_source;
    const Filter& m_filter;
    const int m_index;
    Band m_band;
    std::vector<int> m_detail;
    BDImageMemory m_smaller;  // empty at the last level
};

bool Level::Build() {
    const MultiBandSettings& settings = m_filter.settings;
    if (m_index + 1 < settings.levels && !SumSmallerLevels()) return false;
    if (!m_band.Create(m_source, m_filter.narrow, m_filter.wide)) return false;
    m_detail = m_band.GetDetailTable(settings.clip128[m_index], settings.k100[m_index],
                                     settings.exponent.empty() ? 1.0 : settings.exponent[m_index]);
    return true;
}

bool Level::SumSmallerLevels() {
    const int reduction = m_filter.settings.reduction;
    BDImageMemory reduced;
    if (!reduced.Create(width / reduction, height / reduction, 1, 16) ||
        !ReduceByBlocks(m_source, reduced, reduction)) {
        return false;
    }
    const PlaneRows<std::uint16_t> source(reduced);
    Level next(source, m_filter, m_index + 1);
    if (!next.Build() || !m_smaller.Create(reduced.width, reduced.height, 1, 32)) return false;
    return ForRowBands(next.height, [&](int first, int last) {
        for (int y = first; y < last; ++y) next.ReadRow(y, m_smaller.GetRowAs<std::int32_t>(0, y));
    });
}

void Level::ReadRow(int row, std::int32_t* sums) const {
    if (m_smaller.IsValid()) {
        EnlargedRows<std::int32_t>(m_smaller, m_filter.settings.reduction).ReadRow(row, sums);
    } else {
        std::fill_n(sums, width, 0);
    }
    const std::uint16_t* wide = m_band.GetWideRow(row);
    m_band.ForRow(row, [&](int x, int value) { sums[x] += m_detail[value] + wide[x]; });
}

// The part of the sums that begins at the given column and row, brought to the full range of samples.
template <class Sample>
bool Normalise(const SumRows& sums, int left, int top, const BDBuffer2D& destination) {
    const int width = destination.width;
    const auto readRow = [&](int y) {
        std::vector<std::int32_t> row(sums.width);
        sums.ReadRow(top + y, row.data());
        return row;
    };
    const auto range = FindExtremes(destination.height, [&](int y) {
        const std::vector<std::int32_t> row = readRow(y);
        Extremes<int> extremes;
        for (int x = left; x < left + width; ++x) extremes.Add(row[x]);
        return extremes;
    });
    if (range.low > range.high) return false;
    return ForRowBands(destination.height, [&](int first, int last) {
        for (int y = first; y < last; ++y) {
            StretchRow(readRow(y).data() + left, width, range.low, range.high, destination.GetMaxValue(),
                       destination.GetRowAs<Sample>(0, y));
        }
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
    const int shortSide = std::min(image.width, image.height);
    const int smallestSide = GetSmallestSide(settings);
    return image.IsValid() && image.GetBytesPerSample() <= 2 && smallestSide != 0 &&
           shortSide >= smallestSide && HasEntries(settings) && settings.histogramBorder >= 0 &&
           settings.histogramBorder < shortSide && std::min(settings.narrowTaps, settings.wideTaps) > 0 &&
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
    Level finest(rows, filter, 0);
    if (!finest.Build()) return false;
    const bool done = WithSampleType(source, [&](auto sample) {
        return Normalise<decltype(sample)>(finest, rows.GetLeft(), rows.GetTop(), destination);
    });
    return done && (!histogram ||
                    CephCountInside(GetBufferTools(), destination, settings.histogramBorder, *histogram));
}
