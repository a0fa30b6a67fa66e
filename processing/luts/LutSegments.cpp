#include "processing/luts/LutSegments.h"

bool FillSegments(BDLut& table, std::span<const LutSegment> segments) {
    if (!table.Clear()) return false;
    const int inputScale = table.GetSize() - 1;
    const int outputScale = (1 << table.GetOutputBits()) - 1;
    for (const LutSegment& segment : segments) {
        const int first = segment.x0 * inputScale / 255;
        const int last = segment.x1 * inputScale / 255;
        if (!table.FillLinear(first, last - first + 1, segment.y0 * outputScale / 255,
                              segment.y1 * outputScale / 255, segment.channel)) {
            return false;
        }
    }
    return true;
}
