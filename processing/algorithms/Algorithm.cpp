#include "processing/algorithms/Algorithm.h"

#include "processing/algorithms/AlgorithmInfosFactory.h"

Algorithm::Algorithm(const BufferTools* tools) : m_tools(tools ? tools : GetBufferTools()) {}

bool Algorithm::Run(const BDBuffer2D& input, BDBuffer2D& output) {
    if (&input == &output && !CanProcessInPlace()) return false;
    if (!Init(input)) return false;
    const bool done = SetInput(input) && Process(output);
    Finish();
    return done;
}

bool AlgorithmSingleInput::Init(const BDBuffer2D& input) {
    m_format = input;
    return true;
}

bool AlgorithmSingleInput::SetInput(const BDBuffer2D& input) {
    if (!BDBuffer2D(m_format, 0).FitsInto(input)) return false;
    m_input = &input;
    return true;
}

bool AlgorithmSingleInput::CanProcessInto(const BDBuffer2D& output) const {
    return m_tools && m_input && m_input->IsValid() && m_input->FitsInto(output);
}

AlgorithmSingleInputEx::AlgorithmSingleInputEx(const BufferTools* tools) : AlgorithmSingleInput(tools) {}

AlgorithmSingleInputEx::~AlgorithmSingleInputEx() = default;

bool AlgorithmSingleInputEx::SetParameter(int value, int value2, unsigned channel) {
    if (channel >= m_pairs.size()) return false;
    m_pairs[channel].value = value;
    m_pairs[channel].value2 = value2;
    return true;
}

bool AlgorithmSingleInputEx::ApplyDefaultParameters() {
    bool done = true;
    for (unsigned channel = 0; channel < GetChannelCount(); ++channel) {
        const ChannelPair pair = m_pairs[channel];
        done = SetParameter(pair.defaultValue, pair.defaultValue2, channel) && done;
    }
    return done;
}

int AlgorithmSingleInputEx::GetDefaultValue(unsigned channel) const {
    return channel < m_pairs.size() ? m_pairs[channel].defaultValue : 0;
}

int AlgorithmSingleInputEx::GetDefaultValue2(unsigned channel) const {
    return channel < m_pairs.size() ? m_pairs[channel].defaultValue2 : 0;
}

int AlgorithmSingleInputEx::GetValue(unsigned channel) const {
    return channel < m_pairs.size() ? m_pairs[channel].value : 0;
}

int AlgorithmSingleInputEx::GetValue2(unsigned channel) const {
    return channel < m_pairs.size() ? m_pairs[channel].value2 : 0;
}

bool AlgorithmSingleInputEx::ProcessPrepared() { return m_lastOutput && Process(*m_lastOutput); }

bool AlgorithmSingleInputEx::SetInfos(const InfosBase&) { return true; }

bool AlgorithmSingleInputEx::Reset() {
    m_pairs.clear();
    m_infos.reset();
    m_prepared = false;
    m_lastOutput = nullptr;
    return true;
}

void AlgorithmSingleInputEx::LoadGalleryInfos(int algorithmId, InfosBase& target) {
    const InfosBase* infos = AlgorithmInfosGallery::GetInstance().GetInfos(algorithmId);
    if (infos) target.CopyFrom(*infos);
}
