#include "datamodel/dicomcodec/DataStream.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace BrelmontDental::DataModule {

std::shared_ptr<FileInputDataStream> FileInputDataStream::Open(const std::string& path) {
    std::uint64_t size = 0;
    Platform::File file = Platform::OpenFile(path, "rb");
    if (!file || !Platform::GetFileSize(file.get(), size)) return nullptr;
    return std::shared_ptr<FileInputDataStream>(new FileInputDataStream(std::move(file), size));
}

std::size_t FileInputDataStream::ReadAt(std::uint64_t offset, void* buffer, std::size_t size) const {
    return Platform::ReadFileAt(m_file.get(), offset, buffer, size);
}

std::uint64_t MemoryDataStream::Append(std::string block) {
    const auto owner = std::make_shared<const std::string>(std::move(block));
    return Append(owner, *owner);
}

std::uint64_t MemoryDataStream::Append(std::shared_ptr<const void> owner, std::string_view bytes) {
    const std::uint64_t offset = m_size;
    m_size += bytes.size();
    if (!bytes.empty()) m_blocks.push_back({offset, std::move(owner), bytes});
    return offset;
}

std::size_t MemoryDataStream::ReadAt(std::uint64_t offset, void* buffer, std::size_t size) const {
    if (offset >= m_size) return 0;
    auto block =
        std::upper_bound(m_blocks.begin(), m_blocks.end(), offset,
                         [](std::uint64_t place, const Block& other) { return place < other.offset; });
    std::size_t done = 0;
    for (--block; block != m_blocks.end() && done < size; ++block) {
        const std::size_t start = static_cast<std::size_t>(offset + done - block->offset);
        const std::size_t count = std::min(size - done, block->bytes.size() - start);
        std::memcpy(static_cast<char*>(buffer) + done, block->bytes.data() + start, count);
        done += count;
    }
    return done;
}

}  // namespace BrelmontDental::DataModule
