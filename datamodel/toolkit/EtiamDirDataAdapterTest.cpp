#include "datamodel/toolkit/EtiamDirDataAdapter.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "datamodel/adapters/FileTypeDetection.h"
#include "datamodel/dicomcodec/dicomdir/DescribePatients.h"
#include "datamodel/dicomcodec/dicomdir/VornexDirDataAdapter.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

namespace fs = std::filesystem;
using Testing::Quote;
using Testing::ReadBytes;
using Testing::RunPython;
using Testing::RunTool;
using Testing::TempFolder;
using Testing::WriteBytes;

// Writes one small image for each line of the table: path, patient ID, name, study, series, instance number.
// The name of Taro stands in kanji in one file and in UTF-8 in the other.
void MakeImages(const TempFolder& folder) {
    RunPython(R"py(
import os, sys
from pydicom.dataset import Dataset, FileMetaDataset
from pydicom.uid import ExplicitVRLittleEndian, ImplicitVRLittleEndian, generate_uid

os.chdir(sys.argv[1])
uids = {}
taro = 'Yamada^Taro=\u5c71\u7530^\u592a\u90ce'
for path, patient, name, charset, study, series, number, colour in [
        ('image 1.dcm', 'P1', 'Doe^Jane', None, 'a', 'b', 1, False),
        ('IMG/0001', 'P1', 'Doe^Jane', None, 'a', 'b', 2, False),
        ('IMG/colour', 'P1', 'Doe^Jane', None, 'a', 'c', 1, True),
        ('IMG/T/one', 'P2', taro, ['', 'ISO 2022 IR 87'], 'd', 'e', 1, False),
        ('IMG/T/two', 'P2', taro, 'ISO_IR 192', 'd', 'e', 2, True)]:
    ds = Dataset()
    ds.file_meta = FileMetaDataset()
    ds.file_meta.MediaStorageSOPClassUID = ds.SOPClassUID = '1.2.840.10008.5.1.4.1.1.7'
    ds.file_meta.MediaStorageSOPInstanceUID = ds.SOPInstanceUID = generate_uid()
    ds.is_little_endian, ds.is_implicit_VR = True, number == 2
    ds.file_meta.TransferSyntaxUID = ImplicitVRLittleEndian if number == 2 else ExplicitVRLittleEndian
    if charset:
        ds.SpecificCharacterSet = charset
    ds.PatientName, ds.PatientID = name, patient
    ds.StudyInstanceUID = uids.setdefault(study, generate_uid())
    ds.SeriesInstanceUID = uids.setdefault(series, generate_uid())
    ds.StudyDate, ds.StudyTime, ds.StudyID = '20100203', '101500', '7'
    ds.AccessionNumber, ds.StudyDescription = 'A1', 'Control'
    ds.Modality, ds.SeriesNumber, ds.InstanceNumber = 'IO', 3, number
    ds.Rows, ds.Columns, ds.SamplesPerPixel = 1, 2, 3 if colour else 1
    ds.PhotometricInterpretation = 'RGB' if colour else 'MONOCHROME2'
    ds.BitsAllocated, ds.BitsStored, ds.HighBit, ds.PixelRepresentation = 8, 8, 7, 0
    if colour:
        ds.PlanarConfiguration = 0
    ds.PixelData = b'abcdef' if colour else b'ab'
    os.makedirs(os.path.dirname(path) or '.', exist_ok=True)
    ds.save_as(path, write_like_original=False)
)py",
              {folder.Path()});
}

bool Create(const TempFolder& folder, DicomDirProfile::Enum profile = DicomDirProfile::AnyNames) {
    return EtiamDirDataAdapter(folder.Path()).Execute(profile);
}

TEST(EtiamDirDataAdapter, ListsTheFilesOfAFolder) {
    const TempFolder folder;
    MakeImages(folder);
    WriteBytes(folder.File("notes.txt"), std::string(500, 'x'));
    WriteBytes(folder.File("DICOMDIR"), "an old one");
    fs::create_directory_symlink(folder.Path(), folder.File("loop"));
    ASSERT_TRUE(Create(folder));

    const std::string path = folder.File("DICOMDIR");
    EXPECT_EQ(DetectDataAdapterType(path), DataAdapterType::EtiamDir);
    EXPECT_EQ(RunPython(R"py(
import os, sys, warnings
warnings.simplefilter('error', UserWarning)
from pydicom.fileset import FileSet
for instance in FileSet(sys.argv[1]):
    assert instance.load().SOPInstanceUID == instance.SOPInstanceUID
    print(os.path.relpath(instance.path, os.path.dirname(sys.argv[1])), instance.PatientName)
)py",
                        {path}),
              "IMG/0001 Doe^Jane\n"
              "image 1.dcm Doe^Jane\n"
              "IMG/colour Doe^Jane\n"
              "IMG/T/one Yamada^Taro=\u5c71\u7530^\u592a\u90ce\n"
              "IMG/T/two Yamada^Taro=\u5c71\u7530^\u592a\u90ce\n");
    // The validator has nothing to say but that these are no names for a medium, and that our UIDs are
    // examples.
    EXPECT_EQ(RunTool("dciodvfy " + Quote(path) +
                      " 2>&1 | grep -vE 'Referenced File ID|example root|invalid data values'"),
              "BasicDirectory\n");

    constexpr const char* tree =
        "P1 Doe^Jane\n"
        " 20100203101500 7\n"
        "  IO 3\n"
        "   2 IMG\\0001\n"
        "   1 image 1.dcm\n"
        "  IO 3\n"
        "   1 IMG\\colour\n"
        "P2 Yamada^Taro=\u5c71\u7530^\u592a\u90ce\n"
        " 20100203101500 7\n"
        "  IO 3\n"
        "   1 IMG\\T\\one\n"
        "   2 IMG\\T\\two\n";
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    EXPECT_TRUE(EtiamDirDataAdapter(path).Fill(dataSet, instances, {}));
    EXPECT_EQ(DescribePatients(dataSet), tree);
    EXPECT_EQ(instances.First()->SourceFile.GetValue(), folder.File("IMG/0001"));
    EXPECT_TRUE(VornexDirDataAdapter(path).Fill(dataSet, instances, {}));
    EXPECT_EQ(DescribePatients(dataSet), tree);
}

TEST(EtiamDirDataAdapter, LeavesNothingOutSilently) {
    const TempFolder folder;
    MakeImages(folder);
    const std::string image = ReadBytes(folder.File("IMG/0001"));
    std::string withoutStudy = image;
    withoutStudy.replace(withoutStudy.find(std::string("\x20\0\x0D\0", 4)), 4,
                         std::string("\x20\0\x0C\0", 4));
    const struct {
        const char* name;
        std::string bytes;
    } cases[] = {
        {"IMG/cut", image.substr(0, image.size() - 1)},
        {"IMG/garbage", std::string(128, '\0') + "DICM" + std::string(100, 'x')},
        {"IMG/without study", withoutStudy},
        {"IMG/a\\b", image},
        {"DICOMDIR", image},
    };
    for (const auto& [name, bytes] : cases) {
        SCOPED_TRACE(name);
        WriteBytes(folder.File("DICOMDIR"), "an old one");
        WriteBytes(folder.File(name), bytes);
        const std::string old = ReadBytes(folder.File("DICOMDIR"));
        EXPECT_FALSE(Create(folder));
        EXPECT_EQ(ReadBytes(folder.File("DICOMDIR")), old);
        fs::remove(folder.File(name));
    }
    EXPECT_TRUE(Create(folder));

    const TempFolder empty;
    EXPECT_FALSE(Create(empty));
    EXPECT_TRUE(empty.Names().empty());
    EXPECT_FALSE(EtiamDirDataAdapter(empty.File("missing")).Execute(DicomDirProfile::AnyNames));
}

TEST(EtiamDirDataAdapter, TakesOnlyPortableFilesForMedia) {
    const TempFolder folder;
    MakeImages(folder);
    EXPECT_FALSE(Create(folder, DicomDirProfile::DentalCd));
    const TempFolder medium;
    fs::copy(folder.File("image 1.dcm"), medium.File("IMAGE_1"));
    EXPECT_TRUE(Create(medium, DicomDirProfile::DentalCd));
    fs::copy(folder.File("IMG/0001"), medium.File("IMPLICIT"));
    EXPECT_FALSE(Create(medium, DicomDirProfile::GeneralCd));
    EXPECT_TRUE(Create(medium));
}

TEST(EtiamDirDataAdapter, ReadsTheDirectoriesOfOthers) {
    const std::string samples = Testing::SampleFolder() + "/test_files/dicomdirtests/";
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    EXPECT_TRUE(EtiamDirDataAdapter(samples + "DICOMDIR-empty.dcm").Fill(dataSet, instances, {}));
    EXPECT_TRUE(instances.IsEmpty());
    for (const char* const name :
         {"DICOMDIR", "DICOMDIR-bigEnd", "DICOMDIR-implicit", "DICOMDIR-reordered"}) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(EtiamDirDataAdapter(samples + name).Fill(dataSet, instances, {}));
        const std::string tree = DescribePatients(dataSet);
        EXPECT_EQ(instances.GetCount(), 31u);
        ASSERT_TRUE(VornexDirDataAdapter(samples + name).Fill(dataSet, instances, {}));
        EXPECT_EQ(DescribePatients(dataSet), tree);
    }
    EXPECT_FALSE(EtiamDirDataAdapter(samples + "README.txt").Fill(dataSet, instances, {}));
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
