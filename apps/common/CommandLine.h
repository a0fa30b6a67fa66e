#pragma once

// The command line of the window programs: "-l LANGUAGE", "-r", the switches of one program, and paths.

#include <wx/arrstr.h>
#include <wx/string.h>

#include <optional>
#include <set>
#include <string>
#include <vector>

struct CommandSwitch {
    const char* shortName;
    const char* longName;
    const char* description;
};

struct CommandLine {
    wxArrayString paths;
    std::optional<wxString> language;
    bool rightToLeft = false;
    std::set<std::string> switches;  // short names of the program's own switches that were given
};

// A line that is refused gives the usage text on standard error, and no paths.
CommandLine ParseCommandLine(const wxString& program, const wxArrayString& arguments,
                             const char* pathsDescription, const std::vector<CommandSwitch>& switches = {});
