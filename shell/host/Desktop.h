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
    const std::filesystem::path& GetModule() const { return m_module; }
    const std::filesystem::path& GetModuleLink() const { return m_link; }

    bool AddThumbnailer() const;
    // Mostly only the administrator may. An older link is replaced, a file in its place never.
    bool LinkModule() const;

    // Both are true also when there is nothing to remove.
    bool RemoveThumbnailer() const;
    bool UnlinkModule() const;

  private:
    std::filesystem::path m_program;
    std::filesystem::path m_entry;
    std::filesystem::path m_module;
    std::filesystem::path m_link;
};

// As one word for a shell.
std::string QuoteWord(const std::string& text);

}  // namespace Kestrin
