#pragma once

// Mapping functions for sequences that several modules have: coded terms, anatomy, and references to other
// objects. Those that end in Item map one item; the others take the whole sequence.

#include "datamodel/core/rows/RowValues.h"
#include "datamodel/dicomcodec/ElementAccess.h"
#include "datamodel/values/CodeSequence.h"
#include "datamodel/values/References.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

void MapCodeItem(ElementMapper& map, CodeSequenceDataType& code);

void MapAnatomicRegion(ElementMapper& map, AnatomicRegionValue& region,
                       int sequenceId = AttributeId::AnatomicRegionSequence);
void MapTeeth(ElementMapper& map, TeethValue& teeth,
              int sequenceId = AttributeId::PrimaryAnatomicStructureSequence);
// Both, for everything that shows a part of the body.
template <typename Row>
void MapAnatomy(ElementMapper& map, Row& row) {
    MapAnatomicRegion(map, row.AnatomicRegionSequence);
    MapTeeth(map, row.PrimaryAnatomicStructureSequence);
}

void MapInstanceReferenceItem(ElementMapper& map, InstanceReferenceDataType& reference);
void MapImageReferenceItem(ElementMapper& map, ImageReferenceDataType& reference);
void MapRelatedSeriesItem(ElementMapper& map, RelatedSeriesDataType& series);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
