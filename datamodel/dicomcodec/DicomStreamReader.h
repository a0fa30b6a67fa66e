#pragma once

// Reads a DICOM file into a tree. Files are taken as they are found: with or without preamble and meta
// group, in every uncompressed encoding, deflated, and with the small liberties that their makers take.
// Nothing that a file says is believed before it is checked against the bytes that are there.

#include <cstdint>
#include <memory>

#include "datamodel/codes/TransferSyntax.h"
#include "datamodel/dicomcodec/DataStream.h"
#include "datamodel/dicomcodec/DicomDataSet.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

struct DicomReadResult {
    enum Status {
        Unreadable,  // no DICOM file: the tree is empty or holds the meta group alone
        Broken,      // a damaged place ended the reading; the tree holds what came before it
        Cut,         // the stream ends inside its last element, which is left out, or inside its pixels
        Complete,
    };
    Status status = Unreadable;
    // How the data set behind the meta group is encoded; deflated data reads as explicit little endian.
    DicomEncoding encoding = DicomEncoding::ImplicitLittleEndian;
    // What (0002,0010) says; Unknown without it, or when it names a syntax that the list does not have.
    TransferSyntax::Enum transferSyntax = TransferSyntax::Unknown;
    // False when the tree lacks something that the file has, such as the second of two values for one tag, or
    // when it is anybody's guess where something belongs. Such a file can be shown, but not written again.
    bool everything = false;
    // The meta group says two things of one tag, and the tree has the first. A copy gets a new group anyway.
    bool hasStaleMetaGroup = false;

    // A copy would lose nothing.
    bool IsSound() const { return status == Complete && everything; }
    // Every element of the file is in the tree.
    bool IsWhole() const { return IsSound() && !hasStaleMetaGroup; }
    // Good enough to be shown: pixels that were reached count, whatever comes after them.
    bool IsUsable(const DicomDataSet& root) const {
        return status >= Cut || (status == Broken && root.Find(Tag::PixelData));
    }
};

DicomReadResult ReadDicomDataSet(std::shared_ptr<const IDataStream> stream, DicomDataSet& root);

// Makes a sequence of the bytes of a value whose representation is unknown. Null unless they are items in
// implicit encoding from the first to the last.
std::unique_ptr<DicomDataSetElement> ReadHiddenSequence(std::uint32_t tag, std::string bytes);

// A quick look at the first bytes of a file, before it is read. Without the flag only "DICM" behind a
// preamble counts; with it also a data set that begins at once.
bool CheckDicomFile(const IDataStream& stream, bool allowNoPreamble);
bool CheckDicomFile(const std::string& path, bool allowNoPreamble);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
