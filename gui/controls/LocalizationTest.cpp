#include "gui/controls/Localization.h"

#include <wx/translation.h>

#include <filesystem>

#include "testing/TestSupport.h"
#include "testing/windows/WindowTest.h"

namespace {

class LocalizationTest : public Testing::WindowTest {
  protected:
    ~LocalizationTest() override {
        ReleaseLocalization();
        ::setenv("LC_ALL", "C.UTF-8", 1);
    }

    void AddCatalog(const std::string& file, const std::string& translation) {
        const std::filesystem::path path = folder.File("languages/" + file);
        std::filesystem::create_directories(path.parent_path());
        Testing::WriteBytes(folder.File("text.po"),
                            "msgid \"\"\nmsgstr \"Content-Type: text/plain; charset=UTF-8\\n\"\n"
                            "msgid \"Tooth\"\nmsgstr \"" +
                                translation + "\"\n");
        Testing::RunTool("msgfmt -o " + Testing::Quote(path) + " " + Testing::Quote(folder.File("text.po")));
    }
    static std::string Tooth() { return _("Tooth").utf8_string(); }

    Testing::TempFolder folder;
    const wxString programFolder = wxString::FromUTF8(folder.Path());
};

TEST_F(LocalizationTest, FollowsTheUserWithoutTheSystemsLocale) {
    AddCatalog("de/Prog.mo", "Zähnchen");
    AddCatalog("fr_FR/LC_MESSAGES/Prog.mo", "Dent");
    // No system has a locale of this name.
    ::setenv("LC_ALL", "de_DE.NONE", 1);
    ASSERT_TRUE(InitLocalization(programFolder, "Prog", "languages"));
    EXPECT_EQ(Tooth(), "Zähnchen");
    EXPECT_FALSE(InitLocalization(programFolder, "Other", "languages"));

    const std::pair<const char*, const char*> choices[] = {{"fr_FR", "Dent"},
                                                           {"it", "Zähnchen"},
                                                           {"fr", "Dent"},
                                                           {"nonsense", "Zähnchen"},
                                                           {"German", "Zähnchen"}};
    for (const auto& [code, text] : choices) {
        EXPECT_TRUE(SetUILanguage(code));
        EXPECT_EQ(Tooth(), text) << code;
    }
    ReleaseLocalization();
    EXPECT_EQ(Tooth(), "Tooth");
}

TEST_F(LocalizationTest, ListsTheLanguagesThatHaveEveryCatalog) {
    for (const char* file :
         {"he/A.mo", "he_IL/A.mo", "he_IL/B.mo", "de/A.mo", "de/LC_MESSAGES/B.mo", "it/A.mo"})
        AddCatalog(file, "x");
    ASSERT_TRUE(InitLocalizationEx(programFolder, wxSplit("A,B", ','), "languages"));
    EXPECT_EQ(Tooth(), "Tooth");
    wxString listed;
    for (const UILanguage& language : ScanAvailableLanguages())
        listed << language.code << "=" << language.label << ";";
    EXPECT_EQ(listed.utf8_string(), "de_DE=Deutsch (German);en=English;he_IL=עברית\xE2\x80\x8F (Hebrew);");

    bool found = true;
    EXPECT_TRUE(GetLanguageLabel("fr", &found).empty());
    EXPECT_FALSE(found);
}

}  // namespace
