#include "imaging/bdcodec/BDCodecUtils.h"

#include <new>

#include "platform/FileIo.h"

bool BDCodecUtils::FileToMemory::Read(const std::string& path) {
    m_bytes.clear();
    const Platform::File file = Platform::OpenFile(path, "rb");
    std::uint64_t size = 0;
    if (!file || !Platform::GetFileSize(path, size) || size > m_bytes.max_size()) return false;
    try {
        m_bytes.resize(size);
    } catch (const std::bad_alloc&) {
        return false;
    }
    if (std::fread(m_bytes.data(), 1, m_bytes.size(), file.get()) != m_bytes.size()) m_bytes.clear();
    return !m_bytes.empty();
}

bool BDCodecUtils::CanHoldImage(std::size_t fileBytes, std::size_t imageBytes) {
    constexpr std::size_t unquestioned = std::size_t{64} << 20;
    constexpr std::size_t highestRatio = 4096;  // only an image of one colour comes near it
    return imageBytes <= unquestioned || imageBytes / highestRatio <= fileBytes;
}

bool WriteStringToFile(const std::string& path, const std::string& text) {
    return !path.empty() && !text.empty() && Platform::WriteFileSafely(path, text);
}

bool ReadFileToString(const std::string& path, std::string& text) {
    BDCodecUtils::FileToMemory file;
    if (!file.Read(path)) return false;
    text.assign(reinterpret_cast<const char*>(file.GetData()), file.GetSize());
    return true;
}
