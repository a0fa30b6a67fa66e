// Series and equipment.

#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/dicomcodec/mapping/CalibratedSpacing.h"
#include "datamodel/dicomcodec/mapping/PrivateAttributes.h"
#include "datamodel/dicomcodec/mapping/SequenceItems.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

template <typename Level, typename Row>
void MapLevel(ElementMapper& map, Row& row) {
    if (auto* const level = dynamic_cast<Level*>(&row)) MapMembers(map, *level);
}

// The highest above zero stands for the detector when neither the row nor the file that it changes has its
// temperature.
NumberDataType<double> GetDetectorTemperature(const ElementMapper& map, const DxEquipmentDataRow& row) {
    const bool isInFile = map.IsUpdating() && map.HasElement(AttributeId::DetectorTemperature);
    if (isInFile || !row.DetectorTemperature.IsEmpty()) return row.DetectorTemperature;
    NumberDataType<double> highest;
    for (const auto& [index, temperature] : row.Vornex_DetectorTemperatures)
        if (temperature.GetValue() > highest.GetValue()) highest.SetValue(temperature.GetValue());
    return highest.IsEmpty() ? row.DetectorTemperature : highest;
}

void MapDxEquipment(ElementMapper& map, DxEquipmentDataRow& row) {
    MapStandardMembers(map, row,
                       {AttributeId::DateOfLastDetectorCalibration, AttributeId::DetectorTemperature});
    map.DateWithoutTime(AttributeId::DateOfLastDetectorCalibration,
                        AttributeId::TimeOfLastDetectorCalibration, row.DateOfLastDetectorCalibration);
    if (map.IsReading()) {
        map.Value(AttributeId::DetectorTemperature, row.DetectorTemperature);
        ReadCalibratedSpacing(map, row);
        return;
    }
    auto temperature = GetDetectorTemperature(map, row);
    map.Value(AttributeId::DetectorTemperature, temperature);
    WritePrivateMembers(map, row,
                        {AttributeId::Vornex_DetectorTemperatures, AttributeId::Vornex_DetectorVoltages});
}

}  // namespace

void MapSeriesRow(ElementMapper& map, SeriesDataRow& row) {
    MapMembers(map, row);
    map.Items(AttributeId::RelatedSeriesSequence, row.RelatedSeriesSequence, MapRelatedSeriesItem);
    MapLevel<DxSeriesDataRow>(map, row);
    MapLevel<CtSeriesDataRow>(map, row);
    MapLevel<CrSeriesDataRow>(map, row);
    MapLevel<ScSeriesDataRow>(map, row);
    MapLevel<XRay3DCraniofacialSeriesDataRow>(map, row);
}

void MapEquipmentRow(ElementMapper& map, EquipmentDataRow& row) {
    MapMembers(map, row);
    if (auto* const dx = dynamic_cast<DxEquipmentDataRow*>(&row)) MapDxEquipment(map, *dx);
    // That of documents is one of these, too.
    MapLevel<ScEquipmentDataRow>(map, row);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
