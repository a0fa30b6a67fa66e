#pragma once

// Copies its input and stamps a picture into the corners of every plane. It may work in place.

#include "processing/algorithms/Algorithm.h"

class Algorithm_LogoStamper : public AlgorithmSingleInput {
  public:
    enum Corner { TopLeft = 1, TopRight = 2, BottomLeft = 4, BottomRight = 8, AllCorners = 15 };

    // Where a stamp has the transparent value, of 8 bits, the image shows. Margins are pixels from the edges.
    Algorithm_LogoStamper(const BufferTools* tools, int corners, int transparentValue, int marginX,
                          int marginY);

    // One of Stamps.h; without it nothing is processed.
    bool SetStamp(int index);
    // A stamp must be smaller than half the image. Corners where it does not fit are left out, and the result
    // is then false.
    bool Process(BDBuffer2D& output) override;
    bool CanProcessInPlace() const override { return true; }

  private:
    const int m_corners;
    const int m_transparentValue;
    const int m_marginX;
    const int m_marginY;
    int m_stamp = -1;
};
