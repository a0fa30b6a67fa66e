#pragma once

// Identifiers of the image algorithms and of the steps of the processing chain. Settings files, XML stores
// and programs exchange them by code name; the labels are what users read.
//
// An identifier travels as an int, since files and callers come up with numbers that no algorithm has. What
// the processing itself knows of the identifiers stands in processing/algorithms/AlgorithmIds.h.

#include <string>
#include <string_view>

struct AlgorithmId {
    // clang-format off
    enum Enum : int {
        None = 0,

        // Filters.
        ENHANCEFILTER = 10001, ENHANCEFILTEREX, PANOSHARPNESS, GAUSSIAN_100, GAUSSIAN_200,
        GAUSSIAN_300, FLIP_H, FLIP_V, ROTATE_180, ROTATE_90R, ROTATE_90L, EMBOSSFILTER,
        ENHANCEFILTERQVT5HR, ENHANCEFILTERQVT5HS, ENHANCEFILTERPANOV1, ENHANCEFILTERQVT6,
        SOFTENSHARPENFILTER, EMBOSSCOLORFILTER, HUE, LIGHTNESS, SATURATION, DENOISING,
        CONTRASTENHANCEMENT,

        // LUT jobs.
        QVT5PERIO = 20001, QVT5ENDO, QVT5DEJ, QVT6PERIO, QVT6ENDO, QVT6DEJ, QVT7PERIO, QVT7ENDO,
        QVT7DEJ, QVT8PERIO, QVT8ENDO, QVT8DEJ, CRIOPERIO, CRIOENDO, CRIODEJ, PANOLINEAR, PANOBEST,
        PANOHIGH, PANOV2LINEAR, PANOV2BEST, PANOV2HIGH, PANOV3LINEAR, PANOV3BEST, PANOV3HIGH,
        CRPANOLINEAR, CRPANOBEST, CRPANOHIGH, CEPHV1LINEAR, CEPHV1OPTIM, CEPHV1BONE, CEPHV1EDGES,
        CEPHV2LINEAR, CEPHV2OPTIM, CEPHV2BONE, CEPHV2EDGES, CEPHV3LINEAR, CEPHV3OPTIM, CEPHV3BONE,
        CEPHV3EDGES, CRCEPHLINEAR, CRCEPHOPTIM, CRCEPHBONE, CRCEPHEDGES, DXFILTER, BRIGHTNESS,
        CONTRAST, GAMMA, NEGATIVE, BLUE1, BLUE2, COLOR1, COLOR2, CRIOV2PERIO, CRIOV2ENDO, CRIOV2DEJ,
        PANOV4LINEAR, PANOV4BEST, PANOV4HIGH, PANOV5LINEAR, PANOV5BEST, PANOV5HIGH, PANOV6LINEAR,
        PANOV6BEST, PANOV6HIGH, PANOV7LINEAR, PANOV7BEST, PANOV7HIGH, QVT9PERIO, QVT9ENDO, QVT9DEJ,
        PANOV8LINEAR, PANOV8BEST, PANOV8HIGH, QVT9ENDOGAMMA, QVT9DEJGAMMA, PANOV4ZEPHANE,
        CEPHV3ZEPHANE, PANOV7ZEPHANE, PANOV2ZEPHANE, PANOV3ZEPHANE, PANOV5ZEPHANE, PANOV6ZEPHANE,
        PANOV8ZEPHANE, CEPHV1ZEPHANE, CEPHV2ZEPHANE, CEPHV4ZEPHANE, CEPHV4LINEAR
    };
    // clang-format on
    static constexpr int FirstFilter = ENHANCEFILTER;
    static constexpr int LastFilter = CONTRASTENHANCEMENT;
    static constexpr int FirstLutJob = QVT5PERIO;
    static constexpr int LastLutJob = CEPHV4LINEAR;

    // What a coded value needs of its enumeration (see CodeList.h). FromCode also takes the number.
    static constexpr int Default = None;
    static std::string ToCode(int value, const std::string& rawText = {});
    static std::string ToDescription(int value);
    static std::string ToDisplayString(int value, const std::string& rawText = {});
    static Enum FromCode(std::string_view text);
    friend AlgorithmId CodeScope(Enum);
};

// The steps of the processing chain, in their order.
struct ProcessingStepId {
    enum Enum : int {
        None = -1,
        PREPROCESSING,
        FILTERING,
        LUTJOBS,
        COLORS,
        POSTPROCESSING,
        SUBSAMPLING,
        BITREDUCTION,
        LOGOOVERLAY
    };

    static constexpr int Default = None;
    static std::string ToCode(int value, const std::string& rawText = {});
    static std::string ToDescription(int value);
    static std::string ToDisplayString(int value, const std::string& rawText = {});
    static Enum FromCode(std::string_view text);
    friend ProcessingStepId CodeScope(Enum);
};

bool IsValidAlgorithmId(int id);

// Code names, letter case included; 0 for a text that is none.
int FilterNameToId(std::string_view name);
int LutJobNameToId(std::string_view name);
std::string FilterIdToName(int id, const std::string& defaultText);
std::string LutJobIdToName(int id, const std::string& defaultText);
std::string AlgorithmIdToString(int id, const std::string& defaultText);

// Labels; an id that does not exist reads "Invalid AlgorithmId" or the like.
std::string FilterIdToLabel(int id);
std::string LutJobIdToLabel(int id);
std::string AlgorithmIdToLabel(int id);

std::string ProcessingStepIdToString(int id, const std::string& defaultText);
int StringToProcessingStepId(std::string_view name);  // -1 for a text that names no step
std::string ProcessingStepIdToLabel(int id);
