#pragma once

// What every image has. Images without a row class of their own have this one.

#include "datamodel/codes/ImageType.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"
#include "datamodel/values/DisFilter.h"
#include "datamodel/values/ImagePixel.h"
#include "datamodel/values/PatientOrientation.h"
#include "datamodel/values/References.h"

namespace BrelmontDental::DataModule {

class ImageDataRow : public RowLevel<ImageDataRow, InstanceDataRow, DataRowType::Image> {
  public:
    ImageDataRow();
    ~ImageDataRow() override;

    MultiCodedStringDataType<PatientOrientationSetDataType, DirectionAxes::Enum> PatientOrientation;
    DateTimeDataType ContentDateAndTime;
    MultiCodedStringDataType<CodedStringDataType<DataModule::ImageType::Enum>, ImageTypeCharacteristics::Enum>
        ImageType;
    NumberDataType<int> AcquisitionNumber;
    DateTimeDataType AcquisitionDateAndTime;
    CoreMultiDataType<InstanceReferenceDataType, unsigned int> SourceImageSequence;
    NumberDataType<int> ImagesInAcquisition;
    WStringDataType ImageComments;
    BooleanDataType QualityControlImage{BooleanDataType::YesNo};
    BooleanDataType BurnedInAnnotation{BooleanDataType::YesNo};
    BooleanDataType LossyImageCompression{BooleanDataType::OneZero};
    DoubleList LossyImageCompressionRatio;
    MultiCodedStringDataType<CodedStringDataType<LossyCompressionMethod::Enum>, unsigned int>
        LossyImageCompressionMethod;
    ImagePixelDataType IconImage;
    CodedStringDataType<DataModule::PresentationLUTShape::Enum> PresentationLUTShape;
    CoreMultiDataType<ImageReferenceDataType, unsigned int> ReferencedImageSequence;
    NumberDataType<int> NumberOfFrames;
    ImagePixelDataType ImagePixel;
    WStringDataType Vornex_PrivateCreatorID;
    BooleanDataType Vornex_YELM6MirrorEffect{BooleanDataType::YesNo};
    NumberDataType<int> Vornex_YELM6FilterType;
    NumberDataType<int> Vornex_YELM6FilterParams;
    NumberDataType<int> Vornex_YELM6LUTVisu;
    NumberDataType<int> Vornex_YELM6Brightness;
    NumberDataType<int> Vornex_YELM6Contrast;
    NumberDataType<int> Vornex_YELM6Gamma;
    BooleanDataType Vornex_YELM6Inverse{BooleanDataType::OneZero};
    PointerDataType Vornex_YELM6DrawDataBuffer;
    NumberDataType<int> Vornex_YELM6DataBufferLength;
    StringDataType Vornex_YELM6FileVersion;
    NumberDataType<double> Vornex_FOVRotation;
    NumberDataType<int> Vornex_LEADTOOLSIntensity;
    NumberDataType<int> Vornex_LEADTOOLSContrast;
    NumberDataType<int> Vornex_LEADTOOLSHue;
    NumberDataType<int> Vornex_LEADTOOLSSaturation;
    NumberDataType<int> Vornex_LEADTOOLSEmboss;
    BooleanDataType Vornex_LEADTOOLSNegative{BooleanDataType::YesNo};
    BooleanDataType Vornex_LEADTOOLSGrayscale{BooleanDataType::YesNo};
    DISFiltersDataType Vornex_DISFiltersSequence;
    NumberDataType<int> Vornex_DISNewLUT;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&ImageDataRow::PatientOrientation, Id::PatientOrientation);
        visit(&ImageDataRow::ContentDateAndTime, {Id::ContentDate, Id::ContentTime});
        visit(&ImageDataRow::ImageType, Id::ImageType);
        visit(&ImageDataRow::AcquisitionNumber, Id::AcquisitionNumber);
        visit(&ImageDataRow::AcquisitionDateAndTime, {Id::AcquisitionDate, Id::AcquisitionTime});
        visit(&ImageDataRow::SourceImageSequence, Id::SourceImageSequence);
        visit(&ImageDataRow::ImagesInAcquisition, Id::ImagesInAcquisition);
        visit(&ImageDataRow::ImageComments, Id::ImageComments);
        visit(&ImageDataRow::QualityControlImage, Id::QualityControlImage);
        visit(&ImageDataRow::BurnedInAnnotation, Id::BurnedInAnnotation);
        visit(&ImageDataRow::LossyImageCompression, Id::LossyImageCompression);
        visit(&ImageDataRow::LossyImageCompressionRatio, Id::LossyImageCompressionRatio);
        visit(&ImageDataRow::LossyImageCompressionMethod, Id::LossyImageCompressionMethod);
        visit(&ImageDataRow::IconImage, Id::IconImageSequence);
        visit(&ImageDataRow::PresentationLUTShape, Id::PresentationLUTShape);
        visit(&ImageDataRow::ReferencedImageSequence, Id::ReferencedImageSequence);
        visit(&ImageDataRow::NumberOfFrames, Id::NumberOfFrames);
        visit(&ImageDataRow::ImagePixel, 0);
        visit(&ImageDataRow::Vornex_PrivateCreatorID, Id::Vornex_PrivateCreatorID);
        visit(&ImageDataRow::Vornex_YELM6MirrorEffect, Id::Vornex_YELM6MirrorEffect);
        visit(&ImageDataRow::Vornex_YELM6FilterType, Id::Vornex_YELM6FilterType);
        visit(&ImageDataRow::Vornex_YELM6FilterParams, Id::Vornex_YELM6FilterParams);
        visit(&ImageDataRow::Vornex_YELM6LUTVisu, Id::Vornex_YELM6LUTVisu);
        visit(&ImageDataRow::Vornex_YELM6Brightness, Id::Vornex_YELM6Brightness);
        visit(&ImageDataRow::Vornex_YELM6Contrast, Id::Vornex_YELM6Contrast);
        visit(&ImageDataRow::Vornex_YELM6Gamma, Id::Vornex_YELM6Gamma);
        visit(&ImageDataRow::Vornex_YELM6Inverse, Id::Vornex_YELM6Inverse);
        visit(&ImageDataRow::Vornex_YELM6DrawDataBuffer, Fixed(Id::Vornex_YELM6DrawDataBuffer));
        visit(&ImageDataRow::Vornex_YELM6DataBufferLength, Fixed(Id::Vornex_YELM6DataBufferLength));
        visit(&ImageDataRow::Vornex_YELM6FileVersion, Fixed(Id::Vornex_YELM6FileVersion));
        visit(&ImageDataRow::Vornex_FOVRotation, Fixed(Id::Vornex_FOVRotation));
        visit(&ImageDataRow::Vornex_LEADTOOLSIntensity, Fixed(Id::Vornex_LEADTOOLSIntensity));
        visit(&ImageDataRow::Vornex_LEADTOOLSContrast, Fixed(Id::Vornex_LEADTOOLSContrast));
        visit(&ImageDataRow::Vornex_LEADTOOLSHue, Fixed(Id::Vornex_LEADTOOLSHue));
        visit(&ImageDataRow::Vornex_LEADTOOLSSaturation, Fixed(Id::Vornex_LEADTOOLSSaturation));
        visit(&ImageDataRow::Vornex_LEADTOOLSEmboss, Fixed(Id::Vornex_LEADTOOLSEmboss));
        visit(&ImageDataRow::Vornex_LEADTOOLSNegative, Fixed(Id::Vornex_LEADTOOLSNegative));
        visit(&ImageDataRow::Vornex_LEADTOOLSGrayscale, Fixed(Id::Vornex_LEADTOOLSGrayscale));
        visit(&ImageDataRow::Vornex_DISFiltersSequence, Id::Vornex_DISFiltersSequence);
        visit(&ImageDataRow::Vornex_DISNewLUT, Id::Vornex_DISNewLUT);
    }
};

extern template class RowLevel<ImageDataRow, InstanceDataRow, DataRowType::Image>;

}  // namespace BrelmontDental::DataModule
