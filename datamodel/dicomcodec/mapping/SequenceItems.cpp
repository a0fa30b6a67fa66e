#include "datamodel/dicomcodec/mapping/SequenceItems.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

// Teeth have their modifiers in the sequence of regions, too.
template <typename Element>
void MapAnatomicItem(ElementMapper& map, Element& element) {
    if (map.IsWriting() && element.IsEmpty()) return;
    MapCodeItem(map, element);
    map.Items(AttributeId::AnatomicRegionModifierSequence, element.Modifiers, MapCodeItem);
}

}  // namespace

void MapCodeItem(ElementMapper& map, CodeSequenceDataType& code) {
    if (map.IsWriting() && code.IsEmpty()) return;
    map.Value(AttributeId::CodeValue, code.CodeValue);
    map.Value(AttributeId::CodingSchemeDesignator, code.CodingSchemeDesignator);
    if (map.IsReading()) map.Value(AttributeId::CodingSchemeVersion, code.CodingSchemeVersion);
    map.Value(AttributeId::CodeMeaning, code.CodeMeaning);
}

void MapAnatomicRegion(ElementMapper& map, AnatomicRegionValue& region, int sequenceId) {
    map.SingleItem(sequenceId, region, MapAnatomicItem<AnatomicRegionValue>);
}

void MapTeeth(ElementMapper& map, TeethValue& teeth, int sequenceId) {
    map.Items(sequenceId, teeth, MapAnatomicItem<TeethValue::ItemType>);
}

void MapInstanceReferenceItem(ElementMapper& map, InstanceReferenceDataType& reference) {
    map.Value(AttributeId::ReferencedSOPClassUID, reference.ReferencedSOPClassUID);
    map.Value(AttributeId::ReferencedSOPInstanceUID, reference.ReferencedSOPInstanceUID);
    map.Value(AttributeId::ReferencedFrameNumber, reference.ReferencedFrameNumber);
}

void MapImageReferenceItem(ElementMapper& map, ImageReferenceDataType& reference) {
    MapInstanceReferenceItem(map, reference);
    auto& purpose = reference.PurposeOfReferenceCodeSequence;
    if (map.IsReading() || !purpose.IsEmpty())
        map.SingleItem(AttributeId::PurposeOfReferenceCodeSequence, purpose, MapCodeItem);
}

void MapRelatedSeriesItem(ElementMapper& map, RelatedSeriesDataType& series) {
    if (map.IsWriting() && series.IsEmpty() && !series.IsModified()) return;
    map.Value(AttributeId::StudyInstanceUID, series.StudyInstanceUID);
    map.Value(AttributeId::SeriesInstanceUID, series.SeriesInstanceUID);
    auto& purposes = series.PurposeOfReferenceCodeSequence;
    if (map.IsReading() || !purposes.IsEmpty())
        map.Items(AttributeId::PurposeOfReferenceCodeSequence, purposes, MapCodeItem);
    else
        map.EmptySequence(AttributeId::PurposeOfReferenceCodeSequence);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
