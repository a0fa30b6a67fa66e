#include "datamodel/core/rows/StudyDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<StudyDataRow, DataRow, DataRowType::Study>;
StudyDataRow::StudyDataRow() = default;
StudyDataRow::~StudyDataRow() = default;

}  // namespace BrelmontDental::DataModule
