// The panels with their fields and dialogs, used with mouse and keys; pydicom reads what is saved.

#include "apps/editor/MordalTabCtrl.h"

#include <gmock/gmock.h>
#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/combo.h>
#include <wx/combobox.h>
#include <wx/dialog.h>
#include <wx/textctrl.h>

#include <ctime>

#include "gui/controls/WxText.h"
#include "testing/DicomFiles.h"
#include "testing/TestSupport.h"
#include "testing/windows/WindowTest.h"

namespace Editor {
namespace {

using namespace Testing;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

enum Id : int {
    PatientId = 10001,
    Name = 10003,
    BirthDate = 10005,
    Sex = 10007,
    StudyId = 10009,
    AccessionNumber = 10011,
    StudyDate = 10013,
    StudyDescription = 10015,
    StudyUid = 10018,
    GenerateStudyUid = 10019,
    FamilyName = 10029,
    GivenName = 10030,
    DialogDate = 10036,
    DialogTime = 10038,
    SeriesDescription = 10040,
    Modality = 10042,
    SeriesNumber = 10044,
    SeriesDate = 10046,
    SeriesUid = 10048,
    GenerateSeriesUid = 10049,
    Manufacturer = 10051,
    ModelName = 10053,
    SerialNumber = 10055,
    InstitutionName = 10057,
    InstitutionAddress = 10059,
    DepartmentName = 10061,
    StationName = 10063,
    Comments = 10064,
    RemoveIcon = 10068,
    ConvertLut = 10069,
};

// The window itself, or the first one of that class in it.
template <typename T>
T& PartOf(wxWindow& window) {
    for (wxWindow* const child : window.GetChildren())
        if (auto* const part = dynamic_cast<T*>(child)) return *part;
    return dynamic_cast<T&>(window);
}

class MordalTabCtrlTest : public WindowTest {
  protected:
    MordalTabCtrlTest() { MakeRichDicomFile(source); }

    // The statements change the data set ds of the source first.
    void Open(const std::string& statements = {}) {
        if (!statements.empty())
            RunPython("import sys, pydicom\nds = pydicom.dcmread(sys.argv[1])\n" + statements +
                          "\nds.save_as(sys.argv[1])",
                      {source});
        tabs = new MordalTabCtrl(NewFrame({700, 500}), wxID_ANY);
        ASSERT_TRUE(tabs->Load(FromPathBytes(source)));
        Show(*tabs);
    }
    // Turns to its tab.
    wxWindow& Field(Id id) {
        wxWindow* const field = tabs->FindWindow(id);
        tabs->SetSelection(static_cast<size_t>(tabs->FindPage(field->GetParent())));
        Settle();
        return *field;
    }
    std::string Shown(Id id) { return PartOf<wxTextCtrl>(*tabs->FindWindow(id)).GetValue().utf8_string(); }
    bool IsTicked(Id id) { return PartOf<wxCheckBox>(*tabs->FindWindow(id)).IsChecked(); }
    void ClickBox(Id id) { Click(PartOf<wxCheckBox>(Field(id)), {8, 8}); }
    static void TypeOver(wxWindow& field, const std::string& text) {
        auto& control = PartOf<wxTextCtrl>(field);
        control.SetFocus();
        Settle();
        control.SelectAll();
        PressKey(WXK_DELETE);
        TypeText(text);
    }
    void UseDialogOf(Id id, std::function<void(wxDialog&)> use) {
        UseDialog(std::move(use));
        Click(PartOf<wxButton>(Field(id)));
    }
    void PickNext(Id id, int key) {
        PartOf<wxComboBox>(Field(id)).SetFocus();
        Settle();
        PressKey(key);
    }
    bool Save() { return tabs->Save(FromPathBytes(copy)); }
    // The values of these attributes in the saved file, with | between them.
    std::string ReadSaved(const std::string& keywords) {
        return RunPython(
            "import sys, warnings, pydicom\nwarnings.simplefilter('ignore')\nds = "
            "pydicom.dcmread(sys.argv[1])\n"
            "print(*[ds.get(name, 'absent') for name in sys.argv[2].split()], sep='|', end='')",
            {copy, keywords});
    }

    TempFolder folder;
    const std::string source = folder.File("source.dcm");
    const std::string copy = folder.File("copy.dcm");
    MordalTabCtrl* tabs = nullptr;
};

TEST_F(MordalTabCtrlTest, EveryTextFieldReachesItsAttribute) {
    struct Case {
        Id field;
        std::string keyword, typed, saved;
    };
    const Case cases[] = {
        {PatientId, "PatientID", "a\\b", "ab"},
        {StudyId, "StudyID", "c", "c"},
        {AccessionNumber, "AccessionNumber", "d", "d"},
        {StudyDescription, "StudyDescription", "e\nf", "ef"},
        {StudyUid, "StudyInstanceUID", "1.9", "1.9"},
        {SeriesDescription, "SeriesDescription", "g^", "g^"},
        {SeriesNumber, "SeriesNumber", " 12b", "12"},
        {Manufacturer, "Manufacturer", "h", "h"},
        {ModelName, "ManufacturerModelName", "i", "i"},
        {SerialNumber, "DeviceSerialNumber", "j", "j"},
        {InstitutionName, "InstitutionName", "", ""},
        {InstitutionAddress, "InstitutionAddress", "k\\l", "k\\l"},
        {DepartmentName, "InstitutionalDepartmentName", "m", "m"},
        {StationName, "StationName", "n", "n"},
        {Comments, "ImageComments", "o\np", "o\np"},
    };
    Open();
    std::string keywords, saved;
    for (const Case& c : cases) {
        TypeOver(Field(c.field), c.typed);
        keywords += c.keyword + " ";
        saved += c.saved + "|";
    }
    Click(Field(GenerateSeriesUid));
    ASSERT_TRUE(Save());
    EXPECT_NE(Shown(SeriesUid), "1.2.3.1");
    EXPECT_EQ(ReadSaved(keywords + "SeriesInstanceUID"), saved + Shown(SeriesUid));
    EXPECT_EQ(ListDicomDifferences(source, copy).size(), std::size(cases) + 2);
}

TEST_F(MordalTabCtrlTest, UntickingBringsBackTheLoadedValueAndWritesNothing) {
    Open("ds.PatientSex = 'M'");
    EXPECT_EQ(Shown(DepartmentName), "Röntgen");
    TypeOver(Field(DepartmentName), "x");
    Click(Field(GenerateStudyUid));
    PickNext(Sex, WXK_UP);
    UseDialogOf(Name, [](wxDialog& dialog) { TypeOver(*dialog.FindWindow(FamilyName), "x\n"); });
    UseDialogOf(BirthDate, [](wxDialog& dialog) { Click(*dialog.FindWindow(wxID_OK)); });
    EXPECT_EQ(Shown(Name), "x Rüdiger");
    EXPECT_EQ(Shown(BirthDate).size(), 10u);

    for (const Id id : {DepartmentName, StudyUid, Sex, Name, BirthDate}) {
        EXPECT_TRUE(IsTicked(id)) << id;
        ClickBox(id);
        EXPECT_FALSE(IsTicked(id)) << id;
    }
    EXPECT_THAT((std::vector{Shown(DepartmentName), Shown(StudyUid), Shown(Name), Shown(BirthDate)}),
                ElementsAre("Röntgen", "1.2.3", "Äneas Rüdiger", ""));
    EXPECT_EQ(PartOf<wxComboBox>(Field(Sex)).GetValue(), "'M' (Male)");
    ASSERT_TRUE(Save());
    EXPECT_THAT(ListDicomDifferences(source, copy), ElementsAre("00080018"));
}

TEST_F(MordalTabCtrlTest, NothingIsInventedOrLostByTickingAlone) {
    Open("ds.Modality, ds.PatientID, ds.PatientName = 'NEW', 'a\\\\b', 'A^B=C^D'\ndel ds.StudyInstanceUID");
    EXPECT_THAT((std::vector{Shown(StudyUid), Shown(SeriesNumber), Shown(SeriesDate)}), testing::Each(""));
    EXPECT_EQ(PartOf<wxComboBox>(Field(Sex)).GetValue(), "'' (Unknown)");
    for (const Id id : {PatientId, Name, BirthDate, Sex, StudyDate, Modality, SeriesDate, InstitutionName}) {
        ClickBox(id);
        EXPECT_TRUE(IsTicked(id)) << id;
    }
    ASSERT_TRUE(Save());
    EXPECT_THAT(ListDicomDifferences(source, copy), ElementsAre("00080018"));
}

TEST_F(MordalTabCtrlTest, TheSortedListsStoreTheTermThatIsPicked) {
    Open();
    for (const Id id : {Sex, Modality}) {
        auto& list = PartOf<wxComboBox>(Field(id));
        const wxString before = list.GetValue();
        const wxSize size = list.GetSize();
        for (const int x : {size.x / 2, size.x - 10}) TurnWheel(list, -1, {x, size.y / 2});
        EXPECT_EQ(list.GetValue(), before);
        EXPECT_FALSE(IsTicked(id));
    }
    PickNext(Sex, WXK_DOWN);
    PickNext(Modality, WXK_UP);
    const std::string modality =
        PartOf<wxComboBox>(Field(Modality)).GetValue().AfterFirst('\'').BeforeFirst('\'').utf8_string();
    ASSERT_TRUE(Save());
    EXPECT_NE(modality, "PX");
    EXPECT_EQ(ReadSaved("PatientSex Modality"), "F|" + modality);
}

TEST_F(MordalTabCtrlTest, ANameNeedsAFamilyNameAndHasAtMost64Characters) {
    Open("ds.PatientName = 'Old^Name=Older^Name'");
    const wxString greek(wxUniChar(0x3B1), 60);
    UseDialogOf(Name, [&](wxDialog& dialog) {
        auto& family = PartOf<wxTextCtrl>(*dialog.FindWindow(FamilyName));
        AnswerDialog(wxID_OK);
        TypeOver(family, "\n");
        // As if pasted.
        family.WriteText("=" + greek + "\\");
        Settle();
        EXPECT_EQ(family.GetValue(), greek);
        AnswerDialog(wxID_OK);
        PressKey(WXK_RETURN);
        EXPECT_TRUE(dialog.IsModal());
        TypeOver(*dialog.FindWindow(GivenName), "A^n=n\n");
    });
    EXPECT_THAT(DialogTexts(), ElementsAre("Person Name Properties",
                                           StartsWith("Family Name field can't be empty"), HasSubstr("64")));
    ASSERT_TRUE(Save());
    EXPECT_EQ(ReadSaved("PatientName"), greek.utf8_string() + "^Ann");
}

TEST_F(MordalTabCtrlTest, TheDateDialogTakesOnlyRealDaysAndTimes) {
    // Tests run in the C locale, which writes the month first.
    Open("ds.PatientBirthDate = '19990231'");
    UseDialogOf(BirthDate, [this](wxDialog& dialog) {
        auto& date = PartOf<wxComboCtrl>(*dialog.FindWindow(DialogDate));
        EXPECT_GT(date.GetValue().Right(4), "1999");
        EXPECT_FALSE(dialog.FindWindow(DialogTime)->IsEnabled());
        for (const char* const typed : {"2/31/1931", "3/5/31", "3/5/1931"}) {
            date.SetFocus();
            PressKey('A', wxMOD_CONTROL);
            TypeText(typed);
            if (typed != std::string("3/5/1931")) AnswerDialog(wxID_OK);
            Click(*dialog.FindWindow(wxID_OK));
        }
    });
    UseDialogOf(StudyDate, [&](wxDialog& dialog) {
        auto& time = PartOf<wxTextCtrl>(*dialog.FindWindow(DialogTime));
        PressKey(WXK_TAB);
        AnswerDialog(wxID_OK);
        TypeText("9x0\n");
        EXPECT_EQ(time.GetValue(), "90:15:00");
        PressKey(WXK_LEFT);
        time.SelectAll();
        TypeText("23:5958\n");
    });
    UseDialogOf(SeriesDate, [](wxDialog&) { PressKey(WXK_ESCAPE); });
    EXPECT_FALSE(IsTicked(SeriesDate));
    UseDialogOf(SeriesDate, [](wxDialog&) {
        PressKey('A', wxMOD_CONTROL);
        TypeText("12/1/2001\t07\n");
    });
    EXPECT_THAT(DialogTexts(), testing::Contains(StartsWith("The time must")).Times(1));
    ASSERT_TRUE(Save());
    EXPECT_EQ(ReadSaved("PatientBirthDate PatientBirthTime StudyDate StudyTime SeriesDate SeriesTime"),
              "19310305|absent|20240229|235958|20011201|071530");
}

TEST_F(MordalTabCtrlTest, SupplyingAMissingDateKeepsTheTime) {
    Open("ds.StudyDate, ds.StudyTime, ds.SeriesTime = '', '1015', '083000.25'");
    ClickBox(StudyDate);
    ClickBox(SeriesDate);
    ASSERT_TRUE(Save());
    EXPECT_THAT(ListDicomDifferences(source, copy), ElementsAre("00080018"));

    for (const auto& [id, time] : {std::pair(StudyDate, "10:15:00"), std::pair(SeriesDate, "08:30:00")}) {
        UseDialogOf(id, [time = time](wxDialog& dialog) {
            EXPECT_EQ(PartOf<wxTextCtrl>(*dialog.FindWindow(DialogTime)).GetValue(), time);
            PressKey('A', wxMOD_CONTROL);
            TypeText("12/1/2001\t\n");
        });
    }
    ASSERT_TRUE(Save());
    EXPECT_EQ(ReadSaved("StudyDate StudyTime SeriesDate SeriesTime"), "20011201|1015|20011201|083000.25");
}

TEST_F(MordalTabCtrlTest, ALongUnbrokenTextFreezesNoField) {
    // Processor time, which a busy machine does not stretch. Wrapped by words, the fields take minutes.
    const std::clock_t start = std::clock();
    Open("ds.ImageComments = ds.InstitutionAddress = ds.StudyDescription = '0f' * 30000");
    for (const Id id : {Comments, InstitutionAddress, StudyDescription}) {
        Field(id);
        EXPECT_EQ(Shown(id).size(), 60000u);
    }
    EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 10);
}

TEST_F(MordalTabCtrlTest, TheOptionsRemoveIconAndLutAndSetTheFirstWindow) {
    Open("ds.WindowCenter, ds.WindowWidth = [1, 2], [3, 4]");
    ClickBox(RemoveIcon);
    ClickBox(ConvertLut);
    ASSERT_TRUE(Save());
    EXPECT_EQ(RunPython("import sys, pydicom\nds = pydicom.dcmread(sys.argv[1])\n"
                        "print(*map(float, [*ds.WindowCenter, *ds.WindowWidth]))",
                        {copy}),
              "2047.5 2.0 4096.0 4.0\n");
    EXPECT_EQ(ReadSaved("IconImageSequence VOILUTSequence"), "absent|absent");

    ClickBox(ConvertLut);
    ASSERT_TRUE(Save());
    EXPECT_THAT(ListDicomDifferences(source, copy),
                testing::Each(testing::AnyOf("00080018", StartsWith("00880200"))));
}

TEST_F(MordalTabCtrlTest, AReportHasNoCommentsAndGetsNoWindow) {
    WriteBytes(source, ReadBytes(SampleFolder() + "/test_files/test-SR.dcm"));
    Open();
    EXPECT_FALSE(Field(Comments).IsEnabled());
    ClickBox(ConvertLut);
    ASSERT_TRUE(Save());
    EXPECT_THAT(ListDicomDifferences(source, copy), ElementsAre("00080018"));
}

}  // namespace
}  // namespace Editor
