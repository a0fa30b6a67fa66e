#include "processing/engines/LutManager.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {

// The display function, and the estimate of its inverse. Lowest power first.
constexpr double kNumerator[] = {-1.3011877, 8.0242636E-2, 1.3646699E-1, -2.5468404E-2, 1.3635334E-3};
constexpr double kDenominator[] = {1,           -2.5840191E-2, -1.0320229E-1, 2.8745620E-2, -3.1978977E-3,
                                   1.2992634E-4};
constexpr double kInverse[] = {71.498068,  94.593053,   41.912053,  9.8247004,   0.28175407,
                               -1.1878455, -0.18014349, 0.14710899, -0.017046845};
constexpr double kFirstIndex = 1;
constexpr double kLastIndex = 1023;

double Polynomial(std::span<const double> coefficients, double x) {
    double sum = 0;
    for (auto c = coefficients.rbegin(); c != coefficients.rend(); ++c) sum = sum * x + *c;
    return sum;
}

double LogLuminanceOf(double index) {
    const double x = std::log(index);
    return Polynomial(kNumerator, x) / Polynomial(kDenominator, x);
}

// In just-noticeable differences. A luminance beyond the function's range counts as its nearer end.
double IndexOf(double luminance) {
    if (!std::isfinite(luminance) || luminance <= 0) {
        throw std::runtime_error("Unable to get display LUT:  invalid luminance");
    }
    // The estimate turns around outside that range.
    const double y =
        std::clamp(std::log10(luminance), LogLuminanceOf(kFirstIndex), LogLuminanceOf(kLastIndex));
    double index = std::clamp(Polynomial(kInverse, y), kFirstIndex, kLastIndex);
    double low = std::max(index - 0.2, kFirstIndex);
    double high = std::min(index + 0.2, kLastIndex);
    do {
        const double found = LogLuminanceOf(index);
        if (found == y) break;
        (found < y ? low : high) = index;
        index = (low + high) / 2;
    } while (high - low >= 0.0005);
    return index;
}

}  // namespace

bool CLutManager::Resize(int size) {
    if (size < 1 || size > 65536) return false;
    Clear();
    m_size = size;
    return true;
}

void CLutManager::Clear() {
    m_densities.clear();
    m_display.clear();
}

void CLutManager::Release() {
    Clear();
    m_size = 0;
}

void CLutManager::ComputeDensityRamp() {
    Clear();
    const double step = (m_conditions.maximumDensity - m_conditions.minimumDensity) / std::max(m_size - 1, 1);
    for (int i = 0; i < m_size; ++i) {
        m_densities.push_back(static_cast<float>(m_conditions.minimumDensity + step * i));
    }
}

std::span<const std::uint16_t> CLutManager::GetDisplayLut() {
    if (!m_display.empty()) return m_display;
    if (m_densities.empty()) throw std::runtime_error("Unable to get display LUT:  invalid density LUT");

    const auto indexOf = [this](double transmission) {
        return IndexOf(m_conditions.illumination * transmission + m_conditions.ambientLight);
    };
    const double dark = indexOf(std::pow(10.0, -m_conditions.maximumDensity));
    const double bright = indexOf(std::pow(10.0, -m_conditions.minimumDensity));
    if (dark == bright || !std::isfinite(m_densities.back())) {
        throw std::runtime_error("Unable to get display LUT:  invalid density range");
    }

    const double scale = 1 / (bright - dark);
    std::vector<std::uint16_t> display;
    for (const float density : m_densities) {
        const auto value =
            static_cast<float>((indexOf(static_cast<float>(std::pow(10.0, -density))) - dark) * scale);
        display.push_back(static_cast<std::uint16_t>(std::clamp(value, 0.0f, 1.0f) * 65535.0 + 0.5));
    }
    m_display = std::move(display);
    return m_display;
}
