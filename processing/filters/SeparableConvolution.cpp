#include "processing/filters/SeparableConvolution.h"

#include <cstdint>
#include <numeric>

#include "processing/filters/ForEachPlane.h"
#include "processing/filters/RowConvolution.h"

namespace {

bool CanBlurWith(const BDConvolutionKernel& kernel) {
    std::int64_t sum = 0;
    for (const int weight : kernel.weights) {
        if (weight < 0) return false;
        sum += weight;
    }
    return kernel.IsValid() && kernel.divisor > 0 && sum <= kernel.divisor;
}

}  // namespace

BDConvolutionKernel CephGaussianKernel(int sigmaHundredths, int taps) {
    BDConvolutionKernel kernel;
    if (!kernel.Create(taps, 1)) return kernel;
    kernel.weights = ComputeGaussianWeights(sigmaHundredths / 100.0, taps, 65536);
    kernel.divisor = std::accumulate(kernel.weights.begin(), kernel.weights.end(), 0);
    return kernel;
}

bool CephConvolve2D(const BDBuffer2D& source, const BDBuffer2D& destination,
                    const BDConvolutionKernel& kernel, bool roundToNearest) {
    if (!source.IsValid() || source.width <= 0 || source.height <= 0 || !CanBlurWith(kernel) ||
        source.plane == destination.plane || source.components > destination.components ||
        source.width > destination.width || source.height > destination.height ||
        source.GetContainerBits() != destination.GetContainerBits()) {
        return false;
    }
    return WithSampleType(source, [&](auto sample) {
        using Sample = decltype(sample);
        const RowKernel<Sample> rowKernel(kernel, roundToNearest);
        return ForEachPlane(source, destination, [&](const BDBuffer2D& input, const BDBuffer2D& output) {
            return BlurRows<Sample>(PlaneRows<Sample>(input), output, rowKernel);
        });
    });
}

bool GaussianBlur(const BDBuffer2D& source, const BDBuffer2D& destination, unsigned sigmaHundredths) {
    BDConvolutionKernel kernel;
    return kernel.CreateGaussian(sigmaHundredths, source.GetMaxValue()) &&
           CephConvolve2D(source, destination, kernel, true);
}
