#include "datamodel/adapters/DataErrors.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

#include "datamodel/values/Paths.h"
#include "datamodel/values/TextUtils.h"
#include "imaging/buffertools/Debugger.h"
#include "platform/FileIo.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

constexpr int firstCode = 2;

// clang-format off
constexpr const char* messages[] = {
    "Can't perform Update operation: adapter parameters not initialized",
    "Can't perform Update operation: adapter connection not initialized",
    "Can't perform Update operation: no affected rows found for this operation",
    "Can't perform Update operation: wrong data row state encountered for this operation",
    "Can't perform Update operation: data row not initialized or data row attribute missing",
    "Can't perform Update operation: data file does not exist or is not accessible",
    "Can't perform Fill operation: adapter connection not initialized",
    "Can't allocated memory (NULL pointer returned)",
    "Can't create database: connection data not initialized",
    "Can't create database: Data4::create() call failed",
    "Can't open database: connection data not initialized",
    "Can't open database: Data4::open() call failed",
    "Can't open database: Data4::open() call failed after database creation",
    "Can't close database: connection data not initialized",
    "Can't close database: Data4::close() call failed",
    "Can't set field value: Field4::init() call failed",
    "Can't set field value: Field4::assign() call failed",
    "Can't get field value: Field4::init() call failed",
    "Can't get field value: Field4::str() call failed",
    "Can't verify patient name: Data4::seek() call failed",
    "Can't verify external id: Data4::seek() call failed",
    "Can't find internal id: Data4::seek() call failed",
    "Can't process current record: invalid filename",
    "Can't check patient existence: can't retrieve matching record",
    "Can't check patient existence: Data4::seek() call failed",
    "Can't insert record: bad or missing required lastname parameter",
    "Can't insert record: bad or missing required firstname parameter",
    "Can't insert record: bad or missing required birthdate parameter",
    "Can't insert record: bad optional Kanji lastname parameter",
    "Can't insert record: bad optional Kanji firstname parameter",
    "Can't insert record: bad optional social security number parameter",
    "Can't insert record: bad optional street parameter",
    "Can't insert record: bad optional zipcode parameter",
    "Can't insert record: bad optional city parameter",
    "Can't insert record: bad optional phone #1 parameter",
    "Can't insert record: bad optional phone #2 parameter",
    "Can't insert record: bad optional information parameter",
    "Can't insert record: bad optional picture parameter",
    "Can't insert record: bad optional external id parameter",
    "Can't insert record: invalid filename",
    "Can't insert record: patient already exists",
    "Can't insert record: external id already exists",
    "Can't insert record: internal id not found",
    "Can't insert record: external id not found",
    "Can't insert record: internal id limit reached",
    "Can't insert record: Data4::appendStart() call failed",
    "Can't insert record: Data4::append() call failed",
    "Can't delete record: invalid filename",
    "Can't delete record: bad or missing internal id required condition",
    "Can't delete record: given internal id not found",
    "Can't update record: bad or missing internal id required condition",
    "Can't update record: bad optional lastname parameter",
    "Can't update record: bad optional firstname parameter",
    "Can't update record: bad optional birthdate parameter",
    "Can't update record: bad optional Kanji lastname parameter",
    "Can't update record: bad optional Kanji firstname parameter",
    "Can't update record: bad optional social security number parameter",
    "Can't update record: bad optional street parameter",
    "Can't update record: bad optional zipcode parameter",
    "Can't update record: bad optional city parameter",
    "Can't update record: bad optional phone #1 parameter",
    "Can't update record: bad optional phone #2 parameter",
    "Can't update record: bad optional information parameter",
    "Can't update record: bad optional picture parameter",
    "Can't update record: no parameter provided",
    "Can't update record: invalid filename",
    "Can't update record: given internal id not found",
    "Can't update record: another patient with same lastname+firstname+birthdate already exists",
    "Can't select record(s): missing required callback handler",
    "Can't open DICOM connection: server data not initialized",
    "Can't test DICOM connection: server data not initialized",
    "Can't test connection: C-ECHO failed",
    "Can't perform Insert command: command not initialized",
    "Can't perform Insert command: operation failed",
    "Can't initialize Store operation: connection data not initialized",
    "Can't initialize Store operation: request repository not accessible",
    "Can't initialize Store operation: request repository not writable",
    "Can't open connection: connection information not initialized",
    "Can't open connection: database directory not accessible",
    "Can't open connection: database directory not writable",
    "Can't open connection: database file not accessible",
};
// clang-format on
static_assert(std::size(messages) == 81);

}  // namespace

void DataAdapterError::Set(int newCode, int newSubCode, std::string newMessage) {
    code = newCode;
    subCode = newSubCode;
    message = std::move(newMessage);
}

void DataAdapterError::SetWithMessage(int newCode, int newSubCode) {
    Set(newCode, newSubCode, GetMessage(newCode));
}

std::string DataAdapterError::GetMessage(int code) {
    const auto index = static_cast<std::size_t>(code) - firstCode;
    return index < std::size(messages) ? messages[index] : "";
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule

namespace BrelmontDental::DataModule {

std::string GetDataErrorSeverityName(int severity) {
    switch (severity) {
        case DataErrorSeverity::Error:
            return "Error";
        case DataErrorSeverity::Warning:
            return "Warning";
        case DataErrorSeverity::Info:
            return "Info";
        default:
            return "Unknown";
    }
}

std::string GetDataErrorKindName(int kind) {
    switch (kind) {
        case DataErrorKind::AttributeMissing:
            return "AttributeMissing";
        case DataErrorKind::AttributeMissingEmptyUsed:
            return "AttributeMissingEmptyUsed";
        case DataErrorKind::AttributeMissingDefaultUsed:
            return "AttributeMissingDefaultUsed";
        case DataErrorKind::WrongValue:
            return "WrongValue";
        case DataErrorKind::IncompatibleValue:
            return "IncompatibleValue";
        case DataErrorKind::NotImplementedYet:
            return "NotImplementedYet";
        case DataErrorKind::BadArgument:
            return "BadArgument";
        case DataErrorKind::CommandExecution:
            return "CommandExecution";
        default:
            return "Unknown";
    }
}

void DataError::Set(DataErrorSeverity::Enum severity, DataErrorKind::Enum kind) {
    m_severity = severity;
    m_kind = kind;
}

std::string DataError::ToString(std::string_view separator) const {
    std::string text = TruncateString(GetDataErrorSeverityName(m_severity), ' ', 10, "");
    text.append(separator);
    return text + TruncateString(GetDataErrorKindName(m_kind), ' ', 30, "...");
}

bool DataErrors::Add(std::unique_ptr<DataError> error) {
    if (!error) return false;
    m_errors.push_back(std::move(error));
    return true;
}

bool DataErrors::HasErrors(int severityMask) const {
    return std::any_of(m_errors.begin(), m_errors.end(), [severityMask](const auto& error) {
        return (error->GetSeverity() & severityMask) != 0;
    });
}

std::string DataErrors::FormatAll(std::string_view lineEnd, std::string_view separator) const {
    std::string text;
    for (const auto& error : m_errors) text.append(error->ToString(separator)).append(lineEnd);
    return text;
}

bool DataErrors::WriteLogFile(const std::string& path, std::string_view lineEnd,
                              std::string_view separator) const {
    if (m_errors.empty()) return !FileExistsUtf8(path) || RemoveFile(path);
    return IsLogEnabled() && Platform::WriteFileSafely(path, FormatAll(lineEnd, separator));
}

void DataErrors::Trace(const std::string& dataFilePath, std::string_view separator) const {
    if (m_errors.empty()) return;
    const std::string rule = std::string(164, '-') + "\n";
    BDDebuggerString log(nullptr, -1, nullptr);
    log("\n%s", rule.c_str());
    log("Data errors for '%s'\n", dataFilePath.c_str());
    for (const auto& error : m_errors) log("\t%s\n", error->ToString(separator).c_str());
    log("%s\n", rule.c_str());
}

bool DataErrors::IsLogEnabled() { return std::getenv("DataModuleLogError") != nullptr; }

}  // namespace BrelmontDental::DataModule
