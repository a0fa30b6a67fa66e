#include "datamodel/values/DisFilter.h"

namespace BrelmontDental::DataModule {

void DISFilterDataType::Clear() {
    ClearValues(FilterClass, FilterType, FilterStrength);
    SetModified(false);
}

std::string DISFilterDataType::ToDisplayString() const {
    return FilterClass.ToString() + "(" + FilterType.ToDisplayString() + "," +
           FilterStrength.ToDisplayString() + ")";
}

template class CoreMultiDataType<DISFilterDataType, unsigned int>;

}  // namespace BrelmontDental::DataModule
