#include "processing/algorithms/AlgorithmIds.h"

#include <algorithm>
#include <iterator>

#include "datamodel/values/TextUtils.h"

namespace {

// clang-format off
// AlgorithmId of each LUT-job index below RADIOLOGIST.
constexpr AlgorithmId::Enum kLutJobs[] = {
    AlgorithmId::QVT5PERIO, AlgorithmId::QVT5ENDO, AlgorithmId::QVT5DEJ, AlgorithmId::QVT6PERIO,
    AlgorithmId::QVT6ENDO, AlgorithmId::QVT6DEJ, AlgorithmId::QVT7PERIO, AlgorithmId::QVT7ENDO,
    AlgorithmId::QVT7DEJ, AlgorithmId::QVT8PERIO, AlgorithmId::QVT8ENDO, AlgorithmId::QVT8DEJ,
    AlgorithmId::QVT9PERIO, AlgorithmId::QVT9ENDO, AlgorithmId::QVT9DEJ, AlgorithmId::QVT9ENDOGAMMA,
    AlgorithmId::QVT9DEJGAMMA, AlgorithmId::CRIOPERIO, AlgorithmId::CRIOENDO, AlgorithmId::CRIODEJ,
    AlgorithmId::CRIOV2PERIO, AlgorithmId::CRIOV2ENDO, AlgorithmId::CRIOV2DEJ, AlgorithmId::PANOLINEAR,
    AlgorithmId::PANOBEST, AlgorithmId::PANOHIGH, AlgorithmId::PANOV2LINEAR, AlgorithmId::PANOV2BEST,
    AlgorithmId::PANOV2HIGH, AlgorithmId::PANOV3LINEAR, AlgorithmId::PANOV3BEST,
    AlgorithmId::PANOV3HIGH, AlgorithmId::PANOV4LINEAR, AlgorithmId::PANOV4BEST,
    AlgorithmId::PANOV4HIGH, AlgorithmId::PANOV5LINEAR, AlgorithmId::PANOV5BEST,
    AlgorithmId::PANOV5HIGH, AlgorithmId::PANOV6LINEAR, AlgorithmId::PANOV6BEST,
    AlgorithmId::PANOV6HIGH, AlgorithmId::PANOV7LINEAR, AlgorithmId::PANOV7BEST,
    AlgorithmId::PANOV7HIGH, AlgorithmId::PANOV8LINEAR, AlgorithmId::PANOV8BEST,
    AlgorithmId::PANOV8HIGH, AlgorithmId::CRPANOLINEAR, AlgorithmId::CRPANOBEST,
    AlgorithmId::CRPANOHIGH, AlgorithmId::None, AlgorithmId::None, AlgorithmId::None,
    AlgorithmId::CEPHV1LINEAR, AlgorithmId::CEPHV1OPTIM, AlgorithmId::CEPHV1BONE,
    AlgorithmId::CEPHV1EDGES, AlgorithmId::CEPHV2LINEAR, AlgorithmId::CEPHV2OPTIM,
    AlgorithmId::CEPHV2BONE, AlgorithmId::CEPHV2EDGES, AlgorithmId::CEPHV3LINEAR,
    AlgorithmId::CEPHV3OPTIM, AlgorithmId::CEPHV3BONE, AlgorithmId::CEPHV3EDGES,
    AlgorithmId::CEPHV4LINEAR, AlgorithmId::CRCEPHLINEAR, AlgorithmId::CRCEPHOPTIM,
    AlgorithmId::CRCEPHBONE, AlgorithmId::CRCEPHEDGES, AlgorithmId::DXFILTER
};

// From ParameterId 1001 on.
constexpr std::string_view kParameters[] = {
    "DARKVALUE", "SATURATIONVALUE", "PIXELPADDINGVALUE", "TIMESHIFTINDEX", "FILTERTYPE",
    "PROGNUMBER", "FILTERSTRENGTH", "CLIP128", "LEVEL", "K100", "SAMPLEFREQUENCY",
    "GAUSS1FILTERSIZE", "GAUSS2FILTERSIZE", "SIGMA1X100", "SIGMA2X100", "S100", "S200",
    "HISTOBORDER", "SUBMENTOVERTEX", "ECARTTYPE", "BRIGHTNESSVALUE", "CONTRASTVALUE", "GAMMAVALUE",
    "ENHANCEFILTERSTRENGTH", "SUBBAND1", "SUBBAND2", "SUBBAND3", "SUBBAND4", "SUBBAND5", "SUBBAND6",
    "ECARTTYPE100", "MARGIN", "MINTHRESHOLD", "MAXTHRESHOLD", "LUTCOMPUTEDMIN", "LUTCOMPUTEDMAX",
    "POWERx100", "HLS_HUEVALUE", "HLS_LIGHTNESSVALUE", "HLS_SATURATIONVALUE", "PIXELSIZEX",
    "PIXELSIZEY", "MONOCHROMETYPE", "TAVISKEXTENSIONCODE", "TAVISKVERSIONNUMBER",
    "TAVISKPRESENTATIONSTATE", "ROI_ITEM", "MULTIRESOLUTIONFILTERPRESET", "CORNER_SIZE_ITEM",
    "DENOISINGFILTERSTRENGTH", "IMAGERPIXELSIZEX", "IMAGERPIXELSIZEY"
};
// clang-format on

static_assert(std::size(kLutJobs) == LutJobIndex::RADIOLOGIST);
static_assert(std::size(kParameters) == ParameterId::IMAGERPIXELSIZEY - ParameterId::DARKVALUE + 1);

bool IsWithin(int id, int first, int last) { return id >= first && id <= last; }

}  // namespace

bool IsValidLutJobIndex(int index) { return index >= 0 && index < LutJobIndex::Count; }

int LutJobIndexToId(int index) {
    return IsWithin(index, 0, LutJobIndex::DXFILTER) ? kLutJobs[index] : AlgorithmId::None;
}

std::string LutJobIndexToString(int index) { return AlgorithmIdToString(LutJobIndexToId(index), "???"); }

int LutJobIdToIndex(int id) {
    if (id == AlgorithmId::None) return LutJobIndex::None;
    const auto* found = std::find(std::begin(kLutJobs), std::end(kLutJobs), id);
    return found == std::end(kLutJobs) ? LutJobIndex::None : static_cast<int>(found - kLutJobs);
}

int LutJobNameToIndex(std::string_view name) { return LutJobIdToIndex(LutJobNameToId(name)); }

bool IsValidParameterId(int id) {
    return IsWithin(id, ParameterId::DARKVALUE, ParameterId::IMAGERPIXELSIZEY);
}

std::string ParameterIdToName(int id, const std::string& defaultText) {
    return IsValidParameterId(id) ? std::string(kParameters[id - ParameterId::DARKVALUE]) : defaultText;
}

int ParameterNameToId(std::string_view name) {
    for (std::size_t i = 0; i < std::size(kParameters); ++i) {
        if (BrelmontDental::DataModule::EqualsNoCase(name, kParameters[i]))
            return ParameterId::DARKVALUE + static_cast<int>(i);
    }
    return ParameterId::None;
}

int NextAlgorithmId(int id) {
    if (id == AlgorithmId::LastFilter) return AlgorithmId::FirstLutJob;
    return IsValidAlgorithmId(id) ? id + 1 : AlgorithmId::LastLutJob + 1;
}

std::string AlgorithmFilterIdToName(int id) {
    switch (id) {
        case AlgorithmId::GAUSSIAN_100:
            return "GAUSSIAN100";
        case AlgorithmId::GAUSSIAN_200:
            return "GAUSSIAN200";
        case AlgorithmId::GAUSSIAN_300:
            return "GAUSSIAN300";
        default:
            return FilterIdToName(id, "Invalid AlgorithmFilterId");
    }
}

std::string AlgorithmIdToEngineName(int id) {
    const bool isFilter = IsWithin(id, AlgorithmId::FirstFilter, AlgorithmId::LastFilter);
    return isFilter ? AlgorithmFilterIdToName(id) : LutJobIdToName(id, "Invalid AlgorithmId");
}

bool IsQvt7LutJob(int id) { return IsWithin(id, AlgorithmId::QVT7PERIO, AlgorithmId::QVT7DEJ); }
bool IsQvt8LutJob(int id) { return IsWithin(id, AlgorithmId::QVT8PERIO, AlgorithmId::QVT8DEJ); }
bool IsQvt9LutJob(int id) {
    return IsWithin(id, AlgorithmId::QVT9PERIO, AlgorithmId::QVT9DEJ) || id == AlgorithmId::QVT9ENDOGAMMA ||
           id == AlgorithmId::QVT9DEJGAMMA;
}
bool IsIntraOralLutJob(int id) {
    return IsWithin(id, AlgorithmId::QVT5PERIO, AlgorithmId::QVT8DEJ) || IsQvt9LutJob(id);
}
bool IsCrioV1LutJob(int id) { return IsWithin(id, AlgorithmId::CRIOPERIO, AlgorithmId::CRIODEJ); }
bool IsCrioV2LutJob(int id) { return IsWithin(id, AlgorithmId::CRIOV2PERIO, AlgorithmId::CRIOV2DEJ); }
bool IsCrioLutJob(int id) { return IsCrioV1LutJob(id) || IsCrioV2LutJob(id); }
bool IsPanoV1LutJob(int id) { return IsWithin(id, AlgorithmId::PANOLINEAR, AlgorithmId::PANOHIGH); }
bool IsPanoV2LutJob(int id) { return IsWithin(id, AlgorithmId::PANOV2LINEAR, AlgorithmId::PANOV2HIGH); }
bool IsPanoV3LutJob(int id) { return IsWithin(id, AlgorithmId::PANOV3LINEAR, AlgorithmId::PANOV3HIGH); }
bool IsPanoV4LutJob(int id) { return IsWithin(id, AlgorithmId::PANOV4LINEAR, AlgorithmId::PANOV4HIGH); }
bool IsPanoV5LutJob(int id) { return IsWithin(id, AlgorithmId::PANOV5LINEAR, AlgorithmId::PANOV5HIGH); }
bool IsPanoV6LutJob(int id) { return IsWithin(id, AlgorithmId::PANOV6LINEAR, AlgorithmId::PANOV6HIGH); }
bool IsPanoV7LutJob(int id) { return IsWithin(id, AlgorithmId::PANOV7LINEAR, AlgorithmId::PANOV7HIGH); }
bool IsPanoV8LutJob(int id) { return IsWithin(id, AlgorithmId::PANOV8LINEAR, AlgorithmId::PANOV8HIGH); }
bool IsPanoLutJob(int id) {
    return IsWithin(id, AlgorithmId::PANOLINEAR, AlgorithmId::PANOV3HIGH) ||
           IsWithin(id, AlgorithmId::PANOV4LINEAR, AlgorithmId::PANOV7HIGH) || IsPanoV8LutJob(id);
}
bool IsCrPanoLutJob(int id) { return IsWithin(id, AlgorithmId::CRPANOLINEAR, AlgorithmId::CRPANOHIGH); }
bool IsCephV1LutJob(int id) { return IsWithin(id, AlgorithmId::CEPHV1LINEAR, AlgorithmId::CEPHV1EDGES); }
bool IsCephLutJob(int id) {
    return IsWithin(id, AlgorithmId::CEPHV1LINEAR, AlgorithmId::CEPHV3EDGES) ||
           id == AlgorithmId::CEPHV4LINEAR;
}
bool IsCrCephLutJob(int id) { return IsWithin(id, AlgorithmId::CRCEPHLINEAR, AlgorithmId::CRCEPHEDGES); }
bool IsExtraOralLutJob(int id) {
    return IsPanoLutJob(id) || IsCrPanoLutJob(id) || IsCephLutJob(id) || IsCrCephLutJob(id);
}
bool IsRadiologistLutJob(int id) {
    return IsIntraOralLutJob(id) || IsCrioLutJob(id) || IsExtraOralLutJob(id);
}
bool IsEngineLutJob(int id) { return IsWithin(id, AlgorithmId::PANOV4ZEPHANE, AlgorithmId::CEPHV4ZEPHANE); }

bool GetPanoMarkerParameters(int id, std::pair<int, int>& left, std::pair<int, int>& right) {
    if (!IsPanoLutJob(id)) return false;
    const int marginY = IsPanoV1LutJob(id) ? 179 : 2;
    left = {113, marginY};
    right = {150, marginY};
    return true;
}
