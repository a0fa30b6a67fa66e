#include "datamodel/core/rows/XmlStoreRows.h"

#include "datamodel/core/DataSet.h"
#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<ImplantManufacturerDataRow, DataRow, DataRowType::ImplantManufacturer>;
template class RowLevel<ImplantBrandDataRow, DataRow, DataRowType::ImplantBrand>;
template class RowLevel<ImplantModelDataRow, DataRow, DataRowType::ImplantModel>;
template class RowLevel<TransferDataRow, DataRow, DataRowType::Transfer>;
template class RowLevel<DestinationDataRow, DataRow, DataRowType::None>;
template class RowLevel<DicomServerDataRow, DestinationDataRow, DataRowType::DicomServer>;
template class RowLevel<FileRepositoryDataRow, DestinationDataRow, DataRowType::FileRepository>;

ImplantManufacturerDataRow::ImplantManufacturerDataRow() = default;
ImplantManufacturerDataRow::~ImplantManufacturerDataRow() = default;

ImplantBrandDataRow::ImplantBrandDataRow() = default;
ImplantBrandDataRow::~ImplantBrandDataRow() = default;

ImplantModelDataRow::ImplantModelDataRow() = default;
ImplantModelDataRow::~ImplantModelDataRow() = default;

TransferDataRow::TransferDataRow() { Guid.ResetToDefault(); }
TransferDataRow::~TransferDataRow() = default;

DestinationDataRow::~DestinationDataRow() = default;

DicomServerDataRow::DicomServerDataRow() : RowLevel(DicomServer) { Guid.ResetToDefault(); }
DicomServerDataRow::~DicomServerDataRow() = default;

std::string DicomServerDataRow::ToDisplayString() const {
    return UserName.ToDisplayString() + " ('" + CalledAeTitle.ToString() + "' on '" +
           CalledHostName.ToDisplayString() + "' / " + CalledPortNumber.ToString() + ")";
}

FileRepositoryDataRow::FileRepositoryDataRow() : RowLevel(FileRepository) { Guid.ResetToDefault(); }
FileRepositoryDataRow::~FileRepositoryDataRow() = default;

std::string FileRepositoryDataRow::ToDisplayString() const {
    return UserName.ToDisplayString() + " ('" + Location.ToString() + "')";
}

DataSet* GetTransferDataSet(const DataRow* row) {
    DataSet* const dataSet = GetOwningDataSet(row);
    return dataSet && dataSet->GetKind() == DataSet::Kind::Transfer ? dataSet : nullptr;
}

}  // namespace BrelmontDental::DataModule
