#include "processing/filters/CephFlatten.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "imaging/buffertools/KernelRows.h"
#include "imaging/buffertools/PlaneOps.h"
#include "imaging/buffertools/RowBands.h"
#include "processing/filters/BlockScaling.h"
#include "processing/filters/ForEachPlane.h"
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

// The product of smooth picture and shading, on the range of the smooth picture.
struct Product {
    int low = 65535;
    int high = 0;
    int lowShade = 65535;
    double scale = 1;
};

// How differences are kept.
struct Scale {
    int offset;
    int maximum;
    int Get(int a, int b) const { return std::min(std::max(a - b + offset, 0), maximum); }
};

template <class Sample>
WIDE_VECTORS void FindShade(const Sample* smooth, const Sample* background, Scale scale, int count,
                            Sample* shade) {
    for (int x = 0; x < count; ++x) shade[x] = static_cast<Sample>(scale.Get(smooth[x], background[x]));
}

template <class Sample>
WIDE_VECTORS std::uint32_t FindLargestProduct(const Sample* smooth, const Sample* shade,
                                              const Product& product, int count) {
    std::uint32_t largest = 0;
    for (int x = 0; x < count; ++x) {
        largest = std::max(largest, static_cast<std::uint32_t>(smooth[x] - product.low) *
                                        static_cast<std::uint32_t>(shade[x] - product.lowShade));
    }
    return largest;
}

// The product, and on it the detail that the smooth picture lost.
template <class Sample>
WIDE_VECTORS void Combine(const Sample* source, const Sample* smooth, const Sample* shade,
                          const Product& product, Scale scale, int maxValue, int count, Sample* result) {
    for (int x = 0; x < count; ++x) {
        const double value = product.low + product.scale * (static_cast<double>(smooth[x]) - product.low) *
                                               (static_cast<double>(shade[x]) - product.lowShade);
        const double limited = std::min<double>(std::max<double>(value, product.low), product.high);
        const int detail = scale.Get(source[x], smooth[x]) - scale.offset;
        const int sum = static_cast<int>(limited) + ((kDetailGain16 * detail) >> 4);
        result[x] = static_cast<Sample>(std::min(std::max(sum, 0), maxValue));
    }
}

template <class Sample>
class Flattener {
  public:
    Flattener(const BDBuffer2D& source, Scale scale) : m_source(source), m_scale(scale) {}

    bool Run(const BufferTools* tools, const BDBuffer2D& destination);

  private:
    bool EstimateBackground(const BufferTools* tools);
    bool FindProduct(Product& product) const;
    const Sample* GetSmoothRow(int y) const { return m_smooth.GetRowAs<Sample>(0, y); }
    const Sample* GetShadeRow(int y) const { return m_background.GetRowAs<Sample>(0, y); }

    const BDBuffer2D& m_source;
    const Scale m_scale;
    BDImageMemory m_smooth;
    BDImageMemory m_background;  // first the background, then the shading: what the smooth picture adds to it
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
    const int columns = m_source.width - 2 * kBorderColumns;
    if (rows <= 0 || columns <= 0) return true;

    const auto findRange = [&](const BDBuffer2D& image) {
        return FindExtremes(rows, [&](int row) {
            const Sample* samples = image.GetRowAs<Sample>(0, row + kBorderRows) + kBorderColumns;
            return FindRowExtremes(columns, [=](int x) -> int { return samples[x]; });
        });
    };
    const Extremes<int> smooth = findRange(m_smooth);
    const Extremes<int> shade = findRange(m_background);
    if (smooth.low > smooth.high || shade.low > shade.high) return false;
    product.low = smooth.low;
    product.high = smooth.high;
    product.lowShade = shade.low;

    const auto largest = ForEachRow(rows, [&](int row) {
        const int y = row + kBorderRows;
        return FindLargestProduct(GetSmoothRow(y) + kBorderColumns, GetShadeRow(y) + kBorderColumns, product,
                                  columns);
    });
    if (largest.empty()) return false;
    const std::uint32_t whole = *std::max_element(largest.begin(), largest.end());
    if (whole > 0) product.scale = (static_cast<double>(product.high) - product.low) / whole;
    return true;
}

template <class Sample>
bool Flattener<Sample>::Run(const BufferTools* tools, const BDBuffer2D& destination) {
    Product product;
    return EstimateBackground(tools) &&
           ForRows(m_source.height,
                   [&](int y) {
                       Sample* background = m_background.GetRowAs<Sample>(0, y);
                       FindShade(GetSmoothRow(y), background, m_scale, m_source.width, background);
                   }) &&
           FindProduct(product) && ForRows(m_source.height, [&](int y) {
               Combine(m_source.GetRowAs<Sample>(0, y), GetSmoothRow(y), GetShadeRow(y), product, m_scale,
                       destination.GetMaxValue(), m_source.width, destination.GetRowAs<Sample>(0, y));
           });
}

}  // namespace

bool CephOptimEnhance(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                      int offset, int maximum) {
    if (!source.IsValid() || !destination.IsValid() || !source.HasSameFormat(destination)) return false;
    BDBuffer2D plane;
    if (!source.GetPlane(plane, 0)) return false;
    return WithSampleType(source, [&](auto sample) {
        return Flattener<decltype(sample)>(plane, {offset, maximum}).Run(tools, destination);
    });
}
