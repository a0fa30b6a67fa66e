#pragma once

// Names in the suite's own XML documents, and the texts that stand at the head of each kind of document.
// Element names are written with GetXmlTypeName of datamodel/codes/XmlElementNames.h, document types with
// ConfigurationTypeName of FileTypeDetection.h. Everything is written in lower case; look-ups by name take
// any letter case.

#include <string>
#include <string_view>

#include "datamodel/adapters/FileTypeDetection.h"
#include "datamodel/codes/XmlElementNames.h"

namespace BrelmontDental::DataModule::DataAdapterModule {

// Unknown for a name that no element has.
XmlElementType GetXmlElementType(std::string_view name);

enum class XmlAttributeName : int {
    Unknown,
    Type,
    Version,
    Id,
    Key,
    Value,
    Meaning,
    Status,
    Day,
    Month,
    Year,
    Hour,
    Minute,
    Second,
    Family,
    Given,
    Middle,
    Suffix,
    Prefix,
    ISO,
    US,
    Tag,
    VR,
    VM,
    Action,
    Name,
    X,
    Y,
    Width,
    Height,
};

// "unknown" for a number without a name.
std::string GetXmlAttributeName(XmlAttributeName attribute);
XmlAttributeName XmlAttributeNameFromText(std::string_view name);

// For people: the comment at the head of a document. The text of Unknown for a number that is no type.
std::string GetXmlDocumentTypeDisplayText(int type);
// The version of the format that the suite writes.
std::string GetXmlDocumentTypeVersion(int type);

// The five documents that every zip package has.
bool IsPackageXmlEntryName(std::string_view name);

}  // namespace BrelmontDental::DataModule::DataAdapterModule
