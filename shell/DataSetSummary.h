#pragma once

// The facts about a file that columns and infotips show, from one read without pixels.

#include <chrono>
#include <cstdint>
#include <ctime>
#include <memory>
#include <optional>
#include <string>

namespace Kestrin {

// By the first bytes, never by the name. A DICOMDIR is none.
bool IsDicomFile(const std::string& path);

// Texts are UTF-8. What the file lacks is an empty text, a time of zeros, or -1.
struct DicomDataSet {
    void Clear() { *this = {}; }
    // False, and cleared, when the file cannot be read.
    bool Load(const std::string& path);
    // A fact a line, for the infotip.
    std::string GetSummary() const;

    std::string sopClass;
    std::string implementationVersionName;
    std::string transferSyntax;
    std::string patientFamilyName;
    std::string patientGivenName;
    std::string patientFullName;
    std::string patientId;
    std::tm patientBirthDate{};
    std::tm studyDate{};
    std::tm acquisitionDate{};
    std::string modality;
    std::string manufacturerModelName;
    std::string deviceSerialNumber;
    std::string softwareVersions;
    std::int32_t imageColumns = -1;
    std::int32_t imageRows = -1;
    std::int32_t bitsStored = -1;
    std::string imageComments;
    std::int32_t numberOfFrames = -1;
    std::string imagerPixelSpacing;
    std::string kvp;
    std::string exposureTime;     // in milliseconds
    std::string xRayTubeCurrent;  // in microamperes
    std::string acquisitionDeviceProcessingCode;
    std::string areaDoseProduct;
    std::string relativeXRayExposure;
    std::string doseWidthProduct;
    std::string instanceFamily;
    std::string equipmentIdentifier;
    std::string imageFamily;
    std::string imageSubfamily;
    std::int32_t instanceNumber = -1;
    std::string toothNumbers;
    std::string panoramicProgram;
    std::string pixelSize;
};

// Null for a file that is no DICOM or cannot be read.
std::unique_ptr<DicomDataSet> OpenDicomDataSet(const std::string& path);

// "IMAGE", "VOLUME" and so on for the kinds of ImageInfos.h; "UNKNOWN" for any other number.
std::string ImageKindCode(int kind);

// Nothing for a time of zeros, and for a day that the calendar does not have.
std::optional<std::chrono::sys_days> GetCalendarDay(const std::tm& time);

// "Tuesday, March 05, 2024 14:30:00", with the names of the host's locale; empty for a time of zeros. A day
// that the calendar does not have has no weekday.
std::string FormatDateTime(std::tm time);

}  // namespace Kestrin
