#pragma once

// Statements on the legacy patient table. Parameters and conditions are texts by column, in the group
// VornexCodebaseDataConnection::tableName. The table's rules are kept here: what a patient must have, how
// long texts may be, and that no two patients have one number, or one name and birth date.
//
// A select gives its parameters the values of each record, by last name and first name, and hands them over.
// Conditions on the two names choose records by how these begin. An update or delete has the patient's number
// as its condition. An insert gives the patient a number, which its parameters hold afterwards.

#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/adapters/dbase/DbfTable.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {

class VornexCodebaseDataCommand : public DataCommand {
  public:
    explicit VornexCodebaseDataCommand(Kind kind);

    bool IsInitialized() const override { return true; }

  protected:
    bool ExecuteSelect(DataConnection& connection) override;
    bool ExecuteInsert(DataConnection& connection) override;
    bool ExecuteUpdate(DataConnection& connection) override;
    bool ExecuteDelete(DataConnection& connection) override;

  private:
    template <typename Operation>
    bool RunOnTable(DataConnection& connection, bool forReading, Operation operation);
    bool Fail(int code, int subCode = 0);

    bool ReadRecord(const DbfTable& table, std::uint32_t record, Values& values);
    bool CheckValues(const DbfTable& table, const Values& values);
    bool CheckColumns(const DbfTable& table, const Values& values);
    // The record with the number of the condition.
    bool FindPatient(const DbfTable& table, int errorWithoutNumber, int errorUnknownNumber,
                     std::uint32_t& record);
    bool Insert(DbfTable& table, Values& values);
    bool Update(DbfTable& table, Values& values);
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
