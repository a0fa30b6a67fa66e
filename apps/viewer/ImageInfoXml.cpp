#include "apps/viewer/ImageInfoXml.h"

#include <algorithm>
#include <ctime>
#include <string_view>

#include "datamodel/codes/FamilyGroups.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/xml/XmlFields.h"
#include "datamodel/xml/XmlRows.h"
#include "loading/DeviceFamily.h"
#include "loading/LoadImage.h"

namespace Viewer {

namespace {

using namespace BrelmontDental::DataModule;
using namespace BrelmontDental::DataModule::DataAdapterModule;

// These note in the image type how the picture was taken, and of which side of the tooth.
constexpr std::string_view camerasWithCaptureMode[] = {"YRM", "YRM_IO"};

std::string GetLocalTimeText() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    char text[32];
    return {text, std::strftime(text, sizeof text, "%Y/%m/%d %H:%M:%S", &local)};
}

bool IsImageFile(const std::string& path) {
    const DataAdapterType::Enum type = DetectDataAdapterType(path);
    return type == DataAdapterType::EtiamFile || type == DataAdapterType::Jpeg ||
           type == DataAdapterType::Tiff;
}

void AddCameraFields(const VornexTiXmlElement& image, const ImageDataRow& row) {
    const EquipmentDataRow* equipment = GetEquipmentOfInstance(&row);
    if (!equipment ||
        !std::ranges::count(camerasWithCaptureMode, equipment->ManufacturersModelName.GetText()))
        return;
    for (const auto& [field, position] :
         {std::pair{XmlFieldName::ImageCaptureMode, ImageTypeCharacteristics::ImplementationSpecific},
          {XmlFieldName::ImageToothSurface, ImageTypeCharacteristics::ModalitySpecific}}) {
        const auto& term = row.ImageType.GetAt(position);
        if (term.IsEmpty()) continue;
        WriteXmlCodedValue(image, field, term.ToString(),
                           std::string(ImageType::ToDescription(term.GetValue())));
    }
}

void AddFamilyFields(const VornexTiXmlElement& information, const ImageDataRow& row) {
    const VornexTiXmlElement image = information.FirstChild(GetXmlTypeName(XmlElementType::Instance))
                                         .FirstChild(GetXmlTypeName(XmlElementType::Image));
    const int family = GetProcessingFamily(&row);
    const int group = GetFamilyGroup(family);
    const int subfamily = GetSubfamily(family);
    WriteXmlCodedValue(image, XmlFieldName::ImageFamily, FamilyGroupToCode(group), FamilyGroupToText(group));
    WriteXmlCodedValue(image, XmlFieldName::ImageSubFamily, SubfamilyToCode(subfamily),
                       SubfamilyToText(subfamily));
    WriteXmlCodedValue(image, XmlFieldName::ImageType, DeviceFamilyIdToName(family),
                       GetTiffEquipmentModelName(family));
    AddCameraFields(image, row);
}

bool AddImageInformation(const std::string& path, const VornexTiXmlElement& root, unsigned int frame) {
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    if (!IsImageFile(path) || !LoadDataSet(dataSet, path, true, instances, {.frame = frame})) return false;
    const InstanceDataRow* instance = instances.First();
    if (!instance) return false;

    const VornexTiXmlElement information = root.NewChild(GetXmlTypeName(XmlElementType::Information));
    const DataRow* const rows[] = {GetPatientOfInstance(instance), GetStudyOfInstance(instance),
                                   GetSeriesOfInstance(instance), GetEquipmentOfInstance(instance), instance};
    for (const DataRow* row : rows) {
        if (row && !WriteXmlRow(*row, information)) return false;
    }
    if (const ImageDataRow* image = GetFirstImageRow(instances)) AddFamilyFields(information, *image);
    return true;
}

}  // namespace

std::string BuildImageInfoXml(const std::string& path, unsigned int frame) {
    const VornexTiXmlDocument document("imagefileinformation", "", "Lumivo " + GetLocalTimeText());
    return AddImageInformation(path, document.GetRoot(), frame) ? document.ToText("  ", "\r\n") : "";
}

bool IsWellFormedXml(const std::string& text) {
    return static_cast<bool>(VornexTiXmlDocument::FromText(text).GetRoot());
}

}  // namespace Viewer
