#pragma once

// How tables are opened, and one open table. Results are 0 or one of DbfTable::Result.

#include <memory>
#include <string>

#include "datamodel/adapters/dbase/DbfTable.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {

class CodebaseSession {
  public:
    // Of the table engine; callers that were made for another one are turned away.
    static constexpr int version = 6503011;

    // Begins anew when it was begun before.
    int Init(int callerVersion = version);
    void Close() { m_isInitialised = false; }
    bool IsInitialised() const { return m_isInitialised; }

    DbfTable::Access access = DbfTable::Access::Read;
    int lockAttempts = 5;  // a second apart

  private:
    bool m_isInitialised = false;
};

class CodebaseTable {
  public:
    // The path without extension. Needs a session that was begun.
    int Open(const CodebaseSession& session, const std::string& path, const DbfFormat& format);
    int Close();

    bool IsOpen() const { return m_table != nullptr; }
    DbfTable& operator*() const { return *m_table; }

  private:
    std::unique_ptr<DbfTable> m_table;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
