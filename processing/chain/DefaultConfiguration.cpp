#include "processing/chain/DefaultConfiguration.h"

#include <algorithm>
#include <array>

#include "datamodel/codes/DeviceFamilies.h"
#include "processing/chain/StepManager.h"
#include "processing/engines/RadiologistMode.h"
#include "processing/engines/ZephaneLut.h"
#include "processing/filters/CrioV2Lut.h"

namespace {

using enum AlgorithmId::Enum;
using enum DeviceFamily::Enum;

// The operations that a device's pictures may need are the first so many of these.
constexpr int kGeometry[] = {FLIP_V, ROTATE_180, ROTATE_90R};

// Lists end at their first 0. The first LUT job is the default one.
struct Row {
    std::array<int, 20> families;
    int geometryCount;
    std::array<int, 8> algorithms;
};

// clang-format off
constexpr Row kRows[] = {
    {{UNKNOWN_DX, KNOWN_DX}, 3, {DXFILTER, ENHANCEFILTER}},
    {{DX_PANO}, 3, {ENHANCEFILTER, EMBOSSFILTER}},

    {{CEPHV1}, 1, {CEPHV1LINEAR, CEPHV1OPTIM, CEPHV1ZEPHANE}},
    {{CEPHV2}, 1, {CEPHV2LINEAR, CEPHV2OPTIM, CEPHV2BONE, CEPHV2EDGES, CEPHV2ZEPHANE}},
    {{CEPHV3}, 1, {CEPHV3LINEAR, CEPHV3OPTIM, CEPHV3BONE, CEPHV3EDGES, CEPHV3ZEPHANE}},
    {{CEPHV4}, 1, {CEPHV4LINEAR, CEPHV4ZEPHANE}},

    {{PANO},   1, {PANOLINEAR, PANOBEST, PANOHIGH, ENHANCEFILTERPANOV1, EMBOSSFILTER}},
    {{PANOV2}, 1, {PANOV2LINEAR, PANOV2BEST, PANOV2HIGH, PANOV2ZEPHANE, EMBOSSFILTER}},
    {{PANOV3}, 1, {PANOV3LINEAR, PANOV3BEST, PANOV3HIGH, PANOV3ZEPHANE, EMBOSSFILTER}},
    {{PANOV4}, 1, {PANOV4LINEAR, PANOV4BEST, PANOV4HIGH, PANOV4ZEPHANE, EMBOSSFILTER}},
    {{PANOV5}, 1, {PANOV5LINEAR, PANOV5BEST, PANOV5HIGH, PANOV5ZEPHANE, EMBOSSFILTER}},
    {{PANOV6}, 1, {PANOV6LINEAR, PANOV6BEST, PANOV6HIGH, PANOV6ZEPHANE, EMBOSSFILTER}},
    {{PANOV7}, 1, {PANOV7LINEAR, PANOV7BEST, PANOV7HIGH, PANOV7ZEPHANE, EMBOSSFILTER}},
    {{PANOV8}, 1, {PANOV8LINEAR, PANOV8BEST, PANOV8HIGH, PANOV8ZEPHANE, EMBOSSFILTER}},

    {{QVT_5HS}, 3, {QVT5PERIO, QVT5ENDO, QVT5DEJ, ENHANCEFILTERQVT5HS, EMBOSSFILTER}},
    {{QVT_5HR}, 3, {QVT5PERIO, QVT5ENDO, QVT5DEJ, ENHANCEFILTERQVT5HR, EMBOSSFILTER}},
    {{QVT_6, QVT_6A, QVT_6_FLASH, QVT_6A_FLASH}, 3, {QVT6PERIO, QVT6ENDO, QVT6DEJ, ENHANCEFILTERQVT6, EMBOSSFILTER}},
    {{QVT_7, QVT_7A, QVT_7_FLASH, QVT_7A_FLASH, QVT_7_OEM1}, 3, {ENHANCEFILTER, QVT7PERIO, QVT7ENDO, QVT7DEJ, EMBOSSFILTER}},
    {{QVT_8, QVT_8_V2}, 3, {ENHANCEFILTER, QVT8PERIO, QVT8ENDO, QVT8DEJ, EMBOSSFILTER}},
    {{QVT_9},  3, {DENOISING, ENHANCEFILTER, QVT9PERIO, QVT9ENDO, QVT9DEJ, QVT9ENDOGAMMA, QVT9DEJGAMMA, EMBOSSFILTER}},
    {{QVT_9A}, 3, {ENHANCEFILTER, QVT9PERIO, QVT9ENDO, QVT9DEJ, EMBOSSFILTER}},

    {{CRIO},   3, {ENHANCEFILTER, CRIOPERIO, CRIOENDO, CRIODEJ, EMBOSSFILTER}},
    {{CRIOV2}, 3, {ENHANCEFILTER, CRIOV2PERIO, CRIOV2ENDO, CRIOV2DEJ, EMBOSSFILTER}},
    {{CRPANO}, 2, {ENHANCEFILTER, CRPANOLINEAR, CRPANOBEST, CRPANOHIGH, EMBOSSFILTER}},
    {{CRCEPH}, 3, {CRCEPHLINEAR, CRCEPHOPTIM, CRCEPHBONE, CRCEPHEDGES}},

    {{UNKNOWN_SC, SC_IO, SC_EO, KNOWN_SC}, 3, {ENHANCEFILTERQVT6, EMBOSSFILTER}},
    {{DX_CEPH, UNKNOWN_IO, QVT_3, QVT_4, KNOWN_IO, UNKNOWN_VL, VL_IO, VL_EO, YRM, YRM_IO, YRM_EO, KNOWN_VL,
      UNKNOWN_CR, KNOWN_CR, UNKNOWN_CT, CT_3D, KNOWN_CT, UNKNOWN_CRANIO, CRANIOFACIAL}, 3, {ENHANCEFILTER}},
};
// clang-format on
constexpr Row kAnyOtherFamily = {{}, 3, {ENHANCEFILTER, EMBOSSFILTER}};

constexpr int kTones[] = {BRIGHTNESS, CONTRAST, GAMMA};
constexpr int kForColourImages[] = {HUE, LIGHTNESS, SATURATION, SOFTENSHARPENFILTER, EMBOSSCOLORFILTER};
constexpr int kPalettes[] = {NEGATIVE, BLUE1, BLUE2, COLOR1, COLOR2};

template <class List>
bool Contains(const List& list, int value) {
    return std::ranges::find(list, value) != list.end();
}

const Row& FindRow(int deviceFamily) {
    for (const Row& row : kRows) {
        if (deviceFamily != UNKNOWN && Contains(row.families, deviceFamily)) return row;
    }
    return kAnyOtherFamily;
}

int StepOf(int id) {
    if (id == EMBOSSFILTER) return ProcessingStepId::POSTPROCESSING;
    return id >= AlgorithmId::FirstLutJob ? ProcessingStepId::LUTJOBS : ProcessingStepId::FILTERING;
}

bool IsOnOffer(int id, int deviceFamily, const ChainOptions& options,
               const std::vector<StepAlgorithm>& before) {
    // The radiologist mode uses the engine in its own way.
    if (IsEngineLutJob(id)) {
        return options.useEngine &&
               std::ranges::none_of(before, IsRadiologistAlgorithmAvailable, &StepAlgorithm::algorithmId) &&
               IsEngineLutJobSupported(id);
    }
    // For these plates the filter is only a switch of the external processing.
    if (id == ENHANCEFILTER && deviceFamily == CRIOV2) return options.processingBox && HasTaviskProcessing();
    return id != AlgorithmId::None;
}

void AppendColourTail(const BDPixelType& pixels, std::vector<StepAlgorithm>& pairs) {
    for (const int id : kTones) pairs.push_back({ProcessingStepId::COLORS, id});
    if (pixels.components > 2 && pixels.bits == 8) {
        std::erase_if(pairs, [](const StepAlgorithm& pair) {
            return IsEnhanceFilter(pair.algorithmId) || pair.algorithmId == EMBOSSFILTER;
        });
        for (const int id : kForColourImages) pairs.push_back({ProcessingStepId::COLORS, id});
    }
    for (const int id : kPalettes) pairs.push_back({ProcessingStepId::COLORS, id});
}

}  // namespace

ChainConfiguration ProgramDefaultConfiguration(int deviceFamily, const BDPixelType& pixels,
                                               const ChainOptions& options) {
    const Row& row = FindRow(deviceFamily);
    std::vector<StepAlgorithm> pairs;
    for (int i = 0; i < row.geometryCount; ++i)
        pairs.push_back({ProcessingStepId::PREPROCESSING, kGeometry[i]});
    for (const int id : row.algorithms) {
        if (!options.noDefaults && IsOnOffer(id, deviceFamily, options, pairs))
            pairs.push_back({StepOf(id), id});
    }
    AppendColourTail(pixels, pairs);

    const auto job = std::ranges::find(pairs, ProcessingStepId::LUTJOBS, &StepAlgorithm::stepId);
    if (job == pairs.end()) return {pairs, {}, {}, {}};
    return {pairs, {*job}, {ProcessingStepId::LUTJOBS}, {ProcessingStepId::LUTJOBS}};
}

void BuildSteps(const ChainConfiguration& configuration, StepManager& manager) {
    const std::vector<StepAlgorithm>& pairs = configuration.pairs;
    for (auto pair = pairs.begin(); pair != pairs.end();) {
        const int stepId = pair->stepId;
        AlgoInfoList entries;
        for (; pair != pairs.end() && pair->stepId == stepId; ++pair) {
            entries.emplace_back(manager.GetDeviceFamily(), pair->algorithmId, false);
        }
        manager.AddStep(stepId, entries, Contains(configuration.exclusiveSteps, stepId),
                        Contains(configuration.keptTreatmentSteps, stepId));
    }
}
