#include "imaging/bdcodec/BDRowConverters.h"

namespace {

bool IsSupported(const BDBuffer2D& buffer) {
    const int container = buffer.GetContainerBits();
    return buffer.IsValid() && (buffer.components == 1 || buffer.components == 3) &&
           (container == 8 || container == 16);
}

template <class Source, class Destination>
void InterlaceBuffer(const BDBuffer2D& buffer, int shift, int row, void* destination, std::ptrdiff_t stride,
                     int rows) {
    if (buffer.components == 1) {
        ConvertRows<Source, Destination>(buffer.GetRow(0, row), destination, buffer.width, rows,
                                         buffer.stride, stride, shift);
    } else {
        InterlaceRows<Source, Destination>(
            {buffer.GetRow(0, row), buffer.GetRow(1, row), buffer.GetRow(2, row)}, destination, buffer.width,
            rows, buffer.stride, stride, shift);
    }
}

template <class Sample>
void DeinterlaceBuffer(const BDBuffer2D& buffer, int row, const void* source, std::ptrdiff_t stride,
                       int rows) {
    if (buffer.components == 1) {
        ConvertRows<Sample, Sample>(source, buffer.GetRow(0, row), buffer.width, rows, stride, buffer.stride);
    } else {
        DeinterlaceRows<Sample, Sample>(source,
                                        {buffer.GetRow(0, row), buffer.GetRow(1, row), buffer.GetRow(2, row)},
                                        buffer.width, rows, stride, buffer.stride);
    }
}

}  // namespace

BDInterlacer::BDInterlacer(const BDBuffer2D& buffer, int shift) : m_buffer(buffer), m_shift(shift) {}

bool BDInterlacer::IsValid() const { return IsSupported(m_buffer); }

bool BDInterlacer::Interlace(int row, void* destination, std::ptrdiff_t destinationStride, int rows) const {
    if (!IsValid()) return false;
    const bool wideSource = m_buffer.GetContainerBits() == 16;
    const bool wideResult = m_buffer.bits - m_shift > 8;
    const auto interlace = wideSource ? (wideResult ? InterlaceBuffer<std::uint16_t, std::uint16_t>
                                                    : InterlaceBuffer<std::uint16_t, std::uint8_t>)
                                      : (wideResult ? InterlaceBuffer<std::uint8_t, std::uint16_t>
                                                    : InterlaceBuffer<std::uint8_t, std::uint8_t>);
    interlace(m_buffer, m_shift, row, destination, destinationStride, rows);
    return true;
}

BDDeinterlacer::BDDeinterlacer(const BDBuffer2D& buffer) : m_buffer(buffer) {}

bool BDDeinterlacer::IsValid() const { return IsSupported(m_buffer); }

bool BDDeinterlacer::Deinterlace(int row, const void* source, std::ptrdiff_t sourceStride, int rows) const {
    if (!IsValid()) return false;
    const auto deinterlace = m_buffer.GetContainerBits() == 16 ? DeinterlaceBuffer<std::uint16_t>
                                                               : DeinterlaceBuffer<std::uint8_t>;
    deinterlace(m_buffer, row, source, sourceStride, rows);
    return true;
}
