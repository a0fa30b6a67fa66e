#pragma once

// How elements are laid out in a file: which value representation an attribute has when the file does not
// say it, and what the header of an element looks like. Reader and writer ask the same functions.

#include <cstdint>
#include <string_view>

#include "datamodel/codes/TransferSyntax.h"
#include "datamodel/dicomcodec/DicomDataSet.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// The transfer syntax that the meta group names; Unknown without one, or for one that the list does not have.
TransferSyntax::Enum GetNamedSyntax(const DicomDataSet& root);
// How it encodes the data set. Deflated data is encoded like this before it is packed.
DicomEncoding GetEncoding(TransferSyntax::Enum transferSyntax);

// What the meaning of some elements depends on.
struct ElementContext {
    // These hold for the items below a data set, too.
    bool signedPixels = false;
    bool wordPixels = true;  // more than 8 bits allocated
    // The private group 0009 is the maker's own, so that the dictionary knows what is in it.
    bool ownPrivateGroup = true;

    // The context inside a data set whose surroundings have this one.
    ElementContext Enter(const DicomDataSet& dataSet) const;
};

// True for an element that the dictionary knows, but that another maker uses for something else.
bool IsForeign(std::uint32_t tag, const ElementContext& context);
// True unless the data set says that its group 0009 belongs to somebody else.
bool HasOwnPrivateGroup(const DicomDataSet& dataSet);

// The representation in a file that names none. Attributes that the dictionary lacks are UN.
ValueRepresentation GetImplicitVr(std::uint32_t tag);

// The representation to show and to write for an element: never one of those that stand for several.
ValueRepresentation ResolveVr(const DicomDataSetElement& element, const ElementContext& context);
ValueRepresentation ResolveVr(ValueRepresentation vr, std::uint32_t tag, const ElementContext& context);

struct VrLayout {
    ValueRepresentation vr;
    bool inTable;   // false for representations younger than the table, which keep their letters
    bool longForm;  // the header has two empty bytes and a length of four
    unsigned unit;  // bytes that swap places with the byte order
};
// What two letters in a file announce.
VrLayout ParseVr(char first, char second);

struct ElementHeader {
    char letters[2];
    bool longForm;
    unsigned unit;
};
// The explicit header that an element is written with. A value too long for the short form becomes UN.
ElementHeader GetElementHeader(const DicomDataSetElement& element, const ElementContext& context);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
