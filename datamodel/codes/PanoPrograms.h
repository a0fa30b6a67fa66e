#pragma once

// The programs of panoramic devices: which part of the jaws an exposure shows.

#include <string>

// The name of a program number, or the default text for a number that no device uses.
std::string PanoProgramIdToName(int program, const std::string& defaultText);
