#include "shell/DibSectionHolder.h"

#include "imaging/bdcodec/DisplayRows.h"

namespace Kestrin {

bool DibSectionHolder::SetImage(const BDBuffer2D& image) {
    if (!image.IsValid()) return false;
    if (!m_section) m_section = std::make_unique<DibSection>();
    if (!m_section->Create(image.width, image.height, 8 * image.components)) return false;

    std::uint8_t* const top = m_section->GetRow(0);
    const int step = -m_section->GetStride();
    if (image.components == 1) return ConvertBufferToGray8(image, top, step);
    BDBuffer2D blueFirst;
    return image.components == 3 && image.SelectPlanes(blueFirst, 2, 1, 0, BDBuffer2D::NoPlane) &&
           ConvertBufferToRgb24(blueFirst, top, step);
}

}  // namespace Kestrin
