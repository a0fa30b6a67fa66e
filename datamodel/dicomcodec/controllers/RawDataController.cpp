#include "datamodel/core/rows/RawDataDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/dicomcodec/controllers/SopClassControllers.h"
#include "datamodel/dictionary/AttributeIds.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Id = AttributeId;

class RawDataController : public DicomFileDataController {
  public:
    bool PrepareInstance(InstanceDataRow& instance) override;
    bool PrepareSeries(SeriesDataRow& series) override;
};

bool RawDataController::PrepareSeries(SeriesDataRow& series) {
    EnsureValue(series.Modality, Id::Modality, {Modality::OT});
    return DicomFileDataController::PrepareSeries(series);
}

bool RawDataController::PrepareInstance(InstanceDataRow& instance) {
    auto* const rawData = dynamic_cast<RawDataDataRow*>(&instance);
    if (!rawData) return false;
    EnsureValue(rawData->ContentDateAndTime, Id::ContentDate, DateTimeDataType(date_time::Now()));
    EnsureValue(rawData->CreatorVersionUID, Id::CreatorVersionUID,
                UIDDataType(GenerateUID(UidKind::Creator)));
    WriteEvenIfEmpty(rawData->InstanceNumber);
    return DicomFileDataController::PrepareInstance(instance);
}

}  // namespace

ControllerPointer MakeRawDataController() { return std::make_unique<RawDataController>(); }

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
