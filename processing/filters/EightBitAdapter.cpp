#include "processing/filters/EightBitAdapter.h"

#include <algorithm>

#include "processing/luts/BDLut.h"

bool FilterAt8Bits(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                   const PlaneFilter8& filter) {
    if (source.bits == 8) return filter(source, destination);

    BDImageMemory narrow;
    BDImageMemory filtered;
    BDLut toNarrow;
    BDLut fromNarrow;
    const int bits = std::max(source.bits, 8);
    return narrow.Create(source.width, source.height, 1, 8) && filtered.Create(narrow) &&
           toNarrow.Create(bits, 8, 1, true) && fromNarrow.Create(8, bits, 1, true) &&
           ApplyLut(tools, source, narrow, toNarrow) && filter(narrow, filtered) &&
           ApplyLut(tools, filtered, destination, fromNarrow);
}
