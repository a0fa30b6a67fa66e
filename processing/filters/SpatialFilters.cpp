#include "processing/filters/SpatialFilters.h"

#include <cstdint>
#include <utility>

#include "imaging/buffertools/KernelBySize.h"
#include "imaging/buffertools/KernelRows.h"
#include "processing/filters/EightBitAdapter.h"
#include "processing/filters/ForEachPlane.h"
#include "processing/filters/SeparableConvolution.h"

namespace {

// Runs BufferTools::Rotate or Mirror on every plane.
template <class Kernel8, class Kernel16>
bool MovePlanes(const BufferTools* tools, const BDBuffer2D& input, const BDBuffer2D& output, int code,
                Kernel8 kernel8, Kernel16 kernel16) {
    return ForEachPlane(input, output, [&](const BDBuffer2D& source, const BDBuffer2D& destination) {
        return KernelBySize(source, kernel8, kernel16, [&](auto kernel) {
            return (tools->*kernel)(PlaneStart(source, 0), PlaneStart(destination, 0), source.width,
                                    source.height, code, source.stride, destination.stride);
        });
    });
}

WIDE_VECTORS void EmbossRow(const std::uint8_t* above, const std::uint8_t* row, const std::uint8_t* below,
                            int width, std::uint8_t* result) {
#pragma GCC ivdep
    for (int x = 1; x < width - 1; ++x) {
        const int slope = above[x] + above[x + 1] + row[x + 1] - row[x - 1] - below[x - 1] - below[x];
        result[x] = Kernels::Saturate<std::uint8_t>(3 * ((slope >> 1) + 50));
    }
}

bool EmbossPlane(const BDBuffer2D& source, const BDBuffer2D& destination) {
    if (!source.CopyTo(destination)) return false;
    for (int y = 1; y < source.height - 1; ++y) {
        EmbossRow(source.GetRow(0, y - 1), source.GetRow(0, y), source.GetRow(0, y + 1), source.width,
                  destination.GetRow(0, y));
    }
    return true;
}

}  // namespace

bool Algorithm_Gaussian::Process(BDBuffer2D& output) {
    return CanProcessInto(output) && GaussianBlur(*m_input, output, m_sigmaHundredths);
}

bool Algorithm_RotateFilter::Process(BDBuffer2D& output) {
    if (!m_input || !m_input->IsValid()) return false;
    BDBuffer2D turned = *m_input;  // only its format counts
    if (m_code == 1 || m_code == 3) std::swap(turned.width, turned.height);
    return turned.FitsInto(output) &&
           MovePlanes(m_tools, *m_input, output, m_code, &BufferTools::Rotate8u, &BufferTools::Rotate16u);
}

bool Algorithm_FlipFilter::Process(BDBuffer2D& output) {
    return CanProcessInto(output) &&
           MovePlanes(m_tools, *m_input, output, m_code, &BufferTools::Mirror8u, &BufferTools::Mirror16u);
}

bool Algorithm_EmbossFilter::Process(BDBuffer2D& output) {
    return CanProcessInto(output) &&
           ForEachPlane(*m_input, output, [&](const auto& source, const auto& destination) {
               return FilterAt8Bits(source, destination, 1, EmbossPlane);
           });
}
