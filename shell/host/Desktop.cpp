#include "shell/host/Desktop.h"

#include <cstdlib>

#include "platform/FileIo.h"
#include "platform/Settings.h"

namespace Kestrin {
namespace {

namespace fs = std::filesystem;

constexpr char moduleName[] = "libcaja-kestrin.so";
// The desktop takes files named *.sc and *.cr for source code, whatever is in them. Those that are get no
// thumbnail from us, and keep their usual icon.
constexpr char fileTypes[] = "application/dicom;text/x-scala;text/x-crystal;";

fs::path GetExtensionFolder() {
    const char* const chosen = std::getenv("KESTRIN_EXTENSION_DIR");
    return chosen && *chosen ? chosen : CAJA_EXTENSION_FOLDER;
}

std::string Replace(const std::string& text, char special, const char* escape) {
    std::string result;
    for (const char c : text) result += c == special ? escape : std::string(1, c);
    return result;
}

// The desktop reads the line as a value of a key file, fills in the % fields, and splits it as a shell would.
std::string ToCommandWord(const std::string& path) {
    return Replace(Replace(Replace(QuoteWord(path), '%', "%%"), '\\', "\\\\"), '\n', "\\n");
}

}  // namespace

std::string QuoteWord(const std::string& text) { return "'" + Replace(text, '\'', "'\\''") + "'"; }

Desktop::Desktop(const fs::path& programFolder)
    : m_program(programFolder / "Kestrin"),
      m_entry(fs::path(Platform::UserDataFolder()) / "thumbnailers" / "Kestrin.thumbnailer"),
      m_module(programFolder / "caja" / moduleName),
      m_sharedLink(GetExtensionFolder() / moduleName),
      m_ownLink(fs::path(Platform::UserDataFolder()) / "Kestrin" / moduleName) {}

bool Desktop::AddThumbnailer() const {
    std::error_code error;
    fs::create_directories(m_entry.parent_path(), error);
    return Platform::WriteFileSafely(m_entry, "[Thumbnailer Entry]\nExec=" + ToCommandWord(m_program) +
                                                  " thumbnail %s %o %i\nMimeType=" + fileTypes + "\n");
}

bool Desktop::LinkModule(const fs::path& link) const {
    if (Platform::IsSameFile(link, m_module)) return true;
    if (!UnlinkModule(link)) return false;
    std::error_code error;
    fs::create_directories(link.parent_path(), error);
    fs::create_symlink(m_module, link, error);
    return !error;
}

bool Desktop::RemoveThumbnailer() const {
    std::error_code error;
    fs::remove(m_entry, error);
    return !error;
}

bool Desktop::UnlinkModule(const fs::path& link) {
    std::error_code error;
    return !fs::is_symlink(link, error) || fs::remove(link, error);
}

}  // namespace Kestrin
