// Elements that stand in for others, and those that are written only together.

#include <gtest/gtest.h>

#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/CtImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/dicomcodec/mapping/ImageMapping.h"
#include "datamodel/dicomcodec/mapping/MappingTestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Direction = ElementMapper::Direction;
using Id = AttributeId;

void Write(DicomDataSet& dataSet, EquipmentDataRow& row, Direction direction = Direction::Write) {
    Map(direction, dataSet, [&row](ElementMapper& map) { MapEquipmentRow(map, row); });
}

void Write(DicomDataSet& dataSet, InstanceDataRow& row, Direction direction = Direction::Write) {
    Map(direction, dataSet, [&row](ElementMapper& map) { MapInstanceRow(map, row, {}); });
}

template <typename Row>
void Read(DicomDataSet& dataSet, Row& row) {
    Write(dataSet, row, Direction::Read);
}

TEST(ModalityImageMapping, ReadsWhatStandsInForMissingElements) {
    DicomDataSet dataSet;
    Put(dataSet, Id::Vornex_PixelSpacing, "0.1\\0.2 ");
    Put(dataSet, Id::WrongPixelSpacingCalibrationType2007, "FIDUCIAL");
    Put(dataSet, Id::WrongPixelSpacingCalibrationDescription2007, "ball");
    Put(dataSet, Id::XRayTubeCurrent, "7 ");
    Put(dataSet, Id::ExposureTime, "12");
    Put(dataSet, Id::PositionOfIsocenterProjection, Words({100, 200}));
    Put(dataSet, Id::Vornex_DarkValue, Words({12}));
    DicomDataSet& region = PutItem(dataSet, Id::Vornex_AnatomicRegionSequence);
    Put(region, Id::CodeValue, "T-D1213 ");
    Put(PutItem(dataSet, Id::Vornex_PrimaryAnatomicStructureSequence), Id::CodeValue, "T-54210 ");

    DxEquipmentDataRow equipment;
    Read(dataSet, equipment);
    EXPECT_TRUE(equipment.PixelSpacing.GetAt(PixelAxes::Column).HasValue(0.2));
    EXPECT_EQ(equipment.PixelSpacingCalibrationType.ToString(), "FIDUCIAL");
    EXPECT_EQ(equipment.PixelSpacingCalibrationDescription.GetText(), "ball");

    DxImageDataRow dx;
    Read(dataSet, dx);
    EXPECT_TRUE(dx.XRayTubeCurrentInuA.HasValue(7000));
    EXPECT_TRUE(dx.ExposureTimeInMs.HasValue(12));
    EXPECT_TRUE(dx.Vornex_PositionOfIsocenterProjection.GetAt(1).HasValue(200.5));
    EXPECT_TRUE(dx.Vornex_DarkValue.HasValue(12));
    EXPECT_TRUE(dx.AnatomicRegionSequence.IsEmpty()) << "only in photographs and captured images";

    ScImageDataRow captured;
    Read(dataSet, captured);
    EXPECT_EQ(captured.AnatomicRegionSequence.ToString(), "T-D1213");
    EXPECT_EQ(captured.PrimaryAnatomicStructureSequence.GetAt(0).GetValue(), ToothNumber::T_18);
}

TEST(ModalityImageMapping, TheHottestPartIsTheDetector) {
    const struct {
        double own;
        std::initializer_list<double> parts;
        const char* written;
    } cases[] = {{0, {31.5, 33, 32}, "33"}, {0, {-2, 0}, "none"}, {30, {31.5}, "30"}, {0, {}, "none"}};
    for (const auto& detector : cases) {
        DxEquipmentDataRow row;
        if (detector.own != 0) row.DetectorTemperature.SetValue(detector.own);
        for (const double part : detector.parts)
            row.Vornex_DetectorTemperatures
                .Item(static_cast<unsigned int>(row.Vornex_DetectorTemperatures.GetCount()))
                .SetValue(part);
        DicomDataSet dataSet;
        Write(dataSet, row);
        EXPECT_EQ(Get(dataSet, Id::DetectorTemperature), detector.written);
        EXPECT_EQ(Get(dataSet, Id::Vornex_PrivateCreatorID), detector.parts.size() ? "VORNEX" : "none");
    }

    DxEquipmentDataRow change;
    change.Vornex_DetectorTemperatures.Item(0).SetValue(33);
    DicomDataSet file;
    Put(file, Id::DetectorTemperature, "30");
    Write(file, change, Direction::Update);
    EXPECT_EQ(Get(file, Id::DetectorTemperature), "30") << "nobody changed it";
}

TEST(ModalityImageMapping, SensorValuesGoWhereTheyFit) {
    DxImageDataRow row;
    row.Vornex_DarkValue.SetValue(40000);
    row.Vornex_SaturationValue.SetValue(-5);
    DicomDataSet dataSet;
    Write(dataSet, row);
    EXPECT_EQ(Get(dataSet, Id::Vornex_DarkValue_Extended), "40000");
    EXPECT_EQ(Get(dataSet, Id::Vornex_DarkValue), "none");
    EXPECT_EQ(Get(dataSet, Id::Vornex_SaturationValue), "-5");
    EXPECT_EQ(Get(dataSet, Id::Vornex_SaturationValue_Extended), "none");

    // The old place must not hide the new value.
    DxImageDataRow change;
    change.Vornex_DarkValue.SetValue(12);
    Write(dataSet, change, Direction::Update);
    DxImageDataRow result;
    Read(dataSet, result);
    EXPECT_TRUE(result.Vornex_DarkValue.HasValue(12));
    EXPECT_TRUE(result.Vornex_SaturationValue.HasValue(-5));
}

TEST(ModalityImageMapping, ProgramDetailsNeedTheirProgram) {
    IoImageDataRow row;
    row.Vornex_TrajectoryVersion.SetText("2");
    for (int i = 0; i < 5; ++i)
        row.Vornex_QvtTrevokInformation.Item(static_cast<QvtTrevokInformation::Enum>(i)).SetValue(i);
    DicomDataSet dataSet;
    Write(dataSet, row);
    EXPECT_EQ(Get(dataSet, Id::Vornex_TrajectoryVersion), "none");
    EXPECT_EQ(Get(dataSet, Id::Vornex_QvtTrevokInformation), "none") << "all six or none";
    EXPECT_EQ(Get(dataSet, Id::Vornex_PrivateCreatorID), "none");

    // A file that is changed may have the number already.
    Put(dataSet, Id::Vornex_ProgramNumber, Words({3}));
    Write(dataSet, row, Direction::Update);
    EXPECT_EQ(Get(dataSet, Id::Vornex_TrajectoryVersion), "2");
}

TEST(ModalityImageMapping, TubeCurrentInEachClass) {
    CtImageDataRow ct;
    CrImageDataRow cr;
    ct.XRayTubeCurrentInuA.SetValue(7900);
    cr.XRayTubeCurrentInuA.SetValue(7900);
    DicomDataSet ctFile;
    DicomDataSet crFile;
    Write(ctFile, ct);
    Write(crFile, cr);
    EXPECT_EQ(Get(ctFile, Id::XRayTubeCurrent), "7");
    EXPECT_EQ(Get(crFile, Id::XRayTubeCurrent), "7");
    EXPECT_EQ(Get(ctFile, Id::XRayTubeCurrentInuA), "7900");
    EXPECT_EQ(Get(crFile, Id::XRayTubeCurrentInuA), "none");
}

// One tooth is changed: the others, and everything else, stay, and nothing is there twice.
TEST(ModalityImageMapping, AnUpdateReplacesSequences) {
    DicomDataSet dataSet;
    for (const char* const tooth : {"T-54210 ", "T-54220 "})
        Put(PutItem(dataSet, Id::PrimaryAnatomicStructureSequence), Id::CodeValue, tooth);
    Put(dataSet, Id::KVP, "70");
    DxImageDataRow row;
    Read(dataSet, row);
    DxImageDataRow change;
    change.PrimaryAnatomicStructureSequence = row.PrimaryAnatomicStructureSequence;
    change.PrimaryAnatomicStructureSequence.Item(1).SetValue(ToothNumber::T_16);
    Write(dataSet, change, Direction::Update);

    DxImageDataRow result;
    Read(dataSet, result);
    ASSERT_EQ(result.PrimaryAnatomicStructureSequence.GetCount(), 2u);
    EXPECT_EQ(result.PrimaryAnatomicStructureSequence.GetAt(0).GetValue(), ToothNumber::T_18);
    EXPECT_EQ(result.PrimaryAnatomicStructureSequence.GetAt(1).GetValue(), ToothNumber::T_16);
    EXPECT_EQ(Get(dataSet, Id::KVP), "70");
    EXPECT_EQ(dataSet.GetElements().size(), 2u);
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
