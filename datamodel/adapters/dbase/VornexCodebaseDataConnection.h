#pragma once

// The way to the legacy patient table, the table PATIENTS in a folder. Each command opens it for itself and
// closes it again.

#include <string>

#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/adapters/dbase/CodebaseTable.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {

class VornexCodebaseDataConnection : public DataConnection {
  public:
    // In capitals, whatever the files are called; the group of all parameters of a command.
    static constexpr const char* tableName = "PATIENTS";

    explicit VornexCodebaseDataConnection(const std::string& folder, bool createIfMissing = false);

    bool IsInitialized() const override { return !GetConnectionString().empty(); }
    // Readers share the table; for writing it must be free.
    bool Open(bool forReading) override;
    bool Close() override;
    // Makes an empty table.
    bool CreateTable();

    // Only while it is open.
    DbfTable& GetTable() const { return *m_table; }

  private:
    std::string GetTablePath() const;
    bool Fail(int code, int subCode = 0);

    const bool m_createIfMissing;
    CodebaseSession m_session;
    CodebaseTable m_table;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
