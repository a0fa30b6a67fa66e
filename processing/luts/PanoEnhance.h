#pragma once

// The enhancement of the first panoramic generation: the difference of a light and a heavy blur brings out
// detail of the size of teeth.

#include "imaging/buffertools/BufferTools.h"
#include "processing/luts/BDZone.h"

// Adds the detail to a grey image and stretches the result between the darkest and the brightest hundredth
// of its samples.
bool EnhancePanoImage(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                      const ImageMargins& margins);
