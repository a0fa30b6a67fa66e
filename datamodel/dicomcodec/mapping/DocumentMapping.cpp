// Instances without pixels: presentation states and encapsulated documents.

#include "datamodel/core/rows/EncapsulatedDocumentDataRow.h"
#include "datamodel/core/rows/PresentationStateDataRow.h"
#include "datamodel/dicomcodec/mapping/ImageMapping.h"
#include "datamodel/dicomcodec/mapping/SequenceItems.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

void MapSeriesReferenceItem(ElementMapper& map, SeriesReferenceDataType& series) {
    map.Value(AttributeId::SeriesInstanceUID, series.SeriesInstanceUID);
    map.Items(AttributeId::ReferencedImageSequence, series.ReferencedImageSequence, MapInstanceReferenceItem);
}

}  // namespace

void MapPresentationStateRow(ElementMapper& map, PresentationStateDataRow& row) {
    MapMembers(map, row);
    if (auto* const state = dynamic_cast<GrayscalePresentationStateDataRow*>(&row))
        map.Items(AttributeId::ReferencedSeriesSequence, state->ReferencedSeriesSequence,
                  MapSeriesReferenceItem);
}

void MapEncapsulatedDocumentRow(ElementMapper& map, EncapsulatedDocumentDataRow& row, int fillOptions) {
    MapMembers(map, row, {AttributeId::EncapsulatedDocument});
    if (map.IsWriting() || (fillOptions & (FillOption::IconBuffer | FillOption::ImageBuffer)) != 0)
        map.Value(AttributeId::EncapsulatedDocument, row.EncapsulatedDocument);
    map.EmptySequence(AttributeId::ConceptNameCodeSequence);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
