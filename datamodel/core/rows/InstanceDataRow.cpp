#include "datamodel/core/rows/InstanceDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<InstanceDataRow, DataRow, DataRowType::Instance>;
InstanceDataRow::InstanceDataRow() = default;
InstanceDataRow::~InstanceDataRow() = default;

}  // namespace BrelmontDental::DataModule
