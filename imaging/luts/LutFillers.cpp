#include "imaging/luts/LutFillers.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kMinWindow = 0.00001f;

// One stored value on the scale of 0 to 1.
float OneValue(int bits) { return static_cast<float>(1.0 / (std::exp2(bits) - 1)); }

// Raised to a power in double precision and kept in single.
float Power(float base, float exponent) {
    return static_cast<float>(std::pow(double{base}, double{exponent}));
}

}  // namespace

float BDLutLinearFiller::Compute(float x) const { return static_cast<float>(double{m_slope} * x + m_offset); }

void BDLutLinearFillerEx::SetPoints(float x0, float y0, float x1, float y1, float minDx) {
    const double dx = double{x1} - x0;
    const double divisor = minDx > std::abs(dx) ? double{minDx} : dx;
    const auto slope = static_cast<float>((double{y1} - y0) / divisor);
    SetLine(slope, static_cast<float>(y1 - double{x1} * slope));
}

BDLutWindowCenterWindowWidthFiller::BDLutWindowCenterWindowWidthFiller(double center, double width, int bits)
    : BDLutLinearFillerEx(static_cast<float>(OneValue(bits) * (center - width / 2)), 0,
                          static_cast<float>(OneValue(bits) * (center + width / 2 - 1)), 1, kMinWindow) {}

BDLutModalityLutAndWindowCenterWindowWidthFiller::BDLutModalityLutAndWindowCenterWindowWidthFiller(
    double rescaleSlope, double rescaleIntercept, double center, double width, int valueOffset, int bits,
    bool invert)
    : BDLutWindowCenterWindowWidthFiller(center, width, bits) {
    const double shift = (rescaleIntercept - rescaleSlope * valueOffset) / (std::exp2(bits) - 1);
    const auto slope = static_cast<float>(m_slope * rescaleSlope);
    const auto offset = static_cast<float>(m_slope * shift + m_offset);
    if (invert) {
        SetLine(-slope, 1 - offset);
    } else {
        SetLine(slope, offset);
    }
}

float BDLutGammaFiller::Compute(float x) const {
    return static_cast<float>(double{Power(x, m_gamma1)} * m_weight +
                              double{Power(x, m_gamma2)} * m_complement);
}

float BDLutGamma2Filler::Compute(float x) const { return Power(x, m_gamma); }

float QVT7PreProcessingLutFiller2::Compute(float x) const {
    constexpr float quarterTurn = 1.5707964f;
    const double inScale = double{inputExtent} - 1;
    const double outScale = double{outputExtent} - 1;
    const double middle = outScale - knee;
    const auto value = static_cast<float>(inScale * x);
    const double rounded = std::trunc(value + 0.5);
    if (!(rounded > low)) return 0;
    if (rounded >= inputExtent) return -1;

    double result;
    if (rounded <= high) {
        const auto rise = static_cast<float>((double{value} - low) / (double{high} - low));
        result = std::min(std::trunc(std::pow(double{rise}, double{exponent}) * middle + 0.5), middle);
    } else {
        const auto angle = static_cast<float>((double{value} - high) * quarterTurn / (inScale - high));
        result = std::min(std::trunc(std::sin(double{angle}) * knee + middle + 0.5), outScale);
    }
    return static_cast<float>(result / outScale);
}

bool FillGammaLut(BDLut& table, float gamma1, float gamma2, float weight, int channel) {
    return table.Fill(BDLutGammaFiller(gamma1, gamma2, weight), channel);
}

bool FillGamma2Lut(BDLut& table, float gamma, int channel) {
    return table.Fill(BDLutGamma2Filler(gamma), channel);
}
