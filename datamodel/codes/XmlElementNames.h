#pragma once

// Element names of the suite's own XML documents. Their root element is Vornex; annotation layers and
// processing settings have the same one.

#include <string>

namespace BrelmontDental::DataModule {

// clang-format off
enum class XmlElementType : unsigned {
    Unknown = 0,
    Vornex = 1,
    String = 2,
    Number = 3,
    Boolean = 4,
    Date = 5,
    Time = 6,
    DateTime = 7,
    Name = 8,
    PhoneticName = 9,
    IdeographicName = 10,
    Teeth = 11,
    Tooth = 12,
    Information = 13,
    Data = 14,
    General = 15,
    Patient = 16,
    Study = 17,
    Series = 18,
    Equipment = 19,
    Instance = 20,
    Instances = 21,
    Image = 22,
    Transfer = 23,
    DicomServer = 24,
    DicomServers = 25,
    FileRepository = 26,
    FileRepositories = 27,
    ImplantLibrary = 28,
    CustomData = 29,
    RawData = 30,
    AcquisitionPano = 31,
    AcquisitionCeph = 32,
    AcquisitionVolume = 33,
    AcquisitionCR = 34,
    AcquisitionIntraOral = 35,
    AcquisitionScanned = 36,
    ProcedureDescription = 37,
    ProcedureCode = 38,
    ProtocolCode = 39,
    Operations = 40,
    Operation = 41,
    Element = 42,
    Sequence = 43,
    Item = 44,
    Conversions = 45,
    Conversion = 46,
    Parameters = 47,
    Options = 48,
    Option = 49,
    Transformations = 50,
    Transformation = 51,
    Modifications = 52,
    Modification = 53,
};
// clang-format on

// The name as it stands in a document, in lower case; "unknown" for a number without a name. The text lasts
// as long as the program, and is there before main runs.
const std::string& GetXmlTypeName(XmlElementType type);

}  // namespace BrelmontDental::DataModule
