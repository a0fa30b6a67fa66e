#include "datamodel/core/rows/EncapsulatedDocumentDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<EncapsulatedDocumentDataRow, InstanceDataRow, DataRowType::EncapsulatedDocument>;
EncapsulatedDocumentDataRow::EncapsulatedDocumentDataRow() = default;
EncapsulatedDocumentDataRow::~EncapsulatedDocumentDataRow() = default;

template class RowLevel<EncapsulatedPDFDataRow, EncapsulatedDocumentDataRow, DataRowType::EncapsulatedPDF>;
EncapsulatedPDFDataRow::EncapsulatedPDFDataRow() {
    MIMETypeOfEncapsulatedDocument.SetText("application/pdf");
}
EncapsulatedPDFDataRow::~EncapsulatedPDFDataRow() = default;

}  // namespace BrelmontDental::DataModule
