#include "processing/filters/CephCorrection.h"

#include <algorithm>
#include <cstdint>

namespace {

template <class Sample>
void LimitToRings(const BDBuffer2D& source, const BDBuffer2D& destination, int radius) {
    for (int y = radius; y < source.height - radius; ++y) {
        const Sample* above = source.GetRowAs<Sample>(0, y - radius);
        const Sample* below = source.GetRowAs<Sample>(0, y + radius);
        for (int x = radius; x < source.width - radius; ++x) {
            const int left = x - radius;
            const int right = x + radius;
            const auto [topLow, topHigh] = std::minmax_element(above + left, above + right + 1);
            const auto [bottomLow, bottomHigh] = std::minmax_element(below + left, below + right + 1);
            Sample low = std::min(*topLow, *bottomLow);
            Sample high = std::max(*topHigh, *bottomHigh);
            for (int inner = y - radius + 1; inner < y + radius; ++inner) {
                const Sample* row = source.GetRowAs<Sample>(0, inner);
                low = std::min({low, row[left], row[right]});
                high = std::max({high, row[left], row[right]});
            }
            for (int inner = y - radius + 1; inner < y + radius; ++inner) {
                Sample* row = destination.GetRowAs<Sample>(0, inner);
                for (int i = left + 1; i < right; ++i) row[i] = std::clamp(row[i], low, high);
            }
        }
    }
}

}  // namespace

bool LocalMinMaxRange(const BDBuffer2D& source, const BDBuffer2D& destination, int radius) {
    if (radius <= 0 || radius >= source.width / 2 || !source.HasSameFormat(destination) ||
        !source.CopyTo(destination)) {
        return false;
    }
    switch (source.GetBytesPerSample()) {
        case 1:
            LimitToRings<std::uint8_t>(source, destination, radius);
            return true;
        case 2:
            LimitToRings<std::uint16_t>(source, destination, radius);
            return true;
        default:
            return false;
    }
}
