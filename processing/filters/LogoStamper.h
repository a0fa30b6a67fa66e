#pragma once

// Copies an image and paints a small picture into its corners. The input may be the output.
//
//     Algorithm_LogoStamper stamper(tools, StampCorner::All, 0, 25, 25);
//     stamper.SetStamp(StampId::Warning);
//     stamper.Run(image, image);

#include <cstdint>

#include "processing/algorithms/Algorithm.h"
#include "processing/filters/Stamps.h"

struct StampCorner {
    enum Enum : int { TopLeft = 1, TopRight = 2, BottomLeft = 4, BottomRight = 8, All = 15 };
};

class Algorithm_LogoStamper : public AlgorithmSingleInput {
  public:
    // Corners is a sum of StampCorner values. The image shows through where the stamp has the transparent
    // value. Margins are pixels between the stamp and the edges of the image.
    Algorithm_LogoStamper(const BufferTools* tools, int corners, std::uint8_t transparentValue, int marginX,
                          int marginY);

    // There is no stamp before this. False, and nothing changed, for a stamp that does not exist.
    bool SetStamp(int stampId);

    // False when a corner has no room. The other corners have their stamp then, in the planes up to that one.
    bool Process(BDBuffer2D& output) override;
    bool CanProcessInPlace() const override { return true; }

  private:
    bool StampPlane(const BDBuffer2D& plane, const BDBuffer2D& stamp) const;

    const int m_corners;
    const std::uint8_t m_transparentValue;
    const int m_marginX;
    const int m_marginY;
    int m_stampId = -1;
};

// Where a stamp of the given size lies in an image; perhaps not within it.
BDRect GetStampRect(const BDBuffer2DInfo& image, const BDBuffer2DInfo& stamp, StampCorner::Enum corner,
                    int marginX, int marginY);
