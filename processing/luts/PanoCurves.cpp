#include "processing/luts/PanoCurves.h"

#include <cstdint>
#include <memory>
#include <utility>

#include "imaging/buffertools/RowBands.h"
#include "imaging/luts/LutFillers.h"
#include "processing/algorithms/AlgorithmWithAdapter.h"
#include "processing/filters/EnhanceFilters.h"
#include "processing/filters/MultiBand.h"
#include "processing/filters/SeparableConvolution.h"
#include "processing/luts/HistogramWindows.h"

namespace {

constexpr ImageMargins kCrMargins{50, 50, 50, 50};
// Presets of the multi-resolution filter.
constexpr int kSharpenPreset = 9;
constexpr int kContrastPreset = 10;
constexpr int kCustomPreset = 14;

// One channel of one image on its way to a window.
struct Search {
    const BufferTools* tools;
    BDBuffer2D input;
    BDBuffer2D temp;
    const PanoTuning& tuning;
    const PanoLutParameters* parameters;  // null unless they are to be used
    PanoAnalysis analysis;
    PanoCurve curve;
};

// The bins beyond which one sample of the given number lies, at either end.
bool FindClippedWindow(const BufferTools* tools, const BDBuffer2D& image, const ImageMargins& margins,
                       int divisor, int& low, int& high) {
    BDHistogram histogram;
    const auto count = static_cast<std::uint32_t>(std::int64_t{image.width} * image.height / divisor);
    return histogram.CreateFor(image) &&
           ComputeZoneHistogram(tools, image, {}, margins.GetInside(image), histogram) &&
           HistogramCumulativeCountRange(histogram, count, count, low, high, 0);
}

// Leaves the prepared picture in the temporary image.
bool FindCurve(Search& search, const BDBuffer2D& image, double low, double high,
               const PanoLutParameters* parameters) {
    return GetGammaLutParameters(search.tools, image, search.temp, search.analysis, low, high, parameters,
                                 search.curve);
}

// Of the same size, with two bytes to a sample.
template <class Convert>
bool ConvertSamples(const BDBuffer2D& source, const BDBuffer2D& destination, Convert convert) {
    return ForRows(source.height, [&](int row) {
        for (int plane = 0; plane < source.components; ++plane) {
            const auto* from = source.GetRowAs<std::uint16_t>(plane, row);
            std::transform(from, from + source.width, destination.GetRowAs<std::uint16_t>(plane, row),
                           convert);
        }
    });
}

// The filter knows only samples of 12 bits.
bool MultiResolve(const Search& search, int preset, const BDBuffer2D& source, BDBuffer2D& destination) {
    // These plates are filtered as those of the next even depth.
    if (source.bits == 13 || source.bits == 15) {
        BDImage deeper, result;
        return deeper.Create(source.width, source.height, source.components, source.bits + 1) &&
               result.Create(BDBuffer2DInfo(deeper)) &&
               ConvertSamples(source, deeper, [](int sample) { return sample << 1; }) &&
               MultiResolve(search, preset, deeper, result) &&
               ConvertSamples(result, destination, [](int sample) { return sample >> 1; });
    }
    auto filter = std::make_unique<Algorithm_MultiResolutionFilter>(search.tools, preset);
    if (preset == kCustomPreset && !filter->SetParameters(search.parameters->subbands)) return false;
    return source.bits <= 12
               ? filter->Run(source, destination)
               : AlgorithmFilterWithAdapter(search.tools, std::move(filter), 12).Run(source, destination);
}

bool SharpenInBands(const PanoTuning& tuning, const BDBuffer2D& source, const BDBuffer2D& destination) {
    MultiBandSettings settings;
    settings.levels = tuning.level;
    settings.reduction = tuning.sampleFrequency;
    settings.narrowTaps = tuning.gauss1FilterSize;
    settings.wideTaps = tuning.gauss2FilterSize;
    settings.narrowSigma = tuning.sigma1x100;
    settings.wideSigma = tuning.sigma2x100;
    settings.histogramBorder = tuning.histoBorder;
    settings.clip128 = tuning.clip128Coeffs;
    settings.k100 = tuning.k100Coeffs;
    return CephMultiBand(source, destination, settings);
}

// The jobs that sharpen: a first curve prepares the picture, and the one for the sharpened picture counts.
bool FindSharpenedCurve(Search& search) {
    const PanoLutParameters* parameters = search.parameters;
    if (!FindCurve(search, search.input, 0, 1, nullptr)) return false;
    const bool inBands = !parameters || parameters->oldSharpenization;
    BDBuffer2D sharpened = search.temp;  // in place
    if (!(inBands ? SharpenInBands(search.tuning, search.temp, sharpened)
                  : MultiResolve(search, kCustomPreset, search.temp, sharpened))) {
        return false;
    }
    return parameters
               ? FindCurve(search, search.temp, parameters->lowPercent, parameters->highPercent, parameters)
               : FindCurve(search, search.temp, 0.01, 0.99, nullptr);
}

bool FindCrCurve(Search& search, int preset) {
    search.analysis.margins = kCrMargins;
    search.analysis.countsInsideMargins = false;
    return MultiResolve(search, preset, search.input, search.temp) &&
           FindCurve(search, search.temp, 0, 1, nullptr);
}

// The place of a job in its generation.
enum Mode { kLinear, kBest, kHigh };

Mode GetMode(int lutJobIndex) { return static_cast<Mode>((lutJobIndex - LutJobIndex::PANOLINEAR) % 3); }

bool TakesParameters(int lutJobIndex) {
    const int id = LutJobIndexToId(lutJobIndex);
    return IsPanoV4LutJob(id) || IsPanoV7LutJob(id) || IsPanoV8LutJob(id);
}

// The straight ramps: they find no curve.
bool IsRamp(int lutJobIndex) {
    return lutJobIndex == LutJobIndex::PANOLINEAR || lutJobIndex == LutJobIndex::CRPANOLINEAR ||
           lutJobIndex == LutJobIndex::CRPANOLINEAR_ENHANCED;
}

bool IsPanoJob(int lutJobIndex) {
    return lutJobIndex >= LutJobIndex::PANOLINEAR && lutJobIndex <= LutJobIndex::CRPANOHIGH_ENHANCED;
}

bool FindRamp(Search& search, int lutJobIndex, int& low, int& high, bool& processed) {
    if (lutJobIndex == LutJobIndex::PANOLINEAR) {
        return FindClippedWindow(search.tools, search.input, {}, 1000, low, high);
    }
    const bool sharpens = lutJobIndex == LutJobIndex::CRPANOLINEAR_ENHANCED;
    processed = sharpens ? MultiResolve(search, kSharpenPreset, search.input, search.temp)
                         : GaussianBlur(search.input, search.temp, 100);
    return processed &&
           FindClippedWindow(search.tools, sharpens ? search.temp : search.input, kCrMargins, 800, low, high);
}

bool FindCurveForJob(Search& search, int lutJobIndex) {
    switch (lutJobIndex) {
        case LutJobIndex::PANOBEST:
        case LutJobIndex::PANOHIGH:
            return FindCurve(search, search.input, 0, 1, nullptr);
        case LutJobIndex::CRPANOBEST:
        case LutJobIndex::CRPANOHIGH:
            return FindCrCurve(search, kContrastPreset);
        case LutJobIndex::CRPANOBEST_ENHANCED:
        case LutJobIndex::CRPANOHIGH_ENHANCED:
            return FindCrCurve(search, kSharpenPreset);
        default:
            break;
    }
    if (GetMode(lutJobIndex) != kLinear) return FindSharpenedCurve(search);
    const PanoLutParameters* parameters = search.parameters;
    return parameters
               ? FindCurve(search, search.input, parameters->lowPercent, parameters->highPercent, parameters)
               : FindCurve(search, search.input, 0, 1, nullptr);
}

}  // namespace

bool ComputePanoWindow(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                       const BDBuffer2D& tempImage, int channel, const PanoTuning& tuning,
                       const PanoLutParameters* parameters, int& low, int& high, PanoCurve& curve,
                       bool& processed) {
    Search search{tools, {}, {}, tuning, nullptr, {}, {}};
    if (!IsPanoJob(lutJobIndex) || !input.GetPlane(search.input, channel) ||
        !tempImage.GetPlane(search.temp, channel)) {
        return false;
    }
    low = 0;
    high = GetLastEntry(search.input);
    if (IsRamp(lutJobIndex)) return FindRamp(search, lutJobIndex, low, high, processed);

    search.analysis.enhances = IsPanoV1LutJob(LutJobIndexToId(lutJobIndex));
    if (TakesParameters(lutJobIndex) && UsesPanoLutParameters(parameters)) {
        search.parameters = parameters;
        search.analysis.margins = {parameters->histoMarginTop, parameters->histoMarginLeft,
                                   parameters->histoMarginBottom, parameters->histoMarginRight};
    }
    if (!FindCurveForJob(search, lutJobIndex)) return false;
    curve = search.curve;
    processed = true;
    return true;
}

bool ComputePanoLut(int lutJobIndex, int low, int high, const PanoCurve& curve,
                    const PanoLutParameters* parameters, BDLut& table, int channel) {
    if (!IsPanoJob(lutJobIndex)) return false;
    if (IsRamp(lutJobIndex)) return table.FillSpan(low, high, channel);

    const int id = LutJobIndexToId(lutJobIndex);
    const bool takesGammaOnly = id == AlgorithmId::PANOHIGH || id == AlgorithmId::CRPANOHIGH ||
                                lutJobIndex == LutJobIndex::CRPANOHIGH_ENHANCED;
    int mode = takesGammaOnly ? PanoLutParameters::SinglePowerGamma : PanoLutParameters::TwoPowerGamma;
    if (TakesParameters(lutJobIndex) && UsesPanoLutParameters(parameters)) mode = parameters->lutModeUsed;

    bool filled = false;
    switch (mode) {
        case PanoLutParameters::Linear:
            filled = table.FillSpan(low, high, channel);
            break;
        case PanoLutParameters::TwoPowerGamma:
            filled = FillGammaLut(table, curve.power, curve.gamma, curve.weight, channel);
            break;
        case PanoLutParameters::SinglePowerGamma:
            filled = FillGamma2Lut(table, curve.gamma, channel);
            break;
    }
    return filled && table.CompressToRange(low, high, channel);
}

bool ApplyLinearPanoLut(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& image) {
    if (!IsRamp(lutJobIndex)) return true;
    BDLut table;
    if (!table.CreateFor(image)) return false;
    for (int channel = 0; channel < table.GetChannelCount(); ++channel) {
        if (!table.FillBrightnessContrast(0, 0, 48, channel)) return false;
    }
    return ApplyLut(tools, image, image, table);
}
