#pragma once

// The SOP class of a series, an equipment or an instance.

#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/SopClass.h"

namespace BrelmontDental::DataModule {

using SOPClassValue = CodedStringDataType<SOPClass::Enum>;

}  // namespace BrelmontDental::DataModule
