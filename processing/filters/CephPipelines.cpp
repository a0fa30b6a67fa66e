#include "processing/filters/CephPipelines.h"

#include <algorithm>
#include <cstdint>

#include "imaging/buffertools/Blocks.h"
#include "processing/filters/CephCorrection.h"
#include "processing/filters/CephCurves.h"
#include "processing/filters/CephFlatten.h"
#include "processing/filters/LogTable.h"
#include "processing/filters/MultiBand.h"
#include "processing/filters/MultiScaleContrast.h"

namespace {

// One channel of an image on its way through a pipeline.
struct Channel {
    Channel(const BufferTools* tools, const BDBuffer2D& from, const BDBuffer2D& to, int channel)
        : tools(tools),
          isValid(tools && from.HasSameFormat(to) && from.GetPlane(input, channel) &&
                  to.GetPlane(output, channel)) {}

    const BufferTools* tools;
    BDBuffer2D input;
    BDBuffer2D output;
    bool isValid;
};

bool ApplyToneCurve(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                    bool stretch) {
    int low = 0;
    int high = 0;
    BDLut table;
    return CephPercentileWindow(tools, source, low, high) && table.CreateFor(source) &&
           CephToneCurveLut(table, low, high, stretch) && ApplyLut(tools, source, destination, table);
}

// In place.
bool EvenOut(const Channel& channel, int smallestDepth) {
    const bool isDeep = channel.output.bits >= smallestDepth;
    return CephOptimEnhance(channel.tools, channel.output, channel.output, isDeep ? 32768 : 127,
                            isDeep ? 65535 : 255);
}

bool ProcessLinear(const Channel& channel) {
    bool bright = false;
    if (!CephBrightTest(channel.tools, channel.input, bright)) return false;
    return bright ? ApplyToneCurve(channel.tools, channel.input, channel.output, true)
                  : CopyPlanes(channel.tools, channel.input, channel.output);
}

// In place: gives the classes of a picture their share of the range.
bool ApplyClassCurve(const Channel& channel, const BDHistogram& histogram, const CephClassSettings& settings,
                     int& low, int& high) {
    CephSCurve curve;
    BDLut table;
    return CephHistogramClasses(histogram, settings, curve) && table.CreateFor(channel.output) &&
           CephSCurveLut(curve, table) && ApplyLut(channel.tools, channel.output, channel.output, table) &&
           CephMinMaxWindow(channel.tools, channel.output, low, high);
}

CephClassSettings GetClassSettings(const InfosCEPHV2& infos) {
    const CephTuning& tuning = infos.GetTuning();
    return {tuning.s100, tuning.s200, infos.GetProgram(), tuning.submentoVertex, std::nullopt};
}

int KeepIn16Bits(long long value) { return static_cast<std::uint16_t>(value); }

MultiBandSettings GetBandSettings(const CephTuning& tuning) {
    MultiBandSettings settings;
    settings.levels = tuning.level;
    settings.reduction = tuning.sampleFrequency;
    settings.narrowTaps = tuning.gauss1FilterSize;
    settings.wideTaps = KeepIn16Bits((tuning.gauss1FilterSize - 1LL) * tuning.sampleFrequency * 2 + 1);
    settings.narrowSigma = tuning.sigma1x100;
    settings.wideSigma = KeepIn16Bits(2LL * tuning.sigma1x100 * tuning.sampleFrequency);
    settings.histogramBorder = tuning.histoBorder;
    settings.clip128 = tuning.clip128Coeffs;
    settings.k100 = tuning.k100Coeffs;
    settings.exponent = tuning.deCoeffs;
    return settings;
}

bool ProcessBandsV2(const Channel& channel, const InfosCEPHV2& infos, int& low, int& high) {
    BDHistogram histogram;
    return histogram.CreateFor(channel.output) &&
           CephLogTransform(channel.tools, channel.input, channel.output) &&
           CephMultiBand(channel.output, channel.output, GetBandSettings(infos.GetTuning()), &histogram) &&
           ApplyClassCurve(channel, histogram, GetClassSettings(infos), low, high);
}

ContrastEnhancementSettings GetContrastSettings(const BDBuffer2DInfo& image, int skippedLevels) {
    ContrastEnhancementSettings settings;
    const int size = std::max(image.width, image.height);
    settings.levels =
        std::clamp(BitsForValue(size - 1) - skippedLevels, 0, ContrastEnhancementSettings::kMaxLevels - 1);
    settings.radius1 = 3;
    settings.sigma1 = 1;
    settings.radius2 = 6;
    settings.sigma2 = 2;
    settings.gain = {0.16f, 1.5f, 1.5f, 1.5f, 1.5f, 1.5f, 1.5f};
    std::fill_n(settings.spread.begin(), 8, 2.56f);
    return settings;
}

bool ProcessBandsV3(const Channel& channel, const InfosCEPHV2& infos, int skippedLevels, int& low,
                    int& high) {
    const int border = infos.GetProgram() == CrFamily::CRFAMILY ? 100 : 0;
    if (std::min(channel.input.width, channel.input.height) < 2 * border) return false;
    CephClassSettings settings = GetClassSettings(infos);
    settings.exponent = 1.0;
    BDHistogram histogram;
    BDBuffer2D enhanced = channel.output;
    return CephLogStretch(channel.input, channel.output) &&
           Algorithm_ContrastEnhancementFilter(channel.tools,
                                               GetContrastSettings(channel.input, skippedLevels))
               .Run(channel.output, enhanced) &&
           histogram.CreateFor(enhanced) && CephCountInside(channel.tools, enhanced, border, histogram) &&
           ApplyClassCurve(channel, histogram, settings, low, high);
}

}  // namespace

bool CephPipelineV1(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                    const BDBuffer2D& output, int channelIndex, int& low, int& high) {
    const Channel channel(tools, input, output, channelIndex);
    const bool evenOut = lutJobIndex == LutJobIndex::CEPHV1OPTIM;
    if (!channel.isValid || (!evenOut && lutJobIndex != LutJobIndex::CEPHV1LINEAR)) return false;
    bool bright = false;
    if (!CephBrightTest(tools, channel.input, bright) ||
        !CephV1Correction(tools, channel.input, channel.output)) {
        return false;
    }
    if (bright && !ApplyToneCurve(tools, channel.output, channel.output, false)) return false;
    if (bright && evenOut && !EvenOut(channel, 12)) return false;
    return CephFinalWindow(tools, channel.output, low, high);
}

bool CephPipelineV2(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                    const BDBuffer2D& output, int channelIndex, const InfosCEPHV2& infos, int& low,
                    int& high) {
    const Channel channel(tools, input, output, channelIndex);
    if (!channel.isValid) return false;
    switch (lutJobIndex) {
        case LutJobIndex::CEPHV2LINEAR:
        case LutJobIndex::CRCEPHLINEAR:
            return ProcessLinear(channel) && CephFinalWindow(tools, channel.output, low, high);
        case LutJobIndex::CEPHV2OPTIM:
        case LutJobIndex::CRCEPHOPTIM:
            return ProcessLinear(channel) && EvenOut(channel, 9) &&
                   CephFinalWindow(tools, channel.output, low, high);
        case LutJobIndex::CEPHV2BONE:
        case LutJobIndex::CEPHV2EDGES:
        case LutJobIndex::CRCEPHBONE:
        case LutJobIndex::CRCEPHEDGES:
            return ProcessBandsV2(channel, infos, low, high);
        default:
            return false;
    }
}

bool CephPipelineV3(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                    const BDBuffer2D& output, int channelIndex, const InfosCEPHV2& infos, int& low,
                    int& high) {
    const auto likeV2 = [&](int index) {
        return CephPipelineV2(tools, index, input, output, channelIndex, infos, low, high);
    };
    const Channel channel(tools, input, output, channelIndex);
    if (!channel.isValid) return false;
    switch (lutJobIndex) {
        case LutJobIndex::CEPHV3LINEAR:
        case LutJobIndex::CEPHV4LINEAR:
            return likeV2(LutJobIndex::CEPHV2LINEAR);
        case LutJobIndex::CEPHV3OPTIM:
            return likeV2(LutJobIndex::CEPHV2OPTIM);
        case LutJobIndex::CEPHV3BONE:
            return ProcessBandsV3(channel, infos, 6, low, high);
        case LutJobIndex::CEPHV3EDGES:
            return ProcessBandsV3(channel, infos, 7, low, high);
        default:
            return false;
    }
}
