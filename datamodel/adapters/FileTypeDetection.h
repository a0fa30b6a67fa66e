#pragma once

// Which adapter reads a file, judged by the file's first bytes and never by its name.

#include <cstddef>
#include <string>
#include <string_view>

#include "datamodel/adapters/DataAdapterType.h"

namespace BrelmontDental::DataModule::DataAdapterModule {

// Unknown for a file that no adapter reads and for everything that is no readable file. DICOM files and
// DICOMDIRs come out as EtiamFile and EtiamDir; to read them with the suite's own parser, ask the factory
// for VornexFile and VornexDir instead.
DataAdapterType::Enum DetectDataAdapterType(const std::string& path);

// The same for the first bytes of a file; more than these are not looked at.
constexpr std::size_t SignatureHeaderLength = 256;
DataAdapterType::Enum DetectDataAdapterTypeFromHeader(std::string_view header);

// The type that the root element of one of the suite's XML documents names.
struct XmlDocumentType {
    enum Enum : int {
        Unknown,
        Acquisition,
        DicomStore,
        FileCopy,
        DicomServers,
        FileRepositories,
        ProcedureAcquisitionMapping,
        StandardAnnotations,
        Processings2D,
        ImageQualityControl,
        FileOperation,
    };
};
// In any letter case.
XmlDocumentType::Enum GetXmlDocumentType(std::string_view name);
// The name as it stands in a document, in lower case; "unknown" for a number that is no type.
std::string ConfigurationTypeName(int type);

}  // namespace BrelmontDental::DataModule::DataAdapterModule
