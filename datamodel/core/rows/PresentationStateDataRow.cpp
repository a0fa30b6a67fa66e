#include "datamodel/core/rows/PresentationStateDataRow.h"

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/RowLevelDefinitions.h"
#include "datamodel/core/rows/SeriesDataRow.h"

namespace BrelmontDental::DataModule {

void SeriesReferenceDataType::Clear() {
    SeriesInstanceUID.Clear();
    ReferencedImageSequence.Clear();
}

void SeriesReferenceDataType::SetModified(bool modified) {
    SeriesInstanceUID.SetModified(modified);
    ReferencedImageSequence.SetModified(modified);
}

const InstanceReferenceDataType* SeriesReferenceDataType::FindInstance(const UIDDataType& instance) const {
    for (const auto& [index, reference] : ReferencedImageSequence) {
        if (reference.ReferencedSOPInstanceUID.IsEqual(instance)) return &reference;
    }
    return nullptr;
}

bool SeriesReferenceDataType::AddInstanceReference(const InstanceReferenceDataType& reference) {
    if (reference.ReferencedSOPClassUID.IsEmpty() || reference.ReferencedSOPInstanceUID.IsEmpty())
        return false;
    if (FindInstance(reference.ReferencedSOPInstanceUID)) return false;
    ReferencedImageSequence.Item(ReferencedImageSequence.GetLength()) = reference;
    return true;
}

template class RowLevel<PresentationStateDataRow, InstanceDataRow, DataRowType::PresentationState>;
PresentationStateDataRow::PresentationStateDataRow() = default;
PresentationStateDataRow::~PresentationStateDataRow() = default;

bool PresentationStateDataRow::AddReferencedImage(const UIDDataType&, const UIDDataType&, SOPClass::Enum,
                                                  const FrameNumbers&) {
    return false;
}

bool PresentationStateDataRow::AddReferencedInstance(const InstanceDataRow& instance,
                                                     const FrameNumbers& frames) {
    const SeriesDataRow* const series = GetSeriesOfInstance(&instance);
    return series && AddReferencedImage(series->SeriesInstanceUID, instance.SOPInstanceUID,
                                        instance.SOPClassUID.GetValue(), frames);
}

bool PresentationStateDataRow::IsImageReferenced(const UIDDataType&) const { return false; }

bool PresentationStateDataRow::IsImageFrameReferenced(const UIDDataType&, unsigned int) const {
    return false;
}

template class RowLevel<GrayscalePresentationStateDataRow, PresentationStateDataRow,
                        DataRowType::GrayscalePresentationState>;
GrayscalePresentationStateDataRow::GrayscalePresentationStateDataRow() = default;
GrayscalePresentationStateDataRow::~GrayscalePresentationStateDataRow() = default;

SeriesReferenceDataType& GrayscalePresentationStateDataRow::GetOrAddSeries(const UIDDataType& series) {
    for (auto& [index, item] : ReferencedSeriesSequence) {
        if (item.SeriesInstanceUID.IsEqual(series)) return item;
    }
    SeriesReferenceDataType& item = ReferencedSeriesSequence.Item(ReferencedSeriesSequence.GetLength());
    item.SeriesInstanceUID.AssignIfSet(series);
    return item;
}

bool GrayscalePresentationStateDataRow::AddReferencedImage(const UIDDataType& series,
                                                           const UIDDataType& instance,
                                                           SOPClass::Enum sopClass,
                                                           const FrameNumbers& frames) {
    InstanceReferenceDataType reference;
    reference.ReferencedSOPClassUID.SetValue(sopClass);
    reference.ReferencedSOPInstanceUID.AssignIfSet(instance);
    reference.ReferencedFrameNumber = frames;
    return GetOrAddSeries(series).AddInstanceReference(reference);
}

bool GrayscalePresentationStateDataRow::IsImageReferenced(const UIDDataType& instance) const {
    for (const auto& [index, series] : ReferencedSeriesSequence) {
        if (series.FindInstance(instance)) return true;
    }
    return false;
}

bool GrayscalePresentationStateDataRow::IsImageFrameReferenced(const UIDDataType& instance,
                                                               unsigned int frame) const {
    for (const auto& [index, series] : ReferencedSeriesSequence) {
        const InstanceReferenceDataType* const reference = series.FindInstance(instance);
        if (reference && reference->ContainsFrame(frame)) return true;
    }
    return false;
}

}  // namespace BrelmontDental::DataModule
