#include "datamodel/codes/CodeList.h"

#include "datamodel/values/Numbers.h"

namespace BrelmontDental::DataModule {

std::string CodeList::ToCode(int value, const std::string& rawText) const {
    if (value == 0) return rawText;
    if (const CodeTerm* term = Find(value)) return std::string(term->code);
    return strayCode ? std::string(*strayCode) : rawText;
}

std::string_view CodeList::ToDescription(int value) const {
    const CodeTerm* term = Find(value);
    return term ? term->description : strayDescription;
}

int CodeList::FromCode(std::string_view text) const {
    if (text.empty()) return 0;
    if (!order.empty()) {
        const auto found = std::lower_bound(
            order.begin(), order.end(), text,
            [this](std::uint16_t term, std::string_view code) { return terms[term].code < code; });
        return found != order.end() && terms[*found].code == text ? *found : 0;
    }
    const auto found = std::find_if(terms.begin(), terms.end(), [text](const CodeTerm& term) {
        return term.code == text || term.alias == text;
    });
    return found != terms.end() ? static_cast<int>(found - terms.begin()) : 0;
}

std::string FormatCodedValue(std::string_view code, std::string_view description) {
    std::string text = "'";
    text.append(code).append("' (").append(description).append(")");
    return text;
}

const CodeNumber* CodeNumberList::Find(int number) const {
    const auto found = std::find_if(numbers.begin(), numbers.end(),
                                    [number](const CodeNumber& entry) { return entry.number == number; });
    return found != numbers.end() ? &*found : nullptr;
}

std::string CodeNumberList::ToCode(int value, int rawNumber) const {
    const int number = Find(value) ? value : rawNumber;
    return format == CodeNumberFormat::FourHexDigits ? IntToStringWidth(number, 4, true)
                                                     : IntToString(number);
}

std::string_view CodeNumberList::ToDescription(int value) const {
    const CodeNumber* entry = Find(value);
    return entry ? entry->description : "Unknown";
}

}  // namespace BrelmontDental::DataModule
