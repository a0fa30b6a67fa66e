#include "datamodel/dicomcodec/mapping/PrivateAttributes.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

void WritePrivateCreator(ElementMapper& map, const char* creator) {
    StringDataType text{std::string(creator)};
    map.Value(AttributeId::Vornex_PrivateCreatorID, text);
}

bool IsPrivateAttribute(int id) { return DicomDictionary::GetAttribute(id).group % 2 == 1; }

bool HasProgram(const ElementMapper& map, const NumberDataType<int>& programNumber) {
    return !programNumber.IsEmpty() ||
           (map.IsUpdating() && map.HasElement(AttributeId::Vornex_ProgramNumber));
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
