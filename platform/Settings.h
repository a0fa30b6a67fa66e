#pragma once

// Settings that an administrator or a user stored; the suite only reads them. A setting has a key path and a
// name. They lie in text files: a line "[key path]" starts a section, "name = value" lines follow it, lines
// that begin with "#" or ";" are remarks. Key paths and names are compared without regard to ASCII letter
// case, and "\" and "/" in a key path mean the same.
//   machine: /etc/dental-dicom-suite/settings.ini, which only the administrator may write
//   user:    dental-dicom-suite/settings.ini in the user's configuration folder

#include <optional>
#include <string>

namespace Platform {

// The stored text; nothing when the file, the section or the name is missing.
std::optional<std::string> ReadMachineSetting(const std::string& keyPath, const std::string& name);
std::optional<std::string> ReadUserSetting(const std::string& keyPath, const std::string& name);

// The same over a given file; the two functions above read through it.
std::optional<std::string> ReadSettingFrom(const std::string& file, const std::string& keyPath,
                                           const std::string& name);

// The suite's own folder in the user's configuration folder; it need not exist.
std::string UserSettingsFolder();
// Where the user's desktop looks for what programs add to it.
std::string UserDataFolder();

}  // namespace Platform
