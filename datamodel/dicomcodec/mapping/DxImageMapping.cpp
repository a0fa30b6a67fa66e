// Images of digital X-ray sensors, panoramic and intra-oral.

#include <algorithm>
#include <cstdint>

#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/dicomcodec/mapping/ImageMapping.h"
#include "datamodel/dicomcodec/mapping/PrivateAttributes.h"
#include "datamodel/dicomcodec/mapping/SequenceItems.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

// Values of a sensor beyond 16 bits have an element of their own.
struct SensorValueElements {
    AttributeId::Enum normal;
    AttributeId::Enum extended;
};
constexpr SensorValueElements darkValue = {AttributeId::Vornex_DarkValue,
                                           AttributeId::Vornex_DarkValue_Extended};
constexpr SensorValueElements saturationValue = {AttributeId::Vornex_SaturationValue,
                                                 AttributeId::Vornex_SaturationValue_Extended};

void ReadSensorValue(ElementMapper& map, const SensorValueElements& elements, NumberDataType<int>& value) {
    map.Value(elements.extended, value);
    map.Substitute(elements.normal, value);
}

void WriteSensorValue(ElementMapper& map, const SensorValueElements& elements, NumberDataType<int>& value) {
    if (value.IsEmpty()) return;
    const bool fits = value.GetValue() == static_cast<std::int16_t>(value.GetValue());
    map.GetDataSet().Remove(GetAttributeTag(fits ? elements.extended : elements.normal));
    map.Value(fits ? elements.normal : elements.extended, value);
}

void WriteProgram(ElementMapper& map, DxImageDataRow& row) {
    if (!HasProgram(map, row.Vornex_ProgramNumber)) return;
    WritePrivateMembers(map, row,
                        {AttributeId::Vornex_ProgramNumber, AttributeId::Vornex_ProgramUID,
                         AttributeId::Vornex_ImageZones, AttributeId::Vornex_PanoramicImageType,
                         AttributeId::Vornex_PanoramicAcquisitionMode, AttributeId::Vornex_DentalArchType,
                         AttributeId::Vornex_DentalArchSize, AttributeId::Vornex_DentalArchShape,
                         AttributeId::Vornex_ImageLayerPosition, AttributeId::Vornex_TrajectoryVersion});
    if (row.Vornex_ImageZones.IsEmpty()) return;
    NumberDataType<int> count(static_cast<int>(row.Vornex_ImageZones.GetCount()));
    map.Value(AttributeId::Vornex_NumberOfImageZones, count);
}

void WriteSensor(ElementMapper& map, DxImageDataRow& row) {
    if (!AreEmpty(row.Vornex_DarkValue, row.Vornex_SaturationValue)) WritePrivateCreator(map);
    WriteSensorValue(map, darkValue, row.Vornex_DarkValue);
    WriteSensorValue(map, saturationValue, row.Vornex_SaturationValue);
    WritePrivateMembers(
        map, row,
        {AttributeId::Vornex_PositionOfSourceProjection, AttributeId::Vornex_SourceDetectorTiltMatrix,
         AttributeId::Vornex_HeadClampRingPosition, AttributeId::Vornex_PositionOfIsocenterProjection});
    // The public element holds whole pixels only.
    if (!row.Vornex_PositionOfIsocenterProjection.IsEmpty())
        map.Value(AttributeId::PositionOfIsocenterProjection, row.Vornex_PositionOfIsocenterProjection);
}

void ReadSubstitutes(ElementMapper& map, DxImageDataRow& row) {
    ReadTubeCurrent(map, row.XRayTubeCurrentInuA);
    map.Substitute(AttributeId::ExposureTime, row.ExposureTimeInMs);
    ReadSensorValue(map, darkValue, row.Vornex_DarkValue);
    ReadSensorValue(map, saturationValue, row.Vornex_SaturationValue);
    // A whole pixel stands for its middle.
    auto& position = row.Vornex_PositionOfIsocenterProjection;
    if (!map.Substitute(AttributeId::PositionOfIsocenterProjection, position)) return;
    for (auto& [index, coordinate] : position)
        if (!coordinate.IsEmpty()) coordinate.SetValue(coordinate.GetValue() + 0.5);
}

void MapIoImage(ElementMapper& map, IoImageDataRow& row) {
    if (map.IsReading()) return MapMembers(map, row);
    constexpr std::size_t count = QvtTrevokInformation::Last + 1;
    const auto& information = row.Vornex_QvtTrevokInformation;
    if (std::count_if(information.begin(), information.end(),
                      [](const auto& entry) { return !entry.second.IsEmpty(); }) == count)
        WritePrivateMembers(map, row, {AttributeId::Vornex_QvtTrevokInformation});
}

}  // namespace

void MapDxImage(ElementMapper& map, DxImageDataRow& row) {
    MapStandardMembers(map, row);
    MapAnatomy(map, row);
    if (map.IsReading()) {
        ReadSubstitutes(map, row);
    } else {
        map.Value(AttributeId::ExposureTime, row.ExposureTimeInMs);
        WriteProgram(map, row);
        WriteSensor(map, row);
    }
    map.EmptySequence(AttributeId::AcquisitionContextSequence);
    if (auto* const intraOral = dynamic_cast<IoImageDataRow*>(&row)) MapIoImage(map, *intraOral);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
