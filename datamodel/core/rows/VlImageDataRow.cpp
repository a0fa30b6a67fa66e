#include "datamodel/core/rows/VlImageDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<VlImageDataRow, ImageDataRow, DataRowType::VlImage>;
VlImageDataRow::VlImageDataRow() = default;
VlImageDataRow::~VlImageDataRow() = default;

}  // namespace BrelmontDental::DataModule
