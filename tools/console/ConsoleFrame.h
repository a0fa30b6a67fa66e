#pragma once

// What the console programs share. Each is one command function around which this frame stands:
//
//     int main(int argc, char** argv) { return RunDump(Console::ToArguments(argc, argv)); }
//
// Texts are UTF-8 and go to standard output, usage and errors too. File names are passed on byte for byte.

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace Console {

// The first one is the program as it was typed.
using Arguments = std::vector<std::string>;
Arguments ToArguments(int argc, char** argv);

struct ExitCode {
    enum Enum : int { Ok = 0, NotOk = -1, WrongUsage = -2 };
};

struct Program {
    std::string_view title;       // "Dravin Version 3.3"
    std::string_view syntax;      // what follows the program in the usage line
    std::string_view usageNotes;  // whole lines below it
};

// No line end is added.
void Print(std::string_view text);

// Both give the exit code that goes with what they print.
int PrintUsage(const Program& program, const Arguments& arguments);
int PrintResult(bool success);

// The arguments of a program that reads one file and writes another one. Options stand anywhere among them
// and count in any letter case; everything that is no option is a file.
struct FileArguments {
    FileArguments(const Arguments& arguments, std::initializer_list<std::string_view> knownOptions);
    bool HasOption(std::string_view option) const;

    std::vector<std::string> options;  // in lower case
    std::string source;
    std::string destination;
    bool tooManyFiles = false;
};

}  // namespace Console
