// What the classes of images add: slices, phosphor plates, captured images, photographs; and raw data, which
// say the same about an acquisition. Digital X-ray images and volumes have sources of their own.

#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/CtImageDataRow.h"
#include "datamodel/core/rows/RawDataDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/VlImageDataRow.h"
#include "datamodel/dicomcodec/mapping/CalibratedSpacing.h"
#include "datamodel/dicomcodec/mapping/ImageMapping.h"
#include "datamodel/dicomcodec/mapping/PrivateAttributes.h"
#include "datamodel/dicomcodec/mapping/SequenceItems.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

// Some photographs and captured images have their anatomy in private sequences.
template <typename Row>
void ReadPrivateAnatomy(ElementMapper& map, Row& row) {
    if (row.AnatomicRegionSequence.IsEmpty() && map.HasElement(AttributeId::Vornex_AnatomicRegionSequence))
        MapAnatomicRegion(map, row.AnatomicRegionSequence, AttributeId::Vornex_AnatomicRegionSequence);
    if (row.PrimaryAnatomicStructureSequence.IsEmpty() &&
        map.HasElement(AttributeId::Vornex_PrimaryAnatomicStructureSequence))
        MapTeeth(map, row.PrimaryAnatomicStructureSequence,
                 AttributeId::Vornex_PrimaryAnatomicStructureSequence);
}

template <typename Row>
void MapPhotograph(ElementMapper& map, Row& row) {
    MapStandardMembers(map, row);
    MapAnatomy(map, row);
    if (map.IsReading())
        ReadPrivateAnatomy(map, row);
    else
        WritePrivateMembers(map, row, {AttributeId::Vornex_ImageClassification});
}

// In whole milliamperes.
void WriteTubeCurrent(ElementMapper& map, const NumberDataType<double>& microamperes) {
    if (microamperes.IsEmpty()) return;
    NumberDataType<double> milliamperes(microamperes.GetValue() / 1000);
    map.Value(AttributeId::XRayTubeCurrent, milliamperes);
}

}  // namespace

void ReadTubeCurrent(ElementMapper& map, NumberDataType<double>& microamperes) {
    if (map.Substitute(AttributeId::XRayTubeCurrent, microamperes) && !microamperes.IsEmpty())
        microamperes.SetValue(microamperes.GetValue() * 1000);
}

void MapCtImage(ElementMapper& map, CtImageDataRow& row) {
    MapStandardMembers(map, row, {AttributeId::DateOfLastDetectorCalibration});
    map.DateWithoutTime(AttributeId::DateOfLastDetectorCalibration, 0, row.DateOfLastDetectorCalibration);
    MapAnatomy(map, row);
    if (map.IsReading()) return ReadTubeCurrent(map, row.XRayTubeCurrentInuA);
    WriteTubeCurrent(map, row.XRayTubeCurrentInuA);
    if (HasProgram(map, row.Vornex_ProgramNumber))
        WritePrivateMembers(map, row, {AttributeId::Vornex_ProgramNumber, AttributeId::Vornex_ProgramUID});
}

void MapCrImage(ElementMapper& map, CrImageDataRow& row) {
    MapStandardMembers(map, row, {AttributeId::XRayTubeCurrentInuA});
    MapAnatomy(map, row);
    // The finer value is not written, but an old one must not hide the new one.
    if (map.IsReading() || map.HasElement(AttributeId::XRayTubeCurrentInuA))
        map.Value(AttributeId::XRayTubeCurrentInuA, row.XRayTubeCurrentInuA);
    if (map.IsReading()) {
        ReadTubeCurrent(map, row.XRayTubeCurrentInuA);
        ReadCalibratedSpacing(map, row);
        return;
    }
    WriteTubeCurrent(map, row.XRayTubeCurrentInuA);
    WritePrivateMembers(map, row, {AttributeId::Vask_HolderType, AttributeId::Vask_HolderPosition},
                        holderPrivateCreator);
}

void MapScImage(ElementMapper& map, ScImageDataRow& row) { MapPhotograph(map, row); }

void MapVlImage(ElementMapper& map, VlImageDataRow& row) {
    MapPhotograph(map, row);
    map.EmptySequence(AttributeId::AcquisitionContextSequence);
}

void MapRawDataRow(ElementMapper& map, RawDataDataRow& row) {
    MapMembers(map, row);
    MapAnatomy(map, row);
    MapIconImage(map, row.IconImage, FillOption::IconAndFrame);
    map.EmptySequence(AttributeId::AcquisitionContextSequence);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
