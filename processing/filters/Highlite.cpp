#include "processing/filters/Highlite.h"

#include <algorithm>

#include "imaging/buffertools/Blocks.h"
#include "imaging/buffertools/Drawing.h"
#include "imaging/buffertools/PlaneOps.h"

bool Algorithm_Highlite::Init(const BDBuffer2D& input) {
    return AlgorithmSingleInput::Init(input) && m_lut.CreateSameDepth(input.bits, 1, true);
}

bool Algorithm_Highlite::SetInput(const BDBuffer2D& input) {
    int low = 0;
    int high = 0;
    if (!AlgorithmSingleInput::SetInput(input) || !ComputeRange(input, low, high)) return false;
    // Samples may lie above the declared depth.
    const int last = m_lut.GetSize() - 1;
    low = std::min(low, last);
    high = std::min(high, last);
    return m_lut.FillRangeWithSource(low, high - low + 1, 0, last + 1, 0);
}

bool Algorithm_Highlite::ComputeRange(const BDBuffer2D& input, int& low, int& high) {
    BDBuffer2DInfo format = input;
    format.components = 1;
    BDImage plane;
    if (!plane.Create(format) || !ReduceChannelsMin(m_tools, input, plane) || !LimitToRegion(plane) ||
        !GetChannelMinMax8(m_tools, plane, low, high, 0)) {
        return false;
    }
    return input.components == 1 || (ReduceChannelsMax(m_tools, input, plane) && LimitToRegion(plane) &&
                                     GetChannelMax(m_tools, plane, high, 0));
}

bool Algorithm_Highlite::Process(BDBuffer2D& output) { return CanProcessInto(output) && Apply(output); }

bool Algorithm_Highlite::Apply(BDBuffer2D& output) { return ApplyLut(m_tools, *m_input, output, m_lut); }

bool Algorithm_HighliteMasked::Init(const BDBuffer2D& input) {
    return Algorithm_Highlite::Init(input) && BuildMask(input, 2);
}

bool Algorithm_HighliteMasked::BuildCustomMask(const BDBuffer2D& overlap) {
    ResetMask();
    return m_mask.IsValid() && m_mask.FitsInto(overlap) && m_customMask.Create(overlap) &&
           BlendWithColorThroughMask(m_tools, m_mask, 0, 0, &overlap, m_customMask);
}

bool Algorithm_HighliteMasked::ResetMask() {
    m_customMask.Release();
    return true;
}

bool Algorithm_HighliteMasked::LimitToRegion(const BDBuffer2D& plane) {
    return FillOutsideMask(m_tools, plane, plane, &GetMask());
}

bool Algorithm_HighliteMasked::Apply(BDBuffer2D& output) {
    BDImage copy;
    const BDBuffer2D* original = m_input;
    if (output.plane[0] == m_input->plane[0]) {
        if (!m_input->CloneTo(copy)) return false;
        original = &copy;
    }
    return Algorithm_Highlite::Apply(output) &&
           BlendThroughMask(m_tools, output, *original, &GetMask(), output);
}

bool Algorithm_HighliteMaskedElliptic::BuildMask(const BDBuffer2D& input, int margin) {
    const int width = input.width;
    const int height = input.height;
    if (!m_ellipse.Create(width + 2 * margin, height + 2 * margin, 1, 8) ||
        !SetBufferValue(m_tools, m_ellipse, 0) ||
        !m_ellipse.GetSubBuffer(m_mask, margin, margin, width, height) ||
        !DrawFilledEllipseValue(m_tools, m_mask, (width + 1) / 2, (height + 1) / 2, width / 2 - margin,
                                height / 2 - margin, 255)) {
        return false;
    }
    if (margin == 0) return true;
    // Without the soft edge the sharp one will do.
    BDImage softened;
    return !softened.Create(m_ellipse) || !BoxMeanPlanes(m_tools, m_ellipse, softened, 2 * margin + 1) ||
           CopyPlanes(m_tools, softened, m_ellipse);
}
