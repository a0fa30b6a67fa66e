#include "shell/TraceLog.h"

#include <algorithm>
#include <atomic>
#include <cstdarg>
#include <cstdio>
#include <iterator>

#include "datamodel/values/Numbers.h"
#include "datamodel/values/TextUtils.h"

namespace Kestrin::TraceLog {
namespace {

using namespace BrelmontDental::DataModule;

struct LevelRow {
    std::int32_t value;
    std::string_view name;
};

constexpr LevelRow levels[] = {
    {Level::None, "NONE"},
    {Level::User, "USER"},
    {Level::Warning, "WARNING"},
    {Level::Error, "ERROR"},
    {Level::Information, "INFORMATION"},
    {Level::Debug, "DEBUG"},
    {Level::All, "ALL"},
};

struct ModuleRow {
    std::string_view name;
    std::int32_t mask = Level::All;  // the levels that are passed on
};

// In the order of the ids.
// clang-format off
constexpr ModuleRow modules[] = {
    {"NONE"},     {"TRACE"},       {"BUFFERTOOLS"}, {"BDIMAGE"},  {"BDVOLUME"}, {"BDBUFFER2DTOOLS"},
    {"DICOM"},    {"ACQUISITION"}, {"PANO"},        {"CEPH"},     {"SENSOR"},   {"SCANNER"},
    {"CAMERA"},   {"DETECTOR"},    {"GENERATOR"},   {"MOTION"},   {"TRIGGER"},  {"CALIBRATION"},
    {"TRANSFER"}, {"FIRMWARE"},
};
// clang-format on

constexpr std::size_t rememberedErrors = 10;

std::atomic<bool> isManagerDestroyed = false;

const LevelRow* FindLevel(std::int32_t level) {
    const LevelRow* const row = std::ranges::find(levels, level, &LevelRow::value);
    return row == std::end(levels) ? nullptr : row;
}

bool IsModuleId(std::int32_t id) { return id >= 0 && id < std::ssize(modules); }

}  // namespace

std::string LevelName(std::int32_t level) {
    const LevelRow* const row = FindLevel(level);
    return row ? Capitalize(row->name) : "unknown tracelog level " + IntToString(level);
}

std::string LevelText(std::int32_t level) {
    return "Level(" + IntToString(level) + (FindLevel(level) ? "," + LevelName(level) : "") + ")";
}

std::string ModuleIdName(std::int32_t id) {
    return IsModuleId(id) ? Capitalize(modules[id].name) : "unknown tracelog id " + IntToString(id);
}

std::string ModuleIdText(std::int32_t id) {
    return "Id(" + IntToString(id) + (IsModuleId(id) ? "," + ModuleIdName(id) : "") + ")";
}

std::string Capitalize(std::string_view text) { return ToUpper(Left(text, 1)) + ToLower(Mid(text, 1)); }

void Record::Set(std::string sourceFile, std::int32_t sourceLine, std::int32_t id, std::int32_t recordLevel) {
    file = std::move(sourceFile);
    line = sourceLine;
    moduleId = id;
    level = recordLevel;
}

bool Outputter::Lock() {
    m_mutex.lock();
    return true;
}

bool Outputter::Unlock() {
    m_mutex.unlock();
    return true;
}

bool OutputterDebugger::Output(const Record& record) {
    std::string line = record.file;
    const auto add = [&line](const std::string& part) { line += (line.empty() ? "" : " : ") + part; };
    if (!line.empty() && record.line >= 0) line += "(" + IntToString(record.line) + ")";
    if (record.moduleId != 0) {
        add(ModuleIdText(record.moduleId));
        if (record.level != Level::None) add(LevelText(record.level));
        if (!Manager::IsEnabled(record.moduleId, record.level)) line += " disabled";
    }
    if (!record.text.empty()) add(record.text);
    return Write(line + "\n");
}

bool OutputterDebugger::Flush() {
    const CAutoLockOutput lock(*this);
    return true;
}

bool OutputterDebugger::Write(const std::string&) {
    const CAutoLockOutput lock(*this);
    return true;
}

Manager* Manager::Instance() {
    if (isManagerDestroyed) return nullptr;
    static Manager manager;
    return &manager;
}

Manager::~Manager() {
    isManagerDestroyed = true;
    const AutoLockLog lock(m_mutex);
    for (const auto& outputter : m_outputters) outputter->Close();
    m_outputters.clear();
}

bool Manager::Log(const Record& record) {
    Manager* const manager = Instance();
    if (!manager) return true;
    const AutoLockLog lock(manager->m_mutex);
    const bool isWritten = !IsEnabled(record.moduleId, record.level) || manager->Output(record);
    manager->Remember(record);
    return isWritten;
}

bool Manager::IsEnabled(std::int32_t moduleId, std::int32_t level) {
    return IsModuleId(moduleId) && (modules[moduleId].mask & level) == level;
}

bool Manager::Output(const Record& record) {
    const AutoLockLog lock(m_mutex);
    bool isWritten = true;
    for (const auto& outputter : m_outputters) isWritten = outputter->Output(record) && isWritten;
    return isWritten;
}

void Manager::Remember(const Record& record) {
    if (record.level != Level::Error) return;
    const AutoLockLog lock(m_mutex);
    m_errors.push_front(record);
    if (m_errors.size() > rememberedErrors) m_errors.pop_back();
}

void Manager::AddOutputter(std::unique_ptr<Outputter> outputter) {
    const AutoLockLog lock(m_mutex);
    m_outputters.push_back(std::move(outputter));
}

std::list<Record> Manager::GetErrors() {
    const AutoLockLog lock(m_mutex);
    return m_errors;
}

std::string Formatter::operator()(Record& record, const char* format, ...) const {
    char buffer[4096];
    std::va_list arguments;
    va_start(arguments, format);
    const int length = std::vsnprintf(buffer, sizeof buffer, format, arguments);
    va_end(arguments);

    record.text = length < 0 ? "" : buffer;
    if (length >= std::ssize(buffer)) {
        record.text += "... (truncated by TraceLog::Formatter::operator() when longer than " +
                       IntToString(sizeof buffer) + " bytes)";
    }
    Flush(record);
    return record.text;
}

bool Formatter::Flush(const Record& record) {
    const bool isWritten = Manager::Log(record);
    OutputterDebugger debugger;
    if (debugger.Open()) {
        debugger.Output(record);
        debugger.Close();
    }
    return isWritten;
}

}  // namespace Kestrin::TraceLog
