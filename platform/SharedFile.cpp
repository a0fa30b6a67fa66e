#include "platform/SharedFile.h"

#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <thread>

namespace Platform {

bool SharedFile::Open(const std::string& path, Access access) {
    m_access = access;
    m_file = OpenFile(path, access == Access::Read ? "rb" : "r+b");
    return m_file != nullptr;
}

bool SharedFile::Lock(int attempts) {
    const int kind = m_access == Access::Read ? LOCK_SH : LOCK_EX;
    for (int attempt = 0; attempt < attempts; ++attempt) {
        if (attempt > 0) std::this_thread::sleep_for(std::chrono::seconds(1));
        if (::flock(::fileno(m_file.get()), kind | LOCK_NB) == 0) return true;
        if (errno != EWOULDBLOCK && errno != EINTR) return false;
    }
    return false;
}

std::uint64_t SharedFile::GetSize() const {
    std::uint64_t size = 0;
    return m_file && GetFileSize(m_file.get(), size) ? size : 0;
}

bool SharedFile::Read(std::uint64_t offset, std::size_t size, std::string& out) const {
    const std::uint64_t end = GetSize();
    const std::uint64_t available = offset < end ? end - offset : 0;
    out.resize(available < size ? static_cast<std::size_t>(available) : size);
    out.resize(out.empty() ? 0 : ReadFileAt(m_file.get(), offset, out.data(), out.size()));
    return out.size() == size;
}

bool SharedFile::Write(std::uint64_t offset, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t count =
            ::pwrite(::fileno(m_file.get()), bytes.data(), bytes.size(), static_cast<off_t>(offset));
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        offset += static_cast<std::uint64_t>(count);
        bytes.remove_prefix(static_cast<std::size_t>(count));
    }
    return true;
}

bool SharedFile::SetSize(std::uint64_t size) {
    return ::ftruncate(::fileno(m_file.get()), static_cast<off_t>(size)) == 0;
}

bool SharedFile::Sync() { return ::fsync(::fileno(m_file.get())) == 0; }

}  // namespace Platform
