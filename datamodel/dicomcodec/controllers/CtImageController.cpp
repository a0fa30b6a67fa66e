#include "datamodel/core/rows/CtImageDataRow.h"

#include "datamodel/dicomcodec/controllers/ImageController.h"
#include "datamodel/dicomcodec/controllers/SopClassControllers.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

class CtImageController : public ImageController {
  public:
    bool PrepareInstance(InstanceDataRow& instance) override;
    bool PrepareSeries(SeriesDataRow& series) override;

  private:
    void CheckImageType(ImageDataRow& image);
    void CheckRescale(ImagePixelDataType& pixel);
};

bool CtImageController::PrepareSeries(SeriesDataRow& series) {
    auto* const ctSeries = dynamic_cast<CtSeriesDataRow*>(&series);
    if (!ctSeries) return false;
    CheckPresent(ctSeries->FrameOfReferenceUID, Id::FrameOfReferenceUID);
    EnsureModality(series, {Modality::CT});
    WriteEvenIfEmpty(ctSeries->PositionReferenceIndicator);
    return ImageController::PrepareSeries(series);
}

bool CtImageController::PrepareInstance(InstanceDataRow& instance) {
    auto* const image = dynamic_cast<CtImageDataRow*>(&instance);
    if (!image) return false;
    CheckPresent(image->PixelSpacing, Id::PixelSpacing);
    CheckPresent(image->ImageOrientationPatient, Id::ImageOrientationPatient);
    CheckPresent(image->ImagePositionPatient, Id::ImagePositionPatient);
    CheckImageType(*image);
    WriteEvenIfEmpty(image->SliceThickness);
    WriteEvenIfEmpty(image->KVP);
    WriteEvenIfEmpty(image->AcquisitionNumber);
    CheckMappingMatrix(image->ImageToEquipmentMappingMatrix);
    AlignSeriesLaterality(*image, image->PrimaryAnatomicStructureSequence);

    ImagePixelDataType& pixel = image->ImagePixel;
    CheckPhotometricInterpretation(
        pixel, {PhotometricInterpretation::Monochrome1, PhotometricInterpretation::Monochrome2});
    CheckBitsAllocated(pixel, {16});
    CheckBitsStored(pixel, 12, 16);
    EnsureHighBit(pixel);
    CheckSamplesPerPixel(pixel, 1);
    CheckRescale(pixel);
    return ImageController::PrepareInstance(instance);
}

// Slices have exactly three values, each of them one of two.
void CtImageController::CheckImageType(ImageDataRow& image) {
    constexpr ImageType::Enum allowed[][2] = {{ImageType::Original, ImageType::Derived},
                                              {ImageType::Primary, ImageType::Secondary},
                                              {ImageType::Axial, ImageType::Localizer}};
    EnsureImageType(image, {allowed[0][0], allowed[1][0], allowed[2][0]}, 1);
    if (image.ImageType.IsEmpty()) return;

    ImageTypeValue checked;
    for (int i = 0; i < 3; ++i) {
        const auto position = static_cast<ImageTypeCharacteristics::Enum>(i);
        auto& item = checked.Item(position);
        item = image.ImageType.GetAt(position);
        if (item.HasValue(allowed[i][0]) || item.HasValue(allowed[i][1])) continue;
        ReportWrongValue(Id::ImageType, image.ImageType.ToString());
        item = {allowed[i][0]};
    }
    if (image.ImageType.GetLength() > 3) ReportWrongValue(Id::ImageType, image.ImageType.ToString());
    image.ImageType = checked;
}

void CtImageController::CheckRescale(ImagePixelDataType& pixel) {
    constexpr auto units = ModalityLUTType::HounsfieldUnits;
    constexpr double air = -1024;
    const RescaleDataType& rescale = pixel.ModalityLUT.Rescale;
    if (rescale.IsEmpty()) return ReplaceRescale(pixel, air, 1, units);
    if (!rescale.RescaleType.HasValue(units))
        ReplaceRescale(pixel, rescale.RescaleIntercept.GetValue(), rescale.RescaleSlope.GetValue(), units);
}

}  // namespace

ControllerPointer MakeCtImageController() { return std::make_unique<CtImageController>(); }

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
