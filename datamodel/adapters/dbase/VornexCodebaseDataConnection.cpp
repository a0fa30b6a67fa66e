#include "datamodel/adapters/dbase/VornexCodebaseDataConnection.h"

#include "datamodel/adapters/dbase/PatientTable.h"
#include "datamodel/adapters/dbase/PatientTableErrors.h"
#include "datamodel/values/Paths.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {

VornexCodebaseDataConnection::VornexCodebaseDataConnection(const std::string& folder, bool createIfMissing)
    : DataConnection(DataAdapterType::VornexCodebase), m_createIfMissing(createIfMissing) {
    SetConnectionString(TrimRight(folder));
}

std::string VornexCodebaseDataConnection::GetTablePath() const {
    return JoinPath(GetConnectionString(), tableName);
}

bool VornexCodebaseDataConnection::Fail(int code, int subCode) {
    m_error.SetWithMessage(code, subCode);
    return false;
}

bool VornexCodebaseDataConnection::Open(bool forReading) {
    if (!IsInitialized()) return Fail(PatientTableError::OpenWithoutFolder);
    if (m_table.IsOpen()) return true;
    m_session.Init();
    m_session.access = forReading ? DbfTable::Access::Read : DbfTable::Access::Write;
    const auto open = [this] { return m_table.Open(m_session, GetTablePath(), GetPatientTableFormat()); };
    int result = open();
    if (result == DbfTable::Done) return true;
    if (!m_createIfMissing) return Fail(PatientTableError::OpenFailed, result);
    if (!CreateTable()) return false;
    result = open();
    return result == DbfTable::Done || Fail(PatientTableError::OpenAfterCreationFailed, result);
}

bool VornexCodebaseDataConnection::CreateTable() {
    if (!IsInitialized()) return Fail(PatientTableError::CreateWithoutFolder);
    return DbfTable::Create(GetTablePath(), GetPatientTableFormat()) ||
           Fail(PatientTableError::CreateFailed, DbfTable::Failed);
}

bool VornexCodebaseDataConnection::Close() {
    if (!IsInitialized()) return Fail(PatientTableError::CloseWithoutFolder);
    m_table.Close();
    m_session.Close();
    return true;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
