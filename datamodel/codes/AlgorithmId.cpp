#include "datamodel/codes/AlgorithmId.h"

#include <charconv>
#include <iterator>
#include <span>

#include "datamodel/codes/CodeList.h"

using BrelmontDental::DataModule::FormatCodedValue;

namespace {

struct Name {
    const char* code;
    const char* label;
};

// clang-format off
// In the order of the identifiers.
constexpr Name kFilters[] = {
    {"ENHANCEFILTER", "Enhanced filter"},
    {"ENHANCEFILTEREX", "Enhanced filter (tuning mode)"},
    {"PANOSHARPNESS", "Pano sharpness filter"},
    {"GAUSSIAN_100", "Gaussian 100"},
    {"GAUSSIAN_200", "Gaussian 200"},
    {"GAUSSIAN_300", "Gaussian 300"},
    {"FLIP_H", "Horizontal flip"},
    {"FLIP_V", "Vertical flip"},
    {"ROTATE_180", "Rotation 180 deg"},
    {"ROTATE_90R", "Right rotation 90 deg"},
    {"ROTATE_90L", "Left rotation 90 deg"},
    {"EMBOSSFILTER", "Emboss filter"},
    {"ENHANCEFILTERQVT5HR", "QVT5HR Enhanced filter"},
    {"ENHANCEFILTERQVT5HS", "QVT5HS Enhanced filter"},
    {"ENHANCEFILTERPANOV1", "PANOV1 Enhanced filter"},
    {"ENHANCEFILTERQVT6", "QVT6 Enhanced filter"},
    {"SOFTENSHARPENFILTER", "Soften/Sharpen filter"},
    {"EMBOSSCOLORFILTER", "Emboss color filter"},
    {"HUE", "Hue"},
    {"LIGHTNESS", "Lightness"},
    {"SATURATION", "Saturation"},
    {"DENOISING", "Denoising"},
    {"CONTRASTENHANCEMENT", "Contrast enhancement filter"},
};

constexpr Name kLutJobs[] = {
    {"QVT5PERIO", "Qvt5 perio LUT"},
    {"QVT5ENDO", "Qvt5 endo LUT"},
    {"QVT5DEJ", "Qvt5 dej LUT"},
    {"QVT6PERIO", "Qvt6 perio LUT"},
    {"QVT6ENDO", "Qvt6 endo LUT"},
    {"QVT6DEJ", "Qvt6 dej LUT"},
    {"QVT7PERIO", "Qvt7 perio LUT"},
    {"QVT7ENDO", "Qvt7 endo LUT"},
    {"QVT7DEJ", "Qvt7 dej LUT"},
    {"QVT8PERIO", "Qvt8 perio LUT"},
    {"QVT8ENDO", "Qvt8 endo LUT"},
    {"QVT8DEJ", "Qvt8 dej LUT"},
    {"CRIOPERIO", "CR Intra-oral perio LUT"},
    {"CRIOENDO", "CR Intra-oral endo LUT"},
    {"CRIODEJ", "CR Intra-oral dej LUT"},
    {"PANOLINEAR", "Pano linear lUT"},
    {"PANOBEST", "Pano best LUT"},
    {"PANOHIGH", "Pano high LUT"},
    {"PANOV2LINEAR", "Pano-V2 linear lUT"},
    {"PANOV2BEST", "Pano-V2 best LUT"},
    {"PANOV2HIGH", "Pano-V2 high LUT"},
    {"PANOV3LINEAR", "Pano-V3 linear lUT"},
    {"PANOV3BEST", "Pano-V3 best LUT"},
    {"PANOV3HIGH", "Pano-V3 high LUT"},
    {"CRPANOLINEAR", "CR Panoramic linear LUT"},
    {"CRPANOBEST", "CR Panoramic best "},
    {"CRPANOHIGH", "CR Panoramic High"},
    {"CEPHV1LINEAR", "Ceph-V1 linear LUT"},
    {"CEPHV1OPTIM", "Ceph-V1 optimized LUT"},
    {"CEPHV1BONE", "Ceph-V1 bone density LUT"},
    {"CEPHV1EDGES", "Ceph-V1 edges LUT"},
    {"CEPHV2LINEAR", "Ceph-V2 linear LUT"},
    {"CEPHV2OPTIM", "Ceph-V2 optimized LUT"},
    {"CEPHV2BONE", "Ceph-V2 bone density LUT"},
    {"CEPHV2EDGES", "Ceph-V2 edges LUT"},
    {"CEPHV3LINEAR", "Ceph-V3 linear LUT"},
    {"CEPHV3OPTIM", "Ceph-V3 optimized LUT"},
    {"CEPHV3BONE", "Ceph-V3 bone density LUT"},
    {"CEPHV3EDGES", "Ceph-V3 edges LUT"},
    {"CRCEPHLINEAR", "CR Ceph linear LUT"},
    {"CRCEPHOPTIM", "CR Ceph optimized LUT"},
    {"CRCEPHBONE", "CR Ceph bone density LUT"},
    {"CRCEPHEDGES", "CR Ceph edges LUT"},
    {"DXFILTER", "DX Filter"},
    {"BRIGHTNESS", "Brightness"},
    {"CONTRAST", "Contrast"},
    {"GAMMA", "Gamma"},
    {"NEGATIVE", "Negative"},
    {"BLUE1", "Blue filter #1"},
    {"BLUE2", "Blue filter #2"},
    {"COLOR1", "Color filter #1"},
    {"COLOR2", "Color filter #2"},
    {"CRIOV2PERIO", "CR-V2 Intra-oral perio LUT"},
    {"CRIOV2ENDO", "CR-V2 Intra-oral endo LUT"},
    {"CRIOV2DEJ", "CR-V2 Intra-oral dej LUT"},
    {"PANOV4LINEAR", "Pano-V4 linear lUT"},
    {"PANOV4BEST", "Pano-V4 best LUT"},
    {"PANOV4HIGH", "Pano-V4 high LUT"},
    {"PANOV5LINEAR", "Pano-V5 linear lUT"},
    {"PANOV5BEST", "Pano-V5 best LUT"},
    {"PANOV5HIGH", "Pano-V5 high LUT"},
    {"PANOV6LINEAR", "Pano-V6 linear lUT"},
    {"PANOV6BEST", "Pano-V6 best LUT"},
    {"PANOV6HIGH", "Pano-V6 high LUT"},
    {"PANOV7LINEAR", "Pano-V7 linear lUT"},
    {"PANOV7BEST", "Pano-V7 best LUT"},
    {"PANOV7HIGH", "Pano-V7 high LUT"},
    {"QVT9PERIO", "Qvt9 perio LUT"},
    {"QVT9ENDO", "Qvt9 endo LUT"},
    {"QVT9DEJ", "Qvt9 dej LUT"},
    {"PANOV8LINEAR", "Pano-V8 linear lUT"},
    {"PANOV8BEST", "Pano-V8 best LUT"},
    {"PANOV8HIGH", "Pano-V8 high LUT"},
    {"QVT9ENDOGAMMA", "Qvt9 endo gamma LUT"},
    {"QVT9DEJGAMMA", "Qvt9 dej gamma LUT"},
    {"PANOV4ZEPHANE", "Pano-V4 Zephane"},
    {"CEPHV3ZEPHANE", "Ceph-V3 Zephane"},
    {"PANOV7ZEPHANE", "Pano-V7 Zephane"},
    {"PANOV2ZEPHANE", "Pano-V2 Zephane"},
    {"PANOV3ZEPHANE", "Pano-V3 Zephane"},
    {"PANOV5ZEPHANE", "Pano-V5 Zephane"},
    {"PANOV6ZEPHANE", "Pano-V6 Zephane"},
    {"PANOV8ZEPHANE", "Pano-V8 Zephane"},
    {"CEPHV1ZEPHANE", "Ceph-V1 Zephane"},
    {"CEPHV2ZEPHANE", "Ceph-V2 Zephane"},
    {"CEPHV4ZEPHANE", "Ceph-V4 Zephane"},
    {"CEPHV4LINEAR", "Ceph-V4 linear LUT"},
};

constexpr Name kSteps[] = {
    {"PREPROCESSING", "Pre-processing step"},
    {"FILTERING", "Filtering step"},
    {"LUTJOBS", "LUT application step"},
    {"COLORS", "Color application step"},
    {"POSTPROCESSING", "Post-processing step"},
    {"SUBSAMPLING", "Sub-sampling step"},
    {"BITREDUCTION", "Bit-depth reduction step"},
    {"LOGOOVERLAY", "Logo addition in overlay step"},
};
// clang-format on

static_assert(std::size(kFilters) == AlgorithmId::LastFilter - AlgorithmId::FirstFilter + 1);
static_assert(std::size(kLutJobs) == AlgorithmId::LastLutJob - AlgorithmId::FirstLutJob + 1);
static_assert(std::size(kSteps) == ProcessingStepId::LOGOOVERLAY + 1);

const Name* Find(std::span<const Name> names, int first, int id) {
    if (id < first || id - first >= static_cast<int>(names.size())) return nullptr;
    return &names[id - first];
}

const Name* FindAlgorithm(int id) {
    const Name* filter = Find(kFilters, AlgorithmId::FirstFilter, id);
    return filter ? filter : Find(kLutJobs, AlgorithmId::FirstLutJob, id);
}

int FindCode(std::span<const Name> names, int first, std::string_view code, int none) {
    for (std::size_t i = 0; i < names.size(); ++i) {
        if (code == names[i].code) return first + static_cast<int>(i);
    }
    return none;
}

std::string CodeOr(const Name* name, const std::string& defaultText) {
    return name ? name->code : defaultText;
}

std::string LabelOr(const Name* name, const char* defaultText) { return name ? name->label : defaultText; }

}  // namespace

bool IsValidAlgorithmId(int id) { return FindAlgorithm(id) != nullptr; }

int FilterNameToId(std::string_view name) {
    return FindCode(kFilters, AlgorithmId::FirstFilter, name, AlgorithmId::None);
}

int LutJobNameToId(std::string_view name) {
    return FindCode(kLutJobs, AlgorithmId::FirstLutJob, name, AlgorithmId::None);
}

std::string FilterIdToName(int id, const std::string& defaultText) {
    return CodeOr(Find(kFilters, AlgorithmId::FirstFilter, id), defaultText);
}

std::string LutJobIdToName(int id, const std::string& defaultText) {
    return CodeOr(Find(kLutJobs, AlgorithmId::FirstLutJob, id), defaultText);
}

std::string AlgorithmIdToString(int id, const std::string& defaultText) {
    return CodeOr(FindAlgorithm(id), defaultText);
}

std::string FilterIdToLabel(int id) {
    return LabelOr(Find(kFilters, AlgorithmId::FirstFilter, id), "Invalid AlgorithmFilterId");
}

std::string LutJobIdToLabel(int id) {
    return LabelOr(Find(kLutJobs, AlgorithmId::FirstLutJob, id), "Invalid AlgorithmLutId");
}

std::string AlgorithmIdToLabel(int id) { return LabelOr(FindAlgorithm(id), "Invalid AlgorithmId"); }

std::string ProcessingStepIdToString(int id, const std::string& defaultText) {
    return CodeOr(Find(kSteps, 0, id), defaultText);
}

int StringToProcessingStepId(std::string_view name) {
    return FindCode(kSteps, 0, name, ProcessingStepId::None);
}

std::string ProcessingStepIdToLabel(int id) {
    return LabelOr(Find(kSteps, 0, id), "Invalid ProcessingStepId");
}

std::string AlgorithmId::ToCode(int value, const std::string& rawText) {
    return AlgorithmIdToString(value, rawText);
}

std::string AlgorithmId::ToDescription(int value) { return AlgorithmIdToLabel(value); }

std::string AlgorithmId::ToDisplayString(int value, const std::string& rawText) {
    return FormatCodedValue(ToCode(value, rawText), ToDescription(value));
}

AlgorithmId::Enum AlgorithmId::FromCode(std::string_view text) {
    int id = FilterNameToId(text);
    if (id == None) id = LutJobNameToId(text);
    if (id == None) std::from_chars(text.data(), text.data() + text.size(), id);
    return static_cast<Enum>(id);
}

std::string ProcessingStepId::ToCode(int value, const std::string& rawText) {
    return ProcessingStepIdToString(value, rawText);
}

std::string ProcessingStepId::ToDescription(int value) { return ProcessingStepIdToLabel(value); }

std::string ProcessingStepId::ToDisplayString(int value, const std::string& rawText) {
    return FormatCodedValue(ToCode(value, rawText), ToDescription(value));
}

ProcessingStepId::Enum ProcessingStepId::FromCode(std::string_view text) {
    return static_cast<Enum>(StringToProcessingStepId(text));
}
