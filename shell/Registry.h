#pragma once

// A tree of keys with named texts, kept in one file. A key is named by its path, with backslashes; the value
// without a name is its default.
//
//     [HKEY_CLASSES_ROOT\.dcm]
//     @=DicomDataset

#include <map>
#include <string>

namespace Kestrin {

class Registry {
  public:
    explicit Registry(std::string file) : m_file(std::move(file)) {}

    // Reads the file, to change it; a missing one has no keys. False when it may not be read and written.
    bool Open();
    // All changes reach the file, or none.
    bool Save() const;

    // Both make the key, and those above it, where they are missing.
    void CreateKey(const std::string& key);
    void SetValue(const std::string& key, const std::string& name, const std::string& data);

    // With everything below it.
    void DeleteKey(const std::string& key);
    // False when there is no such value.
    bool DeleteValue(const std::string& key, const std::string& name);

  private:
    using Values = std::map<std::string, std::string>;

    std::string m_file;
    std::map<std::string, Values> m_keys;
};

}  // namespace Kestrin
