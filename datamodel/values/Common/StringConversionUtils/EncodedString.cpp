#include "datamodel/values/Common/StringConversionUtils/EncodedString.h"

#include <utility>

namespace BrelmontDental::DataModule {

bool JoinTo(const EncodedStringList& runs, TextEncoding target, std::string& out) {
    std::string joined;
    for (const EncodedString& run : runs) {
        std::string converted;
        if (!ConvertText(run.bytes, run.encoding, target, converted)) return false;
        joined += converted;
    }
    out = std::move(joined);
    return true;
}

}  // namespace BrelmontDental::DataModule
