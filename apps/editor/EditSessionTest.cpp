#include "apps/editor/EditSession.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "testing/DicomFiles.h"
#include "testing/TestSupport.h"

namespace Editor {
namespace {

using namespace DataModule;
using namespace Testing;
using testing::ElementsAre;
using testing::HasSubstr;

EditSession::StoreChanges Rename(const std::string& familyName) {
    return [familyName](InstanceDataRow& changes) {
        GetPatientOfInstance(&changes)
            ->PatientsName.GetComponent(PersonNameComponent::FamilyName)
            .SetText(familyName);
        return true;
    };
}

bool ChangeNothing(InstanceDataRow&) { return true; }

// The validator takes the root of our UIDs for a mere example.
std::string ListErrors(const std::string& path) {
    return RunTool("dciodvfy " + Quote(path) + " 2>&1 | grep ^Error | grep -v 'example root' | sort");
}

class EditSessionTest : public testing::Test {
  protected:
    EditSessionTest() { MakeRichDicomFile(source); }

    TempFolder folder;
    const std::string source = folder.File("source.dcm");
    const std::string copy = folder.File("copy.dcm");
    EditSession session;
};

TEST_F(EditSessionTest, ANewNameChangesThatAndTheInstanceUidAlone) {
    const std::string packed = folder.File("packed.dcm");
    RunTool("dcmcjpls " + Quote(source) + " " + Quote(packed));
    for (const std::string& path : {source, packed}) {
        ASSERT_TRUE(session.Load(path));
        ASSERT_TRUE(session.Save(copy, Rename("Größer")));
        EXPECT_THAT(ListDicomDifferences(path, copy), ElementsAre("00080018", "00100010")) << path;
        EXPECT_EQ(ListErrors(copy), ListErrors(path));
    }
}

TEST_F(EditSessionTest, ANameBeyondTheSetOfTheFileKeepsTheOtherTextsReadable) {
    ASSERT_TRUE(session.Load(source));
    ASSERT_TRUE(session.Save(copy, Rename("Διονυσίου")));
    EXPECT_THAT(RunTool("dcmdump +P 0008,0005 " + Quote(copy)), HasSubstr("[ISO_IR 192]"));
    EXPECT_THAT(
        RunTool("dcmdump +U8 " + Quote(copy)),
        testing::AllOf(HasSubstr("[Διονυσίου]"), HasSubstr("[Müller^Jörg]"), HasSubstr("[Übersicht]")));
}

TEST_F(EditSessionTest, EverySaveStartsFromTheLoadedFileAlsoAfterReplacingIt) {
    const std::string original = folder.File("original.dcm");
    std::filesystem::copy_file(source, original);
    ASSERT_TRUE(session.Load(source));
    ASSERT_TRUE(session.Save(source, Rename("First")));
    ASSERT_TRUE(session.Save(source, Rename("Second")));
    ASSERT_TRUE(session.Save(copy, ChangeNothing));
    EXPECT_THAT(ListDicomDifferences(original, copy), ElementsAre("00080018"));
    EXPECT_THAT(ListDicomDifferences(source, copy), ElementsAre("00080018", "00100010"));
}

TEST_F(EditSessionTest, RefusesToPutItsChangesOnAFileThatHasTakenThePlaceOfItsOwn) {
    ASSERT_TRUE(session.Load(source));
    EditSession other;
    ASSERT_TRUE(other.Load(SampleFolder() + "/test_files/MR_small.dcm"));
    ASSERT_TRUE(other.Save(source, ChangeNothing));
    EXPECT_FALSE(session.Save(copy, Rename("Mine")));
    EXPECT_THAT(folder.Names(), ElementsAre("source.dcm"));

    // In place, with the same size and time
    ASSERT_TRUE(session.Load(source));
    const auto time = std::filesystem::last_write_time(source);
    std::string bytes = ReadBytes(source);
    WriteBytes(source, bytes.replace(bytes.find("4MR1"), 4, "5CT2"));
    std::filesystem::last_write_time(source, time);
    EXPECT_FALSE(session.Save(copy, Rename("Mine")));
}

TEST_F(EditSessionTest, WritesNothingWithoutAFileOrWhenAPanelRefuses) {
    WriteBytes(folder.File("notes.txt"), std::string(400, 'x'));
    EXPECT_FALSE(session.Load(folder.File("notes.txt")));
    EXPECT_FALSE(session.Save(copy, ChangeNothing));
    ASSERT_TRUE(session.Load(source));
    EXPECT_FALSE(session.Save(copy, [](InstanceDataRow&) { return false; }));
    EXPECT_THAT(folder.Names(), ElementsAre("notes.txt", "source.dcm"));
}

}  // namespace
}  // namespace Editor
