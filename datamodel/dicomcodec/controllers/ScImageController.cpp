#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/dicomcodec/controllers/ImageController.h"
#include "datamodel/dicomcodec/controllers/SopClassControllers.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

class ScImageController : public ImageController {
  public:
    bool PrepareInstance(InstanceDataRow& instance) override;
    bool PrepareEquipment(EquipmentDataRow& equipment) override;
};

bool ScImageController::PrepareEquipment(EquipmentDataRow& equipment) {
    auto* const scEquipment = dynamic_cast<ScEquipmentDataRow*>(&equipment);
    if (!scEquipment) return false;
    EnsureValue(scEquipment->ConversionType, Id::ConversionType, {ConversionType::Workstation});
    return ImageController::PrepareEquipment(equipment);
}

bool ScImageController::PrepareInstance(InstanceDataRow& instance) {
    if (const auto* const image = dynamic_cast<ScImageDataRow*>(&instance))
        AlignSeriesLaterality(*image, image->PrimaryAnatomicStructureSequence);
    return ImageController::PrepareInstance(instance);
}

}  // namespace

ControllerPointer MakeScImageController() { return std::make_unique<ScImageController>(); }

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
