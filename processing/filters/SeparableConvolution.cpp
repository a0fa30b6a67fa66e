#include "processing/filters/SeparableConvolution.h"

#include <cstdint>
#include <numeric>

#include "processing/filters/RowConvolution.h"

namespace {

template <class Sample>
bool BlurPlanes(const BDBuffer2D& source, const BDBuffer2D& destination, const BDConvolutionKernel& kernel,
                bool roundToNearest) {
    const RowKernel<Sample> rowKernel(kernel, roundToNearest);
    for (int channel = 0; channel < source.components; ++channel) {
        BDBuffer2D input;
        BDBuffer2D output;
        if (!source.GetPlane(input, channel) || !destination.GetPlane(output, channel) ||
            !BlurRows<Sample>(PlaneRows<Sample>(input), output, rowKernel)) {
            return false;
        }
    }
    return true;
}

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
    switch (source.GetBytesPerSample()) {
        case 1:
            return BlurPlanes<std::uint8_t>(source, destination, kernel, roundToNearest);
        case 2:
            return BlurPlanes<std::uint16_t>(source, destination, kernel, roundToNearest);
        default:
            return false;
    }
}

bool GaussianBlur(const BDBuffer2D& source, const BDBuffer2D& destination, unsigned sigmaHundredths) {
    BDConvolutionKernel kernel;
    return kernel.CreateGaussian(sigmaHundredths, source.GetMaxValue()) &&
           CephConvolve2D(source, destination, kernel, true);
}
