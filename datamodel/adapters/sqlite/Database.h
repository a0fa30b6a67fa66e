#pragma once

// SQLite databases. Nothing here throws: failures are false results, and LastErrorText says why.
//
//     SQLite::Database database;
//     if (!database.Open(path)) return false;
//     SQLite::PreparedStmt statement = database.Prepare("SELECT PatientPK FROM Patient WHERE LastName = ?;");
//     SQLite::Query query;
//     if (!statement.BindString(1, name) || !database.ExecuteQuery(std::move(statement), query)) return
//     false; for (; !query.IsAtEnd(); query.NextRecord()) ... query.GetInt64Value(0) ...
//
// Statements and queries must be gone before their database. Each object is used by one thread at a time.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

namespace SQLite {

// The last failure in the process.
std::string LastErrorText();
// SQLITE_FULL for 13, and so on; UNKNOWN for what is no primary result code.
std::string ResultCodeName(int code);

struct FinalizeStatement {
    void operator()(sqlite3_stmt* statement) const;
};
using StatementHandle = std::unique_ptr<sqlite3_stmt, FinalizeStatement>;

// A statement with parameters, counted from 1.
class PreparedStmt {
  public:
    PreparedStmt() = default;
    explicit PreparedStmt(StatementHandle statement) : m_statement(std::move(statement)) {}

    // False for a statement that did not compile.
    bool IsValid() const { return m_statement != nullptr; }
    // Bytes with a zero among them are stored as a blob, since a text would end there.
    bool BindString(int index, std::string_view text);
    bool BindInt64(int index, std::int64_t value);
    bool BindNull(int index);
    // Runs a statement that gives no rows.
    bool Execute();

  private:
    friend class Database;
    bool CheckBinding(const char* context, int result) const;

    StatementHandle m_statement;
};

// The rows of a SELECT, one at a time.
class Query {
  public:
    bool IsAtEnd() const { return !m_hasRow; }
    // False for a failure; the end is none.
    bool NextRecord();
    // 0 and an empty text for NULL, at the end, and for a column that the query does not have.
    std::int64_t GetInt64Value(int column) const;
    std::string GetStringValue(int column) const;

  private:
    friend class Database;
    bool Step(const std::string& context);
    bool HasValue(const char* context, int column) const;

    StatementHandle m_statement;
    bool m_hasRow = false;
};

class Database {
  public:
    enum class OpenMode { Existing, Create };

    Database() = default;
    ~Database() { Close(); }
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    bool Open(const std::string& path, OpenMode mode = OpenMode::Existing);
    // False while there are statements left; the database stays open then.
    bool Close();
    // How long a statement waits for another connection.
    bool SetBusyTimeout(int milliseconds);

    PreparedStmt Prepare(const std::string& sql);
    // Runs one or more statements without parameters.
    bool Execute(const std::string& sql);
    // Puts the query on its first row.
    bool ExecuteQuery(PreparedStmt statement, Query& out);
    std::int64_t LastInsertRowId() const;

  private:
    std::string m_path;
    sqlite3* m_handle = nullptr;
};

// Changes of one connection that count together or not at all: without Commit they are undone.
class Transaction {
  public:
    explicit Transaction(Database& database);
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;

    // False when another connection would not let go of the database.
    bool IsOpen() const { return m_isOpen; }
    bool Commit();

  private:
    Database& m_database;
    bool m_isOpen;
};

}  // namespace SQLite
