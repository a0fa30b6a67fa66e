#pragma once

// One algorithm that a step offers: whether it runs, and the parameter set that it runs with.

#include <memory>
#include <string>
#include <vector>

#include "processing/algorithms/InfosBase.h"

class AlgoInfo {
  public:
    // With the parameter set that the algorithm has by default for this device family.
    AlgoInfo(int deviceFamily, int algorithmId, bool enabled);
    // A copy has a parameter set of its own.
    AlgoInfo(const AlgoInfo& other);
    AlgoInfo& operator=(const AlgoInfo& other) { return *this = AlgoInfo(other); }
    AlgoInfo(AlgoInfo&&) noexcept = default;
    AlgoInfo& operator=(AlgoInfo&&) noexcept = default;

    bool operator==(const AlgoInfo& other) const;

    int GetDeviceFamily() const { return m_deviceFamily; }
    int GetAlgorithmId() const { return m_algorithmId; }
    bool IsEnabled() const { return m_enabled; }
    void SetEnabled(bool enabled) { m_enabled = enabled; }

    // Null for an algorithm without parameters.
    const InfosBase* GetInfos() const { return m_infos.get(); }
    InfosBase* GetInfos() { return m_infos.get(); }
    // Takes the values of the set; nothing happens when there is none on either side.
    void SetInfos(const InfosBase* infos);

    // The parameters for people; see InfosBase.
    int GetParameterCount() const { return m_infos ? m_infos->GetParameterCount() : 0; }
    std::string GetParameterText(int index) const;
    std::string DescribeParameter(int index) const { return m_infos ? m_infos->Describe(index) : "???"; }
    std::string GetSummary() const { return m_infos ? m_infos->GetSummary() : "none"; }

  private:
    int m_deviceFamily;
    int m_algorithmId;
    bool m_enabled;
    std::unique_ptr<InfosBase> m_infos;
};

using AlgoInfoList = std::vector<AlgoInfo>;
