#pragma once

#include <array>

#include "processing/algorithms/Algorithm.h"

// Each level works on an image of half the size of the one before it; level 0 is the image itself.
struct ContrastEnhancementSettings {
    static constexpr int kMaxLevels = 14;

    int levels = 0;  // 0 or less: the image is copied
    // Taps on either side of the middle, and width in pixels, of the two blurs that cut a band out.
    int radius1 = 0;
    float sigma1 = 0;
    int radius2 = 0;
    float sigma2 = 0;
    std::array<float, kMaxLevels> gain{};    // of the stretched band
    std::array<float, kMaxLevels> spread{};  // half of the window that is stretched, in standard deviations
};

// Gives the detail of every size the same contrast. Samples go through a logarithmic table first, and the
// result has the range of the input. For images of 8 or 16 bits a sample; the output may have the pixels of
// the input when it is another buffer object.
class Algorithm_ContrastEnhancementFilter : public AlgorithmSingleInput {
  public:
    Algorithm_ContrastEnhancementFilter(const BufferTools* tools, const ContrastEnhancementSettings& settings)
        : AlgorithmSingleInput(tools), m_settings(settings) {}

    bool Process(BDBuffer2D& output) override;

  private:
    bool EnhanceChannel(const BDBuffer2D& input, const BDBuffer2D& output) const;

    const ContrastEnhancementSettings m_settings;
};
