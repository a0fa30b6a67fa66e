#pragma once

// Work on an image in bands of rows, one band for each processor; the entries of a long table do as rows.
// Results must not depend on how many there are: a sum of real numbers, for example, is kept for each row and
// added up afterwards.

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <limits>
#include <new>
#include <vector>

#include "imaging/buffertools/KernelRows.h"
#include "platform/Workers.h"

// Calls work(first, last) for bands that together cover rows 0 to rows - 1; last is one past the band. The
// calls run at the same time. False when one of them had no memory.
template <class Work>
bool ForRowBands(int rows, Work work) {
    constexpr int kSmallestBand = 16;
    const int bands = std::clamp(rows / kSmallestBand, 1, Platform::GetProcessorCount());
    const auto start = [&](int band) { return static_cast<int>(std::int64_t{rows} * band / bands); };
    std::atomic<bool> done = true;
    Platform::RunOnAllProcessors(bands, [&](int band) {
        try {
            work(start(band), start(band + 1));
        } catch (const std::bad_alloc&) {
            done = false;
        }
    });
    return done;
}

// Calls work(row) for each row.
template <class Work>
bool ForRows(int rows, Work work) {
    return ForRowBands(rows, [&](int first, int last) {
        for (int row = first; row < last; ++row) work(row);
    });
}

// What work(row) gives for each row, to be put together in order. Empty when there was no memory.
template <class Work>
auto ForEachRow(int rows, Work work) {
    std::vector<decltype(work(0))> results(rows);
    if (!ForRows(rows, [&](int row) { results[row] = work(row); })) results.clear();
    return results;
}

// The smallest and the largest of many values; without any the ends are crossed.
template <class Value>
struct Extremes {
    Value low = std::numeric_limits<Value>::max();
    Value high = std::numeric_limits<Value>::lowest();

    void Add(Value value) { Add(Extremes{value, value}); }
    void Add(const Extremes& other) {
        low = std::min(low, other.low);
        high = std::max(high, other.high);
    }
};

// The extremes of what valueAt(x) gives for each x below count for which counts(x) is true.
template <class ValueAt, class Counts>
WIDE_VECTORS auto FindRowExtremes(int count, ValueAt valueAt, Counts counts) {
    Extremes<decltype(valueAt(0))> range;
    for (int x = 0; x < count; ++x) {
        const auto value = valueAt(x);
        range.low = Kernels::Smaller()(counts(x) ? value : range.low, range.low);
        range.high = Kernels::Larger()(counts(x) ? value : range.high, range.high);
    }
    return range;
}
template <class ValueAt>
auto FindRowExtremes(int count, ValueAt valueAt) {
    return FindRowExtremes(count, valueAt, [](int) { return true; });
}

// The extremes of all rows together, where work(row) gives those of one.
template <class Work>
auto FindExtremes(int rows, Work work) {
    decltype(work(0)) all;
    for (const auto& row : ForEachRow(rows, work)) all.Add(row);
    return all;
}
