#pragma once

// The program Kestrin: a host of the extension for the command line, which the desktop calls too.

#include <string>
#include <vector>

namespace Kestrin {

// The arguments without the program's name. Gives the exit code: 1 after a failure, 2 after wrong arguments.
int RunCommand(const std::vector<std::string>& arguments);

}  // namespace Kestrin
