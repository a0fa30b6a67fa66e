#include "processing/filters/ContrastAndDenoise.h"

#include <algorithm>
#include <cstdint>

#include "imaging/buffertools/KernelRows.h"
#include "processing/algorithms/InfosEnhance.h"
#include "processing/filters/Denoise.h"
#include "processing/filters/ForEachPlane.h"
#include "processing/filters/RowConvolution.h"

namespace {

constexpr int kStrengths = 4;

// The first plane of a buffer as real numbers.
template <class Sample>
class RealRows : public RowSource<float> {
  public:
    explicit RealRows(const BDBuffer2D& plane) : RowSource(plane.width, plane.height), m_plane(plane) {}
    void ReadRow(int row, float* samples) const override {
        std::copy_n(m_plane.GetRowAs<Sample>(0, row), width, samples);
    }

  private:
    const BDBuffer2D& m_plane;
};

// Not in the given number of samples at either end.
template <class Sample>
WIDE_VECTORS void AddDetail(const Sample* samples, const float* narrow, const float* wide, float factor,
                            int frame, float white, int width, Sample* result) {
    for (int x = 0; x < width; ++x) {
        const float share = x >= frame && x < width - frame ? factor : 0;
        const float sum = samples[x] + share * (narrow[x] - wide[x]);
        const float limited = Kernels::Smaller()(Kernels::Larger()(sum, 0.0f), white);
        result[x] = static_cast<Sample>(Kernels::Round(limited));
    }
}

// Adds factor * (narrow - wide) to a plane.
class DetailFilter {
  public:
    DetailFilter(const BDConvolutionKernel& narrow, const BDConvolutionKernel& wide, float factor)
        : m_narrow(narrow.GetFloatWeights()),
          m_wide(wide.GetFloatWeights()),
          m_frame(std::max(narrow.width, wide.width) / 2),
          m_factor(factor) {}

    template <class Sample>
    bool Run(const BDBuffer2D& source, const BDBuffer2D& destination) const {
        const RealRows<Sample> rows(source);
        return ForRowBands(source.height, [&](int first, int last) {
            BlurredRows<float> narrowRows(rows, m_narrow, first);
            BlurredRows<float> wideRows(rows, m_wide, first);
            std::vector<float> narrow(source.width);
            std::vector<float> wide(source.width);
            for (int y = first; y < last; ++y) {
                narrowRows.ReadNext(narrow.data());
                wideRows.ReadNext(wide.data());
                const bool reached = y >= m_frame && y < source.height - m_frame;
                AddDetail(source.GetRowAs<Sample>(0, y), narrow.data(), wide.data(), m_factor,
                          reached ? m_frame : source.width, static_cast<float>(source.GetMaxValue()),
                          source.width, destination.GetRowAs<Sample>(0, y));
            }
        });
    }

  private:
    const RowKernel<float> m_narrow;
    const RowKernel<float> m_wide;
    const int m_frame;
    const float m_factor;
};

}  // namespace

bool Algorithm_ContrastEnhancementFilterEx::Process(BDBuffer2D& output) {
    BDConvolutionKernel narrow;
    BDConvolutionKernel wide;
    if (!CanProcessInto(output) || !narrow.CreateGaussian(m_narrowSigma, m_input->GetMaxValue()) ||
        !wide.CreateGaussian(m_wideSigma, m_input->GetMaxValue())) {
        return false;
    }
    const DetailFilter filter(narrow, wide, m_factor);
    return ForEachPlane(*m_input, output, [&](const BDBuffer2D& source, const BDBuffer2D& destination) {
        return WithSampleType(source,
                              [&](auto sample) { return filter.Run<decltype(sample)>(source, destination); });
    });
}

Algorithm_DenoisingFilter::Algorithm_DenoisingFilter(const BufferTools* tools, int strength)
    : AlgorithmFilter(tools) {
    m_infos = std::make_unique<InfosDenoisingFilter>(std::clamp(strength, 0, kStrengths - 1));
    m_infos->Validate();
}

bool Algorithm_DenoisingFilter::SetInfos(const InfosBase& infos) {
    return TakeInfos<InfosDenoisingFilter>(infos);
}

bool Algorithm_DenoisingFilter::Process(BDBuffer2D& output) {
    const auto* infos = dynamic_cast<const InfosDenoisingFilter*>(GetInfos());
    if (!CanProcessInto(output) || !infos) return false;
    const int strength = infos->GetStrength();
    return strength >= 0 && strength < kStrengths &&
           DenoiseImage(m_tools, *m_input, output, 3 + 2 * strength);
}
