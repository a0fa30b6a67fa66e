#include "processing/algorithms/AlgorithmLut.h"

#include "imaging/buffertools/PlaneOps.h"

AlgorithmLut::AlgorithmLut(const BufferTools* tools, int lutJobIndex)
    : AlgorithmSingleInputEx(tools), m_lutJobIndex(lutJobIndex) {}

bool AlgorithmLut::Init(const BDBuffer2D& input) {
    m_processed = false;
    m_tempImageFilled = false;
    m_prepared = false;
    m_lastOutput = nullptr;
    m_pairs.clear();
    if (!input.IsValid() || !AlgorithmSingleInputEx::Init(input) || !m_lut.CreateFor(input)) return false;

    std::vector<ChannelPair> pairs(static_cast<std::size_t>(input.components));
    for (unsigned channel = 0; channel < pairs.size(); ++channel) {
        if (!FindWindow(input, pairs[channel], channel)) return false;
    }
    m_pairs = std::move(pairs);
    return true;
}

bool AlgorithmLut::FindWindow(const BDBuffer2D& input, ChannelPair& pair, unsigned channel) {
    int low = 0;
    int high = 0;
    if (!GetChannelMinMax8(m_tools, input, low, high, static_cast<int>(channel))) return false;
    const bool flat = low == high;
    low = 0;
    high = m_lut.GetSize() - 1;
    if (!flat && !GetValueRange(input, low, high, channel)) return false;
    pair = {low, high, low, high};
    return true;
}

bool AlgorithmLut::SetInput(const BDBuffer2D& input) {
    if (m_pairs.empty() || !AlgorithmSingleInputEx::SetInput(input)) return false;
    bool filled = true;
    for (unsigned channel = 0; channel < GetChannelCount(); ++channel) {
        filled = FillLutChannel(m_pairs[channel].value, m_pairs[channel].value2, m_lut, channel) && filled;
    }
    return filled;
}

bool AlgorithmLut::Process(BDBuffer2D& output) {
    const BDLut* lut = GetLut();
    if (m_pairs.empty() || !m_input || !lut) return false;
    if (lut->GetChannelCount() != output.components) {
        auto* image = dynamic_cast<BDImageMemory*>(&output);
        if (image && !image->Create(image->width, image->height, lut->GetChannelCount(), image->bits)) {
            return false;
        }
    }
    if (!m_prepared) m_lastOutput = &output;
    return ApplyLut(m_tools, *m_input, output, *lut);
}

bool AlgorithmLut::Prepare(const BDBuffer2D& input, BDBuffer2D& output) {
    if (m_prepared && &input == m_preparedInput && &output == m_lastOutput) return true;
    if (!input.HasSameFormat(output) || !Init(input) || !SetInput(input)) return false;
    m_preparedInput = &input;
    m_lastOutput = &output;
    m_prepared = true;
    return true;
}

bool AlgorithmLut::Reset() {
    m_tempImage.Release();
    m_lut.Release();
    m_processed = false;
    return AlgorithmSingleInputEx::Reset();
}

bool AlgorithmLut::IsDefault(unsigned channel) const {
    if (channel >= m_pairs.size()) return false;
    const ChannelPair& pair = m_pairs[channel];
    return pair.value == pair.defaultValue && pair.value2 == pair.defaultValue2;
}

bool AlgorithmLut::EnsureTempImage(const BDBuffer2D& input) {
    if (!m_tempImage.IsValid() || !m_tempImage.HasSameFormat(input)) {
        m_tempImageFilled = false;
        if (!m_tempImage.Create(input)) return false;
    }
    if (!m_tempImageFilled) m_tempImageFilled = input.CopyTo(m_tempImage);
    return m_tempImageFilled;
}
