#pragma once

// The ticks of a scale that spreads a range of values over a length in pixels: a minor one at every unit, and
// a major one at every tenth.

#include <string>
#include <vector>

struct RulerFormat {
    // A minor tick is a whole unit, so only times, which count seconds, look different.
    enum Enum : int { Integer, Real, Time, RealOneDecimal };
};

struct RulerScale {
    int length = 0;
    double minimum = 0;
    double maximum = 100;
    int tickLength = 16;  // of major ticks
    RulerFormat::Enum format = RulerFormat::Real;
    std::string units;        // follows each label after a blank
    bool labelEdges = false;  // adds major ticks at both ends of the range
    bool showMinorTicks = false;
};

struct RulerTick {
    int pixel = 0;
    int length = 0;
    std::string label;  // may be empty
    bool operator==(const RulerTick&) const = default;
};

struct RulerTicks {
    std::vector<RulerTick> major;
    std::vector<RulerTick> minor;  // where they are shown
};

// Each list has at most length + 1 ticks. Both are empty without a length or a finite range.
RulerTicks LayOutRuler(const RulerScale& scale);

// Every how many ticks a label of this extent has room: 1, 2, 5, 10, 20, ...
std::size_t LabelStride(const std::vector<RulerTick>& ticks, int extent);
