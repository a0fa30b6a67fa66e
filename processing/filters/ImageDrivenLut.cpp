#include "processing/filters/ImageDrivenLut.h"

bool ImageDrivenLut::SetInput(const BDBuffer2D& input) {
    return AlgorithmLut::SetInput(m_processed ? m_tempImage : input);
}

bool ImageDrivenLut::SetParameter(int value, int value2, unsigned channel) {
    return AlgorithmLut::SetParameter(value, value2, channel) &&
           FillLutChannel(value, value2, m_lut, channel);
}
