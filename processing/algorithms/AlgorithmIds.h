#pragma once

// What the processing knows of its identifiers: the LUT-job index by which a LUT algorithm knows its job,
// the classes of LUT jobs, and the parameters of the parameter sets. The identifiers themselves, with their
// names and labels, stand in datamodel/codes/AlgorithmId.h.
//
// Mirror filters: FLIP_V exchanges left and right (mirror code 1), FLIP_H top and bottom (mirror code 2),
// everywhere. Nothing exchanges the codes on the way.

#include <string>
#include <string_view>
#include <utility>

#include "datamodel/codes/AlgorithmId.h"

struct LutJobIndex {
    // clang-format off
    enum Enum : int {
        None = -2,  // the algorithm runs no LUT job
        QVT5PERIO = 0, QVT5ENDO, QVT5DEJ, QVT6PERIO, QVT6ENDO, QVT6DEJ, QVT7PERIO, QVT7ENDO,
        QVT7DEJ, QVT8PERIO, QVT8ENDO, QVT8DEJ, QVT9PERIO, QVT9ENDO, QVT9DEJ, QVT9ENDOGAMMA,
        QVT9DEJGAMMA, CRIOPERIO, CRIOENDO, CRIODEJ, CRIOV2PERIO, CRIOV2ENDO, CRIOV2DEJ, PANOLINEAR,
        PANOBEST, PANOHIGH, PANOV2LINEAR, PANOV2BEST, PANOV2HIGH, PANOV3LINEAR, PANOV3BEST,
        PANOV3HIGH, PANOV4LINEAR, PANOV4BEST, PANOV4HIGH, PANOV5LINEAR, PANOV5BEST, PANOV5HIGH,
        PANOV6LINEAR, PANOV6BEST, PANOV6HIGH, PANOV7LINEAR, PANOV7BEST, PANOV7HIGH, PANOV8LINEAR,
        PANOV8BEST, PANOV8HIGH, CRPANOLINEAR, CRPANOBEST, CRPANOHIGH, CRPANOLINEAR_ENHANCED,
        CRPANOBEST_ENHANCED, CRPANOHIGH_ENHANCED, CEPHV1LINEAR, CEPHV1OPTIM, CEPHV1BONE,
        CEPHV1EDGES, CEPHV2LINEAR, CEPHV2OPTIM, CEPHV2BONE, CEPHV2EDGES, CEPHV3LINEAR, CEPHV3OPTIM,
        CEPHV3BONE, CEPHV3EDGES, CEPHV4LINEAR, CRCEPHLINEAR, CRCEPHOPTIM, CRCEPHBONE, CRCEPHEDGES,
        DXFILTER, RADIOLOGIST
    };
    // clang-format on
    // CRPANO..._ENHANCED take the place of the plain jobs when the image went through the enhancement step;
    // they and RADIOLOGIST have no AlgorithmId.
    static constexpr int Count = RADIOLOGIST + 1;
};

struct ParameterId {
    // clang-format off
    enum Enum : int {
        None = 0,
        DARKVALUE = 1001, SATURATIONVALUE, PIXELPADDINGVALUE, TIMESHIFTINDEX, FILTERTYPE,
        PROGNUMBER, FILTERSTRENGTH, CLIP128, LEVEL, K100, SAMPLEFREQUENCY, GAUSS1FILTERSIZE,
        GAUSS2FILTERSIZE, SIGMA1X100, SIGMA2X100, S100, S200, HISTOBORDER, SUBMENTOVERTEX,
        ECARTTYPE, BRIGHTNESSVALUE, CONTRASTVALUE, GAMMAVALUE, ENHANCEFILTERSTRENGTH, SUBBAND1,
        SUBBAND2, SUBBAND3, SUBBAND4, SUBBAND5, SUBBAND6, ECARTTYPE100, MARGIN, MINTHRESHOLD,
        MAXTHRESHOLD, LUTCOMPUTEDMIN, LUTCOMPUTEDMAX, POWERx100, HLS_HUEVALUE, HLS_LIGHTNESSVALUE,
        HLS_SATURATIONVALUE, PIXELSIZEX, PIXELSIZEY, MONOCHROMETYPE, TAVISKEXTENSIONCODE,
        TAVISKVERSIONNUMBER, TAVISKPRESENTATIONSTATE, ROI_ITEM, MULTIRESOLUTIONFILTERPRESET,
        CORNER_SIZE_ITEM, DENOISINGFILTERSTRENGTH, IMAGERPIXELSIZEX, IMAGERPIXELSIZEY
    };
    // clang-format on
};

bool IsValidLutJobIndex(int index);
int LutJobIndexToId(int index);                // 0 for an index without an AlgorithmId
std::string LutJobIndexToString(int index);    // code name, "???" for an index without an AlgorithmId
int LutJobIdToIndex(int id);                   // LutJobIndex::None for an id without an index
int LutJobNameToIndex(std::string_view name);  // the same for a code name

bool IsValidParameterId(int id);
std::string ParameterIdToName(int id, const std::string& defaultText);
int ParameterNameToId(std::string_view name);  // letter case does not matter; 0 for a text that is no name

// All identifiers in order: start with AlgorithmId::FirstFilter and go on while IsValidAlgorithmId.
int NextAlgorithmId(int id);

// The name by which the radiologist mapping knows a filter. The Gaussian filters differ from their code
// names.
std::string AlgorithmFilterIdToName(int id);
// That name or the code name of a LUT job; "Invalid AlgorithmId" for any other number.
std::string AlgorithmIdToEngineName(int id);

// Classes of LUT jobs.
bool IsQvt7LutJob(int id);
bool IsQvt8LutJob(int id);
bool IsQvt9LutJob(int id);
bool IsIntraOralLutJob(int id);  // all QVT jobs
bool IsCrioV1LutJob(int id);
bool IsCrioV2LutJob(int id);
bool IsCrioLutJob(int id);
bool IsPanoV1LutJob(int id);
bool IsPanoV2LutJob(int id);
bool IsPanoV3LutJob(int id);
bool IsPanoV4LutJob(int id);
bool IsPanoV5LutJob(int id);
bool IsPanoV6LutJob(int id);
bool IsPanoV7LutJob(int id);
bool IsPanoV8LutJob(int id);
bool IsPanoLutJob(int id);  // V1 to V8, not the CR ones
bool IsCrPanoLutJob(int id);
bool IsCephV1LutJob(int id);
bool IsCephLutJob(int id);  // V1 to V4, not the CR ones
bool IsCrCephLutJob(int id);
bool IsExtraOralLutJob(int id);
bool IsRadiologistLutJob(int id);
bool IsEngineLutJob(int id);

// Margins (x, y) of the L and the R marker that a panoramic job stamps; false for any other job.
bool GetPanoMarkerParameters(int id, std::pair<int, int>& left, std::pair<int, int>& right);
