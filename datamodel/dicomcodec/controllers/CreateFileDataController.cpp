#include <algorithm>
#include <iterator>

#include "datamodel/dicomcodec/controllers/ImageController.h"
#include "datamodel/dicomcodec/controllers/SopClassControllers.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

struct Creator {
    SOPClass::Enum sopClass;
    ControllerPointer (*create)();
};

// clang-format off
constexpr Creator creators[] = {
    {SOPClass::DigitalXRayImageStorage_ForPresentation,          MakeDxImageController},
    {SOPClass::DigitalXRayImageStorage_ForProcessing,            MakeDxImageController},
    {SOPClass::DigitalIntraoralXRayImageStorage_ForPresentation, MakeIoImageController},
    {SOPClass::DigitalIntraoralXRayImageStorage_ForProcessing,   MakeIoImageController},
    {SOPClass::CTImageStorage,                                   MakeCtImageController},
    {SOPClass::ComputedRadiographyImageStorage,                  MakeCrImageController},
    {SOPClass::SecondaryCaptureImageStorage,                     MakeScImageController},
    {SOPClass::VLEndoscopicImageStorage,                         MakeEndoscopicImageController},
    {SOPClass::VLPhotographicImageStorage,                       MakePhotographicImageController},
    {SOPClass::RawDataStorage,                                   MakeRawDataController},
    {SOPClass::EncapsulatedPDFStorage,                           MakeEncapsulatedPDFController},
};
// clang-format on

}  // namespace

ControllerPointer CreateFileDataController(SOPClass::Enum sopClass) {
    const auto creator = std::find_if(std::begin(creators), std::end(creators),
                                      [sopClass](const Creator& c) { return c.sopClass == sopClass; });
    if (creator != std::end(creators)) return creator->create();
    if (SOPClass::IsNonImageStorage(sopClass)) return std::make_unique<DicomFileDataController>();
    return std::make_unique<ImageController>();
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
