#include "platform/FileIo.h"

#include <fcntl.h>
#include <pthread.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <exception>

namespace Platform {
namespace {

// A writer over a file descriptor with one block of buffering; remembers the first failure.
class DescriptorWriter final : public SafeFileWriter {
  public:
    explicit DescriptorWriter(int descriptor) : m_descriptor(descriptor) { m_block.reserve(kBlock); }

    bool Write(const void* data, std::size_t size) override {
        if (m_failed) return false;
        m_position += size;
        if (m_block.size() + size <= kBlock) {
            m_block.append(static_cast<const char*>(data), size);
            return true;
        }
        return Flush() && WriteAll(static_cast<const char*>(data), size);
    }

    bool Seek(std::uint64_t offset) override {
        if (!Flush()) return false;
        if (::lseek(m_descriptor, static_cast<off_t>(offset), SEEK_SET) < 0) return Fail();
        m_position = offset;
        return true;
    }

    std::uint64_t Tell() const override { return m_position; }

    bool Flush() {
        if (m_failed) return false;
        const bool written = WriteAll(m_block.data(), m_block.size());
        m_block.clear();
        return written;
    }

  private:
    static constexpr std::size_t kBlock = 1 << 18;

    bool WriteAll(const char* data, std::size_t size) {
        while (size > 0) {
            const ssize_t written = ::write(m_descriptor, data, size);
            if (written < 0 && errno == EINTR) continue;
            if (written <= 0) return Fail();
            data += written;
            size -= static_cast<std::size_t>(written);
        }
        return true;
    }

    bool Fail() {
        m_failed = true;
        return false;
    }

    int m_descriptor;
    std::string m_block;
    std::uint64_t m_position = 0;
    bool m_failed = false;
};

// A write past the limit that the process has for files would end the process, with a part of the file left
// behind. While this object lives such a write only fails.
class FileSizeSignalBlock {
  public:
    FileSizeSignalBlock() {
        ::sigemptyset(&m_signal);
        ::sigaddset(&m_signal, SIGXFSZ);
        ::pthread_sigmask(SIG_BLOCK, &m_signal, &m_previous);
    }
    ~FileSizeSignalBlock() {
        // The signal of a write that failed waits, and would come as soon as it may.
        const timespec noTime{};
        if (::sigismember(&m_previous, SIGXFSZ) == 0) ::sigtimedwait(&m_signal, nullptr, &noTime);
        ::pthread_sigmask(SIG_SETMASK, &m_previous, nullptr);
    }
    FileSizeSignalBlock(const FileSizeSignalBlock&) = delete;
    FileSizeSignalBlock& operator=(const FileSizeSignalBlock&) = delete;

  private:
    sigset_t m_signal;
    sigset_t m_previous;
};

bool RunWriter(int descriptor, const std::function<bool(SafeFileWriter&)>& writer) {
    const FileSizeSignalBlock block;
    try {
        DescriptorWriter output(descriptor);
        return writer(output) && output.Flush();
    } catch (const std::exception&) {
        return false;
    }
}

bool WriteDirectly(const std::string& path, const std::function<bool(SafeFileWriter&)>& writer) {
    const int descriptor = ::open(path.c_str(), O_WRONLY | O_CLOEXEC);
    if (descriptor < 0) return false;
    const bool written = RunWriter(descriptor, writer);
    return ::close(descriptor) == 0 && written;
}

// The permissions that a newly created file gets; mkstemp gives only the owner's.
mode_t NewFileMode() {
    // The mask can only be read by setting it, which is not safe with several threads; procfs has it too.
    mode_t mask = 022;
    if (File status{std::fopen("/proc/self/status", "re")}) {
        char line[256];
        unsigned value = 0;
        while (std::fgets(line, sizeof line, status.get())) {
            if (std::sscanf(line, "Umask: %o", &value) == 1) mask = value;
        }
    }
    return 0666 & ~mask;
}

// A file renamed into a folder survives a power cut only when the folder is synced as well. Some file
// systems cannot do that; the file is complete there all the same.
void SyncFolder(const std::string& folder) {
    const int descriptor = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (descriptor < 0) return;
    ::fsync(descriptor);
    ::close(descriptor);
}

}  // namespace

std::FILE* FOpenUtf8(const std::string& path, const char* mode) {
    struct stat info {};
    const bool exists = ::stat(path.c_str(), &info) == 0;
    if (exists && !S_ISREG(info.st_mode)) return nullptr;
    return std::fopen(path.c_str(), (std::string(mode) + 'e').c_str());
}

bool GetFileSize(const std::string& path, std::uint64_t& size) {
    struct stat info {};
    if (::stat(path.c_str(), &info) != 0 || !S_ISREG(info.st_mode)) return false;
    size = static_cast<std::uint64_t>(info.st_size);
    return true;
}

bool GetFileSize(std::FILE* file, std::uint64_t& size) {
    struct stat info {};
    if (::fstat(::fileno(file), &info) != 0) return false;
    size = static_cast<std::uint64_t>(info.st_size);
    return true;
}

std::size_t ReadFileAt(std::FILE* file, std::uint64_t offset, void* buffer, std::size_t size) {
    std::size_t done = 0;
    while (done < size) {
        const ssize_t count = ::pread(::fileno(file), static_cast<char*>(buffer) + done, size - done,
                                      static_cast<off_t>(offset + done));
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) break;
        done += static_cast<std::size_t>(count);
    }
    return done;
}

bool IsSameFile(const std::string& first, const std::string& second) {
    struct stat a {
    }, b{};
    return ::stat(first.c_str(), &a) == 0 && ::stat(second.c_str(), &b) == 0 && a.st_dev == b.st_dev &&
           a.st_ino == b.st_ino;
}

bool WriteFileSafely(const std::string& path, const std::function<bool(SafeFileWriter&)>& writer) {
    std::string target = path;
    struct stat info {};
    const bool exists = ::stat(path.c_str(), &info) == 0;
    if (exists) {
        if (S_ISDIR(info.st_mode)) return false;
        if (!S_ISREG(info.st_mode)) return WriteDirectly(path, writer);
        if (::access(path.c_str(), W_OK) != 0) return false;
        char* resolved = ::realpath(path.c_str(), nullptr);
        if (!resolved) return false;
        target = resolved;
        std::free(resolved);
    }
    const std::size_t slash = target.rfind('/');
    const std::string folder = slash == std::string::npos ? "." : target.substr(0, slash + 1);
    std::string temporary = (slash == std::string::npos ? "" : folder) + ".write-XXXXXX";
    const int descriptor = ::mkostemp(temporary.data(), O_CLOEXEC);
    if (descriptor < 0) return false;

    bool done = RunWriter(descriptor, writer);
    done = done && ::fchmod(descriptor, exists ? info.st_mode & 07777 : NewFileMode()) == 0;
    done = done && ::fsync(descriptor) == 0;
    done = ::close(descriptor) == 0 && done;
    done = done && std::rename(temporary.c_str(), target.c_str()) == 0;
    if (!done) {
        ::unlink(temporary.c_str());
        return false;
    }
    SyncFolder(folder);
    return true;
}

bool WriteFileSafely(const std::string& path, std::string_view content) {
    return WriteFileSafely(
        path, [content](SafeFileWriter& file) { return file.Write(content.data(), content.size()); });
}

bool WriteFileSafely(const std::string& path, std::span<const std::byte> content) {
    return WriteFileSafely(
        path, [content](SafeFileWriter& file) { return file.Write(content.data(), content.size()); });
}

}  // namespace Platform
