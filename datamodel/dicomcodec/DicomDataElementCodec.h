#pragma once

// Typed values out of the bytes of one element, and back. Bytes are those of DicomDataSetElement: binary
// numbers in little-endian order, texts with their padding.
//
// An element without a value, or with one that cannot be understood, leaves the value empty; whether the
// element is there at all is not the codec's business. Numbers are read from and written to every
// representation that can hold them.
//
// A type that has a ToString and a FromString needs nothing here. For another one, add a branch to Decode and
// to Encode.

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>

#include "datamodel/codes/CodedValue.h"
#include "datamodel/dictionary/DicomAttribute.h"
#include "datamodel/values/CharSets.h"
#include "datamodel/values/DateTime.h"
#include "datamodel/values/MultiDataType.h"
#include "datamodel/values/PageBoxes.h"
#include "datamodel/values/PersonName.h"
#include "datamodel/values/PointerData.h"
#include "datamodel/values/Uid.h"
#include "datamodel/values/ValuePositions.h"
#include "datamodel/values/WStringDataType.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// Bases that a value type may have, deduced from a null pointer to the type.
template <typename E>
std::true_type TestCodedNumber(const CodedNumberDataType<E>*);
std::false_type TestCodedNumber(const void*);
template <typename Item, typename Index>
Item TestMultiString(const MultiCodedStringDataType<Item, Index>*);
void TestMultiString(const void*);
template <typename Index>
std::true_type TestMultiWString(const MultiCodedWStringDataType<Index>*);
std::false_type TestMultiWString(const void*);

template <typename T>
inline constexpr bool IsCodedNumber = decltype(TestCodedNumber(static_cast<const T*>(nullptr)))::value;
template <typename T>
inline constexpr bool IsMultiWString = decltype(TestMultiWString(static_cast<const T*>(nullptr)))::value;
// The items of a list that is written as one text with separators; void for everything else.
template <typename T>
using MultiStringItem = decltype(TestMultiString(static_cast<const T*>(nullptr)));

template <typename T>
inline constexpr bool IsNumber =
    std::is_same_v<T, NumberDataType<int>> || std::is_same_v<T, NumberDataType<unsigned int>> ||
    std::is_same_v<T, NumberDataType<double>> || std::is_same_v<T, NumberDataType<unsigned char>>;

using PersonNames = CoreMultiDataType<PersonNameDataType, unsigned int>;
using ByteList = CoreMultiDataType<NumberDataType<unsigned char>, unsigned int>;
using ImageZones = CoreMultiDataType<ImageZoneDataType, unsigned int>;

// True for the types that one element holds; all others are sequences.
template <typename T>
inline constexpr bool IsElementValue =
    std::is_base_of_v<WStringDataType, T> || std::is_same_v<T, PersonNameDataType> ||
    std::is_same_v<T, DateTimeDataType> || std::is_same_v<T, PointerDataType> ||
    std::is_same_v<T, PersonNames> || std::is_same_v<T, ByteList> || std::is_same_v<T, ImageZones> ||
    IsNumber<T> || IsCodedNumber<T> || IsMultiWString<T> || !std::is_void_v<MultiStringItem<T>> ||
    std::is_base_of_v<StringDataType, T> || requires(T & value, const std::string& text) {
    value.FromString(text);
    value.ToString();
};

class DicomDataElementCodec {
  public:
    using VR = ValueRepresentation;

    // The representation is that of the element's bytes. The character sets are those of the data set and
    // must live as long as the codec.
    DicomDataElementCodec(VR vr, const MultiCharSetDataType& charSets) : m_vr(vr), m_charSets(charSets) {}

    template <typename T>
    void Decode(const std::string& bytes, T& value) const;
    // Gives the bytes with their padding. False when the character sets cannot hold the text, and the bytes
    // are not to be used then.
    template <typename T>
    bool Encode(const T& value, std::string& bytes) const;

    // The text of a value as dumps show it: texts without their padding and in the data set's character sets,
    // numbers in decimal, tags in hexadecimal, several values with backslashes between them.
    std::string GetText(const std::string& bytes) const;
    // The first number of a value; false when there is none.
    bool GetNumber(const std::string& bytes, double& number) const;

    VR GetVr() const { return m_vr; }

  private:
    // A text without padding, up to a zero byte. Blanks at the start of a long text belong to it.
    std::string GetTrimmedText(const std::string& bytes) const;
    // The same, but each of several terms loses its own padding too.
    std::string GetTrimmedValues(const std::string& bytes) const;
    bool IsLongText() const { return m_vr == VR::LT || m_vr == VR::ST || m_vr == VR::UT; }
    std::string Pad(std::string text) const;
    bool IsBinaryNumber() const;
    std::size_t GetUnit() const;
    std::size_t CountNumbers(const std::string& bytes) const { return bytes.size() / GetUnit(); }
    double GetBinaryNumber(const std::string& bytes, std::size_t index) const;
    void AppendBinaryNumber(std::string& bytes, double number) const;
    // For a representation that holds text, from a number of any type.
    template <typename N>
    std::string FormatNumber(N number) const;

    template <typename N>
    static N ToNumber(double number);

    VR m_vr;
    const MultiCharSetDataType& m_charSets;
};

// A number that the type cannot hold becomes the nearest one.
template <typename N>
N DicomDataElementCodec::ToNumber(double number) {
    if constexpr (std::is_floating_point_v<N>) {
        return number;
    } else {
        if (!(number > static_cast<double>(std::numeric_limits<N>::min())))
            return std::numeric_limits<N>::min();
        if (number >= static_cast<double>(std::numeric_limits<N>::max()))
            return std::numeric_limits<N>::max();
        return static_cast<N>(number);
    }
}

template <typename N>
std::string DicomDataElementCodec::FormatNumber(N number) const {
    if constexpr (std::is_floating_point_v<N>) {
        if (m_vr == VR::IS) return IntToString(ToNumber<int>(number));
        return DoubleToString(number);
    } else {
        return IntToString(number);
    }
}

template <typename T>
void DicomDataElementCodec::Decode(const std::string& bytes, T& value) const {
    if constexpr (IsNumber<T>) {
        double number = 0;
        if (GetNumber(bytes, number)) value.SetValue(ToNumber<typename T::ValueType>(number));
    } else if constexpr (IsCodedNumber<T>) {
        double number = 0;
        if (GetNumber(bytes, number)) value.FromString(ToNumber<int>(number));
    } else if constexpr (std::is_same_v<T, PointerDataType>) {
        value.SetBytes(bytes);
        value.SetWordData(m_vr == VR::OW);
    } else if constexpr (std::is_same_v<T, ByteList>) {
        for (std::size_t i = 0; i < bytes.size(); ++i)
            value.Item(static_cast<unsigned int>(i)).SetValue(static_cast<unsigned char>(bytes[i]));
    } else if constexpr (std::is_same_v<T, ImageZones>) {
        const DicomDataElementCodec words(VR::SS, m_charSets);
        for (std::size_t i = 0; i + 1 < words.CountNumbers(bytes); i += 2) {
            ImageZoneDataType& zone = value.Item(static_cast<unsigned int>(i / 2));
            zone.Position.SetValue(static_cast<int>(words.GetBinaryNumber(bytes, i)));
            zone.Width.SetValue(static_cast<int>(words.GetBinaryNumber(bytes, i + 1)));
        }
    } else if constexpr (IsNumber<MultiStringItem<T>>) {
        if (!IsBinaryNumber()) {
            value.FromString(GetTrimmedText(bytes));
            return;
        }
        using Number = typename MultiStringItem<T>::ValueType;
        for (std::size_t i = 0; i < CountNumbers(bytes); ++i)
            value.Item(static_cast<typename T::IndexType>(i))
                .SetValue(ToNumber<Number>(GetBinaryNumber(bytes, i)));
    } else {
        const std::string text = GetTrimmedValues(bytes);
        if constexpr (std::is_same_v<T, MultiCharSetDataType>) {
            value.FromString(text);
        } else {
            if (text.empty()) return;
            if constexpr (std::is_same_v<T, DateTimeDataType>) {
                value.Parse(text, m_vr == VR::DA   ? DateTimeKind::Date
                                  : m_vr == VR::TM ? DateTimeKind::Time
                                                   : DateTimeKind::DateTime);
            } else if constexpr (std::is_base_of_v<WStringDataType, T> ||
                                 std::is_same_v<T, PersonNameDataType> || IsMultiWString<T>) {
                value.Decode(m_charSets, text);
            } else if constexpr (std::is_same_v<T, PersonNames>) {
                const auto names = SplitCodedText(m_charSets, text, valueSeparator);
                for (std::size_t i = 0; i < names.size(); ++i)
                    if (!names[i].empty())
                        value.Item(static_cast<unsigned int>(i)).Decode(m_charSets, names[i]);
            } else if constexpr (std::is_base_of_v<StringDataType, T>) {
                value.SetValue(text);
            } else if constexpr (std::is_same_v<T, BooleanDataType>) {
                value = BooleanDataType(text);
            } else {
                value.FromString(text);
                // These say nothing unless all of their values are there.
                if constexpr (requires { typename T::IndexType; }) {
                    using Index = typename T::IndexType;
                    if constexpr (std::is_same_v<Index, ImageTypeCharacteristics::Enum>)
                        if (value.GetLength() < 2) value.Clear();
                    if constexpr (std::is_same_v<Index, DirectionAxes::Enum>)
                        if (value.GetLength() != 2) value.Clear();
                }
            }
        }
    }
}

template <typename T>
bool DicomDataElementCodec::Encode(const T& value, std::string& bytes) const {
    bytes.clear();
    if constexpr (IsNumber<T> || IsCodedNumber<T>) {
        const auto number = [&value] {
            if constexpr (IsCodedNumber<T>)
                return value.GetNumber();
            else
                return value.GetValue();
        }();
        if (IsBinaryNumber())
            AppendBinaryNumber(bytes, number);
        else
            bytes = Pad(FormatNumber(number));
    } else if constexpr (std::is_same_v<T, PointerDataType>) {
        bytes = Pad(value.ToByteString());
    } else if constexpr (std::is_same_v<T, ByteList>) {
        for (const auto& [index, item] : value)
            if (!item.IsEmpty()) bytes += static_cast<char>(item.GetValue());
        bytes = Pad(std::move(bytes));
    } else if constexpr (std::is_same_v<T, ImageZones>) {
        const DicomDataElementCodec words(VR::SS, m_charSets);
        for (const auto& [index, zone] : value) {
            words.AppendBinaryNumber(bytes, zone.Position.GetValue());
            words.AppendBinaryNumber(bytes, zone.Width.GetValue());
        }
    } else if constexpr (IsNumber<MultiStringItem<T>>) {
        if (IsBinaryNumber()) {
            for (const auto& [index, item] : value)
                if (!item.IsEmpty()) AppendBinaryNumber(bytes, item.GetValue());
        } else {
            bytes = Pad(value.ToString(std::string(1, valueSeparator)));
        }
    } else if constexpr (std::is_same_v<T, DateTimeDataType>) {
        bytes = Pad(value.Format(m_vr == VR::DA   ? DateTimeKind::Date
                                 : m_vr == VR::TM ? DateTimeKind::Time
                                                  : DateTimeKind::DateTime));
    } else if constexpr (IsMultiWString<T>) {
        if (!value.TryEncode(m_charSets, std::string(1, valueSeparator), bytes)) return false;
        bytes = Pad(std::move(bytes));
    } else if constexpr (std::is_base_of_v<WStringDataType, T>) {
        // Nothing separates values in a long text, so that every byte may stand in it.
        if (!value.TryEncode(m_charSets, bytes) &&
            !(IsLongText() && EncodeText(value.GetText(), m_charSets, bytes)))
            return false;
        bytes = Pad(std::move(bytes));
    } else if constexpr (std::is_same_v<T, PersonNameDataType>) {
        if (!value.TryEncode(m_charSets, bytes)) return false;
        bytes = Pad(std::move(bytes));
    } else if constexpr (std::is_same_v<T, PersonNames>) {
        std::size_t position = 0;
        for (const auto& [index, name] : value) {
            if (name.IsEmpty()) continue;
            std::string part;
            if (!name.TryEncode(m_charSets, part)) return false;
            bytes.append(index - position, valueSeparator);
            bytes += part;
            position = index;
        }
        bytes = Pad(std::move(bytes));
    } else if constexpr (!std::is_void_v<MultiStringItem<T>>) {
        bytes = Pad(value.ToString(std::string(1, valueSeparator)));
    } else if constexpr (requires { T::Scope::FromCode(value.GetRawText()); }) {
        // A term that was read goes back as it came, known or not.
        const std::string& raw = value.GetRawText();
        const bool unchanged = !raw.empty() && T::Scope::FromCode(raw) == value.GetValue();
        bytes = Pad(unchanged ? raw : value.ToString());
    } else {
        bytes = Pad(value.ToString());
    }
    return true;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
