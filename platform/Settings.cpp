#include "platform/Settings.h"

#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>

#include "platform/FileIo.h"

namespace Platform {
namespace {

constexpr char kFolder[] = "/dental-dicom-suite";
constexpr char kFile[] = "/settings.ini";

std::string Trim(const std::string& text) {
    const std::size_t first = text.find_first_not_of(" \t\r");
    if (first == std::string::npos) return {};
    return text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

std::string Fold(std::string text) {
    for (char& c : text) {
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
        if (c == '\\') c = '/';
    }
    return text;
}

std::string UserFolder(const char* variable, const char* belowHome) {
    if (const char* folder = std::getenv(variable); folder && folder[0] == '/') return folder;
    const char* home = std::getenv("HOME");
    if (!home || home[0] != '/') {
        const passwd* user = ::getpwuid(::getuid());
        home = user ? user->pw_dir : "";
    }
    return std::string(home) + belowHome;
}

}  // namespace

std::optional<std::string> ReadSettingFrom(const std::string& file, const std::string& keyPath,
                                           const std::string& name) {
    std::uint64_t size = 0;
    if (!GetFileSize(file, size)) return std::nullopt;
    std::ifstream stream(file);
    const std::string section = Fold(keyPath), wanted = Fold(name);
    bool inSection = false;
    for (std::string line; std::getline(stream, line);) {
        line = Trim(line);
        if (line.empty() || line[0] == '#' || line[0] == ';') continue;
        if (line.front() == '[' && line.back() == ']') {
            inSection = Fold(Trim(line.substr(1, line.size() - 2))) == section;
            continue;
        }
        const std::size_t equals = line.find('=');
        if (!inSection || equals == std::string::npos) continue;
        if (Fold(Trim(line.substr(0, equals))) == wanted) return Trim(line.substr(equals + 1));
    }
    return std::nullopt;
}

std::optional<std::string> ReadMachineSetting(const std::string& keyPath, const std::string& name) {
    return ReadSettingFrom(std::string("/etc") + kFolder + kFile, keyPath, name);
}

std::optional<std::string> ReadUserSetting(const std::string& keyPath, const std::string& name) {
    return ReadSettingFrom(UserSettingsFolder() + kFile, keyPath, name);
}

std::string UserSettingsFolder() { return UserFolder("XDG_CONFIG_HOME", "/.config") + kFolder; }

std::string UserDataFolder() { return UserFolder("XDG_DATA_HOME", "/.local/share"); }

}  // namespace Platform
