#pragma once

// Text attributes that may hold any script. A value read from a file keeps its bytes and the character sets
// of the file, and gives exactly those bytes back when it is written with the same sets. People and other
// stores see it as UTF-8 through GetText and SetText.

#include <memory>
#include <string>
#include <vector>

#include "datamodel/values/CharSets.h"
#include "datamodel/values/CodedText.h"
#include "datamodel/values/CoreDataType.h"
#include "datamodel/values/MultiDataType.h"

namespace BrelmontDental::DataModule {

class WStringDataType : public StringDataType {
  public:
    WStringDataType() = default;
    explicit WStringDataType(const std::string& utf8) { SetText(utf8); }

    // The stored bytes: those of the file after Decode, UTF-8 after SetText.
    std::string ToString() const override { return GetValue(); }
    std::string ToDisplayString() const override { return GetText(); }

    void SetText(const std::string& utf8);
    void SetValue(const std::string& utf8) { SetText(utf8); }
    // UTF-8, whatever the file holds.
    std::string GetText() const;

    // Takes the bytes of an element whose data set declares these sets.
    void Decode(const MultiCharSetDataType& sets, const std::string& bytes);
    // Gives the bytes for a data set that declares these sets. False when the sets cannot hold the text:
    // the data set needs others then (UTF-8 holds everything), for the output is not the whole text.
    bool TryEncode(const MultiCharSetDataType& sets, std::string& out) const;
    // The same for callers that made sure of the sets.
    std::string Encode(const MultiCharSetDataType& sets) const;

    // Compares the bytes and the sets: one text in two sets is not equal.
    bool IsEqual(const WStringDataType& other) const;
    void AssignIfSet(const WStringDataType& other) {
        if (!other.IsEmpty()) *this = other;
    }

    // The sets of the last Decode.
    const MultiCharSetDataType& GetCharSets() const;

  protected:
    void OnClear() override;

  private:
    // Shared by the values of a file, which come by the thousand; null is the default repertoire.
    std::shared_ptr<const MultiCharSetDataType> m_charSets;
    // The bytes are a text that was set, and so UTF-8.
    bool m_isSet = false;
};

// Several texts in one element, and the components of a person name.
template <typename Index>
class MultiCodedWStringDataType : public MultiCodedStringDataType<WStringDataType, Index> {
    using Base = MultiCodedStringDataType<WStringDataType, Index>;

  public:
    using Base::FromString;
    using Base::ToString;

    std::string ToDisplayString(const std::string& separator) const override { return ToText(separator); }
    // In the default repertoire.
    std::string ToString(const std::string& separator) const override;
    // From UTF-8.
    std::size_t FromString(const std::string& text, const std::string& separator) override;

    // Gives the number of pieces.
    std::size_t Decode(const MultiCharSetDataType& sets, const std::string& bytes,
                       char separator = valueSeparator);
    // As those of WStringDataType.
    bool TryEncode(const MultiCharSetDataType& sets, const std::string& separator, std::string& out) const;
    std::string Encode(const MultiCharSetDataType& sets, const std::string& separator = "\\") const;

    // The texts with one separator for each step from position to position.
    std::string ToText(const std::string& separator) const;

  private:
    template <typename TextOf>
    std::string JoinTexts(const std::string& separator, TextOf textOf) const;
};

template <typename Index>
std::string MultiCodedWStringDataType<Index>::ToString(const std::string& separator) const {
    std::string text;
    TryEncode(MultiCharSetDataType(), separator, text);
    return text;
}

template <typename Index>
std::size_t MultiCodedWStringDataType<Index>::FromString(const std::string& text,
                                                         const std::string& separator) {
    this->Clear();
    std::vector<std::string> pieces;
    Split(text, separator, pieces);
    for (std::size_t i = 0; i < pieces.size(); ++i)
        if (!pieces[i].empty()) this->Item(static_cast<Index>(i)).SetText(pieces[i]);
    return pieces.size();
}

template <typename Index>
std::size_t MultiCodedWStringDataType<Index>::Decode(const MultiCharSetDataType& sets,
                                                     const std::string& bytes, char separator) {
    this->Clear();
    const std::vector<std::string> pieces = SplitCodedText(sets, bytes, separator);
    for (std::size_t i = 0; i < pieces.size(); ++i)
        if (!pieces[i].empty()) this->Item(static_cast<Index>(i)).Decode(sets, pieces[i]);
    return pieces.size();
}

template <typename Index>
bool MultiCodedWStringDataType<Index>::TryEncode(const MultiCharSetDataType& sets,
                                                 const std::string& separator, std::string& out) const {
    bool isWhole = true;
    out = this->JoinTexts(separator, [&](const WStringDataType& item) {
        std::string text;
        isWhole = item.TryEncode(sets, text) && isWhole;
        return TrimRight(text);
    });
    return isWhole;
}

template <typename Index>
std::string MultiCodedWStringDataType<Index>::Encode(const MultiCharSetDataType& sets,
                                                     const std::string& separator) const {
    std::string text;
    TryEncode(sets, separator, text);
    return text;
}

template <typename Index>
std::string MultiCodedWStringDataType<Index>::ToText(const std::string& separator) const {
    return this->JoinTexts(separator, [](const WStringDataType& item) { return item.GetText(); });
}

template <typename Index>
template <typename TextOf>
std::string MultiCodedWStringDataType<Index>::JoinTexts(const std::string& separator, TextOf textOf) const {
    std::string text;
    std::size_t last = 0;
    for (const auto& [index, item] : *this) {
        for (const auto position = static_cast<std::size_t>(index); last < position; ++last)
            text += separator;
        if (!item.IsEmpty()) text += textOf(item);
    }
    return text;
}

}  // namespace BrelmontDental::DataModule
