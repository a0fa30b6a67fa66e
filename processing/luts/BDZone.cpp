#include "processing/luts/BDZone.h"

#include <algorithm>
#include <cstdint>

namespace {

struct Corner {
    BDSize cut;
    bool right;
    bool bottom;
};

std::array<Corner, 4> GetCorners(const CornerCuts& cuts) {
    return {{{cuts.topLeft, false, false},
             {cuts.topRight, true, false},
             {cuts.bottomLeft, false, true},
             {cuts.bottomRight, true, true}}};
}

// Takes samples back out of a histogram.
class Excluder {
  public:
    Excluder(const BDBuffer2D& view, BDHistogram& histogram)
        : m_view(view), m_histogram(histogram), m_shift(view.bits - histogram.GetBits()) {}

    // The row is one of the view's; the span may reach far beyond it.
    void ExcludeSpan(std::int64_t start, int y, std::int64_t length) {
        const auto x = static_cast<int>(std::clamp<std::int64_t>(start, 0, m_view.width));
        const auto end = static_cast<int>(std::clamp<std::int64_t>(start + length, 0, m_view.width));
        if (y >= m_view.height || x >= end) return;
        for (int plane = 0; plane < m_view.components; ++plane) {
            const std::span<std::uint32_t> bins = m_histogram.GetBins(plane);
            if (m_view.GetBytesPerSample() == 1) {
                ExcludeSamples(m_view.GetRowAs<std::uint8_t>(plane, y), x, end, bins);
            } else {
                ExcludeSamples(m_view.GetRowAs<std::uint16_t>(plane, y), x, end, bins);
            }
        }
    }

  private:
    template <class Sample>
    void ExcludeSamples(const Sample* row, int x, int end, std::span<std::uint32_t> bins) {
        for (; x < end; ++x) {
            const auto bin = static_cast<std::size_t>(ShiftValue(row[x], m_shift));
            if (bin < bins.size() && bins[bin] != 0) --bins[bin];
        }
    }

    const BDBuffer2D& m_view;
    BDHistogram& m_histogram;
    const int m_shift;
};

// The part of a corner's triangle that lies in the rectangle, walked row by row.
void ExcludeCorner(const Corner& corner, const BDBuffer2DInfo& image, const BDRect& rect,
                   Excluder& excluder) {
    const std::int64_t cutX = corner.cut.width;
    const std::int64_t cutY = corner.cut.height;
    if (cutX <= 0 || cutY <= 0) return;
    const std::int64_t gapX = corner.right ? image.width - rect.width - rect.x : rect.x;
    const std::int64_t gapY = corner.bottom ? image.height - rect.height - rect.y : rect.y;
    const std::int64_t legX = (cutX * (cutY - gapY) + cutY / 2 - cutY * gapX) / cutY;
    const std::int64_t legY = (cutY * (cutX - gapX) + cutX / 2 - cutX * gapY) / cutX;
    if (legX <= 0 || legY <= 0) return;

    const std::int64_t left = corner.right ? rect.width - legX - 1 : 0;
    const std::int64_t top = corner.bottom ? rect.height - legY - 1 : 0;
    const std::int64_t end = std::min(legY, rect.height - top);
    for (std::int64_t row = std::max<std::int64_t>(0, -top); row < end; ++row) {
        const std::int64_t slant = (legY / 2 + row * legX) / legY;
        const std::int64_t length = corner.bottom ? slant : legX - slant;
        const std::int64_t start = corner.right ? left + legX - length : left;
        excluder.ExcludeSpan(start, static_cast<int>(top + row), length);
    }
}

// One channel of a rectangle in the image's own coordinates, with corners of straight edges.
template <class Sample>
void CountWithoutCorners(const BDBuffer2D& image, const CornerCuts& cuts, const BDRect& rect,
                         std::span<std::uint32_t> bins, int plane) {
    const int lastX = rect.x + rect.width - 1;
    const int lastY = rect.y + rect.height - 1;
    for (int y = rect.y; y < lastY; ++y) {
        const Sample* row = image.GetRowAs<Sample>(plane, y);
        for (int x = rect.x; x < lastX; ++x) {
            if (row[x] < bins.size()) ++bins[row[x]];
        }
    }
    for (const Corner& corner : GetCorners(cuts)) {
        if (corner.cut.width <= 0 || corner.cut.height <= 0) continue;
        const int cutX = std::min(corner.cut.width, image.width - 2) + 2;
        const int cutY = std::min(corner.cut.height, image.height - 2) + 2;
        const int first = corner.bottom ? std::max(image.height - cutY - 1, rect.y) : rect.y;
        const int end = corner.bottom ? lastY : std::min(cutY, lastY);
        for (int y = first; y < end; ++y) {
            const int fromEdge = corner.bottom ? image.height - y - 1 : y;
            const double length = (1.0 - static_cast<double>(fromEdge) / cutY) * cutX;
            const int from = corner.right
                                 ? std::max(static_cast<int>(image.width - 1 - length + 0.5), rect.x) + 1
                                 : rect.x;
            const int to = corner.right ? lastX + 1 : std::min(static_cast<int>(length + 0.5), lastX);
            const Sample* row = image.GetRowAs<Sample>(plane, y);
            for (int x = from; x < to; ++x) {
                if (row[x] < bins.size() && bins[row[x]] != 0) --bins[row[x]];
            }
        }
    }
}

}  // namespace

BDRect ImageMargins::GetInside(const BDBuffer2DInfo& image) const {
    // Margins come from settings files.
    const auto limit = [](int margin) { return std::clamp(margin, -(1 << 28), 1 << 28); };
    return {limit(left), limit(top), image.width - limit(right) - limit(left),
            image.height - limit(bottom) - limit(top)};
}

bool ComputeZoneHistogram(const BufferTools* tools, const BDBuffer2D& image, const CornerCuts& cuts,
                          const BDRect& rect, BDHistogram& histogram) {
    if (!image.IsValid() || !histogram.IsValid()) return false;
    BDRect zone = BDRect::FromBuffer(image);
    if (!rect.IsEmpty() && !zone.Intersect(rect)) return false;
    BDBuffer2D view;
    if (!zone.GetAlignedSubBuffer(image, view) || !ComputeHistogram(tools, view, histogram)) return false;

    Excluder excluder(view, histogram);
    for (const Corner& corner : GetCorners(cuts)) ExcludeCorner(corner, image, zone, excluder);
    return true;
}

bool ComputeCornerCutHistogram(const BDBuffer2D& image, const CornerCuts& cuts, const BDRect& rect,
                               BDHistogram& histogram, int channel) {
    BDRect zone = rect;
    if (!image.IsValid() || !histogram.IsValid() || histogram.GetBits() != image.bits || rect.IsEmpty() ||
        channel < 0 || channel >= image.components || channel >= histogram.GetChannelCount() ||
        !zone.Intersect(BDRect::FromBuffer(image))) {
        return false;
    }
    histogram.Fill(0);
    const auto count = image.GetBytesPerSample() == 1 ? CountWithoutCorners<std::uint8_t>
                                                      : CountWithoutCorners<std::uint16_t>;
    count(image, cuts, zone, histogram.GetBins(channel), channel);
    return true;
}
