#pragma once

// What every list of coded terms has in common. A list is a constant array indexed by enumerator; the
// functions here turn an enumerator into the text that a file holds and back. Its enumeration is written as
//
//     struct Laterality : CodedTerms<Laterality> {
//         enum Enum : int { Unknown, Right, Left };
//         static const CodeList Codes;
//         friend Laterality CodeScope(Enum);
//     };
//
// and its array stands in the source beside the header. The friend, which has no body, leads from the
// enumeration type back to its list, so that CodedStringDataType<Laterality::Enum> finds it.
//
// Functions take the enumerator as a number, since files and callers come up with numbers that no list has.

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace BrelmontDental::DataModule {

struct CodeTerm {
    constexpr CodeTerm(std::string_view termCode, std::string_view termDescription, int termDetail = 0)
        : code(termCode), description(termDescription), detail(termDetail) {}
    constexpr CodeTerm(std::string_view termCode, std::string_view termDescription, const char* termAlias)
        : code(termCode), description(termDescription), alias(termAlias) {}

    std::string_view code;         // the text in the file
    std::string_view description;  // for people
    std::string_view alias;        // a second text that is understood but never written
    int detail = 0;                // what else a list knows of its terms; the list's header says what
};

// Term numbers in the order of their codes, for lists too long to be searched term by term. Equal codes
// stay in the order of the list, so that the first one is found.
template <std::size_t N>
constexpr std::array<std::uint16_t, N> OrderByCode(const CodeTerm (&terms)[N]) {
    std::array<std::uint16_t, N> order{};
    for (std::size_t i = 0; i < N; ++i) order[i] = static_cast<std::uint16_t>(i);
    std::sort(order.begin(), order.end(), [&terms](std::uint16_t a, std::uint16_t b) {
        const int difference = terms[a].code.compare(terms[b].code);
        return difference != 0 ? difference < 0 : a < b;
    });
    return order;
}

struct CodeList {
    std::span<const CodeTerm> terms;    // by enumerator; term 0 stands for every text that the list lacks
    std::string_view strayDescription;  // description of a number beyond the list
    std::optional<std::string_view> strayCode{};  // its text; without one it is written as its raw text
    std::span<const std::uint16_t> order{};       // OrderByCode, or nothing for a short list

    bool Contains(int value) const { return value >= 0 && static_cast<std::size_t>(value) < terms.size(); }
    const CodeTerm* Find(int value) const { return Contains(value) ? &terms[value] : nullptr; }

    std::string ToCode(int value, const std::string& rawText) const;
    std::string_view ToDescription(int value) const;
    // The first term with exactly this code or alias; 0 when there is none.
    int FromCode(std::string_view text) const;
};

// 'code' (description)
std::string FormatCodedValue(std::string_view code, std::string_view description);

template <typename Scope>
struct CodedTerms {
    // What a value holds before it is set, and again when it is cleared.
    static constexpr int Default = 0;

    static const CodeTerm* GetEntry(int value) { return Scope::Codes.Find(value); }
    static const CodeTerm& GetEntryOrUnknown(int value) {
        return Scope::Codes.terms[IsInRange(value) ? value : 0];
    }
    static bool IsInRange(int value) { return Scope::Codes.Contains(value); }
    static bool IsKnown(int value) { return value != 0 && IsInRange(value); }

    // The text to store. The raw text is what was read from the file: a term that the list does not know
    // goes back as it came.
    static std::string ToCode(int value, const std::string& rawText = {}) {
        return Scope::Codes.ToCode(value, rawText);
    }
    static std::string ToDescription(int value) { return std::string(Scope::Codes.ToDescription(value)); }
    static std::string ToDisplayString(int value, const std::string& rawText = {}) {
        return FormatCodedValue(Scope::ToCode(value, rawText), Scope::ToDescription(value));
    }
    static auto FromCode(std::string_view text) {
        return static_cast<typename Scope::Enum>(Scope::Codes.FromCode(text));
    }
};

// The same for attributes that hold a small number instead of a text. A number that the list does not have
// reads as Default, and the value keeps it as its raw number.
struct CodeNumber {
    int number;
    std::string_view description;
};

enum class CodeNumberFormat { Decimal, FourHexDigits };

struct CodeNumberList {
    std::span<const CodeNumber> numbers;
    CodeNumberFormat format;

    const CodeNumber* Find(int number) const;
    std::string ToCode(int value, int rawNumber) const;
    std::string_view ToDescription(int value) const;
};

template <typename Scope>
struct CodedNumbers {
    static constexpr int Default = -1;

    // The number to store.
    static int ToNumber(int value, int rawNumber) { return Scope::Codes.Find(value) ? value : rawNumber; }
    // The number as a text for people, which is not always decimal.
    static std::string ToCode(int value, int rawNumber = -1) { return Scope::Codes.ToCode(value, rawNumber); }
    static std::string ToDescription(int value) { return std::string(Scope::Codes.ToDescription(value)); }
    static std::string ToDisplayString(int value, int rawNumber = -1) {
        return FormatCodedValue(ToCode(value, rawNumber), ToDescription(value));
    }
    static auto FromCode(int number) {
        return static_cast<typename Scope::Enum>(Scope::Codes.Find(number) ? number : Scope::Default);
    }
};

}  // namespace BrelmontDental::DataModule
