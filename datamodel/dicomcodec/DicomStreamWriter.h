#pragma once

// Writes a tree as a DICOM file. Sequences and items get defined lengths where they can, elements come by
// ascending tag, and group lengths are left out, since only that of the meta group still means something.
// Values that were left in the file the tree came from are copied from there, so that file may be replaced by
// the new one.

#include <cstdint>
#include <string>

#include "datamodel/dicomcodec/DicomDataSet.h"
#include "platform/FileIo.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// Preamble, meta group with its length, and the data set behind it, deflated if the meta group says so. A
// tree without a meta group is written without preamble, too. False when a value cannot be read or the output
// cannot take it.
bool WriteDicomDataSet(const DicomDataSet& root, DicomEncoding encoding, Platform::SafeFileWriter& output);

// The same into a file: on failure the old file stays as it was.
bool SaveDicomFile(const std::string& path, const DicomDataSet& root, DicomEncoding encoding);

// Bytes that the elements of a data set take in a file, without the meta group.
std::uint64_t GetEncodedSize(const DicomDataSet& dataSet, DicomEncoding encoding);
// Bytes in front of the data set: preamble and meta group.
std::uint64_t GetEncodedHeadSize(const DicomDataSet& root);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
