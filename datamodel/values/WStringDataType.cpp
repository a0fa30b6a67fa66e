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

void WStringDataType::SetValue(const std::string& text, TextEncoding encoding) {
    StringDataType::SetValue(text);
    m_encoding = encoding;
}

std::string WStringDataType::GetText(TextEncoding encoding) const {
    std::string text, converted;
    for (const EncodedString& run : GetRuns()) {
        // Accented letters in a file that declares no character set. They are shown as Western European, so
        // that no name disappears, but nothing is written on that guess.
        const bool isUndeclared = run.encoding == TextEncoding::Ascii || run.encoding == TextEncoding::IsoIr6;
        if (!ConvertText(run.bytes, run.encoding, encoding, converted) &&
            !(isUndeclared && ConvertText(run.bytes, TextEncoding::Cp1252, encoding, converted)))
            break;
        text += converted;
    }
    return text;
}

void WStringDataType::Decode(const MultiCharSetDataType& sets, const std::string& bytes) {
    StringDataType::SetValue(bytes);
    m_charSets = Share(sets);
    m_encoding.reset();
}

bool WStringDataType::TryEncode(const MultiCharSetDataType& sets, std::string& out) const {
    const bool isUntouched =
        !m_encoding && GetCharSets().IsEqual(sets.IsEmpty() ? GetDefaultCharSets() : sets);
    if (!isUntouched && !sets.IsEmpty()) return EncodeText(GetRuns(), sets, out);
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
           (m_encoding == other.m_encoding || IsValidAscii(GetValue()));
}

const MultiCharSetDataType& WStringDataType::GetCharSets() const {
    return m_charSets ? *m_charSets : GetDefaultCharSets();
}

void WStringDataType::OnClear() {
    m_charSets.reset();
    m_encoding.reset();
}

EncodedStringList WStringDataType::GetRuns() const {
    if (m_encoding) return {{GetValue(), *m_encoding}};
    return DecodeText(GetCharSets(), GetValue());
}

}  // namespace BrelmontDental::DataModule
