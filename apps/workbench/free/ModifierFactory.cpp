#include "apps/workbench/free/ModifierFactory.h"

#include "apps/workbench/free/ModifierCeph.h"
#include "apps/workbench/free/ModifierCrio.h"
#include "apps/workbench/free/ModifierEnhance.h"
#include "apps/workbench/free/ModifierFixed.h"

AlgorithmModifierBase* CreateAlgorithmModifier(int algorithmId, AlgorithmSingleInputEx* algorithm,
                                               ModifierOwner* owner, wxWindow* parent) {
    if (!IsValidAlgorithmId(algorithmId) || !algorithm || !owner || !parent) return nullptr;
    switch (algorithmId) {
        case AlgorithmId::ENHANCEFILTER:
            return new AlgorithmModifierEnhanceFilter(*algorithm, *owner, parent);
        case AlgorithmId::ENHANCEFILTEREX:
            return new AlgorithmModifierTunedEnhanceFilter(*algorithm, *owner, parent);
        case AlgorithmId::CRIOPERIO:
        case AlgorithmId::CRIOENDO:
        case AlgorithmId::CRIODEJ:
            return new AlgorithmModifierCRIO(*algorithm, *owner, parent);
        case AlgorithmId::CEPHV2BONE:
        case AlgorithmId::CEPHV2EDGES:
        case AlgorithmId::CEPHV3BONE:
        case AlgorithmId::CEPHV3EDGES:
        case AlgorithmId::CRCEPHBONE:
        case AlgorithmId::CRCEPHEDGES:
            return new AlgorithmModifierCephBoneEdges(*algorithm, *owner, parent);
        case AlgorithmId::BRIGHTNESS:
        case AlgorithmId::CONTRAST:
        case AlgorithmId::GAMMA:
            return new AlgorithmModifierBCG(*algorithm, *owner, parent);
        default:
            return new AlgorithmModifierDefault(*algorithm, *owner, parent);
    }
}
