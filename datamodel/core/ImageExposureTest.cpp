#include "datamodel/core/ImageExposure.h"

#include <gtest/gtest.h>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/CtImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/core/rows/VlImageDataRow.h"
#include "datamodel/core/rows/XRay3DCraniofacialImageDataRow.h"

namespace BrelmontDental::DataModule {
namespace {

TEST(ImageExposureTest, FindsTheAttributesOfEveryKindOfImage) {
    IoImageDataRow intraOral;
    intraOral.KVP.SetValue(70);
    intraOral.XRayTubeCurrentInuA.SetValue(8000);
    intraOral.ExposureTimeInMs.SetValue(120);
    intraOral.ImageAreaDoseProduct.SetValue(0.5);
    intraOral.Vornex_ProgramNumber.SetValue(4);
    EXPECT_TRUE(GetTubeVoltage(&intraOral).HasValue(70));
    EXPECT_TRUE(GetTubeCurrent(&intraOral).HasValue(8000));
    EXPECT_TRUE(GetExposureTime(&intraOral).HasValue(120));
    EXPECT_TRUE(GetAreaDoseProduct(&intraOral).HasValue(0.5));
    EXPECT_TRUE(GetProgramNumber(&intraOral).HasValue(4));

    XRay3DCraniofacialImageDataRow volume;
    EXPECT_TRUE(GetTubeCurrent(&volume).IsEmpty());
    volume.XRay3DAcquisitionSequence.Item(0).XRayTubeCurrentInMA.SetValue(0.5);
    volume.XRay3DAcquisitionSequence.Item(0).ImageAreaDoseProduct.SetValue(3);
    EXPECT_TRUE(GetTubeCurrent(&volume).HasValue(500));
    EXPECT_TRUE(GetAreaDoseProduct(&volume).HasValue(3));

    CrImageDataRow plate;
    EXPECT_TRUE(GetExposureTime(&plate).HasValue(0));
    EXPECT_TRUE(GetAreaDoseProduct(&plate).IsEmpty());

    VlImageDataRow photograph;
    for (const DataRow* row :
         {static_cast<const DataRow*>(&photograph), static_cast<const DataRow*>(nullptr)}) {
        EXPECT_TRUE(GetTubeVoltage(row).IsEmpty());
        EXPECT_TRUE(GetExposureTime(row).IsEmpty());
        EXPECT_TRUE(GetAreaDoseProduct(row).IsEmpty());
        EXPECT_TRUE(GetProgramNumber(row).IsEmpty());
        EXPECT_TRUE(GetImageTeeth(row).IsEmpty());
        EXPECT_TRUE(GetImageRegion(row).IsEmpty());
        EXPECT_TRUE(GetImagerPixelSpacing(row).IsEmpty());
    }
    photograph.PrimaryAnatomicStructureSequence.Item(0).SetValue(ToothNumber::T_18);
    volume.SharedFunctionalGroupsSequence->FrameAnatomySequence->PrimaryAnatomicStructureSequence =
        photograph.PrimaryAnatomicStructureSequence;
    EXPECT_EQ(GetImageTeeth(&photograph).ToString("+"), "T-54210");
    EXPECT_EQ(GetImageTeeth(&volume).ToString("+"), "T-54210");
}

TEST(ImageExposureTest, AddsUpTheDoseOfSlices) {
    constexpr auto sopClass = SOPClass::CTImageStorage;
    PatientDataSet dataSet;
    PatientDataRow* patient = dataSet.NewPatientRow();
    StudyDataRow* study = dataSet.NewStudyRow();
    SeriesDataRow* series = dataSet.NewSeriesRow(sopClass);
    auto* slice = dynamic_cast<CtImageDataRow*>(dataSet.NewInstanceRow(sopClass));
    ASSERT_TRUE(slice && dataSet.AddPatient(patient, false) && dataSet.AddStudy(patient, study, false) &&
                dataSet.AddSeries(study, series, false) && dataSet.AddInstance(series, slice, false));
    slice->ImagesInAcquisition.SetValue(300);
    slice->ImageAreaDoseProduct.SetValue(0.2);
    EXPECT_DOUBLE_EQ(GetAreaDoseProduct(slice).GetValue(), 0.2) << "without equipment";

    EquipmentDataRow* equipment = dataSet.NewEquipmentRow(sopClass);
    ASSERT_TRUE(dataSet.AddEquipment(series, equipment));
    struct Case {
        const char* versions;
        double dose;
    };
    const Case cases[] = {
        {"", 60},
        {"Viewer##1.0", 60},
        {"TaskBulvane.dll##2.5.3", 60},
        {"TaskBulvane.dll##1,9", 60},
        {"TaskBulvane.dll", 60},
        {"TaskBulvane.dll##2.6", 0.2},
        {"TaskBulvane.dll##3", 0.2},
        {"TaskBulvane.dll##10.1", 0.2},
        {"TaskBulvane.dll##3##x##y##BulvaneIoDicomDll.dll##2.1", 60},
        {"TaskBulvane.dll##3##x##y##bulvanedll.dll##3", 60},
        {"TaskBulvane.dll##2.5\\3DVisualizationApplication##1.0", 0.2},
    };
    for (const Case& c : cases) {
        equipment->SoftwareVersions.FromString(c.versions);
        EXPECT_DOUBLE_EQ(GetAreaDoseProduct(slice).GetValue(), c.dose) << c.versions;
    }

    equipment->SoftwareVersions.Clear();
    series->SeriesDescription.SetText("3D reformat v2");
    EXPECT_DOUBLE_EQ(GetAreaDoseProduct(slice).GetValue(), 0.2);
    series->SeriesDescription.Clear();
    slice->ImageAreaDoseProduct.Clear();
    EXPECT_TRUE(GetAreaDoseProduct(slice).IsEmpty());
    slice->ImageAreaDoseProduct.SetValue(0.2);
    slice->ImagesInAcquisition.Clear();
    EXPECT_TRUE(GetAreaDoseProduct(slice).IsEmpty());
}

}  // namespace
}  // namespace BrelmontDental::DataModule
