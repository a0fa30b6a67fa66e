#include "platform/TemporaryFolder.h"

#include <cstdlib>
#include <filesystem>

namespace Platform {

std::string UserTemporaryFolder() {
    const char* folder = std::getenv("TMPDIR");
    return folder && folder[0] == '/' ? folder : "/tmp";
}

PrivateFolder::PrivateFolder() : m_path(UserTemporaryFolder() + "/dental-dicom-suite-XXXXXX") {
    if (!::mkdtemp(m_path.data())) m_path.clear();
}

bool PrivateFolder::Remove() {
    if (m_path.empty()) return true;
    std::error_code error;
    std::filesystem::remove_all(m_path, error);
    if (!error) m_path.clear();
    return !error;
}

}  // namespace Platform
