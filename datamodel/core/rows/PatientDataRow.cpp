#include "datamodel/core/rows/PatientDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<PatientDataRow, DataRow, DataRowType::Patient>;
PatientDataRow::PatientDataRow() = default;
PatientDataRow::~PatientDataRow() = default;

}  // namespace BrelmontDental::DataModule
