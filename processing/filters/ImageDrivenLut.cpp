#include "processing/filters/ImageDrivenLut.h"

#include "imaging/luts/BDHistogram.h"

bool ImageDrivenLut::SetInput(const BDBuffer2D& input) {
    return AlgorithmLut::SetInput(m_processed ? m_tempImage : input);
}

bool ImageDrivenLut::SetParameter(int value, int value2, unsigned channel) {
    return AlgorithmLut::SetParameter(value, value2, channel) &&
           FillLutChannel(value, value2, m_lut, channel);
}

bool Algorithm_DXFilter::GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) {
    BDBuffer2D plane;
    BDHistogram histogram;
    return input.GetPlane(plane, static_cast<int>(channel)) && histogram.CreateFor(plane) &&
           ComputeHistogram(m_tools, plane, histogram) && histogram.GetRange(low, high, 0);
}

bool Algorithm_DXFilter::FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) {
    return lut.FillSpan(value, value2, static_cast<int>(channel));
}
