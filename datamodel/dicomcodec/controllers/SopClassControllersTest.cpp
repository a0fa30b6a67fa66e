#include "datamodel/dicomcodec/controllers/SopClassControllers.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "datamodel/core/rows/CtImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/VlImageDataRow.h"
#include "datamodel/dicomcodec/DicomFileDataAdapter.h"
#include "datamodel/dicomcodec/controllers/ControllerError.h"
#include "datamodel/dicomcodec/controllers/NewInstance.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Id = AttributeId;
using IntraOral = NewInstance<IoImageDataRow, IoSeriesDataRow, DxEquipmentDataRow>;

constexpr auto ioClass = SOPClass::DigitalIntraoralXRayImageStorage_ForProcessing;

// What was found about one attribute: "default" or "empty" for a missing value, "wrong", and the text.
std::vector<std::string> GetReports(DicomFileDataController& controller, int attributeId) {
    std::vector<std::string> reports;
    for (const auto& error : controller.GetErrors().GetAll()) {
        const auto& found = dynamic_cast<const DicomDataControllerError&>(*error);
        if (found.GetAttributeId() != attributeId) continue;
        const bool isWrong = found.GetKind() == DataErrorKind::WrongValue;
        const bool isEmpty = found.GetKind() == DataErrorKind::AttributeMissingEmptyUsed;
        reports.push_back((isWrong ? "wrong " : isEmpty ? "empty " : "default ") + found.GetText());
    }
    return reports;
}

TEST(Controllers, CompleteWhatEveryFileNeeds) {
    NewInstance<InstanceDataRow> rows(SOPClass::GrayscaleSoftcopyPresentationStateStorageSOPClass);
    const auto controller =
        CreateFileDataController(SOPClass::GrayscaleSoftcopyPresentationStateStorageSOPClass);
    rows.series.RelatedSeriesSequence.Item(0).SeriesInstanceUID.SetValue("1.2");
    rows.instance.FileMetaInformation.MediaStorageSOPInstanceUID.SetValue("1.2.3");
    ASSERT_TRUE(controller->PrepareInstance(rows.instance) && controller->PrepareSeries(rows.series) &&
                controller->PrepareEquipment(rows.equipment) && controller->PrepareStudy(rows.study) &&
                controller->PreparePatient(rows.patient));

    const std::string uid = rows.instance.SOPInstanceUID.GetValue();
    EXPECT_FALSE(rows.instance.SOPInstanceUID.IsEmpty());
    EXPECT_EQ(rows.instance.FileMetaInformation.MediaStorageSOPInstanceUID.GetValue(), uid);
    EXPECT_THAT(GetReports(*controller, Id::SOPInstanceUID), ElementsAre("default " + uid));
    EXPECT_THAT(GetReports(*controller, Id::MediaStorageSOPInstanceUID), ElementsAre("wrong 1.2.3"));
    EXPECT_THAT(GetReports(*controller, Id::StudyInstanceUID),
                ElementsAre("empty (within (0008,1250) RelatedSeriesSequence)",
                            "default " + rows.study.StudyInstanceUID.GetValue()));
    EXPECT_THAT(GetReports(*controller, Id::PatientsSex), ElementsAre("default O"));
    EXPECT_THAT(GetReports(*controller, Id::StudyID), IsEmpty());
    EXPECT_TRUE(rows.study.StudyID.IsEmpty() && rows.study.StudyID.IsModified());
}

TEST(Controllers, WriteALineForEachFinding) {
    const DicomDataControllerError error(DataErrorSeverity::Error, DataErrorKind::WrongValue, Id::PixelData,
                                         {});
    const std::string line = error.ToString(";");
    EXPECT_THAT(line, testing::EndsWith(";(7fe0,0010);PixelData" + std::string(41, ' ') + ";"));
}

TEST(Controllers, LeaveAloneWhatTheFileHas) {
    IntraOral rows(ioClass);
    SetPixels(rows.instance.ImagePixel, 16, 12);
    const auto controller = CreateFileDataController(ioClass);
    controller->SetPresenceTest([](int attributeId) { return attributeId != Id::PositionerType; });
    EXPECT_TRUE(controller->PrepareInstance(rows.instance));
    EXPECT_EQ(controller->GetErrors().GetAll().size(), 1u);
    EXPECT_THAT(GetReports(*controller, Id::PositionerType), ElementsAre("default NONE"));
}

TEST(Controllers, TakeTheSideFromTheTeeth) {
    constexpr struct {
        ToothNumber::Enum teeth[2];
        Laterality::Enum side;
    } cases[] = {
        {{ToothNumber::T_14, ToothNumber::T_15}, Laterality::Right},
        {{ToothNumber::T_36, ToothNumber::T_37}, Laterality::Left},
        {{ToothNumber::T_11, ToothNumber::T_21}, Laterality::Both},
        {{ToothNumber::T_11, ToothNumber::Unknown}, Laterality::Unpaired},
    };
    for (const auto& [teeth, side] : cases) {
        IntraOral rows(ioClass);
        NewInstance<ScImageDataRow, SeriesDataRow, ScEquipmentDataRow> capture(
            SOPClass::SecondaryCaptureImageStorage);
        for (unsigned int i = 0; i < 2; ++i) {
            rows.instance.PrimaryAnatomicStructureSequence.Item(i).SetValue(teeth[i]);
            capture.instance.PrimaryAnatomicStructureSequence.Item(i).SetValue(teeth[i]);
        }
        SetPixels(rows.instance.ImagePixel, 16, 12);
        rows.series.Laterality.SetValue(Laterality::Left);
        const auto controller = CreateFileDataController(ioClass);
        EXPECT_TRUE(controller->PrepareInstance(rows.instance));
        EXPECT_EQ(rows.instance.ImageLaterality.GetValue(), side);
        EXPECT_TRUE(rows.series.Laterality.IsEmpty());

        SetPixels(capture.instance.ImagePixel, 8, 8);
        capture.series.Laterality.SetValue(Laterality::Both);
        EXPECT_TRUE(CreateFileDataController(SOPClass::SecondaryCaptureImageStorage)
                        ->PrepareInstance(capture.instance));
        // Teeth on both sides leave the series without one. Unknown teeth change nothing.
        const auto expected = side == Laterality::Unpaired ? Laterality::Both
                              : side == Laterality::Both   ? Laterality::Unknown
                                                           : side;
        EXPECT_EQ(capture.series.Laterality.GetValue(), expected);

        rows.instance.ImageLaterality.SetValue(Laterality::Left);
        EXPECT_TRUE(controller->PrepareInstance(rows.instance));
        EXPECT_EQ(rows.instance.ImageLaterality.GetValue(),
                  side == Laterality::Unpaired ? Laterality::Left : side);
    }
}

TEST(Controllers, FillInDigitalXRays) {
    IntraOral rows(ioClass);
    SetPixels(rows.instance.ImagePixel, 16, 12);
    rows.instance.ImagePixel.HighBit.Clear();
    for (unsigned int i = 0; i < 15; ++i) rows.instance.ImageToEquipmentMappingMatrix.Item(i).SetValue(1);
    const auto controller = CreateFileDataController(ioClass);
    ASSERT_TRUE(controller->PrepareInstance(rows.instance) && controller->PrepareSeries(rows.series));
    EXPECT_EQ(rows.instance.ImageType.ToString(), "ORIGINAL\\PRIMARY\\");
    EXPECT_EQ(rows.instance.LossyImageCompression.ToString(), "00");
    EXPECT_EQ(rows.instance.BurnedInAnnotation.ToString(), "NO");
    EXPECT_EQ(rows.instance.AnatomicRegionSequence.GetValue(), AnatomicRegion::JawRegion);
    EXPECT_TRUE(rows.instance.ImageToEquipmentMappingMatrix.IsEmpty());
    EXPECT_EQ(rows.instance.ImagePixel.HighBit.GetValue(), 11);
    EXPECT_EQ(rows.instance.ImagePixel.VOILUT.Windows.GetAt(0).Center.GetValue(), 2048);
    EXPECT_EQ(rows.instance.ImagePixel.VOILUT.Windows.GetAt(0).Width.GetValue(), 4096);
    EXPECT_EQ(rows.series.Modality.GetValue(), Modality::IO);

    // Rows of another kind, and no pixels.
    NewInstance<CtImageDataRow, CtSeriesDataRow> slice(SOPClass::CTImageStorage);
    EXPECT_FALSE(controller->PrepareSeries(slice.series));
    EXPECT_FALSE(controller->PrepareInstance(slice.instance));
    EXPECT_FALSE(CreateFileDataController(SOPClass::CTImageStorage)->PrepareInstance(slice.instance));
}

TEST(Controllers, KeepThePictureWhenTheRescaleChanges) {
    IntraOral rows(ioClass);
    ImagePixelDataType& pixel = rows.instance.ImagePixel;
    SetPixels(pixel, 16, 12);
    pixel.ModalityLUT.Rescale.RescaleIntercept.SetValue(-100);
    pixel.ModalityLUT.Rescale.RescaleSlope.SetValue(2);
    pixel.VOILUT.Windows.Item(0).Center.SetValue(1900);
    pixel.VOILUT.Windows.Item(0).Width.SetValue(500);
    const auto controller = CreateFileDataController(ioClass);
    EXPECT_TRUE(controller->PrepareInstance(rows.instance));
    EXPECT_TRUE(pixel.ModalityLUT.Rescale.RescaleSlope.HasValue(1));
    EXPECT_EQ(pixel.VOILUT.Windows.GetAt(0).Center.GetValue(), 1000);
    EXPECT_EQ(pixel.VOILUT.Windows.GetAt(0).Width.GetValue(), 250);
    EXPECT_THAT(GetReports(*controller, Id::RescaleIntercept), ElementsAre(testing::StartsWith("wrong -1")));

    NewInstance<CtImageDataRow, CtSeriesDataRow> slice(SOPClass::CTImageStorage);
    SetPixels(slice.instance.ImagePixel, 16, 12);
    slice.instance.ImagePixel.ModalityLUT.Rescale = pixel.ModalityLUT.Rescale;
    slice.instance.ImageType.FromString("DERIVED\\PRIMARY\\VOLUME\\MPR");
    EXPECT_TRUE(CreateFileDataController(SOPClass::CTImageStorage)->PrepareInstance(slice.instance));
    EXPECT_TRUE(slice.instance.ImagePixel.ModalityLUT.Rescale.RescaleIntercept.HasValue(0));
    EXPECT_EQ(slice.instance.ImagePixel.ModalityLUT.Rescale.RescaleType.ToString(), "HU");
    EXPECT_EQ(slice.instance.ImageType.ToString(), "DERIVED\\PRIMARY\\AXIAL");
}

TEST(Controllers, WriteColoursInTheOrderThatTheFileNames) {
    NewInstance<VlImageDataRow> photo(SOPClass::VLPhotographicImageStorage);
    ImagePixelDataType& pixel = photo.instance.ImagePixel;
    SetPixels(pixel, 8, 8, 3, PhotometricInterpretation::RGB);
    PointerDataType bytes;
    bytes.SetBytes("abcdefghijklmnopqr");
    pixel.Frames.GetFrame(0)->SetBuffer(0, bytes);
    const Testing::TempFolder folder;
    const std::string path = folder.File("photo.dcm");
    for (const auto planar : {PlanarConfiguration::Unknown, PlanarConfiguration::ByPlane}) {
        pixel.PlanarConfiguration.Clear();
        if (planar != PlanarConfiguration::Unknown) pixel.PlanarConfiguration.SetValue(planar);
        ASSERT_TRUE(
            DicomFileDataAdapter(path).WriteFile(photo.instance, TransferSyntax::ExplicitVRLittleEndian));
        EXPECT_EQ(Testing::RunPython("import sys, pydicom\n"
                                     "print(pydicom.dcmread(sys.argv[1]).pixel_array.tobytes().decode())",
                                     {path}),
                  "abcdefghijklmnopqr\n");
    }
    // Colours that the samples cannot have.
    pixel.SamplesPerPixel.SetValue(1);
    EXPECT_FALSE(
        DicomFileDataAdapter(path).WriteFile(photo.instance, TransferSyntax::ExplicitVRLittleEndian));
}

TEST(Controllers, ConfessLossyCompression) {
    IntraOral rows(ioClass);
    SetPixels(rows.instance.ImagePixel, 8, 8);
    const Testing::TempFolder folder;
    const std::string path = folder.File("lossy.dcm");
    ASSERT_TRUE(DicomFileDataAdapter(path).WriteFile(rows.instance, TransferSyntax::JPEGBaseline_Process1));
    EXPECT_THAT(Testing::RunTool("dcmdump +P 0028,2110 " + Testing::Quote(path)), testing::HasSubstr("[01]"));
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
