#include "datamodel/dictionary/ValueMultiplicity.h"

#include <algorithm>
#include <iterator>

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

// clang-format off
constexpr ValueMultiplicityEntry entries[] = {
    {1, 1, "1"},
    {1, 2, "1-2"},
    {1, 3, "1-3"},
    {1, 8, "1-8"},
    {1, 32, "1-32"},
    {1, 99, "1-99"},
    {1, -1, "1-n"},
    {2, 2, "2"},
    {2, -1, "2-n"},
    {2, -2, "2-2n"},
    {3, 3, "3"},
    {3, -1, "3-n"},
    {3, -3, "3-3n"},
    {4, 4, "4"},
    {6, 6, "6"},
    {8, 8, "8"},
    {9, 9, "9"},
    {16, 16, "16"},
};
// clang-format on
static_assert(std::size(entries) == static_cast<std::size_t>(ValueMultiplicity::_16) + 1);

}  // namespace

const ValueMultiplicityEntry& ValueMultiplicityTable::GetEntry(ValueMultiplicity vm) {
    const auto index = static_cast<std::size_t>(vm);
    return entries[index < std::size(entries) ? index : 0];
}

ValueMultiplicity ValueMultiplicityTable::FromText(std::string_view text) {
    const auto found =
        std::find_if(std::begin(entries), std::end(entries),
                     [text](const ValueMultiplicityEntry& entry) { return entry.text == text; });
    return found != std::end(entries) ? static_cast<ValueMultiplicity>(found - entries)
                                      : ValueMultiplicity::_1;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
