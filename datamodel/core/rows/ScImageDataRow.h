#pragma once

// Images that were scanned, captured or converted.

#include "datamodel/codes/DentalTerms.h"
#include "datamodel/codes/PanoramicTerms.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"

namespace BrelmontDental::DataModule {

class ScImageDataRow : public RowLevel<ScImageDataRow, ImageDataRow, DataRowType::ScImage> {
  public:
    ScImageDataRow();
    ~ScImageDataRow() override;

    DateTimeDataType DateTimeOfSecondaryCapture;
    AnatomicRegionValue AnatomicRegionSequence;
    TeethValue PrimaryAnatomicStructureSequence;
    PositionValue ImagePositionPatient;
    OrientationValue ImageOrientationPatient;
    NumberDataType<double> SliceThickness;
    CodedStringDataType<Laterality::Enum> ImageLaterality;
    PixelSpacingValue PixelSpacing;
    CodedNumberDataType<VornexImageClassification::Enum> Vornex_ImageClassification;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&ScImageDataRow::DateTimeOfSecondaryCapture,
              {Id::DateOfSecondaryCapture, Id::TimeOfSecondaryCapture});
        visit(&ScImageDataRow::AnatomicRegionSequence, Id::AnatomicRegionSequence);
        visit(&ScImageDataRow::PrimaryAnatomicStructureSequence, Id::PrimaryAnatomicStructureSequence);
        visit(&ScImageDataRow::ImagePositionPatient, Id::ImagePositionPatient);
        visit(&ScImageDataRow::ImageOrientationPatient, Id::ImageOrientationPatient);
        visit(&ScImageDataRow::SliceThickness, Id::SliceThickness);
        visit(&ScImageDataRow::ImageLaterality, Id::ImageLaterality);
        visit(&ScImageDataRow::PixelSpacing, Id::PixelSpacing);
        visit(&ScImageDataRow::Vornex_ImageClassification, Id::Vornex_ImageClassification);
    }
};

extern template class RowLevel<ScImageDataRow, ImageDataRow, DataRowType::ScImage>;

}  // namespace BrelmontDental::DataModule
