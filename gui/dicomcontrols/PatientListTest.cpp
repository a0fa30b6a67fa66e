#include "gui/dicomcontrols/PatientList.h"

#include <gmock/gmock.h>
#include <wx/sizer.h>

#include <filesystem>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/PatientDataSetComparer.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "gui/dicomcontrols/InstanceList.h"
#include "loading/LoadImage.h"
#include "testing/TestSupport.h"
#include "testing/windows/WindowTest.h"

namespace DicomControls {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using Instance = wxPatientDataSetInstanceListCtrlItemDataBase;

class PatientListTest : public Testing::WindowTest {
  protected:
    PatientListTest() {
        Testing::RunPython(R"(
import sys
from pydicom.dataset import Dataset, FileMetaDataset
def save(name, patient, number, teeth=(), **attributes):
    d = Dataset()
    d.update(dict(SOPClassUID='1.2.840.10008.5.1.4.1.1.1.3', SOPInstanceUID=f'1.{patient}.3.{number}', Modality='IO',
                  StudyInstanceUID=f'1.{patient}', SeriesInstanceUID=f'1.{patient}.2', InstanceNumber=number, **attributes))
    d.PrimaryAnatomicStructureSequence = [Dataset() for tooth in teeth]
    for entry, tooth in zip(d.PrimaryAnatomicStructureSequence, teeth):
        entry.update(dict(CodeValue=tooth, CodingSchemeDesignator='SRT', CodeMeaning='tooth'))
    d.file_meta = FileMetaDataset()
    d.file_meta.TransferSyntaxUID = '1.2.840.10008.1.2.1'
    d.is_little_endian, d.is_implicit_VR = True, False
    d.save_as(f'{sys.argv[1]}/{name}', write_like_original=False)
first = dict(SpecificCharacterSet='ISO_IR 100', PatientName='Müller^Renée^M^Dr^Jr', PatientID='é1', PatientSex='F',
             PatientBirthDate='19700203', StudyDate='20240506', StudyID='S1', SeriesNumber=7)
save('a', 1, 2, ['T-54210', 'T-54280'], ImageComments='crème', **first)
save('b', 1, 10, ['T-54280'], **first)
save('c', 1, 1, **first)
save('d', 2, 1, SpecificCharacterSet='ISO_IR 192', PatientName='Yamada^Tarou=山田^太郎', PatientSex='M')
save('e', 3, 1, PatientID='3')
)",
                           {folder.Path()});
        dataSet.SetComparer(std::make_unique<DataModule::BasicPatientDataSetComparer>(false));
        for (const std::string& name : folder.Names())
            EXPECT_TRUE(LoadDataSetFromFile(dataSet, folder.File(name), false));
        frame->SetSizer(new wxBoxSizer(wxVERTICAL));
        frame->GetSizer()->Add(patients, 1, wxEXPAND);
        frame->GetSizer()->Add(instances, 1, wxEXPAND);
    }

    static std::vector<std::string> Texts(const wxListCtrl& list, long row) {
        std::vector<std::string> texts;
        for (int column = 0; column < list.GetColumnCount(); ++column)
            texts.push_back(list.GetItemText(row, column).utf8_string());
        return texts;
    }
    std::string InstanceNumbers() const {
        wxString numbers;
        for (long row = 0; row < instances->GetItemCount(); ++row)
            numbers += instances->GetItemText(row, Instance::InstanceNumber) + " ";
        return numbers.utf8_string();
    }

    Testing::TempFolder folder;
    DataModule::PatientDataSet dataSet;
    wxFrame* frame = NewFrame({1550, 300});
    wxPatientDataSetPatientListCtrl* patients = new wxPatientDataSetPatientListCtrl(frame);
    wxPatientDataSetInstanceListCtrl* instances = new wxPatientDataSetInstanceListCtrl(frame);
};

TEST_F(PatientListTest, ShowsDecodedNamesAndKeepsTheUsersSelection) {
    ASSERT_TRUE(patients->SetPatientDataSet(dataSet));
    ASSERT_EQ(patients->GetItemCount(), 3);
    EXPECT_THAT(Texts(*patients, 0),
                ElementsAre("Müller", "Renée", "M", "Dr", "Jr", "é1", "19700203", "'F' (Female)"));
    EXPECT_THAT(Texts(*patients, 1),
                ElementsAre("Yamada 山田", "Tarou 太郎", "", "", "", "", "", "'M' (Male)"));
    EXPECT_THAT(Texts(*patients, 2), ElementsAre("", "", "", "", "", "3", "", ""));
    EXPECT_EQ(patients->GetItemDataObject(0)->GetImage(), patients->FemaleImage);
    EXPECT_EQ(patients->GetItemDataObject(2)->GetImage(), patients->AnyPatientImage);
    EXPECT_EQ(patients->GetFirstSelected(), 0);

    patients->Select(0, false);
    patients->Select(2);
    EXPECT_TRUE(patients->AddPatient(patients->GetItemRow(0)));
    EXPECT_FALSE(patients->AddPatient(nullptr));
    patients->SortByColumn(5, -1);
    EXPECT_EQ(patients->GetSelectedItemCount(), 1);
    EXPECT_EQ(patients->GetItemRow(patients->GetFirstSelected())->PatientID.GetText(), "3");
}

TEST_F(PatientListTest, ListsTheInstancesOfAPatient) {
    std::filesystem::remove(folder.File("b"));
    ASSERT_TRUE(patients->SetPatientDataSet(dataSet));
    EXPECT_FALSE(instances->AddPatientInstances(nullptr, true));
    EXPECT_FALSE(instances->AddPatientInstances(dataSet.NewPatientRow(), true));
    ASSERT_TRUE(instances->AddPatientInstances(patients->GetItemRow(0), false));
    EXPECT_EQ(instances->GetSelectedItemCount(), 0);

    EXPECT_THAT(Texts(*instances, 0),
                ElementsAre("20240506", "S1", "7", HasSubstr("'IO' ("), "2", HasSubstr("1.2.840.10008.1.2.1"),
                            folder.File("a"), "", ::testing::Ne("")));
    const wxSortableListCtrlItemData& twoTeeth = *instances->GetItemDataObject(0);
    const wxSortableListCtrlItemData& oneTooth = *instances->GetItemDataObject(1);
    EXPECT_EQ(twoTeeth.GetImage(), instances->FileExistsImage);
    EXPECT_EQ(oneTooth.GetImage(), instances->FileMissingImage);
    EXPECT_EQ(twoTeeth.GetText(Instance::Comments).utf8_string(), "crème");
    EXPECT_THAT(twoTeeth.GetText(Instance::Teeth).utf8_string(), HasSubstr(") \\ 'T-54280'"));
    // Tooth 18 after tooth 11, though its code is the lower one
    EXPECT_EQ(twoTeeth.Compare(oneTooth, Instance::Teeth), 1);

    instances->SortByColumn(Instance::InstanceNumber, 1);
    EXPECT_EQ(InstanceNumbers(), "1 2 10 ");
    EXPECT_EQ(instances->GetItemRow(2)->SourceFile.GetValue(), folder.File("b"));
    ASSERT_TRUE(instances->AddPatientInstances(patients->GetItemRow(1), true));
    EXPECT_EQ(instances->GetFirstSelected(), 0);

    patients->SortByColumn(0, -1);
    Show(*frame);
    KeepPicture(*frame, "lists");
}

}  // namespace
}  // namespace DicomControls
