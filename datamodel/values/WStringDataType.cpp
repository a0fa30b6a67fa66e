#include "datamodel/values/WStringDataType.h"

namespace BrelmontDental::DataModule {

namespace {

const MultiCharSetDataType& GetDefaultCharSets() {
    static const MultiCharSetDataType sets;
    return sets;
}

// One object for all the values that a thread reads from a file.
std::shared_ptr<const MultiCharSetDataType> Share(const MultiCharSetDataType& sets) {
    thread_local std::shared_ptr<const MultiCharSetDataType> last;
    if (!last || !last->IsEqual(sets)) last = std::make_shared<const MultiCharSetDataType>(sets);
    return last;
}

}  // namespace

void WStringDataType::SetText(const std::string& utf8) {
    StringDataType::SetValue(DecodeUndeclaredText(utf8));
    m_isSet = true;
}

std::string WStringDataType::GetText() const {
    return m_isSet ? GetValue() : DecodeText(GetCharSets(), GetValue());
}

void WStringDataType::Decode(const MultiCharSetDataType& sets, const std::string& bytes) {
    StringDataType::SetValue(bytes);
    m_charSets = Share(sets);
    m_isSet = false;
}

bool WStringDataType::TryEncode(const MultiCharSetDataType& sets, std::string& out) const {
    const bool isUntouched = !m_isSet && GetCharSets().IsEqual(sets.IsEmpty() ? GetDefaultCharSets() : sets);
    if (!isUntouched && !sets.IsEmpty()) {
        const std::string text = GetText();
        // The yen sign of one Japanese set is the byte that separates values.
        return EncodeText(text, sets, out) &&
               SplitCodedText(sets, out, valueSeparator).size() == Split(text, valueSeparator).size();
    }
    out = GetValue();
    return isUntouched || IsValidAscii(out);
}

std::string WStringDataType::Encode(const MultiCharSetDataType& sets) const {
    std::string bytes;
    TryEncode(sets, bytes);
    return bytes;
}

bool WStringDataType::IsEqual(const WStringDataType& other) const {
    return StringDataType::IsEqual(other) && GetCharSets().IsEqual(other.GetCharSets()) &&
           (m_isSet == other.m_isSet || IsValidAscii(GetValue()));
}

const MultiCharSetDataType& WStringDataType::GetCharSets() const {
    return m_charSets ? *m_charSets : GetDefaultCharSets();
}

void WStringDataType::OnClear() {
    m_charSets.reset();
    m_isSet = false;
}

}  // namespace BrelmontDental::DataModule
