#include "datamodel/adapters/image/ToothNotation.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule {
namespace {

// The teeth in ISO notation with their positions.
std::string Describe(const TeethValue& teeth) {
    std::string text;
    for (const auto& [position, tooth] : teeth)
        text += std::to_string(position) + ":" + ToothNumber::ToIsoText(tooth.GetValue()) + " ";
    return text;
}

TEST(ToothNotation, AllTextsDecideTogether) {
    using N = ToothNotation;
    const struct {
        const char* entries;
        N::Enum preference;
        const char* teeth;
        bool isPresent;
    } cases[] = {
        {"111248  ", N::Undecided, "0:11 1:12 2:48 ", true},
        {"1213A   ", N::Undecided, "0:24 1:25 2:55 ", true},
        {"12  21  ", N::Undecided, "", true},
        {"  55    ", N::Undecided, "1:55 ", true},
        {"5 a     ", N::Undecided, "0:14 1:55 ", true},
        {"99?\t    ", N::Undecided, "", false},
        {"12", N::Iso, "0:12 ", true},
        {"125     ", N::Iso, "0:12 ", true},
        {"1213A   ", N::Iso, "0:12 1:13 ", true},
        {"111248  ", N::Universal, "0:23 1:24 ", true},
        {"", N::Undecided, "", false},
    };
    for (const auto& test : cases) {
        const ToothList list = ParseTeeth(test.entries, test.preference);
        EXPECT_EQ(Describe(list.teeth), test.teeth) << test.entries;
        EXPECT_EQ(list.isPresent, test.isPresent) << test.entries;
    }
    using namespace std::string_view_literals;
    EXPECT_EQ(Describe(ParseTeeth("5\0A\0\0\0\0\0"sv, N::Undecided).teeth), "0:14 1:55 ");
}

TEST(ToothNotation, TheUserMayChoose) {
    const Testing::TempFolder folder;
    ASSERT_EQ(setenv("XDG_CONFIG_HOME", folder.Path().c_str(), 1), 0);
    EXPECT_EQ(ReadToothNotationPreference(), ToothNotation::Undecided);
    std::filesystem::create_directory(folder.File("dental-dicom-suite"));
    const std::pair<const char*, ToothNotation::Enum> values[] = {{"0", ToothNotation::Iso},
                                                                  {"1", ToothNotation::Universal},
                                                                  {"2", ToothNotation::Undecided},
                                                                  {"", ToothNotation::Undecided}};
    for (const auto& [value, notation] : values) {
        Testing::WriteBytes(folder.File("dental-dicom-suite/settings.ini"),
                            std::string("[Software\\Vornex\\ZJ\\ToothNotation]\nValue = ") + value + "\n");
        EXPECT_EQ(ReadToothNotationPreference(), notation) << value;
    }
    unsetenv("XDG_CONFIG_HOME");
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule
