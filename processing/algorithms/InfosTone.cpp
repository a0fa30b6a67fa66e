#include "processing/algorithms/InfosTone.h"

#include <algorithm>
#include <limits>

#include "processing/algorithms/ParameterTable.h"

InfosAdjustment::InfosAdjustment(const Trio& trio, ParameterId::Enum parameter, int adjustment)
    : m_trio(trio), m_parameter(parameter) {
    SetAdjustment(adjustment);
}

const InfosAdjustment* InfosAdjustment::FindSameTrio(const InfosBase& other) const {
    const auto* adjustment = dynamic_cast<const InfosAdjustment*>(&other);
    return adjustment && adjustment->m_trio.first == m_trio.first ? adjustment : nullptr;
}

bool InfosAdjustment::IsSameKind(const InfosBase& other) const { return FindSameTrio(other) != nullptr; }

void InfosAdjustment::CopyFrom(const InfosBase& other) {
    InfosBase::CopyFrom(other);
    if (const InfosAdjustment* same = FindSameTrio(other)) {
        m_adjustment = same->m_adjustment;
        m_filter = same->m_filter;
    } else {
        SetValid(false);
    }
}

bool InfosAdjustment::IsEqual(const InfosBase& other) const {
    const InfosAdjustment* same = FindSameTrio(other);
    return same && InfosBase::IsEqual(other) && m_adjustment == same->m_adjustment &&
           m_filter == same->m_filter;
}

bool InfosAdjustment::ClearList() {
    InfosBase::ClearList();
    m_adjustment = 0;
    if (m_filter) m_filter->ResetPart(m_parameter);
    return true;
}

std::string InfosAdjustment::GetSummary() const { return FormatPair(m_parameter, m_adjustment); }

void InfosAdjustment::SetAdjustment(int adjustment) {
    m_adjustment = std::clamp(adjustment, m_trio.minimum, m_trio.maximum);
}

bool InfosAdjustment::SetFamilyValue(int id, const std::string& text) {
    if (!IsOfTrio(id)) return false;
    SetAdjustment(ParseIntValue(text));
    return true;
}

bool InfosAdjustment::GetFamilyValue(int id, std::string& text) const {
    if (!IsOfTrio(id)) return false;
    text = FormatIntValue(m_adjustment);
    return true;
}

InfosBCGEx::InfosBCGEx(ParameterId::Enum parameter, int value)
    : InfosAdjustment({ParameterId::BRIGHTNESSVALUE, -128, 127}, parameter, value) {}

InfosHLS::InfosHLS(ParameterId::Enum parameter, int value)
    : InfosAdjustment(
          {ParameterId::HLS_HUEVALUE, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()},
          parameter, value) {}
