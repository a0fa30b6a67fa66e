#include "processing/filters/PanoFilters.h"

#include "processing/filters/LateralityMarker.h"
#include "processing/luts/PanoCurves.h"

namespace {

bool HasFamilyInfos(int lutJobIndex) {
    return lutJobIndex >= LutJobIndex::PANOV2LINEAR && lutJobIndex <= LutJobIndex::PANOV8HIGH;
}

}  // namespace

Algorithm_PANOFilter::Algorithm_PANOFilter(const BufferTools* tools, int lutJobIndex)
    : ImageDrivenLut(tools, lutJobIndex) {
    if (!HasFamilyInfos(lutJobIndex)) return;
    m_infos = std::make_unique<InfosPANOV2>(lutJobIndex);
    m_infos->Validate();
}

bool Algorithm_PANOFilter::Init(const BDBuffer2D& input) {
    m_curves = {};
    return ImageDrivenLut::Init(input);
}

bool Algorithm_PANOFilter::GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) {
    if (!EnsureTempImage(input)) return false;
    const int id = LutJobIndexToId(m_lutJobIndex);
    PanoTuning tuning;
    PanoLutParameters parameters;
    if (HasFamilyInfos(m_lutJobIndex)) {
        auto* infos = dynamic_cast<InfosPANOV2*>(m_infos.get());
        if (!infos) return false;
        LoadGalleryInfos(id, *infos);
        tuning = infos->GetTuning();
        parameters = infos->GetPanoLutParameters();
        if (tuning.k100Coeffs.empty() != tuning.clip128Coeffs.empty()) return false;
        ApplyPanoVersionDefaults(id, parameters);
    }

    // The marks go into the copy that the temporary image still is. Without room for them it is measured as
    // it came.
    BDBuffer2D plane;
    const bool marks = ShouldInsertLateralityMarkers(id);
    if (marks && m_tempImage.GetPlane(plane, static_cast<int>(channel))) {
        LateralityMarkerProcessor(m_tools, id, plane).Process();
    }
    return ComputePanoWindow(m_tools, m_lutJobIndex, marks ? m_tempImage : input, m_tempImage,
                             static_cast<int>(channel), tuning, &parameters, low, high, m_curves[channel],
                             m_processed);
}

bool Algorithm_PANOFilter::FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) {
    const auto* infos = dynamic_cast<const InfosPANOV2*>(m_infos.get());
    return channel < m_curves.size() &&
           ComputePanoLut(m_lutJobIndex, value, value2, m_curves[channel],
                          infos ? &infos->GetPanoLutParameters() : nullptr, lut, static_cast<int>(channel));
}

bool Algorithm_PANOFilter::Process(BDBuffer2D& output) {
    if (!ImageDrivenLut::Process(output) || !ApplyLinearPanoLut(m_tools, m_lutJobIndex, output)) return false;
    const int id = LutJobIndexToId(m_lutJobIndex);
    return !ShouldInsertLateralityMarkers(id) || LateralityMarkerProcessor(m_tools, id, output).Process();
}
