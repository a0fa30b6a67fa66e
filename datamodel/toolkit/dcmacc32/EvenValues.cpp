#include "datamodel/toolkit/dcmacc32/EvenValues.h"

#include <algorithm>

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

bool MakeValuesEven(DicomDataSet& dataSet) {
    return std::all_of(dataSet.GetElements().begin(), dataSet.GetElements().end(), [](const auto& element) {
        if (element->IsSequence())
            return std::all_of(element->GetItems().begin(), element->GetItems().end(),
                               [](const auto& item) { return MakeValuesEven(*item); });
        if (element->IsEncapsulated() || element->GetLength() % 2 == 0) return true;
        const std::string* const bytes = element->GetBytes();
        if (!bytes) return false;
        element->SetBytes(*bytes + ValueRepresentationTable::GetPadByte(element->GetVr()));
        return true;
    });
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
