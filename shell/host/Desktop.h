#pragma once

// What makes a registration true on this desktop, whose file managers read no registry: an entry that names
// the program as the maker of thumbnails, and a link to the module among the extensions of Caja.

#include <filesystem>

namespace Kestrin {

class Desktop {
  public:
    // The folder of the program. The environment may name another folder for the link than Caja's own, in
    // KESTRIN_EXTENSION_DIR.
    explicit Desktop(const std::filesystem::path& programFolder);

    const std::filesystem::path& GetThumbnailerEntry() const { return m_entry; }
    // In Caja's own folder: it serves all users, and mostly only the administrator may change it.
    const std::filesystem::path& GetSharedLink() const { return m_sharedLink; }
    // In a folder of the user's, where Caja looks only when CAJA_EXTENSION_DIRS names it.
    const std::filesystem::path& GetOwnLink() const { return m_ownLink; }

    bool AddThumbnailer() const;
    // An older link is replaced, a file in its place never.
    bool LinkModule(const std::filesystem::path& link) const;

    // Both are true also when there is nothing to remove.
    bool RemoveThumbnailer() const;
    static bool UnlinkModule(const std::filesystem::path& link);

  private:
    std::filesystem::path m_program;
    std::filesystem::path m_entry;
    std::filesystem::path m_module;
    std::filesystem::path m_sharedLink;
    std::filesystem::path m_ownLink;
};

// As one word for a shell.
std::string QuoteWord(const std::string& text);

}  // namespace Kestrin
