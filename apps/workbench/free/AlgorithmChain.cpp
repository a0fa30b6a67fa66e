#include "apps/workbench/free/AlgorithmChain.h"

#include <utility>

#include "processing/algorithms/AlgorithmFactory.h"
#include "processing/filters/ColourFilters.h"

ChainAlgorithm::ChainAlgorithm(int algorithmId)
    : m_id(algorithmId), m_algorithm(CreateAlgorithm(algorithmId)) {
    auto* const infos =
        m_algorithm ? dynamic_cast<InfosAdjustment*>(m_algorithm->GetMutableInfos()) : nullptr;
    if (!infos) return;
    if (dynamic_cast<InfosHLS*>(infos)) {
        m_composite = std::make_unique<Algorithm_HueLightnessSaturationFilter>();
    } else {
        m_composite = std::make_unique<Algorithm_BrightnessContrastGammaFilter>();
    }
    m_composite->Enable(m_id, true);
    infos->SetLinkedFilter(m_composite.get());
}

ChainAlgorithm::~ChainAlgorithm() = default;

bool ChainAlgorithm::Run(const BDBuffer2D& input, BDImage& output) const {
    BDBuffer2DInfo format = input;
    if (m_id == AlgorithmId::ROTATE_90R || m_id == AlgorithmId::ROTATE_90L) {
        std::swap(format.width, format.height);
    }
    return m_algorithm && output.Create(format) && m_algorithm->Run(input, output);
}

bool AlgorithmChainerBaseEx::Add(const ChainAlgorithm* algorithm) {
    if (algorithm) m_algorithms.push_back(algorithm);
    return algorithm != nullptr;
}

AlgorithmChainerBaseEx::Outcome AlgorithmChainerBaseEx::Run(const BDBuffer2D& source,
                                                            BDImage& destination) const {
    Outcome outcome;
    if (!source.IsValid() || m_algorithms.empty()) return outcome;
    BDImage picture;
    for (const ChainAlgorithm* algorithm : m_algorithms) {
        const bool first = ++outcome.failedIndex == 0;
        BDImage output;
        if (!algorithm->Run(first ? source : picture, output)) return outcome;
        outcome.value = algorithm->Get()->GetValue(0);
        outcome.value2 = algorithm->Get()->GetValue2(0);
        picture = std::move(output);
    }
    destination = std::move(picture);
    outcome.succeeded = true;
    outcome.failedIndex = -1;
    return outcome;
}

ImageOrientation AlgorithmChainerBaseEx::GetOrientation() const {
    PostProcessor geometry;
    for (const ChainAlgorithm* algorithm : m_algorithms) geometry.AddOperation(algorithm->GetId());
    return ImageOrientation::Of(geometry);
}
