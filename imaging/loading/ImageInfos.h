#pragma once

// What the programs show and need of an image besides its pixels, in plain values.

#include <string>
#include <vector>

#include "datamodel/codes/DeviceFamilies.h"
#include "datamodel/core/rows/RowValues.h"

namespace BrelmontDental::DataModule {
class EquipmentDataRow;
class InstanceDataRow;
}  // namespace BrelmontDental::DataModule
namespace DataModule = BrelmontDental::DataModule;

// How an instance is shown.
struct ImageKind {
    enum Enum : int { None, Image, Volume, Model, ThinSlices, CrossSections, Report };
};

struct ImageWindow {
    int center = 0;
    int width = 0;
};

// How stored values become grey levels. LoadImageFile gives signed pixels as unsigned ones, moved up by the
// offset.
struct ImageWindowingInfos {
    double slope = 1;
    double intercept = 0;
    // In rescaled values. An image without windows has one that covers everything.
    std::vector<ImageWindow> windows;
    int offset = 0;
    bool invert = false;  // the smallest value is white
};

struct ImageInfos {
    int columns = 0;
    int rows = 0;
    int samplesPerPixel = 0;
    int bitsStored = 0;
    int frameCount = 0;
    ImageKind::Enum kind = ImageKind::None;
    DeviceFamily::Enum deviceFamily = DeviceFamily::UNKNOWN;
    std::string path;
    std::string sopInstanceUid;
    ImageWindowingInfos windowing;
    std::string patientName = "unknown";
    std::string patientId = "???";
    std::string studyDateTimeText = "???";  // for people; the next three as DICOM writes them
    std::string studyDate = "???";
    std::string studyTime = "???";
    std::string studyDateTime = "???";
    std::string studyId = "???";
    std::string comments;
    // In millimetres, across and down; 0 when unknown.
    float pixelSpacingX = 0;
    float pixelSpacingY = 0;
    float imagerPixelSpacingX = 0;  // at the detector
    float imagerPixelSpacingY = 0;
};

// False for null and for a row without a patient data set. An instance that is no image has no more than its
// kind, patient and study.
bool FillImageInfos(const DataModule::InstanceDataRow* row, unsigned int frame, ImageInfos& infos);
// The same for the first instance of a file, whose pixels are not read.
bool ReadImageInfos(const std::string& path, unsigned int frame, ImageInfos& infos);

ImageKind::Enum GetImageKind(const DataModule::InstanceDataRow* row);

// Distances between pixels in the plane of the patient, as far as the device lets us know them. False when
// there is nothing to rely on.
bool ResolvePixelSpacing(const DataModule::InstanceDataRow* row,
                         const DataModule::EquipmentDataRow* equipment,
                         DataModule::PixelSpacingValue& spacing);
