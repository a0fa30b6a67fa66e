#include "imaging/luts/BufferArithmetic.h"

#include "imaging/buffertools/Blocks.h"
#include "imaging/buffertools/KernelBySize.h"
#include "imaging/buffertools/KernelRows.h"
#include "imaging/buffertools/PlaneOps.h"

namespace {

bool CanCombine(const BufferTools* tools, const BDBuffer2D& first, const BDBuffer2D& second,
                const BDBuffer2D& output) {
    return tools && first.IsValid() && first.FitsInto(output) && second.FitsInto(output) &&
           first.FitsInto(second);
}

template <class Sample>
bool AveragePlane(const BDBuffer2D& first, const BDBuffer2D& second, const BDBuffer2D& output, int plane) {
    return Kernels::MapTwoPlanes(first.GetRowAs<const Sample>(plane, 0),
                                 second.GetRowAs<const Sample>(plane, 0), output.GetRowAs<Sample>(plane, 0),
                                 first.width, first.height, first.stride, second.stride, output.stride,
                                 [](Sample a, Sample b) { return static_cast<Sample>((a + b) >> 1); });
}

}  // namespace

bool SubtractBuffers(const BufferTools* tools, const BDBuffer2D& first, const BDBuffer2D& second,
                     const BDBuffer2D& output, int offset) {
    if (&first == &second) return SetBufferValue(tools, output, 0);
    if (!CanCombine(tools, first, second, output)) return false;
    for (int i = 0; i < first.components; ++i) {
        const bool done =
            KernelBySize(first, &BufferTools::SubOffset8u, &BufferTools::SubOffset16u, [&](auto kernel) {
                return (tools->*kernel)(PlaneStart(first, i), PlaneStart(second, i), PlaneStart(output, i),
                                        offset, first.width, first.height, first.stride, second.stride,
                                        output.stride);
            });
        if (!done) return false;
    }
    return true;
}

bool XorBufferValues(const BufferTools* tools, const BDBuffer2D& image, const BDBuffer2D& output, int value) {
    if (value < image.GetMinValue() || value > image.GetMaxValue()) return false;
    if (value == 0) return CopyPlanes(tools, image, output);
    if (!tools || !image.IsValid() || !image.FitsInto(output)) return false;
    for (int i = 0; i < image.components; ++i) {
        const bool done = KernelBySize(image, &BufferTools::XorC8u, &BufferTools::XorC16u, [&](auto kernel) {
            return (tools->*kernel)(PlaneStart(image, i), PlaneStart(output, i), value, image.width,
                                    image.height, image.stride, output.stride);
        });
        if (!done) return false;
    }
    return true;
}

bool AverageBuffers(const BufferTools* tools, const BDBuffer2D& first, const BDBuffer2D& second,
                    const BDBuffer2D& output) {
    if (!CanCombine(tools, first, second, output)) return false;
    const int container = first.GetContainerBits();
    if (container != 8 && container != 16) return false;
    for (int i = 0; i < first.components; ++i) {
        const bool done = container == 8 ? AveragePlane<std::uint8_t>(first, second, output, i)
                                         : AveragePlane<std::uint16_t>(first, second, output, i);
        if (!done) return false;
    }
    return true;
}
