#pragma once

// References from one DICOM object to others. An item is empty when it names no object, whatever else it
// holds.

#include <string>

#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/SopClass.h"
#include "datamodel/values/CodeSequence.h"
#include "datamodel/values/MultiDataType.h"
#include "datamodel/values/Uid.h"

namespace BrelmontDental::DataModule {

class InstanceReferenceDataType {
  public:
    CodedStringDataType<SOPClass::Enum> ReferencedSOPClassUID;
    UIDDataType ReferencedSOPInstanceUID;
    MultiCodedStringDataType<NumberDataType<unsigned int>, unsigned int> ReferencedFrameNumber;

    bool IsEmpty() const { return ReferencedSOPClassUID.IsEmpty() && ReferencedSOPInstanceUID.IsEmpty(); }
    void Clear();
    // Class and instance must both be marked; the frame numbers keep their own flag.
    bool IsModified() const {
        return ReferencedSOPClassUID.IsModified() && ReferencedSOPInstanceUID.IsModified();
    }
    void SetModified(bool modified);

    // The frame is listed. A reference without frame numbers lists none.
    bool ContainsFrame(unsigned int frame) const;
    std::string ToDisplayString() const { return "WIP...."; }
};

class ImageReferenceDataType : public InstanceReferenceDataType {
  public:
    // The first item of the sequence
    CodeSequenceEnumeratedDataType<PurposeOfReference> PurposeOfReferenceCodeSequence;

    void Clear();
    bool IsModified() const {
        return InstanceReferenceDataType::IsModified() && PurposeOfReferenceCodeSequence.IsModified();
    }
    void SetModified(bool modified);
    std::string ToDisplayString() const;
};

class RelatedSeriesDataType {
  public:
    UIDDataType StudyInstanceUID;
    UIDDataType SeriesInstanceUID;
    CoreMultiDataType<CodeSequenceEnumeratedDataType<PurposeOfReference>, unsigned int>
        PurposeOfReferenceCodeSequence;

    bool IsEmpty() const { return StudyInstanceUID.IsEmpty() && SeriesInstanceUID.IsEmpty(); }
    void Clear();
    bool IsModified() const;
    void SetModified(bool modified);
    std::string ToDisplayString() const { return "WIP...."; }
};

extern template class CoreMultiDataType<InstanceReferenceDataType, unsigned int>;
extern template class CoreMultiDataType<ImageReferenceDataType, unsigned int>;
extern template class CoreMultiDataType<RelatedSeriesDataType, unsigned int>;

}  // namespace BrelmontDental::DataModule
