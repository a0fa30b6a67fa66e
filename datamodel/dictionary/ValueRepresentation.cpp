#include "datamodel/dictionary/ValueRepresentation.h"

#include <array>
#include <iterator>

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

// clang-format off
constexpr ValueRepresentationEntry entries[] = {
    {"??", "Unknown", 0, true, false, '\0', false, false, false, 1},
    {"AE", "Application Entity", 16, false, true, ' ', true, false, false, 1},
    {"AS", "Age String", 4, true, false, '#', true, false, false, 1},
    {"AT", "Attribute Tag", 4, true, false, '#', false, false, false, 2},
    {"CS", "Code String", 16, false, true, ' ', true, false, false, 1},
    {"DA", "Date", 8, true, false, '#', true, false, false, 1},
    {"DS", "Decimal String", 16, false, true, ' ', true, false, true, 1},
    {"DT", "Date Time", 26, false, true, ' ', true, false, false, 1},
    {"FL", "Floating Point Single", 4, true, false, '#', false, false, true, 4},
    {"FD", "Floating Point Double", 8, true, false, '#', false, false, true, 8},
    {"IS", "Integer String", 12, false, true, ' ', true, false, true, 1},
    {"LO", "Long String", 64, false, true, ' ', true, true, false, 1},
    {"LT", "Long Text", 10240, false, true, ' ', true, true, false, 1},
    {"OB", "Other Byte String", -1, false, true, '\0', false, false, false, 1},
    {"OF", "Other Float String", -1, false, false, '#', false, false, false, 4},
    {"OW", "Other Word String", -1, false, false, '#', false, false, false, 2},
    {"PN", "Person Name", 64, false, true, ' ', true, true, false, 1},
    {"SH", "Short String", 16, false, true, ' ', true, true, false, 1},
    {"SL", "Signed Long", 4, true, false, '#', false, false, true, 4},
    {"SQ", "Sequence of Items", -1, false, false, '#', false, false, false, 1},
    {"SS", "Signed Short", 2, true, false, '#', false, false, true, 2},
    {"ST", "Short Text", 1024, false, true, ' ', true, true, false, 1},
    {"TM", "Time", 16, false, true, ' ', true, false, false, 1},
    {"UI", "Unique Identifier", 64, false, true, '\0', true, false, false, 1},
    {"UL", "Unsigned Long", 4, true, false, '#', false, false, true, 4},
    {"UN", "Unknown", -1, false, true, '\0', false, false, false, 1},
    {"US", "Unsigned Short", 2, true, false, '#', false, false, true, 2},
    {"UT", "Unlimited Text", -1, false, true, ' ', true, true, false, 1},
    {"XS", "US or SS", 2, true, false, '#', false, false, true, 2},
    {"OX", "OB o OW", -1, false, true, '\0', false, false, false, 1},
    {"SW", "US or SS or OW", 2, true, false, '#', false, false, true, 2},
};
// clang-format on
static_assert(std::size(entries) == static_cast<std::size_t>(ValueRepresentation::SW) + 1);

constexpr bool IsLetter(char c) { return c >= 'A' && c <= 'Z'; }

constexpr std::size_t PlaceOf(std::string_view letters) {
    return static_cast<std::size_t>((letters[0] - 'A') * 26 + letters[1] - 'A');
}

// The parser asks for every element of a file, so the two letters lead straight to the code.
constexpr auto codesByLetters = [] {
    std::array<ValueRepresentation, 26 * 26> codes{};
    for (std::size_t i = 1; i < std::size(entries); ++i)
        codes[PlaceOf(entries[i].text)] = static_cast<ValueRepresentation>(i);
    return codes;
}();

}  // namespace

const ValueRepresentationEntry& ValueRepresentationTable::GetEntry(ValueRepresentation vr) {
    const auto index = static_cast<std::size_t>(vr);
    return entries[index < std::size(entries) ? index : 0];
}

ValueRepresentation ValueRepresentationTable::FromText(std::string_view text) {
    if (text.size() != 2 || !IsLetter(text[0]) || !IsLetter(text[1])) return ValueRepresentation::Unknown;
    return codesByLetters[PlaceOf(text)];
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
