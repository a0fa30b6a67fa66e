#include "datamodel/toolkit/dcmacc32/Exports.h"

#define DCM_DEFINED_ELSEWHERE(result, name, parameters)
#define DCM_DEFINE_UNUSED(name) \
    void* name() { return nullptr; }

DCM_ACC32_FUNCTIONS(DCM_DEFINED_ELSEWHERE, DCM_DEFINE_UNUSED)
