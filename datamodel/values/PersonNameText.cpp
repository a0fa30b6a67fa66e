#include "datamodel/values/PersonNameText.h"

#include <vector>

#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule {

std::string PersonNameComponentText(const PersonNameDataType& name, PersonNameComponent::Enum component,
                                    std::string_view separator) {
    std::vector<std::string> spellings;
    for (const int group : {0, 1, 2}) {
        const WStringDataType& part = name.GetRepresentation(group).GetAt(component);
        if (!part.IsEmpty()) spellings.push_back(part.GetText());
    }
    return Join(spellings, separator);
}

std::string PersonNameFirstComponentText(const PersonNameDataType& name,
                                         PersonNameComponent::Enum component) {
    for (const int spelling : {0, 1, 2}) {
        const std::string text = name.GetRepresentation(spelling).GetAt(component).GetText();
        if (!text.empty()) return text;
    }
    return {};
}

}  // namespace BrelmontDental::DataModule
