#include "imaging/buffertools/PlaneOps.h"

#include "imaging/buffertools/Blocks.h"
#include "imaging/buffertools/KernelBySize.h"
#include "imaging/buffertools/RowBands.h"

namespace {

bool HasPixels(const BDBuffer2D& buffer) { return buffer.IsValid() && buffer.width > 0 && buffer.height > 0; }

bool Covers(const BDBuffer2D& buffer, const BDBuffer2D& other) {
    return buffer.width >= other.width && buffer.height >= other.height;
}

// Calls step(plane index) for every plane until one fails.
template <class Step>
bool ForEachPlane(const BDBuffer2D& buffer, Step step) {
    for (int i = 0; i < buffer.components; ++i) {
        if (!step(i)) return false;
    }
    return true;
}

bool HasChannel(const BufferTools* tools, const BDBuffer2D& buffer, int channel) {
    return tools && HasPixels(buffer) && channel >= 0 && channel < buffer.components;
}

bool IsMaskFor(const BDBuffer2D& mask, const BDBuffer2D& image) {
    return mask.IsValid() && mask.GetContainerBits() == 8 && Covers(mask, image);
}

bool ReduceChannels(const BufferTools* tools, const BDBuffer2D& input, const BDBuffer2D& output,
                    bool useMax) {
    if (!tools || &input == &output || !HasPixels(input) || !output.IsValid() || !Covers(output, input)) {
        return false;
    }
    BDBuffer2D reduced;
    if (!output.GetPlane(reduced, 0) || !CopyFirstChannel(tools, input, output)) return false;
    for (int i = 1; i < input.components; ++i) {
        BDBuffer2D plane;
        if (!input.GetPlane(plane, i) || !CombinePlanes(tools, reduced, plane, reduced, useMax)) return false;
    }
    for (int i = 1; i < output.components; ++i) {
        BDBuffer2D plane;
        if (!output.GetPlane(plane, i) || !CopyPlanes(tools, reduced, plane)) return false;
    }
    return true;
}

}  // namespace

int NextCyclicValue(std::span<const int> values, std::size_t& index) {
    if (values.empty()) return 0;
    const int value = values[index % values.size()];
    index = (index + 1) % values.size();
    return value;
}

bool SetBufferValue(const BufferTools* tools, const BDBuffer2D& buffer, int value, int shift) {
    return SetBufferValues(tools, buffer, std::span(&value, 1), shift);
}

bool SetBufferValues(const BufferTools* tools, const BDBuffer2D& buffer, std::span<const int> values,
                     int shift) {
    if (!tools || !HasPixels(buffer)) return false;
    std::size_t next = 0;
    return ForEachPlane(buffer, [&](int i) {
        const int value = buffer.ClampShifted(NextCyclicValue(values, next), shift);
        return KernelBySize(buffer, &BufferTools::Set8u, &BufferTools::Set16u, [&](auto kernel) {
            return (tools->*kernel)(PlaneStart(buffer, i), buffer.width, buffer.height, value, buffer.stride);
        });
    });
}

bool GetChannelMean(const BufferTools* tools, const BDBuffer2D& buffer, float& mean, int channel) {
    if (!HasChannel(tools, buffer, channel)) return false;
    return KernelBySize(buffer, &BufferTools::Mean8u, &BufferTools::Mean16u, [&](auto kernel) {
        mean = (tools->*kernel)(PlaneStart(buffer, channel), buffer.width, buffer.height, buffer.stride);
        return true;
    });
}

bool GetChannelMin(const BufferTools* tools, const BDBuffer2D& buffer, int& minimum, int channel) {
    int maximum = 0;
    return GetChannelMinMax8(tools, buffer, minimum, maximum, channel);
}

bool GetChannelMax(const BufferTools* tools, const BDBuffer2D& buffer, int& maximum, int channel) {
    int minimum = 0;
    return GetChannelMinMax8(tools, buffer, minimum, maximum, channel);
}

bool GetChannelMinMax8(const BufferTools* tools, const BDBuffer2D& buffer, int& minimum, int& maximum,
                       int channel) {
    if (!HasChannel(tools, buffer, channel)) return false;
    return KernelBySize(buffer, &BufferTools::MinMax8u, &BufferTools::MinMax16u, [&](auto kernel) {
        const auto range = FindExtremes(buffer.height, [&](int row) {
            Extremes<int> extremes;
            (tools->*kernel)(PlaneStart(buffer, channel, row), buffer.width, 1, extremes.low, extremes.high,
                             buffer.stride);
            return extremes;
        });
        if (range.low > range.high) return false;
        minimum = range.low;
        maximum = range.high;
        return true;
    });
}

bool CopyFirstChannel(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination) {
    BDBuffer2D from;
    BDBuffer2D to;
    return source.GetPlane(from, 0) && destination.GetPlane(to, 0) && CopyPlanes(tools, from, to);
}

bool ReduceChannelsMax(const BufferTools* tools, const BDBuffer2D& input, const BDBuffer2D& output) {
    return ReduceChannels(tools, input, output, true);
}

bool ReduceChannelsMin(const BufferTools* tools, const BDBuffer2D& input, const BDBuffer2D& output) {
    return ReduceChannels(tools, input, output, false);
}

bool CombinePlanes(const BufferTools* tools, const BDBuffer2D& a, const BDBuffer2D& b,
                   const BDBuffer2D& output, bool useMax) {
    if (!tools || !HasPixels(a) || !a.FitsInto(b) || !a.FitsInto(output) || !b.FitsInto(output)) return false;
    return ForEachPlane(a, [&](int i) {
        const auto combine = [&](auto kernel) {
            return (tools->*kernel)(PlaneStart(a, i), PlaneStart(b, i), PlaneStart(output, i), a.width,
                                    a.height, a.stride, b.stride, output.stride);
        };
        return useMax ? KernelBySize(a, &BufferTools::Max2Buffers8u, &BufferTools::Max2Buffers16u, combine)
                      : KernelBySize(a, &BufferTools::Min2Buffers8u, &BufferTools::Min2Buffers16u, combine);
    });
}

bool ConvertBuffer2D(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                     int interpolation) {
    if (!tools || !HasPixels(source) || !HasPixels(destination)) return false;
    if (&source == &destination) return true;
    if (source.GetContainerBits() != destination.GetContainerBits() ||
        source.components > destination.components)
        return false;
    if (source.width == destination.width && source.height == destination.height)
        return CopyPlanes(tools, source, destination);
    return ForEachPlane(source, [&](int i) {
        return KernelBySize(source, &BufferTools::Resize8u, &BufferTools::Resize16u, [&](auto kernel) {
            return (tools->*kernel)(PlaneStart(source, i), PlaneStart(destination, i), source.width,
                                    source.height, destination.width, destination.height, interpolation,
                                    source.stride, destination.stride, destination.GetMinValue(),
                                    destination.GetMaxValue());
        });
    });
}

bool MorphologyPlanes(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                      int code, int size) {
    if (!tools || &source == &destination || !HasPixels(source) || !Covers(destination, source) ||
        source.components != destination.components || source.bits != destination.bits) {
        return false;
    }
    return ForEachPlane(source, [&](int i) {
        return KernelBySize(
            source, &BufferTools::Morphology8u, &BufferTools::Morphology16u, [&](auto kernel) {
                return (tools->*kernel)(code, PlaneStart(source, i), PlaneStart(destination, i), source.width,
                                        source.height, size, source.stride, destination.stride);
            });
    });
}

bool BoxMeanPlanes(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                   int size) {
    return MorphologyPlanes(tools, source, destination, 2, size);
}

bool BlendWithColorThroughMask(const BufferTools* tools, const BDBuffer2D& source, int value, int shift,
                               const BDBuffer2D* mask, const BDBuffer2D& destination) {
    if (!mask) return SetBufferValue(tools, destination, value, shift);
    if (!tools || mask == &destination || !HasPixels(source) || !source.FitsInto(destination) ||
        !IsMaskFor(*mask, source)) {
        return false;
    }
    const int colour = source.ClampShifted(value, shift);
    return ForEachPlane(source, [&](int i) {
        return KernelBySize(
            source, &BufferTools::BlendWithColor8u, &BufferTools::BlendWithColor16u, [&](auto kernel) {
                return (tools->*kernel)(PlaneStart(source, i), colour, mask->plane[i % mask->components],
                                        PlaneStart(destination, i), source.width, source.height,
                                        source.stride, mask->stride, destination.stride);
            });
    });
}

bool BlendThroughMask(const BufferTools* tools, const BDBuffer2D& first, const BDBuffer2D& second,
                      const BDBuffer2D* mask, const BDBuffer2D& output) {
    if (!mask || &first == &second) return CopyPlanes(tools, second, output);
    if (!tools || mask == &output || !HasPixels(first) || !second.IsValid() || !first.HasSameFormat(second) ||
        !first.FitsInto(output) || !IsMaskFor(*mask, first)) {
        return false;
    }
    return ForEachPlane(first, [&](int i) {
        return KernelBySize(
            first, &BufferTools::BlendAlphaMap8u, &BufferTools::BlendAlphaMap16u, [&](auto kernel) {
                return (tools->*kernel)(PlaneStart(first, i), PlaneStart(second, i),
                                        mask->plane[i % mask->components], PlaneStart(output, i), first.width,
                                        first.height, first.stride, second.stride, mask->stride,
                                        output.stride);
            });
    });
}

bool FillOutsideMask(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& target,
                     const BDBuffer2D* mask) {
    float mean = 0;
    return GetChannelMean(tools, source, mean, 0) &&
           BlendWithColorThroughMask(tools, source, static_cast<int>(mean + 0.5f), 0, mask, target);
}
