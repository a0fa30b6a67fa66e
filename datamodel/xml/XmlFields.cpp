#include "datamodel/xml/XmlFields.h"

#include <algorithm>
#include <array>
#include <iterator>

#include "datamodel/values/DumpText.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

struct FieldEntry {
    XmlElementType row;
    std::string_view name;
    XmlElementType value;
};

// By XmlFieldName
// clang-format off
constexpr FieldEntry fields[] = {
    {XmlElementType::Unknown, "unknown", XmlElementType::String},
    {XmlElementType::Transfer, "guid", XmlElementType::String},
    {XmlElementType::Transfer, "status", XmlElementType::String},
    {XmlElementType::Transfer, "code", XmlElementType::Number},
    {XmlElementType::Transfer, "message", XmlElementType::String},
    {XmlElementType::Transfer, "submissiondate", XmlElementType::DateTime},
    {XmlElementType::Transfer, "lastattemptdate", XmlElementType::DateTime},
    {XmlElementType::Transfer, "userid", XmlElementType::String},
    {XmlElementType::Transfer, "hostname", XmlElementType::String},
    {XmlElementType::Transfer, "description", XmlElementType::String},
    {XmlElementType::Transfer, "count", XmlElementType::Number},
    {XmlElementType::Transfer, "success", XmlElementType::Number},
    {XmlElementType::Transfer, "warning", XmlElementType::Number},
    {XmlElementType::Transfer, "error", XmlElementType::Number},
    {XmlElementType::DicomServer, "guid", XmlElementType::String},
    {XmlElementType::DicomServer, "username", XmlElementType::String},
    {XmlElementType::DicomServer, "description", XmlElementType::String},
    {XmlElementType::DicomServer, "enabled", XmlElementType::Boolean},
    {XmlElementType::DicomServer, "callingaetitle", XmlElementType::String},
    {XmlElementType::DicomServer, "calledaetitle", XmlElementType::String},
    {XmlElementType::DicomServer, "calledhostname", XmlElementType::String},
    {XmlElementType::DicomServer, "calledportnumber", XmlElementType::Number},
    {XmlElementType::DicomServer, "verificationsupported", XmlElementType::Boolean},
    {XmlElementType::DicomServer, "verificationrequired", XmlElementType::Boolean},
    {XmlElementType::DicomServer, "modalityworklistsupported", XmlElementType::Boolean},
    {XmlElementType::DicomServer, "queryretrievesupported", XmlElementType::Boolean},
    {XmlElementType::DicomServer, "storagesupported", XmlElementType::Boolean},
    {XmlElementType::DicomServer, "indistributionlist", XmlElementType::Boolean},
    {XmlElementType::DicomServer, "xray3dsupported", XmlElementType::Boolean},
    {XmlElementType::DicomServer, "verbosetracing", XmlElementType::Boolean},
    {XmlElementType::DicomServer, "debugtracing", XmlElementType::Boolean},
    {XmlElementType::DicomServer, "connectiontimeout", XmlElementType::Number},
    {XmlElementType::DicomServer, "responsetimeout", XmlElementType::Number},
    {XmlElementType::FileRepository, "guid", XmlElementType::String},
    {XmlElementType::FileRepository, "username", XmlElementType::String},
    {XmlElementType::FileRepository, "description", XmlElementType::String},
    {XmlElementType::FileRepository, "enabled", XmlElementType::Boolean},
    {XmlElementType::FileRepository, "location", XmlElementType::String},
    {XmlElementType::FileRepository, "indistributionlist", XmlElementType::Boolean},
    {XmlElementType::FileRepository, "xray3dsupported", XmlElementType::Boolean},
    {XmlElementType::Patient, "name", XmlElementType::Name},
    {XmlElementType::Patient, "id", XmlElementType::String},
    {XmlElementType::Patient, "birthdate", XmlElementType::Date},
    {XmlElementType::Patient, "sex", XmlElementType::String},
    {XmlElementType::Patient, "otherid", XmlElementType::String},
    {XmlElementType::Study, "uid", XmlElementType::String},
    {XmlElementType::Study, "date", XmlElementType::DateTime},
    {XmlElementType::Study, "id", XmlElementType::String},
    {XmlElementType::Study, "accessionnumber", XmlElementType::String},
    {XmlElementType::Study, "description", XmlElementType::String},
    {XmlElementType::Study, "physician", XmlElementType::Name},
    {XmlElementType::Series, "modality", XmlElementType::String},
    {XmlElementType::Series, "uid", XmlElementType::String},
    {XmlElementType::Series, "number", XmlElementType::Number},
    {XmlElementType::Series, "date", XmlElementType::DateTime},
    {XmlElementType::Series, "description", XmlElementType::String},
    {XmlElementType::Equipment, "manufacturer", XmlElementType::String},
    {XmlElementType::Equipment, "institutionname", XmlElementType::String},
    {XmlElementType::Equipment, "institutionaddress", XmlElementType::String},
    {XmlElementType::Equipment, "stationname", XmlElementType::String},
    {XmlElementType::Equipment, "departmentname", XmlElementType::String},
    {XmlElementType::Equipment, "modelname", XmlElementType::String},
    {XmlElementType::Equipment, "deviceserialnumber", XmlElementType::String},
    {XmlElementType::Equipment, "softwareversions", XmlElementType::String},
    {XmlElementType::Equipment, "scdeviceid", XmlElementType::String},
    {XmlElementType::Equipment, "scdevicemanufacturer", XmlElementType::String},
    {XmlElementType::Equipment, "scdevicemodelname", XmlElementType::String},
    {XmlElementType::Equipment, "scdevicesoftwareversions", XmlElementType::String},
    {XmlElementType::Instance, "class", XmlElementType::String},
    {XmlElementType::Instance, "uid", XmlElementType::String},
    {XmlElementType::Instance, "date", XmlElementType::DateTime},
    {XmlElementType::Instance, "number", XmlElementType::Number},
    {XmlElementType::Instance, "transfersyntax", XmlElementType::String},
    {XmlElementType::Instance, "syntax", XmlElementType::String},
    {XmlElementType::Instance, "status", XmlElementType::String},
    {XmlElementType::Instance, "file", XmlElementType::String},
    {XmlElementType::Instance, "family", XmlElementType::String},
    {XmlElementType::Image, "comments", XmlElementType::String},
    {XmlElementType::Image, "numberofframes", XmlElementType::Number},
    {XmlElementType::Image, "representativeframeindex", XmlElementType::Number},
    {XmlElementType::Image, "samplesperpixel", XmlElementType::Number},
    {XmlElementType::Image, "photometricinterpretation", XmlElementType::String},
    {XmlElementType::Image, "rows", XmlElementType::Number},
    {XmlElementType::Image, "columns", XmlElementType::Number},
    {XmlElementType::Image, "bitsstored", XmlElementType::Number},
    {XmlElementType::Image, "bitsallocated", XmlElementType::Number},
    {XmlElementType::Image, "patientorientation", XmlElementType::String},
    {XmlElementType::Image, "kvp", XmlElementType::Number},
    {XmlElementType::Image, "xraytubecurrent", XmlElementType::Number},
    {XmlElementType::Image, "exposuretime", XmlElementType::Number},
    {XmlElementType::Image, "relativexrayexposure", XmlElementType::Number},
    {XmlElementType::Image, "areadoseproduct", XmlElementType::Number},
    {XmlElementType::Image, "dosewidthproduct", XmlElementType::Number},
    {XmlElementType::Image, "date", XmlElementType::DateTime},
    {XmlElementType::Image, "programnumber", XmlElementType::Number},
    {XmlElementType::Image, "frametype", XmlElementType::String},
    {XmlElementType::Image, "type", XmlElementType::String},
    {XmlElementType::Image, "family", XmlElementType::String},
    {XmlElementType::Image, "subfamily", XmlElementType::String},
    {XmlElementType::Image, "hasannotations", XmlElementType::Boolean},
    {XmlElementType::Image, "capturemode", XmlElementType::String},
    {XmlElementType::Image, "toothsurface", XmlElementType::String},
    {XmlElementType::Image, "holdertype", XmlElementType::String},
    {XmlElementType::Image, "holderposition", XmlElementType::Number},
    {XmlElementType::Image, "imagerpixelspacing", XmlElementType::String},
    {XmlElementType::Image, "pixelspacing", XmlElementType::String},
    {XmlElementType::Image, "anatomicregion", XmlElementType::String},
    {XmlElementType::Image, "anatomicregionmodifiers", XmlElementType::String},
    {XmlElementType::Image, "laterality", XmlElementType::String},
    {XmlElementType::Image, "dicomtype", XmlElementType::String},
    {XmlElementType::ProcedureDescription, "procedureid", XmlElementType::String},
    {XmlElementType::ProcedureDescription, "stepid", XmlElementType::String},
    {XmlElementType::ProcedureCode, "codevalue", XmlElementType::String},
    {XmlElementType::ProcedureCode, "codingschemedesignator", XmlElementType::String},
    {XmlElementType::ProcedureCode, "codingschemeversion", XmlElementType::String},
    {XmlElementType::ProcedureCode, "codemeaning", XmlElementType::String},
    {XmlElementType::ProtocolCode, "codevalue", XmlElementType::String},
    {XmlElementType::ProtocolCode, "codingschemedesignator", XmlElementType::String},
    {XmlElementType::ProtocolCode, "codingschemeversion", XmlElementType::String},
    {XmlElementType::ProtocolCode, "codemeaning", XmlElementType::String},
    {XmlElementType::CustomData, "3dscanobject", XmlElementType::String},
    {XmlElementType::CustomData, "3dscanmode", XmlElementType::String},
    {XmlElementType::CustomData, "3dfunctionalmode", XmlElementType::String},
    {XmlElementType::CustomData, "3dnbvolumestostitch", XmlElementType::Number},
    {XmlElementType::CustomData, "referencedseriesuid", XmlElementType::String},
};
// clang-format on
static_assert(std::size(fields) == static_cast<std::size_t>(XmlFieldName::CustomDataReferencedSeriesUID) + 1);

const FieldEntry& GetEntry(XmlFieldName field) {
    const auto index = static_cast<std::size_t>(field);
    return fields[index < std::size(fields) ? index : 0];
}

VornexTiXmlElement AddField(const VornexTiXmlElement& row, XmlFieldName field) {
    const VornexTiXmlElement element = row.NewChild(GetXmlTypeName(GetEntry(field).value));
    element.SetAttribute("key", GetXmlFieldName(field));
    return element;
}

struct DatePart {
    const char* attribute;
    std::size_t start, length;
};

// Where they stand in a DICOM date and in a DICOM time
constexpr DatePart dateParts[] = {{"year", 0, 4}, {"month", 4, 2}, {"day", 6, 2}};
constexpr DatePart timeParts[] = {{"hour", 0, 2}, {"minute", 2, 2}, {"second", 4, 2}};

void WriteParts(const VornexTiXmlElement& element, const DatePart (&parts)[3], const std::string& text) {
    for (const DatePart& part : parts)
        if (part.start < text.size())
            element.SetAttribute(part.attribute, text.substr(part.start, part.length));
}

std::string ReadParts(const VornexTiXmlElement& element, const DatePart (&parts)[3]) {
    std::string text;
    for (const DatePart& part : parts) text += element.GetAttribute(part.attribute);
    return text;
}

// By PersonNameComponent
constexpr const char* nameParts[] = {"family", "given", "middle", "prefix", "suffix"};

}  // namespace

std::string GetXmlFieldName(XmlFieldName field) { return std::string(GetEntry(field).name); }

XmlFieldName GetXmlFieldType(XmlElementType row, std::string_view name) {
    const std::string key = ToLower(name);
    const auto found = std::find_if(std::begin(fields), std::end(fields), [&](const FieldEntry& entry) {
        return entry.row == row && entry.name == key;
    });
    return found != std::end(fields) ? static_cast<XmlFieldName>(found - std::begin(fields))
                                     : XmlFieldName::Unknown;
}

void WriteXmlField(const VornexTiXmlElement& row, XmlFieldName field, const std::string& value,
                   const std::string& meaning) {
    const VornexTiXmlElement element = AddField(row, field);
    element.SetAttribute("value", EscapeXmlText(value));
    if (!meaning.empty()) element.SetAttribute("meaning", EscapeXmlText(meaning));
}

void WriteXmlCodedValue(const VornexTiXmlElement& row, XmlFieldName field, const std::string& code,
                        const std::string& meaning) {
    if (!code.empty()) WriteXmlField(row, field, code, meaning);
}

std::string GetXmlValueText(const WStringDataType& value) {
    const std::string text = value.GetText();
    // Bytes that do not decode are better than nothing.
    return text.empty() ? value.ToString() : text;
}

std::string GetXmlValueText(const BooleanDataType& value) { return ToLower(value.ToString()); }

void WriteXmlValue(const VornexTiXmlElement& row, XmlFieldName field, const DateTimeDataType& value) {
    if (value.IsEmpty() || !value.GetValue().IsValid()) return;
    const XmlElementType type = GetEntry(field).value;
    const VornexTiXmlElement element = AddField(row, field);
    if (type != XmlElementType::Time) WriteParts(element, dateParts, value.Format(DateTimeKind::Date));
    if (type != XmlElementType::Date) WriteParts(element, timeParts, value.Format(DateTimeKind::Time));
}

void WriteXmlValue(const VornexTiXmlElement& row, XmlFieldName field, const PersonNameDataType& value) {
    if (value.IsEmpty()) return;
    constexpr int alphabetic = 0, ideographic = 1, phonetic = 2;
    int group = ideographic;
    if (value.GetRepresentation(group).IsEmpty()) group = alphabetic;
    if (value.GetRepresentation(group).IsEmpty()) group = phonetic;

    const VornexTiXmlElement element = AddField(row, field);
    for (std::size_t i = 0; i < std::size(nameParts); ++i) {
        const auto component = static_cast<PersonNameComponent::Enum>(i);
        const std::string text = GetXmlValueText(value.GetRepresentation(group).GetAt(component));
        element.SetAttribute(nameParts[i], EscapeXmlText(text));
    }
}

void ReadXmlValue(const VornexTiXmlElement& field, BooleanDataType& value) {
    value = BooleanDataType(field.GetAttribute("value"));
}

void ReadXmlValue(const VornexTiXmlElement& field, DateTimeDataType& value) {
    value.Clear();
    const XmlElementType type = GetXmlElementType(field.GetName());
    if (type == XmlElementType::Date) value.SetDateTimeText(ReadParts(field, dateParts));
    if (type == XmlElementType::Time) value.SetTimeText(ReadParts(field, timeParts));
    if (type == XmlElementType::DateTime)
        value.SetDateTimeText(ReadParts(field, dateParts) + ReadParts(field, timeParts));
}

void ReadXmlValue(const VornexTiXmlElement& field, PersonNameDataType& value) {
    value.Clear();
    for (std::size_t i = 0; i < std::size(nameParts); ++i) {
        const std::string text = field.GetAttribute(nameParts[i]);
        if (text.empty()) continue;
        for (int group = 0; group < 3; ++group)
            value.GetRepresentation(group).Item(static_cast<PersonNameComponent::Enum>(i)).SetText(text);
    }
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
