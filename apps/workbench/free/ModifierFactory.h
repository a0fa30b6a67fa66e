#pragma once

#include "apps/workbench/free/ModifierBase.h"

// The settings panel for this kind of algorithm, a hidden child of the parent. It must be destroyed before
// the algorithm is. Null for an identifier that does not exist and for any null argument.
AlgorithmModifierBase* CreateAlgorithmModifier(int algorithmId, AlgorithmSingleInputEx* algorithm,
                                               ModifierOwner* owner, wxWindow* parent);
