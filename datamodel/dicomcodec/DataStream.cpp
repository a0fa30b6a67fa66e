#include "datamodel/dicomcodec/DataStream.h"

#include <zlib.h>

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

std::shared_ptr<MemoryDataStream> InflateDataStream(const IDataStream& source, std::uint64_t offset,
                                                    std::uint64_t limit) {
    constexpr std::size_t blockSize = 1 << 18;
    auto result = std::make_shared<MemoryDataStream>();
    std::string head(static_cast<std::size_t>(offset), '\0');
    if (!source.ReadExactly(0, head.data(), head.size())) return nullptr;
    result->Append(std::move(head));

    z_stream zip{};
    if (inflateInit2(&zip, -MAX_WBITS) != Z_OK) return nullptr;
    const std::unique_ptr<z_stream, int (*)(z_stream*)> owner(&zip, inflateEnd);
    std::string input(blockSize, '\0');
    std::string output(blockSize, '\0');
    int status = Z_OK;
    while (status != Z_STREAM_END) {
        if (zip.avail_in == 0) {
            const std::size_t count = source.ReadAt(offset, input.data(), input.size());
            offset += count;
            zip.next_in = reinterpret_cast<Bytef*>(input.data());
            zip.avail_in = static_cast<uInt>(count);
        }
        zip.next_out = reinterpret_cast<Bytef*>(output.data());
        zip.avail_out = static_cast<uInt>(output.size());
        status = inflate(&zip, Z_NO_FLUSH);
        if (status != Z_OK && status != Z_STREAM_END) return nullptr;
        result->Append(output.substr(0, output.size() - zip.avail_out));
        if (result->GetSize() > limit) return nullptr;
    }
    return result;
}

}  // namespace BrelmontDental::DataModule
