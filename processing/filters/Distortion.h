#pragma once

#include <vector>

#include "processing/algorithms/Algorithm.h"

// Takes a radial distortion out of an image of 8 or 16 bits a sample. Every pixel shows the input in the same
// direction from the centre, at the distance c0 + c1 r + c2 r^2 and so on of its own distance r, both in
// millimetres on the sensor. Along the edges, where the input offers too few neighbours, pixels stay.
class Algorithm_Distortion : public AlgorithmSingleInput {
  public:
    Algorithm_Distortion(const BufferTools* tools, std::vector<double> coefficients, int centreX,
                         int centreY);

    bool Process(BDBuffer2D& output) override;

  private:
    bool IsIdentity() const;
    template <class Sample>
    bool Remap(const BDBuffer2D& source, const BDBuffer2D& destination) const;

    const std::vector<double> m_coefficients;
    const int m_centreX;
    const int m_centreY;
};
