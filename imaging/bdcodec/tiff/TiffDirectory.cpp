#include "imaging/bdcodec/tiff/TiffDirectory.h"

namespace {

constexpr std::size_t EntryBytes = 12;
constexpr std::uint32_t SubfileType = 255;
constexpr std::uint32_t ImageDescription = 270;
constexpr std::uint32_t Ascii = 2;

// 0 beyond the end of the file.
std::uint32_t Read(std::span<const std::uint8_t> file, std::size_t offset, std::size_t bytes,
                   bool isBigEndian = false) {
    if (offset > file.size() || file.size() - offset < bytes) return 0;
    std::uint32_t value = 0;
    for (std::size_t i = 0; i < bytes; ++i) {
        value |= std::uint32_t{file[offset + i]} << (8 * (isBigEndian ? bytes - 1 - i : i));
    }
    return value;
}

}  // namespace

std::span<const std::uint8_t> FindTiffDescription(std::span<const std::uint8_t> file) {
    if (Read(file, 0, 4) != 0x002A4949) return {};
    std::size_t directory = Read(file, 4, 4);
    // Directories may point back; there cannot be more of them than fit into the file.
    for (std::size_t left = file.size() / EntryBytes; directory != 0 && left > 0; --left) {
        const std::uint32_t entries = Read(file, directory, 2);
        for (std::size_t i = 0, entry = directory + 2; i < entries; ++i, entry += EntryBytes) {
            if (Read(file, entry, 2) != ImageDescription || Read(file, entry + 2, 2) != Ascii) continue;
            const std::size_t count = Read(file, entry + 4, 4);
            const std::size_t offset = count <= 4 ? entry + 8 : Read(file, entry + 8, 4);
            if (count < 2 || offset > file.size() || file.size() - offset < count) return {};
            return file.subspan(offset, count);
        }
        directory = Read(file, directory + 2 + entries * EntryBytes, 4);
    }
    return {};
}

bool IsOldTiffPage(std::span<const std::uint8_t> file, std::size_t directory) {
    const bool isBigEndian = !file.empty() && file[0] == 'M';
    const std::uint32_t entries = Read(file, directory, 2, isBigEndian);
    for (std::size_t i = 0, entry = directory + 2; i < entries; ++i, entry += EntryBytes) {
        if (Read(file, entry, 2, isBigEndian) == SubfileType)
            return Read(file, entry + 8, 2, isBigEndian) <= 1;
    }
    return false;
}
