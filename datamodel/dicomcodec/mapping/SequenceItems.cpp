#include "datamodel/dicomcodec/mapping/SequenceItems.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

void MapCodeItem(ElementMapper& map, CodeSequenceDataType& code) {
    if (map.IsWriting() && code.IsEmpty()) return;
    map.Value(AttributeId::CodeValue, code.CodeValue);
    map.Value(AttributeId::CodingSchemeDesignator, code.CodingSchemeDesignator);
    if (map.IsReading()) map.Value(AttributeId::CodingSchemeVersion, code.CodingSchemeVersion);
    map.Value(AttributeId::CodeMeaning, code.CodeMeaning);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
