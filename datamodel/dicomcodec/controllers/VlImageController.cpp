// Photographs: of intra-oral cameras (endoscopic) and of others.

#include "datamodel/core/rows/VlImageDataRow.h"
#include "datamodel/dicomcodec/controllers/ImageController.h"
#include "datamodel/dicomcodec/controllers/SopClassControllers.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

class VlImageController : public ImageController {
  public:
    explicit VlImageController(Modality::Enum modality) : m_modality(modality) {}
    bool PrepareInstance(InstanceDataRow& instance) override;
    bool PrepareSeries(SeriesDataRow& series) override;

  private:
    void CheckImageType(ImageDataRow& image);
    void CheckPixels(ImagePixelDataType& pixel);

    const Modality::Enum m_modality;
};

bool VlImageController::PrepareSeries(SeriesDataRow& series) {
    EnsureValue(series.Modality, Id::Modality, {m_modality});
    return ImageController::PrepareSeries(series);
}

bool VlImageController::PrepareInstance(InstanceDataRow& instance) {
    auto* const image = dynamic_cast<VlImageDataRow*>(&instance);
    if (!image) return false;
    CheckImageType(*image);
    WriteEvenIfEmpty(image->LossyImageCompression);
    CheckPixels(image->ImagePixel);
    if (!image->IconImage.IsPixelDataMissing()) CheckPixels(image->IconImage);
    AlignSeriesLaterality(*image, image->PrimaryAnatomicStructureSequence);
    return ImageController::PrepareInstance(instance);
}

// The third value belongs to images that show caries by its colour.
void VlImageController::CheckImageType(ImageDataRow& image) {
    EnsureImageType(image, {ImageType::Original, ImageType::Primary}, 2);
    const auto& third = image.ImageType.GetAt(ImageTypeCharacteristics::ModalitySpecific);
    const auto& fourth = image.ImageType.GetAt(ImageTypeCharacteristics::ImplementationSpecific);
    if (third.IsEmpty() || fourth.HasValue(ImageType::CariesDetect)) return;
    ReportWrongValue(Id::ImageType, image.ImageType.ToString());
    image.ImageType.Item(ImageTypeCharacteristics::ModalitySpecific).Clear();
}

void VlImageController::CheckPixels(ImagePixelDataType& pixel) {
    using Photometric = PhotometricInterpretation;
    CheckPhotometricInterpretation(
        pixel, {Photometric::Monochrome2, Photometric::RGB, Photometric::YBR_FULL_422,
                Photometric::YBR_PARTIAL_420, Photometric::YBR_RCT, Photometric::YBR_ICT});
    CheckBitsAllocated(pixel, {8});
    CheckBitsStored(pixel, 8, 8);
    EnsureHighBit(pixel);
    CheckUnsigned(pixel);
    const int colors = pixel.PhotometricInterpretation.GetValue();
    const bool isGray = colors == Photometric::Monochrome1 || colors == Photometric::Monochrome2 ||
                        colors == Photometric::PaletteColor;
    CheckSamplesPerPixel(pixel, isGray ? 1 : 3);
    // Frames are written in whatever order the image names, but pixels in one piece are as they are.
    if (pixel.SamplesPerPixel.GetValue() > 1 && !pixel.Frames.IsIncomplete())
        EnsureSameValue(pixel.PlanarConfiguration, Id::PlanarConfiguration, {PlanarConfiguration::ByPixel});
}

}  // namespace

ControllerPointer MakeEndoscopicImageController() {
    return std::make_unique<VlImageController>(Modality::ES);
}
ControllerPointer MakePhotographicImageController() {
    return std::make_unique<VlImageController>(Modality::XC);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
