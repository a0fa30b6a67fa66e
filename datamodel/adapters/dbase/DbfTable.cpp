#include "datamodel/adapters/dbase/DbfTable.h"

#include <algorithm>
#include <iterator>

#include "datamodel/values/ByteFields.h"
#include "datamodel/values/DateTime.h"
#include "datamodel/values/Numbers.h"
#include "datamodel/values/Paths.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {
namespace {

// Version, date of the last change, number of records, length of the header, length of a record; then one
// description for each field, and an end mark.
constexpr std::size_t headStart = 32;
constexpr std::size_t fieldLength = 32;
constexpr std::uint8_t versionWithMemo = 0xF5;
constexpr char fieldsEnd = '\x0D', recordsEnd = '\x1A';
constexpr char deletedMark = '*';
constexpr std::size_t memoNumberWidth = 10;

constexpr std::size_t countOffset = 4, headerLengthOffset = 8, recordLengthOffset = 10;
constexpr std::size_t hasIndexOffset = 28, codePageOffset = 29;

constexpr std::uint8_t westernMark = 0x03;

// The other code pages are Western to us.
TextEncoding GetEncoding(std::uint8_t codePageMark) {
    switch (codePageMark) {
        case 0x7B:
            return TextEncoding::Cp932;
        case 0xC8:
            return TextEncoding::Cp1250;
        case 0xC9:
            return TextEncoding::Cp1251;
        case 0xCA:
            return TextEncoding::Cp1254;
        case 0xCB:
            return TextEncoding::Cp1253;
        default:
            return TextEncoding::Cp1252;
    }
}

std::string FindFile(const std::string& path, const char* extension) {
    const std::string folder = GetDirectoryPart(path);
    const std::string name = path.substr(path.find_last_of("/\\") + 1);
    return ResolveStoredPath(folder.empty() ? "." : folder, name + extension);
}

void SetDate(std::string& header) {
    const date_time now = date_time::Now();
    SetByte(header, 1, static_cast<unsigned int>(now.GetYear() % 100));
    SetByte(header, 2, static_cast<unsigned int>(now.GetMonth()));
    SetByte(header, 3, static_cast<unsigned int>(now.GetDay()));
}

std::string MakeHeader(const std::vector<DbfField>& fields) {
    std::string header(headStart, '\0');
    std::size_t recordLength = 1;
    for (const DbfField& field : fields) {
        std::string description(fieldLength, '\0');
        description.replace(0, field.name.size(), field.name);
        description[11] = field.type;
        SetLittle32(description, 12, static_cast<std::uint32_t>(recordLength));
        SetByte(description, 16, field.width);
        header += description;
        recordLength += field.width;
    }
    header += fieldsEnd;
    SetByte(header, 0, versionWithMemo);
    SetDate(header);
    SetLittle16(header, headerLengthOffset, static_cast<std::uint16_t>(header.size()));
    SetLittle16(header, recordLengthOffset, static_cast<std::uint16_t>(recordLength));
    SetByte(header, hasIndexOffset, 1);
    SetByte(header, codePageOffset, westernMark);
    return header;
}

IndexTag MakeTagHead(const DbfTag& tag) {
    IndexTag head;
    head.name = tag.name;
    head.keyExpression = Join({tag.keyFields.begin(), tag.keyFields.end()}, "+");
    head.filterExpression = ".NOT. DELETED()";
    if (!tag.condition.empty()) head.filterExpression += " .AND. " + std::string(tag.condition);
    head.isUnique = tag.isUnique;
    return head;
}

bool HasForeignTags(const std::string& indexPath, const std::vector<DbfTag>& tags) {
    Platform::SharedFile file;
    std::string bytes;
    if (!file.Open(indexPath, Platform::SharedFile::Access::Read)) return false;
    file.Read(0, file.GetSize(), bytes);
    // A damaged index is no use to anybody.
    const auto names = ReadTagNames(bytes);
    return names && !std::all_of(names->begin(), names->end(), [&tags](const std::string& name) {
               return std::any_of(tags.begin(), tags.end(),
                                  [&name](const DbfTag& tag) { return tag.name == name; });
           });
}

}  // namespace

bool DbfTable::Create(const std::string& path, const DbfFormat& format) {
    const std::string data = FindFile(path, ".dbf"), memo = FindFile(path, ".fpt"),
                      index = FindFile(path, ".cdx");
    if (PathExists(data, false) || PathExists(memo, false) || PathExists(index, false)) return false;
    std::vector<IndexTag> tags;
    for (const DbfTag& tag : format.tags) {
        tags.push_back(MakeTagHead(tag));
        for (const DbfField& field : format.fields)
            tags.back().keyLength +=
                std::count(tag.keyFields.begin(), tag.keyFields.end(), field.name) * field.width;
    }
    if (DbfMemoFile::Create(memo) && Platform::WriteFileSafely(index, MakeCompoundIndex(tags)) &&
        Platform::WriteFileSafely(data, MakeHeader(format.fields) + recordsEnd))
        return true;
    RemoveFile(memo);
    RemoveFile(index);
    return false;
}

DbfTable::Result DbfTable::Open(const std::string& path, const DbfFormat& format, Access access,
                                int lockAttempts) {
    m_format = format;
    m_indexPath = FindFile(path, ".cdx");
    if (!m_file.Open(FindFile(path, ".dbf"), access)) return NotFound;
    if (!m_file.Lock(lockAttempts)) return Locked;
    if (!ReadHeader()) return Damaged;
    if (!m_memo.Open(FindFile(path, ".fpt"), access)) return NotFound;
    if (access == Access::Write && HasForeignTags(m_indexPath, m_format.tags)) return ForeignIndex;
    m_tags = MakeTags();
    return Done;
}

bool DbfTable::HasKeyFields() const {
    return std::all_of(m_format.tags.begin(), m_format.tags.end(), [this](const DbfTag& tag) {
        std::size_t keyLength = 0;
        for (const std::string_view name : tag.keyFields) {
            const Field* const field = FindField(name);
            if (!field) return false;
            keyLength += field->width;
        }
        return keyLength <= maxKeyLength;
    });
}

bool DbfTable::ReadHeader() {
    std::string head;
    if (!m_file.Read(0, headStart, head) || GetByte(head, 0) != versionWithMemo) return false;
    const std::size_t headerLength = GetLittle16(head, headerLengthOffset);
    m_recordLength = GetLittle16(head, recordLengthOffset);
    if (headerLength <= headStart || !m_file.Read(0, headerLength, m_header)) return false;

    std::size_t recordLength = 1;
    for (std::size_t offset = headStart;
         offset + fieldLength <= headerLength && m_header[offset] != fieldsEnd; offset += fieldLength) {
        const std::string name = m_header.substr(offset, 11);
        const Field field{name.substr(0, name.find('\0')), m_header[offset + 11], recordLength,
                          GetByte(m_header, offset + 16)};
        if (field.type == 'M' && field.width != memoNumberWidth) return false;
        m_fields.push_back(field);
        recordLength += field.width;
    }
    if (recordLength != m_recordLength || !HasKeyFields()) return false;
    m_encoding = GetEncoding(GetByte(m_header, codePageOffset));
    const std::uint64_t bytes = std::uint64_t{GetLittle32(m_header, countOffset)} * m_recordLength;
    return m_file.Read(headerLength, bytes, m_records);
}

std::uint32_t DbfTable::GetRecordCount() const {
    return m_recordLength == 0 ? 0 : static_cast<std::uint32_t>(m_records.size() / m_recordLength);
}

std::string_view DbfTable::GetRecord(std::uint32_t record) const {
    return std::string_view(m_records).substr((record - 1) * m_recordLength, m_recordLength);
}

const DbfTable::Field* DbfTable::FindField(std::string_view name) const {
    const auto found = std::find_if(m_fields.begin(), m_fields.end(),
                                    [name](const Field& field) { return field.name == name; });
    return found == m_fields.end() ? nullptr : &*found;
}

std::vector<std::uint32_t> DbfTable::GetRecords(std::string_view tag) const {
    std::vector<std::uint32_t> records;
    for (const IndexTag& candidate : m_tags)
        if (candidate.name == tag)
            for (const IndexEntry& entry : candidate.entries) records.push_back(entry.record);
    return records;
}

std::vector<std::uint32_t> DbfTable::Find(std::string_view tag, const std::vector<std::string>& texts) const {
    std::vector<std::uint32_t> records = GetRecords(tag);
    const auto wanted = std::find_if(m_format.tags.begin(), m_format.tags.end(),
                                     [tag](const DbfTag& candidate) { return candidate.name == tag; });
    if (wanted == m_format.tags.end() || wanted->keyFields.size() != texts.size()) return {};
    std::erase_if(records, [&](std::uint32_t record) {
        for (std::size_t i = 0; i < texts.size(); ++i)
            if (GetText(record, wanted->keyFields[i]) != TrimRight(texts[i])) return true;
        return false;
    });
    return records;
}

std::optional<std::string> DbfTable::GetText(std::uint32_t record, std::string_view field) const {
    const Field* const found = FindField(field);
    if (!found || record == 0 || record > GetRecordCount()) return {};
    return GetText(GetRecord(record), *found);
}

std::optional<std::string> DbfTable::GetText(std::string_view record, const Field& field) const {
    std::string bytes(record.substr(field.offset, field.width));
    if (field.type == 'M') {
        std::uint32_t block = 0;
        StringToUInt(bytes, block);
        const auto memo = block == 0 ? std::string() : m_memo.Read(block);
        if (!memo) return {};
        bytes = *memo;
    }
    std::string text;
    if (!ConvertText(bytes, m_encoding, TextEncoding::Utf8, text)) text = DecodeUndeclaredText(bytes);
    // Some programs fill fields up with zero bytes.
    return TrimRight(text, std::string_view(" \t\r\n\0", 5));
}

bool DbfTable::Fits(std::string_view field, std::string_view text) const {
    const Field* const found = FindField(field);
    std::string bytes;
    return found && ConvertText(TrimRight(text), TextEncoding::Utf8, m_encoding, bytes) &&
           (found->type == 'M' || bytes.size() <= found->width);
}

bool DbfTable::SetText(std::string& record, const Field& field, std::string_view text) {
    const std::string trimmed = TrimRight(text);
    // What is the same already keeps its bytes.
    if (GetText(record, field) == trimmed) return true;
    std::string bytes;
    if (!ConvertText(trimmed, TextEncoding::Utf8, m_encoding, bytes)) return false;
    if (field.type == 'M' && !bytes.empty()) {
        const std::uint32_t block = m_memo.Append(bytes);
        if (block == 0) return false;
        bytes = std::to_string(block);
        bytes.insert(0, field.width - bytes.size(), ' ');
    }
    if (bytes.size() > field.width) return false;
    bytes.resize(field.width, ' ');
    record.replace(field.offset, field.width, bytes);
    return true;
}

std::string DbfTable::MakeKey(const DbfTag& tag, std::string_view record) const {
    std::string key;
    for (const std::string_view name : tag.keyFields) {
        const Field* const field = FindField(name);
        key += record.substr(field->offset, field->width);
    }
    return key;
}

bool DbfTable::BelongsTo(const DbfTag& tag, std::string_view record) const {
    return record[0] != deletedMark && (!tag.accepts || tag.accepts(MakeKey(tag, record)));
}

std::vector<IndexTag> DbfTable::MakeTags() const {
    std::vector<IndexTag> tags;
    for (const DbfTag& tag : m_format.tags) {
        IndexTag made = MakeTagHead(tag);
        made.keyLength = MakeKey(tag, std::string(m_recordLength, ' ')).size();
        for (std::uint32_t record = 1; record <= GetRecordCount(); ++record)
            if (BelongsTo(tag, GetRecord(record)))
                made.entries.push_back({MakeKey(tag, GetRecord(record)), record});
        std::sort(made.entries.begin(), made.entries.end());
        // Of records with the same key a unique tag has the first.
        const auto sameKey = [](const IndexEntry& a, const IndexEntry& b) { return a.key == b.key; };
        if (tag.isUnique)
            made.entries.erase(std::unique(made.entries.begin(), made.entries.end(), sameKey),
                               made.entries.end());
        tags.push_back(std::move(made));
    }
    return tags;
}

bool DbfTable::HasDuplicateKey(std::uint32_t number, std::string_view record) const {
    for (std::size_t i = 0; i < m_tags.size(); ++i) {
        const DbfTag& tag = m_format.tags[i];
        if (!tag.isUnique || !BelongsTo(tag, record)) continue;
        const std::string key = MakeKey(tag, record);
        // Tables of old may have duplicates; they must not keep a record from being changed elsewhere.
        if (number <= GetRecordCount() && MakeKey(tag, GetRecord(number)) == key) continue;
        if (std::any_of(m_tags[i].entries.begin(), m_tags[i].entries.end(),
                        [&key](const IndexEntry& entry) { return entry.key == key; }))
            return true;
    }
    return false;
}

DbfTable::Result DbfTable::Append(const Values& values) {
    return SetTexts(GetRecordCount() + 1, std::string(m_recordLength, ' '), values);
}

DbfTable::Result DbfTable::Change(std::uint32_t record, const Values& values) {
    return SetTexts(record, std::string(GetRecord(record)), values);
}

DbfTable::Result DbfTable::Delete(std::uint32_t record) {
    std::string bytes(GetRecord(record));
    bytes[0] = deletedMark;
    return Store(record, bytes);
}

DbfTable::Result DbfTable::SetTexts(std::uint32_t number, std::string record, const Values& values) {
    for (const auto& [name, text] : values) {
        const Field* const field = FindField(name);
        if (!field || !SetText(record, *field, text)) return Failed;
    }
    return HasDuplicateKey(number, record) ? DuplicateKey : Store(number, record);
}

DbfTable::Result DbfTable::Store(std::uint32_t number, const std::string& record) {
    const std::string recordsBefore = m_records, headerBefore = m_header;
    const std::size_t start = (number - 1) * m_recordLength;
    const bool isNew = start == m_records.size();
    if (isNew)
        m_records += record;
    else
        m_records.replace(start, m_recordLength, record);
    SetLittle32(m_header, countOffset, GetRecordCount());
    SetByte(m_header, hasIndexOffset, GetByte(m_header, hasIndexOffset) | 1);
    SetDate(m_header);

    const std::uint64_t offset = m_header.size() + start, sizeBefore = m_file.GetSize();
    const std::string bytes = isNew ? record + recordsEnd : record;
    std::string bytesBefore;
    m_file.Read(offset, bytes.size(), bytesBefore);
    std::vector<IndexTag> tags = MakeTags();
    if (m_file.Write(offset, bytes) && m_file.Write(0, m_header) && m_file.Sync() && WriteIndex(tags)) {
        m_tags = std::move(tags);
        return Done;
    }
    m_records = recordsBefore;
    m_header = headerBefore;
    // An index that does not fit the table is worse than none.
    if (!m_file.SetSize(sizeBefore) || !m_file.Write(offset, bytesBefore) || !m_file.Write(0, m_header) ||
        !m_file.Sync())
        RemoveFile(m_indexPath);
    return Failed;
}

bool DbfTable::WriteIndex(std::span<const IndexTag> tags) const {
    return Platform::WriteFileSafely(m_indexPath, MakeCompoundIndex(tags));
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
