#include "imaging/bdcodec/DicomImageParser.h"

#include <algorithm>
#include <array>
#include <string_view>
#include <utility>

#include "imaging/bdcodec/BDBuffer.h"

using namespace std::string_view_literals;

namespace {

constexpr std::uint32_t UndefinedLength = 0xFFFFFFFF;
constexpr std::uint16_t ItemGroup = 0xFFFE;
constexpr std::uint16_t Item = 0xE000;
constexpr std::uint16_t ItemEnd = 0xE00D;
constexpr std::uint16_t SequenceEnd = 0xE0DD;
constexpr int MaxDepth = 32;

std::uint16_t SwapBytes(std::uint16_t value) { return static_cast<std::uint16_t>(value << 8 | value >> 8); }

bool IsLetter(char character) { return character >= 'A' && character <= 'Z'; }

bool HasLongLength(std::string_view representation) {
    constexpr std::array<std::string_view, 13> known = {"OB", "OD", "OF", "OL", "OV", "OW", "SQ",
                                                        "SV", "UC", "UN", "UR", "UT", "UV"};
    return std::ranges::find(known, representation) != known.end();
}

}  // namespace

bool DicomImageParser::Open(const std::string& path) {
    m_file = Platform::OpenFile(path, "rb");
    if (!m_file || !Platform::GetFileSize(path, m_size) || !FindStart()) return false;
    ParseElements(m_size, &image, 0);
    return image.HasFormat() || icon.HasFormat();
}

bool DicomImageParser::Seek(std::uint64_t position) {
    m_position = position;
    return position <= m_size && fseeko(m_file.get(), static_cast<off_t>(position), SEEK_SET) == 0;
}

bool DicomImageParser::ReadBytes(void* data, std::size_t size) {
    m_position += size;
    return std::fread(data, 1, size, m_file.get()) == size;
}

bool DicomImageParser::FindStart() {
    constexpr std::uint64_t preambleBytes = 128;
    std::array<char, 4> magic{};
    if (Seek(preambleBytes) && ReadBytes(magic.data(), magic.size()) &&
        std::string_view(magic.data(), magic.size()) == "DICM") {
        return true;
    }
    // Without a preamble the file starts with group 0002 or 0008.
    std::array<std::uint8_t, 2> group{};
    if (!Seek(0) || !ReadBytes(group.data(), group.size())) return false;
    const int sum = group[0] + group[1];
    m_isBigEndian = group[0] == 0;
    return (group[0] == 0 || group[1] == 0) && (sum == 2 || sum == 8) && Seek(0);
}

std::uint32_t DicomImageParser::ReadNumber(int bytes) {
    std::array<std::uint8_t, 4> data{};
    if (!ReadBytes(data.data(), bytes)) return 0;
    std::uint32_t value = 0;
    for (int i = 0; i < bytes; ++i) value = value << 8 | data[m_isBigEndian ? i : bytes - 1 - i];
    return value;
}

bool DicomImageParser::ReadElement(Element& element) {
    element.group = static_cast<std::uint16_t>(ReadNumber(2));
    // The group of meta information is little-endian in every file.
    if (m_announcesBigEndian && !m_isBigEndian && element.group != 0x0002) {
        m_isBigEndian = true;
        element.group = SwapBytes(element.group);
    }
    element.element = static_cast<std::uint16_t>(ReadNumber(2));
    std::array<char, 2> representation{};
    if (element.group != ItemGroup && !ReadBytes(representation.data(), representation.size())) return false;
    if (!IsLetter(representation[0]) || !IsLetter(representation[1])) {
        // No representation: these bytes belong to the length.
        if (element.group != ItemGroup && !Seek(m_position - representation.size())) return false;
        element.length = ReadNumber(4);
    } else if (HasLongLength({representation.data(), representation.size()})) {
        if (!Seek(m_position + 2)) return false;
        element.length = ReadNumber(4);
    } else {
        element.length = ReadNumber(2);
    }
    element.offset = m_position;
    element.isWordData = std::string_view(representation.data(), representation.size()) == "OW";
    return m_position <= m_size;
}

bool DicomImageParser::ParseElements(std::uint64_t end, DicomImageDescription* description, int depth) {
    Element element;
    while (m_position < end) {
        if (!ReadElement(element)) return false;
        if (element.Is(ItemGroup, ItemEnd)) return true;
        if (!ParseValue(element, description, depth)) return false;
        if (depth == 0 && image.pixelBytes != 0) return true;
    }
    return true;
}

bool DicomImageParser::ParseValue(const Element& element, DicomImageDescription* description, int depth) {
    const bool isUndefined = element.length == UndefinedLength;
    if (!isUndefined && element.length > m_size - element.offset) return false;
    if (description != nullptr && element.Is(0x7FE0, 0x0010)) {
        description->pixelOffset = element.offset;
        description->pixelBytes = isUndefined ? m_size - element.offset : element.length;
        description->isEncapsulated = isUndefined;
        description->isWordData = element.isWordData;
    }
    const bool isIcon = depth == 0 && element.Is(0x0088, 0x0200);
    if (isUndefined || isIcon) return ParseItems(element, isIcon ? &icon : nullptr, depth);
    if (element.Is(0x0002, 0x0010)) {
        transferSyntax = ReadText(element, 63);
        m_announcesBigEndian = transferSyntax == "1.2.840.10008.1.2.2";
    } else if (element.group == 0x0028 && description != nullptr) {
        ReadAttribute(element, *description);
    }
    return Seek(element.offset + element.length);
}

bool DicomImageParser::ParseItems(const Element& sequence, DicomImageDescription* description, int depth) {
    if (depth >= MaxDepth) return false;
    const std::uint64_t end = sequence.length == UndefinedLength ? m_size : sequence.offset + sequence.length;
    Element item;
    while (m_position < end) {
        if (!ReadElement(item)) return false;
        if (item.Is(ItemGroup, SequenceEnd)) return true;
        if (!item.Is(ItemGroup, Item)) return false;
        if (item.length == UndefinedLength) {
            if (!ParseElements(m_size, description, depth + 1)) return false;
        } else {
            if (item.length > m_size - item.offset) return false;
            if (description != nullptr) ParseElements(item.offset + item.length, description, depth + 1);
            if (!Seek(item.offset + item.length)) return false;
        }
        description = nullptr;  // only the first item counts
    }
    return sequence.length != UndefinedLength;
}

void DicomImageParser::ReadAttribute(const Element& element, DicomImageDescription& description) {
    if (element.element == 0x0004) {
        description.photometricInterpretation = ReadText(element, 15);
        return;
    }
    const auto value = element.length >= 2 ? static_cast<int>(ReadNumber(2)) : 0;
    switch (element.element) {
        case 0x0002:
            description.samplesPerPixel = value;
            break;
        case 0x0006:
            description.planarConfiguration = value;
            break;
        case 0x0010:
            description.rows = value;
            break;
        case 0x0011:
            description.columns = value;
            break;
        case 0x0100:
            description.bitsAllocated = value;
            break;
        case 0x0101:
            description.bitsStored = value;
            break;
        case 0x0102:
            description.highBit = value;
            break;
        case 0x0103:
            description.pixelRepresentation = value;
            break;
    }
}

std::string DicomImageParser::ReadText(const Element& element, std::size_t limit) {
    std::string text(std::min<std::size_t>(element.length, limit), '\0');
    if (!ReadBytes(text.data(), text.size())) return {};
    return text.substr(0, text.find_last_not_of(" \0"sv) + 1);
}

bool DicomImageParser::ReadPixels(const DicomImageDescription& description,
                                  std::vector<std::uint8_t>& pixels) {
    if (!Seek(description.pixelOffset)) return false;
    if (!description.isEncapsulated) {
        const std::size_t needed =
            CheckedImageBytes(description.columns, description.rows, description.samplesPerPixel,
                              description.bitsAllocated / 8);
        if (needed == 0 || needed > description.pixelBytes) return false;
        const bool isExchanged = m_isBigEndian && description.isWordData;
        pixels.resize(isExchanged ? needed + needed % 2 : needed);
        if (!ReadBytes(pixels.data(), pixels.size())) return false;
        for (std::size_t i = 0; isExchanged && i < pixels.size(); i += 2) std::swap(pixels[i], pixels[i + 1]);
        return true;
    }
    Element item;
    for (bool isOffsetTable = true; ReadElement(item) && item.Is(ItemGroup, Item); isOffsetTable = false) {
        if (item.length > m_size - item.offset) return false;
        if (isOffsetTable) {
            if (!Seek(item.offset + item.length)) return false;
            continue;
        }
        const std::size_t size = pixels.size();
        pixels.resize(size + item.length);
        if (!ReadBytes(pixels.data() + size, item.length)) return false;
    }
    return !pixels.empty();
}
