#pragma once

// A document wrapped into a DICOM object.

#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"

namespace BrelmontDental::DataModule {

class EncapsulatedDocumentDataRow
    : public RowLevel<EncapsulatedDocumentDataRow, InstanceDataRow, DataRowType::EncapsulatedDocument> {
  public:
    EncapsulatedDocumentDataRow();
    ~EncapsulatedDocumentDataRow() override;

    DateTimeDataType ContentDateAndTime;
    DateTimeDataType AcquisitionDateTime;
    BooleanDataType BurnedInAnnotation{BooleanDataType::YesNo};
    WStringDataType DocumentTitle;
    WStringDataType MIMETypeOfEncapsulatedDocument;
    PointerDataType EncapsulatedDocument;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&EncapsulatedDocumentDataRow::ContentDateAndTime, {Id::ContentDate, Id::ContentTime});
        visit(&EncapsulatedDocumentDataRow::AcquisitionDateTime, Id::AcquisitionDateTime);
        visit(&EncapsulatedDocumentDataRow::BurnedInAnnotation, Id::BurnedInAnnotation);
        visit(&EncapsulatedDocumentDataRow::DocumentTitle, Id::DocumentTitle);
        visit(&EncapsulatedDocumentDataRow::MIMETypeOfEncapsulatedDocument,
              Id::MIMETypeOfEncapsulatedDocument);
        visit(&EncapsulatedDocumentDataRow::EncapsulatedDocument, Id::EncapsulatedDocument);
    }
};

class EncapsulatedPDFDataRow
    : public RowLevel<EncapsulatedPDFDataRow, EncapsulatedDocumentDataRow, DataRowType::EncapsulatedPDF> {
  public:
    EncapsulatedPDFDataRow();
    ~EncapsulatedPDFDataRow() override;
};

extern template class RowLevel<EncapsulatedDocumentDataRow, InstanceDataRow,
                               DataRowType::EncapsulatedDocument>;
extern template class RowLevel<EncapsulatedPDFDataRow, EncapsulatedDocumentDataRow,
                               DataRowType::EncapsulatedPDF>;

}  // namespace BrelmontDental::DataModule
