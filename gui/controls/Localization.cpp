#include "gui/controls/Localization.h"

#include <wx/filename.h>
#include <wx/intl.h>
#include <wx/log.h>
#include <wx/utils.h>

#include <algorithm>

namespace {

struct LanguageName {
    const char* code;
    const char* native;
    const char* english;
};

// U+200F, the right-to-left mark, closes the names that are written that way.
constexpr LanguageName languageNames[] = {
    {"en", "English", ""},
    {"zh_CN", "中文", "Simplified chinese"},
    {"cs_CZ", "Čeština", "Czech"},
    {"de_DE", "Deutsch", "German"},
    {"da_DK", "Dansk", "Danish"},
    {"es_ES", "Español", "Spanish"},
    {"fi_FI", "Suomi", "Finnish"},
    {"fr_FR", "Français", "French"},
    {"en_GB", "English", "U.K"},
    {"el_GR", "ελληνική", "Greek"},
    {"he_IL", "עברית\xE2\x80\x8F", "Hebrew"},
    {"hr_HR", "Hrvatski", "Croatian"},
    {"hu_HU", "Magyar", "Hungarian"},
    {"it_IT", "Italiano", "Italian"},
    {"ja_JP", "日本語", "Japanese"},
    {"ko_KR", "한국어", "Korean"},
    {"lt_LT", "Lietuvių", "Lithuanian"},
    {"nl_NL", "Nederlands", "Dutch"},
    {"nn_NO", "Norsk", "Norwegian"},
    {"pl_PL", "Polski", "Polish"},
    {"pt_PT", "Português", "Portuguese"},
    {"ru_RU", "русский", "Russian"},
    {"ar_SA", "العربية\xE2\x80\x8F", "Saudi Arabic"},
    {"sv_SE", "Svenska", "Swedish"},
    {"sl_SI", "Slovenščina", "Slovenian"},
    {"tr_TR", "Türkçe", "Turkish"},
    {"zh_TW", "台語", "Traditional chinese"},
    {"en_US", "English", "U.S"},
};

// The toolkit has one language for the whole process, and so has this.
struct Catalogs {
    wxArrayString names;
    std::vector<wxString> searchPaths;
    bool active = false;
} catalogs;

void AddSearchPath(const wxString& path) {
    const auto same = [&](const wxString& known) {
        return wxFileName::DirName(known).SameAs(wxFileName::DirName(path));
    };
    if (std::ranges::none_of(catalogs.searchPaths, same)) catalogs.searchPaths.push_back(path);
}

bool CatalogsExist(const wxString& code) {
    const auto exists = [&](const wxString& name) {
        return std::ranges::any_of(catalogs.searchPaths, [&](const wxString& path) {
            const wxString folder = path + "/" + code;
            return wxFileExists(folder + "/" + name + ".mo") ||
                   wxFileExists(folder + "/LC_MESSAGES/" + name + ".mo");
        });
    };
    return !catalogs.names.empty() && std::all_of(catalogs.names.begin(), catalogs.names.end(), exists);
}

bool HasCatalogsFor(const wxString& code) {
    return code.length() >= 2 && (CatalogsExist(code) || CatalogsExist(code.Left(2)));
}

const wxLanguageInfo* FindLanguage(const wxString& code) {
    return code.empty() ? nullptr : wxLocale::FindLanguageInfo(code);
}

// "de_DE" of "de_DE.UTF-8@euro". The toolkit's own query knows only the locales that are installed.
wxString GetSystemLanguageCode() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        wxString value;
        if (wxGetEnv(variable, &value) && !value.empty()) {
            const wxString code = value.BeforeFirst('.').BeforeFirst('@');
            const wxLanguageInfo* info = FindLanguage(code);
            return info ? info->CanonicalName : wxString("en");
        }
    }
    return "en";
}

// "de" means "de_DE", which finds the catalogs of either folder. Plain English prefers no country.
wxString WithUsualCountry(const wxLanguageInfo& language) {
    return language.CanonicalName == "en" ? language.CanonicalName : language.GetCanonicalWithRegion();
}

wxString GetDefaultLanguageCode() {
    const wxString code = GetSystemLanguageCode();
    return HasCatalogsFor(code) ? code : wxString("en");
}

void ActivateLanguage(const wxString& code) {
    const wxLogNull quiet;
    for (const wxString& path : catalogs.searchPaths)
        wxFileTranslationsLoader::AddCatalogLookupPathPrefix(path);
    auto* translations = new wxTranslations;
    wxTranslations::Set(translations);  // takes ownership
    translations->SetLanguage(code);
    translations->AddStdCatalog();
    for (const wxString& name : catalogs.names) translations->AddCatalog(name);
    catalogs.active = true;
}

}  // namespace

bool InitLocalization(const wxString& programFolder, const wxString& catalogName,
                      const wxString& folderName) {
    return InitLocalizationEx(programFolder, wxArrayString(1, &catalogName), folderName);
}

bool InitLocalizationEx(const wxString& programFolder, const wxArrayString& catalogNames,
                        const wxString& folderName) {
    if (catalogs.active) return false;
    const wxLogNull quiet;
    catalogs.names = catalogNames;
    catalogs.searchPaths.clear();
    for (const wxString& folder : {programFolder, wxGetCwd()}) AddSearchPath(folder + "/" + folderName);
    return SetUILanguage(GetDefaultLanguageCode());
}

bool SetUILanguage(const wxString& code) {
    const wxLanguageInfo* info = FindLanguage(code);
    const wxString wanted = info ? WithUsualCountry(*info) : wxString();
    ActivateLanguage(HasCatalogsFor(wanted) ? wanted : GetSystemLanguageCode());
    return true;
}

void ReleaseLocalization() {
    wxTranslations::Set(nullptr);
    catalogs.active = false;
}

std::vector<UILanguage> ScanAvailableLanguages() {
    std::vector<UILanguage> languages;
    for (const LanguageName& name : languageNames)
        if (HasCatalogsFor(name.code)) languages.push_back({GetLanguageLabel(name.code), name.code});
    const auto english = [](const UILanguage& language) { return language.code.StartsWith("en"); };
    if (std::ranges::none_of(languages, english)) languages.push_back({GetLanguageLabel("en"), "en"});
    std::ranges::sort(languages, {}, &UILanguage::label);
    return languages;
}

wxString GetLanguageLabel(const wxString& code, bool* found) {
    const auto* name = std::ranges::find_if(languageNames, [&](const auto& row) { return code == row.code; });
    const bool known = name != std::end(languageNames);
    if (found) *found = known;
    return known ? FormatLanguageLabel(name->english, name->native) : wxString();
}

wxString FormatLanguageLabel(const char* englishName, const char* nativeName) {
    wxString label = wxString::FromUTF8(nativeName);
    if (englishName && *englishName) label += " (" + wxString::FromUTF8(englishName) + ")";
    return label;
}
