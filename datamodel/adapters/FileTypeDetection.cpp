#include "datamodel/adapters/FileTypeDetection.h"

#include <algorithm>
#include <array>
#include <iterator>

#include "datamodel/values/TextUtils.h"
#include "platform/FileIo.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

using namespace std::string_view_literals;

struct Signature {
    std::size_t offset;
    std::string_view bytes;
    DataAdapterType::Enum type;
    bool anyForZero = false;  // a zero stands for any byte
};

// The first that fits counts.
constexpr Signature signatures[] = {
    // The file meta information of a DICOMDIR: group length, version and the SOP class of media directories.
    {128,
     "DICM\x02\0\0\0UL\x04\0\0\0\0\0\x02\0\x01\0OB\0\0\x02\0\0\0\0\0\x02\0\x02\0UI\x14\0"
     "1.2.840.10008.1.3.10"sv,
     DataAdapterType::EtiamDir, true},
    {128, "DICM"sv, DataAdapterType::EtiamFile},
    {0, "\xFF\xD8"sv, DataAdapterType::Jpeg},          // JPEG and JPEG-LS
    {0, "\xFF\x4F\xFF\x51"sv, DataAdapterType::Jpeg},  // JPEG 2000 code stream
    {0, "\0\0\0\x0CjP  "sv, DataAdapterType::Jpeg},    // JPEG 2000 file
    {0, "II*\0"sv, DataAdapterType::Tiff},
    {0, "MM\0*"sv, DataAdapterType::Tiff},
};

bool Fits(const Signature& signature, std::string_view header) {
    if (header.size() < signature.offset + signature.bytes.size()) return false;
    return std::equal(signature.bytes.begin(), signature.bytes.end(), header.begin() + signature.offset,
                      [&signature](char expected, char found) {
                          return expected == found || (signature.anyForZero && expected == '\0');
                      });
}

// DICOM without a preamble begins at once with one of these elements, in either byte order. Each is a group
// and an element number that fit into a byte.
constexpr char firstElements[][2] = {
    {0x02, 0x00}, {0x08, 0x00}, {0x08, 0x01}, {0x08, 0x05},
    {0x08, 0x08}, {0x08, 0x12}, {0x08, 0x16}, {0x08, 0x18},
};

bool IsBareDataSet(std::string_view header) {
    return std::any_of(std::begin(firstElements), std::end(firstElements), [header](const char(&tag)[2]) {
        return header.starts_with(std::string{tag[0], '\0', tag[1], '\0'}) ||
               header.starts_with(std::string{'\0', tag[0], '\0', tag[1]});
    });
}

constexpr std::string_view documentTypes[] = {
    "unknown",
    "acquisition",
    "dicomstore",
    "filecopy",
    "dicomservers",
    "filerepositories",
    "procedureacquisitionmapping",
    "standardannotations",
    "processings2d",
    "imagequalitycontrol",
    "fileoperation",
};

DataAdapterType::Enum DetectXmlDocument(std::string_view header) {
    constexpr auto rootElement = "<vornex type=\""sv;
    const std::string_view text = header.substr(0, header.find('\0'));
    const std::size_t root = text.find(rootElement);
    if (root == text.npos) return DataAdapterType::Unknown;
    const std::string_view rest = text.substr(root + rootElement.size());
    const std::size_t end = rest.find('"');
    if (end == rest.npos) return DataAdapterType::OtherXml;
    switch (GetXmlDocumentType(rest.substr(0, end))) {
        case XmlDocumentType::DicomStore:
        case XmlDocumentType::FileCopy:
            return DataAdapterType::TransferSimpleXml;
        case XmlDocumentType::DicomServers:
            return DataAdapterType::DicomServerXml;
        case XmlDocumentType::FileRepositories:
            return DataAdapterType::FileRepositoryXml;
        default:
            return DataAdapterType::OtherXml;
    }
}

}  // namespace

DataAdapterType::Enum DetectDataAdapterType(const std::string& path) {
    const Platform::File file = Platform::OpenFile(path, "rb");
    if (!file) return DataAdapterType::Unknown;
    std::array<char, SignatureHeaderLength> header;
    const std::size_t length = std::fread(header.data(), 1, header.size(), file.get());
    return DetectDataAdapterTypeFromHeader({header.data(), length});
}

DataAdapterType::Enum DetectDataAdapterTypeFromHeader(std::string_view header) {
    header = header.substr(0, SignatureHeaderLength);
    for (const Signature& signature : signatures)
        if (Fits(signature, header)) return signature.type;
    if (IsBareDataSet(header)) return DataAdapterType::EtiamFile;
    return DetectXmlDocument(header);
}

XmlDocumentType::Enum GetXmlDocumentType(std::string_view name) {
    const auto found = std::find(std::begin(documentTypes), std::end(documentTypes), ToLower(name));
    return found != std::end(documentTypes)
               ? static_cast<XmlDocumentType::Enum>(found - std::begin(documentTypes))
               : XmlDocumentType::Unknown;
}

std::string ConfigurationTypeName(int type) {
    const bool isKnown = type >= 0 && static_cast<std::size_t>(type) < std::size(documentTypes);
    return std::string(documentTypes[isKnown ? type : XmlDocumentType::Unknown]);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
