#pragma once

// The language of the user interface. A catalog is FOLDER/CODE/NAME.mo or FOLDER/CODE/LC_MESSAGES/NAME.mo,
// where CODE is "de_DE" or just "de". Without one the texts stay English, and nothing is reported. The locale
// of the C library is left alone, so a language works whether or not the system has its locale.

#include <wx/arrstr.h>
#include <wx/string.h>

#include <vector>

// Before the first window: looks for catalogs in the named folder beside the program and in the working
// folder, and chooses the user's language if it has them, else English. False when a language is active
// already.
bool InitLocalization(const wxString& programFolder, const wxString& catalogName, const wxString& folderName);
// A language counts only when it has every one of the catalogs.
bool InitLocalizationEx(const wxString& programFolder, const wxArrayString& catalogNames,
                        const wxString& folderName);

// Takes "de", "de_DE" or "German". An unknown language, or one without catalogs, means the system's.
bool SetUILanguage(const wxString& code);
void ReleaseLocalization();

struct UILanguage {
    wxString label;
    wxString code;
};
// The labelled languages that have catalogs, and always an English one; sorted by label.
std::vector<UILanguage> ScanAvailableLanguages();

// "Deutsch (German)" for "de_DE"; empty for a code that has no label.
wxString GetLanguageLabel(const wxString& code, bool* found = nullptr);
// Both names are UTF-8; the English one may be null or empty.
wxString FormatLanguageLabel(const char* englishName, const char* nativeName);
