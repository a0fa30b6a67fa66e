#include "datamodel/core/rows/RawDataDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<RawDataDataRow, InstanceDataRow, DataRowType::RawData>;
RawDataDataRow::RawDataDataRow() { IconImage.IsIconImage = true; }
RawDataDataRow::~RawDataDataRow() = default;

}  // namespace BrelmontDental::DataModule
