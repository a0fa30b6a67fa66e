#include "processing/filters/PanoSharpness.h"

#include "processing/filters/EightBitAdapter.h"
#include "processing/filters/PeakResidue.h"

bool Algorithm_EnhancePANOFilter::Process(BDBuffer2D& output) {
    constexpr int kReach = 3;
    BDBuffer2D source;
    BDBuffer2D destination;
    const auto filter = [this](const BDBuffer2D& from, const BDBuffer2D& to) {
        BDImageMemory smooth;
        return smooth.Create(from) && TrimmedMean(from, smooth) && PeakResidue(m_tools, smooth, to);
    };
    return CanProcessInto(output) && m_input->CopyTo(output) && m_input->GetPlane(source, 0) &&
           output.GetPlane(destination, 0) && FilterAt8Bits(source, destination, kReach, filter, false);
}
