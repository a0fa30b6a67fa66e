#include "processing/filters/LutFilters.h"

#include "processing/luts/BDCustomLut.h"

namespace {

struct Curve {
    int algorithmId;
    BDPredefinedLut::Type type;
};

constexpr Curve kCurves[] = {{AlgorithmId::NEGATIVE, BDPredefinedLut::Negative},
                             {AlgorithmId::BLUE1, BDPredefinedLut::Blue1},
                             {AlgorithmId::BLUE2, BDPredefinedLut::Blue2},
                             {AlgorithmId::COLOR1, BDPredefinedLut::Color1},
                             {AlgorithmId::COLOR2, BDPredefinedLut::Color2}};

bool ComputeCurve(int algorithmId, const BDBuffer2D& image, BDLut& curve) {
    for (const Curve& entry : kCurves) {
        if (entry.algorithmId == algorithmId) return BDPredefinedLut(entry.type).Compute(curve, image);
    }
    return false;
}

}  // namespace

bool Algorithm_LutFilter::ProducesColor() const {
    return m_algorithmId >= AlgorithmId::BLUE1 && m_algorithmId <= AlgorithmId::COLOR2;
}

bool Algorithm_LutFilter::GetValueRange(const BDBuffer2D&, int& low, int& high, unsigned) {
    low = 0;
    high = m_lut.GetSize() - 1;
    return true;
}

bool Algorithm_LutFilter::FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) {
    const auto pairs = static_cast<int>(GetChannelCount());
    BDLut curve;
    if (!m_input || channel >= GetChannelCount() || !ComputeCurve(m_algorithmId, *m_input, curve) ||
        (lut.GetChannelCount() != curve.GetChannelCount() && !lut.CreateLike(curve))) {
        return false;
    }
    // The window of a grey image holds for all of its colours.
    for (int i = static_cast<int>(channel); i < curve.GetChannelCount(); i += pairs) {
        const bool shaped = i == m_input->GetAlphaIndex() ? curve.FillIdentityChannel(i)
                                                          : curve.CompressToRange(value, value2, i);
        if (!shaped || !BDLut::CopyChannel(curve, i, lut, i)) return false;
    }
    return true;
}
