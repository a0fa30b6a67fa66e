#include "datamodel/xml/XmlRows.h"

#include <gtest/gtest.h>

#include <memory>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/RawDataDataRow.h"
#include "datamodel/core/rows/ReportDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/XRay3DCraniofacialImageDataRow.h"
#include "datamodel/xml/XmlInstances.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

// The element that the row becomes, on its own.
VornexTiXmlDocument Write(const DataRow& row) {
    const VornexTiXmlDocument document("<root/>");
    EXPECT_TRUE(WriteXmlRow(row, document.GetRoot()));
    return VornexTiXmlDocument::FromText(document.GetRoot().NextChild().ToString());
}

// The fields of an element as "key=value (meaning)".
std::string Fields(const VornexTiXmlElement& row) {
    std::string text;
    for (VornexTiXmlElement field = row.NextChild(); field; field = row.NextChild(field)) {
        if (!field.HasAttribute("value")) continue;
        text += field.GetAttribute("key") + "=" + field.GetAttribute("value");
        if (field.HasAttribute("meaning")) text += " (" + field.GetAttribute("meaning") + ")";
        text += "\n";
    }
    return text;
}

TEST(XmlRows, PatientsKeepEveryFurtherNumber) {
    PatientDataRow patient;
    patient.PatientID.SetText("1");
    patient.PatientsSex.FromString("F");
    patient.OtherPatientIDs.Item(0).SetText("a");
    patient.OtherPatientIDs.Item(2).SetText("b");
    const VornexTiXmlDocument document = Write(patient);
    EXPECT_EQ(Fields(document.GetRoot()), "id=1\nsex=F (Female)\notherid=a\notherid=b\n");

    PatientDataRow read;
    read.EthnicGroup.SetText("stale");
    ASSERT_TRUE(ReadXmlRow(document.GetRoot(), read));
    EXPECT_EQ(read.OtherPatientIDs.ToText("+"), "a+b");
    EXPECT_EQ(read.PatientsSex.GetValue(), Sex::Female);
    EXPECT_TRUE(read.EthnicGroup.IsEmpty());
}

TEST(XmlRows, EquipmentComesBackWithoutItsPrograms) {
    ScEquipmentDataRow scanner;
    scanner.StationName.SetText("Room 1");
    scanner.SoftwareVersions.FromString("1.0\\2.0");
    scanner.SecondaryCaptureDeviceID.SetText("S7");
    const VornexTiXmlDocument document = Write(scanner);
    EXPECT_EQ(Fields(document.GetRoot()), "stationname=Room 1\nsoftwareversions=1.0 \\ 2.0\nscdeviceid=S7\n");
    ASSERT_TRUE(ReadXmlRow(document.GetRoot(), scanner));
    EXPECT_EQ(scanner.StationName.GetText(), "Room 1");
    EXPECT_TRUE(scanner.SoftwareVersions.IsEmpty());
}

TEST(XmlRows, SensorImagesTellTheirExposure) {
    DxImageDataRow row;
    row.Clear(true);
    row.ImagePixel.Rows.SetValue(2);
    row.ImagePixel.PhotometricInterpretation.FromString("MONOCHROME2");
    row.PatientOrientation.FromString("L\\F");
    row.AnatomicRegionSequence.SetValue(AnatomicRegion::Mandible);
    row.ImageLaterality.FromString("L");
    row.PrimaryAnatomicStructureSequence.Item(0).SetValue(ToothNumber::T_18);
    row.XRayTubeCurrentInuA.SetValue(8000);
    row.Vornex_ProgramNumber.SetValue(-5);
    row.ImageType.FromString("ORIGINAL\\PRIMARY");
    const VornexTiXmlDocument document = Write(row);
    const VornexTiXmlElement image = document.GetRoot().FirstChild("image");
    EXPECT_EQ(Fields(image),
              "rows=2\n"
              "photometricinterpretation=MONOCHROME2 (Monochrome Image Plane - min Black)\n"
              "patientorientation=L\\F\n"
              "anatomicregion=T-11180 (Mandible)\n"
              "laterality=L (Left)\n"
              "xraytubecurrent=8.00000000E+003 (X-Ray Tube Current in microamperes (uA))\n"
              "programnumber=-5 ((n/a))\n"
              "hasannotations=no\n"
              "dicomtype=ORIGINAL\\PRIMARY\n");
    EXPECT_EQ(
        image.FirstChild("teeth").ToStreamString(),
        "<teeth><tooth key=\"T-54210\" iso=\"18\" us=\"1\" meaning=\"Maxillary right third molar tooth\" "
        "/></teeth>");

    InstanceDataRow plain;
    EXPECT_FALSE(ReadXmlRow(document.GetRoot(), plain));
    ImageDataRow read;
    ASSERT_TRUE(ReadXmlRow(document.GetRoot(), read));
    EXPECT_TRUE(read.ImagePixel.Rows.HasValue(2));
    EXPECT_EQ(read.PatientOrientation.ToString(), "L\\F");
    EXPECT_TRUE(read.ImageType.IsEmpty());
}

// What only some kinds of image have.
TEST(XmlRows, ImagesOfEachKindHaveFieldsOfTheirOwn) {
    CrImageDataRow plate;
    plate.Vask_HolderType.SetText("bitewing");
    plate.Vask_HolderPosition.SetValue(3);
    plate.ImagerPixelSpacing.FromString("0.5\\0.25");
    ScImageDataRow capture;
    capture.DateTimeOfSecondaryCapture = DateTimeDataType("20200102");
    XRay3DCraniofacialImageDataRow volume, wrongVolume;
    volume.NumberOfFrames.SetValue(10);
    wrongVolume.NumberOfFrames.SetValue(10);
    volume.RepresentativeFrameNumber.SetValue(3);
    wrongVolume.RepresentativeFrameNumber.SetValue(11);
    volume.SharedFunctionalGroupsSequence->FrameAnatomySequence->AnatomicRegionSequence.CodeValue.SetText(
        "X-1");
    volume.SharedFunctionalGroupsSequence->FrameAnatomySequence->AnatomicRegionSequence.CodeMeaning.SetText(
        "Elsewhere");

    const struct {
        const InstanceDataRow& row;
        const char* field;
        const char* value;
        const char* meaning;
    } cases[] = {
        {plate, "holdertype", "bitewing", "Holder Type"},
        {plate, "holderposition", "3", "Holder Position"},
        {plate, "imagerpixelspacing", "5.00000000E-001 \\ 2.50000000E-001", ""},
        {plate, "date", "", ""},
        {plate, "exposuretime", "", ""},
        {volume, "representativeframeindex", "2", ""},
        {volume, "anatomicregion", "X-1", "Elsewhere"},
        {wrongVolume, "representativeframeindex", "", ""},
    };
    for (const auto& test : cases) {
        const VornexTiXmlDocument document = Write(test.row);
        const VornexTiXmlElement image = document.GetRoot().FirstChild("image");
        VornexTiXmlElement field = image.NextChild();
        while (field && field.GetAttribute("key") != test.field) field = image.NextChild(field);
        EXPECT_EQ(field.GetAttribute("value"), test.value) << test.field;
        EXPECT_EQ(field.GetAttribute("meaning"), test.meaning) << test.field;
    }
    EXPECT_NE(Write(capture).ToText().find(R"(key="date" year="2020" month="01" day="02")"),
              std::string::npos);
}

TEST(XmlRows, CustomDataOfAcquisitionsIsShown) {
    RawDataDataRow row;
    row.CustomData.Item("UNRELATED").SetBytes("x");
    EXPECT_FALSE(Write(row).GetRoot().FirstChild("customdata"));
    row.CustomData.Item("3DACQ_SCAN_MODE").SetBytes("  ");
    row.CustomData.Item("REFERENCED_SERIES_UID").SetBytes(std::string("1.2.3\0", 6));
    const VornexTiXmlDocument document = Write(row);
    EXPECT_EQ(Fields(document.GetRoot().FirstChild("customdata")), "referencedseriesuid=1.2.3\n");
    EXPECT_TRUE(document.GetRoot().FirstChild("rawdata"));
    EXPECT_TRUE(ReadXmlRow(document.GetRoot(), row));
    EXPECT_TRUE(row.CustomData.IsEmpty());
}

TEST(XmlRows, ListsSayWhatBecameOfInstances) {
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    InstanceDataRow first, second;
    first.SOPClassUID = SOPClassValue("1.2.840.10008.5.1.4.1.1.1");
    first.SourceFile.SetValue("/images/a&b.dcm");
    first.TransferStatus.FromString("Success");
    instances.Insert(&first);
    instances.Insert(&second);
    const VornexTiXmlDocument document("<root/>");
    WriteXmlInstances(instances, document.GetRoot());
    const VornexTiXmlElement list = document.GetRoot().FirstChild("instances");
    EXPECT_EQ(list.NextChild().GetAttribute("status"), "Success");
    EXPECT_EQ(Fields(list.NextChild()), "class=1.2.840.10008.5.1.4.1.1.1\nfile=/images/a&b.dcm\n");

    DataCollection<InstanceDataRow*> read;
    ASSERT_TRUE(ReadXmlInstances(list, dataSet, read));
    ASSERT_EQ(read.GetCount(), 2u);
    const InstanceDataRow& row = **read.begin();
    EXPECT_EQ(row.GetRowType(), DataRowType::Instance);
    EXPECT_EQ(row.SourceFile.GetValue(), "/images/a&b.dcm");
    EXPECT_TRUE(row.TransferStatus.HasValue(TransferStatus::Success));
    EXPECT_EQ(GetXmlInstanceSopClass(list.NextChild()).GetValue(), SOPClass::ComputedRadiographyImageStorage);
    ASSERT_TRUE(ReadXmlInstances(list, dataSet, read, true));
    EXPECT_EQ(read.GetCount(), 1u);
}

TEST(XmlRows, RefusesRowsWithoutAnElement) {
    VornexReportDataRow report;
    const VornexTiXmlDocument document("<root/>");
    EXPECT_FALSE(WriteXmlRow(report, document.GetRoot()));
    EXPECT_FALSE(ReadXmlRow(document.GetRoot(), report));
    EXPECT_EQ(GetImageClassificationText(4), "Thin Slices");
    EXPECT_EQ(GetImageClassificationText(7), "Unknown");
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule
