#include "datamodel/values/PointerData.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <new>
#include <utility>

#include "datamodel/values/Numbers.h"
#include "datamodel/values/TextUtils.h"
#include "platform/FileIo.h"

namespace BrelmontDental::DataModule {

namespace {

constexpr std::size_t terminatorSize = 4;

}  // namespace

SmartBuffer& SmartBuffer::operator=(SmartBuffer&& other) noexcept {
    m_data = std::move(other.m_data);
    m_capacity = std::exchange(other.m_capacity, 0);
    m_size = std::exchange(other.m_size, 0);
    return *this;
}

std::uint8_t* SmartBuffer::Resize(std::size_t size) {
    if (size == 0) return m_data.get();
    if (size > MaxSize) {
        Release();
        return nullptr;
    }
    if (m_capacity < size + terminatorSize) {
        Release();
        m_data.reset(new (std::nothrow) std::uint8_t[size + terminatorSize]);
        if (!m_data) return nullptr;
        m_capacity = size + terminatorSize;
    }
    std::memset(m_data.get() + size, 0, terminatorSize);
    m_size = size;
    return m_data.get();
}

std::unique_ptr<std::uint8_t[]> SmartBuffer::Detach() {
    m_capacity = 0;
    m_size = 0;
    return std::move(m_data);
}

bool SmartBuffer::LoadFile(const std::string& path) {
    Release();
    const Platform::File file = Platform::OpenFile(path, "rb");
    if (!file || fseeko(file.get(), 0, SEEK_END) != 0) return false;
    const off_t length = ftello(file.get());
    if (length <= 0 || fseeko(file.get(), 0, SEEK_SET) != 0) return false;
    const auto size = static_cast<std::size_t>(length);
    if (Resize(size) && std::fread(m_data.get(), 1, size, file.get()) == size) return true;
    Release();
    return false;
}

bool SmartBuffer::SaveFile(const std::string& path) const {
    return m_size != 0 && !path.empty() && Platform::WriteFileSafely(path, std::as_bytes(GetBytes()));
}

void PointerDataType::SetBuffer(std::shared_ptr<std::uint8_t[]> block, std::size_t size) {
    m_size = block ? size : 0;
    m_data = std::move(block);
    m_modified = false;
    m_wordData = false;
}

void PointerDataType::SetBuffer(SmartBuffer buffer) {
    const std::size_t size = buffer.GetSize();
    SetBuffer(buffer.Detach(), size);
}

void PointerDataType::SetBytes(std::string_view bytes) {
    SmartBuffer buffer(bytes.size());
    if (buffer.GetData()) std::memcpy(buffer.GetData(), bytes.data(), bytes.size());
    SetBuffer(std::move(buffer));
}

PointerDataType PointerDataType::GetPart(std::size_t offset, std::size_t size) const {
    if (!m_data || offset > m_size || size > m_size - offset) return {};
    PointerDataType part(std::shared_ptr<std::uint8_t[]>(m_data, m_data.get() + offset), size);
    part.m_modified = m_modified;
    part.m_wordData = m_wordData;
    return part;
}

std::string PointerDataType::Describe(std::size_t lineCount, const std::string& indent) const {
    std::string text = IntToString(m_size) + " bytes @ 0x" +
                       IntToString(reinterpret_cast<std::uintptr_t>(m_data.get()), true);
    if (m_size == 0) return text;
    text += lineCount == 1 ? " : " : " :\n" + indent;
    for (std::size_t line = 0; line < lineCount; ++line) {
        if (line != 0) text += "\n" + indent;
        text += HexDumpLine(line, m_data.get(), m_size, {});
    }
    return text;
}

}  // namespace BrelmontDental::DataModule
