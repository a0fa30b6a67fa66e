#include "datamodel/xml/TransferXml.h"

#include "datamodel/values/Paths.h"
#include "datamodel/xml/TransferDocument.h"
#include "datamodel/xml/XmlFileConnection.h"

namespace BrelmontDental::DataModule::DataAdapterModule::XmlServicesModule {
namespace {

constexpr int adapterType = DataAdapterType::TransferSimpleXml;
constexpr XmlFileConnection::Errors errors = {
    .noPath = 76, .noFile = 77, .noFolder = 77, .folderNotWritable = 78};

class TransferCommand : public DataCommand {
  public:
    explicit TransferCommand(int kind) : DataCommand(adapterType, kind) {}

    bool IsInitialized() const override {
        return GetKind() == Select ? GetQueue() != nullptr : GetTransfer() != nullptr;
    }

  protected:
    bool ExecuteSelect(DataConnection& connection) override;
    bool ExecuteInsert(DataConnection& connection) override;
    // The rows have everything that the request says.
    bool ExecuteUpdate(DataConnection& connection) override { return ExecuteInsert(connection); }
    bool ExecuteDelete(DataConnection& connection) override {
        return IsInitialized() && RemoveFile(connection.GetConnectionString());
    }

  private:
    TransferDataSet* GetQueue() const { return dynamic_cast<TransferDataSet*>(GetTargetDataSet()); }
    TransferDataRow* GetTransfer() const { return dynamic_cast<TransferDataRow*>(GetSourceRow()); }
};

bool TransferCommand::ExecuteSelect(DataConnection& connection) {
    TransferDataSet* const queue = GetQueue();
    if (!queue) return false;
    const VornexTiXmlDocument document(connection.GetConnectionString());
    const XmlDocumentType::Enum type = GetXmlDocumentTypeOf(document);
    if (type != XmlDocumentType::DicomStore && type != XmlDocumentType::FileCopy) return false;

    DestinationDataRow* const destination =
        queue->NewDestination(type == XmlDocumentType::DicomStore ? DestinationDataRow::DicomServer
                                                                  : DestinationDataRow::FileRepository);
    TransferDataRow* const transfer = queue->NewTransfer();
    if (!destination || !transfer ||
        !ReadXmlTransferDocument(document.GetRoot(), *queue, *transfer, *destination))
        return false;
    transfer->FileName.SetValue(connection.GetConnectionString());
    return true;
}

bool TransferCommand::ExecuteInsert(DataConnection& connection) {
    const TransferDataRow* const transfer = GetTransfer();
    const DestinationDataRow* const destination = GetDestinationOfTransfer(transfer);
    if (!destination) return false;
    const VornexTiXmlDocument document(destination->GetRowType() == DataRowType::DicomServer
                                           ? XmlDocumentType::DicomStore
                                           : XmlDocumentType::FileCopy);
    return WriteXmlTransferDocument(*transfer, document.GetRoot()) &&
           SaveXmlDocumentAs(document, connection.GetConnectionString());
}

bool IsChanged(const TransferDataRow& transfer) {
    const DataRowState::Enum state = transfer.GetState();
    return state == DataRowState::Added || state == DataRowState::Modified || state == DataRowState::Deleted;
}

}  // namespace

TransferSimpleXmlDataAdapter::TransferSimpleXmlDataAdapter(const std::string& path) {
    SetConnection(std::make_unique<XmlFileConnection>(adapterType, errors, path));
    for (const int kind :
         {DataCommand::Select, DataCommand::Insert, DataCommand::Update, DataCommand::Delete})
        SetCommand(std::make_unique<TransferCommand>(kind));
}

bool TransferSimpleXmlDataAdapter::GetChanges(DataSet& dataSet, DataCollection<DataRow*>& rows) {
    rows.Clear();
    const auto* const queue = dynamic_cast<const TransferDataSet*>(&dataSet);
    if (!queue) return false;
    DataCollection<TransferDataRow*> transfers;
    queue->GetTransfers(transfers);
    for (TransferDataRow* transfer : transfers)
        if (IsChanged(*transfer)) rows.Insert(transfer);
    return !rows.IsEmpty();
}

bool TransferSimpleXmlDataAdapter::Update(DataSet& dataSet) {
    m_error.Reset();
    DataCollection<DataRow*> rows;
    if (!GetChanges(dataSet, rows)) {
        m_error.Set(DataAdapterError::NothingToUpdate);
        return false;
    }
    for (DataRow* row : rows) {
        XmlFileConnection connection(adapterType, errors,
                                     static_cast<TransferDataRow*>(row)->FileName.GetValue());
        if (!OpenForWriting(&connection) || !WriteChange(*row, connection)) return false;
    }
    return true;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::XmlServicesModule
