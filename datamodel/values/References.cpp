#include "datamodel/values/References.h"

#include "datamodel/values/SequenceItem.h"

namespace BrelmontDental::DataModule {

void InstanceReferenceDataType::Clear() {
    ClearValues(ReferencedSOPClassUID, ReferencedSOPInstanceUID, ReferencedFrameNumber);
}

void InstanceReferenceDataType::SetModified(bool modified) {
    ReferencedSOPClassUID.SetModified(modified);
    ReferencedSOPInstanceUID.SetModified(modified);
}

bool InstanceReferenceDataType::ContainsFrame(unsigned int frame) const {
    for (const auto& [position, number] : ReferencedFrameNumber)
        if (number.HasValue(frame)) return true;
    return false;
}

void ImageReferenceDataType::Clear() {
    InstanceReferenceDataType::Clear();
    PurposeOfReferenceCodeSequence.ClearAll();
}

void ImageReferenceDataType::SetModified(bool modified) {
    InstanceReferenceDataType::SetModified(modified);
    PurposeOfReferenceCodeSequence.SetModified(modified);
}

std::string ImageReferenceDataType::ToDisplayString() const {
    return InstanceReferenceDataType::ToDisplayString() + " " +
           PurposeOfReferenceCodeSequence.ToDisplayString();
}

void RelatedSeriesDataType::Clear() {
    ClearValues(StudyInstanceUID, SeriesInstanceUID, PurposeOfReferenceCodeSequence);
}

bool RelatedSeriesDataType::IsModified() const {
    return StudyInstanceUID.IsModified() && SeriesInstanceUID.IsModified() &&
           PurposeOfReferenceCodeSequence.IsModified();
}

void RelatedSeriesDataType::SetModified(bool modified) {
    StudyInstanceUID.SetModified(modified);
    SeriesInstanceUID.SetModified(modified);
    PurposeOfReferenceCodeSequence.SetModified(modified);
}

template class CoreMultiDataType<InstanceReferenceDataType, unsigned int>;
template class CoreMultiDataType<ImageReferenceDataType, unsigned int>;
template class CoreMultiDataType<RelatedSeriesDataType, unsigned int>;

}  // namespace BrelmontDental::DataModule
