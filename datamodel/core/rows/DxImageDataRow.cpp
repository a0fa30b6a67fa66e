#include "datamodel/core/rows/DxImageDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<DxImageDataRow, ImageDataRow, DataRowType::DxImage>;
DxImageDataRow::DxImageDataRow() = default;
DxImageDataRow::~DxImageDataRow() = default;

template class RowLevel<IoImageDataRow, DxImageDataRow, DataRowType::IoImage>;
IoImageDataRow::IoImageDataRow() = default;
IoImageDataRow::~IoImageDataRow() = default;

}  // namespace BrelmontDental::DataModule
