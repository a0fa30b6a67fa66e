#pragma once

// Numbers at fixed places of a block of bytes. The places must lie within the block.

#include <cstdint>
#include <string>
#include <string_view>

namespace BrelmontDental::DataModule {

inline std::uint8_t GetByte(std::string_view block, std::size_t offset) {
    return static_cast<std::uint8_t>(block[offset]);
}
inline std::uint16_t GetLittle16(std::string_view block, std::size_t offset) {
    return static_cast<std::uint16_t>(GetByte(block, offset) | GetByte(block, offset + 1) << 8);
}
inline std::uint32_t GetLittle32(std::string_view block, std::size_t offset) {
    return GetLittle16(block, offset) | std::uint32_t{GetLittle16(block, offset + 2)} << 16;
}
inline std::uint16_t GetBig16(std::string_view block, std::size_t offset) {
    return static_cast<std::uint16_t>(GetByte(block, offset) << 8 | GetByte(block, offset + 1));
}
inline std::uint32_t GetBig32(std::string_view block, std::size_t offset) {
    return std::uint32_t{GetBig16(block, offset)} << 16 | GetBig16(block, offset + 2);
}

inline void SetByte(std::string& block, std::size_t offset, unsigned int value) {
    block[offset] = static_cast<char>(value);
}
inline void SetLittle16(std::string& block, std::size_t offset, std::uint16_t value) {
    SetByte(block, offset, value);
    SetByte(block, offset + 1, value >> 8);
}
inline void SetLittle32(std::string& block, std::size_t offset, std::uint32_t value) {
    SetLittle16(block, offset, static_cast<std::uint16_t>(value));
    SetLittle16(block, offset + 2, static_cast<std::uint16_t>(value >> 16));
}
inline void SetBig16(std::string& block, std::size_t offset, std::uint16_t value) {
    SetByte(block, offset, value >> 8);
    SetByte(block, offset + 1, value);
}
inline void SetBig32(std::string& block, std::size_t offset, std::uint32_t value) {
    SetBig16(block, offset, static_cast<std::uint16_t>(value >> 16));
    SetBig16(block, offset + 2, static_cast<std::uint16_t>(value));
}

}  // namespace BrelmontDental::DataModule
