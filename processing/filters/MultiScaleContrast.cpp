#include "processing/filters/MultiScaleContrast.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numeric>
#include <vector>

#include "imaging/buffertools/PlaneOps.h"
#include "imaging/buffertools/RowBands.h"
#include "processing/filters/ForEachPlane.h"
#include "processing/filters/LogTable.h"
#include "processing/filters/RowConvolution.h"

namespace {

using Rows = RowSource<float>;

constexpr float kBandRange = 4095;

std::vector<float> CreateKernel(int radius, float sigma) {
    std::vector<float> weights(2 * radius + 1);
    for (int i = -radius; i <= radius; ++i) {
        weights[i + radius] = std::exp(-static_cast<float>(i * i) / (2 * sigma * sigma));
    }
    const float sum = std::accumulate(weights.begin(), weights.end(), 0.0f);
    for (float& weight : weights) weight /= sum;
    return weights;
}

template <class Sample>
WIDE_VECTORS void LookUp(const Sample* samples, const float* table, int last, int count, float* result) {
    for (int x = 0; x < count; ++x) result[x] = table[Kernels::Smaller()(int{samples[x]}, last)];
}

// The samples as the table has them, in the middle of an image whose sides are multiples of a step. Margins
// are mirrored.
class TableRows : public Rows {
  public:
    TableRows(const BDBuffer2D& image, const std::vector<float>& table, int step)
        : Rows(RoundUpTo(step, image.width), RoundUpTo(step, image.height)),
          left((width - image.width) / 2),
          top((height - image.height) / 2),
          m_image(image),
          m_table(table) {}

    void ReadRow(int row, float* samples) const override {
        row = MirrorIndex(row - top, m_image.height);
        if (m_image.GetBytesPerSample() == 1) {
            ReadRowOf(m_image.GetRowAs<std::uint8_t>(0, row), samples);
        } else {
            ReadRowOf(m_image.GetRowAs<std::uint16_t>(0, row), samples);
        }
    }

    const int left;
    const int top;

  private:
    template <class Sample>
    void ReadRowOf(const Sample* source, float* samples) const {
        float* inside = samples + left;
        LookUp(source, m_table.data(), static_cast<int>(m_table.size()) - 1, m_image.width, inside);
        for (int x = -left; x < 0; ++x) inside[x] = inside[MirrorIndex(x, m_image.width)];
        for (int x = m_image.width; x < width - left; ++x) inside[x] = inside[MirrorIndex(x, m_image.width)];
    }

    const BDBuffer2D m_image;
    const std::vector<float>& m_table;
};

// Maps low .. high to newLow .. newHigh and everything beyond to the ends.
struct Stretch {
    Stretch(float low, float high, float newLow, float newHigh)
        : low(low),
          high(high),
          newLow(newLow),
          newHigh(newHigh),
          slope(high == low ? 0 : (newHigh - newLow) / (high - low)) {}
    float operator()(float value) const {
        const float inside = slope * (value - low) + newLow;
        return value <= low ? newLow : value >= high ? newHigh : inside;
    }
    float low, high, newLow, newHigh, slope;
};

WIDE_VECTORS void HalveRows(const float* above, const float* below, int count, float* result) {
    for (int x = 0; x < count; ++x) {
        result[x] = 0.25f * (above[2 * x] + above[2 * x + 1] + below[2 * x] + below[2 * x + 1]);
    }
}

bool Halve(const Rows& source, BDImageMemory& half) {
    if (!half.Create(source.width / 2, source.height / 2, 1, 32)) return false;
    return ForRowBands(half.height, [&](int first, int last) {
        std::vector<float> above(source.width);
        std::vector<float> below(source.width);
        for (int y = first; y < last; ++y) {
            source.ReadRow(2 * y, above.data());
            source.ReadRow(2 * y + 1, below.data());
            HalveRows(above.data(), below.data(), half.width, half.GetRowAs<float>(0, y));
        }
    });
}

// Adds a row of the image, enlarged to twice its size, to a row of the larger one.
void AddDoubledRow(const BDBuffer2D& half, int row, float* sums) {
    const float* above = half.GetRowAs<float>(0, std::max((row - 1) >> 1, 0));
    const float* below = half.GetRowAs<float>(0, std::min((row + 1) >> 1, half.height - 1));
    const float share = row % 2 == 0 ? 0.75f : 0.25f;
    std::vector<float> blend(half.width);
    for (int x = 0; x < half.width; ++x) blend[x] = (1 - share) * above[x] + share * below[x];
    sums[0] += blend.front();
    for (int x = 0; x + 1 < half.width; ++x) {
        sums[2 * x + 1] += 0.75f * blend[x] + 0.25f * blend[x + 1];
        sums[2 * x + 2] += 0.25f * blend[x] + 0.75f * blend[x + 1];
    }
    sums[2 * half.width - 1] += blend.back();
}

WIDE_VECTORS void AddStretched(const float* wide, Stretch stretch, int count, float* row) {
    for (int x = 0; x < count; ++x) row[x] = stretch(row[x]) + wide[x];
}

template <class Sample>
WIDE_VECTORS void StretchToSamples(const float* row, Stretch stretch, int count, Sample* samples) {
    for (int x = 0; x < count; ++x) {
        samples[x] = static_cast<Sample>(static_cast<std::int32_t>(stretch(row[x]) + 0.5f));
    }
}

class Pyramid {
  public:
    explicit Pyramid(const ContrastEnhancementSettings& settings)
        : m_settings(settings),
          m_narrow(CreateKernel(settings.radius1, settings.sigma1)),
          m_wide(CreateKernel(settings.radius2, settings.sigma2)) {}

    // Creates the result with the sum of this level and all smaller ones.
    bool Enhance(const Rows& source, int level, BDImageMemory& result) const;

  private:
    struct RowSums {
        double values = 0;
        double squares = 0;
    };

    bool EnhanceHalf(const Rows& source, int level, BDImageMemory& result) const;
    // What lies between both blurs.
    bool FindBand(const Rows& source, const BDBuffer2D& band, std::vector<RowSums>& sums) const;
    Stretch GetStretch(const std::vector<RowSums>& sums, double count, int level) const;

    const ContrastEnhancementSettings& m_settings;
    const RowKernel<float> m_narrow;
    const RowKernel<float> m_wide;
};

bool Pyramid::Enhance(const Rows& source, int level, BDImageMemory& result) const {
    BDImageMemory smaller;
    std::vector<RowSums> sums(source.height);
    if ((level + 1 < m_settings.levels && !EnhanceHalf(source, level, smaller)) ||
        !result.Create(source.width, source.height, 1, 32) || !FindBand(source, result, sums)) {
        return false;
    }
    const Stretch stretch = GetStretch(sums, static_cast<double>(source.width) * source.height, level);
    return ForRowBands(source.height, [&](int first, int last) {
        BlurredRows<float> wideRows(source, m_wide, first);
        std::vector<float> wide(source.width);
        for (int y = first; y < last; ++y) {
            float* row = result.GetRowAs<float>(0, y);
            wideRows.ReadNext(wide.data());
            AddStretched(wide.data(), stretch, source.width, row);
            if (smaller.IsValid()) AddDoubledRow(smaller, y, row);
        }
    });
}

bool Pyramid::EnhanceHalf(const Rows& source, int level, BDImageMemory& result) const {
    BDImageMemory half;
    return Halve(source, half) && Enhance(PlaneRows<float>(half), level + 1, result);
}

bool Pyramid::FindBand(const Rows& source, const BDBuffer2D& band, std::vector<RowSums>& sums) const {
    return ForRowBands(source.height, [&](int first, int last) {
        BlurredRows<float> narrowRows(source, m_narrow, first);
        BlurredRows<float> wideRows(source, m_wide, first);
        std::vector<float> wideRow(source.width);
        for (int y = first; y < last; ++y) {
            float* bandRow = band.GetRowAs<float>(0, y);
            narrowRows.ReadNext(bandRow);
            wideRows.ReadNext(wideRow.data());
            for (int x = 0; x < source.width; ++x) {
                bandRow[x] -= wideRow[x];
                sums[y].values += bandRow[x];
                sums[y].squares += static_cast<double>(bandRow[x]) * bandRow[x];
            }
        }
    });
}

Stretch Pyramid::GetStretch(const std::vector<RowSums>& sums, double count, int level) const {
    RowSums all;
    for (const RowSums& row : sums) {
        all.values += row.values;
        all.squares += row.squares;
    }
    const double mean = all.values / count;
    const double deviation = std::sqrt(std::max(all.squares / count - mean * mean, 0.0));
    const double halfWindow = deviation * m_settings.spread[level];
    return {static_cast<float>(mean - halfWindow), static_cast<float>(mean + halfWindow), 0,
            kBandRange * m_settings.gain[level]};
}

}  // namespace

bool Algorithm_ContrastEnhancementFilter::Process(BDBuffer2D& output) {
    if (!CanProcessInto(output) || m_settings.levels > ContrastEnhancementSettings::kMaxLevels) return false;
    if (m_settings.levels <= 0) return m_input->CopyTo(output);
    return ForEachPlane(*m_input, output, [&](const BDBuffer2D& source, const BDBuffer2D& destination) {
        return EnhanceChannel(source, destination);
    });
}

bool Algorithm_ContrastEnhancementFilter::EnhanceChannel(const BDBuffer2D& input,
                                                         const BDBuffer2D& output) const {
    int darkest = 0;
    int brightest = 0;
    const std::vector<float> table = CephLogTable(input);
    if (table.empty() || !GetChannelMinMax8(m_tools, input, darkest, brightest, 0)) return false;
    const TableRows source(input, table, 1 << (m_settings.levels - 1));
    BDImageMemory result;
    if (!Pyramid(m_settings).Enhance(source, 0, result)) return false;

    const auto range = FindExtremes(result.height, [&](int y) {
        const float* row = result.GetRowAs<float>(0, y);
        return FindRowExtremes(result.width, [row](int x) { return row[x]; });
    });
    const Stretch stretch(range.low, range.high, static_cast<float>(input.Clamp(darkest)),
                          static_cast<float>(input.Clamp(brightest)));
    return WithSampleType(input, [&](auto sample) {
        return ForRows(input.height, [&](int y) {
            StretchToSamples(result.GetRowAs<float>(0, source.top + y) + source.left, stretch, input.width,
                             output.GetRowAs<decltype(sample)>(0, y));
        });
    });
}
