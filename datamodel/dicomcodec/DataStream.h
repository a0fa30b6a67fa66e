#pragma once

// Bytes that can be read at any place and in any order. A data set that was read from a stream keeps it, so
// that pixels and other long values are fetched only when somebody asks for them.

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/FileIo.h"

namespace BrelmontDental::DataModule {

class IDataStream {
  public:
    virtual ~IDataStream() = default;

    virtual std::uint64_t GetSize() const = 0;
    // Gives the number of bytes read, which is smaller than asked for only at the end of the stream or when
    // the medium fails.
    virtual std::size_t ReadAt(std::uint64_t offset, void* buffer, std::size_t size) const = 0;

    bool ReadExactly(std::uint64_t offset, void* buffer, std::size_t size) const {
        return ReadAt(offset, buffer, size) == size;
    }
};

class FileInputDataStream : public IDataStream {
  public:
    // Null when the name leads to no regular file that can be opened. The file stays readable when somebody
    // replaces it by a new one of the same name.
    static std::shared_ptr<FileInputDataStream> Open(const std::string& path);

    std::uint64_t GetSize() const override { return m_size; }
    std::size_t ReadAt(std::uint64_t offset, void* buffer, std::size_t size) const override;

  private:
    FileInputDataStream(Platform::File file, std::uint64_t size) : m_file(std::move(file)), m_size(size) {}

    Platform::File m_file;
    std::uint64_t m_size;
};

// Blocks of bytes, one after the other.
class MemoryDataStream : public IDataStream {
  public:
    MemoryDataStream() = default;
    explicit MemoryDataStream(std::string block) { Append(std::move(block)); }

    // Gives the offset of the block's first byte.
    std::uint64_t Append(std::string block);
    // The same without a copy: the owner keeps the bytes alive.
    std::uint64_t Append(std::shared_ptr<const void> owner, std::string_view bytes);

    std::uint64_t GetSize() const override { return m_size; }
    std::size_t ReadAt(std::uint64_t offset, void* buffer, std::size_t size) const override;

  private:
    struct Block {
        std::uint64_t offset;
        std::shared_ptr<const void> owner;
        std::string_view bytes;
    };
    std::vector<Block> m_blocks;
    std::uint64_t m_size = 0;
};

}  // namespace BrelmontDental::DataModule
