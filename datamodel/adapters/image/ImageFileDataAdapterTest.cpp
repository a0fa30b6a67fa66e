#include "datamodel/adapters/image/ImageFileDataAdapter.h"

#include <gtest/gtest.h>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/factory/AdapterFactory.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

// A grey image of 4 x 2 pixels with any description, as the maker's software wrote them.
constexpr const char* makeTiff = R"(
import struct, sys
path, description = sys.argv[1], bytes.fromhex(sys.argv[2])
pixels, first = bytes(range(8)), 8 + 2 + 10 * 12 + 4
tags = [(256, 3, 1, 4), (257, 3, 1, 2), (258, 3, 1, 8), (259, 3, 1, 1), (262, 3, 1, 1),
        (270, 2, len(description), first + len(pixels)), (273, 4, 1, first), (277, 3, 1, 1), (278, 3, 1, 2),
        (279, 4, 1, len(pixels))]
open(path, 'wb').write(b'II*\0' + struct.pack('<IH', 8, len(tags)) +
    b''.join(struct.pack('<HHII', *tag) for tag in tags) + bytes(4) + pixels + description))";

std::string Hex(const std::string& bytes) {
    std::string text;
    for (const char c : bytes)
        text += FormatHexadecimal(0x100u + static_cast<unsigned char>(c), false).substr(1);
    return text;
}

struct Filled {
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    bool result;

    Filled(int type, const std::string& path, const FillRequest& request = {})
        : result(CreateDataAdapter(type, path)->Fill(dataSet, instances, request)) {}
    ImageDataRow& Image() const { return dynamic_cast<ImageDataRow&>(*instances.First()); }
};

TEST(ImageFileDataAdapter, ReadsTheMakersTiff) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("sensor.tif");
    std::string block(354, '\0');
    block.replace(0, 12, "\x09T20210704of");
    block.replace(266, 4, "3638");
    block.replace(340, 8, "\xD9\xCE\xF7\x3C\xD9\xCE\xF7\x3C", 8);  // 0.03025 twice
    Testing::RunPython(makeTiff, {path, Hex(block)});

    const Filled filled(DataAdapterType::Tiff, path, {.options = FillOption::OneFrame});
    ASSERT_TRUE(filled.result);
    const auto& image = dynamic_cast<const IoImageDataRow&>(filled.Image());
    EXPECT_EQ(image.GetState(), DataRowState::Loaded);
    EXPECT_EQ(image.SOPClassUID.GetValue(), SOPClass::DigitalIntraoralXRayImageStorage_ForProcessing);
    EXPECT_EQ(image.AcquisitionDateAndTime.Format(DateTimeKind::Date), "20210704");
    EXPECT_FALSE(image.AcquisitionDateAndTime.HasTime());
    EXPECT_EQ(image.PrimaryAnatomicStructureSequence.GetAt(1).GetValue(), ToothNumber::T_38);
    EXPECT_EQ(image.ImageComments.GetText(), "of");
    EXPECT_EQ(image.ImagePixel.Frames.GetFrame(0)->GetFragment(0).ToByteString(),
              std::string("\0\1\2\3\4\5\6\7", 8));
    const auto& equipment = dynamic_cast<const DxEquipmentDataRow&>(*GetEquipmentOfInstance(&image));
    EXPECT_EQ(equipment.ManufacturersModelName.GetText(), "QVT Model B");
    EXPECT_EQ(equipment.ImagerPixelSpacing.GetAt(PixelAxes::Column).GetValue(), 0.03025);
    EXPECT_EQ(GetStudyOfInstance(&image)->StudyDescription.GetText(), "of");
}

TEST(ImageFileDataAdapter, ReadsAnyPageOfATiff) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("pages.tif");
    Testing::RunTool("convert -depth 8 -size 5x3 -set comment 'two pages' xc:red xc:blue " +
                     Testing::Quote(path));
    {
        const Filled filled(DataAdapterType::Tiff, path);
        ASSERT_TRUE(filled.result);
        ImageDataRow& image = filled.Image();
        EXPECT_EQ(image.GetRowType(), DataRowType::ScImage);
        EXPECT_EQ(image.ImageComments.GetText(), "two pages");
        EXPECT_EQ(image.NumberOfFrames.GetValue(), 2);
        EXPECT_EQ(image.FileMetaInformation.TransferSyntaxUID.GetValue(), TransferSyntax::Tiff);
        EXPECT_TRUE(image.ImagePixel.PhotometricInterpretation.HasValue(PhotometricInterpretation::RGB));
        EXPECT_EQ(image.ImagePixel.Frames.GetFrameCount(), 0u);
        const PatientDataRow* const patient = GetPatientOfInstance(&image);
        EXPECT_FALSE(patient->PatientsName.GetRepresentationItem(PersonNameComponent::GivenName).IsEmpty());
        EXPECT_EQ(patient->PatientsName.ToDisplayString(), "^");
        EXPECT_FALSE(CreateDataAdapter(DataAdapterType::Tiff, folder.File("copy.tif"))->WriteFile(image, 0));
    }
    const Filled second(DataAdapterType::Tiff, path,
                        {.options = FillOption::OneFrame, .frame = 1, .layout = Interlacing::Pixels});
    ASSERT_TRUE(second.result);
    EXPECT_EQ(second.Image().ImagePixel.Frames.GetFrame(1)->GetFragment(0).ToByteString().substr(0, 4),
              std::string("\0\0\xFF\0", 4));
    EXPECT_FALSE(Filled(DataAdapterType::Tiff, path, {.frame = 2}).result);
    EXPECT_FALSE(Filled(DataAdapterType::Tiff, folder.File("missing.tif")).result);
}

TEST(ImageFileDataAdapter, ReadsAllKindsOfJpeg) {
    const Testing::TempFolder folder;
    Testing::RunTool("cd " + Testing::Quote(folder.Path()) +
                     " && convert -size 16x8 gradient: -depth 8 a.jpg && convert a.jpg a.jp2");
    const std::string jpegLS = Testing::SampleFolder() + "/test_files/MR_small_jpeg_ls_lossless.dcm";
    Testing::RunPython(
        "import pydicom, sys; from pydicom.encaps import generate_pixel_data_frame as f; "
        "open(sys.argv[2], 'wb').write(next(f(pydicom.dcmread(sys.argv[1]).PixelData)))",
        {jpegLS, folder.File("a.jls")});
    for (const char* name : {"a.jpg", "a.jp2", "a.jls"}) {
        const Filled filled(DataAdapterType::Jpeg, folder.File(name), {.options = FillOption::AllFrames});
        ASSERT_TRUE(filled.result) << name;
        const ImageDataRow& image = filled.Image();
        EXPECT_EQ(image.GetRowType(), DataRowType::ScImage);
        EXPECT_TRUE(FrameCoversPixels(*image.ImagePixel.Frames.GetFrame(0))) << name;
        EXPECT_TRUE(image.LossyImageCompression.GetValue());
        EXPECT_TRUE(GetSeriesOfInstance(&image)->Modality.HasValue(Modality::OT));
        EXPECT_TRUE(dynamic_cast<const ScEquipmentDataRow&>(*GetEquipmentOfInstance(&image))
                        .ConversionType.HasValue(ConversionType::Workstation));
    }
    EXPECT_FALSE(Filled(DataAdapterType::Jpeg, folder.File("a.jpg"), {.frame = 1}).result);
    const Filled photograph(DataAdapterType::Jpeg, folder.File("a.jpg"),
                            {.sopClass = SOPClass::VLPhotographicImageStorage});
    ASSERT_TRUE(photograph.result);
    EXPECT_EQ(photograph.Image().GetRowType(), DataRowType::VlImage);
}

TEST(ImageFileDataAdapter, SurvivesDamagedFiles) {
    const Testing::TempFolder folder;
    Testing::RunTool("cd " + Testing::Quote(folder.Path()) +
                     " && convert -size 9x5 gradient: a.tif && convert a.tif a.jpg");
    const std::pair<int, const char*> files[] = {{DataAdapterType::Tiff, "a.tif"},
                                                 {DataAdapterType::Jpeg, "a.jpg"}};
    for (const auto& [type, name] : files) {
        const std::string whole = Testing::ReadBytes(folder.File(name)), path = folder.File("damaged");
        for (std::size_t i = 0; i < whole.size(); i += 3) {
            Testing::WriteBytes(path, whole.substr(0, i));
            const Filled cut(type, path, {.options = FillOption::OneFrame});
            EXPECT_EQ(cut.instances.IsEmpty(), !cut.result);
            std::string altered = whole;
            altered[i] = static_cast<char>(~altered[i]);
            Testing::WriteBytes(path, altered);
            Filled(type, path, {.options = FillOption::OneFrame});
        }
    }
}

TEST(ImageFileDataAdapter, WritesWhatOthersRead) {
    const Testing::TempFolder folder;
    const std::string source = folder.File("source.tif");
    Testing::RunTool("convert -size 16x8 gradient:red-blue -depth 8 " + Testing::Quote(source));
    const Filled filled(DataAdapterType::Tiff, source, {.options = FillOption::OneFrame});
    ASSERT_TRUE(filled.result);

    const std::string tiff = folder.File("copy.tif"), jpeg = folder.File("copy.jpg");
    // The transfer syntax that is asked for does not matter.
    EXPECT_TRUE(CreateDataAdapter(DataAdapterType::Tiff, tiff)->WriteFile(filled.Image(), 4));
    const std::string infos = Testing::RunTool("tiffinfo " + Testing::Quote(tiff));
    EXPECT_NE(infos.find("Image Width: 16 Image Length: 8"), std::string::npos) << infos;
    EXPECT_EQ(infos.find("Warning"), std::string::npos) << infos;
    Testing::RunTool("compare -metric AE " + Testing::Quote(source) + " " + Testing::Quote(tiff) + " null:");

    const auto adapter = CreateDataAdapter(DataAdapterType::Jpeg, jpeg);
    EXPECT_TRUE(adapter->Update(const_cast<PatientDataSet&>(filled.dataSet)));
    EXPECT_NE(Testing::RunTool("identify " + Testing::Quote(jpeg)).find("JPEG 16x8"), std::string::npos);

    const std::string before = Testing::ReadBytes(jpeg);
    {
        const Testing::FullDisk full(20);
        EXPECT_FALSE(adapter->WriteFile(filled.Image(), 0));
    }
    EXPECT_EQ(Testing::ReadBytes(jpeg), before);
    EXPECT_EQ(folder.Names(), (std::vector<std::string>{"copy.jpg", "copy.tif", "source.tif"}));
    EXPECT_FALSE(adapter->WriteRows({}));
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule
