#include "shell/Registry.h"

#include <filesystem>
#include <fstream>
#include <string_view>

#include "platform/FileIo.h"

namespace Kestrin {
namespace {

namespace fs = std::filesystem;

constexpr char defaultName[] = "@";

// Data with line feeds goes on in lines that begin with a blank.
std::string ToLines(std::string_view data) {
    std::string lines;
    for (const char c : data) lines += c == '\n' ? "\n " : std::string(1, c);
    return lines + "\n";
}

}  // namespace

bool Registry::Open() {
    m_keys.clear();
    std::error_code error;
    const fs::file_status status = fs::status(m_file, error);
    if (status.type() == fs::file_type::not_found) return true;
    // Saving would replace a file that is marked read-only, and the administrator could even open it.
    const bool isReadOnly = (status.permissions() & fs::perms::owner_write) == fs::perms::none;
    if (isReadOnly || !Platform::OpenFile(m_file, "r+")) return false;

    std::ifstream stream(m_file);
    Values* values = nullptr;
    std::string* data = nullptr;
    for (std::string line; std::getline(stream, line);) {
        const std::size_t equals = line.find('=');
        if (line.starts_with(' ')) {
            if (data) *data += "\n" + line.substr(1);
        } else if (line.starts_with('[') && line.ends_with(']')) {
            values = &m_keys[line.substr(1, line.size() - 2)];
        } else if (values && equals != line.npos) {
            const std::string name = line.substr(0, equals);
            data = &(*values)[name == defaultName ? "" : name];
            *data = line.substr(equals + 1);
        }
    }
    return stream.eof();
}

bool Registry::Save() const {
    std::string text;
    for (const auto& [key, values] : m_keys) {
        text += "[" + key + "]\n";
        for (const auto& [name, data] : values)
            text += (name.empty() ? defaultName : name) + "=" + ToLines(data);
    }
    std::error_code error;
    fs::create_directories(fs::path(m_file).parent_path(), error);
    return Platform::WriteFileSafely(m_file, text);
}

void Registry::CreateKey(const std::string& key) {
    for (std::size_t end = key.find('\\'); end != key.npos; end = key.find('\\', end + 1))
        m_keys.try_emplace(key.substr(0, end));
    m_keys.try_emplace(key);
}

void Registry::SetValue(const std::string& key, const std::string& name, const std::string& data) {
    CreateKey(key);
    m_keys[key][name] = data;
}

void Registry::DeleteKey(const std::string& key) {
    std::erase_if(m_keys, [&key](const auto& entry) {
        return entry.first == key || entry.first.starts_with(key + "\\");
    });
}

bool Registry::DeleteValue(const std::string& key, const std::string& name) {
    const auto found = m_keys.find(key);
    return found != m_keys.end() && found->second.erase(name) != 0;
}

}  // namespace Kestrin
