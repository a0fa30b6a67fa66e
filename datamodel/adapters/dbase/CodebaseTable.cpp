#include "datamodel/adapters/dbase/CodebaseTable.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {

int CodebaseSession::Init(int callerVersion) {
    m_isInitialised = callerVersion == version;
    return m_isInitialised ? DbfTable::Done : DbfTable::Failed;
}

int CodebaseTable::Open(const CodebaseSession& session, const std::string& path, const DbfFormat& format) {
    m_table.reset();
    if (!session.IsInitialised()) return DbfTable::Failed;
    auto table = std::make_unique<DbfTable>();
    const int result = table->Open(path, format, session.access, session.lockAttempts);
    if (result == DbfTable::Done) m_table = std::move(table);
    return result;
}

int CodebaseTable::Close() {
    m_table.reset();
    return DbfTable::Done;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
