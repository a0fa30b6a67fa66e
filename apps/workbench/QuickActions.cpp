#include "apps/workbench/QuickActions.h"

#include <wx/translation.h>

#include <algorithm>
#include <array>

#include "datamodel/codes/AlgorithmId.h"

namespace {

using enum AlgorithmId::Enum;

struct Row {
    const char* label;
    bool hasPicto;
    std::array<int, 9> algorithms;
};

// clang-format off
constexpr Row kRows[] = {
    {wxTRANSLATE("Horizontal flip"), true, {FLIP_H}},
    {wxTRANSLATE("Vertical flip"), true, {FLIP_V}},
    {wxTRANSLATE("+180 degrees rotation"), true, {ROTATE_180}},
    {wxTRANSLATE("+90 degrees rotation"), true, {ROTATE_90R}},
    {wxTRANSLATE("-90 degrees rotation"), true, {ROTATE_90L}},
    {wxTRANSLATE("Sharpness filter"), true,
     {ENHANCEFILTER, ENHANCEFILTEREX, PANOSHARPNESS, ENHANCEFILTERQVT5HR, ENHANCEFILTERQVT5HS,
      ENHANCEFILTERPANOV1, ENHANCEFILTERQVT6}},
    {wxTRANSLATE("Emboss filter"), true, {EMBOSSFILTER}},
    {wxTRANSLATE("Gaussian filter (100)"), true, {GAUSSIAN_100}},
    {wxTRANSLATE("Gaussian filter (200)"), true, {GAUSSIAN_200}},
    {wxTRANSLATE("Gaussian filter (300)"), true, {GAUSSIAN_300}},
    {wxTRANSLATE("Brightness filter"), false, {BRIGHTNESS}},
    {wxTRANSLATE("Contrast filter"), false, {CONTRAST}},
    {wxTRANSLATE("Gamma filter"), false, {GAMMA}},
    {wxTRANSLATE("Perio filter"), true,
     {QVT5PERIO, QVT6PERIO, QVT7PERIO, QVT8PERIO, QVT9PERIO, CRIOPERIO, CRIOV2PERIO}},
    {wxTRANSLATE("Endo filter"), true,
     {QVT5ENDO, QVT6ENDO, QVT7ENDO, QVT8ENDO, QVT9ENDO, CRIOENDO, CRIOV2ENDO}},
    {wxTRANSLATE("Dentin-to-enamel junction filter"), true,
     {QVT5DEJ, QVT6DEJ, QVT7DEJ, QVT8DEJ, QVT9DEJ, CRIODEJ, CRIOV2DEJ}},
    {wxTRANSLATE("Linear filter"), true, {CEPHV1LINEAR, CEPHV2LINEAR, CEPHV3LINEAR, CRCEPHLINEAR}},
    {wxTRANSLATE("Optimized contrast filter"), true, {CEPHV1OPTIM, CEPHV2OPTIM, CEPHV3OPTIM, CRCEPHOPTIM}},
    {wxTRANSLATE("Bone density filter"), true, {CEPHV1BONE, CEPHV2BONE, CEPHV3BONE, CRCEPHBONE}},
    {wxTRANSLATE("Edges filter"), true, {CEPHV1EDGES, CEPHV2EDGES, CEPHV3EDGES, CRCEPHEDGES}},
    {wxTRANSLATE("Linear filter"), true,
     {PANOLINEAR, PANOV2LINEAR, PANOV3LINEAR, PANOV4LINEAR, PANOV5LINEAR, PANOV6LINEAR, PANOV7LINEAR,
      PANOV8LINEAR, CRPANOLINEAR}},
    {wxTRANSLATE("Optimized contrast filter"), true,
     {PANOBEST, PANOV2BEST, PANOV3BEST, PANOV4BEST, PANOV5BEST, PANOV6BEST, PANOV7BEST, PANOV8BEST,
      CRPANOBEST}},
    {wxTRANSLATE("Strong contrast filter"), true,
     {PANOHIGH, PANOV2HIGH, PANOV3HIGH, PANOV4HIGH, PANOV5HIGH, PANOV6HIGH, PANOV7HIGH, PANOV8HIGH,
      CRPANOHIGH}},
    {wxTRANSLATE("Reset slider values"), false, {}},
    {wxTRANSLATE("Save current settings as default"), true, {}},
    {wxTRANSLATE("Change the computed lut thresholds"), false, {}},
};
// clang-format on
static_assert(std::size(kRows) == QuickAction::Count);

}  // namespace

wxString QuickActionName(int action) {
    return IsValidQuickAction(action) ? wxGetTranslation(kRows[action].label) : wxString();
}

bool QuickActionHasPicto(int action) { return IsValidQuickAction(action) && kRows[action].hasPicto; }

QuickAction::Enum QuickActionFromAlgorithmId(int algorithmId) {
    if (!IsValidAlgorithmId(algorithmId)) return QuickAction::None;
    const auto row = std::ranges::find_if(kRows, [&](const Row& candidate) {
        return std::ranges::count(candidate.algorithms, algorithmId) > 0;
    });
    return row == std::end(kRows) ? QuickAction::None : static_cast<QuickAction::Enum>(row - kRows);
}
