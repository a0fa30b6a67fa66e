#include "processing/algorithms/CrFamilies.h"

#include <algorithm>
#include <charconv>
#include <iterator>

namespace {

struct Family {
    const char* name;
    int legacyCode;
};

constexpr Family kFamilies[] = {
    {"CRFAMILY", 0},  {"ANTEROPOSTERIEUR", 192}, {"POSTEROANTERIEUR", 193}, {"SIDE", 194},
    {"OBLIQUE", 195}, {"SUBMENTOVERTEX", 196},   {"CARPUS", 197},           {"CUSTOM", 1000},
};
static_assert(std::size(kFamilies) == CrFamily::CUSTOM - CrFamily::CRFAMILY + 1);

template <class Matches>
int FindFamily(Matches matches) {
    const Family* found = std::find_if(std::begin(kFamilies), std::end(kFamilies), matches);
    return found == std::end(kFamilies) ? 0 : GetCrFamilyIdMin() + static_cast<int>(found - kFamilies);
}

}  // namespace

bool IsCrFamilyId(int id) { return id >= GetCrFamilyIdMin() && id <= GetCrFamilyIdMax(); }

int NextCrFamilyId(int id) { return IsCrFamilyId(id) ? id + 1 : GetCrFamilyIdMax() + 1; }

std::string CrFamilyIdToName(int id) {
    return IsCrFamilyId(id) ? kFamilies[id - GetCrFamilyIdMin()].name : "???";
}

int CrFamilyNameToId(std::string_view name) {
    return FindFamily([name](const Family& family) { return name == family.name; });
}

int LegacyCodeToCrFamilyId(int code) {
    return FindFamily([code](const Family& family) { return code == family.legacyCode; });
}

int ParseCrFamily(std::string_view text) {
    int code = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, code);
    // Words must not read as number 0, which is a program.
    if (error == std::errc() && stop == end) return LegacyCodeToCrFamilyId(code);
    return CrFamilyNameToId(text);
}
