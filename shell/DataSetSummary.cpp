#include "shell/DataSetSummary.h"

#include <iterator>

#include "datamodel/adapters/FileTypeDetection.h"
#include "datamodel/codes/FamilyGroups.h"
#include "datamodel/codes/PanoPrograms.h"
#include "datamodel/core/ImageExposure.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/CtImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/factory/AdapterFactory.h"
#include "datamodel/values/CharConverter.h"
#include "datamodel/values/PersonNameText.h"
#include "loading/DeviceFamily.h"
#include "loading/ImageInfos.h"
#include "loading/PixelSpacing.h"

namespace Kestrin {
namespace {

using namespace DataModule;
using namespace DataModule::DataAdapterModule;

// A code that no table knows is shown as the file has it, and that may be any bytes.
template <typename Value, typename... Separator>
std::string TextOf(const Value& value, Separator... separator) {
    return value.IsEmpty() ? "" : DecodeUndeclaredText(value.ToDisplayString(separator...));
}

std::string TextOf(const NumberDataType<double>& number) {
    return number.IsEmpty() ? "" : DoubleToString(number.GetValue());
}

std::string SpacingText(const PixelSpacingValue& spacing, const std::string& separator) {
    if (spacing.IsEmpty()) return {};
    std::string text;
    for (std::size_t i = 0; i < spacing.GetLength(); ++i)
        text += (i == 0 ? "" : separator) + TextOf(spacing.GetAt(static_cast<PixelAxes::Enum>(i)));
    return text;
}

std::int32_t NumberOf(const NumberDataType<int>& number) { return number.IsEmpty() ? -1 : number.GetValue(); }

std::tm TimeOf(const DateTimeDataType& value) {
    std::tm time{};
    // A year or a month alone must not pass for its first day.
    if (!value.HasDate() || value.FormatValue("%d").empty()) return time;
    const date_time& given = value.GetValue();
    time.tm_year = given.GetYear() - 1900;
    time.tm_mon = given.GetMonth() - 1;
    time.tm_mday = given.GetDay();
    time.tm_hour = given.GetHour();
    time.tm_min = given.GetMinute();
    time.tm_sec = given.GetSecond();
    return time;
}

void ReadInstance(const InstanceDataRow& row, DicomDataSet& facts) {
    facts.sopClass = TextOf(row.SOPClassUID);
    facts.instanceNumber = NumberOf(row.InstanceNumber);
    facts.instanceFamily = ImageKindCode(GetImageKind(&row));
    facts.implementationVersionName = TextOf(row.FileMetaInformation.ImplementationVersionName);
    facts.transferSyntax = TextOf(row.FileMetaInformation.TransferSyntaxUID);
}

void ReadPatient(const PatientDataRow& patient, DicomDataSet& facts) {
    facts.patientFullName = TextOf(patient.PatientsName);
    facts.patientGivenName = PersonNameGivenText(patient.PatientsName);
    facts.patientFamilyName = PersonNameFamilyText(patient.PatientsName);
    facts.patientId = TextOf(patient.PatientID);
    facts.patientBirthDate = TimeOf(patient.PatientsBirthDate);
}

void ReadEquipment(const InstanceDataRow& row, const EquipmentDataRow& equipment, DicomDataSet& facts) {
    facts.manufacturerModelName = TextOf(equipment.ManufacturersModelName);
    facts.deviceSerialNumber = TextOf(equipment.DeviceSerialNumber);
    facts.softwareVersions = TextOf(equipment.SoftwareVersions, ", ");
    PixelSpacingValue spacing;
    if (ResolvePixelSpacing(&row, &equipment, spacing)) facts.pixelSize = SpacingText(spacing, " \\ ");
}

void ReadImage(const ImageDataRow& image, DicomDataSet& facts) {
    facts.imageColumns = NumberOf(image.ImagePixel.Columns);
    facts.imageRows = NumberOf(image.ImagePixel.Rows);
    facts.bitsStored = NumberOf(image.ImagePixel.BitsStored);
    // The reader counts one frame also where the file does not tell.
    if (image.NumberOfFrames.IsModified()) facts.numberOfFrames = NumberOf(image.NumberOfFrames);
    facts.imageComments = TextOf(image.ImageComments);
    facts.acquisitionDate = TimeOf(image.AcquisitionDateAndTime);
    facts.toothNumbers = TextOf(GetImageTeeth(&image), ",");

    const int family = GetProcessingFamily(&image);
    facts.equipmentIdentifier = DeviceFamilyDescription(family);
    facts.imageFamily = FamilyGroupToCode(GetFamilyGroup(family));
    facts.imageSubfamily = SubfamilyToCode(GetSubfamily(family));
    if (const NumberDataType<int> program = GetProgramNumber(&image); !program.IsEmpty())
        facts.panoramicProgram = PanoProgramIdToName(program.GetValue(), "(n/a)");
}

// GetExposureTime answers 0 for these kinds of image, and no column may claim an exposure of 0 ms.
bool LacksExposureTime(const InstanceDataRow& row) {
    if (const auto* ct = dynamic_cast<const CtImageDataRow*>(&row)) return ct->ExposureTime.IsEmpty();
    const auto* const cr = dynamic_cast<const CrImageDataRow*>(&row);
    return cr && cr->ExposureTime.IsEmpty();
}

void ReadExposure(const InstanceDataRow& row, DicomDataSet& facts) {
    facts.kvp = TextOf(GetTubeVoltage(&row));
    if (!LacksExposureTime(row)) facts.exposureTime = TextOf(GetExposureTime(&row));
    facts.xRayTubeCurrent = TextOf(GetTubeCurrent(&row));
    facts.imagerPixelSpacing = SpacingText(GetImagerPixelSpacing(&row), "|");
    facts.areaDoseProduct = TextOf(GetAreaDoseProduct(&row));
    const auto* const sensorImage = dynamic_cast<const DxImageDataRow*>(&row);
    if (!sensorImage) return;
    facts.acquisitionDeviceProcessingCode = TextOf(sensorImage->AcquisitionDeviceProcessingCode);
    facts.relativeXRayExposure = TextOf(sensorImage->RelativeXRayExposure);
    facts.doseWidthProduct = TextOf(sensorImage->Vornex_DoseWidthProduct);
}

}  // namespace

bool IsDicomFile(const std::string& path) {
    return DetectDataAdapterType(path) == DataAdapterType::EtiamFile;
}

bool DicomDataSet::Load(const std::string& path) {
    Clear();
    PatientDataSet rows;
    DataCollection<InstanceDataRow*> instances;
    const auto adapter = CreateDataAdapter(DataAdapterType::VornexFile, path);
    if (!adapter || !adapter->Fill(rows, instances, {})) return false;
    const InstanceDataRow* const row = instances.First();
    if (!row) return false;

    ReadInstance(*row, *this);
    if (const PatientDataRow* patient = GetPatientOfInstance(row)) ReadPatient(*patient, *this);
    if (const SeriesDataRow* series = GetSeriesOfInstance(row)) modality = TextOf(series->Modality);
    if (const EquipmentDataRow* equipment = GetEquipmentOfInstance(row))
        ReadEquipment(*row, *equipment, *this);
    if (const StudyDataRow* study = GetStudyOfInstance(row)) studyDate = TimeOf(study->StudyDate);
    if (const auto* image = dynamic_cast<const ImageDataRow*>(row)) ReadImage(*image, *this);
    ReadExposure(*row, *this);
    return true;
}

std::string DicomDataSet::GetSummary() const {
    std::string text = "Patient Given Name: " + patientGivenName;
    text += "\nPatient Family Name: " + patientFamilyName;
    text += "\nFull Patient Name: " + patientFullName;
    text += "\nPatient ID: " + patientId;
    text += "\nPatient Birth Date: " + FormatDateTime(patientBirthDate);
    text += "\nStudy Date: " + FormatDateTime(studyDate);
    if (imageColumns > 0 || imageRows > 0 || bitsStored > 0) {
        text += "\nImage: " + IntToString(imageColumns) + " width x " + IntToString(imageRows) +
                " height x " + IntToString(bitsStored) + " bits";
        if (numberOfFrames > 0)
            text += " x " + IntToString(numberOfFrames) + (numberOfFrames > 1 ? " frames" : " frame");
    }
    const auto addIfKnown = [&text](const char* label, const std::string& value) {
        if (!value.empty()) text += label + value;
    };
    addIfKnown("\nModality: ", modality);
    addIfKnown("\nTransfer Syntax: ", transferSyntax);
    addIfKnown("\nComments: ", imageComments);
    addIfKnown("\nInstance Family Identifier: ", instanceFamily);
    addIfKnown("\nEquipment Identifier: ", equipmentIdentifier);
    addIfKnown("\nManufacturer Model Name: ", manufacturerModelName);
    return text;
}

std::unique_ptr<DicomDataSet> OpenDicomDataSet(const std::string& path) {
    if (!IsDicomFile(path)) return nullptr;
    auto dataSet = std::make_unique<DicomDataSet>();
    return dataSet->Load(path) ? std::move(dataSet) : nullptr;
}

std::string ImageKindCode(int kind) {
    constexpr const char* codes[] = {"UNKNOWN",     "IMAGE",          "VOLUME", "MODEL",
                                     "THIN_SLICES", "CROSS_SECTIONS", "REPORT"};
    return codes[kind >= 0 && kind < std::ssize(codes) ? kind : ImageKind::None];
}

std::optional<std::chrono::sys_days> GetCalendarDay(const std::tm& time) {
    const auto day = std::chrono::year(time.tm_year + 1900) / (time.tm_mon + 1) / time.tm_mday;
    if (!day.ok()) return std::nullopt;
    return day;
}

std::string FormatDateTime(std::tm time) {
    if (time.tm_mday == 0) return {};
    const auto day = GetCalendarDay(time);
    if (day) time.tm_wday = static_cast<int>(std::chrono::weekday(*day).c_encoding());
    char text[255];
    const std::size_t length =
        std::strftime(text, sizeof text, day ? "%A, %B %d, %Y %H:%M:%S" : "%B %d, %Y %H:%M:%S", &time);
    return DecodeUndeclaredText({text, length});
}

}  // namespace Kestrin
