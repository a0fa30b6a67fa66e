#include "datamodel/core/rows/CrImageDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<CrImageDataRow, ImageDataRow, DataRowType::CrImage>;
CrImageDataRow::CrImageDataRow() = default;
CrImageDataRow::~CrImageDataRow() = default;

}  // namespace BrelmontDental::DataModule
