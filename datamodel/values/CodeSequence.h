#pragma once

// Coded entries: a code, the scheme that it belongs to, and what it means. An entry may be tied to a list of
// codes of ours, and then also takes and gives an enumerator:
//
//     AnatomicElementDataType<ToothNumber> tooth(ToothNumber::T_18);
//     tooth.ToDisplayString();  // 'T-54210' (Maxillary right third molar tooth [SRT])

#include <string>

#include "datamodel/codes/AnatomicRegion.h"
#include "datamodel/codes/ToothNumber.h"
#include "datamodel/values/MultiDataType.h"
#include "datamodel/values/WStringDataType.h"

namespace BrelmontDental::DataModule {

class CodeSequenceDataType {
  public:
    WStringDataType CodeValue;
    WStringDataType CodingSchemeDesignator;
    WStringDataType CodingSchemeVersion;
    WStringDataType CodeMeaning;

    CodeSequenceDataType() = default;
    CodeSequenceDataType(const CodeSequenceDataType&) = default;
    CodeSequenceDataType(CodeSequenceDataType&&) = default;
    CodeSequenceDataType& operator=(const CodeSequenceDataType&) = default;
    CodeSequenceDataType& operator=(CodeSequenceDataType&&) = default;
    virtual ~CodeSequenceDataType() = default;

    // The entry is as empty and as modified as its code.
    bool IsEmpty() const { return CodeValue.IsEmpty(); }
    bool IsModified() const { return CodeValue.IsModified(); }
    void SetModified(bool modified);

    // Entries tied to a list keep their code unless all is true.
    virtual void Clear(bool all);
    void ClearAll() { Clear(true); }

    // The code as it is stored.
    std::string ToString() const { return CodeValue.ToString(); }
    // These are for people, in UTF-8.
    std::string ToDescription() const;
    std::string ToDisplayString() const;

  protected:
    void SetCode(const std::string& value, const std::string& scheme, const std::string& meaning);
};

// Entries that are only ever read and written, so without a list.
struct AnatomicModifier {};
struct PurposeOfReference {};

template <typename E>
concept CodeTable = requires(int value) {
    E::ToCode(value);
    E::ToCodingScheme(value);
    E::ToMeaning(value);
};

template <typename E>
class CodeSequenceEnumeratedDataType : public CodeSequenceDataType {
  public:
    CodeSequenceEnumeratedDataType() = default;
    explicit CodeSequenceEnumeratedDataType(int value) requires CodeTable<E> {
        CodeSequenceEnumeratedDataType::SetValue(value);
    }

    void Clear(bool all) override {
        if (all) CodeSequenceDataType::Clear(all);
    }

    void SetValue(int value) requires CodeTable<E> {
        this->ClearAll();
        SetCode(E::ToCode(value), E::ToCodingScheme(value), E::ToMeaning(value));
    }
    // Unknown for a code that the list does not have.
    auto GetValue() const requires CodeTable<E> { return E::FromCode(CodeValue.GetValue()); }
};

// A part of the body, with what qualifies it (left, upper, ...).
template <typename E>
class AnatomicElementDataType : public CodeSequenceEnumeratedDataType<E> {
  public:
    using CodeSequenceEnumeratedDataType<E>::CodeSequenceEnumeratedDataType;

    CoreMultiDataType<CodeSequenceEnumeratedDataType<AnatomicModifier>, unsigned int> Modifiers;

    // Removes the modifiers in any case.
    void Clear(bool all) override {
        Modifiers.Clear();
        CodeSequenceEnumeratedDataType<E>::Clear(all);
    }
};

extern template class CoreMultiDataType<CodeSequenceDataType, unsigned int>;
extern template class CoreMultiDataType<CodeSequenceEnumeratedDataType<AnatomicModifier>, unsigned int>;
extern template class CoreMultiDataType<CodeSequenceEnumeratedDataType<PurposeOfReference>, unsigned int>;
extern template class CoreMultiDataType<AnatomicElementDataType<ToothNumber>, unsigned int>;
extern template class CoreMultiCodedStringDataType<AnatomicElementDataType<ToothNumber>, unsigned int>;

}  // namespace BrelmontDental::DataModule
