#include "processing/filters/Distortion.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <utility>

#include "imaging/buffertools/Blocks.h"
#include "imaging/buffertools/KernelRows.h"
#include "imaging/buffertools/RowBands.h"
#include "processing/filters/ForEachPlane.h"

namespace {

constexpr double kMillimetresPerPixel = 0.0195;

// Where the pixels of a row find their value in the input.
struct Positions {
    explicit Positions(int width) : radius(width), x(width), y(width) {}

    std::vector<double> radius;
    std::vector<double> x;
    std::vector<double> y;
};

WIDE_VECTORS void FindPositions(const std::vector<double>& coefficients, int row, int centreX, int centreY,
                                Positions& positions) {
    const int width = static_cast<int>(positions.x.size());
    double* radius = positions.radius.data();
    double* x = positions.x.data();
    double* y = positions.y.data();
    const double dy = row - centreY;
    for (int i = 0; i < width; ++i) {
        const double dx = i - centreX;
        radius[i] = std::sqrt(dx * dx + dy * dy) * kMillimetresPerPixel;
        y[i] = 0;
    }
    for (std::size_t power = coefficients.size(); power-- > 0;) {
        const double coefficient = coefficients[power];
        for (int i = 0; i < width; ++i) y[i] = y[i] * radius[i] + coefficient;
    }
    for (int i = 0; i < width; ++i) {
        const double stretch = radius[i] > 0 ? y[i] / radius[i] : 0;
        x[i] = stretch * (i - centreX) + centreX;
        y[i] = stretch * dy + centreY;
    }
}

// Cubic interpolation between the second and the third of four neighbours: the weights are polynomials of how
// far the place lies from the second.
using Four = double __attribute__((vector_size(4 * sizeof(double))));
using FourInts = int __attribute__((vector_size(4 * sizeof(int))));
constexpr Four kCubic = {-1, 1, -1, 1};
constexpr Four kSquare = {2, -2, 1, -1};
constexpr Four kLinear = {-1, 0, 1, 0};
constexpr Four kConstant = {0, 1, 0, 0};

template <class Sample>
WIDE_VECTORS void RemapRow(const BDBuffer2D& plane, int row, const Positions& positions, Sample* result) {
    const Sample* unchanged = plane.GetRowAs<Sample>(0, row);
    const double maxValue = plane.GetMaxValue();
    for (int column = 0; column < plane.width; ++column) {
        const double x = positions.x[column];
        const double y = positions.y[column];
        if (!(x >= 1 && y >= 1 && x < plane.width - 3 && y < plane.height - 3)) {
            result[column] = unchanged[column];
            continue;
        }
        const int left = static_cast<int>(x);
        const int top = static_cast<int>(y);
        const double right = x - left;
        const double below = y - top;
        const Four across = ((kCubic * right + kSquare) * right + kLinear) * right + kConstant;
        const Four down = ((kCubic * below + kSquare) * below + kLinear) * below + kConstant;
        Four columns = {};
        for (int i = 0; i < 4; ++i) {
            const Sample* samples = plane.GetRowAs<Sample>(0, top - 1 + i) + left - 1;
            columns += down[i] * __builtin_convertvector(
                                     FourInts{samples[0], samples[1], samples[2], samples[3]}, Four);
        }
        columns *= across;
        // The sum of the weights may miss 1 by a rounding error, which must not cost even areas a level.
        const double sum = columns[0] + columns[1] + columns[2] + columns[3] + 1e-6;
        result[column] = static_cast<Sample>(std::clamp(sum, 0.0, maxValue));
    }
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
    return ForEachPlane(*m_input, output, [&](const BDBuffer2D& source, const BDBuffer2D& destination) {
        return WithSampleType(source,
                              [&](auto sample) { return Remap<decltype(sample)>(source, destination); });
    });
}

bool Algorithm_Distortion::IsIdentity() const {
    for (std::size_t i = 0; i < m_coefficients.size(); ++i) {
        if (m_coefficients[i] != 0 && !(i == 1 && m_coefficients[i] == 1)) return false;
    }
    return true;
}

template <class Sample>
bool Algorithm_Distortion::Remap(const BDBuffer2D& source, const BDBuffer2D& destination) const {
    return ForRowBands(source.height, [&](int first, int last) {
        Positions positions(source.width);
        for (int y = first; y < last; ++y) {
            FindPositions(m_coefficients, y, m_centreX, m_centreY, positions);
            RemapRow(source, y, positions, destination.GetRowAs<Sample>(0, y));
        }
    });
}
