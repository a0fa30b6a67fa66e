// Volumes: how they were acquired and reconstructed, and what is said of all their frames and of each one.

#include "datamodel/core/rows/XRay3DCraniofacialImageDataRow.h"
#include "datamodel/dicomcodec/mapping/ImageMapping.h"
#include "datamodel/dicomcodec/mapping/LutMapping.h"
#include "datamodel/dicomcodec/mapping/PrivateAttributes.h"
#include "datamodel/dicomcodec/mapping/SequenceItems.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Groups = XRay3DCraniofacialFunctionalGroupsDataType;

void MapPixelMeasures(ElementMapper& map, PixelMeasuresDataType& measures) {
    map.Value(AttributeId::PixelSpacing, measures.PixelSpacing);
    map.Value(AttributeId::SliceThickness, measures.SliceThickness);
}

void MapPlanePosition(ElementMapper& map, PlanePositionDataType& plane) {
    map.Value(AttributeId::ImagePositionPatient, plane.ImagePositionPatient);
}

void MapPlaneOrientation(ElementMapper& map, PlaneOrientationDataType& plane) {
    map.Value(AttributeId::ImageOrientationPatient, plane.ImageOrientationPatient);
}

void MapFrameContent(ElementMapper& map, FrameContentDataType& content) {
    map.Value(AttributeId::FrameComments, content.FrameComments);
}

void MapFrameAnatomy(ElementMapper& map, FrameAnatomyDataType& anatomy) {
    map.Value(AttributeId::FrameLaterality, anatomy.FrameLaterality);
    MapAnatomy(map, anatomy);
}

void MapFrameVoiLut(ElementMapper& map, FrameVOILUTDataType& lut) {
    MapWindows(map, lut.Windows);
    map.Value(AttributeId::VOILUTFunction, lut.VOILUTFunction);
}

void MapFrameType(ElementMapper& map, XRay3DFrameTypeDataType& type) {
    map.Value(AttributeId::FrameType, type.FrameType);
    map.Value(AttributeId::PixelPresentation, type.PixelPresentation);
    map.Value(AttributeId::VolumetricProperties, type.VolumetricProperties);
    map.Value(AttributeId::VolumeBasedCalculationTechnique, type.VolumeBasedCalculationTechnique);
    map.Value(AttributeId::ReconstructionIndex, type.ReconstructionIndex);
}

// One group: a sequence with one item, which may hold more than the suite knows.
template <typename T>
void MapGroup(ElementMapper& map, int sequenceId, SingleSequenceItemDataType<T>& group,
              void (*mapItem)(ElementMapper&, T&)) {
    if (map.IsReading()) {
        map.SingleItem(sequenceId, group.Item, mapItem);
        group.Present = map.HasElement(sequenceId);
        return;
    }
    map.EmptySequence(sequenceId);
    if (group.IsEmpty()) return;
    map.ExistingItem(sequenceId, 0, [&](ElementMapper& item) { mapItem(item, group.Item); });
}

void MapSharedGroups(ElementMapper& map, Groups& groups) {
    MapGroup(map, AttributeId::PixelMeasuresSequence, groups.PixelMeasuresSequence, MapPixelMeasures);
    MapGroup(map, AttributeId::PlanePositionSequence, groups.PlanePositionSequence, MapPlanePosition);
    MapGroup(map, AttributeId::PlaneOrientationSequence, groups.PlaneOrientationSequence,
             MapPlaneOrientation);
    MapGroup(map, AttributeId::FrameAnatomySequence, groups.FrameAnatomySequence, MapFrameAnatomy);
    MapGroup(map, AttributeId::FrameVOILUTSequence, groups.FrameVOILUTSequence, MapFrameVoiLut);
    MapGroup(map, AttributeId::PixelValueTransformationSequence, groups.PixelValueTransformationSequence,
             MapRescale);
    MapGroup(map, AttributeId::XRay3DFrameTypeSequence, groups.XRay3DFrameTypeSequence, MapFrameType);
}

void MapFrameGroups(ElementMapper& map, Groups& groups) {
    MapGroup(map, AttributeId::FrameContentSequence, groups.FrameContentSequence, MapFrameContent);
    MapGroup(map, AttributeId::PlanePositionSequence, groups.PlanePositionSequence, MapPlanePosition);
    MapGroup(map, AttributeId::PlaneOrientationSequence, groups.PlaneOrientationSequence,
             MapPlaneOrientation);
}

void MapReconstructionItem(ElementMapper& map, XRay3DReconstructionDataType& reconstruction) {
    map.Value(AttributeId::ReconstructionDescription, reconstruction.ReconstructionDescription);
    map.Value(AttributeId::ApplicationName, reconstruction.ApplicationName);
    map.Value(AttributeId::ApplicationVersion, reconstruction.ApplicationVersion);
    map.Value(AttributeId::ApplicationManufacturer, reconstruction.ApplicationManufacturer);
    map.Value(AttributeId::AlgorithmType, reconstruction.AlgorithmType);
    map.Value(AttributeId::AlgorithmDescription, reconstruction.AlgorithmDescription);
    map.Value(AttributeId::AcquisitionIndex, reconstruction.AcquisitionIndex);
}

void MapAcquisitionProgram(ElementMapper& map, XRay3DCraniofacialAcquisitionDataType& acquisition) {
    if (map.IsWriting()) {
        if (acquisition.IsPrivateEmpty()) return;
        WritePrivateCreator(map);
    }
    map.Value(AttributeId::Vornex_ProgramNumber, acquisition.AcquisitionProgramNumber);
    map.Value(AttributeId::Vornex_ProgramUID, acquisition.AcquisitionProgramUniqueIdentifier);
    map.Value(AttributeId::Vornex_DentalArchType, acquisition.DentalArchType);
    map.Value(AttributeId::Vornex_DentalArchShape, acquisition.DentalArchShape);
    map.Value(AttributeId::Vornex_ImageLayerPosition, acquisition.ImageLayerPosition);
    map.Value(AttributeId::Vornex_TrajectoryVersion, acquisition.TrajectoryVersion);
}

void MapAcquisitionItem(ElementMapper& map, XRay3DCraniofacialAcquisitionDataType& acquisition) {
    map.Value(AttributeId::KVP, acquisition.KVP);
    map.Value(AttributeId::XRayTubeCurrentInMA, acquisition.XRayTubeCurrentInMA);
    map.Value(AttributeId::ExposureTimeInMs, acquisition.ExposureTimeInMs);
    map.Value(AttributeId::ImageAreaDoseProduct, acquisition.ImageAreaDoseProduct);
    map.Value(AttributeId::StartAcquisitionDateTime, acquisition.StartAcquisitionDateTime);
    map.Value(AttributeId::AcquisitionNumber, acquisition.AcquisitionNumber);
    MapAcquisitionProgram(map, acquisition);
    map.Value(AttributeId::DetectorType, acquisition.DetectorType);
    map.Value(AttributeId::DetectorID, acquisition.DetectorID);
    map.Value(AttributeId::DetectorManufacturerName, acquisition.DetectorManufacturerName);
    map.Value(AttributeId::DetectorManufacturersModelName, acquisition.DetectorManufacturersModelName);
    map.DateWithoutTime(AttributeId::DateOfLastDetectorCalibration, 0,
                        acquisition.DateOfLastDetectorCalibration);
    map.Value(AttributeId::DetectorBinning, acquisition.DetectorBinning);
    map.Value(AttributeId::DistanceSourceToDetector, acquisition.DistanceSourceToDetector);
    map.Value(AttributeId::DistanceSourceToPatient, acquisition.DistanceSourceToPatient);
    map.Value(AttributeId::PositionerType, acquisition.PositionerType);
    map.Value(AttributeId::CollimatorShape, acquisition.CollimatorShape);
    map.Value(AttributeId::CollimatorLeftVerticalEdge, acquisition.CollimatorLeftVerticalEdge);
    map.Value(AttributeId::CollimatorRightVerticalEdge, acquisition.CollimatorRightVerticalEdge);
    map.Value(AttributeId::CollimatorUpperHorizontalEdge, acquisition.CollimatorUpperHorizontalEdge);
    map.Value(AttributeId::CollimatorLowerHorizontalEdge, acquisition.CollimatorLowerHorizontalEdge);
    map.Value(AttributeId::ImagerPixelSpacing, acquisition.ImagerPixelSpacing);
}

// Whoever shows images looks for windows and rescale in the pixel module.
void ReadSharedGroups(ElementMapper& map, XRay3DCraniofacialImageDataRow& row) {
    auto& shared = row.SharedFunctionalGroupsSequence;
    MapGroup(map, AttributeId::SharedFunctionalGroupsSequence, shared, MapSharedGroups);
    const FrameVOILUTDataType& frameLut = shared->FrameVOILUTSequence.Item;
    if (!frameLut.IsEmpty()) {
        row.ImagePixel.VOILUT.Windows = frameLut.Windows;
        if (!frameLut.VOILUTFunction.IsEmpty()) row.ImagePixel.VOILUT.Function = frameLut.VOILUTFunction;
    }
    const RescaleDataType& rescale = shared->PixelValueTransformationSequence.Item;
    if (!rescale.IsEmpty()) row.ImagePixel.ModalityLUT.Rescale = rescale;
}

// In the file, windows and rescale belong to the groups. Those of the pixel module count when the groups of
// the row have none.
void WriteSharedGroups(ElementMapper& map, const XRay3DCraniofacialImageDataRow& row) {
    auto shared = row.SharedFunctionalGroupsSequence;
    const VOILUTDataType& voiLut = row.ImagePixel.VOILUT;
    FrameVOILUTDataType& frameLut = shared->FrameVOILUTSequence.Item;
    if (frameLut.IsEmpty() && !voiLut.Windows.IsEmpty()) {
        frameLut.Windows = voiLut.Windows;
        frameLut.VOILUTFunction = voiLut.Function;
    }
    const ModalityLUTDataType& modalityLut = row.ImagePixel.ModalityLUT;
    RescaleDataType& rescale = shared->PixelValueTransformationSequence.Item;
    if (rescale.IsEmpty()) rescale = modalityLut.Rescale;

    const auto remove = [&map](std::initializer_list<AttributeId::Enum> ids) {
        for (const auto id : ids) map.GetDataSet().Remove(GetAttributeTag(id));
    };
    if (!voiLut.IsEmpty())
        remove({AttributeId::WindowCenter, AttributeId::WindowWidth,
                AttributeId::WindowCenterWidthExplanation, AttributeId::VOILUTFunction});
    if (!modalityLut.IsEmpty())
        remove({AttributeId::RescaleIntercept, AttributeId::RescaleSlope, AttributeId::RescaleType});

    if (!shared.IsEmpty())
        map.ExistingItem(AttributeId::SharedFunctionalGroupsSequence, 0,
                         [&shared](ElementMapper& item) { MapSharedGroups(item, shared.Item); });
    else if (shared.Present)
        map.EmptySequence(AttributeId::SharedFunctionalGroupsSequence);
}

// A new volume has an item for each frame.
void WriteFrameGroups(ElementMapper& map, const XRay3DCraniofacialImageDataRow& row) {
    const auto& frames = row.PerFrameFunctionalGroupsSequence;
    std::size_t count = frames.GetLength();
    if (!map.IsUpdating()) {
        NumberDataType<int> numberOfFrames;
        if (!ReadValue(map.GetDataSet(), AttributeId::NumberOfFrames, numberOfFrames)) {
            numberOfFrames.SetValue(1);
            map.Value(AttributeId::NumberOfFrames, numberOfFrames);
        }
        count = static_cast<std::size_t>(numberOfFrames.GetValue());
    }
    for (std::size_t i = 0; i < count; ++i) {
        Groups groups = frames.GetAt(static_cast<unsigned int>(i));
        map.ExistingItem(AttributeId::PerFrameFunctionalGroupsSequence, i,
                         [&groups](ElementMapper& item) { MapFrameGroups(item, groups); });
    }
}

}  // namespace

void MapXRay3DImage(ElementMapper& map, XRay3DCraniofacialImageDataRow& row) {
    MapMembers(map, row);
    map.Items(AttributeId::XRay3DReconstructionSequence, row.XRay3DReconstructionSequence,
              MapReconstructionItem);
    map.Items(AttributeId::XRay3DAcquisitionSequence, row.XRay3DAcquisitionSequence, MapAcquisitionItem);
    if (map.IsReading()) {
        ReadSharedGroups(map, row);
        map.Items(AttributeId::PerFrameFunctionalGroupsSequence, row.PerFrameFunctionalGroupsSequence,
                  MapFrameGroups);
        return;
    }
    WriteSharedGroups(map, row);
    WriteFrameGroups(map, row);
    map.EmptySequence(AttributeId::AcquisitionContextSequence);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
