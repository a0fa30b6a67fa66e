#pragma once

// Raw bytes: pixel data, look-up tables, documents. SmartBuffer is the block that a reader or codec fills;
// PointerDataType is the value that holds a filled block. Copies of a value share the bytes, so copying a
// row never copies pixels, and the last one frees them.
//
//     SmartBuffer buffer;
//     if (buffer.LoadFile(path)) value.SetBuffer(std::move(buffer));

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace BrelmontDental::DataModule {

// A byte block that grows. Four zero bytes follow the data, so a text in it is terminated.
class SmartBuffer {
  public:
    // Larger blocks are refused: no file of ours needs them, and a length from a broken file may say
    // anything.
    static constexpr std::size_t MaxSize = std::size_t{1} << 36;

    SmartBuffer() = default;
    // Empty when there is no memory.
    explicit SmartBuffer(std::size_t size) { Resize(size); }
    SmartBuffer(SmartBuffer&& other) noexcept { *this = std::move(other); }
    SmartBuffer& operator=(SmartBuffer&& other) noexcept;

    // Gives the data, or null and an empty buffer when there is no memory. The content is lost when the
    // block has to grow, and new bytes are not set. A size of 0 changes nothing.
    std::uint8_t* Resize(std::size_t size);
    // Frees the block.
    void Release() { *this = SmartBuffer(); }
    // Hands the block over and leaves the buffer empty.
    std::unique_ptr<std::uint8_t[]> Detach();

    std::uint8_t* GetData() { return m_data.get(); }
    const std::uint8_t* GetData() const { return m_data.get(); }
    std::size_t GetSize() const { return m_size; }
    std::span<const std::uint8_t> GetBytes() const { return {m_data.get(), m_size}; }

    // The whole file. False, and an empty buffer, for everything that is not a regular file with something
    // in it that can be read to its end.
    bool LoadFile(const std::string& path);
    // Replaces the file only when all bytes are safely written. False for an empty buffer.
    bool SaveFile(const std::string& path) const;

  private:
    std::unique_ptr<std::uint8_t[]> m_data;
    std::size_t m_capacity = 0;
    std::size_t m_size = 0;
};

class PointerDataType {
  public:
    PointerDataType() = default;
    explicit PointerDataType(SmartBuffer buffer) { SetBuffer(std::move(buffer)); }
    PointerDataType(std::shared_ptr<std::uint8_t[]> block, std::size_t size) {
        SetBuffer(std::move(block), size);
    }

    // These replace the bytes and reset the flags. A std::unique_ptr will do as a block.
    void SetBuffer(std::shared_ptr<std::uint8_t[]> block, std::size_t size);
    void SetBuffer(SmartBuffer buffer);
    void SetBytes(std::string_view bytes);
    void Reset() { *this = PointerDataType(); }

    // Some of the bytes as a value of their own, for example one colour plane; it keeps the whole block
    // alive. Null when they do not lie within this value.
    PointerDataType GetPart(std::size_t offset, std::size_t size) const;

    bool IsNull() const { return !m_data; }
    const std::uint8_t* GetBuffer() const { return m_data.get(); }
    std::size_t GetSize() const { return m_size; }
    std::span<const std::uint8_t> GetBytes() const { return {m_data.get(), m_size}; }
    std::string ToByteString() const { return {m_data.get(), m_data.get() + m_size}; }

    // Size, address and a hex dump of the first bytes, 16 in a line; the indent goes before every line but
    // the first.
    std::string Describe(std::size_t lineCount = 1, const std::string& indent = {}) const;

    bool IsModified() const { return m_modified; }
    void SetModified(bool modified) { m_modified = modified; }
    // The bytes are 16-bit words (OW), not single bytes (OB).
    bool IsWordData() const { return m_wordData; }
    void SetWordData(bool wordData) { m_wordData = wordData; }

  private:
    std::shared_ptr<std::uint8_t[]> m_data;
    std::size_t m_size = 0;
    bool m_modified = false;
    bool m_wordData = false;
};

// As items of a list
inline bool IsItemEmpty(const PointerDataType& item) { return item.IsNull(); }
inline void ClearItem(PointerDataType& item) { item.Reset(); }
inline std::string GetItemDisplayText(const PointerDataType& item) { return item.Describe(); }

}  // namespace BrelmontDental::DataModule
