#include "datamodel/xml/XmlInstances.h"

#include "datamodel/core/ImageExposure.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/RawDataDataRow.h"
#include "datamodel/xml/XmlImage.h"
#include "datamodel/xml/XmlRowFields.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

using Field = XmlFieldName;

template <class Row, class Visitor>
void VisitFields(Row& row, const Visitor& visit) {
    visit(Field::InstanceUID, row.SOPInstanceUID);
    visit(Field::InstanceClass, row.SOPClassUID);
    visit(Field::InstanceTransferSyntax, row.FileMetaInformation.TransferSyntaxUID);
    visit(Field::InstanceDate, row.InstanceCreationDateAndTime);
    visit(Field::InstanceNumber, row.InstanceNumber);
}

void WriteRawData(const RawDataDataRow& row, const VornexTiXmlElement& instance) {
    const VornexTiXmlElement element = instance.NewChild(GetXmlTypeName(XmlElementType::RawData));
    const bool hasAcquisitionDate = !row.AcquisitionDateTime.IsEmpty();
    WriteXmlValue(element, Field::ImageDate,
                  hasAcquisitionDate ? row.AcquisitionDateTime : row.ContentDateAndTime);
    WriteXmlRegion(row, element);
}

struct CustomDataField {
    const char* key;
    Field field;
};

// What a device tells about the acquisition of a volume
constexpr CustomDataField customDataFields[] = {
    {"3DACQ_SCAN_OBJECT", Field::CustomData3DScanObject},
    {"3DACQ_SCAN_MODE", Field::CustomData3DScanMode},
    {"3DACQ_FUNCTION_MODE", Field::CustomData3DFunctionalMode},
    {"3DACQ_NB_VOLUME_TO_STITCH", Field::CustomData3DNbVolumesToStitch},
    {"REFERENCED_SERIES_UID", Field::CustomDataReferencedSeriesUID},
};

void WriteCustomData(const InstanceDataRow& row, const VornexTiXmlElement& instance) {
    VornexTiXmlElement element;
    for (const CustomDataField& entry : customDataFields) {
        const PointerDataType& data = row.CustomData.GetAt(entry.key);
        if (data.IsNull()) continue;
        if (!element) element = instance.NewChild(GetXmlTypeName(XmlElementType::CustomData));
        // A text that may have got a zero byte to make its length even.
        const std::string text = TrimRightChar(data.ToByteString(), '\0');
        if (!Trim(text).empty()) WriteXmlField(element, entry.field, text);
    }
}

void WriteListedInstance(const InstanceDataRow& row, const VornexTiXmlElement& list) {
    const VornexTiXmlElement element = list.NewChild(GetXmlTypeName(XmlElementType::Instance));
    element.SetAttribute("status", row.TransferStatus.ToString());
    WriteXmlValue(element, Field::InstanceUID, row.SOPInstanceUID);
    WriteXmlValue(element, Field::InstanceClass, row.SOPClassUID);
    WriteXmlValue(element, Field::InstanceSyntax, row.FileMetaInformation.TransferSyntaxUID);
    WriteXmlValue(element, Field::InstanceFile, row.SourceFile);
}

}  // namespace

void WriteXmlInstance(const InstanceDataRow& row, const VornexTiXmlElement& parent) {
    const VornexTiXmlElement element = parent.NewChild(GetXmlTypeName(XmlElementType::Instance));
    VisitFields(row, XmlFieldWriter(element));
    if (const auto* image = dynamic_cast<const ImageDataRow*>(&row)) WriteXmlImage(*image, element);
    if (const auto* rawData = dynamic_cast<const RawDataDataRow*>(&row)) WriteRawData(*rawData, element);
    WriteCustomData(row, element);
}

bool ReadXmlInstance(const VornexTiXmlElement& element, InstanceDataRow& row) {
    row.Clear(true);
    if (element.HasAttribute("status")) row.TransferStatus.FromString(element.GetAttribute("status"));
    const XmlFieldReader read(element, XmlElementType::Instance);
    VisitFields(row, read);
    read(Field::InstanceSyntax, row.FileMetaInformation.TransferSyntaxUID);
    read(Field::InstanceFile, row.SourceFile);

    const VornexTiXmlElement imageElement = element.FirstChild(GetXmlTypeName(XmlElementType::Image));
    if (!imageElement) return true;
    auto* const image = dynamic_cast<ImageDataRow*>(&row);
    if (image) ReadXmlImage(imageElement, *image);
    return image != nullptr;
}

SOPClassValue GetXmlInstanceSopClass(const VornexTiXmlElement& instance) {
    SOPClassValue sopClass;
    XmlFieldReader(instance, XmlElementType::Instance)(Field::InstanceClass, sopClass);
    return sopClass;
}

void WriteXmlInstances(const DataCollection<InstanceDataRow*>& instances, const VornexTiXmlElement& parent) {
    const VornexTiXmlElement list = parent.NewChild(GetXmlTypeName(XmlElementType::Instances));
    for (const InstanceDataRow* instance : instances) WriteListedInstance(*instance, list);
}

bool ReadXmlInstances(const VornexTiXmlElement& element, CorePatientDataSet& dataSet,
                      DataCollection<InstanceDataRow*>& instances, bool firstOnly) {
    instances.Clear();
    for (VornexTiXmlElement child = element.NextChild(); child; child = element.NextChild(child)) {
        if (GetXmlElementType(child.GetName()) != XmlElementType::Instance) continue;
        InstanceDataRow* const row = dataSet.NewInstanceRow({});
        if (!row || !ReadXmlInstance(child, *row) || !instances.Insert(row)) return false;
        if (firstOnly) break;
    }
    return true;
}

std::string GetImageClassificationText(int imageKind) {
    constexpr const char* texts[] = {"Unknown",     "Image",          "Volume", "Model",
                                     "Thin Slices", "Cross-sections", "Report"};
    return texts[imageKind >= 0 && static_cast<std::size_t>(imageKind) < std::size(texts) ? imageKind : 0];
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
