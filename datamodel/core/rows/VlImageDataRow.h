#pragma once

// Photographs and endoscopic images.

#include "datamodel/codes/PanoramicTerms.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"

namespace BrelmontDental::DataModule {

class VlImageDataRow : public RowLevel<VlImageDataRow, ImageDataRow, DataRowType::VlImage> {
  public:
    VlImageDataRow();
    ~VlImageDataRow() override;

    AnatomicRegionValue AnatomicRegionSequence;
    TeethValue PrimaryAnatomicStructureSequence;
    CodedNumberDataType<VornexImageClassification::Enum> Vornex_ImageClassification;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&VlImageDataRow::AnatomicRegionSequence, Id::AnatomicRegionSequence);
        visit(&VlImageDataRow::PrimaryAnatomicStructureSequence, Id::PrimaryAnatomicStructureSequence);
        visit(&VlImageDataRow::Vornex_ImageClassification, Id::Vornex_ImageClassification);
    }
};

extern template class RowLevel<VlImageDataRow, ImageDataRow, DataRowType::VlImage>;

}  // namespace BrelmontDental::DataModule
