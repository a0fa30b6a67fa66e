#include "datamodel/adapters/dbase/VornexCodebaseDataCommand.h"

#include <algorithm>
#include <iterator>
#include <random>

#include "datamodel/adapters/dbase/PatientTable.h"
#include "datamodel/adapters/dbase/PatientTableErrors.h"
#include "datamodel/adapters/dbase/VornexCodebaseDataConnection.h"
#include "datamodel/values/Numbers.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {
namespace {

using Values = DataCommand::Values;
using Column = PatientColumn;

// In the order of their error codes. A patient must have the first three.
constexpr const char* checkedColumns[] = {
    Column::LastName,      Column::FirstName,      Column::BirthDate,
    Column::LastNameKanji, Column::FirstNameKanji, Column::SocialSecurityNumber,
    Column::Street,        Column::PostalCode,     Column::City,
    Column::Phone1,        Column::Phone2,         Column::Information,
    Column::Photo,         Column::ExternalNumber};
constexpr std::size_t requiredColumns = 3;

std::string GetValue(const Values* values, const char* column) {
    if (!values) return {};
    const auto found = values->find(column);
    return found == values->end() ? std::string() : found->second;
}

bool IsAcceptable(const DbfTable& table, const std::string& column, const std::string& value,
                  bool isRequired) {
    constexpr std::size_t dateLength = 8;
    const std::string text = Trim(value);
    if (text.empty()) return !isRequired;
    return table.Fits(column, text) && (column != Column::BirthDate || text.size() == dateLength);
}

bool StartsWithNoCase(const std::optional<std::string>& text, const std::string& prefix) {
    return text && StartsWith(ToLower(*text), ToLower(TrimRight(prefix)));
}

// There is another patient with this name and birth date.
bool HasPatient(const DbfTable& table, const std::string& lastName, const std::string& firstName,
                const std::string& birthDate, std::uint32_t except = 0) {
    const std::vector<std::uint32_t> namesakes = table.Find(PatientTag::Name, {lastName, firstName});
    return std::any_of(namesakes.begin(), namesakes.end(), [&](std::uint32_t record) {
        return record != except && table.GetText(record, Column::BirthDate) == birthDate;
    });
}

char GetNumberLetter(const std::string& lastName) {
    const char first = lastName.empty() ? '\0' : ToUpper(lastName.substr(0, 1))[0];
    if (first >= 'A' && first <= 'Z') return first;
    return static_cast<char>('A' + std::random_device()() % 26);
}

// Numbers run on for each letter. That of a deleted patient is not given again: images may still bear it.
std::string MakeNumber(const DbfTable& table, const std::string& lastName) {
    constexpr std::int32_t maxSequence = 9999999;
    const char letter = GetNumberLetter(lastName);
    std::int32_t last = 0;
    for (std::uint32_t record = 1; record <= table.GetRecordCount(); ++record) {
        const std::string number = table.GetText(record, Column::Number).value_or("");
        std::int32_t sequence = 0;
        if (number.size() < 2 || number[0] != letter || number[1] < '0' || number[1] > '9') continue;
        StringToInt(number.substr(1), sequence);
        last = std::max(last, std::min(sequence, maxSequence));
    }
    return letter + IntToStringWidth(last + 1, 7);
}

}  // namespace

VornexCodebaseDataCommand::VornexCodebaseDataCommand(Kind kind)
    : DataCommand(DataAdapterType::VornexCodebase, kind) {}

bool VornexCodebaseDataCommand::Fail(int code, int subCode) {
    m_error.SetWithMessage(code, subCode);
    return false;
}

template <typename Operation>
bool VornexCodebaseDataCommand::RunOnTable(DataConnection& connection, bool forReading, Operation operation) {
    m_error.Reset();
    if (!connection.Open(forReading)) {
        m_error = connection.GetError();
        return false;
    }
    const struct CloseAtEnd {
        DataConnection& connection;
        ~CloseAtEnd() { connection.Close(); }
    } closeAtEnd{connection};
    return operation(static_cast<VornexCodebaseDataConnection&>(connection).GetTable());
}

bool VornexCodebaseDataCommand::ExecuteSelect(DataConnection& connection) {
    if (!GetRecordHandler()) return Fail(PatientTableError::SelectWithoutHandler);
    return RunOnTable(connection, true, [this](const DbfTable& table) {
        const Values* const conditions = GetConditions(VornexCodebaseDataConnection::tableName);
        const std::string lastName = GetValue(conditions, Column::LastName);
        const std::string firstName = GetValue(conditions, Column::FirstName);
        for (const std::uint32_t record : table.GetRecords(PatientTag::Name)) {
            if (!StartsWithNoCase(table.GetText(record, Column::LastName), lastName) ||
                !StartsWithNoCase(table.GetText(record, Column::FirstName), firstName))
                continue;
            Values* const values = GetParameters(VornexCodebaseDataConnection::tableName);
            if (!values) return Fail(PatientTableError::SelectWithoutColumns);
            if (!ReadRecord(table, record, *values) || !GetRecordHandler()(*values)) return false;
        }
        return true;
    });
}

bool VornexCodebaseDataCommand::ReadRecord(const DbfTable& table, std::uint32_t record, Values& values) {
    for (auto& [column, value] : values) {
        if (!table.HasField(column)) return Fail(PatientTableError::UnknownColumnRead, -1);
        const auto text = table.GetText(record, column);
        if (!text) return Fail(PatientTableError::ValueNotRead, DbfTable::Failed);
        value = *text;
    }
    return true;
}

bool VornexCodebaseDataCommand::CheckValues(const DbfTable& table, const Values& values) {
    const bool isInsert = GetKind() == DataCommand::Insert;
    // An update leaves the external number alone.
    const std::size_t count = std::size(checkedColumns) - (isInsert ? 0 : 1);
    const int firstError =
        isInsert ? PatientTableError::InsertFirstColumn : PatientTableError::UpdateFirstColumn;
    for (std::size_t i = 0; i < count; ++i) {
        const auto value = values.find(checkedColumns[i]);
        const bool isRequired = i < requiredColumns;
        const bool isAcceptable = value == values.end()
                                      ? !(isRequired && isInsert)
                                      : IsAcceptable(table, checkedColumns[i], value->second, isRequired);
        if (!isAcceptable) return Fail(firstError + static_cast<int>(i));
    }
    return true;
}

bool VornexCodebaseDataCommand::CheckColumns(const DbfTable& table, const Values& values) {
    for (const auto& [column, text] : values) {
        if (!table.HasField(column)) return Fail(PatientTableError::UnknownColumnWritten, -1);
        if (!table.Fits(column, text)) return Fail(PatientTableError::ValueNotWritten, -1);
    }
    return true;
}

bool VornexCodebaseDataCommand::ExecuteInsert(DataConnection& connection) {
    return RunOnTable(connection, false, [this](DbfTable& table) {
        Values* const values = GetParameters(VornexCodebaseDataConnection::tableName);
        return values ? CheckValues(table, *values) && Insert(table, *values)
                      : Fail(PatientTableError::InsertWithoutValues);
    });
}

bool VornexCodebaseDataCommand::Insert(DbfTable& table, Values& values) {
    const std::string lastName = values[Column::LastName];
    if (HasPatient(table, lastName, values[Column::FirstName], values[Column::BirthDate]))
        return Fail(PatientTableError::PatientExists);
    std::string& externalNumber = values[Column::ExternalNumber];
    if (!externalNumber.empty() && !table.Find(PatientTag::ExternalNumber, {externalNumber}).empty())
        return Fail(PatientTableError::ExternalNumberExists);
    const std::string number = MakeNumber(table, lastName);
    values[Column::Number] = number;
    if (externalNumber.empty()) externalNumber = number;
    if (!CheckColumns(table, values)) return false;
    const int result = table.Append(values);
    return result == DbfTable::Done || Fail(PatientTableError::InsertFailed, result);
}

bool VornexCodebaseDataCommand::FindPatient(const DbfTable& table, int errorWithoutNumber,
                                            int errorUnknownNumber, std::uint32_t& record) {
    const std::string number =
        GetValue(GetConditions(VornexCodebaseDataConnection::tableName), Column::Number);
    if (!IsAcceptable(table, Column::Number, number, true)) return Fail(errorWithoutNumber);
    const std::vector<std::uint32_t> records = table.Find(PatientTag::Number, {number});
    if (records.empty()) return Fail(errorUnknownNumber);
    record = records.front();
    return true;
}

bool VornexCodebaseDataCommand::ExecuteUpdate(DataConnection& connection) {
    return RunOnTable(connection, false, [this](DbfTable& table) {
        Values* const values = GetParameters(VornexCodebaseDataConnection::tableName);
        if (!values || !GetConditions(VornexCodebaseDataConnection::tableName))
            return Fail(PatientTableError::UpdateWithoutCondition);
        return Update(table, *values);
    });
}

bool VornexCodebaseDataCommand::Update(DbfTable& table, Values& values) {
    std::uint32_t record = 0;
    if (!CheckValues(table, values)) return false;
    values.erase(Column::Number);
    values.erase(Column::ExternalNumber);
    if (values.empty()) return Fail(PatientTableError::UpdateWithoutValues);
    if (!CheckColumns(table, values) || !FindPatient(table, PatientTableError::UpdateWithoutNumber,
                                                     PatientTableError::UpdateUnknownNumber, record))
        return false;
    const auto newText = [&](const char* column) {
        const auto value = values.find(column);
        return value != values.end() ? value->second : table.GetText(record, column).value_or("");
    };
    if (HasPatient(table, newText(Column::LastName), newText(Column::FirstName), newText(Column::BirthDate),
                   record))
        return Fail(PatientTableError::UpdateMakesDuplicate);
    const int result = table.Change(record, values);
    return result == DbfTable::Done || Fail(PatientTableError::ValueNotWritten, result);
}

bool VornexCodebaseDataCommand::ExecuteDelete(DataConnection& connection) {
    return RunOnTable(connection, false, [this](DbfTable& table) {
        if (!GetConditions(VornexCodebaseDataConnection::tableName))
            return Fail(PatientTableError::DeleteWithoutCondition);
        std::uint32_t record = 0;
        if (!FindPatient(table, PatientTableError::DeleteWithoutNumber,
                         PatientTableError::DeleteUnknownNumber, record))
            return false;
        const int result = table.Delete(record);
        return result == DbfTable::Done || Fail(PatientTableError::ValueNotWritten, result);
    });
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
