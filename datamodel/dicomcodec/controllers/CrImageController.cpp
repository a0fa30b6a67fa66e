#include "datamodel/core/rows/CrImageDataRow.h"

#include "datamodel/dicomcodec/controllers/ImageController.h"
#include "datamodel/dicomcodec/controllers/SopClassControllers.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

class CrImageController : public ImageController {
  public:
    bool PrepareInstance(InstanceDataRow& instance) override;
    bool PrepareSeries(SeriesDataRow& series) override;
};

bool CrImageController::PrepareSeries(SeriesDataRow& series) {
    auto* const crSeries = dynamic_cast<CrSeriesDataRow*>(&series);
    if (!crSeries) return false;
    EnsureModality(series, {Modality::CR});
    WriteEvenIfEmpty(crSeries->BodyPartExamined);
    WriteEvenIfEmpty(crSeries->ViewPosition);
    return ImageController::PrepareSeries(series);
}

bool CrImageController::PrepareInstance(InstanceDataRow& instance) {
    auto* const image = dynamic_cast<CrImageDataRow*>(&instance);
    if (!image) return false;
    CheckPhotometricInterpretation(
        image->ImagePixel, {PhotometricInterpretation::Monochrome1, PhotometricInterpretation::Monochrome2});
    AlignSeriesLaterality(*image, image->PrimaryAnatomicStructureSequence);
    return ImageController::PrepareInstance(instance);
}

}  // namespace

ControllerPointer MakeCrImageController() { return std::make_unique<CrImageController>(); }

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
