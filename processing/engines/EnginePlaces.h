#pragma once

// Where the outside engines and their configurations are looked for. These places name code that will run, so
// neither the current folder, which is often that of somebody's images, nor the environment has a say.

#include <optional>
#include <string>

struct EnginePlaces {
    std::string programFolder;
    std::string commonFolder;                 // of what programs share
    std::optional<std::string> settingsFile;  // in place of the machine's settings
};

// Only tests change them.
EnginePlaces& GetEnginePlaces();

inline constexpr char kEngineMappingFile[] = "mappings.xml";
inline constexpr char kRadiologistConfigurationFile[] = "configuration.xml";

// The folders of a device family's looks mapping; the default text for an unknown family, and when the place
// is not known.
std::string GetEngineDatabaseFolderBesideProgram(const std::string& defaultText, int deviceFamily);
std::string GetEngineDatabaseFolder(const std::string& defaultText, int deviceFamily);
// Those of the radiologist configuration; empty when the place is not known.
std::string GetRadiologistFolderBesideProgram();
std::string GetRadiologistFolder();

// The absolute path for one that was configured, with either kind of separator. A relative path counts from
// the folder, and a relative folder from that of the program. Empty for an empty path.
std::string GetConfiguredPath(const std::string& folder, const std::string& path);
// Replaces the path by that one; false, with the path left alone, when no readable file has it.
bool ResolveConfiguredFile(const std::string& folder, std::string& path);

// A list of folders with ":" between them, without the folder; a positive position then puts it first, a
// negative one last.
std::string EditPathList(const std::string& list, const std::string& folder, int position);
