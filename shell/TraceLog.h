#pragma once

// Messages for developers, from any thread:
//
//     TraceLog::Record record;
//     record.Set(__FILE__, __LINE__, moduleId, TraceLog::Level::Error);
//     TraceLog::Formatter()(record, "cannot read '%s'", path.c_str());
//
// They go nowhere until somebody gives the manager an outputter, or OutputterDebugger::Write a destination.

#include <cstdint>
#include <list>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace Kestrin::TraceLog {

struct Level {
    // clang-format off
    enum Enum : std::int32_t { None = 0, User = 1, Warning = 2, Error = 4, Information = 8, Debug = 16, All = -1 };
    // clang-format on
};

// "Error" and "Level(4,Error)"
std::string LevelName(std::int32_t level);
std::string LevelText(std::int32_t level);
// "Dicom" and "Id(6,Dicom)". Module ids are 0 to 19.
std::string ModuleIdName(std::int32_t id);
std::string ModuleIdText(std::int32_t id);
// The first letter large, all others small.
std::string Capitalize(std::string_view text);

struct Record {
    void Reset() { *this = {}; }
    void Set(std::string sourceFile, std::int32_t sourceLine, std::int32_t id, std::int32_t recordLevel);

    std::string file;
    std::int32_t line = -1;
    std::int32_t moduleId = 0;
    std::int32_t level = Level::None;
    std::string text;
};

class Outputter {
  public:
    explicit Outputter(std::int32_t option = 0) : m_option(option) {}
    virtual ~Outputter() = default;

    virtual bool Output(const Record& record) = 0;
    virtual bool Open() = 0;
    virtual bool Close() = 0;
    virtual bool Flush() = 0;
    virtual bool Write(const std::string& line) = 0;
    virtual bool Lock();
    virtual bool Unlock();

  protected:
    // Means what the kind of outputter wants it to.
    const std::int32_t m_option;

  private:
    std::recursive_mutex m_mutex;
};

class CAutoLockOutput {
  public:
    explicit CAutoLockOutput(Outputter& outputter) : m_outputter(outputter) { m_outputter.Lock(); }
    ~CAutoLockOutput() { m_outputter.Unlock(); }
    CAutoLockOutput(const CAutoLockOutput&) = delete;
    CAutoLockOutput& operator=(const CAutoLockOutput&) = delete;

  private:
    Outputter& m_outputter;
};

// A line for each record: file(7) : Id(6,Dicom) : Level(4,Error) : text
class OutputterDebugger : public Outputter {
  public:
    using Outputter::Outputter;

    bool Output(const Record& record) override;
    bool Open() override { return Flush(); }
    bool Close() override { return Flush(); }
    bool Flush() override;
    // Discards the line: the host's own output is not ours to fill.
    bool Write(const std::string& line) override;
};

class Manager {
  public:
    // Null once the library is being unloaded.
    static Manager* Instance();

    // Passes the record on if it is enabled, and remembers it if it is an error. False when an outputter
    // failed.
    static bool Log(const Record& record);
    static bool IsEnabled(std::int32_t moduleId, std::int32_t level);

    bool Output(const Record& record);
    void Remember(const Record& record);

    // The outputter is closed with the manager.
    void AddOutputter(std::unique_ptr<Outputter> outputter);
    // The last ten, the newest first.
    std::list<Record> GetErrors();

  private:
    Manager() = default;
    ~Manager();

    using AutoLockLog = std::lock_guard<std::recursive_mutex>;

    std::recursive_mutex m_mutex;
    std::vector<std::unique_ptr<Outputter>> m_outputters;
    std::list<Record> m_errors;
};

class Formatter {
  public:
    // Gives the record its text, logs it, and returns the text. A long one is cut, and says so.
    [[gnu::format(printf, 3, 4)]] std::string operator()(Record& record, const char* format, ...) const;

    static bool Flush(const Record& record);
};

}  // namespace Kestrin::TraceLog
