#pragma once

// What the programs show and need of an image besides its pixels, in plain values.

#include <string>

#include "datamodel/codes/DeviceFamilies.h"
#include "loading/ImageWindowing.h"

namespace BrelmontDental::DataModule {
class InstanceDataRow;
}
namespace DataModule = BrelmontDental::DataModule;

// How an instance is shown.
struct ImageKind {
    enum Enum : int { None, Image, Volume, Model, ThinSlices, CrossSections, Report };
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

ImageKind::Enum GetImageKind(const DataModule::InstanceDataRow* row);
