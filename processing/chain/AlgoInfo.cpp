#include "processing/chain/AlgoInfo.h"

#include "processing/algorithms/AlgorithmInfosFactory.h"

AlgoInfo::AlgoInfo(int deviceFamily, int algorithmId, bool enabled)
    : m_deviceFamily(deviceFamily),
      m_algorithmId(algorithmId),
      m_enabled(enabled),
      m_infos(AlgorithmInfosFactory::CreateInfos(algorithmId, deviceFamily)) {}

AlgoInfo::AlgoInfo(const AlgoInfo& other)
    : AlgoInfo(other.m_deviceFamily, other.m_algorithmId, other.m_enabled) {
    SetInfos(other.GetInfos());
}

bool AlgoInfo::operator==(const AlgoInfo& other) const {
    return m_deviceFamily == other.m_deviceFamily && m_algorithmId == other.m_algorithmId &&
           m_enabled == other.m_enabled &&
           (m_infos && other.m_infos ? *m_infos == *other.m_infos : m_infos == other.m_infos);
}

void AlgoInfo::SetInfos(const InfosBase* infos) {
    if (m_infos && infos && infos != m_infos.get()) m_infos->CopyFrom(*infos);
}

std::string AlgoInfo::GetParameterText(int index) const {
    return m_infos ? m_infos->GetParameterText(index) : "???";
}
