#include "imaging/luts/BufferHistogram.h"

#include <algorithm>

namespace {

bool CountChannels(const BufferTools* tools, const BDBuffer2D& source, unsigned channelMask,
                   BDHistogram& output) {
    BDHistogram counts;
    if (!counts.Create(output.GetBits(), 1)) return false;
    int countedPlane = -1;
    for (int channel = 0; channel < output.GetChannelCount(); ++channel) {
        if (!(channelMask & kHistogramAllChannels & (1u << channel))) continue;
        if (const int index = channel % source.components; index != countedPlane) {
            BDBuffer2D plane;
            if (!source.GetPlane(plane, index) || !ComputeHistogram(tools, plane, counts)) return false;
            countedPlane = index;
        }
        if (!BDHistogram::CopyChannel(counts, 0, output, channel)) return false;
    }
    return true;
}

}  // namespace

bool ComputeChannelHistograms(const BufferTools* tools, const BDBuffer2D& source, unsigned channelMask,
                              int bits, int channels, BDHistogram& output) {
    const bool counted = tools && (source.components == 1 || source.components == 3) &&
                         output.Create(bits, channels) && CountChannels(tools, source, channelMask, output);
    if (!counted) output = {};
    return counted;
}

bool DrawBufferHistogram(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& target,
                         unsigned flags, int background, int gridValue) {
    constexpr int leastBits = 8;
    constexpr int colours = 3;
    const int bits = std::max(std::min(source.bits, target.bits), leastBits);
    BDHistogram histogram;
    return target.components == colours &&
           ComputeChannelHistograms(tools, source, flags, bits, colours, histogram) &&
           DrawHistogramLayers(tools, target, flags, histogram, background, gridValue);
}

bool DrawBufferHistogramImage(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& target,
                              unsigned flags) {
    const std::int64_t white = target.GetMaxValue();
    return DrawBufferHistogram(tools, source, target, flags, static_cast<int>(white / 2),
                               static_cast<int>(3 * white / 4));
}
