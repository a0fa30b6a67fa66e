#include "processing/filters/LogoStamper.h"

#include <array>
#include <cmath>
#include <cstdint>

#include "imaging/buffertools/Blocks.h"
#include "processing/filters/Stamps.h"
#include "processing/luts/LutFillers.h"

namespace {

// What each value of a stamp is at the depth of the image. Full scale is reached at 255.
bool FillLevels(int bits, std::array<int, 256>& levels) {
    for (int i = 0; i < 256; ++i) levels[static_cast<std::size_t>(i)] = i;
    if (bits == 8) return true;
    BDLut table;
    const float top = 1 - std::exp2(static_cast<float>(-bits));
    return table.Create(8, bits, 1) &&
           table.Fill(BDLutLinearFillerEx(0, 0, 255.0f / 256, top, 0.00001f), 0) &&
           table.GetValues(0, levels, 0);
}

template <class Sample>
void StampAt(const Stamp& stamp, const std::array<int, 256>& levels, int transparentLevel,
             const BDBuffer2D& image, int plane, int left, int top) {
    const std::uint8_t* from = stamp.samples;
    for (int y = top; y < top + stamp.height; ++y) {
        Sample* row = image.GetRowAs<Sample>(plane, y) + left;
        for (int x = 0; x < stamp.width; ++x) {
            const int level = levels[*from++];
            if (level != transparentLevel) row[x] = static_cast<Sample>(level);
        }
    }
}

}  // namespace

Algorithm_LogoStamper::Algorithm_LogoStamper(const BufferTools* tools, int corners, int transparentValue,
                                             int marginX, int marginY)
    : AlgorithmSingleInput(tools),
      m_corners(corners),
      m_transparentValue(transparentValue),
      m_marginX(marginX),
      m_marginY(marginY) {}

bool Algorithm_LogoStamper::SetStamp(int index) {
    if (!GetStamp(index)) return false;
    m_stamp = index;
    return true;
}

bool Algorithm_LogoStamper::Process(BDBuffer2D& output) {
    const Stamp* stamp = GetStamp(m_stamp);
    std::array<int, 256> levels;
    if (!stamp || !m_input || !m_input->IsValid() || !output.IsValid() ||
        (m_input != &output && !CopyPlanes(m_tools, *m_input, output)) || output.bits > 16 ||
        !FillLevels(output.bits, levels) || stamp->width >= output.width / 2 ||
        stamp->height >= output.height / 2) {
        return false;
    }
    const int transparent = static_cast<int>(output.GetMaxValue() * (m_transparentValue / 255.0) + 0.5);
    const BDRect image = BDRect::FromBuffer(output);
    bool done = true;
    for (int corner = TopLeft; corner <= BottomRight; corner *= 2) {
        if (!(m_corners & corner)) continue;
        const bool right = corner == TopRight || corner == BottomRight;
        const bool bottom = corner == BottomLeft || corner == BottomRight;
        const BDRect place(right ? output.width - m_marginX - stamp->width : m_marginX,
                           bottom ? output.height - m_marginY - stamp->height : m_marginY, stamp->width,
                           stamp->height);
        if (!place.IsInside(image)) {
            done = false;
            continue;
        }
        for (int plane = 0; plane < output.components; ++plane) {
            const auto stampAt =
                output.GetBytesPerSample() == 1 ? StampAt<std::uint8_t> : StampAt<std::uint16_t>;
            stampAt(*stamp, levels, transparent, output, plane, place.x, place.y);
        }
    }
    return done;
}
