#include "datamodel/adapters/sqlite/Database.h"

#include <sqlite3.h>

#include <iterator>
#include <mutex>
#include <optional>

namespace SQLite {
namespace {

std::mutex g_errorMutex;
std::string g_lastError;

constexpr const char* notOpen = " unable to open database due to initialization problem";

// False, so that callers can return it. Failures that are not the library's have no code.
bool Fail(const std::string& context, std::optional<int> code, const std::string& message) {
    const std::lock_guard lock(g_errorMutex);
    g_lastError = context + "[" + std::to_string(code.value_or(0)) + "] : [" +
                  (code ? ResultCodeName(*code) : "no message") + "] : " + message + "\n";
    return false;
}

bool Fail(const std::string& context, sqlite3* database) {
    return Fail(context, sqlite3_errcode(database), sqlite3_errmsg(database));
}

bool Fail(const std::string& context, sqlite3_stmt* statement) {
    return Fail(context, sqlite3_db_handle(statement));
}

bool FailWithoutStatement(const std::string& context) { return Fail(context, std::nullopt, "bad statement"); }

}  // namespace

std::string LastErrorText() {
    const std::lock_guard lock(g_errorMutex);
    return g_lastError;
}

std::string ResultCodeName(int code) {
    static constexpr const char* names[] = {
        "OK",       "ERROR",    "INTERNAL",  "PERM",   "ABORT",   "BUSY",       "LOCKED",
        "NOMEM",    "READONLY", "INTERRUPT", "IOERR",  "CORRUPT", "NOTFOUND",   "FULL",
        "CANTOPEN", "PROTOCOL", "EMPTY",     "SCHEMA", "TOOBIG",  "CONSTRAINT", "MISMATCH",
        "MISUSE",   "NOLFS",    "AUTH",      "FORMAT", "RANGE",   "NOTADB"};
    if (code == SQLITE_ROW) return "SQLITE_ROW";
    if (code == SQLITE_DONE) return "SQLITE_DONE";
    const auto index = static_cast<unsigned int>(code);
    return index < std::size(names) ? std::string("SQLITE_") + names[index] : "UNKNOWN";
}

void FinalizeStatement::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

bool PreparedStmt::BindString(int index, std::string_view text) {
    constexpr const char* context = " setting string parameter ";
    if (!m_statement) return FailWithoutStatement(context);
    const bool isBlob = text.find('\0') != std::string_view::npos;
    // The library takes null for NULL, which an empty text is not.
    const char* const bytes = text.empty() ? "" : text.data();
    return CheckBinding(
        context, isBlob ? sqlite3_bind_blob64(m_statement.get(), index, bytes, text.size(), SQLITE_TRANSIENT)
                        : sqlite3_bind_text64(m_statement.get(), index, bytes, text.size(), SQLITE_TRANSIENT,
                                              SQLITE_UTF8));
}

bool PreparedStmt::BindInt64(int index, std::int64_t value) {
    constexpr const char* context = " setting int64 parameter ";
    if (!m_statement) return FailWithoutStatement(context);
    return CheckBinding(context, sqlite3_bind_int64(m_statement.get(), index, value));
}

bool PreparedStmt::BindNull(int index) {
    constexpr const char* context = " setting null parameter ";
    if (!m_statement) return FailWithoutStatement(context);
    return CheckBinding(context, sqlite3_bind_null(m_statement.get(), index));
}

bool PreparedStmt::CheckBinding(const char* context, int result) const {
    if (result == SQLITE_RANGE) return Fail(context, std::nullopt, "bad index");
    return result == SQLITE_OK || Fail(context, m_statement.get());
}

bool PreparedStmt::Execute() {
    if (!m_statement) return FailWithoutStatement(" executing statement ");
    const int result = sqlite3_step(m_statement.get());
    if (result == SQLITE_DONE) return true;
    return Fail(" executing statement ", result, sqlite3_errmsg(sqlite3_db_handle(m_statement.get())));
}

bool Query::NextRecord() { return Step("nextRecord"); }

bool Query::Step(const std::string& context) {
    if (!m_statement) return FailWithoutStatement(context);
    const int result = sqlite3_step(m_statement.get());
    m_hasRow = result == SQLITE_ROW;
    return m_hasRow || result == SQLITE_DONE || Fail(context, m_statement.get());
}

bool Query::HasValue(const char* context, int column) const {
    if (!m_statement) return FailWithoutStatement(context);
    if (column < 0 || column >= sqlite3_column_count(m_statement.get()))
        return Fail(context, std::nullopt, "bad column index");
    return m_hasRow;
}

std::int64_t Query::GetInt64Value(int column) const {
    return HasValue("getIntValue", column) ? sqlite3_column_int64(m_statement.get(), column) : 0;
}

std::string Query::GetStringValue(int column) const {
    if (!HasValue("getStringValue", column)) return {};
    // Before the length, which is that of the text
    const void* const text = sqlite3_column_text(m_statement.get(), column);
    const auto length = static_cast<std::size_t>(sqlite3_column_bytes(m_statement.get(), column));
    return text ? std::string(static_cast<const char*>(text), length) : std::string();
}

bool Database::Open(const std::string& path, OpenMode mode) {
    if (!Close()) return false;
    m_path = path;
    const int flags = SQLITE_OPEN_READWRITE | (mode == OpenMode::Create ? SQLITE_OPEN_CREATE : 0);
    if (sqlite3_open_v2(path.c_str(), &m_handle, flags, nullptr) == SQLITE_OK) return true;
    Fail(" opening database file " + path + " ", m_handle);
    // There is a handle after most failures, too.
    Close();
    return false;
}

bool Database::Close() {
    if (sqlite3_close(m_handle) != SQLITE_OK) return Fail(" closing database file " + m_path + " ", m_handle);
    m_handle = nullptr;
    return true;
}

bool Database::SetBusyTimeout(int milliseconds) {
    if (!m_handle) return Fail("executing setBusyTimeout ", std::nullopt, notOpen);
    return sqlite3_busy_timeout(m_handle, milliseconds) == SQLITE_OK;
}

PreparedStmt Database::Prepare(const std::string& sql) {
    sqlite3_stmt* statement = nullptr;
    if (!m_handle)
        Fail("preparing query <" + sql + "> ", std::nullopt, notOpen);
    else if (sqlite3_prepare_v2(m_handle, sql.c_str(), -1, &statement, nullptr) != SQLITE_OK)
        Fail("preparing query <" + sql + "> ", m_handle);
    return PreparedStmt(StatementHandle(statement));
}

bool Database::Execute(const std::string& sql) {
    if (!m_handle) return Fail("executing query <" + sql + "> ", std::nullopt, notOpen);
    return sqlite3_exec(m_handle, sql.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK ||
           Fail(" executing query <" + sql + "> ", m_handle);
}

bool Database::ExecuteQuery(PreparedStmt statement, Query& out) {
    Query query;
    query.m_statement = std::move(statement.m_statement);
    const std::string sql = query.m_statement ? sqlite3_sql(query.m_statement.get()) : "";
    if (!query.Step(" executing query <" + sql + "> ")) return false;
    out = std::move(query);
    return true;
}

std::int64_t Database::LastInsertRowId() const { return m_handle ? sqlite3_last_insert_rowid(m_handle) : 0; }

Transaction::Transaction(Database& database)
    : m_database(database), m_isOpen(database.Execute("BEGIN IMMEDIATE;")) {}

Transaction::~Transaction() {
    // After some failures the library has done so already.
    if (m_isOpen) m_database.Execute("ROLLBACK;");
}

bool Transaction::Commit() {
    if (!m_isOpen || !m_database.Execute("COMMIT;")) return false;
    m_isOpen = false;
    return true;
}

}  // namespace SQLite
