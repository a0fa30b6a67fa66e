#include "processing/chain/AlgorithmChainer.h"

#include "processing/algorithms/AlgorithmFactory.h"
#include "processing/algorithms/AlgorithmRoiProcessor.h"

namespace {

class AlgorithmRoiProcessorBasic : public AlgorithmRoiProcessorBase {
  public:
    AlgorithmRoiProcessorBasic(AlgorithmSingleInputEx& algorithm, const BDBuffer2D& input, BDBuffer2D& output)
        : AlgorithmRoiProcessorBase(input, output, algorithm.GetInfos()->GetList()), m_algorithm(algorithm) {}

  protected:
    bool ProcessBuffers(const BDBuffer2D& input, BDBuffer2D& output) override {
        return m_algorithm.Run(input, output);
    }

  private:
    Algorithm& m_algorithm;
};

bool HasRegions(int id, const InfosBase* infos, const BDBuffer2D& image) {
    if (!infos || !(IsIntraOralLutJob(id) || IsCrioLutJob(id) || IsExtraOralLutJob(id))) return false;
    const std::vector<BDRect>& regions = infos->GetList();
    if (regions.size() != 1) return !regions.empty();
    return regions[0].width != image.width || regions[0].height != image.height;
}

bool RunOne(AlgorithmSingleInputEx& algorithm, int id, const BDBuffer2D& source, BDBuffer2D& destination) {
    return (HasRegions(id, algorithm.GetInfos(), source) &&
            AlgorithmRoiProcessorBasic(algorithm, source, destination).Run()) ||
           algorithm.Run(source, destination);
}

BDBuffer2D* FirstPlane(const BDBuffer2D& image, BDBuffer2D& view) {
    image.GetPlane(view, 0);
    return &view;
}

}  // namespace

AlgorithmChainerEx2::Outcome AlgorithmChainerEx2::Run(const BDBuffer2D& input, BDBuffer2D& output,
                                                      std::vector<KeptTreatment>* kept) {
    Outcome outcome;
    const int count = static_cast<int>(m_entries.size());
    BDImage temporary;
    if (!input.IsValid() || !output.IsValid() || count == 0 || (count > 1 && !temporary.Create(output))) {
        return outcome;
    }

    // On the way to a colour output, a picture that is still grey lies in the first plane.
    const bool turnsToColour = count > 1 && output.components != input.components;
    BDBuffer2D greyPlanes[2];
    const BDBuffer2D* source = &input;
    for (int i = 0; i < count; ++i) {
        outcome.failedIndex = i;
        AlgoInfo& entry = m_entries[i];
        const int id = entry.GetAlgorithmId();
        auto algorithm = m_creator ? m_creator->Create(id) : CreateAlgorithm(id);
        if (!algorithm) return outcome;
        // An algorithm that stands in for another one may have no use for its set.
        if (entry.GetInfos()) algorithm->SetInfos(*entry.GetInfos());

        BDBuffer2D* destination = (count - i) % 2 ? &output : &temporary;
        if (turnsToColour && !algorithm->ProducesColor()) {
            if (source != &input) source = FirstPlane(*source, greyPlanes[(i + 1) % 2]);
            destination = FirstPlane(*destination, greyPlanes[i % 2]);
        }
        if (!RunOne(*algorithm, id, *source, *destination)) return outcome;
        source = destination;

        entry.SetInfos(algorithm->GetInfos());
        outcome.value = algorithm->GetValue(0);
        outcome.value2 = algorithm->GetValue2(0);
        if (kept) kept->push_back({entry, std::move(algorithm)});
    }
    outcome.succeeded = true;
    outcome.failedIndex = -1;
    return outcome;
}
