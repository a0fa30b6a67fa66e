#include "datamodel/adapters/DataTransformer.h"

#include <cstdint>
#include <cstdlib>
#include <utility>
#include <vector>

#include "datamodel/adapters/transform/Codec.h"
#include "datamodel/adapters/transform/Flat.h"
#include "datamodel/adapters/transform/FrameSamples.h"
#include "datamodel/adapters/transform/Rle.h"
#include "datamodel/codes/TransferSyntax.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/RawDataDataRow.h"
#include "datamodel/values/ImagePixel.h"
#include "imaging/bdcodec/BDBuffer.h"

namespace BrelmontDental::DataModule::DataTransformerModule {
namespace {

// Null for a row that has no pixels.
const ImagePixelDataType* GetPixels(const InstanceDataRow& row) {
    if (const auto* image = dynamic_cast<const ImageDataRow*>(&row)) return &image->ImagePixel;
    if (const auto* rawData = dynamic_cast<const RawDataDataRow*>(&row)) return &rawData->IconImage;
    return nullptr;
}

}  // namespace

bool DataTransformerEncoder::Encode(const InstanceDataRow& row, PointerDataType& out,
                                    unsigned int frameIndex) const {
    const ImagePixelDataType* pixel = GetPixels(row);
    const FrameDataType* frame = pixel != nullptr ? pixel->Frames.GetFrame(frameIndex) : nullptr;
    return frame != nullptr && EncodeFrame(*frame, out);
}

DataTransformerDecoder::DataTransformerDecoder(int rowAlignment, int layout)
    : m_rowAlignment(rowAlignment == 0 ? 1 : rowAlignment), m_layout(layout) {}

bool DataTransformerDecoder::HasPixels(const FrameDataType& frame) const {
    return !frame.GetFragment(0).IsNull();
}

bool DataTransformerDecoder::Decode(ImagePixelDataType& pixel) const {
    FrameContainerDataType& frames = pixel.Frames;
    std::vector<FrameDataType*> work;
    for (unsigned int i = 0; i < frames.GetFrameCount(); ++i) {
        FrameDataType* frame = frames.GetFrame(i);
        if (frame != nullptr && HasPixels(*frame)) work.push_back(frame);
    }
    if (work.empty()) return true;

    const auto format = FrameFormat::FromDescription(frames);
    if (!format || !CanDecode(pixel)) return false;
    const int stride = GetRowStride(*format);
    if (stride == 0) return false;

    std::vector<std::pair<FrameDataType*, FrameWriter>> decoded;
    for (FrameDataType* frame : work) {
        if (IsDecoded(*frame, stride)) continue;
        FrameWriter& writer = decoded.emplace_back(frame, FrameWriter(*format, m_layout, stride)).second;
        if (!writer.IsValid() || !DecodeFrame(*frame, pixel.PhotometricInterpretation.GetValue(), writer))
            return false;
    }
    for (auto& [frame, writer] : decoded) writer.MoveTo(*frame);
    frames.RowStride.SetValue(stride);
    frames.Interlacing.SetValue(static_cast<Interlacing::Enum>(m_layout));
    return true;
}

int DataTransformerDecoder::GetRowStride(const FrameFormat& format) const {
    const std::int64_t alignment = std::abs(std::int64_t{m_rowAlignment});
    const std::int64_t bytes = (format.GetPackedStride(m_layout) + alignment - 1) / alignment * alignment;
    if (CheckedImageBytes(bytes, format.height, format.samplesPerPixel, 1) == 0) return 0;
    return static_cast<int>(m_rowAlignment < 0 ? -bytes : bytes);
}

bool DataTransformerDecoder::DecodeImage(InstanceDataRow& row) const {
    // An icon is stored without compression in a compressed file.
    const DataTransformerDecoderFlat flat(m_rowAlignment, m_layout);
    const auto decodeIcon = [&](ImagePixelDataType& icon) {
        return icon.Frames.Encapsulated.GetValue() ? Decode(icon) : flat.Decode(icon);
    };
    if (auto* image = dynamic_cast<ImageDataRow*>(&row)) {
        if (!Decode(image->ImagePixel)) return false;
        // An image is worth seeing without its icon.
        if (!decodeIcon(image->IconImage)) image->IconImage.Clear();
        return true;
    }
    if (auto* rawData = dynamic_cast<RawDataDataRow*>(&row)) return decodeIcon(rawData->IconImage);
    return true;
}

std::unique_ptr<DataTransformerEncoder> CreateDataTransformerEncoder(const ImagePixelDataType& pixel,
                                                                     int transferSyntax) {
    const bool interleave = pixel.SamplesPerPixel.GetValue() > 1 &&
                            !pixel.PlanarConfiguration.HasValue(PlanarConfiguration::ByPlane);
    switch (transferSyntax) {
        case TransferSyntax::ImplicitVRLittleEndian:
        case TransferSyntax::ExplicitVRLittleEndian:
        case TransferSyntax::ExplicitVRBigEndian:
            return std::make_unique<DataTransformerEncoderFlat>(transferSyntax, interleave);
        case TransferSyntax::JPEGBaseline_Process1:
        case TransferSyntax::JPEGExtended_Process2_4:
            // These take the lowest bits only.
            if (pixel.GetSampleShift() != 0) return nullptr;
            return std::make_unique<DataTransformerEncoderJpeg>(transferSyntax);
        case TransferSyntax::JPEGLosslessNonHierarchical_Process14:
        case TransferSyntax::JPEGLosslessNonHierarchicalFirstOrderPrediction_Process14:
            return std::make_unique<DataTransformerEncoderJpeg>(transferSyntax);
        case TransferSyntax::JPEG2000ImageCompressionLosslessOnly:
        case TransferSyntax::JPEG2000ImageCompression:
            return std::make_unique<DataTransformerEncoderJpeg2000>(transferSyntax);
        case TransferSyntax::Tiff:
            return std::make_unique<DataTransformerEncoderTiff>(transferSyntax);
        default:
            return nullptr;
    }
}

std::unique_ptr<DataTransformerEncoder> CreateImageEncoder(const InstanceDataRow& row, int transferSyntax) {
    const ImagePixelDataType* pixel = GetPixels(row);
    return pixel != nullptr ? CreateDataTransformerEncoder(*pixel, transferSyntax) : nullptr;
}

bool CanCreateEncoder(int transferSyntax) {
    return CreateDataTransformerEncoder(ImagePixelDataType(), transferSyntax) != nullptr;
}

std::unique_ptr<DataTransformerDecoder> CreateDataTransformerDecoder(int transferSyntax, int rowAlignment,
                                                                     int layout) {
    switch (transferSyntax) {
        case TransferSyntax::ImplicitVRLittleEndian:
        case TransferSyntax::ExplicitVRLittleEndian:
        case TransferSyntax::ExplicitVRBigEndian:
            return std::make_unique<DataTransformerDecoderFlat>(rowAlignment, layout);
        case TransferSyntax::JPEGBaseline_Process1:
        case TransferSyntax::JPEGExtended_Process2_4:
        case TransferSyntax::JPEGLosslessNonHierarchical_Process14:
        case TransferSyntax::JPEGLosslessNonHierarchicalFirstOrderPrediction_Process14:
            return std::make_unique<DataTransformerDecoderJpeg>(rowAlignment, layout);
        case TransferSyntax::JPEGLSLosslessImageCompression:
        case TransferSyntax::JPEGLSLossyNearLosslessImageCompression:
            return std::make_unique<DataTransformerDecoderJpegLS>(rowAlignment, layout);
        case TransferSyntax::JPEG2000ImageCompressionLosslessOnly:
        case TransferSyntax::JPEG2000ImageCompression:
            return std::make_unique<DataTransformerDecoderJpeg2000>(rowAlignment, layout);
        case TransferSyntax::RLELossless:
            return std::make_unique<DataTransformerDecoderRLE>(rowAlignment, layout);
        case TransferSyntax::Tiff:
            return std::make_unique<DataTransformerDecoderTiff>(rowAlignment, layout);
        default:
            return nullptr;
    }
}

std::unique_ptr<DataTransformerDecoder> CreatePixelDataDecoder(const InstanceDataRow& row, int rowAlignment,
                                                               int layout) {
    const auto& transferSyntax = row.FileMetaInformation.TransferSyntaxUID;
    if (transferSyntax.IsEmpty()) return nullptr;
    return CreateDataTransformerDecoder(transferSyntax.GetValue(), rowAlignment, layout);
}

}  // namespace BrelmontDental::DataModule::DataTransformerModule
