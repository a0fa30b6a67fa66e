#pragma once

// The kinds of store that the suite reads and writes. File-type detection names them, and the adapter factory
// makes an adapter from them.

namespace BrelmontDental::DataModule::DataAdapterModule {

// clang-format off
struct DataAdapterType {
    enum Enum : int {
        Unknown = -1,
        EtiamFile = 0,           // DICOM file, through the outside DICOM toolkit
        VornexFile = 2,          // DICOM file, through the suite's own parser
        EtiamDir = 3,            // DICOMDIR, through the outside DICOM toolkit
        VornexDir = 5,           // DICOMDIR, through the suite's own parser
        ImplantXml = 8,
        TransferSimpleXml = 9,
        DicomServerXml = 10,
        FileRepositoryXml = 11,
        VornexCodebase = 12,     // legacy patient table
        Jpeg = 13,
        Tiff = 14,
        OtherXml = 15,           // one of the suite's XML documents, of a type that no adapter reads
        Zip = 16,
        SQLite = 17,             // image catalogue
    };
};
// clang-format on

}  // namespace BrelmontDental::DataModule::DataAdapterModule
