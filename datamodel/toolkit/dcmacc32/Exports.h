#pragma once

// Declares the functions that the library exports. Nothing else of it can be seen from outside.

#include "datamodel/toolkit/dcmacc32/DcmAcc32.h"

#define DCM_EXPORT __attribute__((visibility("default")))
#define DCM_DECLARE(result, name, parameters) DCM_EXPORT result name parameters;
#define DCM_DECLARE_UNUSED(name) DCM_EXPORT void* name();

extern "C" {
DCM_ACC32_FUNCTIONS(DCM_DECLARE, DCM_DECLARE_UNUSED)
}

#undef DCM_DECLARE
#undef DCM_DECLARE_UNUSED
