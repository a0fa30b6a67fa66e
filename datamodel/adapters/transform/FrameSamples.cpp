#include "datamodel/adapters/transform/FrameSamples.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <utility>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/bdcodec/BDRowConverters.h"

namespace BrelmontDental::DataModule::DataTransformerModule {
namespace {

template <class Sample>
void ExchangeSamplesOf(std::uint8_t* samples, int width) {
    auto* pixel = reinterpret_cast<Sample*>(samples);
    for (int x = 0; x < width; ++x, pixel += 3) std::swap(pixel[0], pixel[2]);
}

// The first and the third of three samples
void ExchangeSamples(std::uint8_t* samples, int width, int bytesPerSample) {
    bytesPerSample == 1 ? ExchangeSamplesOf<std::uint8_t>(samples, width)
                        : ExchangeSamplesOf<std::uint16_t>(samples, width);
}

std::uint8_t ToByte(float value) { return static_cast<std::uint8_t>(std::clamp(value + 0.5f, 0.0f, 255.0f)); }

}  // namespace

std::optional<FrameFormat> FrameFormat::FromDescription(const PixelDescription& description) {
    const unsigned int allocated = description.BitsAllocated.GetValue();
    const unsigned int samples =
        description.SamplesPerPixel.IsEmpty() ? 1 : description.SamplesPerPixel.GetValue();
    const unsigned int stored =
        description.BitsStored.IsEmpty() ? allocated : description.BitsStored.GetValue();
    const unsigned int width = description.Columns.GetValue();
    const unsigned int height = description.Rows.GetValue();
    if ((allocated != 8 && allocated != 16) || (samples != 1 && samples != 3)) return {};
    if (stored == 0 || stored > allocated || CheckedImageBytes(width, height, samples, allocated / 8) == 0)
        return {};
    return FrameFormat{static_cast<int>(width),   static_cast<int>(height),
                       static_cast<int>(samples), static_cast<int>(allocated / 8),
                       static_cast<int>(stored),  description.SignedPixels.GetValue()};
}

FrameReader::FrameReader(const FrameDataType& frame, const FrameFormat& format)
    : m_frame(frame),
      m_format(format),
      m_layout(frame.GetDescription().Interlacing.IsEmpty() ? Interlacing::Pixels
                                                            : frame.GetDescription().Interlacing.GetValue()),
      m_stride(frame.GetDescription().RowStride.GetValue()) {}

bool FrameReader::IsValid() const { return m_stride != 0 && FrameCoversPixels(m_frame); }

const std::uint8_t* FrameReader::GetRow(int plane, int row) const {
    const int stored = m_stride < 0 ? m_format.height - 1 - row : row;
    return m_frame.GetBuffer(plane) + stored * std::abs(m_stride);
}

void FrameReader::ReadRow(int row, std::uint8_t* samples) const {
    if (m_format.samplesPerPixel == 1 || m_layout != Interlacing::Planes) {
        std::memcpy(samples, GetRow(0, row), m_format.GetRowBytes());
        if (m_layout == Interlacing::ReversedPixels && m_format.samplesPerPixel == 3) {
            ExchangeSamples(samples, m_format.width, m_format.bytesPerSample);
        }
        return;
    }
    const auto interlace = m_format.bytesPerSample == 1 ? InterlaceRows<std::uint8_t, std::uint8_t>
                                                        : InterlaceRows<std::uint16_t, std::uint16_t>;
    interlace({GetRow(0, row), GetRow(1, row), GetRow(2, row)}, samples, m_format.width, 1, 0, 0, 0);
}

FrameWriter::FrameWriter(const FrameFormat& format, int layout, int rowStride)
    : m_format(format),
      m_layout(layout),
      m_stride(rowStride),
      m_planeBytes(static_cast<std::size_t>(std::abs(m_stride)) * format.height),
      m_block(m_planeBytes * (layout == Interlacing::Planes ? format.samplesPerPixel : 1)) {}

void FrameWriter::WriteRow(int row, const std::uint8_t* samples) {
    const int stored = m_stride < 0 ? m_format.height - 1 - row : row;
    std::uint8_t* to = m_block.GetData() + stored * std::abs(m_stride);
    if (m_format.samplesPerPixel == 1 || m_layout != Interlacing::Planes) {
        std::memcpy(to, samples, m_format.GetRowBytes());
        if (m_layout == Interlacing::ReversedPixels && m_format.samplesPerPixel == 3) {
            ExchangeSamples(to, m_format.width, m_format.bytesPerSample);
        }
        return;
    }
    const auto deinterlace = m_format.bytesPerSample == 1 ? DeinterlaceRows<std::uint8_t, std::uint8_t>
                                                          : DeinterlaceRows<std::uint16_t, std::uint16_t>;
    deinterlace(samples, {to, to + m_planeBytes, to + 2 * m_planeBytes}, m_format.width, 1, 0, 0, 0);
}

void FrameWriter::MoveTo(FrameDataType& frame) {
    const PointerDataType block = TakeBlock();
    frame.DeleteFragments();
    const int fragments = m_layout == Interlacing::Planes ? m_format.samplesPerPixel : 1;
    for (int i = 0; i < fragments; ++i) frame.SetBuffer(i, block.GetPart(i * m_planeBytes, m_planeBytes));
}

void ConvertYbrRow(std::uint8_t* samples, int width) {
    for (std::uint8_t* pixel = samples; pixel != samples + 3 * std::size_t(width); pixel += 3) {
        const float y = pixel[0], cb = pixel[1] - 128.0f, cr = pixel[2] - 128.0f;
        pixel[0] = ToByte(y + 1.402f * cr);
        pixel[1] = ToByte(y - 0.34414f * cb - 0.71414f * cr);
        pixel[2] = ToByte(y + 1.772f * cb);
    }
}

}  // namespace BrelmontDental::DataModule::DataTransformerModule
