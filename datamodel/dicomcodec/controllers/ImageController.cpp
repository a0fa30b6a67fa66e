#include "datamodel/dicomcodec/controllers/ImageController.h"

#include <algorithm>

#include "datamodel/core/PatientDataSet.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Photometric = PhotometricInterpretation;

template <typename Value>
bool Contains(std::initializer_list<Value> allowed, const Value& value) {
    return std::find(allowed.begin(), allowed.end(), value) != allowed.end();
}

void ChooseWordSize(LUTDataType& lut) {
    if (!lut.IsEmpty() && !lut.BitsAllocated.IsEmpty())
        lut.Data.SetWordData(lut.BitsAllocated.GetValue() > 8);
}

// Samples and colours must be there and fit each other, or nobody can show the pixels.
bool HasColorsOfItsSamples(const ImagePixelDataType& pixel) {
    if (pixel.SamplesPerPixel.IsEmpty() || pixel.PhotometricInterpretation.IsEmpty()) return false;
    const int colors = pixel.PhotometricInterpretation.GetValue();
    const bool isColor = colors == Photometric::RGB || colors >= Photometric::YBR_FULL;
    return pixel.SamplesPerPixel.GetValue() > 1 ? isColor : !isColor;
}

// The pixels of an image and of its icon; an icon may be missing.
bool PreparePixelModule(ImagePixelDataType& pixel) {
    if (pixel.IsPixelDataMissing()) return pixel.IsIconImage;
    if (!HasColorsOfItsSamples(pixel)) return false;
    if (pixel.SamplesPerPixel.GetValue() > 1 && pixel.PlanarConfiguration.IsEmpty())
        pixel.PlanarConfiguration.SetValue(PlanarConfiguration::ByPixel);
    if (!pixel.PixelData.IsNull() && !pixel.BitsAllocated.IsEmpty())
        pixel.PixelData.SetWordData(pixel.BitsAllocated.GetValue() > 8);
    if (!pixel.IsIconImage) {
        ChooseWordSize(pixel.ModalityLUT.LUT);
        for (auto& [position, lut] : pixel.VOILUT.LUTs) ChooseWordSize(lut);
    }
    for (auto& [color, lut] : pixel.PaletteLUTs) ChooseWordSize(lut);
    return true;
}

}  // namespace

bool ImageController::PrepareInstance(InstanceDataRow& instance) {
    auto* const image = dynamic_cast<ImageDataRow*>(&instance);
    if (!image) return false;
    const bool keepsPixels = IsUpdating() && image->ImagePixel.IsPixelDataMissing();
    if ((!keepsPixels && !PreparePixelModule(image->ImagePixel)) || !PreparePixelModule(image->IconImage))
        return false;
    WriteEvenIfEmpty(image->InstanceNumber);
    CheckPatientOrientation(*image);
    CheckLossyCompression(*image);
    const auto checkReferences = [this](const auto& references, int sequenceId) {
        for (const auto& [position, reference] : references) {
            CheckItemUid(reference.ReferencedSOPClassUID, Id::ReferencedSOPClassUID, sequenceId);
            CheckItemUid(reference.ReferencedSOPInstanceUID, Id::ReferencedSOPInstanceUID, sequenceId);
        }
    };
    checkReferences(image->SourceImageSequence, Id::SourceImageSequence);
    checkReferences(image->ReferencedImageSequence, Id::ReferencedImageSequence);
    return DicomFileDataController::PrepareInstance(instance);
}

bool ImageController::PrepareSeries(SeriesDataRow& series) {
    EnsureValue(series.Modality, Id::Modality, {Modality::OT});
    return DicomFileDataController::PrepareSeries(series);
}

void ImageController::CheckPatientOrientation(ImageDataRow& image) {
    auto& orientation = image.PatientOrientation;
    if (orientation.IsEmpty()) return WriteEvenIfEmpty(orientation);
    const std::string row = orientation.GetAt(DirectionAxes::Row).ToString();
    const std::string column = orientation.GetAt(DirectionAxes::Column).ToString();
    if (row.empty() || column.empty()) {
        orientation.Clear();
        orientation.SetModified(true);
    } else if (row != column) {
        return;
    }
    ReportWrongValue(Id::PatientOrientation, {});
}

// An image that loses something on its way into the file has to say so.
void ImageController::CheckLossyCompression(ImageDataRow& image) {
    const int transferSyntax = image.FileMetaInformation.TransferSyntaxUID.GetValue();
    const bool isLossy = transferSyntax == TransferSyntax::JPEGBaseline_Process1 ||
                         transferSyntax == TransferSyntax::JPEGExtended_Process2_4;
    if (!isLossy || image.LossyImageCompression.HasValue(true)) return;
    if (!image.LossyImageCompression.IsEmpty())
        ReportWrongValue(Id::LossyImageCompression, image.LossyImageCompression.ToString());
    image.LossyImageCompression.SetValue(true);
}

void ImageController::CheckPhotometricInterpretation(ImagePixelDataType& pixel,
                                                     std::initializer_list<Photometric::Enum> allowed) {
    CheckPixelValue(pixel.PhotometricInterpretation, Id::PhotometricInterpretation,
                    [=](Photometric::Enum colors) { return Contains(allowed, colors); });
}

void ImageController::CheckBitsAllocated(ImagePixelDataType& pixel, std::initializer_list<int> allowed) {
    CheckPixelValue(pixel.BitsAllocated, Id::BitsAllocated,
                    [=](int bits) { return Contains(allowed, bits); });
}

void ImageController::CheckBitsStored(ImagePixelDataType& pixel, int least, int most) {
    CheckPixelValue(pixel.BitsStored, Id::BitsStored,
                    [=](int bits) { return bits >= least && bits <= most; });
}

void ImageController::CheckSamplesPerPixel(ImagePixelDataType& pixel, int expected) {
    EnsureValue(pixel.SamplesPerPixel, Id::SamplesPerPixel, NumberDataType<int>(expected));
    CheckPixelValue(pixel.SamplesPerPixel, Id::SamplesPerPixel,
                    [=](int samples) { return samples == expected; });
}

void ImageController::CheckUnsigned(ImagePixelDataType& pixel) {
    EnsureValue(pixel.PixelRepresentation, Id::PixelRepresentation, {PixelRepresentation::Unsigned});
    CheckPixelValue(pixel.PixelRepresentation, Id::PixelRepresentation,
                    [](int representation) { return representation == PixelRepresentation::Unsigned; });
}

void ImageController::EnsureHighBit(ImagePixelDataType& pixel) {
    if (pixel.GetSampleShift() != 0)
        ReportWrongValue(Id::HighBit, pixel.HighBit.ToString());
    else if (!pixel.BitsStored.IsEmpty())
        EnsureSameValue(pixel.HighBit, Id::HighBit, NumberDataType<int>(pixel.BitsStored.GetValue() - 1));
}

void ImageController::ReplaceRescale(ImagePixelDataType& pixel, double intercept, double slope,
                                     ModalityLUTType::Enum type) {
    RescaleDataType replacement;
    replacement.RescaleIntercept.SetValue(intercept);
    replacement.RescaleSlope.SetValue(slope);
    replacement.RescaleType.SetValue(type);

    RescaleDataType& rescale = pixel.ModalityLUT.Rescale;
    const bool isEmpty = rescale.IsEmpty();
    if (isEmpty && !IsMissing(rescale, Id::RescaleIntercept)) return;
    Report(DataErrorSeverity::Error,
           isEmpty ? DataErrorKind::AttributeMissingDefaultUsed : DataErrorKind::WrongValue,
           Id::RescaleIntercept, (isEmpty ? replacement : rescale).ToDisplayString(" - "));

    const double oldIntercept = isEmpty ? 0 : rescale.RescaleIntercept.GetValue();
    const double oldSlope = isEmpty ? 1 : rescale.RescaleSlope.GetValue();
    // Windows cannot make up for a slope that turns the picture into its negative.
    if (oldSlope <= 0) return;
    const double factor = slope / oldSlope;
    for (auto& [position, window] : pixel.VOILUT.Windows) {
        if (window.IsEmpty() || (factor == 1 && intercept == oldIntercept)) continue;
        window.Center.SetValue((window.Center.GetValue() - oldIntercept) * factor + intercept);
        window.Width.SetValue(window.Width.GetValue() * factor);
    }
    rescale = replacement;
}

void ImageController::EnsureModality(SeriesDataRow& series, std::initializer_list<Modality::Enum> allowed) {
    const CodedStringDataType<Modality::Enum> replacement(*allowed.begin());
    EnsureValue(series.Modality, Id::Modality, replacement);
    if (series.Modality.IsEmpty() || Contains(allowed, series.Modality.GetValue())) return;
    ReportWrongValue(Id::Modality, series.Modality.ToString());
    series.Modality = replacement;
}

void ImageController::EnsureImageType(ImageDataRow& image, std::initializer_list<ImageType::Enum> replacement,
                                      std::size_t leastCount) {
    if (image.ImageType.GetCount() < leastCount) image.ImageType.Clear();
    ImageTypeValue value;
    int position = 0;
    for (const ImageType::Enum item : replacement)
        value.Item(static_cast<ImageTypeCharacteristics::Enum>(position++)).SetValue(item);
    EnsureValue(image.ImageType, Id::ImageType, value);
}

void ImageController::CheckMappingMatrix(MappingMatrix& matrix) {
    constexpr unsigned int count = MappingMatrix::GetRows() * MappingMatrix::GetColumns();
    if (matrix.IsEmpty()) return;
    for (unsigned int i = 0; i < count; ++i) {
        if (!matrix.GetAt(i).IsEmpty()) continue;
        ReportWrongValue(Id::ImageToEquipmentMappingMatrix, "Matrix not valid");
        return matrix.Clear();
    }
}

Laterality::Enum ImageController::GetSideOfTeeth(const TeethValue& teeth) {
    constexpr Laterality::Enum sides[] = {Laterality::Unpaired, Laterality::Left, Laterality::Right};
    const auto getQuadrant = [](const auto& item) {
        return ToothNumber::GetQuadrant(item.second.GetValue());
    };
    if (teeth.begin() == teeth.end()) return Laterality::Unpaired;
    const int first = getQuadrant(*teeth.begin());
    for (const auto& item : teeth) {
        const int quadrant = getQuadrant(item);
        if (quadrant != first) return quadrant != 0 ? Laterality::Both : Laterality::Unpaired;
    }
    return sides[first];
}

void ImageController::AlignSeriesLaterality(const ImageDataRow& image, const TeethValue& teeth) {
    SeriesDataRow* const series = GetSeriesOfInstance(&image);
    if (!series || teeth.IsEmpty()) return;
    auto& laterality = series->Laterality;
    const CodedStringDataType<Laterality::Enum> side(GetSideOfTeeth(teeth));
    const bool isOneSide = side.HasValue(Laterality::Left) || side.HasValue(Laterality::Right);
    if (isOneSide && laterality.IsEqual(side)) return;
    // Unknown teeth contradict nothing.
    if (side.HasValue(Laterality::Unpaired) && !laterality.IsEmpty()) return;

    if (!laterality.IsEmpty()) {
        ReportWrongValue(Id::Laterality, laterality.ToString());
    } else if (isOneSide) {
        Report(DataErrorSeverity::Warning, DataErrorKind::AttributeMissingDefaultUsed, Id::Laterality,
               side.ToString());
    } else if (!laterality.IsModified()) {
        Report(DataErrorSeverity::Warning, DataErrorKind::AttributeMissingEmptyUsed, Id::Laterality);
    }
    if (isOneSide) {
        laterality = side;
    } else {
        laterality.Clear();
        laterality.SetModified(true);
    }
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
