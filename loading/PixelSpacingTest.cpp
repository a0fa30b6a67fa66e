#include "loading/PixelSpacing.h"

#include <gtest/gtest.h>

#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/dicomcodec/controllers/NewInstance.h"

namespace {

using namespace BrelmontDental::DataModule;

TEST(PixelSpacing, OfPanoramicAndCephalometricUnits) {
    constexpr double none = -1;
    const struct {
        const char* model;
        Modality::Enum modality;
        const char* detector;
        const char* calibrated;
        const char* imager;
        double spacing;
    } cases[] = {
        {"Ceph V2", Modality::DX, "", "0.2\\0.2", "0.0195\\0.0195", 0.2},
        {"Ceph V2", Modality::DX, "", "1\\1", "0.0195\\0.0195", 0.127},
        {"Ceph V1", Modality::DX, "", "", "0.0195\\0.0195", 0.0195},
        {"Ceph V1", Modality::DX, "", "", "", 0.127},
        {"Pano V1", Modality::PX, "", "0\\0", "0.127\\0.127", 0.1},
        {"Pano V1", Modality::PX, "", "0.09\\0.09", "0.127\\0.127", 0.09},
        {"Pano V1", Modality::PX, "", "", "", 0.104 / 1.27},
        {"Pano V2", Modality::PX, "", "", "0.1\\0.1", none},
        {"Pano V2", Modality::PX, "", "", "", 0},
        {"Pano V2", Modality::PX, "PANO_V2", "", "", 0.096 / 1.22},
        {"Pano V2", Modality::PX, "no such detector", "", "", none},
        {"Pano V3", Modality::PX, "", "", "", 0.096 / 1.27},
        {"Pano V7", Modality::PX, "", "", "0.1\\0.1", 0.1},
        {"another unit", Modality::PX, "", "0.3\\0.3", "0.1\\0.1", 0.3},
    };
    for (const auto& test : cases) {
        NewInstance<DxImageDataRow, DxSeriesDataRow, DxEquipmentDataRow> rows(
            SOPClass::DigitalXRayImageStorage_ForProcessing);
        rows.series.Modality.SetValue(test.modality);
        rows.equipment.ManufacturersModelName.SetText(test.model);
        rows.equipment.DetectorManufacturersModelName.SetText(test.detector);
        rows.equipment.PixelSpacing.FromString(test.calibrated);
        rows.equipment.ImagerPixelSpacing.FromString(test.imager);
        PixelSpacingValue spacing;
        EXPECT_EQ(ResolvePixelSpacing(&rows.instance, &rows.equipment, spacing), test.spacing != none)
            << test.model << test.detector;
        if (test.spacing == none) continue;
        EXPECT_DOUBLE_EQ(spacing.GetAt(PixelAxes::Column).GetValue(), test.spacing) << test.model;
        EXPECT_DOUBLE_EQ(spacing.GetAt(PixelAxes::Row).GetValue(), test.spacing) << test.model;
    }
}

TEST(PixelSpacing, OfPlatesIsThatOfThePlateForIntraOralOnes) {
    NewInstance<CrImageDataRow, CrSeriesDataRow> rows(SOPClass::ComputedRadiographyImageStorage);
    rows.instance.PixelSpacing.FromString("0.2\\0.3");
    rows.instance.ImagerPixelSpacing.FromString("0.4\\0.5");
    PixelSpacingValue spacing;
    EXPECT_TRUE(ResolvePixelSpacing(&rows.instance, &rows.equipment, spacing));
    EXPECT_EQ(spacing.GetAt(PixelAxes::Column).GetValue(), 0.3);
    rows.series.PlateType.SetText("CRIO");
    EXPECT_TRUE(ResolvePixelSpacing(&rows.instance, &rows.equipment, spacing));
    EXPECT_EQ(spacing.GetAt(PixelAxes::Column).GetValue(), 0.5);
}

}  // namespace
