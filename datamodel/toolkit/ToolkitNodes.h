#pragma once

// Values of the toolkit's nodes as types of the data model.

#include <string>

#include "datamodel/dicomcodec/ElementAccess.h"
#include "datamodel/toolkit/ToolkitLibrary.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// The value of an element as it is stored. False when it cannot be read.
bool ReadNodeBytes(const DcmAcc32& toolkit, const DcmNode* node, std::string& bytes);

// Takes the bytes of an attribute's value; without any, the value stays as it is.
template <typename T>
void DecodeAttribute(int attributeId, const std::string& bytes, const MultiCharSetDataType& charSets,
                     T& value) {
    if (bytes.empty()) return;
    DicomDataElementCodec(DicomDictionary::GetAttribute(attributeId).vr, charSets).Decode(bytes, value);
    MarkPresent(value);
}

// The same for an element of a data set or record; one that is not there leaves the value as it is.
template <typename T>
void ReadNodeAttribute(const DcmAcc32& toolkit, DcmNode* parent, int attributeId,
                       const MultiCharSetDataType& charSets, T& value) {
    const DicomAttribute& attribute = DicomDictionary::GetAttribute(attributeId);
    std::string bytes;
    if (ReadNodeBytes(toolkit,
                      toolkit.dcAccFindNodeWithGroupElement(parent, attribute.group, attribute.element),
                      bytes))
        DecodeAttribute(attributeId, bytes, charSets, value);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
