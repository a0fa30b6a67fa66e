#include "processing/luts/BDCustomLut.h"

#include <span>

#include "processing/luts/LutSegments.h"

namespace {

// clang-format off
constexpr LutSegment kColor1[] = {
    {0, 64, 0, 255, 0}, {64, 128, 255, 168, 0}, {128, 192, 168, 0, 0}, {192, 255, 0, 255, 0},
    {0, 64, 0, 0, 1}, {64, 128, 0, 255, 1}, {128, 192, 255, 128, 1}, {192, 255, 128, 255, 1},
    {0, 4, 1, 1, 2}, {5, 64, 0, 0, 2}, {64, 128, 0, 0, 2}, {128, 192, 0, 255, 2}, {192, 255, 255, 255, 2},
};
constexpr LutSegment kColor2[] = {
    {0, 64, 0, 64, 0}, {64, 128, 64, 255, 0}, {128, 255, 255, 255, 0},
    {0, 64, 0, 32, 1}, {64, 224, 32, 255, 1}, {224, 255, 255, 255, 1},
    {0, 24, 0, 6, 2}, {24, 63, 6, 25, 2}, {63, 88, 25, 0, 2}, {88, 192, 0, 0, 2}, {192, 255, 0, 255, 2},
};
constexpr LutSegment kBlue1[] = {
    {0, 16, 0, 0, 0}, {16, 255, 0, 239, 0},
    {0, 16, 0, 0, 1}, {16, 255, 0, 239, 1},
    {0, 255, 0, 255, 2},
};
constexpr LutSegment kBlue2[] = {
    {0, 79, 1, 60, 0}, {79, 170, 60, 150, 0}, {170, 255, 150, 255, 0},
    {0, 255, 0, 255, 1},
    {0, 79, 1, 100, 2}, {79, 170, 100, 190, 2}, {170, 255, 190, 255, 2},
};
// clang-format on

}  // namespace

int BDPredefinedLut::GetChannelCount(const BDBuffer2DInfo& image) const {
    return m_type >= Color1 && m_type <= Blue2 ? 3 : image.components;
}

bool BDPredefinedLut::Compute(BDLut& table, const BDBuffer2DInfo& image) const {
    const int channels = GetChannelCount(image);
    if (table.GetChannelCount() != channels) {
        BDBuffer2DInfo format = image;
        format.components = channels;
        if (!table.CreateFor(format)) return false;
    }
    switch (m_type) {
        case Identity:
            return table.FillIdentity();
        case Negative:
            return table.FillInverse();
        case Color1:
            return FillSegments(table, kColor1);
        case Color2:
            return FillSegments(table, kColor2);
        case Blue1:
            return FillSegments(table, kBlue1);
        case Blue2:
            return FillSegments(table, kBlue2);
    }
    return false;
}
