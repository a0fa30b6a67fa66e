#include "processing/chain/LookPresets.h"

#include <algorithm>
#include <array>

#include "datamodel/codes/DeviceFamilies.h"
#include "processing/chain/StepManager.h"
#include "processing/engines/ZephaneLut.h"

namespace {

using enum AlgorithmId::Enum;

// The algorithms that make each look. Of several looks that are enabled the last one counts.
using Looks = std::array<std::array<int, 3>, 3>;

struct Row {
    int deviceFamily;
    Looks looks;
};

constexpr Row kRows[] = {
    {DeviceFamily::CEPHV1, {{{CEPHV1OPTIM}}}},
    {DeviceFamily::CEPHV2, {{{CEPHV2OPTIM}, {CEPHV2BONE}, {CEPHV2EDGES}}}},
    {DeviceFamily::CEPHV3, {{{CEPHV3OPTIM}, {CEPHV3BONE}, {CEPHV3EDGES}}}},
    {DeviceFamily::CRCEPH, {{{CRCEPHOPTIM}, {CRCEPHBONE}, {CRCEPHEDGES}}}},
    {DeviceFamily::PANO, {{{ENHANCEFILTERPANOV1, EMBOSSFILTER}}}},
    {DeviceFamily::PANOV2, {{{PANOV2BEST, PANOV2HIGH, EMBOSSFILTER}}}},
    {DeviceFamily::PANOV3, {{{PANOV3BEST, PANOV3HIGH, EMBOSSFILTER}}}},
    {DeviceFamily::PANOV4, {{{PANOV4BEST, PANOV4HIGH, EMBOSSFILTER}}}},
    {DeviceFamily::PANOV5, {{{PANOV5BEST, PANOV5HIGH, EMBOSSFILTER}}}},
    {DeviceFamily::PANOV6, {{{PANOV6BEST, PANOV6HIGH, EMBOSSFILTER}}}},
    {DeviceFamily::PANOV7, {{{PANOV7BEST, PANOV7HIGH, EMBOSSFILTER}}}},
    {DeviceFamily::PANOV8, {{{PANOV8BEST, PANOV8HIGH, EMBOSSFILTER}}}},
    {DeviceFamily::CRPANO, {{{CRPANOBEST, ENHANCEFILTER}, {CRPANOHIGH}}}},
};
constexpr Looks kQvt5Looks = {{{ENHANCEFILTERQVT5HR, ENHANCEFILTERQVT5HS, EMBOSSFILTER}}};
constexpr Looks kQvt6Looks = {{{ENHANCEFILTERQVT6, EMBOSSFILTER}}};
constexpr Looks kIntraOralLooks = {{{ENHANCEFILTER, EMBOSSFILTER}}};

const Looks* FindLooks(int family) {
    if (IsQvt5Family(family)) return &kQvt5Looks;
    if (IsQvt6Family(family)) return &kQvt6Looks;
    if (DeviceFamilyToSensorClass(family) >= 0 || family == DeviceFamily::CRIO ||
        family == DeviceFamily::CRIOV2) {
        return &kIntraOralLooks;
    }
    const auto found = std::ranges::find(kRows, family, &Row::deviceFamily);
    return found == std::end(kRows) ? nullptr : &found->looks;
}

bool IsEnabled(const StepManager& manager, int algorithmId) {
    return manager.IsStepAlgorithmEnabled(manager.FindStepOfAlgorithm(algorithmId), algorithmId);
}

// The devices of other makers have one look, if they have any filter: sharpened.
LookPreset FindSharpenedLook(const StepManager& manager) {
    LookPreset look;
    for (const int id : {ENHANCEFILTER, EMBOSSFILTER, SOFTENSHARPENFILTER, EMBOSSCOLORFILTER}) {
        const int stepId = manager.FindStepOfAlgorithm(id);
        if (stepId == ProcessingStepId::None) continue;
        look.count = 1;
        int strength = 1;
        if (stepId == ProcessingStepId::COLORS) manager.GetAlgorithmValue(stepId, id, strength);
        if (strength != 0 && IsEnabled(manager, id)) look.number = 1;
    }
    return look;
}

}  // namespace

LookPreset FindLookPreset(const StepManager& manager) {
    LookPreset look;
    const AlgorithmSingleInputEx* job = manager.GetKeptAlgorithm(ProcessingStepId::LUTJOBS, 0);
    if (const auto* engineJob = dynamic_cast<const Algorithm_ZephaneFilter*>(job)) {
        return engineJob->GetCurrentLook(look.number, look.variant, look.count) ? look : LookPreset();
    }
    const Looks* looks = FindLooks(manager.GetDeviceFamily());
    if (!looks) return FindSharpenedLook(manager);
    for (const auto& algorithms : *looks) {
        if (algorithms[0] == AlgorithmId::None) break;
        ++look.count;
        if (std::ranges::any_of(algorithms, [&](int id) { return IsEnabled(manager, id); })) {
            look.number = look.count;
        }
    }
    return look;
}
