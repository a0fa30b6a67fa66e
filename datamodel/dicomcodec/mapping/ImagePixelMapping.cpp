// The pixels of an image or an icon, and what describes them.

#include <algorithm>

#include "datamodel/adapters/DataTransformer.h"
#include "datamodel/codes/TransferSyntax.h"
#include "datamodel/dicomcodec/PixelDataAccess.h"
#include "datamodel/dicomcodec/mapping/ImageMapping.h"
#include "datamodel/dicomcodec/mapping/LutMapping.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using DataTransformerModule::DataTransformerEncoder;

void MapPixelDescription(ElementMapper& map, ImagePixelDataType& pixel) {
    map.Value(AttributeId::SamplesPerPixel, pixel.SamplesPerPixel);
    map.Value(AttributeId::PhotometricInterpretation, pixel.PhotometricInterpretation);
    map.Value(AttributeId::Rows, pixel.Rows);
    map.Value(AttributeId::Columns, pixel.Columns);
    map.Value(AttributeId::BitsAllocated, pixel.BitsAllocated);
    map.Value(AttributeId::BitsStored, pixel.BitsStored);
    map.Value(AttributeId::HighBit, pixel.HighBit);
    map.Value(AttributeId::PixelRepresentation, pixel.PixelRepresentation);
    map.Value(AttributeId::PlanarConfiguration, pixel.PlanarConfiguration);
    map.Value(AttributeId::PixelAspectRatio, pixel.PixelAspectRatio);
    map.Value(AttributeId::SmallestImagePixelValue, pixel.SmallestPixelValue);
    map.Value(AttributeId::LargestImagePixelValue, pixel.LargestPixelValue);
}

// Whoever computes with samples relies on a number of bits that they can have.
void LimitBitsStored(ImagePixelDataType& pixel) {
    constexpr int mostBits = 32;
    const int allocated = std::clamp(pixel.BitsAllocated.GetValue(), 1, mostBits);
    const int stored = pixel.BitsStored.GetValue();
    if (!pixel.BitsStored.IsEmpty() && (stored < 1 || stored > allocated))
        pixel.BitsStored.SetValue(allocated);
}

bool ReadPixels(const DicomDataSet& dataSet, ImagePixelDataType& pixel, const FillRequest& request,
                int numberOfFrames) {
    const int options = request.options;
    if (options & FillOption::ImageBuffer) return ReadPixelBuffer(dataSet, pixel);
    if (options & FillOption::AllFrames)
        return ReadFrames(dataSet, 0, static_cast<unsigned int>(numberOfFrames), pixel);
    if (options & (FillOption::IconAndFrame | FillOption::OneFrame))
        return ReadFrames(dataSet, request.frame, request.frame + 1, pixel);
    return true;
}

// Decoded colour frames are RGB, whatever they were in the file they come from. What they become depends on
// the encoding.
void WriteColours(ElementMapper& map, const ImagePixelDataType& pixel, int transferSyntax) {
    using Photometric = PhotometricInterpretation;
    if (pixel.Frames.SamplesPerPixel.GetValue() != 3) return;
    const int source = pixel.PhotometricInterpretation.GetValue();
    if (source != Photometric::RGB && source < Photometric::YBR_FULL) return;
    Photometric::Enum written = Photometric::RGB;
    switch (transferSyntax) {
        case TransferSyntax::JPEGBaseline_Process1:
        case TransferSyntax::JPEGExtended_Process2_4:
            written = Photometric::YBR_FULL_422;
            break;
        case TransferSyntax::JPEG2000ImageCompressionLosslessOnly:
        case TransferSyntax::JPEG2000ImageCompression:
            written = Photometric::YBR_RCT;
            break;
        default:
            break;
    }
    CodedStringDataType<Photometric::Enum> photometric(written);
    map.Value(AttributeId::PhotometricInterpretation, photometric);
    const bool byPlane = !TransferSyntax::IsCompressed(transferSyntax) &&
                         pixel.PlanarConfiguration.HasValue(PlanarConfiguration::ByPlane);
    CodedNumberDataType<PlanarConfiguration::Enum> planar(byPlane ? PlanarConfiguration::ByPlane
                                                                  : PlanarConfiguration::ByPixel);
    map.Value(AttributeId::PlanarConfiguration, planar);
}

// Pixels in one piece are those of a file as they were. They can only go where samples are plain.
bool WritePixelBuffer(ElementMapper& map, const ImagePixelDataType& pixel,
                      const DataTransformerEncoder& encoder) {
    const int samples = std::max(pixel.SamplesPerPixel.GetValue(), 1);
    const std::uint64_t size = pixel.GetNativeSize(static_cast<unsigned int>(samples));
    if (encoder.UsesCodec() || size == 0 || pixel.PixelData.GetSize() < size) return false;
    PointerDataType buffer = pixel.PixelData;
    buffer.SetWordData(pixel.BitsAllocated.GetValue() > 8);
    return map.Value(AttributeId::PixelData, buffer);
}

bool WritePixels(ElementMapper& map, ImagePixelDataType& pixel, const DataTransformerEncoder& encoder) {
    MapPixelDescription(map, pixel);
    if (pixel.Frames.IsIncomplete() && !pixel.PixelData.IsNull())
        return WritePixelBuffer(map, pixel, encoder);
    WriteColours(map, pixel, encoder.GetTransferSyntax());
    return WriteFrames(map.GetDataSet(), pixel, encoder);
}

// Icons are small, and not every reader unpacks them.
void WriteIcon(ElementMapper& map, ImagePixelDataType& icon) {
    const auto encoder =
        DataTransformerModule::CreateDataTransformerEncoder(icon, TransferSyntax::ExplicitVRLittleEndian);
    if (!encoder || !WritePixels(map, icon, *encoder)) map.Fail();
    MapPalettes(map, icon);
}

bool ReadIcon(ElementMapper& map, ImagePixelDataType& icon, int fillOptions) {
    MapPixelDescription(map, icon);
    LimitBitsStored(icon);
    MapPalettes(map, icon);
    const bool asBuffer = (fillOptions & (FillOption::IconBuffer | FillOption::ImageBuffer)) != 0;
    return asBuffer ? ReadPixelBuffer(map.GetDataSet(), icon) : ReadFrames(map.GetDataSet(), 0, 1, icon);
}

}  // namespace

void MapImagePixel(ElementMapper& map, ImagePixelDataType& pixel, const PixelTransfer& pixels,
                   int numberOfFrames) {
    if (map.IsReading()) {
        MapPixelDescription(map, pixel);
        LimitBitsStored(pixel);
        if (pixels.request.frame >= static_cast<unsigned int>(numberOfFrames) ||
            !ReadPixels(map.GetDataSet(), pixel, pixels.request, numberOfFrames))
            map.Fail();
    } else if (pixels.encoder && !WritePixels(map, pixel, *pixels.encoder)) {
        map.Fail();
    }
    MapModalityLut(map, pixel);
    MapVoiLut(map, pixel);
    MapPalettes(map, pixel);
}

void MapIconImage(ElementMapper& map, ImagePixelDataType& icon, int fillOptions) {
    if (map.IsReading()) {
        if ((fillOptions & (FillOption::IconBuffer | FillOption::IconAndFrame)) == 0) return;
        const DicomDataSetElement* const sequence = map.GetDataSet().Find(Tag::IconImageSequence);
        DicomDataSet* const dataSet = sequence ? sequence->GetItem(0) : nullptr;
        if (!dataSet) return;
        ElementMapper item(ElementMapper::Direction::Read, *dataSet, map.GetCharSets());
        if (!ReadIcon(item, icon, fillOptions)) icon.Clear();
        return;
    }
    if (icon.IsPixelDataMissing()) return;
    map.GetDataSet().Remove(Tag::IconImageSequence);
    map.ExistingItem(AttributeId::IconImageSequence, 0,
                     [&icon](ElementMapper& item) { WriteIcon(item, icon); });
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
