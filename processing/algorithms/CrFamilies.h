#pragma once

// The cephalometric programs: how the patient was placed, which decides the tone of the picture.

#include <string>
#include <string_view>

struct CrFamily {
    enum Enum : int {
        CRFAMILY = 1001,
        ANTEROPOSTERIEUR,
        POSTEROANTERIEUR,
        SIDE,
        OBLIQUE,
        SUBMENTOVERTEX,
        CARPUS,
        CUSTOM
    };
};

bool IsCrFamilyId(int id);
constexpr int GetCrFamilyIdMin() { return CrFamily::CRFAMILY; }
constexpr int GetCrFamilyIdMax() { return CrFamily::CUSTOM; }
int NextCrFamilyId(int id);            // one past the last after the last, and for an id that does not exist
std::string CrFamilyIdToName(int id);  // "???" for an id that does not exist
int CrFamilyNameToId(std::string_view name);  // letter case counts; 0 for no name
int LegacyCodeToCrFamilyId(int code);         // program numbers of older files; 0 for any other
// A legacy code or a name; 0 for anything else.
int ParseCrFamily(std::string_view text);

constexpr int GetCephStrengthMin() { return 1; }
constexpr int GetCephStrengthMax() { return 6; }
constexpr bool IsValidCephStrength(int strength) {
    return strength >= GetCephStrengthMin() && strength <= GetCephStrengthMax();
}
