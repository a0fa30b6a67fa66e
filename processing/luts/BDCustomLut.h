#pragma once

// The fixed curves: the identity, the negative and the false colours.

#include "imaging/luts/BDLut.h"

class BDPredefinedLut {
  public:
    enum Type { Identity = 1, Negative, Color1, Color2, Blue1, Blue2 };

    explicit BDPredefinedLut(Type type) : m_type(type) {}

    // 3 for the false colours, else those of the image.
    int GetChannelCount(const BDBuffer2DInfo& image) const;
    // Fills every channel. A table with another number of channels is created anew for the image.
    bool Compute(BDLut& table, const BDBuffer2DInfo& image) const;

  private:
    const Type m_type;
};
