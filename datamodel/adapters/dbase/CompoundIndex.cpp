#include "datamodel/adapters/dbase/CompoundIndex.h"

#include <algorithm>
#include <bit>

#include "datamodel/values/ByteFields.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {
namespace {

// The file begins with a tag whose keys are the names of the other tags and whose record numbers are the
// offsets of their headers. A header is followed by the pages of a tree; its leaves hold the keys.
constexpr std::size_t headerLength = 1024;
constexpr std::size_t pageLength = 512;
constexpr std::size_t expressionPool = 512;  // in the header
constexpr std::size_t nameLength = 10;
constexpr std::uint32_t noPage = 0xFFFFFFFF;

constexpr int rootPage = 1, leafPage = 2;
constexpr int unique = 0x01, filtered = 0x08, compact = 0x20, compound = 0x40, structural = 0x80;

constexpr std::size_t leafStart = 24;
constexpr std::size_t branchStart = 12;

std::size_t LengthWithoutBlanks(std::string_view key) { return key.find_last_not_of(' ') + 1; }

// Leaves keep of a key what differs from the one before, without the blanks at its end, and pack the two
// counts with the record number into a few bytes.
struct LeafFormat {
    int countBits;
    int recordBits;
    int entryBytes;

    LeafFormat(std::size_t keyLength, std::uint32_t lastRecord)
        : countBits(std::bit_width(keyLength)),
          entryBytes((2 * countBits + std::max(12, static_cast<int>(std::bit_width(lastRecord))) + 7) / 8) {
        recordBits = 8 * entryBytes - 2 * countBits;
    }
};

class TreeWriter {
  public:
    TreeWriter(std::string& file, const IndexTag& tag) : m_file(file), m_tag(tag) {}

    // Gives the offset of the root.
    std::size_t Write() {
        std::vector<Child> level = WriteLeaves();
        while (level.size() > 1) level = WriteBranches(level);
        SetByte(m_file, level.front().page, m_file[level.front().page] | rootPage);
        return level.front().page;
    }

  private:
    // A page with its last key
    struct Child {
        std::size_t page;
        const IndexEntry* last;
    };

    // Pages of a level follow each other.
    std::size_t AddPage(int attributes, std::size_t keyCount, bool isFirst, bool isLast) {
        const std::size_t page = m_file.size();
        m_file.resize(page + pageLength);
        SetLittle16(m_file, page, static_cast<std::uint16_t>(attributes));
        SetLittle16(m_file, page + 2, static_cast<std::uint16_t>(keyCount));
        SetLittle32(m_file, page + 4, isFirst ? noPage : static_cast<std::uint32_t>(page - pageLength));
        SetLittle32(m_file, page + 8, isLast ? noPage : static_cast<std::uint32_t>(page + pageLength));
        return page;
    }

    std::vector<Child> WriteLeaves() {
        std::uint32_t lastRecord = 0;
        for (const IndexEntry& entry : m_tag.entries) lastRecord = std::max(lastRecord, entry.record);
        const LeafFormat format(m_tag.keyLength, lastRecord);
        std::vector<Child> leaves;
        std::size_t next = 0;
        do {
            next = WriteLeaf(format, next, leaves);
        } while (next < m_tag.entries.size());
        return leaves;
    }

    // The two ends of a leaf, which grow towards each other.
    struct LeafContent {
        std::string numbers, keys;
        std::size_t GetSize() const { return leafStart + numbers.size() + keys.size(); }
    };

    // Takes as many entries as fit and gives the number of the next one.
    std::size_t FillLeaf(const LeafFormat& format, std::size_t next, LeafContent& content) const {
        std::string_view before;
        for (; next < m_tag.entries.size(); ++next) {
            const IndexEntry& entry = m_tag.entries[next];
            const std::string_view key(entry.key.data(), LengthWithoutBlanks(entry.key));
            const auto difference = std::mismatch(key.begin(), key.end(), before.begin(), before.end()).first;
            const auto same = static_cast<std::size_t>(difference - key.begin());
            if (content.GetSize() + format.entryBytes + key.size() - same > pageLength) break;
            const std::uint64_t blanks = m_tag.keyLength - key.size();
            const std::uint64_t packed = entry.record | std::uint64_t{same} << format.recordBits |
                                         blanks << (format.recordBits + format.countBits);
            for (int i = 0; i < format.entryBytes; ++i) content.numbers += static_cast<char>(packed >> 8 * i);
            content.keys.insert(0, key.substr(same));
            before = key;
        }
        return next;
    }

    std::size_t WriteLeaf(const LeafFormat& format, std::size_t first, std::vector<Child>& leaves) {
        LeafContent content;
        const std::size_t next = FillLeaf(format, first, content);
        const std::size_t page = AddPage(leafPage, next - first, first == 0, next == m_tag.entries.size());
        const std::uint64_t recordMask = (std::uint64_t{1} << std::min(format.recordBits, 32)) - 1;
        const std::uint32_t countMask = (1u << format.countBits) - 1;
        SetLittle16(m_file, page + 12, static_cast<std::uint16_t>(pageLength - content.GetSize()));
        SetLittle32(m_file, page + 14, static_cast<std::uint32_t>(recordMask));
        SetByte(m_file, page + 18, countMask);
        SetByte(m_file, page + 19, countMask);
        SetByte(m_file, page + 20, format.recordBits);
        SetByte(m_file, page + 21, format.countBits);
        SetByte(m_file, page + 22, format.countBits);
        SetByte(m_file, page + 23, format.entryBytes);
        m_file.replace(page + leafStart, content.numbers.size(), content.numbers);
        m_file.replace(page + pageLength - content.keys.size(), content.keys.size(), content.keys);
        leaves.push_back({page, next > first ? &m_tag.entries[next - 1] : nullptr});
        return next;
    }

    std::vector<Child> WriteBranches(const std::vector<Child>& children) {
        const std::size_t entryLength = m_tag.keyLength + 8;
        const std::size_t capacity = (pageLength - branchStart) / entryLength;
        std::vector<Child> branches;
        for (std::size_t first = 0; first < children.size(); first += capacity) {
            const std::size_t count = std::min(capacity, children.size() - first);
            const std::size_t page = AddPage(0, count, first == 0, first + count == children.size());
            for (std::size_t i = 0; i < count; ++i) {
                const Child& child = children[first + i];
                const std::size_t entry = page + branchStart + i * entryLength;
                m_file.replace(entry, m_tag.keyLength, child.last->key);
                SetBig32(m_file, entry + m_tag.keyLength, child.last->record);
                SetBig32(m_file, entry + m_tag.keyLength + 4, static_cast<std::uint32_t>(child.page));
            }
            branches.push_back({page, children[first + count - 1].last});
        }
        return branches;
    }

    std::string& m_file;
    const IndexTag& m_tag;
};

// The header is there already, as zero bytes.
void WriteTag(std::string& file, std::size_t header, const IndexTag& tag, int options) {
    const std::size_t root = TreeWriter(file, tag).Write();
    const std::size_t keyEnd = tag.keyExpression.size() + 1, filterEnd = tag.filterExpression.size() + 1;
    SetLittle32(file, header, static_cast<std::uint32_t>(root));
    SetLittle16(file, header + 12, static_cast<std::uint16_t>(tag.keyLength));
    SetByte(file, header + 14, options);
    SetByte(file, header + 15, 1);
    SetLittle16(file, header + 504, static_cast<std::uint16_t>(keyEnd));
    SetLittle16(file, header + 506, static_cast<std::uint16_t>(filterEnd));
    SetLittle16(file, header + 510, static_cast<std::uint16_t>(keyEnd));
    file.replace(header + expressionPool, tag.keyExpression.size(), tag.keyExpression);
    file.replace(header + expressionPool + keyEnd, tag.filterExpression.size(), tag.filterExpression);
}

// The names in a leaf of the first tag; false when the page contradicts itself.
bool ReadLeaf(std::string_view page, std::vector<std::string>& names) {
    const unsigned recordBits = GetByte(page, 20), sameBits = GetByte(page, 21),
                   blankBits = GetByte(page, 22);
    const std::size_t entryBytes = GetByte(page, 23), count = GetLittle16(page, 2);
    if (entryBytes > 8 || recordBits > 32 || recordBits + sameBits + blankBits > 8 * entryBytes ||
        sameBits > 8 || blankBits > 8 || leafStart + count * entryBytes > pageLength)
        return false;
    std::string name;
    std::size_t keyStart = pageLength;
    for (std::size_t i = 0; i < count; ++i) {
        std::uint64_t packed = 0;
        for (std::size_t byte = 0; byte < entryBytes; ++byte)
            packed |= std::uint64_t{GetByte(page, leafStart + i * entryBytes + byte)} << 8 * byte;
        const std::size_t same = packed >> recordBits & ((1u << sameBits) - 1);
        const std::size_t blanks = packed >> (recordBits + sameBits) & ((1u << blankBits) - 1);
        if (same > name.size() || same + blanks > nameLength) return false;
        const std::size_t length = nameLength - same - blanks;
        if (keyStart < leafStart + length) return false;
        keyStart -= length;
        name = name.substr(0, same) + std::string(page.substr(keyStart, length));
        names.push_back(TrimRight(name));
    }
    return true;
}

}  // namespace

std::string MakeCompoundIndex(std::span<const IndexTag> tags) {
    std::string file(headerLength, '\0');
    IndexTag directory;
    directory.keyLength = nameLength;
    // One page holds the names, so the first header comes right after it.
    for (std::size_t i = 0; i < tags.size(); ++i) {
        const std::string& name = tags[i].name;
        directory.entries.push_back(
            {PadRight(name, ' ', nameLength - name.size()),
             static_cast<std::uint32_t>(headerLength + pageLength + i * headerLength)});
    }
    WriteTag(file, 0, directory, compact | compound | structural);
    const std::size_t firstHeader = file.size();
    file.resize(firstHeader + tags.size() * headerLength);
    for (std::size_t i = 0; i < tags.size(); ++i) {
        const int options = compact | compound | (tags[i].isUnique ? unique : 0) |
                            (tags[i].filterExpression.empty() ? 0 : filtered);
        WriteTag(file, firstHeader + i * headerLength, tags[i], options);
    }
    return file;
}

std::optional<std::vector<std::string>> ReadTagNames(std::string_view file) {
    std::vector<std::string> names;
    if (file.size() < headerLength) return {};
    std::size_t offset = GetLittle32(file, 0);
    // Pages may point back; there cannot be more of them than fit into the file.
    for (std::size_t left = file.size() / pageLength; offset != noPage && left > 0; --left) {
        if (offset > file.size() || file.size() - offset < pageLength) return {};
        const std::string_view page = file.substr(offset, pageLength);
        if (!(GetLittle16(page, 0) & leafPage)) {
            offset = GetBig32(page, branchStart + nameLength + 4);
            continue;
        }
        if (!ReadLeaf(page, names)) return {};
        offset = GetLittle32(page, 8);
    }
    return names;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
