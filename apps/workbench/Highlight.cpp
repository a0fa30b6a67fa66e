#include "apps/workbench/Highlight.h"

#include "imaging/bdcodec/DisplayRows.h"

namespace {

// As the screen shows it.
bool ConvertTo8Bits(const BDBuffer2D& source, BDImageMemory& target) {
    if (!target.Create(source.width, source.height, source.components, 8)) return false;
    for (int i = 0; i < source.components; ++i) {
        BDBuffer2D plane;
        if (!source.GetPlane(plane, i) || !ConvertBufferToGray8(plane, target.plane[i], target.stride)) {
            return false;
        }
    }
    return true;
}

}  // namespace

BDRect Highlight::GetRectAround(int centreX, int centreY) const {
    return {centreX - m_size.width / 2, centreY - m_size.height / 2, m_size.width, m_size.height};
}

bool Highlight::Prepare(const BDBuffer2DInfo& image) {
    return m_algorithm.Init(BDBuffer2D({m_size.width, m_size.height, image.components, 8}, 0));
}

bool Highlight::Render(const BDBuffer2D& image, const BDRect& rect, BDImageMemory& picture) {
    const BDRect whole = BDRect::FromBuffer(image);
    BDRect reach = whole;
    reach.Inflate(rect.width / 2, rect.height / 2, rect.width / 2, rect.height / 2);
    if (!rect.IsInside(reach)) return false;

    if (rect.IsInside(whole)) {
        BDBuffer2D part;
        if (!image.GetSubBuffer(part, rect) || !ConvertTo8Bits(part, picture) || !m_algorithm.ResetMask()) {
            return false;
        }
    } else {
        BDImageMemory part;
        BDImageMemory overlap;
        if (!image.ExtractRect(part, rect, 255) || !ConvertTo8Bits(part, picture) ||
            !image.CreateOverlapMask(overlap, rect) || !m_algorithm.BuildCustomMask(overlap)) {
            return false;
        }
    }
    return m_algorithm.SetInput(picture) && m_algorithm.Process(picture);
}
