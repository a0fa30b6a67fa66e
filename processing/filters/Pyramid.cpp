#include "processing/filters/Pyramid.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <new>

#include "processing/filters/RowBands.h"

namespace {

// The weights of a sample and its neighbours in the smaller copy. Going back they count twice, since every
// second sample is missing.
constexpr double kCentre = 0.4f;
constexpr double kNear = 0.25f;
constexpr double kFar = 0.05f;

int Halve(int length) { return (length + 1) / 2; }

// Beyond the ends a line goes on as in a mirror that does not repeat the last sample.
int Mirror(int index, int length) {
    const int period = 2 * length - 2;
    index = std::abs(index) % period;
    return index < length ? index : period - index;
}

// The row goes from width samples to half as many.
void ReduceRow(const float* row, int width, float* reduced) {
    const auto reduce = [&](int i, auto at) {
        reduced[i] = static_cast<float>(kCentre * at(2 * i) +
                                        kNear * (static_cast<double>(at(2 * i - 1)) + at(2 * i + 1)) +
                                        kFar * (static_cast<double>(at(2 * i - 2)) + at(2 * i + 2)));
    };
    const auto atEnd = [&](int x) { return row[Mirror(x, width)]; };
    const int count = Halve(width);
    const int inner = std::max((width - 3) / 2 + 1, 1);  // the first place near the right end
    reduce(0, atEnd);
    for (int i = 1; i < inner; ++i) reduce(i, [row](int x) { return row[x]; });
    for (int i = inner; i < count; ++i) reduce(i, atEnd);
}

// A copy of half the width and height.
FloatPlane Reduce(const FloatPlane& plane) {
    FloatPlane narrow(Halve(plane.width), plane.height);
    ForRowBands(plane.height, [&](int first, int last) {
        for (int y = first; y < last; ++y) ReduceRow(plane.GetRow(y), plane.width, narrow.GetRow(y));
    });
    FloatPlane reduced(narrow.width, Halve(plane.height));
    ForRowBands(reduced.height, [&](int first, int last) {
        for (int y = first; y < last; ++y) {
            std::array<const float*, 5> rows;
            for (int i = 0; i < 5; ++i)
                rows[static_cast<std::size_t>(i)] = narrow.GetRow(Mirror(2 * y + i - 2, narrow.height));
            float* to = reduced.GetRow(y);
            for (int x = 0; x < reduced.width; ++x) {
                to[x] = static_cast<float>(kCentre * rows[2][x] +
                                           kNear * (static_cast<double>(rows[1][x]) + rows[3][x]) +
                                           kFar * (static_cast<double>(rows[0][x]) + rows[4][x]));
            }
        }
    });
    return reduced;
}

// The sample of a reduced line that stands beside its ends when the line had the given length.
int BeforeStart(int length) { return length > 3 ? 1 : 0; }
int AfterEnd(int length) {
    const int count = Halve(length);
    return length % 2 && length > 3 ? count - 2 : count - 1;
}

// Samples of the reduced line around a place of the full one: the place itself and its two neighbours, or the
// two that it lies between.
struct Neighbours {
    int before;
    int at;
    int after;
};

Neighbours FindNeighbours(int place, int length) {
    const int at = place / 2;
    const int last = Halve(length) - 1;
    return {at > 0 ? at - 1 : BeforeStart(length), at, at < last ? at + 1 : AfterEnd(length)};
}

double Expand(int place, double before, double at, double after) {
    return place % 2 ? 2 * kNear * (at + after) : 2 * kCentre * at + 2 * kFar * (before + after);
}

// One row of the reduced plane at the size of the full one.
class Expander {
  public:
    Expander(const FloatPlane& reduced, int width, int height)
        : m_reduced(reduced),
          m_width(width),
          m_height(height),
          m_narrow(static_cast<std::size_t>(reduced.width)) {}

    // Calls use(x, sample) for each place of the row.
    template <class Use>
    void ForRow(int y, Use use) {
        const Neighbours rows = FindNeighbours(y, m_height);
        const float* before = m_reduced.GetRow(rows.before);
        const float* at = m_reduced.GetRow(rows.at);
        const float* after = m_reduced.GetRow(rows.after);
        for (std::size_t x = 0; x < m_narrow.size(); ++x)
            m_narrow[x] = static_cast<float>(Expand(y, before[x], at[x], after[x]));

        const float* row = m_narrow.data();
        const auto atEnd = [&](int x) {
            const Neighbours columns = FindNeighbours(x, m_width);
            use(x, static_cast<float>(Expand(x, row[columns.before], row[columns.at], row[columns.after])));
        };
        const int inner = std::max(2 * (m_reduced.width - 1), 2);
        for (int x = 0; x < std::min(2, m_width); ++x) atEnd(x);
        for (int x = 2; x < inner; x += 2) {
            const int i = x / 2;
            use(x, static_cast<float>(Expand(0, row[i - 1], row[i], row[i + 1])));
            use(x + 1, static_cast<float>(Expand(1, 0, row[i], row[i + 1])));
        }
        for (int x = inner; x < m_width; ++x) atEnd(x);
    }

  private:
    const FloatPlane& m_reduced;
    const int m_width;
    const int m_height;
    std::vector<float> m_narrow;
};

float Apply(const LevelCurve& curve, float detail) {
    const float strength = std::abs(detail);
    const float inner = curve.gain * std::min(strength, curve.knee);
    return std::copysign(inner + curve.outerSlope * std::max(strength - curve.knee, 0.0f), detail);
}

bool EnhanceLevel(FloatPlane& plane, std::span<const LevelCurve> curves) {
    if (curves.empty()) return true;
    FloatPlane reduced = Reduce(plane);
    const bool parted = ForRowBands(plane.height, [&](int first, int last) {
        Expander expander(reduced, plane.width, plane.height);
        for (int y = first; y < last; ++y) {
            float* row = plane.GetRow(y);
            expander.ForRow(y, [&](int x, float sample) { row[x] = Apply(curves.front(), row[x] - sample); });
        }
    });
    return parted && EnhanceLevel(reduced, curves.subspan(1)) &&
           ForRowBands(plane.height, [&](int first, int last) {
               Expander expander(reduced, plane.width, plane.height);
               for (int y = first; y < last; ++y) {
                   float* row = plane.GetRow(y);
                   expander.ForRow(y, [&](int x, float sample) { row[x] += sample; });
               }
           });
}

}  // namespace

bool EnhanceLevels(FloatPlane& plane, std::span<const LevelCurve> curves) {
    int shorter = std::min(plane.width, plane.height);
    for (std::size_t level = 0; level < curves.size(); ++level) {
        if (shorter < 2) return false;
        shorter = Halve(shorter);
    }
    try {
        return EnhanceLevel(plane, curves);
    } catch (const std::bad_alloc&) {
        return false;
    }
}
