#pragma once

// Values of attributes that hold one term out of a list: a text (CodedStringDataType) or a small number
// (CodedNumberDataType). They are used with the enumeration of a list, as CodedStringDataType<Sex::Enum>.
// A term that the list does not know reads as the list's unknown value and keeps its text, so that writing
// the value gives back what was read.
//
// A list of its own kind needs no more than a struct with Enum, Default, ToCode, ToDisplayString and
// FromCode, and the friend CodeScope; CodeList.h has all of it for the usual lists.

#include <string>
#include <utility>

#include "datamodel/codes/CodeList.h"
#include "datamodel/values/CoreDataType.h"

namespace BrelmontDental::DataModule {

// The list that an enumeration type belongs to: Sex for Sex::Enum.
template <typename E>
using CodeScopeOf = decltype(CodeScope(E{}));

template <typename E>
class CodedStringDataType : public CoreDataType<E> {
  public:
    using Scope = CodeScopeOf<E>;

    CodedStringDataType() : CoreDataType<E>(InitialDefault()) {}
    CodedStringDataType(E value) : CoreDataType<E>(value, InitialDefault()) {}
    explicit CodedStringDataType(const std::string& text) : CodedStringDataType() {
        CodedStringDataType::FromString(text);
    }

    void Clear() override {
        CoreDataType<E>::Clear();
        m_rawText.clear();
    }
    std::string ToString() const override { return Scope::ToCode(this->GetValue(), m_rawText); }
    std::string ToDisplayString() const override {
        return Scope::ToDisplayString(this->GetValue(), m_rawText);
    }
    virtual CodedStringDataType& FromString(const std::string& text) {
        this->SetValue(Scope::FromCode(text));
        m_rawText = text;
        return *this;
    }

    // The text last read; empty when the value did not come from a text.
    const std::string& GetRawText() const { return m_rawText; }

  private:
    static auto InitialDefault() { return typename CoreDataType<E>::Default{static_cast<E>(Scope::Default)}; }

    std::string m_rawText;
};

template <typename E>
class CodedNumberDataType : public CoreDataType<E> {
  public:
    using Scope = CodeScopeOf<E>;

    CodedNumberDataType() : CoreDataType<E>(InitialDefault()) {}
    CodedNumberDataType(E value) : CoreDataType<E>(value, InitialDefault()) {}
    explicit CodedNumberDataType(int number) : CodedNumberDataType() {
        CodedNumberDataType::FromString(number);
    }

    void Clear() override {
        CoreDataType<E>::Clear();
        m_rawNumber = -1;
    }
    // A text for people and logs, which some lists write in hexadecimal. To store the number use GetNumber.
    std::string ToString() const override { return Scope::ToCode(this->GetValue(), m_rawNumber); }
    std::string ToDisplayString() const override {
        return Scope::ToDisplayString(this->GetValue(), m_rawNumber);
    }
    virtual CodedNumberDataType& FromString(int number) {
        this->SetValue(Scope::FromCode(number));
        m_rawNumber = number;
        return *this;
    }

    // The number to store in a file: also one that the list does not know, as it was read.
    int GetNumber() const { return Scope::ToNumber(this->GetValue(), m_rawNumber); }
    // The number last read; -1 when there is none.
    int GetRawNumber() const { return m_rawNumber; }

  private:
    static auto InitialDefault() { return typename CoreDataType<E>::Default{static_cast<E>(Scope::Default)}; }

    int m_rawNumber = -1;
};

}  // namespace BrelmontDental::DataModule
