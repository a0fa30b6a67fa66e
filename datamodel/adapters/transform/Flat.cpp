#include "datamodel/adapters/transform/Flat.h"

#include <vector>

#include "datamodel/adapters/transform/FrameSamples.h"
#include "datamodel/values/ImagePixel.h"

namespace BrelmontDental::DataModule::DataTransformerModule {
namespace {

bool CopyFrame(const FrameDataType& frame, FrameWriter& writer) {
    const FrameReader reader(frame, writer.GetFormat());
    if (!reader.IsValid()) return false;
    std::vector<std::uint8_t> samples(writer.GetFormat().GetRowBytes());
    for (int row = 0; row < writer.GetFormat().height; ++row) {
        reader.ReadRow(row, samples.data());
        writer.WriteRow(row, samples.data());
    }
    return true;
}

// The frame is one block of packed rows, as the file wants it.
bool IsPackedBlock(const FrameDataType& frame, const FrameFormat& format, int layout) {
    const PixelDescription& description = frame.GetDescription();
    const bool isOneBlock =
        format.samplesPerPixel == 1 ||
        (layout == Interlacing::Pixels && description.Interlacing.HasValue(Interlacing::Pixels));
    return isOneBlock && description.RowStride.HasValue(format.GetPackedStride(layout)) &&
           FrameCoversPixels(frame);
}

}  // namespace

DataTransformerEncoderFlat::DataTransformerEncoderFlat(int transferSyntax, bool interleave)
    : DataTransformerEncoder(transferSyntax), m_interleave(interleave) {}

bool DataTransformerEncoderFlat::EncodeFrame(const FrameDataType& frame, PointerDataType& out) const {
    out.Reset();
    const auto format = FrameFormat::FromDescription(frame.GetDescription());
    if (!format) return false;
    const int layout = m_interleave ? Interlacing::Pixels : Interlacing::Planes;
    if (IsPackedBlock(frame, *format, layout)) {
        out = frame.GetFragment(0).GetPart(0, format->GetRowBytes() * format->height);
        return true;
    }
    FrameWriter writer(*format, layout, format->GetPackedStride(layout));
    if (!writer.IsValid() || !CopyFrame(frame, writer)) return false;
    out = writer.TakeBlock();
    return true;
}

bool DataTransformerDecoderFlat::CanDecode(const ImagePixelDataType& pixel) const {
    if (pixel.Frames.SamplesPerPixel.HasValue(1)) return m_layout == Interlacing::Planes;
    return pixel.Frames.SamplesPerPixel.HasValue(3) &&
           pixel.PhotometricInterpretation.HasValue(PhotometricInterpretation::RGB);
}

bool DataTransformerDecoderFlat::IsDecoded(const FrameDataType& frame, int rowStride) const {
    const PixelDescription& description = frame.GetDescription();
    return description.Interlacing.HasValue(static_cast<Interlacing::Enum>(m_layout)) &&
           description.RowStride.HasValue(rowStride) && FrameCoversPixels(frame);
}

bool DataTransformerDecoderFlat::DecodeFrame(const FrameDataType& frame, PhotometricInterpretation::Enum,
                                             FrameWriter& writer) const {
    return CopyFrame(frame, writer);
}

}  // namespace BrelmontDental::DataModule::DataTransformerModule
