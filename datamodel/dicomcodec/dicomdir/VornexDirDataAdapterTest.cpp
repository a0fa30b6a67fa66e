#include "datamodel/dicomcodec/dicomdir/VornexDirDataAdapter.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/dicomcodec/dicomdir/DescribePatients.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Testing::Quote;
using Testing::RunPython;
using Testing::RunTool;
using Testing::TempFolder;

// Two images, a raw data object and a presentation state of Anne, and a document of Hanako, whose name needs
// kanji. The folder gets a DICOMDIR of another toolkit.
void MakeFileSet(const TempFolder& folder) {
    RunPython(R"py(
import os, sys
import pydicom
from pydicom.dataset import Dataset, FileMetaDataset
from pydicom.uid import ExplicitVRLittleEndian, generate_uid

os.chdir(sys.argv[1])
os.mkdir('IMG')
studies = {'P1': generate_uid(), 'P2': generate_uid()}
series = {'P1': generate_uid(), 'P2': generate_uid()}

def make(name, sop_class, patient, number, **values):
    ds = Dataset()
    ds.file_meta = FileMetaDataset()
    ds.file_meta.MediaStorageSOPClassUID = ds.SOPClassUID = sop_class
    ds.file_meta.MediaStorageSOPInstanceUID = ds.SOPInstanceUID = generate_uid()
    ds.file_meta.TransferSyntaxUID = ExplicitVRLittleEndian
    if patient == 'P2':
        ds.SpecificCharacterSet = ['', 'ISO 2022 IR 87']
    ds.PatientName = {'P1': 'Doe^Anne', 'P2': 'Yamada^Hanako=\u5c71\u7530^\u82b1\u5b50'}[patient]
    ds.PatientID = patient
    ds.StudyInstanceUID, ds.SeriesInstanceUID = studies[patient], series[patient]
    ds.StudyDate, ds.StudyTime, ds.StudyID = '20240203', '101500', '7'
    ds.Modality, ds.SeriesNumber, ds.InstanceNumber = 'OT', 3, number
    ds.ContentDate, ds.ContentTime = '20240203', '101500'
    for keyword, value in values.items():
        setattr(ds, keyword, value)
    ds.is_little_endian, ds.is_implicit_VR = True, False
    ds.save_as(name, write_like_original=False)

pixels = dict(Rows=1, Columns=2, SamplesPerPixel=1, PhotometricInterpretation='MONOCHROME2',
              BitsAllocated=8, BitsStored=8, HighBit=7, PixelRepresentation=0, PixelData=b'ab')
make('IMG/0001', '1.2.840.10008.5.1.4.1.1.7', 'P1', 1, **pixels)
make('IMG/0002', '1.2.840.10008.5.1.4.1.1.7', 'P1', 2, **pixels)
make('IMG/RAW', '1.2.840.10008.5.1.4.1.1.66', 'P1', 3)
make('IMG/STATE', '1.2.840.10008.5.1.4.1.1.11.1', 'P1', 4, PresentationCreationDate='20240203',
     PresentationCreationTime='101500', ContentLabel='X')
make('IMG/PDF', '1.2.840.10008.5.1.4.1.1.104.1', 'P2', 1, DocumentTitle='Letter',
     MIMETypeOfEncapsulatedDocument='application/pdf', EncapsulatedDocument=b'%PDF')
)py",
              {folder.Path()});
    RunTool("cd " + Quote(folder.Path()) + " && dcmmkdir --recurse --input-directory .");
}

constexpr const char* fileSetTree =
    "P1 Doe^Anne\n"
    " 20240203101500 7\n"
    "  OT 3\n"
    "   1 IMG\\0001\n"
    "   2 IMG\\0002\n"
    "   3 IMG\\RAW\n"
    "P2 Yamada^Hanako=\u5c71\u7530^\u82b1\u5b50\n"
    " 20240203101500 7\n"
    "  OT 3\n"
    "   1 IMG\\PDF\n";

TEST(VornexDirDataAdapter, ReadsTheDirectoryOfAnotherToolkitAndWritesItAnew) {
    const TempFolder folder;
    MakeFileSet(folder);
    // Media are often mounted with names in lower case.
    std::filesystem::rename(folder.File("IMG"), folder.File("img"));

    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    const std::string path = folder.File("DICOMDIR");
    ASSERT_TRUE(VornexDirDataAdapter(path).Fill(dataSet, instances, {}));
    EXPECT_EQ(DescribePatients(dataSet), fileSetTree);
    ASSERT_EQ(instances.GetCount(), 4u);
    EXPECT_EQ(instances.First()->SourceFile.GetValue(), folder.File("img/0001"));
    EXPECT_TRUE(dynamic_cast<ImageDataRow*>(instances.First()));

    ASSERT_TRUE(VornexDirDataAdapter(path).WriteRows(instances));
    PatientDataSet again;
    ASSERT_TRUE(VornexDirDataAdapter(path).Fill(again, instances, {}));
    EXPECT_EQ(DescribePatients(again), fileSetTree);

    // Appending follows all links.
    std::filesystem::rename(folder.File("img"), folder.File("IMG"));
    RunTool("cd " + Quote(folder.Path()) + " && dcmmkdir --append IMG/STATE");
    EXPECT_EQ(RunPython("import sys, warnings; warnings.simplefilter('error', UserWarning)\n"
                        "from pydicom.fileset import FileSet\n"
                        "print(*sorted(i.ReferencedFileID[-1] for i in FileSet(sys.argv[1])\n"
                        "              if i.load().SOPInstanceUID == i.SOPInstanceUID))",
                        {path}),
              "0001 0002 PDF RAW STATE\n");
}

TEST(VornexDirDataAdapter, WritesTextsThatTheCharacterSetLacksInUtf8) {
    const TempFolder folder;
    PatientDataSet dataSet;
    const SOPClassValue sopClass(SOPClass::SecondaryCaptureImageStorage);
    PatientDataRow* const patient = dataSet.NewPatientRow();
    StudyDataRow* const study = dataSet.NewStudyRow();
    SeriesDataRow* const series = dataSet.NewSeriesRow(sopClass);
    InstanceDataRow* const instance = dataSet.NewInstanceRow(sopClass);
    patient->PatientsName.GetComponent(PersonNameComponent::FamilyName).SetText("\u0416\u0443\u043a");
    study->StudyDescription.SetText("plain");
    instance->ReferencedFileID.SetValue("A");
    instance->SpecificCharacterSet = MultiCharSetDataType(CharSet::IsoIr100);
    ASSERT_TRUE(dataSet.AddPatient(patient, false) && dataSet.AddStudy(patient, study, false) &&
                dataSet.AddSeries(study, series, false) &&
                dataSet.AddEquipment(series, dataSet.NewEquipmentRow(sopClass)) &&
                dataSet.AddInstance(series, instance, false));

    VornexDirDataAdapter adapter(folder.File("DICOMDIR"));
    EXPECT_FALSE(adapter.WriteRows({}));
    EXPECT_TRUE(folder.Names().empty());
    DataCollection<InstanceDataRow*> instances;
    instances.Insert(instance);
    ASSERT_TRUE(adapter.WriteRows(instances));
    EXPECT_EQ(
        RunPython("import sys, pydicom\n"
                  "for r in pydicom.dcmread(sys.argv[1]).DirectoryRecordSequence:\n"
                  "    print(r.DirectoryRecordType, r.get('SpecificCharacterSet'), r.get('PatientName'))",
                  {adapter.GetPath()}),
        "PATIENT ISO_IR 192 \u0416\u0443\u043a\n"
        "STUDY ISO_IR 100 None\n"
        "SERIES ISO_IR 100 None\n"
        "IMAGE ISO_IR 100 None\n");
}

TEST(VornexDirDataAdapter, BearsALastRecordThatClaimsTooMuch) {
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    ASSERT_TRUE(VornexDirDataAdapter(Testing::SampleFolder() + "/test_files/dicomdirtests/DICOMDIR-nooffset")
                    .Fill(dataSet, instances, {}));
    EXPECT_EQ(instances.GetCount(), 31u);
}

// Links and file IDs of a forged directory.
TEST(VornexDirDataAdapter, SurvivesForgedDirectories) {
    const TempFolder folder;
    MakeFileSet(folder);
    const std::string path = folder.File("DICOMDIR");
    RunPython(R"py(
import sys, pydicom
ds = pydicom.dcmread(sys.argv[1])
images = [r for r in ds.DirectoryRecordSequence if r.DirectoryRecordType == 'IMAGE']
# As long as the old ones, so that no record moves
images[0].ReferencedFileID = ['..', 'I', '001']
images[1].ReferencedFileID = '/etc/pwd'
for r in ds.DirectoryRecordSequence:
    if r.OffsetOfTheNextDirectoryRecord == 0:
        r.OffsetOfTheNextDirectoryRecord = ds.OffsetOfTheFirstDirectoryRecordOfTheRootDirectoryEntity
ds.save_as(sys.argv[1])
)py",
              {path});
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    ASSERT_TRUE(VornexDirDataAdapter(path).Fill(dataSet, instances, {}));
    EXPECT_EQ(instances.GetCount(), 4u);
    for (const InstanceDataRow* const instance : instances)
        EXPECT_EQ(instance->SourceFile.IsEmpty(), instance->IsKind(DataRowKind::Image));

    // Part of the files would be missing without a word.
    std::filesystem::resize_file(path, std::filesystem::file_size(path) - 100);
    EXPECT_FALSE(VornexDirDataAdapter(path).Fill(dataSet, instances, {}));
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
