#include "processing/filters/LogTable.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "imaging/buffertools/PlaneOps.h"
#include "imaging/buffertools/RowBands.h"
#include "processing/filters/ForEachPlane.h"
#include "processing/filters/Truncate.h"

namespace {

constexpr float kSlopeBound = 200;

bool HasSamples(const BDBuffer2D& image) {
    return image.IsValid() && image.width > 0 && image.height > 0 && image.GetBytesPerSample() <= 2;
}

// The range of the samples below white; crossed without any.
Extremes<int> FindRange(const BDBuffer2D& image) {
    const int white = image.GetMaxValue();
    Extremes<int> range;
    WithSampleType(image, [&](auto sample) {
        range = FindExtremes(image.height, [&](int y) {
            const auto* samples = image.GetRowAs<decltype(sample)>(0, y);
            return FindRowExtremes(
                image.width, [=](int x) -> int { return samples[x]; },
                [=](int x) { return samples[x] < white; });
        });
        return true;
    });
    return range;
}

bool MapSamples(const BDBuffer2D& source, const BDBuffer2D& destination, const std::vector<float>& table) {
    if (table.empty() || !source.HasSameFormat(destination) || !destination.IsValid()) return false;
    const std::size_t white = table.size() - 1;
    return WithSampleType(source, [&](auto sample) {
        using Sample = decltype(sample);
        return ForRowBands(source.height, [&](int first, int last) {
            for (int y = first; y < last; ++y) {
                const Sample* samples = source.GetRowAs<Sample>(0, y);
                Sample* result = destination.GetRowAs<Sample>(0, y);
                for (int x = 0; x < source.width; ++x) {
                    result[x] = static_cast<Sample>(table[std::min<std::size_t>(samples[x], white)]);
                }
            }
        });
    });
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
    std::vector<float> table(static_cast<std::size_t>(white) + 1, static_cast<float>(white));
    if (range.low >= range.high) return table;
    const auto getLog = [&](int sample) {
        return std::log(kSlopeBound + static_cast<float>(white - sample));
    };
    const float brightest = getLog(range.high);
    const float scale = static_cast<float>(white) / (getLog(range.low) - brightest);
    for (int i = 0; i < white; ++i) table[i] -= scale * (getLog(i) - brightest);
    return table;
}

bool CephLogStretch(const BDBuffer2D& source, const BDBuffer2D& destination) {
    return MapSamples(source, destination, CephLogTable(source));
}
