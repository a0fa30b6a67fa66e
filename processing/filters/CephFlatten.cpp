#include "processing/filters/CephFlatten.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "imaging/buffertools/PlaneOps.h"
#include "processing/filters/BlockScaling.h"
#include "processing/filters/ForEachPlane.h"
#include "processing/filters/RowBands.h"
#include "processing/filters/RowConvolution.h"
#include "processing/filters/SeparableConvolution.h"
#include "processing/filters/Truncate.h"

namespace {

// Widths of the blurs in hundredths of a pixel.
constexpr int kSmoothSigma = 200;
constexpr int kReducedSigma = 700;
constexpr int kBackgroundSigma = 300;
constexpr int kReduction = 5;
constexpr int kDetailGain16 = 16 * 15 / 10;  // 1.5 in sixteenths
// Rows and columns along the edges that do not count for the range of the result.
constexpr int kBorderRows = 60;
constexpr int kBorderColumns = 40;
constexpr int kMaximumCode = 1;  // of BufferTools::Morphology

// As wide as the curve holds half a grey level.
BDConvolutionKernel CreateKernel(int sigma, int maxValue) {
    const int radius = Truncate(std::sqrt(-2 * std::log(0.5 / maxValue)) * sigma / 100);
    return CephGaussianKernel(sigma, 2 * radius + 1);
}

// The factor by which an image shrinks to a whole number of samples a side; 0 when the sides do not agree.
int GetReduction(const BDBuffer2DInfo& image) {
    const int width = image.width / kReduction;
    const int height = image.height / kReduction;
    if (width == 0 || height == 0 || image.width / width != image.height / height) return 0;
    return image.width / width;
}

template <class Sample>
class Flattener {
  public:
    Flattener(const BDBuffer2D& source, int offset, int maximum)
        : m_source(source), m_offset(offset), m_maximum(maximum) {}

    bool Run(const BufferTools* tools, const BDBuffer2D& destination);

  private:
    // The product of smooth picture and shading, on the range of the smooth picture.
    struct Product {
        double low = 65535;
        double high = 0;
        double lowShade = 65535;
        double scale = 1;

        double Get(double smooth, double shade) const {
            return std::min(std::max(low + scale * (smooth - low) * (shade - lowShade), low), high);
        }
    };

    bool EstimateBackground(const BufferTools* tools);
    bool FindProduct(Product& product) const;
    int GetDifference(int a, int b) const { return std::clamp(a - b + m_offset, 0, m_maximum); }
    const Sample* GetSmoothRow(int y) const { return m_smooth.GetRowAs<Sample>(0, y); }
    int GetShade(int x, int y) const {
        return GetDifference(GetSmoothRow(y)[x], m_background.GetRowAs<Sample>(0, y)[x]);
    }

    const BDBuffer2D& m_source;
    const int m_offset;
    const int m_maximum;
    BDImageMemory m_smooth;
    BDImageMemory m_background;
};

template <class Sample>
bool Flattener<Sample>::EstimateBackground(const BufferTools* tools) {
    const int maxValue = m_source.GetMaxValue();
    const int reduction = GetReduction(m_source);
    BDImageMemory small;
    BDImageMemory smallBlurred;
    if (reduction == 0 || !m_smooth.Create(m_source) || !m_background.Create(m_source) ||
        !small.Create(m_source.width / reduction, m_source.height / reduction, 1, m_source.bits) ||
        !smallBlurred.Create(small)) {
        return false;
    }
    // Two maximum filters in a row lift the estimate to the brightest surroundings.
    return CephConvolve2D(m_source, m_smooth, CreateKernel(kSmoothSigma, maxValue), true) &&
           ReduceByBlocks<Sample>(PlaneRows<Sample>(m_smooth), small, reduction) &&
           CephConvolve2D(small, smallBlurred, CreateKernel(kReducedSigma, maxValue), true) &&
           MorphologyPlanes(tools, smallBlurred, small, kMaximumCode, 3) &&
           MorphologyPlanes(tools, small, smallBlurred, kMaximumCode, 3) &&
           BlurRows<Sample>(EnlargedRows<Sample>(smallBlurred, reduction, m_smooth), m_background,
                            {CreateKernel(kBackgroundSigma, maxValue), true});
}

template <class Sample>
bool Flattener<Sample>::FindProduct(Product& product) const {
    const int rows = m_source.height - 2 * kBorderRows;
    const int end = m_source.width - kBorderColumns;
    if (rows <= 0 || end <= kBorderColumns) return true;

    struct Range {
        Extremes<int> smooth;
        Extremes<int> shade;
    };
    Range all;
    const auto ranges = ForEachRow(rows, [&](int row) {
        const int y = row + kBorderRows;
        Range range;
        for (int x = kBorderColumns; x < end; ++x) {
            range.smooth.Add(GetSmoothRow(y)[x]);
            range.shade.Add(GetShade(x, y));
        }
        return range;
    });
    for (const Range& range : ranges) {
        all.smooth.Add(range.smooth);
        all.shade.Add(range.shade);
    }
    const auto largest = ForEachRow(rows, [&](int row) {
        const int y = row + kBorderRows;
        std::int64_t result = 0;
        for (int x = kBorderColumns; x < end; ++x) {
            result = std::max(
                result, std::int64_t{GetSmoothRow(y)[x] - all.smooth.low} * (GetShade(x, y) - all.shade.low));
        }
        return result;
    });
    if (ranges.empty() || largest.empty()) return false;

    product.low = all.smooth.low;
    product.high = all.smooth.high;
    product.lowShade = all.shade.low;
    const auto whole = static_cast<double>(*std::max_element(largest.begin(), largest.end()));
    if (whole > 0) product.scale = (product.high - product.low) / whole;
    return true;
}

template <class Sample>
bool Flattener<Sample>::Run(const BufferTools* tools, const BDBuffer2D& destination) {
    Product product;
    if (!EstimateBackground(tools) || !FindProduct(product)) return false;
    const int maxValue = destination.GetMaxValue();
    return ForRowBands(m_source.height, [&](int first, int last) {
        for (int y = first; y < last; ++y) {
            const Sample* source = m_source.GetRowAs<Sample>(0, y);
            const Sample* smooth = GetSmoothRow(y);
            Sample* result = destination.GetRowAs<Sample>(0, y);
            for (int x = 0; x < m_source.width; ++x) {
                const int even = static_cast<int>(product.Get(smooth[x], GetShade(x, y)));
                const int detail = GetDifference(source[x], smooth[x]) - m_offset;
                result[x] =
                    static_cast<Sample>(std::clamp(even + ((kDetailGain16 * detail) >> 4), 0, maxValue));
            }
        }
    });
}

}  // namespace

bool CephOptimEnhance(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                      int offset, int maximum) {
    if (!source.IsValid() || !destination.IsValid() || !source.HasSameFormat(destination)) return false;
    BDBuffer2D plane;
    if (!source.GetPlane(plane, 0)) return false;
    return WithSampleType(source, [&](auto sample) {
        return Flattener<decltype(sample)>(plane, offset, maximum).Run(tools, destination);
    });
}
