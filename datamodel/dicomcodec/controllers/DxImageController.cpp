// Digital X-ray images: panoramic, cephalometric and intra-oral.

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/dicomcodec/controllers/ImageController.h"
#include "datamodel/dicomcodec/controllers/SopClassControllers.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

class DxImageController : public ImageController {
  public:
    bool PrepareInstance(InstanceDataRow& instance) override;
    bool PrepareSeries(SeriesDataRow& series) override;
    bool PrepareEquipment(EquipmentDataRow& equipment) override;

  private:
    void CheckImageType(ImageDataRow& image);
    void CheckPixels(ImagePixelDataType& pixel);
    void CheckRescale(ImagePixelDataType& pixel);
    void EnsureWindow(ImagePixelDataType& pixel);
};

bool DxImageController::PrepareSeries(SeriesDataRow& series) {
    auto* const dxSeries = dynamic_cast<DxSeriesDataRow*>(&series);
    if (!dxSeries) return false;
    CheckPresent(dxSeries->PresentationIntentType, Id::PresentationIntentType);
    EnsureModality(series, {Modality::DX, Modality::PX, Modality::IO, Modality::MG});
    return ImageController::PrepareSeries(series);
}

bool DxImageController::PrepareEquipment(EquipmentDataRow& equipment) {
    auto* const dxEquipment = dynamic_cast<DxEquipmentDataRow*>(&equipment);
    if (!dxEquipment) return false;
    CheckPresent(dxEquipment->ImagerPixelSpacing, Id::ImagerPixelSpacing);
    WriteEvenIfEmpty(dxEquipment->InstitutionName);
    WriteEvenIfEmpty(dxEquipment->ManufacturersModelName);
    WriteEvenIfEmpty(dxEquipment->DetectorType);
    WriteEvenIfEmpty(dxEquipment->DetectorID);
    WriteEvenIfEmpty(dxEquipment->DetectorManufacturerName);
    WriteEvenIfEmpty(dxEquipment->DetectorManufacturersModelName);
    return ImageController::PrepareEquipment(equipment);
}

bool DxImageController::PrepareInstance(InstanceDataRow& instance) {
    auto* const image = dynamic_cast<DxImageDataRow*>(&instance);
    if (!image) return false;
    CheckPresent(image->PixelIntensityRelationship, Id::PixelIntensityRelationship);
    CheckPresent(image->PixelIntensityRelationshipSign, Id::PixelIntensityRelationshipSign);
    CheckPresent(image->PatientOrientation, Id::PatientOrientation);
    CheckPresent(image->PresentationLUTShape, Id::PresentationLUTShape);
    EnsureValue(image->ImageLaterality, Id::ImageLaterality, {Laterality::Unpaired});
    CheckImageType(*image);
    if (image->LossyImageCompression.IsEmpty()) image->LossyImageCompressionRatio.Clear();
    EnsureValue(image->LossyImageCompression, Id::LossyImageCompression,
                BooleanDataType(false, BooleanDataType::OneZero));
    EnsureValue(image->BurnedInAnnotation, Id::BurnedInAnnotation,
                BooleanDataType(false, BooleanDataType::YesNo));
    WriteEvenIfEmpty(image->AnatomicRegionSequence);
    WriteEvenIfEmpty(image->PositionerType);
    CheckMappingMatrix(image->ImageToEquipmentMappingMatrix);
    CheckPixels(image->ImagePixel);
    CheckRescale(image->ImagePixel);
    EnsureWindow(image->ImagePixel);
    if (!image->IconImage.IsPixelDataMissing()) CheckPixels(image->IconImage);
    return ImageController::PrepareInstance(instance);
}

// Such images have nothing to say in the third place, but it has to be there.
void DxImageController::CheckImageType(ImageDataRow& image) {
    EnsureImageType(image, {ImageType::Original, ImageType::Primary}, 2);
    if (image.ImageType.IsEmpty()) return;
    const std::string text = image.ImageType.ToString();
    auto& third = image.ImageType.Item(ImageTypeCharacteristics::ModalitySpecific);
    if (!third.IsEmpty() && !third.ToString().empty()) ReportWrongValue(Id::ImageType, text);
    third = {ImageType::Empty};
}

void DxImageController::CheckPixels(ImagePixelDataType& pixel) {
    CheckPhotometricInterpretation(
        pixel, {PhotometricInterpretation::Monochrome1, PhotometricInterpretation::Monochrome2});
    CheckBitsAllocated(pixel, {8, 16});
    CheckBitsStored(pixel, 6, 16);
    EnsureHighBit(pixel);
    CheckSamplesPerPixel(pixel, 1);
    CheckUnsigned(pixel);
}

// Stored values of such images are what they are.
void DxImageController::CheckRescale(ImagePixelDataType& pixel) {
    const RescaleDataType& rescale = pixel.ModalityLUT.Rescale;
    const bool isAsItMustBe = rescale.RescaleIntercept.HasValue(0) && rescale.RescaleSlope.HasValue(1) &&
                              rescale.RescaleType.HasValue(ModalityLUTType::Unspecified);
    if (!isAsItMustBe) ReplaceRescale(pixel, 0, 1, ModalityLUTType::Unspecified);
}

void DxImageController::EnsureWindow(ImagePixelDataType& pixel) {
    const int bits = pixel.BitsStored.GetValue();
    if (bits < 1 || bits > 16 || !IsMissing(pixel.VOILUT, Id::WindowCenter)) return;
    WindowDataType everything;
    everything.Center.SetValue((1 << bits) / 2);
    everything.Width.SetValue(1 << bits);
    Report(DataErrorSeverity::Error, DataErrorKind::AttributeMissingDefaultUsed, Id::WindowCenter,
           everything.ToDisplayString());
    pixel.VOILUT.Windows.Item(0) = everything;
}

class IoImageController : public DxImageController {
  public:
    bool PrepareInstance(InstanceDataRow& instance) override;
    bool PrepareSeries(SeriesDataRow& series) override;

  private:
    void AlignLaterality(IoImageDataRow& image, bool hasSide);
};

bool IoImageController::PrepareSeries(SeriesDataRow& series) {
    EnsureValue(series.Modality, Id::Modality, {Modality::IO});
    return DxImageController::PrepareSeries(series);
}

bool IoImageController::PrepareInstance(InstanceDataRow& instance) {
    auto* const image = dynamic_cast<IoImageDataRow*>(&instance);
    if (!image) return false;
    CheckPresent(image->PrimaryAnatomicStructureSequence, Id::PrimaryAnatomicStructureSequence);
    EnsureValue(image->PositionerType, Id::PositionerType, {PositionerType::None});
    const bool hasSide = !image->ImageLaterality.IsEmpty();
    EnsureValue(image->ImageLaterality, Id::ImageLaterality, {Laterality::Both});
    EnsureValue(image->AnatomicRegionSequence, Id::AnatomicRegionSequence,
                AnatomicRegionValue(AnatomicRegion::JawRegion));
    AlignLaterality(*image, hasSide);
    return DxImageController::PrepareInstance(instance);
}

// The teeth say on which side the image is, unless they are in a code that nobody knows here; then the series
// has nothing to say about it.
void IoImageController::AlignLaterality(IoImageDataRow& image, bool hasSide) {
    const TeethValue& teeth = image.PrimaryAnatomicStructureSequence;
    const Laterality::Enum side = GetSideOfTeeth(teeth);
    if (!teeth.IsEmpty() && !(hasSide && side == Laterality::Unpaired))
        EnsureSameValue(image.ImageLaterality, Id::ImageLaterality, {side});
    SeriesDataRow* const series = GetSeriesOfInstance(&image);
    if (series && !image.ImageLaterality.IsEmpty()) series->Laterality.Clear();
}

}  // namespace

ControllerPointer MakeDxImageController() { return std::make_unique<DxImageController>(); }
ControllerPointer MakeIoImageController() { return std::make_unique<IoImageController>(); }

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
