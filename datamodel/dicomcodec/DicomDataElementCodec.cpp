#include "datamodel/dicomcodec/DicomDataElementCodec.h"

#include <cstring>
#include <utility>

#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using VR = ValueRepresentation;

std::uint64_t ReadUnit(const char* bytes, std::size_t size) {
    std::uint64_t number = 0;
    for (std::size_t i = 0; i < size; ++i)
        number |= std::uint64_t{static_cast<unsigned char>(bytes[i])} << 8 * i;
    return number;
}

void AppendUnit(std::string& bytes, std::uint64_t number, std::size_t size) {
    for (std::size_t i = 0; i < size; ++i) bytes += static_cast<char>(number >> 8 * i);
}

template <typename To, typename From>
To CopyBits(From from) {
    static_assert(sizeof(To) == sizeof(From));
    To to;
    std::memcpy(&to, &from, sizeof to);
    return to;
}

}  // namespace

bool DicomDataElementCodec::IsBinaryNumber() const {
    return m_vr == VR::AT || m_vr == VR::OW ||
           (ValueRepresentationTable::IsNumeric(m_vr) && !ValueRepresentationTable::IsText(m_vr));
}

std::size_t DicomDataElementCodec::GetUnit() const {
    return m_vr == VR::AT ? 4 : static_cast<std::size_t>(ValueRepresentationTable::GetValueSize(m_vr));
}

double DicomDataElementCodec::GetBinaryNumber(const std::string& bytes, std::size_t index) const {
    const std::size_t size = GetUnit();
    const std::uint64_t unit = ReadUnit(bytes.data() + index * size, size);
    switch (m_vr) {
        case VR::FD:
            return CopyBits<double>(unit);
        case VR::FL:
            return CopyBits<float>(static_cast<std::uint32_t>(unit));
        case VR::SL:
            return static_cast<std::int32_t>(unit);
        case VR::SS:
            return static_cast<std::int16_t>(unit);
        // Two words, the group first.
        case VR::AT:
            return static_cast<double>((unit & 0xFFFF) << 16 | unit >> 16);
        default:
            return static_cast<double>(unit);
    }
}

void DicomDataElementCodec::AppendBinaryNumber(std::string& bytes, double number) const {
    switch (m_vr) {
        case VR::FD:
            return AppendUnit(bytes, CopyBits<std::uint64_t>(number), 8);
        case VR::FL:
            return AppendUnit(bytes, CopyBits<std::uint32_t>(static_cast<float>(number)), 4);
        case VR::SL:
            return AppendUnit(bytes, static_cast<std::uint32_t>(ToNumber<std::int32_t>(number)), 4);
        case VR::SS:
            return AppendUnit(bytes, static_cast<std::uint16_t>(ToNumber<std::int16_t>(number)), 2);
        case VR::UL:
            return AppendUnit(bytes, ToNumber<std::uint32_t>(number), 4);
        case VR::AT: {
            const auto tag = ToNumber<std::uint32_t>(number);
            return AppendUnit(bytes, tag >> 16 | tag << 16, 4);
        }
        default:
            return AppendUnit(bytes, ToNumber<std::uint16_t>(number), 2);
    }
}

std::string DicomDataElementCodec::GetTrimmedText(const std::string& bytes) const {
    std::string_view text = bytes;
    // Some writers fill up with zeros where blanks belong, and the other way round.
    if (m_vr != VR::UN && m_vr != VR::OB) text = text.substr(0, text.find('\0'));
    if (!ValueRepresentationTable::IsPadded(m_vr)) return std::string(text);
    const std::string_view padding("\0 ", 2);
    return IsLongText() ? TrimRight(text, padding) : Trim(text, padding);
}

std::string DicomDataElementCodec::GetTrimmedValues(const std::string& bytes) const {
    std::string text = GetTrimmedText(bytes);
    if (m_vr != VR::CS || text.find(' ') == std::string::npos) return text;
    std::string terms;
    for (const std::string& term : Split(text, valueSeparator)) terms += Trim(term, " ") + valueSeparator;
    terms.pop_back();
    return terms;
}

std::string DicomDataElementCodec::Pad(std::string text) const {
    if (text.size() % 2 == 1) text += ValueRepresentationTable::IsText(m_vr) && m_vr != VR::UI ? ' ' : '\0';
    return text;
}

bool DicomDataElementCodec::GetNumber(const std::string& bytes, double& number) const {
    if (IsBinaryNumber()) {
        if (CountNumbers(bytes) == 0) return false;
        number = GetBinaryNumber(bytes, 0);
        return true;
    }
    return ValueRepresentationTable::IsText(m_vr) && StringToDouble(GetTrimmedText(bytes), number);
}

std::string DicomDataElementCodec::GetText(const std::string& bytes) const {
    if (ValueRepresentationTable::IsText(m_vr)) return GetTrimmedText(bytes);
    if (m_vr == VR::UN) return bytes;
    if (m_vr == VR::OW || !IsBinaryNumber()) return {};
    std::string text;
    for (std::size_t i = 0; i < CountNumbers(bytes); ++i) {
        if (i != 0) text += valueSeparator;
        const double number = GetBinaryNumber(bytes, i);
        if (m_vr == VR::FL || m_vr == VR::FD)
            text += DoubleToString(number);
        else if (m_vr == VR::AT)
            text += IntToStringWidth(static_cast<std::int32_t>(static_cast<std::uint32_t>(number)), 8, true);
        else
            text += IntToString(static_cast<std::int64_t>(number));
    }
    return text;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
