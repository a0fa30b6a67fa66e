#include "datamodel/core/rows/CtImageDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<CtImageDataRow, ImageDataRow, DataRowType::CtImage>;
CtImageDataRow::CtImageDataRow() = default;
CtImageDataRow::~CtImageDataRow() = default;

}  // namespace BrelmontDental::DataModule
