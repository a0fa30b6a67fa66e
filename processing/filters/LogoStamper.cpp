#include "processing/filters/LogoStamper.h"

#include "imaging/buffertools/Blocks.h"
#include "imaging/luts/LutFillers.h"
#include "processing/filters/ForEachPlane.h"

namespace {

// The stamp in samples of the image's depth; black stays 0, white becomes full scale.
bool MakeStamp(const BufferTools* tools, int stampId, int bits, BDImage& stamp) {
    const BDBuffer2D picture = GetStamp(stampId);
    if (bits == 8) return picture.CloneTo(stamp);
    BDLut table;
    if (!table.Create(8, bits, 1) || !stamp.Create(picture.width, picture.height, 1, bits)) return false;
    const auto fullScale = static_cast<float>(1 << bits);
    const BDLutLinearFillerEx line(0, 0, 255.0f / 256, (fullScale - 1) / fullScale, 0.00001f);
    return table.Fill(line, 0) && ApplyLut(tools, picture, stamp, table);
}

template <class Sample>
void PaintStamp(const BDBuffer2D& stamp, const BDBuffer2D& target, int transparent) {
    for (int y = 0; y < stamp.height; ++y) {
        const auto* from = stamp.GetRowAs<Sample>(0, y);
        auto* to = target.GetRowAs<Sample>(0, y);
        for (int x = 0; x < stamp.width; ++x) {
            if (from[x] != transparent) to[x] = from[x];
        }
    }
}

}  // namespace

BDRect GetStampRect(const BDBuffer2DInfo& image, const BDBuffer2DInfo& stamp, StampCorner::Enum corner,
                    int marginX, int marginY) {
    const bool right = corner == StampCorner::TopRight || corner == StampCorner::BottomRight;
    const bool bottom = corner == StampCorner::BottomLeft || corner == StampCorner::BottomRight;
    return {right ? image.width - marginX - stamp.width : marginX,
            bottom ? image.height - marginY - stamp.height : marginY, stamp.width, stamp.height};
}

Algorithm_LogoStamper::Algorithm_LogoStamper(const BufferTools* tools, int corners,
                                             std::uint8_t transparentValue, int marginX, int marginY)
    : AlgorithmSingleInput(tools),
      m_corners(corners),
      m_transparentValue(transparentValue),
      m_marginX(marginX),
      m_marginY(marginY) {}

bool Algorithm_LogoStamper::SetStamp(int stampId) {
    if (!GetStamp(stampId).IsValid()) return false;
    m_stampId = stampId;
    return true;
}

bool Algorithm_LogoStamper::Process(BDBuffer2D& output) {
    BDImage stamp;
    if (m_stampId < 0 || !CanProcessInto(output) || !CopyPlanes(m_tools, *m_input, output) ||
        !MakeStamp(m_tools, m_stampId, output.bits, stamp)) {
        return false;
    }
    for (int i = 0; i < output.components; ++i) {
        BDBuffer2D plane;
        if (!output.GetPlane(plane, i) || !StampPlane(plane, stamp)) return false;
    }
    return true;
}

bool Algorithm_LogoStamper::StampPlane(const BDBuffer2D& plane, const BDBuffer2D& stamp) const {
    if (stamp.width >= plane.width / 2 || stamp.height >= plane.height / 2) return false;
    const int transparent = static_cast<int>(plane.GetMaxValue() * m_transparentValue / 255.0 + 0.5);
    bool done = true;
    for (const auto corner :
         {StampCorner::TopLeft, StampCorner::TopRight, StampCorner::BottomLeft, StampCorner::BottomRight}) {
        if (!(m_corners & corner)) continue;
        const BDRect rect = GetStampRect(plane, stamp, corner, m_marginX, m_marginY);
        BDBuffer2D target;
        done = rect.IsInside(BDRect::FromBuffer(plane)) && plane.GetSubBuffer(target, rect) &&
               WithSampleType(plane,
                              [&](auto sample) {
                                  PaintStamp<decltype(sample)>(stamp, target, transparent);
                                  return true;
                              }) &&
               done;
    }
    return done;
}
