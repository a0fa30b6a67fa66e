#include "processing/filters/CephLut.h"

#include <algorithm>

#include "processing/filters/CephPipelines.h"
#include "processing/filters/SeparableConvolution.h"

bool Algorithm_CEPHFilter::GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) {
    if (!EnsureTempImage(input) || !ProcessChannel(input, static_cast<int>(channel), low, high)) return false;
    m_processed = true;
    return true;
}

bool Algorithm_CEPHFilter::FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) {
    // The first generation never learned these.
    if (m_lutJobIndex == LutJobIndex::CEPHV1BONE || m_lutJobIndex == LutJobIndex::CEPHV1EDGES) return false;
    return lut.FillSpan(value, value2, static_cast<int>(channel));
}

bool Algorithm_CEPHV1Filter::ProcessChannel(const BDBuffer2D& input, int channel, int& low, int& high) {
    return CephPipelineV1(m_tools, m_lutJobIndex, input, m_tempImage, channel, low, high);
}

Algorithm_CEPHV2Filter::Algorithm_CEPHV2Filter(const BufferTools* tools, int lutJobIndex, int program,
                                               int strength)
    : Algorithm_CEPHFilter(tools, lutJobIndex),
      m_program(program),
      m_strength(std::clamp(strength, GetCephStrengthMin(), GetCephStrengthMax())) {
    Algorithm_CEPHV2Filter::RebuildInfos();
}

bool Algorithm_CEPHV2Filter::SetProgram(int program) {
    if (!IsCrFamilyId(program)) return false;
    m_program = program;
    return RebuildInfos();
}

bool Algorithm_CEPHV2Filter::RebuildInfos() {
    m_infos = std::make_unique<InfosCEPHV2>(m_lutJobIndex, m_program, m_strength);
    return m_infos->Validate();
}

template <class Infos>
const Infos* Algorithm_CEPHV2Filter::PrepareInfos() {
    auto* infos = dynamic_cast<Infos*>(m_infos.get());
    if (!infos) return nullptr;
    LoadGalleryInfos(LutJobIndexToId(m_lutJobIndex), *infos);
    const CephTuning& tuning = infos->GetTuning();
    const auto hasEntryForEachLevel = [&](const auto& list) { return std::ssize(list) == tuning.level; };
    return hasEntryForEachLevel(tuning.clip128Coeffs) && hasEntryForEachLevel(tuning.k100Coeffs) &&
                   hasEntryForEachLevel(tuning.deCoeffs)
               ? infos
               : nullptr;
}

bool Algorithm_CEPHV2Filter::ProcessChannel(const BDBuffer2D& input, int channel, int& low, int& high) {
    const auto* infos = PrepareInfos<InfosCEPHV2>();
    return infos && CephPipelineV2(m_tools, m_lutJobIndex, input, m_tempImage, channel, *infos, low, high);
}

Algorithm_CEPHV3Filter::Algorithm_CEPHV3Filter(const BufferTools* tools, int lutJobIndex, int program,
                                               int strength)
    : Algorithm_CEPHV2Filter(tools, lutJobIndex, program, strength) {
    Algorithm_CEPHV3Filter::RebuildInfos();
}

bool Algorithm_CEPHV3Filter::RebuildInfos() {
    m_infos = std::make_unique<InfosCEPHV3>(m_lutJobIndex, m_program, m_strength);
    return m_infos->Validate();
}

bool Algorithm_CEPHV3Filter::ProcessChannel(const BDBuffer2D& input, int channel, int& low, int& high) {
    const auto* infos = PrepareInfos<InfosCEPHV3>();
    return infos && CephPipelineV3(m_tools, m_lutJobIndex, input, m_tempImage, channel, *infos, low, high);
}

Algorithm_CEPHV4Filter::Algorithm_CEPHV4Filter(const BufferTools* tools)
    : Algorithm_CEPHV3Filter(tools, LutJobIndex::CEPHV4LINEAR, CrFamily::ANTEROPOSTERIEUR, 4) {}

Algorithm_CRCEPHFilter::Algorithm_CRCEPHFilter(const BufferTools* tools, int lutJobIndex, int ecartType,
                                               int program, int strength)
    : Algorithm_CEPHV2Filter(tools, lutJobIndex, program, strength), m_ecartType(ecartType) {
    Algorithm_CRCEPHFilter::RebuildInfos();
}

bool Algorithm_CRCEPHFilter::RebuildInfos() {
    m_infos = std::make_unique<InfosCRCEPH>(m_lutJobIndex, m_ecartType, m_strength);
    return m_infos->Validate();
}

bool Algorithm_CRCEPHFilter::SetInfos(const InfosBase& infos) {
    if (!Algorithm_CEPHV2Filter::SetInfos(infos)) return false;
    const auto* own = dynamic_cast<const InfosCRCEPH*>(&infos);
    if (own) m_ecartType = own->GetEcartType();
    return own != nullptr;
}

bool Algorithm_CRCEPHFilter::Init(const BDBuffer2D& input) {
    if (m_ecartType == 0) return Algorithm_CEPHV2Filter::Init(input);
    if (!m_blurred.HasSameFormat(input) && !m_blurred.Create(input)) return false;
    return GaussianBlur(input, m_blurred, static_cast<unsigned>(m_ecartType)) &&
           Algorithm_CEPHV2Filter::Init(m_blurred);
}

bool Algorithm_CRCEPHFilter::SetInput(const BDBuffer2D& input) {
    return Algorithm_CEPHV2Filter::SetInput(m_ecartType == 0 ? input : m_blurred);
}
