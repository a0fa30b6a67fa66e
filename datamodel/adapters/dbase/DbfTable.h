#pragma once

// A FoxPro table with memo texts and a compound index: the files name.dbf, name.fpt and name.cdx, whose names
// are found in any letter case. It is read into memory whole; a change goes to the files at once, or not at
// all. Records are numbered from 1. Texts are UTF-8 here and in the code page of the table in its files.
//
//     DbfTable table;
//     const int result = table.Open(folder + "/PATIENTS", format, DbfTable::Access::Read, 5);
//     if (result != DbfTable::Done) return false;
//     for (const std::uint32_t record : table.Find("CRITERE_NU", {"D0000001"}))
//         ... table.GetText(record, "NOM") ...

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "datamodel/adapters/dbase/CompoundIndex.h"
#include "datamodel/adapters/dbase/DbfMemoFile.h"
#include "datamodel/values/CharConverter.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {

// Types: C text, D date (YYYYMMDD), M memo.
struct DbfField {
    std::string_view name;
    char type;
    std::uint8_t width;
};

// An order of the records that are not deleted.
struct DbfTag {
    std::string_view name;
    std::vector<std::string_view> keyFields;
    bool isUnique = false;
    // Which of them it has: as an expression for other programs, and as a test of the key.
    std::string_view condition{};
    bool (*accepts)(std::string_view key) = nullptr;
};

struct DbfFormat {
    std::vector<DbfField> fields;
    std::vector<DbfTag> tags;  // in the order of their names
};

class DbfTable {
  public:
    using Access = Platform::SharedFile::Access;
    using Values = std::map<std::string, std::string>;

    enum Result : int {
        Done = 0,
        Failed = -1,        // reading or writing
        Damaged = -2,       // the file contradicts itself
        DuplicateKey = 20,  // a unique tag has the key already
        Locked = 50,
        NotFound = 60,
        ForeignIndex = 70,  // another program has tags of its own there, which a change would destroy
    };

    // False when there is such a table, too.
    static bool Create(const std::string& path, const DbfFormat& format);

    // Waits a second between attempts to get the table from other programs. For writing nobody else may have
    // it open.
    Result Open(const std::string& path, const DbfFormat& format, Access access, int lockAttempts);

    // With the deleted records.
    std::uint32_t GetRecordCount() const;
    // All records of a tag in its order; none for an unknown tag.
    std::vector<std::uint32_t> GetRecords(std::string_view tag) const;
    // Those with exactly these texts in its key fields.
    std::vector<std::uint32_t> Find(std::string_view tag, const std::vector<std::string>& texts) const;

    bool HasField(std::string_view field) const { return FindField(field) != nullptr; }
    // Without blanks at the end. Nothing for an unknown field and a memo that cannot be read.
    std::optional<std::string> GetText(std::uint32_t record, std::string_view field) const;
    // False when the text is too long, in the bytes of the table, or has a character that its code page
    // lacks.
    bool Fits(std::string_view field, std::string_view text) const;

    // Values by field; others stay as they are. Each text must fit its field.
    Result Append(const Values& values);
    Result Change(std::uint32_t record, const Values& values);
    // Marks the record only.
    Result Delete(std::uint32_t record);

  private:
    struct Field {
        std::string name;
        char type;
        std::size_t offset;
        std::size_t width;
    };

    bool ReadHeader();
    bool HasKeyFields() const;
    const Field* FindField(std::string_view name) const;
    std::string_view GetRecord(std::uint32_t record) const;
    std::optional<std::string> GetText(std::string_view record, const Field& field) const;
    // False when a memo could not be stored.
    bool SetText(std::string& record, const Field& field, std::string_view text);
    std::string MakeKey(const DbfTag& tag, std::string_view record) const;
    bool BelongsTo(const DbfTag& tag, std::string_view record) const;
    std::vector<IndexTag> MakeTags() const;
    bool HasDuplicateKey(std::uint32_t number, std::string_view record) const;

    Result SetTexts(std::uint32_t number, std::string record, const Values& values);
    // Puts the record into the files and into memory; a number behind the last one adds it.
    Result Store(std::uint32_t number, const std::string& record);
    bool WriteIndex(std::span<const IndexTag> tags) const;

    DbfFormat m_format;
    std::string m_indexPath;
    Platform::SharedFile m_file;
    DbfMemoFile m_memo;
    TextEncoding m_encoding = TextEncoding::Cp1252;
    std::string m_header;
    std::size_t m_recordLength = 0;
    std::vector<Field> m_fields;
    std::string m_records;
    std::vector<IndexTag> m_tags;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
