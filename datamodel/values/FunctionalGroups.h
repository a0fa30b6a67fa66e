#pragma once

// What a 3D image says about its frames: one XRay3DCraniofacialFunctionalGroupsDataType for what all frames
// share, and one for each frame. Every group in it is a sequence of one item.

#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/DentalTerms.h"
#include "datamodel/codes/ImageType.h"
#include "datamodel/codes/PixelTerms.h"
#include "datamodel/values/CodeSequence.h"
#include "datamodel/values/LutValues.h"
#include "datamodel/values/SequenceItem.h"
#include "datamodel/values/ValuePositions.h"
#include "datamodel/values/WStringDataType.h"

namespace BrelmontDental::DataModule {

class PixelMeasuresDataType : public SequenceItemDataType {
  public:
    MultiCodedStringDataType<NumberDataType<double>, PixelAxes::Enum> PixelSpacing;
    NumberDataType<double> SliceThickness;

    void Clear();
    bool IsEmpty() const { return AreEmpty(PixelSpacing, SliceThickness); }
};

class PlanePositionDataType : public SequenceItemDataType {
  public:
    MultiCodedStringDataType<NumberDataType<double>, PositionCoordinates::Enum> ImagePositionPatient;

    void Clear();
    bool IsEmpty() const { return ImagePositionPatient.IsEmpty(); }
};

class PlaneOrientationDataType : public SequenceItemDataType {
  public:
    MultiCodedStringDataType<NumberDataType<double>, DirectionCosines::Enum> ImageOrientationPatient;

    void Clear();
    bool IsEmpty() const { return ImageOrientationPatient.IsEmpty(); }
};

class FrameContentDataType : public SequenceItemDataType {
  public:
    WStringDataType FrameComments;

    void Clear();
    bool IsEmpty() const { return FrameComments.IsEmpty(); }
};

class FrameAnatomyDataType : public SequenceItemDataType {
  public:
    CodedStringDataType<Laterality::Enum> FrameLaterality;
    AnatomicElementDataType<AnatomicRegion> AnatomicRegionSequence;
    // The teeth
    CoreMultiCodedStringDataType<AnatomicElementDataType<ToothNumber>, unsigned int>
        PrimaryAnatomicStructureSequence;

    void Clear();
    // Teeth alone do not count.
    bool IsEmpty() const { return AreEmpty(FrameLaterality, AnatomicRegionSequence); }
};

class FrameVOILUTDataType : public SequenceItemDataType {
  public:
    CoreMultiDataType<WindowDataType, unsigned int> Windows;
    CodedStringDataType<DataModule::VOILUTFunction::Enum> VOILUTFunction;

    void Clear();
    // The function alone does not count.
    bool IsEmpty() const { return Windows.IsEmpty(); }
};

class XRay3DFrameTypeDataType : public SequenceItemDataType {
  public:
    MultiCodedStringDataType<CodedStringDataType<ImageType::Enum>, ImageTypeCharacteristics::Enum> FrameType;
    CodedStringDataType<DataModule::PixelPresentation::Enum> PixelPresentation;
    CodedStringDataType<DataModule::VolumetricProperties::Enum> VolumetricProperties;
    CodedStringDataType<DataModule::VolumeBasedCalculationTechnique::Enum> VolumeBasedCalculationTechnique;
    NumberDataType<int> ReconstructionIndex;

    void Clear();
    // The index alone does not count.
    bool IsEmpty() const {
        return AreEmpty(FrameType, PixelPresentation, VolumetricProperties, VolumeBasedCalculationTechnique);
    }
};

class XRay3DCraniofacialFunctionalGroupsDataType : public SequenceItemDataType {
  public:
    SingleSequenceItemDataType<PixelMeasuresDataType> PixelMeasuresSequence;
    SingleSequenceItemDataType<FrameContentDataType> FrameContentSequence;
    SingleSequenceItemDataType<PlanePositionDataType> PlanePositionSequence;
    SingleSequenceItemDataType<PlaneOrientationDataType> PlaneOrientationSequence;
    SingleSequenceItemDataType<FrameAnatomyDataType> FrameAnatomySequence;
    SingleSequenceItemDataType<RescaleDataType> PixelValueTransformationSequence;
    SingleSequenceItemDataType<FrameVOILUTDataType> FrameVOILUTSequence;
    SingleSequenceItemDataType<XRay3DFrameTypeDataType> XRay3DFrameTypeSequence;

    // Clears the items of the groups and nothing else.
    void Clear();
    // Shared groups have no frame content, so a comment does not count there.
    bool IsEmpty() const;

    bool IsShared() const { return m_shared; }
    void SetShared(bool shared) { m_shared = shared; }

  private:
    bool m_shared = false;
};

extern template class CoreMultiDataType<CodedStringDataType<ImageType::Enum>, ImageTypeCharacteristics::Enum>;
extern template class MultiCodedStringDataType<CodedStringDataType<ImageType::Enum>,
                                               ImageTypeCharacteristics::Enum>;
extern template class CoreMultiDataType<XRay3DCraniofacialFunctionalGroupsDataType, unsigned int>;

}  // namespace BrelmontDental::DataModule
