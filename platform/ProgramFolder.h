#pragma once

// Where the running code lies on disk: data files and the suite's other programs lie beside it.

#include <string>

namespace Platform {

// Folder of the running program, without a slash at the end.
std::string ProgramFolder();

// Folder of the program or shared library that holds the given function or object: for a plug-in that is
// the plug-in's own folder, not that of the program that loaded it.
std::string ModuleFolder(const void* addressInModule);

}  // namespace Platform
