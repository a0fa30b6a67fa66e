#include "datamodel/values/FunctionalGroups.h"

namespace BrelmontDental::DataModule {

void PixelMeasuresDataType::Clear() {
    ClearValues(PixelSpacing, SliceThickness);
    SetModified(false);
}

void PlanePositionDataType::Clear() {
    ClearValues(ImagePositionPatient);
    SetModified(false);
}

void PlaneOrientationDataType::Clear() {
    ClearValues(ImageOrientationPatient);
    SetModified(false);
}

void FrameContentDataType::Clear() {
    ClearValues(FrameComments);
    SetModified(false);
}

void FrameAnatomyDataType::Clear() {
    ClearValues(FrameLaterality, AnatomicRegionSequence, PrimaryAnatomicStructureSequence);
    SetModified(false);
}

void FrameVOILUTDataType::Clear() {
    ClearValues(Windows, VOILUTFunction);
    SetModified(false);
}

void XRay3DFrameTypeDataType::Clear() {
    ClearValues(FrameType, PixelPresentation, VolumetricProperties, VolumeBasedCalculationTechnique,
                ReconstructionIndex);
    SetModified(false);
}

void XRay3DCraniofacialFunctionalGroupsDataType::Clear() {
    ClearValues(PixelMeasuresSequence, PlanePositionSequence, PlaneOrientationSequence, FrameAnatomySequence,
                FrameVOILUTSequence, PixelValueTransformationSequence, XRay3DFrameTypeSequence,
                FrameContentSequence);
}

bool XRay3DCraniofacialFunctionalGroupsDataType::IsEmpty() const {
    return AreEmpty(PixelMeasuresSequence, PlanePositionSequence, PlaneOrientationSequence,
                    FrameAnatomySequence, FrameVOILUTSequence, PixelValueTransformationSequence,
                    XRay3DFrameTypeSequence) &&
           (m_shared || FrameContentSequence.IsEmpty());
}

template class CoreMultiDataType<CodedStringDataType<ImageType::Enum>, ImageTypeCharacteristics::Enum>;
template class MultiCodedStringDataType<CodedStringDataType<ImageType::Enum>, ImageTypeCharacteristics::Enum>;
template class CoreMultiDataType<XRay3DCraniofacialFunctionalGroupsDataType, unsigned int>;

}  // namespace BrelmontDental::DataModule
