#pragma once

// Prepares images of every kind for a new file. Kinds that have rules of their own derive from this, check
// them first and leave the rest to the base. The functions here are what their rules have in common.

#include <initializer_list>

#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/dicomcodec/DicomFileDataController.h"
#include "datamodel/dictionary/AttributeIds.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

class ImageController : public DicomFileDataController {
  public:
    // False when there are no pixels, and when their description contradicts itself.
    bool PrepareInstance(InstanceDataRow& instance) override;
    bool PrepareSeries(SeriesDataRow& series) override;

  protected:
    using Id = AttributeId;
    using ImageTypeValue = decltype(ImageDataRow::ImageType);
    using MappingMatrix = MatrixDataType<NumberDataType<double>, 4, 4>;

    // What describes how pixels lie in memory is reported when it is not as it should be, and never changed:
    // the pixels would not change with it.
    void CheckPhotometricInterpretation(ImagePixelDataType& pixel,
                                        std::initializer_list<PhotometricInterpretation::Enum> allowed);
    void CheckBitsAllocated(ImagePixelDataType& pixel, std::initializer_list<int> allowed);
    void CheckBitsStored(ImagePixelDataType& pixel, int least, int most);
    void CheckSamplesPerPixel(ImagePixelDataType& pixel, int expected);
    void CheckUnsigned(ImagePixelDataType& pixel);
    void EnsureHighBit(ImagePixelDataType& pixel);

    // Reports the rescale that the image has or lacks, and gives it another one. Its windows move along, so
    // that they show the same picture.
    void ReplaceRescale(ImagePixelDataType& pixel, double intercept, double slope,
                        ModalityLUTType::Enum type);

    // The first modality stands in for a missing or another one.
    void EnsureModality(SeriesDataRow& series, std::initializer_list<Modality::Enum> allowed);
    // Replaces an image type without enough values.
    void EnsureImageType(ImageDataRow& image, std::initializer_list<ImageType::Enum> replacement,
                         std::size_t leastCount);
    // Removes a matrix that lacks numbers.
    void CheckMappingMatrix(MappingMatrix& matrix);

    // The side on which the teeth are; Unpaired when one of them is unknown.
    static Laterality::Enum GetSideOfTeeth(const TeethValue& teeth);
    // Makes the series agree with the teeth in the image, if it shows any.
    void AlignSeriesLaterality(const ImageDataRow& image, const TeethValue& teeth);

  private:
    template <typename Value, typename Accept>
    void CheckPixelValue(Value& value, int attributeId, Accept accept) {
        if (value.IsEmpty()) return CheckPresent(value, attributeId);
        if (!accept(value.GetValue())) ReportWrongValue(attributeId, value.ToString());
    }
    void CheckPatientOrientation(ImageDataRow& image);
    void CheckLossyCompression(ImageDataRow& image);
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
