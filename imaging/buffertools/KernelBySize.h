#pragma once

// One call for kernels that come in two sample sizes:
//
//     KernelBySize(buffer, &BufferTools::Copy8u, &BufferTools::Copy16u, [&](auto kernel) {
//         return (tools->*kernel)(PlaneStart(source, i), PlaneStart(buffer, i), width, height, ...);
//     });

#include <cstdint>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"

// The first sample of a plane, or of one of its rows, as whatever the kernel takes.
class PlaneStart {
  public:
    PlaneStart(const BDBuffer2D& buffer, int plane, int row = 0) : m_plane(buffer.GetRow(plane, row)) {}
    operator std::uint8_t*() const { return m_plane; }
    operator std::uint16_t*() const { return reinterpret_cast<std::uint16_t*>(m_plane); }

  private:
    std::uint8_t* m_plane;
};

// Hands the kernel for the size of the samples to call; false for samples of any other size.
template <class Kernel8, class Kernel16, class Call>
bool KernelBySize(const BDPixelType& type, Kernel8 kernel8, Kernel16 kernel16, Call call) {
    switch (type.GetContainerBits()) {
        case 8:
            return call(kernel8);
        case 16:
            return call(kernel16);
        default:
            return false;
    }
}
