#include "processing/algorithms/AlgorithmFactory.h"

#include "processing/algorithms/AlgorithmWithAdapter.h"
#include "processing/engines/RadiologistMode.h"
#include "processing/engines/ZephaneLut.h"
#include "processing/filters/CephLut.h"
#include "processing/filters/ColourFilters.h"
#include "processing/filters/ContrastAndDenoise.h"
#include "processing/filters/CrioV2Lut.h"
#include "processing/filters/EnhanceFilters.h"
#include "processing/filters/ImageDrivenLut.h"
#include "processing/filters/IntraOralFilters.h"
#include "processing/filters/LutFilters.h"
#include "processing/filters/PanoFilters.h"
#include "processing/filters/PanoSharpness.h"
#include "processing/filters/SensorEnhance.h"
#include "processing/filters/SpatialFilters.h"
#include "processing/filters/StrengthFilters.h"

namespace {

using AlgorithmPointer = std::unique_ptr<AlgorithmSingleInputEx>;
using Creator = AlgorithmPointer (*)(int algorithmId, const BufferTools* tools);

struct Row {
    constexpr Row(int id, Creator creator) : Row(id, id, creator) {}
    constexpr Row(int first, int last, Creator creator) : firstId(first), lastId(last), create(creator) {}

    int firstId;
    int lastId;
    Creator create;
};

template <class Class, auto... arguments>
AlgorithmPointer Create(int, const BufferTools* tools) {
    return std::make_unique<Class>(tools, arguments...);
}

template <class Class, auto... arguments>
AlgorithmPointer CreateJob(int algorithmId, const BufferTools* tools) {
    return std::make_unique<Class>(tools, LutJobIdToIndex(algorithmId), arguments...);
}

// For jobs that were tuned on samples of 12 bits.
template <class Class, auto... arguments>
AlgorithmPointer CreateJobAt12Bits(int algorithmId, const BufferTools* tools) {
    auto job = std::make_unique<Class>(tools, LutJobIdToIndex(algorithmId), arguments...);
    return std::make_unique<AlgorithmLutWithAdapter>(tools, std::move(job), 12);
}

// Class(tools, identifier)
template <class Class>
AlgorithmPointer CreateById(int algorithmId, const BufferTools* tools) {
    return std::make_unique<Class>(tools, algorithmId);
}

// clang-format off
constexpr Row kRows[] = {
    // EnhanceFilters.h
    {AlgorithmId::ENHANCEFILTER, Create<Algorithm_EnhanceFilter, 1>},  // FINE
    {AlgorithmId::ENHANCEFILTEREX, Create<Algorithm_EnhanceFilterForTuning>},

    // PanoSharpness.h
    {AlgorithmId::PANOSHARPNESS, Create<Algorithm_EnhancePANOFilter>},

    // SpatialFilters.h
    {AlgorithmId::GAUSSIAN_100, Create<Algorithm_Gaussian, 100>},
    {AlgorithmId::GAUSSIAN_200, Create<Algorithm_Gaussian, 200>},
    {AlgorithmId::GAUSSIAN_300, Create<Algorithm_Gaussian, 300>},
    {AlgorithmId::FLIP_H, Create<Algorithm_FlipFilter, 2>},      // mirror codes
    {AlgorithmId::FLIP_V, Create<Algorithm_FlipFilter, 1>},
    {AlgorithmId::ROTATE_180, Create<Algorithm_FlipFilter, 3>},
    {AlgorithmId::ROTATE_90R, Create<Algorithm_RotateFilter, 3>},  // rotation codes
    {AlgorithmId::ROTATE_90L, Create<Algorithm_RotateFilter, 1>},
    {AlgorithmId::EMBOSSFILTER, Create<Algorithm_EmbossFilter>},

    // SensorEnhance.h
    {AlgorithmId::ENHANCEFILTERQVT5HR, Create<Algorithm_QVT5HREnhanceFilter, 8>},
    {AlgorithmId::ENHANCEFILTERQVT5HS, Create<Algorithm_QVT5HSEnhanceFilter, 8>},
    {AlgorithmId::ENHANCEFILTERPANOV1, Create<Algorithm_PanoV1EnhanceFilter, 2>},
    {AlgorithmId::ENHANCEFILTERQVT6, Create<Algorithm_QVT6EnhanceFilter, 8>},

    // StrengthFilters.h
    {AlgorithmId::SOFTENSHARPENFILTER, Create<Algorithm_SoftenSharpenFilter, 0>},
    {AlgorithmId::EMBOSSCOLORFILTER, Create<Algorithm_EmbossColorFilter, 0>},

    // ColourFilters.h
    {AlgorithmId::HUE, Create<Algorithm_HueFilter, 0>},
    {AlgorithmId::LIGHTNESS, Create<Algorithm_LightnessFilter, 0>},
    {AlgorithmId::SATURATION, Create<Algorithm_SaturationFilter, 0>},

    // ContrastAndDenoise.h
    {AlgorithmId::DENOISING, Create<Algorithm_DenoisingFilter, 2>},
    {AlgorithmId::CONTRASTENHANCEMENT, Create<Algorithm_ContrastEnhancementFilterEx, 144, 200, 3.0f>},

    // IntraOralFilters.h
    {AlgorithmId::QVT5PERIO, AlgorithmId::QVT5DEJ, CreateJob<Algorithm_QVT5Filter, -1, -1>},
    {AlgorithmId::QVT6PERIO, AlgorithmId::QVT8DEJ, CreateJob<Algorithm_IOFilter, -1, -1, -1>},
    {AlgorithmId::QVT9PERIO, AlgorithmId::QVT9DEJ, CreateJob<Algorithm_IOFilter, -1, -1, -1>},
    {AlgorithmId::QVT9ENDOGAMMA, AlgorithmId::QVT9DEJGAMMA, CreateJob<Algorithm_IOFilter, -1, -1, -1>},
    {AlgorithmId::CRIOPERIO, AlgorithmId::CRIODEJ, CreateJobAt12Bits<Algorithm_CRIOFilter>},

    // CrioV2Lut.h
    {AlgorithmId::CRIOV2PERIO, AlgorithmId::CRIOV2DEJ, CreateJob<Algorithm_CRIOV2Filter, false>},

    // PanoFilters.h
    {AlgorithmId::PANOLINEAR, AlgorithmId::CRPANOHIGH, CreateJob<Algorithm_PANOFilter>},
    {AlgorithmId::PANOV4LINEAR, AlgorithmId::PANOV4HIGH, CreateJobAt12Bits<Algorithm_PANOFilter>},
    {AlgorithmId::PANOV5LINEAR, AlgorithmId::PANOV6HIGH, CreateJob<Algorithm_PANOFilter>},
    {AlgorithmId::PANOV7LINEAR, AlgorithmId::PANOV7HIGH, CreateJobAt12Bits<Algorithm_PANOFilter>},
    {AlgorithmId::PANOV8LINEAR, AlgorithmId::PANOV8HIGH, CreateJobAt12Bits<Algorithm_PANOFilter>},

    // CephLut.h
    {AlgorithmId::CEPHV1LINEAR, AlgorithmId::CEPHV1EDGES, CreateJob<Algorithm_CEPHV1Filter>},
    {AlgorithmId::CEPHV2LINEAR, AlgorithmId::CEPHV2EDGES, CreateJob<Algorithm_CEPHV2Filter, CrFamily::ANTEROPOSTERIEUR, 3>},
    {AlgorithmId::CEPHV3LINEAR, AlgorithmId::CEPHV3EDGES, CreateJob<Algorithm_CEPHV3Filter, CrFamily::ANTEROPOSTERIEUR, 4>},
    {AlgorithmId::CEPHV4LINEAR, Create<Algorithm_CEPHV4Filter>},
    {AlgorithmId::CRCEPHLINEAR, AlgorithmId::CRCEPHEDGES, CreateJobAt12Bits<Algorithm_CRCEPHFilter, 0, CrFamily::CRFAMILY, 4>},

    // ImageDrivenLut.h
    {AlgorithmId::DXFILTER, CreateJob<Algorithm_DXFilter>},

    // LutFilters.h
    {AlgorithmId::BRIGHTNESS, Create<Algorithm_BrightnessFilterEx, 0>},
    {AlgorithmId::CONTRAST, Create<Algorithm_ContrastFilterEx, 0>},
    {AlgorithmId::GAMMA, Create<Algorithm_GammaFilterEx, 0>},
    {AlgorithmId::NEGATIVE, AlgorithmId::COLOR2, CreateById<Algorithm_LutFilter>},
};
// clang-format on

}  // namespace

std::unique_ptr<AlgorithmSingleInputEx> CreateAlgorithm(int algorithmId, const BufferTools* tools) {
    if (algorithmId >= AlgorithmId::FirstLutJob && algorithmId <= AlgorithmId::LastLutJob) {
        if (auto algorithm = CreateRadiologistAlgorithm(algorithmId, tools)) return algorithm;
        if (auto algorithm = CreateEngineAlgorithm(algorithmId, tools, true)) return algorithm;
    }
    for (const Row& row : kRows) {
        if (algorithmId >= row.firstId && algorithmId <= row.lastId) return row.create(algorithmId, tools);
    }
    return nullptr;
}
