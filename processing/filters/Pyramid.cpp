#include "processing/filters/Pyramid.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "imaging/buffertools/KernelRows.h"
#include "imaging/buffertools/RowBands.h"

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
WIDE_VECTORS void ReduceRow(const float* row, int width, float* reduced) {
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

// The middle row of five and its neighbours.
WIDE_VECTORS void ReduceColumns(const std::array<const float*, 5>& rows, int width, float* reduced) {
    for (int x = 0; x < width; ++x) {
        reduced[x] =
            static_cast<float>(kCentre * rows[2][x] + kNear * (static_cast<double>(rows[1][x]) + rows[3][x]) +
                               kFar * (static_cast<double>(rows[0][x]) + rows[4][x]));
    }
}

// A copy of half the width and height.
bool Reduce(const BDBuffer2D& plane, BDImageMemory& reduced) {
    if (!reduced.Create(Halve(plane.width), Halve(plane.height), 1, 32)) return false;
    return ForRowBands(reduced.height, [&](int first, int last) {
        std::vector<float> narrow(5 * static_cast<std::size_t>(reduced.width));  // the last five rows
        const auto getNarrow = [&](int row) {
            return &narrow[row % 5 * static_cast<std::size_t>(reduced.width)];
        };
        int next = std::max(2 * first - 2, 0);
        for (int y = first; y < last; ++y) {
            for (; next < std::min(2 * y + 3, plane.height); ++next) {
                ReduceRow(plane.GetRowAs<float>(0, next), plane.width, getNarrow(next));
            }
            std::array<const float*, 5> rows;
            for (int i = 0; i < 5; ++i) rows[i] = getNarrow(Mirror(2 * y + i - 2, plane.height));
            ReduceColumns(rows, reduced.width, reduced.GetRowAs<float>(0, y));
        }
    });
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

WIDE_VECTORS void ExpandColumns(int y, const float* before, const float* at, const float* after, int width,
                                float* expanded) {
    for (int x = 0; x < width; ++x) expanded[x] = static_cast<float>(Expand(y, before[x], at[x], after[x]));
}

// The row goes to width samples.
WIDE_VECTORS void ExpandRow(const float* row, int width, float* expanded) {
    const auto atEnd = [&](int x) {
        const Neighbours columns = FindNeighbours(x, width);
        expanded[x] = static_cast<float>(Expand(x, row[columns.before], row[columns.at], row[columns.after]));
    };
    const int inner = std::max(Halve(width) - 1, 1);
    for (int x = 0; x < std::min(2, width); ++x) atEnd(x);
    for (int i = 1; i < inner; ++i) {
        expanded[2 * i] = static_cast<float>(Expand(0, row[i - 1], row[i], row[i + 1]));
        expanded[2 * i + 1] = static_cast<float>(Expand(1, 0, row[i], row[i + 1]));
    }
    for (int x = 2 * inner; x < width; ++x) atEnd(x);
}

// Calls use(row of the plane, the same row of the reduced plane at full size) for every row.
template <class Use>
bool ForExpandedRows(const BDBuffer2D& reduced, const BDBuffer2D& plane, Use use) {
    return ForRowBands(plane.height, [&](int first, int last) {
        std::vector<float> narrow(reduced.width);
        std::vector<float> expanded(plane.width);
        for (int y = first; y < last; ++y) {
            const Neighbours rows = FindNeighbours(y, plane.height);
            ExpandColumns(y, reduced.GetRowAs<float>(0, rows.before), reduced.GetRowAs<float>(0, rows.at),
                          reduced.GetRowAs<float>(0, rows.after), reduced.width, narrow.data());
            ExpandRow(narrow.data(), plane.width, expanded.data());
            use(plane.GetRowAs<float>(0, y), expanded.data());
        }
    });
}

// Leaves of a row what the expanded one does not show, strengthened by the curve.
WIDE_VECTORS void TakeDetail(const LevelCurve& levelCurve, const float* expanded, int width, float* row) {
    const LevelCurve curve = levelCurve;
    for (int x = 0; x < width; ++x) {
        const float detail = row[x] - expanded[x];
        const float strength = std::abs(detail);
        const float inner = curve.gain * Kernels::Smaller()(strength, curve.knee);
        const float outer = curve.outerSlope * Kernels::Larger()(strength - curve.knee, 0.0f);
        row[x] = std::copysign(inner + outer, detail);
    }
}

WIDE_VECTORS void AddRow(const float* expanded, int width, float* row) {
    for (int x = 0; x < width; ++x) row[x] += expanded[x];
}

bool EnhanceLevel(const BDBuffer2D& plane, std::span<const LevelCurve> curves) {
    if (curves.empty()) return true;
    BDImageMemory reduced;
    return Reduce(plane, reduced) &&
           ForExpandedRows(reduced, plane,
                           [&](float* row, const float* expanded) {
                               TakeDetail(curves.front(), expanded, plane.width, row);
                           }) &&
           EnhanceLevel(reduced, curves.subspan(1)) &&
           ForExpandedRows(reduced, plane,
                           [&](float* row, const float* expanded) { AddRow(expanded, plane.width, row); });
}

}  // namespace

bool EnhanceLevels(const BDBuffer2D& plane, std::span<const LevelCurve> curves) {
    int shorter = std::min(plane.width, plane.height);
    for (std::size_t level = 0; level < curves.size(); ++level) {
        if (shorter < 2) return false;
        shorter = Halve(shorter);
    }
    return EnhanceLevel(plane, curves);
}
