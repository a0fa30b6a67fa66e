#include "datamodel/adapters/image/MetadataTiffYELM6.h"

#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/core/rows/VlImageDataRow.h"

namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule {
namespace {

// Names of devices; loading/DeviceModels.h knows them too.
constexpr const char* panoramicUnit = "Generic panoramic";
constexpr const char* camera = "Frame Grabber";
constexpr std::string_view sensorFamily = "QVT";

// The sensors differ in their pixels.
const char* GetSensorName(const YELM6Block& block) {
    const double x = block.pixelSpacingX;
    const bool hasLevels = block.display.darkValue != 0 || block.display.saturationValue != 0;
    if (x != block.pixelSpacingY) return x > 0.04 ? "QVT Model A" : "Unknown";
    if (x > 0.03) return hasLevels ? "QVT Model C" : "QVT Model B";
    return x > 0.019 ? "QVT Model D" : "Unknown";
}

YELM6Metadata MakeMetadata(const YELM6Block& block) {
    YELM6Metadata metadata;
    metadata.date = block.date;
    metadata.description = block.description;
    return metadata;
}

std::optional<YELM6Metadata> ReadCameraMetadata(std::string_view description,
                                                ToothNotation::Enum preference) {
    const auto block = ReadCameraBlock(description);
    if (!block) return {};
    YELM6Metadata metadata = MakeMetadata(*block);
    metadata.teeth = ParseTeeth(block->teeth, preference);
    if (metadata.teeth.isPresent) metadata.modelName = camera;
    return metadata;
}

std::optional<YELM6Metadata> ReadSensorMetadata(std::string_view description, const BDBuffer2DInfo& format,
                                                ToothNotation::Enum preference) {
    const auto block = ReadSensorBlock(description, format.width, format.height);
    if (!block) return {};
    YELM6Metadata metadata = MakeMetadata(*block);
    metadata.pixelSpacingX = block->pixelSpacingX;
    metadata.pixelSpacingY = block->pixelSpacingY;
    metadata.display = block->display;
    metadata.modelName =
        block->panorama == YELM6Block::Panorama::None ? GetSensorName(*block) : panoramicUnit;
    if (block->panorama != YELM6Block::Panorama::WithinImage)
        metadata.teeth = ParseTeeth(block->teeth, preference);
    return metadata;
}

TeethValue* GetTeeth(ImageDataRow& image) {
    if (auto* const row = dynamic_cast<VlImageDataRow*>(&image))
        return &row->PrimaryAnatomicStructureSequence;
    if (auto* const row = dynamic_cast<IoImageDataRow*>(&image))
        return &row->PrimaryAnatomicStructureSequence;
    if (auto* const row = dynamic_cast<ScImageDataRow*>(&image))
        return &row->PrimaryAnatomicStructureSequence;
    return nullptr;
}

}  // namespace

MetadataTiffYELM6::MetadataTiffYELM6(std::string_view description, const BDBuffer2DInfo& format,
                                     ToothNotation::Enum preference) {
    if (format.bits != 8) return;
    if (format.components == 3) m_metadata = ReadCameraMetadata(description, preference);
    if (format.components == 1) m_metadata = ReadSensorMetadata(description, format, preference);
}

SOPClass::Enum MetadataTiffYELM6::GetSopClass() const {
    if (!IsValid()) return SOPClass::SecondaryCaptureImageStorage;
    const std::string& model = m_metadata->modelName;
    if (model == camera) return SOPClass::VLPhotographicImageStorage;
    if (model.find(sensorFamily) != std::string::npos)
        return SOPClass::DigitalIntraoralXRayImageStorage_ForProcessing;
    if (model == panoramicUnit) return SOPClass::DigitalXRayImageStorage_ForProcessing;
    return SOPClass::SecondaryCaptureImageStorage;
}

void MetadataTiffYELM6::Apply(const InstanceWithParents& rows) const {
    if (!IsValid()) return;
    const auto setDate = [this](DateTimeDataType& value) {
        if (m_metadata->date.IsDateValid()) value.SetValue(m_metadata->date);
    };
    setDate(rows.study->StudyDate);
    rows.study->StudyDescription.SetText(m_metadata->description);

    const bool isPanoramic = GetSopClass() == SOPClass::DigitalXRayImageStorage_ForProcessing;
    if (isPanoramic) rows.series->Modality.SetValue(Modality::PX);
    setDate(rows.series->SeriesDate);

    rows.equipment->ManufacturersModelName.SetText(m_metadata->modelName);
    if (auto* const equipment = dynamic_cast<DxEquipmentDataRow*>(rows.equipment)) {
        equipment->ImagerPixelSpacing.Item(PixelAxes::Column).SetValue(m_metadata->pixelSpacingX);
        equipment->ImagerPixelSpacing.Item(PixelAxes::Row).SetValue(m_metadata->pixelSpacingY);
    }

    setDate(rows.instance->InstanceCreationDateAndTime);
    if (auto* const image = dynamic_cast<ImageDataRow*>(rows.instance)) {
        setDate(image->AcquisitionDateAndTime);
        ApplyToImage(*image, isPanoramic);
    }
}

void MetadataTiffYELM6::ApplyToImage(ImageDataRow& image, bool isPanoramic) const {
    const YELM6DisplayParameters& display = m_metadata->display;
    image.ImageComments.SetText(m_metadata->description);
    TeethValue* const teeth = GetTeeth(image);
    if (teeth && m_metadata->teeth.isPresent) *teeth = m_metadata->teeth.teeth;

    image.Vornex_PrivateCreatorID.SetText("VORNEX");
    image.Vornex_YELM6FilterType.SetValue(display.filterType);
    image.Vornex_YELM6FilterParams.SetValue(display.filterParams);
    image.Vornex_YELM6LUTVisu.SetValue(display.lutVisu);
    image.Vornex_YELM6Brightness.SetValue(display.brightness);
    image.Vornex_YELM6Contrast.SetValue(display.contrast);
    image.Vornex_YELM6Gamma.SetValue(display.gamma);
    image.Vornex_YELM6Inverse.SetValue(display.inverse);
    if (auto* const sensorImage = dynamic_cast<IoImageDataRow*>(&image)) {
        sensorImage->Vornex_YELM6EnhancedLUT.SetValue(display.enhancedLut);
        sensorImage->Vornex_DarkValue.SetValue(display.darkValue);
        sensorImage->Vornex_SaturationValue.SetValue(display.saturationValue);
    } else if (auto* const panorama = dynamic_cast<DxImageDataRow*>(&image); panorama && isPanoramic) {
        panorama->Vornex_YELM6PanoContrastMode.SetValue(1);
    }
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule
