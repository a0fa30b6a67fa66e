#include "datamodel/core/rows/EncapsulatedDocumentDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/dicomcodec/controllers/SopClassControllers.h"
#include "datamodel/dictionary/AttributeIds.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Id = AttributeId;

class EncapsulatedPDFController : public DicomFileDataController {
  public:
    bool PrepareInstance(InstanceDataRow& instance) override;
    bool PrepareSeries(SeriesDataRow& series) override;
    bool PrepareEquipment(EquipmentDataRow& equipment) override;
};

bool EncapsulatedPDFController::PrepareEquipment(EquipmentDataRow& equipment) {
    auto* const pdfEquipment = dynamic_cast<EncapsulatedPDFEquipmentDataRow*>(&equipment);
    if (!pdfEquipment) return false;
    EnsureValue(pdfEquipment->ConversionType, Id::ConversionType, {ConversionType::Workstation});
    return DicomFileDataController::PrepareEquipment(equipment);
}

bool EncapsulatedPDFController::PrepareSeries(SeriesDataRow& series) {
    if (!dynamic_cast<EncapsulatedPDFSeriesDataRow*>(&series)) return false;
    EnsureValue(series.Modality, Id::Modality, {Modality::DOC});
    EnsureValue(series.SeriesNumber, Id::SeriesNumber, NumberDataType<int>(1));
    return DicomFileDataController::PrepareSeries(series);
}

bool EncapsulatedPDFController::PrepareInstance(InstanceDataRow& instance) {
    auto* const document = dynamic_cast<EncapsulatedPDFDataRow*>(&instance);
    // A row that was filled without its document must not become a file that has lost it.
    if (!document || document->EncapsulatedDocument.GetSize() == 0) return false;
    CheckPresent(document->MIMETypeOfEncapsulatedDocument, Id::MIMETypeOfEncapsulatedDocument);
    EnsureValue(document->InstanceNumber, Id::InstanceNumber, NumberDataType<int>(1));
    EnsureValue(document->BurnedInAnnotation, Id::BurnedInAnnotation,
                BooleanDataType(false, BooleanDataType::YesNo));
    WriteEvenIfEmpty(document->ContentDateAndTime);
    WriteEvenIfEmpty(document->AcquisitionDateTime);
    WriteEvenIfEmpty(document->DocumentTitle);
    return DicomFileDataController::PrepareInstance(instance);
}

}  // namespace

ControllerPointer MakeEncapsulatedPDFController() { return std::make_unique<EncapsulatedPDFController>(); }

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
