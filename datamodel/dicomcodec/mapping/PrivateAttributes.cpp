#include "datamodel/dicomcodec/mapping/PrivateAttributes.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

void WritePrivateCreator(ElementMapper& map, const char* creator) {
    if (map.IsReading()) return;
    WStringDataType text{std::string(creator)};
    map.Value(AttributeId::Vornex_PrivateCreatorID, text);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
