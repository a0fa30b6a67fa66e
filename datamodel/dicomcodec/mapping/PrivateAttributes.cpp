#include "datamodel/dicomcodec/mapping/PrivateAttributes.h"

#include "datamodel/dicomcodec/ElementEncoding.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

void WritePrivateCreator(ElementMapper& map, const char* creator) {
    // The elements of another maker would turn into ours.
    if (map.IsUpdating() && !HasOwnPrivateGroup(map.GetDataSet())) return map.Fail();
    StringDataType text{std::string(creator)};
    map.Value(AttributeId::Vornex_PrivateCreatorID, text);
}

bool IsPrivateAttribute(int id) { return DicomDictionary::GetAttribute(id).group % 2 == 1; }

bool HasProgram(const ElementMapper& map, const NumberDataType<int>& programNumber) {
    return !programNumber.IsEmpty() ||
           (map.IsUpdating() && map.HasElement(AttributeId::Vornex_ProgramNumber));
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
