#pragma once

// Turns an image into a bitmap for the host.

#include "imaging/bdcodec/BDBuffer.h"
#include "shell/com/DibSection.h"

namespace Kestrin {

class DibSectionHolder {
  public:
    // For images of one or three components; wider samples lose their low bits.
    bool SetImage(const BDBuffer2D& image);
    // Null when there was no image since the last call.
    BitmapHandle Detach() { return std::move(m_section); }

  private:
    BitmapHandle m_section;
};

}  // namespace Kestrin
