#include "datamodel/adapters/dbase/DbfMemoFile.h"

#include <algorithm>

#include "datamodel/values/ByteFields.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {
namespace {

// Number of the next free block and size of a block
constexpr std::size_t headerLength = 512;
constexpr std::uint16_t newBlockSize = 128;
// Before a text: its type and its length
constexpr std::size_t textStart = 8;
constexpr std::uint32_t textType = 1;

}  // namespace

bool DbfMemoFile::Create(const std::string& path) {
    std::string header(headerLength, '\0');
    SetBig32(header, 0, headerLength / newBlockSize);
    SetBig16(header, 6, newBlockSize);
    return Platform::WriteFileSafely(path, header);
}

bool DbfMemoFile::Open(const std::string& path, Platform::SharedFile::Access access) {
    std::string header;
    if (!m_file.Open(path, access) || !m_file.Read(0, textStart, header)) return false;
    m_blockSize = GetBig16(header, 6);
    return m_blockSize != 0;
}

std::optional<std::string> DbfMemoFile::Read(std::uint32_t block) const {
    const std::uint64_t offset = block * m_blockSize;
    std::string head, text;
    if (offset < textStart || !m_file.Read(offset, textStart, head)) return {};
    if (GetBig32(head, 0) != textType || !m_file.Read(offset + textStart, GetBig32(head, 4), text)) return {};
    return text;
}

std::uint32_t DbfMemoFile::Append(std::string_view text) {
    std::string header;
    if (!m_file.Read(0, textStart, header)) return 0;
    const std::uint64_t size = m_file.GetSize();
    // Whatever the header says, nothing that is there is written over, and no gap is left.
    const std::uint64_t block = (std::max<std::uint64_t>(size, headerLength) + m_blockSize - 1) / m_blockSize;
    const std::uint64_t next = block + (textStart + text.size() + m_blockSize - 1) / m_blockSize;
    if (next > UINT32_MAX || text.size() > UINT32_MAX) return 0;

    std::string bytes(static_cast<std::size_t>((next - block) * m_blockSize), '\0');
    SetBig32(bytes, 0, textType);
    SetBig32(bytes, 4, static_cast<std::uint32_t>(text.size()));
    bytes.replace(textStart, text.size(), text);
    SetBig32(header, 0, static_cast<std::uint32_t>(next));
    if (m_file.Write(block * m_blockSize, bytes) && m_file.Write(0, header) && m_file.Sync())
        return static_cast<std::uint32_t>(block);
    m_file.SetSize(size);
    return 0;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
