#pragma once

// What the programs say of themselves in their usage texts and window titles.

#include <string>

namespace Platform {

// Date and time of the build: "Mar  7 2025 14:02:11".
std::string GetBuildDate();
// The suite's version, a blank and the build date.
std::string GetVersionText();

// Another program tells its version in a text file beside it: its own name and ".version", starting with the
// number.
bool HasVersionResource(const std::string& program);

}  // namespace Platform
