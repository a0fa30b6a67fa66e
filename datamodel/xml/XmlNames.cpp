#include "datamodel/xml/XmlNames.h"

#include <algorithm>
#include <iterator>

#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

// By XmlAttributeName
constexpr std::string_view attributeNames[] = {
    "unknown", "type", "version", "id",     "key",    "value", "meaning", "status", "day",    "month",
    "year",    "hour", "minute",  "second", "family", "given", "middle",  "suffix", "prefix", "iso",
    "us",      "tag",  "vr",      "vm",     "action", "name",  "x",       "y",      "width",  "height",
};

struct DocumentTexts {
    std::string_view display;
    std::string_view version;
};

// By XmlDocumentType
constexpr DocumentTexts documentTexts[] = {
    {"Unknown Vornex XML document type", "0.0"},
    {"Acquisition SDK", "1.0"},
    {"DICOM Store Request", "1.0"},
    {"File Copy Request", "1.0"},
    {"DICOM Server database", "1.0"},
    {"File Repository database", "1.0"},
    {"Procedure Acquisition Mapping configuration file", "1.0"},
    {"Simple annotations associated to an image", "1.0"},
    {"2D image processings to be applied to an image", "1.0"},
    {"Configuration of the Image Quality Control Software", "1.0"},
    {"Various operations applicable on a DICOM image file", "1.0"},
};

constexpr std::string_view packageEntries[] = {
    "patient.xml", "study.xml", "series.xml", "equipment.xml", "instance.xml",
};

// Entry 0 for a number that the table does not have
template <class Entry, std::size_t N>
const Entry& GetEntry(const Entry (&table)[N], int index) {
    return table[index >= 0 && static_cast<std::size_t>(index) < N ? index : 0];
}

}  // namespace

XmlElementType GetXmlElementType(std::string_view name) {
    const std::string lower = ToLower(name);
    for (unsigned type = 1; type <= static_cast<unsigned>(XmlElementType::Modification); ++type)
        if (GetXmlTypeName(static_cast<XmlElementType>(type)) == lower)
            return static_cast<XmlElementType>(type);
    return XmlElementType::Unknown;
}

std::string GetXmlAttributeName(XmlAttributeName attribute) {
    return std::string(GetEntry(attributeNames, static_cast<int>(attribute)));
}

XmlAttributeName XmlAttributeNameFromText(std::string_view name) {
    const auto found = std::find(std::begin(attributeNames), std::end(attributeNames), ToLower(name));
    return found != std::end(attributeNames)
               ? static_cast<XmlAttributeName>(found - std::begin(attributeNames))
               : XmlAttributeName::Unknown;
}

std::string GetXmlDocumentTypeDisplayText(int type) {
    return std::string(GetEntry(documentTexts, type).display);
}

std::string GetXmlDocumentTypeVersion(int type) { return std::string(GetEntry(documentTexts, type).version); }

bool IsPackageXmlEntryName(std::string_view name) {
    return std::find(std::begin(packageEntries), std::end(packageEntries), name) != std::end(packageEntries);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
