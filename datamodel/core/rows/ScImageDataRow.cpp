#include "datamodel/core/rows/ScImageDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<ScImageDataRow, ImageDataRow, DataRowType::ScImage>;
ScImageDataRow::ScImageDataRow() = default;
ScImageDataRow::~ScImageDataRow() = default;

}  // namespace BrelmontDental::DataModule
