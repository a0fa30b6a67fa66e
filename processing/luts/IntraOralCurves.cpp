#include "processing/luts/IntraOralCurves.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

#include "imaging/buffertools/RowBands.h"
#include "imaging/luts/LutFillers.h"
#include "processing/filters/CephCorrection.h"
#include "processing/filters/SeparableConvolution.h"
#include "processing/luts/HistogramWindows.h"
#include "processing/luts/IntraOralAnalysis.h"
#include "processing/luts/LutSegments.h"

namespace {

constexpr std::uint32_t kSensorCount = 40;
constexpr int kPerioBorder = 30;
constexpr int kBorder = 6;

// What lies inside a border of the image.
BDRect GetInside(const BDBuffer2DInfo& image, int border, int extra = 0) {
    border = std::min(border, std::max(image.width, image.height));  // a user may have typed it
    return {border, border, image.width - 2 * border + extra, image.height - 2 * border + extra};
}

// Counts a grey image inside a border.
bool CountInside(const BufferTools* tools, const BDBuffer2D& image, const CornerCuts& cuts,
                 const BDRect& zone, BDHistogram& histogram) {
    return histogram.CreateFor(image) && ComputeZoneHistogram(tools, image, cuts, zone, histogram);
}

bool FindPerioWindow(const BufferTools* tools, const BDBuffer2D& image, const CornerCuts& cuts, int border,
                     std::uint32_t lowCount, std::uint32_t highCount, int& low, int& high) {
    BDHistogram histogram;
    if (!CountInside(tools, image, cuts, GetInside(image, border), histogram)) return false;
    ClearEndBins(histogram);
    FindThresholdWindow(histogram, lowCount, highCount, low, high);
    return true;
}

bool FindEndoWindow(const BufferTools* tools, const BDBuffer2D& image, const CornerCuts& cuts, int border,
                    std::uint32_t lowCount, std::uint32_t highCount, bool useWindowLow, int& low, int& high) {
    BDHistogram histogram;
    if (!CountInside(tools, image, cuts, GetInside(image, border), histogram)) return false;
    ClearEndBins(histogram);
    return FindTissueWindow(histogram, lowCount, highCount, useWindowLow, low, high);
}

// A window of less than a quarter of the range brings out the noise: the specks go first.
bool CleanNarrowWindow(const BDBuffer2D& image, const BDBuffer2D& tempImage, int channel, int low, int high,
                       bool& processed) {
    BDBuffer2D temp;
    if (!tempImage.GetPlane(temp, channel)) return false;
    if (high - low < (GetLastEntry(image) + 1) / 4 && LocalMinMaxRange(image, temp, 2)) processed = true;
    return true;
}

// The triangles that a sensor of 1200 x 1600 pixels has at two of its corners.
CornerCuts GetQvt8Cuts(const BDBuffer2DInfo& image, const CornerCuts& cuts) {
    constexpr int cut = 156;
    const BDSize size(cut, cut);
    if (image.width == 1600 && image.height == 1200) return {{}, size, size, {}};
    if (image.width == 1200 && image.height == 1600) return {size, {}, {}, size};
    return cuts;
}

CornerCuts GetQvt9Cuts(const CornerCuts& cuts) {
    const auto orUsual = [](const BDSize& cut) { return cut.width && cut.height ? cut : BDSize(156, 156); };
    return {orUsual(cuts.topLeft), orUsual(cuts.topRight), orUsual(cuts.bottomLeft),
            orUsual(cuts.bottomRight)};
}

bool FindSensorWindow(const BufferTools* tools, const BDBuffer2D& image, const CornerCuts& cuts,
                      int darkValue, int& low, int& high, IntraOralBins& bins) {
    const BDRect zone = GetInside(image, kBorder, 1);
    BDHistogram histogram;
    return CountInside(tools, image, cuts, zone, histogram) &&
           AnalyseSensorImage(histogram, std::int64_t{zone.width} * zone.height, darkValue, low, high, bins);
}

// The curve of the sensors from QVT7 on.
bool FillSensorCurve(int low, int high, float exponent, int knee, BDLut& table, int channel) {
    const int last = table.GetSize() - 1;
    QVT7PreProcessingLutFiller2 filler;
    filler.inputExtent = filler.outputExtent = static_cast<float>(last);
    filler.exponent = exponent;
    filler.low = static_cast<float>(low);
    filler.high = static_cast<float>(high);
    // A knee for 12 bits leaves no room for the rest of the curve in a table of 8.
    filler.knee = static_cast<float>(knee < 0 || knee >= last ? last / 16 : knee);
    return table.Fill(filler, channel);
}

// 0 up to low, a power curve up to high, full scale after it.
bool FillPowerRange(int low, int high, float gamma, BDLut& table, int channel) {
    const int last = table.GetSize() - 1;
    return table.SetChannelValues(0, low + 1, 0, channel) &&
           table.FillWithFiller(low, high - low + 1, 0, static_cast<float>(last), BDLutGamma2Filler(gamma),
                                channel) &&
           table.SetChannelValues(high, last - high + 1, last, channel);
}

// A power curve from low up to the brightest sample that is not saturated, and full scale after it.
class QVT9GammaLutFiller : public BDLut::Filler {
  public:
    QVT9GammaLutFiller(int last, float gamma, int low, int high)
        : m_gamma(gamma),
          m_low(static_cast<float>(low) / static_cast<float>(last)),
          m_high(static_cast<float>(high) / static_cast<float>(last)),
          m_highest(static_cast<float>(last - 1) / static_cast<float>(last)) {}

    float Compute(float x) const override {
        if (x <= m_low) return 0;
        if (x > m_high) return 1;
        return std::pow((x - m_low) / (m_high - m_low), m_gamma) * m_highest;
    }

  private:
    float m_gamma;
    float m_low;
    float m_high;
    float m_highest;
};

// Two bends through the centre of the picture: the curve starts on the soft one and changes to the steep one
// where that is darker.
bool FillQvt8Curve(const IntraOralBins& bins, double power, BDLut& table, int channel) {
    const int last = table.GetSize() - 1;
    const double centre = std::max(bins.centre ? bins.centre : bins.low + (last - bins.low) / 2, 1);
    if (bins.high <= bins.low) return table.FillSpan(bins.low, bins.high, channel);

    const double softScale = last * (std::pow(last / centre, power) + 1);
    const double steepScale = last * (std::pow(last / centre, power + 2) + 1);
    std::vector<int> values(static_cast<std::size_t>(last) + 1, 0);
    std::vector<int> steepValues(values.size(), 0);
    const int first = bins.low + 1;
    const bool filled = ForRows(last - first, [&](int row) {
        const int bin = first + row;
        const double x = static_cast<double>(last) * (bin - bins.low) / (bins.high - bins.low) / centre;
        values[bin] = static_cast<int>(softScale / (std::pow(x, power) + 1) + 0.5);
        steepValues[bin] = static_cast<int>(steepScale / (std::pow(x, power + 2) + 1) + 0.5);
    });
    if (!filled) return false;
    bool steep = false;
    for (int bin = first; bin < last; ++bin) {
        const int value = std::min(steep ? steepValues[bin] : values[bin], last);
        values[bin] = value;
        if (bin > centre && steepValues[bin] < value) steep = true;
    }
    values.back() = last;
    return table.SetValues(0, values, channel);
}

// What the pair of a channel says where no analysis did.
IntraOralBins GetBins(const IntraOralBins& bins, int low, int high) {
    return bins.found ? bins : IntraOralBins{true, low, high, high, 0};
}

// A window that a user moved may lie anywhere.
void LimitWindow(const BDLut& table, int& low, int& high) {
    const int last = std::max(table.GetSize() - 1, 0);
    low = std::clamp(low, 0, last);
    high = std::clamp(high, low, last);
}

constexpr LutSegment kQvt5Endo[] = {{0, 58, 0, 0},        {58, 103, 0, 35},    {103, 130, 35, 60},
                                    {130, 155, 60, 88},   {155, 180, 88, 119}, {180, 218, 119, 179},
                                    {218, 255, 179, 255}, {255, 255, 255, 255}};
constexpr LutSegment kQvt5Dej[] = {{0, 58, 0, 0},        {58, 119, 0, 30},     {119, 155, 30, 55},
                                   {155, 199, 55, 100},  {199, 218, 100, 135}, {218, 253, 135, 255},
                                   {253, 255, 255, 255}, {255, 255, 255, 255}};

}  // namespace

bool MayPreparePicture(int lutJobIndex) {
    return (lutJobIndex >= LutJobIndex::QVT6PERIO && lutJobIndex <= LutJobIndex::QVT6DEJ) ||
           lutJobIndex == LutJobIndex::CRIOPERIO || lutJobIndex == LutJobIndex::CRIOV2PERIO;
}

bool ComputeIntraOralWindow(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                            const BDBuffer2D& tempImage, int channel, const CornerCuts& cuts, int darkValue,
                            int& low, int& high, IntraOralBins& bins, bool& processed) {
    BDBuffer2D image;
    if (!input.GetPlane(image, channel)) return false;
    bins = {};
    switch (lutJobIndex) {
        case LutJobIndex::QVT5PERIO:
        case LutJobIndex::QVT5ENDO:
        case LutJobIndex::QVT5DEJ:
            low = 0;
            high = GetLastEntry(image);
            return true;
        case LutJobIndex::QVT6PERIO:
        case LutJobIndex::QVT6ENDO:
        case LutJobIndex::QVT6DEJ:
            if (!FindPerioWindow(tools, image, {}, kPerioBorder, kSensorCount, kSensorCount, low, high) ||
                !CleanNarrowWindow(image, tempImage, channel, low, high, processed)) {
                return false;
            }
            if (lutJobIndex != LutJobIndex::QVT6PERIO) high = GetLastEntry(image);
            return true;
        case LutJobIndex::QVT7PERIO:
        case LutJobIndex::QVT8PERIO:
        case LutJobIndex::QVT9PERIO:
            return FindPerioWindow(tools, image, cuts, kPerioBorder, kSensorCount, kSensorCount, low, high);
        case LutJobIndex::QVT7ENDO:
        case LutJobIndex::QVT7DEJ:
        case LutJobIndex::QVT9ENDO:
        case LutJobIndex::QVT9DEJ:
            return FindEndoWindow(tools, image, cuts, kBorder, kSensorCount, kSensorCount, false, low, high);
        case LutJobIndex::QVT8ENDO:
        case LutJobIndex::QVT8DEJ:
            if (!FindSensorWindow(tools, image, GetQvt8Cuts(image, cuts), darkValue, low, high, bins))
                return false;
            high = bins.high;
            return true;
        case LutJobIndex::QVT9ENDOGAMMA:
        case LutJobIndex::QVT9DEJGAMMA:
            return FindSensorWindow(tools, image, GetQvt9Cuts(cuts), darkValue, low, high, bins);
        default:
            return false;
    }
}

bool FillIntraOralLutChannel(int lutJobIndex, int low, int high, const IntraOralBins& bins, BDLut& table,
                             int channel) {
    LimitWindow(table, low, high);
    switch (lutJobIndex) {
        case LutJobIndex::QVT6PERIO:
        case LutJobIndex::QVT7PERIO:
        case LutJobIndex::QVT8PERIO:
        case LutJobIndex::QVT9PERIO:
            return table.FillSpan(low, high, channel);
        case LutJobIndex::QVT6ENDO:
            return FillPowerRange(low, high, 2.3f, table, channel);
        case LutJobIndex::QVT6DEJ:
            return FillPowerRange(low, high, 3.5f, table, channel);
        case LutJobIndex::QVT7ENDO:
            return FillSensorCurve(low, high, 2.3f, -1, table, channel);
        case LutJobIndex::QVT7DEJ:
        case LutJobIndex::QVT9ENDO:
        case LutJobIndex::QVT9DEJ:
            return FillSensorCurve(low, high, 3.5f, -1, table, channel);
        case LutJobIndex::QVT8ENDO:
            return FillQvt8Curve(GetBins(bins, low, high), -5, table, channel);
        case LutJobIndex::QVT8DEJ:
            return FillQvt8Curve(GetBins(bins, low, high), -8, table, channel);
        case LutJobIndex::QVT9ENDOGAMMA:
        case LutJobIndex::QVT9DEJGAMMA: {
            const float gamma = lutJobIndex == LutJobIndex::QVT9ENDOGAMMA ? 2.3f : 3.5f;
            const int last = table.GetSize() - 1;
            return table.IsValid() &&
                   table.Fill(QVT9GammaLutFiller(last, gamma, low, GetBins(bins, low, high).peak), channel);
        }
        default:
            return false;
    }
}

bool FillQvt5LutChannel(int lutJobIndex, int low, int high, int darkValue, int saturationValue, BDLut& table,
                        int channel, int reference, int percent) {
    LimitWindow(table, low, high);
    if (lutJobIndex == LutJobIndex::QVT5PERIO) return table.FillSpan(low, high, channel);
    const bool endo = lutJobIndex == LutJobIndex::QVT5ENDO;
    BDLut base;
    if ((!endo && lutJobIndex != LutJobIndex::QVT5DEJ) || darkValue == saturationValue ||
        !base.Create(table.GetInputBits(), table.GetOutputBits(), 1) ||
        !FillSegments(base, endo ? std::span<const LutSegment>(kQvt5Endo) : kQvt5Dej)) {
        return false;
    }
    const std::int64_t last = table.GetSize() - 1;
    const std::int64_t fullScale = (std::int64_t{1} << table.GetOutputBits()) - 1;
    const std::int64_t end = (std::int64_t{reference} - darkValue) * percent / 100 * fullScale /
                             (std::int64_t{saturationValue} - darkValue);
    if (end <= 0) return false;

    std::vector<int> curve(static_cast<std::size_t>(last) + 1);
    std::vector<int> values(curve.size(), static_cast<int>(last));
    if (!base.GetValues(0, curve, 0)) return false;
    for (std::int64_t i = 0; i <= std::min(end, last); ++i) {
        values[static_cast<std::size_t>(i)] = curve[static_cast<std::size_t>(i * last / end)];
    }
    return table.SetValues(0, values, channel) && table.CompressToRange(low, high, channel);
}

bool ComputeCrioWindow(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                       const BDBuffer2D& tempImage, int channel, const CrioValues& values, int& low,
                       int& high, bool& processed) {
    BDBuffer2D image;
    if (!input.GetPlane(image, channel)) return false;
    const auto lowCount = static_cast<std::uint32_t>(std::max(values.minThreshold, 0));
    const auto highCount = static_cast<std::uint32_t>(std::max(values.maxThreshold, 0));
    const int border = std::max(values.margin, 0);
    BDImage blurred;
    switch (lutJobIndex) {
        case LutJobIndex::CRIOPERIO:
            if (!blurred.Create(image) ||
                !GaussianBlur(image, blurred, static_cast<unsigned>(std::max(values.ecartType100, 0)))) {
                return false;
            }
            image = blurred;
            [[fallthrough]];
        case LutJobIndex::CRIOV2PERIO:
            return FindPerioWindow(tools, image, {}, border, lowCount, highCount, low, high) &&
                   CleanNarrowWindow(image, tempImage, channel, low, high, processed);
        case LutJobIndex::CRIOENDO:
        case LutJobIndex::CRIODEJ:
        case LutJobIndex::CRIOV2ENDO:
        case LutJobIndex::CRIOV2DEJ:
            return FindEndoWindow(tools, image, {}, border, lowCount, highCount, true, low, high);
        default:
            return false;
    }
}

bool FillCrioLutChannel(int lutJobIndex, int low, int high, float power, int preprocessingLevel, BDLut& table,
                        int channel) {
    LimitWindow(table, low, high);
    switch (lutJobIndex) {
        case LutJobIndex::CRIOPERIO:
        case LutJobIndex::CRIOV2PERIO:
            return table.FillSpan(low, high, channel);
        case LutJobIndex::CRIOENDO:
        case LutJobIndex::CRIODEJ:
        case LutJobIndex::CRIOV2ENDO:
        case LutJobIndex::CRIOV2DEJ:
            return FillSensorCurve(low, high, power, preprocessingLevel, table, channel);
        default:
            return false;
    }
}

bool PostProcessIntraOral(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& output) {
    if (lutJobIndex < LutJobIndex::QVT8PERIO || lutJobIndex > LutJobIndex::QVT8DEJ) return true;
    BDLut table;
    if (!output.IsValid() || !table.CreateFor(output, true)) return false;
    const int last = table.GetSize() - 1;
    const int slack = static_cast<int>(last * 0.02 + 0.5);
    bool stretches = false;
    for (int channel = 0; channel < output.components; ++channel) {
        BDBuffer2D plane;
        BDHistogram histogram;
        if (!output.GetPlane(plane, channel) ||
            !CountInside(tools, plane, {}, GetInside(plane, kPerioBorder, 1), histogram)) {
            return false;
        }
        ClearEndBins(histogram);
        int low = 0;
        int high = last;
        // Where less than two values are frequent there is no window, and the channel stays as it is.
        if (!HistogramCountThresholdRange(histogram, kSensorCount, kSensorCount, low, high, 0) || low >= high)
            continue;
        stretches = stretches || low > slack || high < last - slack;
        if (!table.FillSpan(low, high, channel)) return false;
    }
    return !stretches || ApplyLut(tools, output, output, table);
}
