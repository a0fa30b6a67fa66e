#pragma once

// The spotlight that follows the mouse: a rectangle of the image with its greys stretched inside an ellipse.
// Knows no window.

#include "imaging/bdcodec/BDBuffer.h"
#include "processing/filters/Highlite.h"

class Highlight {
  public:
    static constexpr int kDefaultSize = 100;

    // In image pixels.
    const BDSize& GetSize() const { return m_size; }
    void SetSize(const BDSize& size) { m_size = size; }
    BDRect GetRectAround(int centreX, int centreY) const;

    // Gets ready for images of this one's kind and for the present size.
    bool Prepare(const BDBuffer2DInfo& image);
    // That rectangle in 8 bits. What reaches over the edge of the image is not measured.
    // False when its centre lies outside the image.
    bool Render(const BDBuffer2D& image, const BDRect& rect, BDImageMemory& picture);

  private:
    BDSize m_size{kDefaultSize, kDefaultSize};
    Algorithm_HighliteMaskedElliptic m_algorithm{GetBufferTools()};
};
