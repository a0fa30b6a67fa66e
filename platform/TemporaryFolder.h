#pragma once

// Room for files that are needed for a moment and that other users must not see.

#include <string>

namespace Platform {

// The user's temporary folder, which others may share. Always an absolute path.
std::string UserTemporaryFolder();

// A new folder in it that only this user can enter. It disappears with the object, whatever lies in it.
class PrivateFolder {
  public:
    PrivateFolder();
    ~PrivateFolder() { Remove(); }
    PrivateFolder(const PrivateFolder&) = delete;
    PrivateFolder& operator=(const PrivateFolder&) = delete;

    // Empty when the folder could not be made, and once it is removed.
    const std::string& Path() const { return m_path; }
    // False when something stays behind.
    bool Remove();

  private:
    std::string m_path;
};

}  // namespace Platform
