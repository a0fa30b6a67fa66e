#include "processing/filters/MultiResolution.h"

#include <algorithm>
#include <iterator>

#include "imaging/buffertools/Blocks.h"
#include "imaging/buffertools/KernelRows.h"
#include "imaging/buffertools/RowBands.h"
#include "processing/algorithms/AlgorithmInfosFactory.h"
#include "processing/filters/ForEachPlane.h"
#include "processing/filters/Pyramid.h"

namespace {

constexpr int kLevels = 6;
constexpr int kSmallestEnhanced = 64;
constexpr int kSmallestResolved = 33;
// The multi-resolution filter works on this scale.
constexpr int kWorkingBits = 12;
constexpr int kWorkingMaximum = (1 << kWorkingBits) - 1;

constexpr SubbandGains kStandard = {0.8f, 5, 4, 3, 2, 1.3f};
constexpr SubbandGains kFine = {2.8f, 3.2f, 3, 2.75f, 2.5f, 2.2f};
constexpr SubbandGains kLight = {0, 1.5f, 2.1f, 1.8f, 1.5f, 1.3f};
constexpr SubbandGains kMedium = {0, 2.4f, 2.7f, 2.3f, 1.675f, 1.4f};
constexpr SubbandGains kHeavy = {0, 3.3f, 3.3f, 2.8f, 1.85f, 1.5f};
constexpr SubbandGains kCrioEnhance = {0, 3.6f, 3, 2.75f, 2.5f, 2};

constexpr SubbandGains kModes[] = {kStandard, kFine, kLight, kMedium, kHeavy,
                                   kStandard, kFine, kHeavy, kLight,  kCrioEnhance};

constexpr SubbandGains kPresets[] = {{0.8f, 2.3f, 2, 1.9f, 1.6f, 1.9f},
                                     {0.8f, 3.6f, 3, 2.75f, 2.2f, 2},
                                     kStandard,
                                     {0.8f, 5, 6, 3, 2, 1.3f},
                                     {0.8f, 5, 8, 3, 2, 1.3f},
                                     {1, 6.5f, 9, 1.2f, 1, 1},
                                     kMedium,
                                     kStandard,
                                     kFine,
                                     kHeavy,
                                     kLight,
                                     kCrioEnhance,
                                     {4.55f, 3.6f, 3.1f, 2.8f, 2.2f, 2},
                                     {5, 6, 5, 1, 2, 1}};
constexpr int kQvt7Preset = 7;
constexpr int kCustomPreset = std::size(kPresets);

using Curves = std::array<LevelCurve, kLevels>;

// Strong detail grows with slope 1; with a soft knee no faster than weak detail.
Curves MakeCurves(const SubbandGains& gains, bool softKnee) {
    Curves curves;
    for (std::size_t level = 0; level < curves.size(); ++level) {
        const float gain = gains[level];
        curves[level] = {gain, level == 0 ? 10.0f : 25.0f, softKnee ? std::min(gain, 1.0f) : 1.0f};
    }
    return curves;
}

template <class Sample>
WIDE_VECTORS void ConvertToReal(const Sample* samples, int count, float* result) {
    for (int x = 0; x < count; ++x) result[x] = samples[x];
}

template <class Sample, class ToSample>
WIDE_VECTORS void ConvertToSamples(const float* values, int count, ToSample toSample, Sample* result) {
    for (int x = 0; x < count; ++x) result[x] = static_cast<Sample>(toSample(values[x]));
}

template <class Sample, class ToSample>
bool EnhanceSamples(const BDBuffer2D& input, const BDBuffer2D& output, const Curves& curves,
                    ToSample toSample) {
    BDImageMemory plane;
    return plane.Create(input.width, input.height, 1, 32) &&
           ForRows(input.height,
                   [&](int y) {
                       ConvertToReal(input.GetRowAs<Sample>(0, y), input.width, plane.GetRowAs<float>(0, y));
                   }) &&
           EnhanceLevels(plane, curves) && ForRows(input.height, [&](int y) {
               ConvertToSamples(plane.GetRowAs<float>(0, y), input.width, toSample,
                                output.GetRowAs<Sample>(0, y));
           });
}

// Both buffers are grey and have the same format.
template <class ToSample>
bool EnhanceGrey(const BDBuffer2D& input, const BDBuffer2D& output, const Curves& curves, ToSample toSample) {
    return WithSampleType(input, [&](auto sample) {
        return EnhanceSamples<decltype(sample)>(input, output, curves, toSample);
    });
}

}  // namespace

bool EnhancePlane(const BufferTools* tools, const BDBuffer2D& input, const BDBuffer2D& output, int mode,
                  const SubbandGains& gains) {
    if (std::min(input.width, input.height) < kSmallestEnhanced) return CopyPlanes(tools, input, output);
    if (!input.IsValid() || !input.FitsInto(output) || (input.components != 1 && input.components != 3))
        return false;

    const bool known = mode >= EnhanceMode::DEFAULT && mode <= EnhanceMode::CRIO_ENHANCE;
    const bool tuning = mode == EnhanceMode::TUNING;
    SubbandGains chosen = tuning ? gains : known ? kModes[mode] : kStandard;
    const InfosBase* infos = AlgorithmInfosGallery::GetInstance().GetInfos(AlgorithmId::ENHANCEFILTEREX);
    if (const auto* tuned = dynamic_cast<const InfosTunedEnhanceFilter*>(infos))
        chosen = tuned->GetSubbands();

    const Curves curves = MakeCurves(chosen, tuning || (known && mode != EnhanceMode::DEFAULT));
    const auto maximum = static_cast<float>(input.GetMaxValue());
    return ForEachPlane(input, output, [&](const BDBuffer2D& from, const BDBuffer2D& to) {
        return EnhanceGrey(from, to, curves, [maximum](float sample) {
            return Kernels::Round(std::clamp(sample, 0.0f, maximum));
        });
    });
}

bool MultiResolutionEnhance(const BufferTools* tools, const BDBuffer2D& input, const BDBuffer2D& output,
                            int preset, const MultiResolutionParameters& parameters) {
    if (!input.IsValid() || !input.FitsInto(output) || preset < 0 || preset > kCustomPreset) return false;
    SubbandGains gains = kPresets[std::min(preset, kCustomPreset - 1)];
    if (preset == kCustomPreset) {
        if (std::find(parameters.begin(), parameters.end(), 0.0) != parameters.end()) return false;
        std::copy(parameters.begin(), parameters.end(), gains.begin());
    }
    if (std::min(input.width, input.height) < kSmallestResolved) return CopyPlanes(tools, input, output);

    Curves curves = MakeCurves(gains, preset != kQvt7Preset);
    const int maximum = std::min(input.GetMaxValue(), kWorkingMaximum);
    // The knees lie on the scale of 12 bits.
    const auto scale = static_cast<float>(input.bits <= 8 ? 1 << (kWorkingBits - input.bits) : 1);
    for (LevelCurve& curve : curves) curve.knee /= scale;
    const float rounding = input.bits <= 8 ? 0.5f : 0.0f;
    return ForEachPlane(input, output, [&](const BDBuffer2D& from, const BDBuffer2D& to) {
        return EnhanceGrey(from, to, curves, [=](float sample) {
            return static_cast<int>(std::clamp(sample + rounding, 0.0f, static_cast<float>(maximum)));
        });
    });
}
