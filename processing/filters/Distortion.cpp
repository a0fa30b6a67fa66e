#include "processing/filters/Distortion.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <utility>

#include "imaging/buffertools/Blocks.h"
#include "processing/filters/RowBands.h"

namespace {

constexpr double kMillimetresPerPixel = 0.0195;

// Cubic interpolation between the second and the third of four neighbours.
std::array<double, 4> GetCubicWeights(double fraction) {
    const auto near = [](double x) { return (x - 2) * x * x + 1; };
    const auto far = [](double x) { return ((5 - x) * x - 8) * x + 4; };
    return {far(1 + fraction), near(fraction), near(1 - fraction), far(2 - fraction)};
}

}  // namespace

Algorithm_Distortion::Algorithm_Distortion(const BufferTools* tools, std::vector<double> coefficients,
                                           int centreX, int centreY)
    : AlgorithmSingleInput(tools),
      m_coefficients(std::move(coefficients)),
      m_centreX(centreX),
      m_centreY(centreY) {}

bool Algorithm_Distortion::Process(BDBuffer2D& output) {
    if (!CanProcessInto(output) || m_coefficients.empty()) return false;
    if (IsIdentity()) return CopyPlanes(m_tools, *m_input, output);
    switch (m_input->GetBytesPerSample()) {
        case 1:
            return Remap<std::uint8_t>(output);
        case 2:
            return Remap<std::uint16_t>(output);
        default:
            return false;
    }
}

bool Algorithm_Distortion::IsIdentity() const {
    for (std::size_t i = 0; i < m_coefficients.size(); ++i) {
        if (m_coefficients[i] != 0 && !(i == 1 && m_coefficients[i] == 1)) return false;
    }
    return true;
}

double Algorithm_Distortion::GetStretch(double distance) const {
    const double radius = distance * kMillimetresPerPixel;
    if (radius == 0) return 0;
    double sum = 0;
    for (std::size_t i = m_coefficients.size(); i-- > 0;) sum = sum * radius + m_coefficients[i];
    return sum / radius;
}

template <class Sample>
bool Algorithm_Distortion::Remap(const BDBuffer2D& output) const {
    for (int channel = 0; channel < m_input->components; ++channel) {
        BDBuffer2D plane;
        if (!m_input->GetPlane(plane, channel)) return false;
        const bool done = ForRowBands(plane.height, [&](int first, int last) {
            for (int y = first; y < last; ++y) RemapRow(plane, y, output.GetRowAs<Sample>(channel, y));
        });
        if (!done) return false;
    }
    return true;
}

template <class Sample>
void Algorithm_Distortion::RemapRow(const BDBuffer2D& plane, int row, Sample* result) const {
    const Sample* unchanged = plane.GetRowAs<Sample>(0, row);
    const double maxValue = plane.GetMaxValue();
    const double dy = row - m_centreY;
    for (int column = 0; column < plane.width; ++column) {
        const double dx = column - m_centreX;
        const double stretch = GetStretch(std::sqrt(dx * dx + dy * dy));
        const double x = stretch * dx + m_centreX;
        const double y = stretch * dy + m_centreY;
        if (!(x >= 1 && y >= 1 && x < plane.width - 3 && y < plane.height - 3)) {
            result[column] = unchanged[column];
            continue;
        }
        const int left = static_cast<int>(x);
        const int top = static_cast<int>(y);
        const std::array<double, 4> across = GetCubicWeights(x - left);
        const std::array<double, 4> down = GetCubicWeights(y - top);
        // The sum of the weights may miss 1 by a rounding error, which must not cost even areas a level.
        double sum = 1e-6;
        for (int i = 0; i < 4; ++i) {
            const Sample* sample = plane.GetRowAs<Sample>(0, top - 1 + i) + left - 1;
            sum += down[i] * (across[0] * sample[0] + across[1] * sample[1] + across[2] * sample[2] +
                              across[3] * sample[3]);
        }
        result[column] = static_cast<Sample>(std::clamp(sum, 0.0, maxValue));
    }
}
