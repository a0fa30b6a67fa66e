#pragma once

// The filters that the acquisition software applied to an image.

#include <string>

#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/FilterTerms.h"
#include "datamodel/values/SequenceItem.h"

namespace BrelmontDental::DataModule {

class DISFilterDataType : public SequenceItemDataType {
  public:
    CodedStringDataType<DISFilterClass::Enum> FilterClass;
    NumberDataType<int> FilterType;
    NumberDataType<int> FilterStrength;

    bool IsIncomplete() const {
        return FilterClass.IsEmpty() || FilterType.IsEmpty() || FilterStrength.IsEmpty();
    }
    void Clear();
    // class(type,strength)
    std::string ToDisplayString() const;
};

using DISFiltersDataType = CoreMultiDataType<DISFilterDataType, unsigned int>;

extern template class CoreMultiDataType<DISFilterDataType, unsigned int>;

}  // namespace BrelmontDental::DataModule
