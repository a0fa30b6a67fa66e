#pragma once

// The integer kernel that the spatial filters share: weights in rows, the divisor of a weighted sum, and the
// anchor, which is the place that gets the result.
//
//     BDConvolutionKernel kernel;
//     kernel.CreateGaussian(200, image.GetMaxValue());
//     if (kernel.IsIdentity()) return CopyPlanes(tools, image, output);

#include <vector>

class BDConvolutionKernel {
  public:
    int width = 0;
    int height = 0;
    int anchorX = 0;
    int anchorY = 0;
    int divisor = 0;
    std::vector<int> weights;  // row by row

    // A box: every weight 1, the divisor their number, the anchor at half the size. False and empty when a
    // size is not positive.
    bool Create(int width, int height);
    // One row that reaches as far as the bell curve holds half a grey level of the largest sample value; the
    // identity when that is no pixel. The filter runs it along rows and columns. False for a curve wider
    // than any image.
    bool CreateGaussian(unsigned sigmaHundredths, int maxValue);
    void Clear() { *this = {}; }

    bool IsValid() const;
    bool IsCentred() const;
    // Leaves every sample as it is.
    bool IsIdentity() const;

    // The weights divided by the divisor; empty without a valid kernel.
    std::vector<float> GetFloatWeights() const;
};

// Weights of a bell curve of the given width in pixels around the middle tap, each rounded from its share of
// the scale. Their sum is close to the scale, but seldom the scale itself.
std::vector<int> ComputeGaussianWeights(double sigma, int taps, int scale);
