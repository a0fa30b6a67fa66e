#include "tools/console/ConsoleFrame.h"

#include <algorithm>
#include <cstdio>

#include "datamodel/values/TextUtils.h"
#include "platform/Version.h"

namespace Console {

using BrelmontDental::DataModule::ToLower;

Arguments ToArguments(int argc, char** argv) { return {argv, argv + argc}; }

void Print(std::string_view text) {
    std::fwrite(text.data(), 1, text.size(), stdout);
    std::fflush(stdout);
}

int PrintUsage(const Program& program, const Arguments& arguments) {
    std::string text(program.title);
    text += " (" + Platform::GetVersionText() + ")\n";
    text += "Usage: " + (arguments.empty() ? std::string() : arguments.front()) + " ";
    text += program.syntax;
    text += "\n";
    text += program.usageNotes;
    Print(text);
    return ExitCode::WrongUsage;
}

int PrintResult(bool success) {
    Print(success ? "Ok\n" : "Not Ok\n");
    return success ? ExitCode::Ok : ExitCode::NotOk;
}

FileArguments::FileArguments(const Arguments& arguments,
                             std::initializer_list<std::string_view> knownOptions) {
    std::string* const files[] = {&source, &destination};
    std::size_t fileCount = 0;
    for (std::size_t i = 1; i < arguments.size(); ++i) {
        std::string option = ToLower(arguments[i]);
        if (std::find(knownOptions.begin(), knownOptions.end(), option) != knownOptions.end())
            options.push_back(std::move(option));
        else if (fileCount < std::size(files))
            *files[fileCount++] = arguments[i];
        else
            tooManyFiles = true;
    }
}

bool FileArguments::HasOption(std::string_view option) const {
    return std::find(options.begin(), options.end(), option) != options.end();
}

}  // namespace Console
