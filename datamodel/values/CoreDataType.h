#pragma once

// The typed value that holds every attribute of every row: the value itself, the default that Clear
// restores, whether the attribute is empty (absent from the data set), and whether a storage layer read or
// generated it. A value writes itself as DICOM text (ToString) and as text for people (ToDisplayString),
// whether it is empty or not; if an empty attribute is written at all is the writer's decision.
//
// Readers call Clear and then SetModified(false) before they fill a value, since Clear leaves the flag of an
// empty value alone.

#include <string>
#include <type_traits>
#include <utility>

#include "datamodel/values/Numbers.h"

namespace BrelmontDental::DataModule {

template <typename T>
class CoreDataType {
  public:
    using ValueType = T;

    CoreDataType() = default;
    explicit CoreDataType(T value) : m_value(std::move(value)), m_empty(false) {}
    CoreDataType(const CoreDataType&) = default;
    CoreDataType(CoreDataType&&) = default;
    CoreDataType& operator=(const CoreDataType&) = default;
    CoreDataType& operator=(CoreDataType&&) = default;
    virtual ~CoreDataType() = default;

    // Does nothing to a value that is empty already.
    virtual void Clear() {
        if (m_empty) return;
        OnClear();
        m_value = m_default;
        m_empty = true;
        m_modified = false;
    }
    virtual void SetModified(bool modified) { m_modified = modified; }
    virtual std::string ToString() const { return {}; }
    virtual std::string ToDisplayString() const { return {}; }

    // The default while the attribute is empty.
    const T& GetValue() const { return m_value; }
    void SetValue(T value) {
        m_value = std::move(value);
        m_empty = false;
    }
    bool IsEmpty() const { return m_empty; }
    bool IsModified() const { return m_modified; }

    bool HasValue(const T& value) const { return !m_empty && m_value == value; }
    bool Equals(const T& value) const { return HasValue(value); }
    // Two empty values are not equal.
    bool IsEqual(const CoreDataType& other) const { return !other.m_empty && HasValue(other.m_value); }

    // Takes over the other's value, default and flags unless it is empty.
    void AssignIfSet(const CoreDataType& other) {
        if (!other.m_empty) CoreDataType::operator=(other);
    }
    // Makes the default the attribute's own value, for example to adopt a generated UID.
    void ResetToDefault() { SetValue(m_default); }

    const char* c_str() const requires std::is_same_v<T, std::string> { return m_value.c_str(); }

  protected:
    // An empty value with a default of its own.
    struct Default {
        T value;
    };
    explicit CoreDataType(Default initial) : m_value(initial.value), m_default(std::move(initial.value)) {}
    CoreDataType(T value, Default initial)
        : m_value(std::move(value)), m_default(std::move(initial.value)), m_empty(false) {}

    // Runs in Clear of a value that is not empty, before the default comes back.
    virtual void OnClear() {}
    // Changes the default, and the value too while the attribute is empty.
    void SetDefault(T value) {
        m_default = std::move(value);
        if (m_empty) m_value = m_default;
    }

  private:
    T m_value{};
    T m_default{};
    bool m_empty = true;
    bool m_modified = false;
};

// T is int, unsigned int, unsigned char or double.
template <typename T>
class NumberDataType : public CoreDataType<T> {
  public:
    using CoreDataType<T>::CoreDataType;
    NumberDataType() = default;

    std::string ToString() const override {
        if constexpr (std::is_floating_point_v<T>)
            return DoubleToString(this->GetValue(), std::ios_base::scientific);
        else
            return IntToString(this->GetValue());
    }
    std::string ToDisplayString() const override { return ToString(); }
};

// Bytes in whatever character set the data set has; WStringDataType knows the set.
class StringDataType : public CoreDataType<std::string> {
  public:
    using CoreDataType<std::string>::CoreDataType;
    StringDataType() = default;

    std::string ToString() const override { return GetValue(); }
    std::string ToDisplayString() const override { return "'" + GetValue() + "'"; }
    // In bytes.
    virtual std::size_t GetLength() const { return GetValue().size(); }
    virtual bool IsBlank() const { return GetLength() == 0; }
};

// A value out of a closed list of terms that keeps the text it was read from. The template for
// enumerations is in datamodel/codes/CodedValue.h.
template <typename E>
class CodedStringDataType;

template <>
class CodedStringDataType<bool> : public CoreDataType<bool> {
  public:
    using CoreDataType<bool>::CoreDataType;
    CodedStringDataType() = default;

    void Clear() override {
        CoreDataType<bool>::Clear();
        m_rawText.clear();
    }
    virtual CodedStringDataType& FromString(const std::string&) { return *this; }

    const std::string& GetRawText() const { return m_rawText; }

  private:
    std::string m_rawText;
};

// Yes or no in one of the three conventions that DICOM attributes use. The row that owns the attribute
// chooses the format; reading a text does not change it.
class BooleanDataType : public CodedStringDataType<bool> {
  public:
    enum Format : int {
        YesNo = 0,      // YES, NO
        OneZero = 1,    // 01, 00
        TrueFalse = 2,  // TRUE, FALSE
    };

    explicit BooleanDataType(int format = YesNo) : m_format(format) {}
    BooleanDataType(bool value, int format) : CodedStringDataType<bool>(value), m_format(format) {}
    // Finds out the format from the text.
    explicit BooleanDataType(const std::string& text);

    std::string ToString() const override { return ToCode(GetValue(), m_format); }
    std::string ToDisplayString() const override { return ToDisplayString(GetValue(), m_format); }
    // Everything but the format's word for true, in any letter case, reads as false.
    BooleanDataType& FromString(const std::string& text) override;

    int GetFormat() const { return m_format; }

    static std::string ToCode(bool value, int format);
    static std::string ToDescription(bool value);
    static std::string ToDisplayString(bool value, int format);
    static bool IsTrueText(const std::string& text, int format);
    static int DetectFormat(const std::string& text);

  private:
    int m_format;
};

}  // namespace BrelmontDental::DataModule
