#include "processing/chain/AdjustableValues.h"

#include "datamodel/codes/DeviceFamilies.h"
#include "processing/algorithms/CrFamilies.h"
#include "processing/algorithms/InfosIntraOral.h"
#include "processing/engines/ZephaneLut.h"

namespace {

struct Row {
    int algorithmId;
    AdjustableValue value;
};

constexpr AdjustableValue kCephStrength{ParameterId::FILTERSTRENGTH, GetCephStrengthMin(),
                                        GetCephStrengthMax()};

// Those that are the same for all devices.
constexpr Row kRows[] = {
    {AlgorithmId::ENHANCEFILTERPANOV1, {ParameterId::FILTERSTRENGTH, 0, 9}},
    {AlgorithmId::SOFTENSHARPENFILTER, {ParameterId::FILTERSTRENGTH, -128, 127}},
    {AlgorithmId::EMBOSSCOLORFILTER, {ParameterId::FILTERSTRENGTH, 0, 10}},
    {AlgorithmId::HUE, {ParameterId::HLS_HUEVALUE, -180, 180}},
    {AlgorithmId::LIGHTNESS, {ParameterId::HLS_LIGHTNESSVALUE, -100, 100}},
    {AlgorithmId::SATURATION, {ParameterId::HLS_SATURATIONVALUE, -100, 100}},
    {AlgorithmId::CEPHV2BONE, kCephStrength},
    {AlgorithmId::CEPHV2EDGES, kCephStrength},
    {AlgorithmId::CRCEPHBONE, kCephStrength},
    {AlgorithmId::CRCEPHEDGES, kCephStrength},
    {AlgorithmId::BRIGHTNESS, {ParameterId::BRIGHTNESSVALUE, -128, 127}},
    {AlgorithmId::CONTRAST, {ParameterId::CONTRASTVALUE, -128, 127}},
    {AlgorithmId::GAMMA, {ParameterId::GAMMAVALUE, -128, 127}},
};

}  // namespace

std::optional<AdjustableValue> FindAdjustableValue(int deviceFamily, int id) {
    for (const Row& row : kRows) {
        if (row.algorithmId == id) return row.value;
    }
    if (id == AlgorithmId::ENHANCEFILTER && (IsQvt8Family(deviceFamily) || IsQvt9Family(deviceFamily))) {
        return AdjustableValue{ParameterId::MULTIRESOLUTIONFILTERPRESET, 0, 5};
    }
    if (id == AlgorithmId::DENOISING) {
        return AdjustableValue{ParameterId::DENOISINGFILTERSTRENGTH, 0, IsQvt9Family(deviceFamily) ? 3 : 0};
    }
    if (IsIntraOralLutJob(id) && id != AlgorithmId::QVT9ENDOGAMMA && id != AlgorithmId::QVT9DEJGAMMA) {
        return AdjustableValue{ParameterId::TIMESHIFTINDEX, QvtLutJobValueMin(id), QvtLutJobValueMax(id)};
    }
    if (!IsEngineLutJob(id)) return std::nullopt;
    AdjustableValue look{ParameterId::FILTERSTRENGTH, 0, 0};
    GetEngineParameterRange(id, look.minimum, look.maximum);
    return look;
}
