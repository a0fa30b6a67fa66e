#include "processing/chain/ConfigureImageProcessor.h"

#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/dicomcodec/controllers/NewInstance.h"
#include "loading/LoadImage.h"
#include "processing/algorithms/InfosIntraOral.h"
#include "processing/chain/ChainTesting.h"
#include "testing/TestSupport.h"

namespace {

using namespace BrelmontDental::DataModule;

std::string Collect(int family, const InstanceDataRow& row, const ImageInfos& infos = {}) {
    std::vector<StepOverrider> overrides;
    ApplyStepOverrides(family, row, overrides, Step::LUTJOBS, infos);
    std::string text;
    for (const StepOverrider& item : overrides) text += item.parameter + "=" + item.value + " ";
    return text;
}

TEST(StepOverrides, OfExtraOralImages) {
    NewInstance<DxImageDataRow, DxSeriesDataRow, DxEquipmentDataRow> rows(
        SOPClass::DigitalXRayImageStorage_ForProcessing);
    rows.instance.ImagePixel.PhotometricInterpretation.SetValue(PhotometricInterpretation::Monochrome2);
    rows.instance.Vornex_ProgramNumber.SetValue(3);
    for (const int i : {0, 1}) {
        rows.instance.Vornex_ImageZones.Item(i).Position.SetValue(100 + 200 * i);
        rows.instance.Vornex_ImageZones.Item(i).Width.SetValue(40 - 15 * i);
    }
    EXPECT_EQ(Collect(DeviceFamily::PANOV5, rows.instance),
              "ROI_ITEM=100#40 ROI_ITEM=300#25 MONOCHROMETYPE=2 ");
    EXPECT_EQ(Collect(DeviceFamily::PANOV2, rows.instance), "MONOCHROMETYPE=2 ");
    EXPECT_EQ(Collect(DeviceFamily::CEPHV3, rows.instance), "MONOCHROMETYPE=2 PROGNUMBER=3 ");
}

TEST(StepOverrides, OfSensors) {
    NewInstance<IoImageDataRow, DxSeriesDataRow, DxEquipmentDataRow> rows(
        SOPClass::DigitalIntraoralXRayImageStorage_ForProcessing);
    EXPECT_EQ(Collect(DeviceFamily::QVT_7, rows.instance),
              "MONOCHROMETYPE=1 PIXELPADDINGVALUE=-1 DARKVALUE=0 SATURATIONVALUE=4095 ");
    EXPECT_EQ(Collect(DeviceFamily::KNOWN_IO, rows.instance), "MONOCHROMETYPE=1 ");

    rows.instance.ImagePixel.PhotometricInterpretation.SetValue(PhotometricInterpretation::Monochrome1);
    rows.instance.Vornex_DarkValue.SetValue(12);
    const int cases[][3] = {
        {12, 10, 4085}, {12, 5000, -1}, {12, -2147483647, -1}, {99, 10, 65525}, {-3, 1, 0}};
    for (const auto& [bits, padding, expected] : cases) {
        rows.instance.ImagePixel.BitsStored.SetValue(bits);
        rows.equipment.PixelPaddingValue.SetValue(padding);
        EXPECT_EQ(Collect(DeviceFamily::QVT_7, rows.instance),
                  "MONOCHROMETYPE=1 PIXELPADDINGVALUE=" + std::to_string(expected) +
                      " DARKVALUE=12 SATURATIONVALUE=0 ");
    }
}

// A file as another program writes it.
constexpr const char* kWriteSensorImage = R"(
import sys, numpy, pydicom
d = pydicom.Dataset()
d.SOPClassUID = '1.2.840.10008.5.1.4.1.1.1.3.1'
d.SOPInstanceUID, d.SeriesInstanceUID, d.StudyInstanceUID = '1.2.3.1', '1.2.3.2', '1.2.3.3'
d.PatientID, d.Modality, d.ManufacturerModelName = '1', 'IO', sys.argv[2]
d.DetectorManufacturerModelName = sys.argv[2]
d.Rows, d.Columns, d.SamplesPerPixel, d.PhotometricInterpretation = 80, 96, 1, 'MONOCHROME2'
d.BitsAllocated, d.BitsStored, d.HighBit, d.PixelRepresentation = 16, 12, 11, 0
d.ImagerPixelSpacing = [0.02, 0.02]
d.add_new(0x00090011, 'LO', 'VORNEX')
d.add_new(0x0009111D, 'SL', [5] * 8)
d.add_new(0x00091133, 'SS', 12)
d.add_new(0x00278026, 'LO', '1.0.4.0 ')
d.PixelData = (numpy.arange(80 * 96) // 3 + 500).astype('<u2').tobytes()
d.file_meta = pydicom.dataset.FileMetaDataset()
d.file_meta.TransferSyntaxUID = pydicom.uid.ExplicitVRLittleEndian
d.is_little_endian, d.is_implicit_VR = True, False
d.save_as(sys.argv[1], write_like_original=False)
)";

TEST(StepOverrides, ComeFromTheFileAndOutlastAReturnToTheDefaults) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("sensor.dcm");
    Testing::RunPython(kWriteSensorImage, {path, "QVT 7"});
    BDImage image;
    PatientDataSet dataSet;
    ImageInfos infos;
    ImageProcessorSdk processor(GetBufferTools());
    EXPECT_FALSE(ReprocessImage(dataSet, image, processor, nullptr, "", 0));
    ASSERT_TRUE(LoadImageFile(path, image, 0, 0, true, &infos, &dataSet));
    ASSERT_TRUE(ReprocessImage(dataSet, image, processor, nullptr, "", 0));
    ASSERT_EQ(processor.GetDeviceFamily(), DeviceFamily::QVT_7);
    BDImage original;
    ASSERT_TRUE(processor.Update(false) && processor.GetProcessedImage()->CloneTo(original));

    EXPECT_TRUE(processor.SetStepParameters(Step::LUTJOBS, Id::QVT7DEJ, true, -1) &&
                processor.SetStepParameters(Step::COLORS, Id::GAMMA, true, 50) &&
                processor.SetStepParameter(Step::PREPROCESSING, Id::ROTATE_90R, true, nullptr) &&
                processor.SetStepParameter(Step::LUTJOBS, Id::QVT7PERIO, true, nullptr) &&
                processor.SetStepParameterEx(Step::LUTJOBS, 1000, 2000) && processor.RestoreDefaults());
    EXPECT_TRUE(processor.GetProcessedImage()->IsEqual(original));
    for (const int job : {Id::QVT7PERIO, Id::QVT7DEJ}) {
        const auto& values = dynamic_cast<InfosQVT&>(*processor.GetStepAlgorithmInfos(Step::LUTJOBS, job));
        EXPECT_EQ(values.GetDarkValue(), 12);
        EXPECT_EQ(values.GetValues(), std::vector<int>(8, 5));
        EXPECT_EQ(values.GetMonochromeType(), 2);
        EXPECT_EQ(values.GetImagerPixelSizeY(), 0.02f);
        EXPECT_EQ(values.GetType(), 0);
    }

    CrImageDataRow plate;
    plate.Vornex_YELM6EnhancedLUT.SetValue(257);
    EXPECT_EQ(Collect(DeviceFamily::CRIOV2, plate, infos),
              "MONOCHROMETYPE=1 TAVISKEXTENSIONCODE=257 TAVISKVERSIONNUMBER=1.0.4.0 ");
    EXPECT_EQ(Collect(DeviceFamily::CRIO, plate, infos), "MONOCHROMETYPE=1 ");
}

}  // namespace
