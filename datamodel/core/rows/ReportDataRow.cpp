#include "datamodel/core/rows/ReportDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<ReportDataRow, InstanceDataRow, DataRowType::Report>;
ReportDataRow::ReportDataRow() = default;
ReportDataRow::~ReportDataRow() = default;

template class RowLevel<VornexReportDataRow, ReportDataRow, DataRowType::VornexReport>;
VornexReportDataRow::VornexReportDataRow() = default;
VornexReportDataRow::~VornexReportDataRow() = default;

}  // namespace BrelmontDental::DataModule
