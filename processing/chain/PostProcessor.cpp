#include "processing/chain/PostProcessor.h"

#include <utility>

#include "processing/algorithms/AlgorithmFactory.h"

namespace {

// By the number of clockwise quarter turns.
constexpr int kRotations[] = {AlgorithmId::None, AlgorithmId::ROTATE_90R, AlgorithmId::ROTATE_180,
                              AlgorithmId::ROTATE_90L};

}  // namespace

bool IsGeometricOperation(int algorithmId) {
    return algorithmId >= AlgorithmId::FLIP_H && algorithmId <= AlgorithmId::ROTATE_90L;
}

PostProcessor::Orientation PostProcessor::Orientation::Of(int algorithmId) {
    for (int turns = 0; turns < 4; ++turns) {
        if (kRotations[turns] == algorithmId) return {false, turns};
    }
    return {true, algorithmId == AlgorithmId::FLIP_H ? 2 : 0};
}

PostProcessor::Orientation PostProcessor::Orientation::Then(const Orientation& next) const {
    // Seen in a mirror, a turn goes the other way.
    const int turns = next.mirrored ? 4 - quarterTurns : quarterTurns;
    return {mirrored != next.mirrored, (turns + next.quarterTurns) % 4};
}

bool PostProcessor::Orientation::Includes(int algorithmId) const {
    switch (algorithmId) {
        case AlgorithmId::FLIP_V:
            return mirrored;
        case AlgorithmId::ROTATE_180:
            return quarterTurns >= 2;
        case AlgorithmId::ROTATE_90R:
            return quarterTurns % 2 == 1;
        case AlgorithmId::ROTATE_90L:
            return quarterTurns == 3;
        default:
            return false;
    }
}

bool PostProcessor::AddOperation(int algorithmId) {
    if (!IsGeometricOperation(algorithmId)) return false;
    m_pending = m_pending.Then(Orientation::Of(algorithmId));
    return true;
}

bool PostProcessor::SetInput(const BDBuffer2D* input) {
    if (!input || !input->IsValid()) return false;
    m_input = input;
    return true;
}

void PostProcessor::Process(bool restart) {
    if (restart || m_applied.Then(m_pending) == Orientation()) {
        m_pending = std::exchange(m_applied, {}).Then(m_pending);
        m_workImage.Release();
    }
    const Orientation pending = std::exchange(m_pending, {});
    if (pending == Orientation::Of(AlgorithmId::FLIP_H)) {
        ApplyOperation(AlgorithmId::FLIP_H);
        return;
    }
    if (pending.mirrored && !ApplyOperation(AlgorithmId::FLIP_V)) return;
    if (pending.quarterTurns != 0) ApplyOperation(kRotations[pending.quarterTurns]);
}

bool PostProcessor::ApplyOperation(int algorithmId) {
    const BDBuffer2D* source = GetOutput();
    const auto algorithm = CreateAlgorithm(algorithmId);
    if (!source || !algorithm) return false;

    const Orientation operation = Orientation::Of(algorithmId);
    BDBuffer2DInfo format = *source;
    if (operation.quarterTurns % 2) std::swap(format.width, format.height);
    BDImage result;
    if (!result.Create(format) || !algorithm->Run(*source, result)) return false;
    m_workImage = std::move(result);
    m_applied = m_applied.Then(operation);
    return true;
}
