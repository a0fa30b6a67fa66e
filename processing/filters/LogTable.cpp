#include "processing/filters/LogTable.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdint>

#include "imaging/buffertools/PlaneOps.h"
#include "processing/filters/RowBands.h"
#include "processing/filters/Truncate.h"

namespace {

constexpr float kSlopeBound = 200;

// The range of the samples below white. Without any it is white alone.
template <class Sample>
Extremes<int> FindRangeOf(const BDBuffer2D& image) {
    const int white = image.GetMaxValue();
    const auto rowRanges = ForEachRow(image.height, [&](int y) {
        Extremes<int> range;
        const Sample* samples = image.GetRowAs<Sample>(0, y);
        for (int x = 0; x < image.width; ++x) {
            if (samples[x] < white) range.Add(samples[x]);
        }
        return range;
    });
    Extremes<int> range;
    for (const auto& rowRange : rowRanges) range.Add(rowRange);
    return range.low > range.high ? Extremes<int>{white, white} : range;
}

bool HasSamples(const BDBuffer2D& image) {
    return image.IsValid() && image.width > 0 && image.height > 0 && image.GetBytesPerSample() <= 2;
}

Extremes<int> FindRange(const BDBuffer2D& image) {
    return image.GetBytesPerSample() == 1 ? FindRangeOf<std::uint8_t>(image)
                                          : FindRangeOf<std::uint16_t>(image);
}

template <class Sample>
bool MapSamplesOf(const BDBuffer2D& source, const BDBuffer2D& destination, const std::vector<float>& table) {
    const std::size_t white = table.size() - 1;
    return ForRowBands(source.height, [&](int first, int last) {
        for (int y = first; y < last; ++y) {
            const Sample* samples = source.GetRowAs<Sample>(0, y);
            Sample* result = destination.GetRowAs<Sample>(0, y);
            for (int x = 0; x < source.width; ++x) {
                result[x] = static_cast<Sample>(table[std::min<std::size_t>(samples[x], white)]);
            }
        }
    });
}

bool MapSamples(const BDBuffer2D& source, const BDBuffer2D& destination, const std::vector<float>& table) {
    if (table.empty() || !source.HasSameFormat(destination) || !destination.IsValid()) return false;
    return source.GetBytesPerSample() == 1 ? MapSamplesOf<std::uint8_t>(source, destination, table)
                                           : MapSamplesOf<std::uint16_t>(source, destination, table);
}

}  // namespace

bool CephLogTransform(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination) {
    int darkest = 0;
    int brightest = 0;
    if (!HasSamples(source) || !GetChannelMinMax8(tools, source, darkest, brightest, 0)) return false;
    const int white = source.GetMaxValue();
    const auto getLog = [&](int sample) {
        return sample < white ? Truncate(1024 * std::log(static_cast<double>(white - sample))) : 0;
    };
    const double low = getLog(brightest);
    const double range = getLog(darkest) - low;
    std::vector<float> table(static_cast<std::size_t>(white) + 1);
    for (int i = 0; i <= white && range > 0; ++i) {
        table[i] = static_cast<float>(Truncate(white - ((getLog(i) - low) * white / range + 0.5)));
    }
    return MapSamples(source, destination, table);
}

std::vector<float> CephLogTable(const BDBuffer2D& image) {
    if (!HasSamples(image)) return {};
    const int white = image.GetMaxValue();
    const Extremes<int> range = FindRange(image);
    const auto getLog = [&](int sample) {
        return std::log(kSlopeBound + static_cast<float>(white - sample));
    };
    const float brightest = getLog(range.high);
    const float scale =
        range.low < range.high ? static_cast<float>(white) / (getLog(range.low) - brightest) : 0;
    std::vector<float> table(static_cast<std::size_t>(white) + 1);
    for (int i = 0; i < white; ++i) table[i] = static_cast<float>(white) - scale * (getLog(i) - brightest);
    table[white] = static_cast<float>(white);
    return table;
}

bool CephLogStretch(const BDBuffer2D& source, const BDBuffer2D& destination) {
    return MapSamples(source, destination, CephLogTable(source));
}
