#pragma once

// The entries of a zip file in memory, bytes by name. Saving writes a new file and keeps the one before it as
// a backup, with ".old" after its name.

#include <map>
#include <string>
#include <vector>

class ZipMap {
  public:
    static constexpr std::size_t MaxNameLength = 255;

    // Replaces the entries by those of the file. False, and no entries, when the file cannot be read whole or
    // is unreasonably large.
    bool Load(const std::string& path);

    // On failure the file and its backup are as they were. Without entries there is no file afterwards, only
    // the backup.
    bool Save(const std::string& path) const;

    bool Contains(const std::string& name) const { return m_entries.contains(name); }
    // Leaves the output alone when there is no such entry.
    void Get(const std::string& name, std::string& bytes) const;
    // Replaces an entry of the same name. False for a name that a zip file cannot have.
    bool Put(const std::string& name, std::string bytes);
    // In ascending order
    std::vector<std::string> GetNames() const;

  private:
    std::map<std::string, std::string> m_entries;
};
