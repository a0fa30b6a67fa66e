#include "datamodel/values/PersonName.h"

#include <algorithm>
#include <utility>

#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule {

namespace {

using Representation = PersonNameDataType::PersonNameRepresentation;

constexpr char componentDelimiter = '^', groupDelimiter = '=';
constexpr std::size_t mostGroups = 3;

std::vector<std::string> SplitGroups(const MultiCharSetDataType& sets, const std::string& bytes) {
    return SplitCodedText(sets, TrimRightChar(bytes, ' '), groupDelimiter);
}

bool HasSameTexts(const Representation& first, const Representation& second) {
    const std::size_t length = std::max(first.GetLength(), second.GetLength());
    for (std::size_t i = 0; i < length; ++i) {
        const WStringDataType& mine = first.GetAt(static_cast<PersonNameComponent::Enum>(i));
        const WStringDataType& other = second.GetAt(static_cast<PersonNameComponent::Enum>(i));
        if (!mine.IsEqual(other) && !(mine.IsEmpty() && other.IsEmpty())) return false;
    }
    return true;
}

bool EncodeGroup(const Representation& group, const MultiCharSetDataType& sets, std::string& out) {
    bool isWhole = true;
    std::vector<std::string> components(group.GetLength());
    for (const auto& [position, component] : group) {
        std::string bytes;
        isWhole = component.TryEncode(sets, bytes) && isWhole;
        components[position] = TrimRight(bytes);
    }
    // Delimiters cannot be cut off the joined bytes: the second half of a character may look like one.
    while (!components.empty() && components.back().empty()) components.pop_back();
    out.clear();
    for (std::size_t i = 0; i < components.size(); ++i) {
        if (i > 0) out += componentDelimiter;
        out += components[i];
    }
    return isWhole;
}

// The first set alone, without escape sequences.
MultiCharSetDataType GetFirstSet(const MultiCharSetDataType& sets) {
    MultiCharSetDataType first;
    first.Item(0) = sets.GetAt(0);
    const auto base = CharSet::ToBaseForm(sets.GetAt(0).GetValue());
    if (base != CharSet::Unknown) first.Item(0).SetValue(base);
    return first;
}

}  // namespace

bool PersonNameDataType::IsEmpty() const {
    return m_alphabetic.IsEmpty() && m_ideographic.IsEmpty() && m_phonetic.IsEmpty();
}

void PersonNameDataType::Clear() {
    m_source.Clear();
    m_alphabetic.Clear();
    m_ideographic.Clear();
    m_phonetic.Clear();
}

const Representation& PersonNameDataType::GetRepresentation(int group) const {
    return group == 1 ? m_ideographic : group == 2 ? m_phonetic : m_alphabetic;
}

Representation& PersonNameDataType::GetRepresentation(int group) {
    return const_cast<Representation&>(std::as_const(*this).GetRepresentation(group));
}

void PersonNameDataType::Decode(const MultiCharSetDataType& sets, const std::string& bytes) {
    Clear();
    m_source.Decode(sets, bytes);
    DecodeGroups(sets, bytes);
}

void PersonNameDataType::DecodeGroups(const MultiCharSetDataType& sets, const std::string& bytes) {
    const std::vector<std::string> groups = SplitGroups(sets, bytes);
    m_alphabetic.Decode(sets, groups[0], componentDelimiter);
    if (groups.size() > mostGroups) return;
    if (groups.size() > 1) m_ideographic.Decode(sets, groups[1], componentDelimiter);
    if (groups.size() > 2) m_phonetic.Decode(sets, groups[2], componentDelimiter);
}

bool PersonNameDataType::IsAsDecoded() const {
    if (m_source.IsEmpty()) return false;
    PersonNameDataType original;
    original.DecodeGroups(m_source.GetCharSets(), m_source.GetValue());
    return HasSameTexts(m_alphabetic, original.m_alphabetic) &&
           HasSameTexts(m_ideographic, original.m_ideographic) &&
           HasSameTexts(m_phonetic, original.m_phonetic);
}

bool PersonNameDataType::TryEncode(const MultiCharSetDataType& sets, std::string& out) const {
    if (sets.IsEmpty()) return TryEncode(MultiCharSetDataType(), out);
    const bool isUntouched = IsAsDecoded();
    if (isUntouched && sets.IsEqual(m_source.GetCharSets())) {
        out = m_source.GetValue();
        return true;
    }
    // Readers that know no escape sequences can read the alphabetic spelling if it has none.
    std::string alphabetic, ideographic, phonetic;
    bool isWhole = EncodeGroup(m_alphabetic, GetFirstSet(sets), alphabetic) ||
                   EncodeGroup(m_alphabetic, sets, alphabetic);
    isWhole = EncodeGroup(m_ideographic, sets, ideographic) && isWhole;
    isWhole = EncodeGroup(m_phonetic, sets, phonetic) && isWhole;

    if (ideographic == alphabetic) ideographic.clear();
    if (phonetic == alphabetic || phonetic == ideographic) phonetic.clear();
    out =
        TrimRightChar(alphabetic + groupDelimiter + ideographic + groupDelimiter + phonetic, groupDelimiter);
    // Spellings that were never shown must not vanish when the file changes its sets.
    const bool hidesGroups =
        isUntouched && SplitGroups(m_source.GetCharSets(), m_source.GetValue()).size() > mostGroups;
    return isWhole && !hidesGroups;
}

std::string PersonNameDataType::Encode(const MultiCharSetDataType& sets) const {
    std::string bytes;
    TryEncode(sets, bytes);
    return bytes;
}

std::string PersonNameDataType::Join(const std::string& componentSeparator,
                                     const std::string& groupSeparator) const {
    const auto text = [&](const Representation& group) { return group.ToText(componentSeparator); };
    return TrimRight(
        text(m_alphabetic) + groupSeparator + text(m_ideographic) + groupSeparator + text(m_phonetic),
        groupSeparator);
}

}  // namespace BrelmontDental::DataModule
