#include "datamodel/adapters/DataAdapter.h"

#include "datamodel/adapters/DataTransformer.h"
#include "datamodel/core/DataSet.h"
#include "datamodel/core/rows/InstanceDataRow.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

int CommandKindOf(DataRowState::Enum state) {
    switch (state) {
        case DataRowState::Added:
            return DataCommand::Insert;
        case DataRowState::Modified:
            return DataCommand::Update;
        case DataRowState::Deleted:
            return DataCommand::Delete;
        default:
            return -1;
    }
}

}  // namespace

bool DataCommand::Execute(DataConnection& connection) {
    if (connection.GetAdapterType() != m_adapterType) return false;
    switch (m_kind) {
        case Select:
            return ExecuteSelect(connection);
        case Insert:
            return ExecuteInsert(connection);
        case Update:
            return ExecuteUpdate(connection);
        case Delete:
            return ExecuteDelete(connection);
        default:
            return false;
    }
}

void DataCommand::SetSourceRow(DataRow* row) {
    m_parameters.clear();
    m_sourceRow = row;
    m_targetDataSet = nullptr;
}

void DataCommand::SetTargetDataSet(DataSet* dataSet) {
    m_parameters.clear();
    m_sourceRow = nullptr;
    m_targetDataSet = dataSet;
}

bool DataCommand::AddParameter(const std::string& group, const std::string& name, const std::string& value) {
    m_sourceRow = nullptr;
    return m_parameters[group].emplace(name, value).second;
}

bool DataCommand::AddCondition(const std::string& group, const std::string& name, const std::string& value) {
    return m_conditions[group].emplace(name, value).second;
}

bool DataCommand::RemoveParameter(const std::string& group, const std::string& name) {
    Values* values = GetParameters(group);
    return values && values->erase(name) == 1;
}

DataCommand::Values* DataCommand::GetParameters(const std::string& group) {
    const auto found = m_parameters.find(group);
    return found != m_parameters.end() ? &found->second : nullptr;
}

const DataCommand::Values* DataCommand::GetConditions(const std::string& group) const {
    const auto found = m_conditions.find(group);
    return found != m_conditions.end() ? &found->second : nullptr;
}

std::string* DataCommand::GetParameter(const std::string& group, const std::string& name) {
    Values* values = GetParameters(group);
    if (!values) return nullptr;
    const auto found = values->find(name);
    return found != values->end() ? &found->second : nullptr;
}

std::size_t DataCommand::CountParameters(const std::string& group) const {
    const auto found = m_parameters.find(group);
    return found != m_parameters.end() ? found->second.size() : 0;
}

DataAdapter::~DataAdapter() = default;

bool DataAdapter::FillDataSet(DataSet& dataSet) {
    m_error.Reset();
    DataConnection* connection = GetConnection();
    DataCommand* command = GetCommand(DataCommand::Select);
    if (!connection || !command || !connection->IsInitialized()) {
        m_error.Set(DataAdapterError::FillWithoutConnection);
        return false;
    }

    const FillingScope filling(dataSet);
    bool filled = connection->Open(true);
    if (filled) {
        command->SetTargetDataSet(&dataSet);
        filled = command->Execute(*connection);
        if (!filled) m_error = command->GetError();
    } else {
        m_error = connection->GetError();
    }
    connection->Close();
    return filled;
}

bool DataAdapter::Update(DataSet& dataSet) {
    m_error.Reset();
    DataConnection* connection = GetConnection();
    if (!OpenForWriting(connection)) return false;
    const bool written = WriteChanges(dataSet, *connection);
    connection->Close();
    return written;
}

bool DataAdapter::OpenForWriting(DataConnection* connection) {
    if (!connection || !connection->IsInitialized()) {
        m_error.Set(DataAdapterError::UpdateWithoutConnection);
        return false;
    }
    if (connection->Open(false)) return true;
    m_error = connection->GetError();
    return false;
}

bool DataAdapter::WriteChanges(DataSet& dataSet, DataConnection& connection) {
    DataCollection<DataRow*> rows;
    if (!GetChanges(dataSet, rows)) {
        m_error.Set(DataAdapterError::NothingToUpdate);
        return false;
    }
    for (DataRow* row : rows)
        if (!WriteChange(*row, connection)) return false;
    return true;
}

bool DataAdapter::WriteChange(DataRow& row, DataConnection& connection) {
    DataCommand* command = GetCommand(CommandKindOf(row.GetState()));
    if (!command) {
        m_error.Set(DataAdapterError::RowStateNotWritable);
        return false;
    }
    command->SetSourceRow(&row);
    if (!command->Execute(connection)) {
        m_error = command->GetError();
        return false;
    }
    row.AcceptChanges();
    return true;
}

DataCommand* DataAdapter::GetCommand(int kind) const {
    const auto index = static_cast<std::size_t>(kind);
    return index < m_commands.size() ? m_commands[index].get() : nullptr;
}

void DataAdapter::SetCommand(std::unique_ptr<DataCommand> command) {
    const auto index = static_cast<std::size_t>(command->GetKind());
    m_commands.at(index) = std::move(command);
}

bool DataAdapter::DecodePixelData(InstanceDataRow& row, const FillRequest& request) const {
    const bool asked = (request.options & (FillOption::OneFrame | FillOption::AllFrames)) != 0;
    if (!asked || !row.IsKind(DataRowKind::Image)) return true;
    const auto decoder =
        DataTransformerModule::CreatePixelDataDecoder(row, request.rowAlignment, request.layout);
    return decoder && decoder->DecodeImage(row);
}

bool DataAdapter::Fill(PatientDataSet&, DataCollection<InstanceDataRow*>&, const FillRequest&) {
    return false;
}
bool DataAdapter::UpdateCustomData(InstanceDataRow&, const std::string&) { return false; }
bool DataAdapter::GetChanges(DataSet&, DataCollection<DataRow*>& rows) {
    rows.Clear();
    return false;
}
bool DataAdapter::UpdateRow(DataRow&) { return false; }
bool DataAdapter::WriteFile(InstanceDataRow&, int, unsigned int) { return false; }
bool DataAdapter::WriteRows(const DataCollection<InstanceDataRow*>&) { return false; }
bool DataAdapter::UpdateFile(InstanceDataRow&, const std::string&, int, const std::vector<int>&) {
    return false;
}
bool DataAdapter::Execute(int) { return false; }
bool DataAdapter::Traverse(CallbackHandler&) { return false; }

}  // namespace BrelmontDental::DataModule::DataAdapterModule
