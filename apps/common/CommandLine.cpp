#include "apps/common/CommandLine.h"

#include <wx/cmdline.h>

CommandLine ParseCommandLine(const wxString& program, const wxArrayString& arguments,
                             const char* pathsDescription, const std::vector<CommandSwitch>& switches) {
    std::vector<std::wstring> words{program.ToStdWstring()};
    for (const wxString& argument : arguments) words.push_back(argument.ToStdWstring());
    std::vector<wchar_t*> argv;
    for (std::wstring& word : words) argv.push_back(word.data());

    wxCmdLineParser parser(static_cast<int>(argv.size()), argv.data());
    parser.AddOption("l", "language", "user interface language");
    parser.AddSwitch("r", "rtl", "force right to left orientation");
    for (const CommandSwitch& own : switches) parser.AddSwitch(own.shortName, own.longName, own.description);
    parser.AddParam(pathsDescription, wxCMD_LINE_VAL_STRING,
                    wxCMD_LINE_PARAM_OPTIONAL | wxCMD_LINE_PARAM_MULTIPLE);

    CommandLine commandLine;
    if (parser.Parse() == 0) {
        for (size_t i = 0; i < parser.GetParamCount(); ++i) commandLine.paths.Add(parser.GetParam(i));
    }
    if (wxString language; parser.Found("l", &language)) commandLine.language = language;
    commandLine.rightToLeft = parser.Found("r");
    for (const CommandSwitch& own : switches) {
        if (parser.Found(own.shortName)) commandLine.switches.insert(own.shortName);
    }
    return commandLine;
}
