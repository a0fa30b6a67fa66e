#pragma once

// Reports. The system's own kind has pages with image and text boxes.

#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"
#include "datamodel/values/PageBoxes.h"

namespace BrelmontDental::DataModule {

struct ReportPageDataType {
    CoreMultiDataType<ImageBoxDataType, unsigned int> ImageBoxes;
    CoreMultiDataType<TextBoxDataType, unsigned int> TextBoxes;

    // A box counts, even an empty one.
    bool IsEmpty() const { return ImageBoxes.GetCount() == 0 && TextBoxes.GetCount() == 0; }
    void Clear() { *this = {}; }
};

class ReportDataRow : public RowLevel<ReportDataRow, InstanceDataRow, DataRowType::Report> {
  public:
    ReportDataRow();
    ~ReportDataRow() override;
};

class VornexReportDataRow : public RowLevel<VornexReportDataRow, ReportDataRow, DataRowType::VornexReport> {
  public:
    VornexReportDataRow();
    ~VornexReportDataRow() override;

    CoreMultiDataType<ReportPageDataType, unsigned int> Pages;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&VornexReportDataRow::Pages, 0);
    }
};

extern template class RowLevel<ReportDataRow, InstanceDataRow, DataRowType::Report>;
extern template class RowLevel<VornexReportDataRow, ReportDataRow, DataRowType::VornexReport>;

}  // namespace BrelmontDental::DataModule
