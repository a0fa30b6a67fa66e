#include "processing/algorithms/InfosBase.h"

#include "datamodel/values/TextUtils.h"
#include "processing/algorithms/ParameterText.h"

using BrelmontDental::DataModule::Split;
using BrelmontDental::DataModule::ToLower;

void InfosBase::CopyFrom(const InfosBase& other) {
    m_valid = other.m_valid;
    m_type = other.GetType();
    m_common = other.m_common;
}

bool InfosBase::IsEqual(const InfosBase& other) const {
    return m_valid == other.m_valid && GetType() == other.GetType() && m_common == other.m_common;
}

bool InfosBase::SetByName(std::string_view name, const std::string& text, const BDBuffer2D* image) {
    const float real = ParseFloatValue(text);
    switch (ParameterNameToId(name)) {
        case ParameterId::PIXELSIZEX:
            m_common.pixelSizeX = real;
            break;
        case ParameterId::PIXELSIZEY:
            m_common.pixelSizeY = real;
            break;
        case ParameterId::IMAGERPIXELSIZEX:
            m_common.imagerPixelSizeX = real;
            break;
        case ParameterId::IMAGERPIXELSIZEY:
            m_common.imagerPixelSizeY = real;
            break;
        case ParameterId::MONOCHROMETYPE:
            m_common.monochromeType = ParseIntValue(text);
            break;
        case ParameterId::ROI_ITEM: {
            // "x#width": the band of that width over the full height of the image.
            const std::vector<std::string> parts = Split(text, '#');
            if (!image || parts.size() != 2) break;
            m_common.regions.emplace_back(ParseIntValue(parts[0]), 0, ParseIntValue(parts[1]), image->height);
            return true;
        }
        case ParameterId::CORNER_SIZE_ITEM:
            if (text.empty()) break;
            m_common.cornerSizes.push_back(ParseIntValue(text));
            return true;
        default:
            break;
    }
    return SetFamilyParameter(name, text);
}

bool InfosBase::GetByName(std::string_view name, std::string& text) const {
    switch (ParameterNameToId(name)) {
        case ParameterId::None:
            text.clear();
            return false;
        case ParameterId::PIXELSIZEX:
            text = FloatToString(m_common.pixelSizeX);
            break;
        case ParameterId::PIXELSIZEY:
            text = FloatToString(m_common.pixelSizeY);
            break;
        case ParameterId::MONOCHROMETYPE:
            text = FormatIntValue(m_common.monochromeType);
            break;
        default:
            break;
    }
    return GetFamilyParameter(name, text);
}

bool InfosBase::SetFamilyParameter(std::string_view name, const std::string& text) {
    return SetFamilyValue(ParameterNameToId(name), text);
}

bool InfosBase::SetFamilyParameterEx(std::string_view name, const std::string& text) {
    return SetFamilyParameter(name, text) || SetDerivedValue(ParameterNameToId(name), text);
}

bool InfosBase::GetFamilyParameter(std::string_view name, std::string& text) const {
    const int id = ParameterNameToId(name);
    if (id == ParameterId::None) text.clear();
    return GetFamilyValue(id, text);
}

bool InfosBase::GetFamilyParameterEx(std::string_view name, std::string& text) const {
    return GetFamilyParameter(name, text) || GetDerivedValue(ParameterNameToId(name), text);
}

bool InfosBase::SetDerivedValue(int, const std::string&) { return false; }
bool InfosBase::GetDerivedValue(int, std::string&) const { return false; }

bool InfosBase::GetParameterId(int index, int& id) const {
    const bool exists = index >= 0 && index < GetParameterCount();
    id = exists ? GetParameters()[static_cast<std::size_t>(index)] : ParameterId::None;
    return exists;
}

std::string InfosBase::GetParameterText(int index) const {
    int id = 0;
    return GetParameterId(index, id) ? ToLower(ParameterIdToName(id, "???")) : "???";
}

std::string InfosBase::Describe(int index) const {
    int id = 0;
    std::string text;
    return GetParameterId(index, id) && GetByName(ParameterIdToName(id, {}), text) ? text : "???";
}

bool InfosBase::ClearList() {
    m_common.regions.clear();
    m_common.cornerSizes.clear();
    return true;
}

bool InfosBase::SetType(int type) {
    if (!CanShiftLutJob()) return false;
    m_type = type;
    return true;
}

bool InfosBase::ShiftLutJob(int, int, int&) const { return false; }
bool InfosBase::GetLutJobShiftRange(int, int&, int&) const { return false; }
