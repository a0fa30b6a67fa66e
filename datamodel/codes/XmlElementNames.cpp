#include "datamodel/codes/XmlElementNames.h"

#include <array>

namespace BrelmontDental::DataModule {

const std::string& GetXmlTypeName(XmlElementType type) {
    // clang-format off
    static const std::array<std::string, 54> names = {
        "unknown",
        "vornex",
        "string",
        "number",
        "boolean",
        "date",
        "time",
        "datetime",
        "name",
        "phoneticname",
        "ideographicname",
        "teeth",
        "tooth",
        "information",
        "data",
        "general",
        "patient",
        "study",
        "series",
        "equipment",
        "instance",
        "instances",
        "image",
        "transfer",
        "dicomserver",
        "dicomservers",
        "filerepository",
        "filerepositories",
        "implantlibrary",
        "customdata",
        "rawdata",
        "acquisitionpano",
        "acquisitionceph",
        "acquisitionvolume",
        "acquisitioncr",
        "acquisitionintraoral",
        "acquisitionscanned",
        "proceduredescription",
        "procedurecode",
        "protocolcode",
        "operations",
        "operation",
        "element",
        "sequence",
        "item",
        "conversions",
        "conversion",
        "parameters",
        "options",
        "option",
        "transformations",
        "transformation",
        "modifications",
        "modification",
    };
    // clang-format on
    const auto index = static_cast<std::size_t>(type);
    return names[index < names.size() ? index : 0];
}

}  // namespace BrelmontDental::DataModule
