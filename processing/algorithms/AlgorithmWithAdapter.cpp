#include "processing/algorithms/AlgorithmWithAdapter.h"

#include <algorithm>
#include <limits>

#include "imaging/buffertools/RowBands.h"
#include "processing/filters/LogoStamper.h"

namespace {

bool IsAdapterDepth(int bits) { return (bits >= 8 && bits <= 16) || bits == 32; }
bool IsStretched(int bits) { return bits > 8 && bits <= 16; }
std::uint64_t FullScale(int bits) { return (std::uint64_t{1} << bits) - 1; }

template <class Sample>
void ShiftRow(const Sample* source, const BDBuffer2D& destination, int plane, int row, std::uint64_t mask,
              int shift) {
    const auto convert = [&](auto* to) {
        for (int x = 0; x < destination.width; ++x) {
            const std::uint64_t sample = source[x] & mask;
            to[x] = static_cast<std::remove_pointer_t<decltype(to)>>(shift > 0 ? sample >> shift
                                                                               : sample << -shift);
        }
    };
    switch (destination.GetBytesPerSample()) {
        case 1:
            return convert(destination.GetRowAs<std::uint8_t>(plane, row));
        case 2:
            return convert(destination.GetRowAs<std::uint16_t>(plane, row));
        default:
            return convert(destination.GetRowAs<std::uint32_t>(plane, row));
    }
}

void ShiftPlane(const BDBuffer2D& source, const BDBuffer2D& destination, int plane) {
    const std::uint64_t mask = FullScale(source.bits);
    const int shift = source.bits - destination.bits;
    ForRows(destination.height, [&](int row) {
        switch (source.GetBytesPerSample()) {
            case 1:
                return ShiftRow(source.GetRowAs<std::uint8_t>(plane, row), destination, plane, row, mask,
                                shift);
            case 2:
                return ShiftRow(source.GetRowAs<std::uint16_t>(plane, row), destination, plane, row, mask,
                                shift);
            default:
                return ShiftRow(source.GetRowAs<std::uint32_t>(plane, row), destination, plane, row, mask,
                                shift);
        }
    });
}

void StretchPlane(const BDBuffer2D& source, const BDBuffer2D& destination, int plane) {
    const auto mask = static_cast<std::uint16_t>(FullScale(source.bits));
    auto [low, high] = FindExtremes(destination.height, [&](int row) {
        const auto* from = source.GetRowAs<std::uint16_t>(plane, row);
        return FindRowExtremes(destination.width, [=](int x) { return from[x] & mask; });
    });
    // A flat plane keeps its tone.
    if (low >= high) {
        low = 0;
        high = mask;
    }
    std::vector<std::uint16_t> table(mask + 1);
    for (int value = low; value <= high; ++value) {
        table[value] = static_cast<std::uint16_t>((value - low) * FullScale(destination.bits) / (high - low));
    }
    ForRows(destination.height, [&](int row) {
        Kernels::LookUpRow(source.GetRowAs<std::uint16_t>(plane, row),
                           destination.GetRowAs<std::uint16_t>(plane, row), destination.width, table.data(),
                           mask);
    });
}

// The destination has at least the source's planes, and the size of what is converted.
void ConvertDepth(const BDBuffer2D& source, const BDBuffer2D& destination) {
    for (int plane = 0; plane < source.components; ++plane) {
        if (IsStretched(source.bits) && IsStretched(destination.bits)) {
            StretchPlane(source, destination, plane);
        } else {
            ShiftPlane(source, destination, plane);
        }
    }
}

// The input with a mark in its corners, so that nobody takes it for the processed picture.
bool MarkAsUnprocessed(const BufferTools* tools, const BDBuffer2D& input, BDBuffer2D& output) {
    Algorithm_LogoStamper stamper(tools, StampCorner::All, 0, 25, 25);
    return stamper.SetStamp(StampId::Warning) && stamper.Run(input, output);
}

int ScaleOrKeep(int value, int fromBits, int toBits) {
    int scaled = value;
    return ScaleValue(value, fromBits, toBits, scaled) ? scaled : value;
}

}  // namespace

bool ScaleValue(int value, int fromBits, int toBits, int& result) {
    if (fromBits <= 0 || toBits <= 0) return false;
    const double scaled = static_cast<std::uint32_t>(value) * static_cast<double>(FullScale(toBits)) /
                              static_cast<double>(FullScale(fromBits)) +
                          0.5;
    result = static_cast<int>(std::min(scaled, static_cast<double>(std::numeric_limits<int>::max())));
    return true;
}

template <class Base>
AlgorithmWithAdapter<Base>::AlgorithmWithAdapter(const BufferTools* tools, std::unique_ptr<Base> wrapped,
                                                 int workingBits)
    : Base(tools), m_wrapped(std::move(wrapped)), m_requestedBits(workingBits) {}

template <class Base>
bool AlgorithmWithAdapter<Base>::Init(const BDBuffer2D& input) {
    m_initialised = false;
    m_workingInput.Release();
    m_workingOutput.Release();
    this->m_prepared = false;
    this->m_lastOutput = nullptr;
    this->m_input = nullptr;

    m_workingBits = m_requestedBits ? m_requestedBits : input.bits;
    if (!m_wrapped || !input.IsValid() || !IsAdapterDepth(input.bits) || !IsAdapterDepth(m_workingBits))
        return false;
    AlgorithmSingleInput::Init(input);
    this->m_input = &input;

    const BDBuffer2D* working = &input;
    if (input.bits != m_workingBits) {
        if (!m_workingInput.Create(input.width, input.height, input.components, m_workingBits)) return true;
        ConvertDepth(input, m_workingInput);
        working = &m_workingInput;
    }
    m_initialised = m_wrapped->Init(*working) && m_wrapped->SetInput(*working);
    return true;
}

template <class Base>
bool AlgorithmWithAdapter<Base>::SetInput(const BDBuffer2D& input) {
    return this->m_input && this->m_input->FitsInto(input);
}

template <class Base>
bool AlgorithmWithAdapter<Base>::Process(BDBuffer2D& output) {
    if (!this->m_input || !output.IsValid()) return false;
    if (!this->m_prepared) this->m_lastOutput = &output;
    m_warned = !m_initialised || !ProcessAtWorkingDepth(output);
    return !m_warned || MarkAsUnprocessed(this->m_tools, *this->m_input, output);
}

template <class Base>
bool AlgorithmWithAdapter<Base>::ProcessAtWorkingDepth(BDBuffer2D& output) {
    // Brings a parameter that changed since the last run into effect.
    if (!m_wrapped->SetInput(m_workingInput.IsValid() ? m_workingInput : *this->m_input)) return false;
    if (output.bits == m_workingBits) return m_wrapped->Process(output);

    if (!this->m_input->FitsInto(output)) return false;
    const BDBuffer2DInfo format(output.width, output.height, output.components, m_workingBits);
    if (format.GetBytesPerSample() == output.GetBytesPerSample()) {
        // The output has room for the result at the working depth.
        m_resultInOutput = output;
        m_resultInOutput.SetFormat(format);
        if (!m_wrapped->Process(m_resultInOutput)) return false;
        ConvertDepth(m_resultInOutput, output);
        return true;
    }
    if (!m_workingOutput.IsValid() || !m_workingOutput.HasSameFormat(format)) {
        if (!m_workingOutput.Create(format)) return false;
    }
    if (!m_wrapped->Process(m_workingOutput) || m_workingOutput.components != output.components) return false;
    ConvertDepth(m_workingOutput, output);
    return true;
}

template <class Base>
bool AlgorithmWithAdapter<Base>::Reset() {
    m_initialised = false;
    m_workingInput.Release();
    m_workingOutput.Release();
    this->m_input = nullptr;
    return Base::Reset();
}

template <class Base>
bool AlgorithmWithAdapter<Base>::SetParameter(int value, int value2, unsigned channel) {
    return m_initialised && m_wrapped->SetParameter(ToWorkingDepth(value), ToWorkingDepth(value2), channel);
}

template <class Base>
bool AlgorithmWithAdapter<Base>::ApplyDefaultParameters() {
    return m_initialised && m_wrapped->ApplyDefaultParameters();
}

template <class Base>
int AlgorithmWithAdapter<Base>::GetDefaultValue(unsigned channel) const {
    return m_initialised ? ToInputDepth(m_wrapped->GetDefaultValue(channel)) : 0;
}

template <class Base>
int AlgorithmWithAdapter<Base>::GetDefaultValue2(unsigned channel) const {
    return m_initialised ? ToInputDepth(m_wrapped->GetDefaultValue2(channel)) : 0;
}

template <class Base>
int AlgorithmWithAdapter<Base>::GetValue(unsigned channel) const {
    return m_initialised ? ToInputDepth(m_wrapped->GetValue(channel)) : 0;
}

template <class Base>
int AlgorithmWithAdapter<Base>::GetValue2(unsigned channel) const {
    return m_initialised ? ToInputDepth(m_wrapped->GetValue2(channel)) : 0;
}

template <class Base>
int AlgorithmWithAdapter<Base>::ToWorkingDepth(int value) const {
    return ScaleOrKeep(value, this->m_format.bits, m_workingBits);
}

template <class Base>
int AlgorithmWithAdapter<Base>::ToInputDepth(int value) const {
    return ScaleOrKeep(value, m_workingBits, this->m_format.bits);
}

template class AlgorithmWithAdapter<AlgorithmLut>;
template class AlgorithmWithAdapter<AlgorithmFilter>;

int AlgorithmLutWithAdapter::GetLutJobIndex() const {
    return m_wrapped ? m_wrapped->GetLutJobIndex() : LutJobIndex::None;
}

bool AlgorithmLutWithAdapter::IsDefault(unsigned channel) const {
    return m_wrapped && m_wrapped->IsDefault(channel);
}

bool AlgorithmLutWithAdapter::GetValueRange(const BDBuffer2D&, int& low, int& high, unsigned channel) {
    if (channel >= GetChannelCount()) return false;
    low = GetDefaultValue(channel);
    high = GetDefaultValue2(channel);
    return true;
}

bool AlgorithmLutWithAdapter::FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) {
    return m_wrapped && m_wrapped->FillLutChannel(value, value2, lut, channel);
}

bool Algorithm_IdentityFilter::Process(BDBuffer2D& output) {
    return m_input && m_input->FitsInto(output) && m_input->CopyTo(output);
}
