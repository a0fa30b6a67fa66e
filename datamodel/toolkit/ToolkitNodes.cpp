#include "datamodel/toolkit/ToolkitNodes.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

bool ReadNodeBytes(const DcmAcc32& toolkit, const DcmNode* node, std::string& bytes) {
    if (!node) return false;
    const std::uint32_t length = toolkit.dcAccGetLength(node);
    bytes.clear();
    if (length == undefinedLength) return false;
    bytes.resize(length);
    return length == 0 || toolkit.dcAccGetValue(node, bytes.data(), length) == 1;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
