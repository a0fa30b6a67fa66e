#include "datamodel/values/ImagePixel.h"

#include <climits>

#include "datamodel/values/SequenceItem.h"

namespace BrelmontDental::DataModule {

namespace {

// A number of the pixel module, which has 16 bits in a file; 0 for what cannot be one.
std::uint64_t ToSize(const NumberDataType<int>& number) {
    const int value = number.GetValue();
    return value > 0 && value <= UINT16_MAX ? static_cast<std::uint64_t>(value) : 0;
}

template <typename T, typename Value>
void Set(NumberDataType<T>& target, Value value) {
    target.SetValue(static_cast<T>(value));
}

}  // namespace

void ImagePixelDataType::Clear() {
    ClearValues(SamplesPerPixel, PhotometricInterpretation, Rows, Columns, BitsAllocated, BitsStored, HighBit,
                PixelRepresentation, PixelData, Frames, PlanarConfiguration, PixelAspectRatio,
                SmallestPixelValue, LargestPixelValue, ModalityLUT, VOILUT, PaletteLUTs);
}

int ImagePixelDataType::GetSampleShift() const {
    const int highBit = HighBit.GetValue();
    const int shift = highBit + 1 - BitsStored.GetValue();
    const bool isPlausible =
        !HighBit.IsEmpty() && !BitsStored.IsEmpty() && highBit < BitsAllocated.GetValue();
    return isPlausible && shift > 0 ? shift : 0;
}

std::uint64_t ImagePixelDataType::GetNativeSize(unsigned int samplesPerPixel) const {
    return ToSize(BitsAllocated) / 8 * ToSize(Rows) * ToSize(Columns) * samplesPerPixel;
}

bool ImagePixelDataType::DescribeFrames() {
    if (Rows.IsEmpty() || Columns.IsEmpty() || BitsAllocated.IsEmpty()) return false;
    if (BitsAllocated.GetValue() % 8 != 0) return false;
    if (SamplesPerPixel.IsEmpty()) SamplesPerPixel.SetValue(1);
    const bool severalSamples = SamplesPerPixel.GetValue() > 1;
    if (severalSamples && PlanarConfiguration.IsEmpty()) return false;

    const bool interleaved =
        severalSamples && PlanarConfiguration.HasValue(DataModule::PlanarConfiguration::ByPixel);
    const std::uint64_t stride =
        ToSize(BitsAllocated) / 8 * ToSize(Columns) * (interleaved ? ToSize(SamplesPerPixel) : 1);
    if (stride > INT_MAX) return false;

    Set(Frames.Rows, ToSize(Rows));
    Set(Frames.Columns, ToSize(Columns));
    Set(Frames.RowStride, stride);
    Set(Frames.BitsAllocated, ToSize(BitsAllocated));
    Frames.BitsStored = {};
    if (!BitsStored.IsEmpty()) Set(Frames.BitsStored, ToSize(BitsStored));
    Set(Frames.SamplesPerPixel, ToSize(SamplesPerPixel));
    Frames.Interlacing.SetValue(interleaved ? Interlacing::Pixels : Interlacing::Planes);
    Frames.SignedPixels.SetValue(PixelRepresentation.HasValue(DataModule::PixelRepresentation::Signed));
    return true;
}

}  // namespace BrelmontDental::DataModule
