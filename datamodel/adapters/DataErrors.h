#pragma once

// What goes wrong in the storage layer. DataAdapterError says why the last operation of an adapter, command
// or connection failed. DataErrors collects findings about the data while rows are prepared for writing; they
// go to a log file beside the written file when the environment variable DataModuleLogError exists.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace BrelmontDental::DataModule::DataAdapterModule {

struct DataAdapterError {
    static constexpr int None = 1;
    static constexpr int UpdateWithoutConnection = 3;
    static constexpr int NothingToUpdate = 4;
    static constexpr int RowStateNotWritable = 5;
    static constexpr int FillWithoutConnection = 8;

    int code = None;
    int subCode = 0;  // the back end's own error number
    std::string message;

    bool IsSet() const { return code != None; }
    void Reset() { *this = {}; }
    void Set(int newCode, int newSubCode = 0, std::string newMessage = {});
    // The same with the text that belongs to the code.
    void SetWithMessage(int newCode, int newSubCode = 0);

    // Empty for a code without a text.
    static std::string GetMessage(int code);
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule

namespace BrelmontDental::DataModule {

// Bits, so that a mask can ask for several.
struct DataErrorSeverity {
    enum Enum : int { None = 0, Error = 1, Warning = 2, Info = 4, All = 7 };
};

struct DataErrorKind {
    enum Enum : int {
        None,
        AttributeMissing,
        AttributeMissingEmptyUsed,
        AttributeMissingDefaultUsed,
        WrongValue,
        IncompatibleValue,
        NotImplementedYet,
        BadArgument,
        CommandExecution,
    };
};

// "Unknown" for other values.
std::string GetDataErrorSeverityName(int severity);
std::string GetDataErrorKindName(int kind);

class DataError {
  public:
    DataError() = default;
    DataError(DataErrorSeverity::Enum severity, DataErrorKind::Enum kind)
        : m_severity(severity), m_kind(kind) {}
    virtual ~DataError() = default;

    void Set(DataErrorSeverity::Enum severity, DataErrorKind::Enum kind);
    DataErrorSeverity::Enum GetSeverity() const { return m_severity; }
    DataErrorKind::Enum GetKind() const { return m_kind; }

    // One line of the log: severity and kind in columns of fixed width.
    virtual std::string ToString(std::string_view separator) const;

  private:
    DataErrorSeverity::Enum m_severity = DataErrorSeverity::None;
    DataErrorKind::Enum m_kind = DataErrorKind::None;
};

class DataErrors {
  public:
    // False for null.
    bool Add(std::unique_ptr<DataError> error);
    void Clear() { m_errors.clear(); }
    const std::vector<std::unique_ptr<DataError>>& GetAll() const { return m_errors; }

    // True when there is an error of one of the severities in the mask.
    bool HasErrors(int severityMask) const;
    std::string FormatAll(std::string_view lineEnd, std::string_view separator) const;

    // Writes the log when there are errors and logging is on. Without errors it removes a log that an earlier
    // write left behind, whether logging is on or not. False when there are errors and no new log.
    bool WriteLogFile(const std::string& path, std::string_view lineEnd = "\n",
                      std::string_view separator = "\t") const;
    // Sends the errors to the debug log.
    void Trace(const std::string& dataFilePath, std::string_view separator = "\t") const;

    static bool IsLogEnabled();

  private:
    std::vector<std::unique_ptr<DataError>> m_errors;
};

}  // namespace BrelmontDental::DataModule
