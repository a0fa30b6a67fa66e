#include "apps/workbench/ProcessingMode.h"

namespace {
bool g_freeMode = false;
}

bool SetFreeMode(unsigned mode) {
    if (mode > 1) return false;
    g_freeMode = mode == 1;
    return true;
}

bool IsFreeMode() { return g_freeMode; }
