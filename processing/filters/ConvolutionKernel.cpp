#include "processing/filters/ConvolutionKernel.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <limits>
#include <numeric>

#include "processing/filters/Truncate.h"

namespace {

// No row or column of an image is longer.
constexpr double kWidestRadius = 65535;

}  // namespace

bool BDConvolutionKernel::Create(int newWidth, int newHeight) {
    Clear();
    if (newWidth <= 0 || newHeight <= 0 || newHeight > std::numeric_limits<int>::max() / newWidth)
        return false;
    width = newWidth;
    height = newHeight;
    anchorX = width >> 1;
    anchorY = height >> 1;
    divisor = width * height;
    weights.assign(static_cast<std::size_t>(divisor), 1);
    return true;
}

bool BDConvolutionKernel::CreateGaussian(unsigned sigmaHundredths, int maxValue) {
    Clear();
    const double sigma = sigmaHundredths / 100.0;
    const double radius = sigma * std::sqrt(-2 * std::log(0.5 / std::max(maxValue, 1)));
    if (radius > kWidestRadius) return false;
    const int half = Truncate(radius);
    if (half == 0) return Create(1, 1);
    Create(2 * half + 1, 1);
    weights = ComputeGaussianWeights(sigma, width, 65535);
    divisor = std::accumulate(weights.begin(), weights.end(), 0);
    return true;
}

bool BDConvolutionKernel::IsValid() const {
    return width > 0 && height > 0 && divisor != 0 &&
           weights.size() == static_cast<std::size_t>(width) * static_cast<std::size_t>(height);
}

bool BDConvolutionKernel::IsCentred() const {
    return width % 2 == 1 && height % 2 == 1 && anchorX == width >> 1 && anchorY == height >> 1;
}

bool BDConvolutionKernel::IsIdentity() const {
    if (!IsValid()) return false;
    const int middle = weights[weights.size() / 2];
    if (middle <= 0 || middle != divisor) return false;
    if (weights.size() == 1) return true;
    return IsCentred() && std::count(weights.begin(), weights.end(), 0) + 1 == std::ssize(weights);
}

std::vector<float> BDConvolutionKernel::GetFloatWeights() const {
    std::vector<float> result;
    if (!IsValid()) return result;
    result.reserve(weights.size());
    for (const int weight : weights) {
        result.push_back(static_cast<float>(weight) / static_cast<float>(divisor));
    }
    return result;
}

std::vector<int> ComputeGaussianWeights(double sigma, int taps, int scale) {
    std::vector<double> curve(static_cast<std::size_t>(std::max(taps, 0)));
    for (int i = 0; i < taps; ++i) {
        const double distance = i - taps / 2;
        curve[i] = std::exp(-distance * distance / (2 * sigma * sigma));
    }
    const double sum = std::accumulate(curve.begin(), curve.end(), 0.0);
    std::vector<int> weights;
    weights.reserve(curve.size());
    for (const double value : curve) weights.push_back(Truncate(value * scale / sum + 0.5));
    return weights;
}
