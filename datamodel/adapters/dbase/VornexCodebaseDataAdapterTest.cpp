#include "datamodel/adapters/dbase/VornexCodebaseDataAdapter.h"

#include <gtest/gtest.h>

#include "datamodel/adapters/dbase/PatientTable.h"
#include "datamodel/adapters/dbase/VornexCodebaseDataCommand.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/factory/AdapterFactory.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {
namespace {

using Values = DataCommand::Values;
constexpr const char* group = VornexCodebaseDataConnection::tableName;

class PatientTable : public testing::Test {
  protected:
    PatientTable() { EXPECT_TRUE(VornexCodebaseDataConnection(folder.Path()).CreateTable()); }

    std::string File(const char* extension) const {
        return folder.File(std::string("PATIENTS.") + extension);
    }

    // The error code, 1 for none; the parameters come back.
    int Run(DataCommand::Kind kind, Values& parameters, const Values& conditions = {}) const {
        VornexCodebaseDataCommand command(kind);
        for (const auto& [name, value] : parameters) command.AddParameter(group, name, value);
        for (const auto& [name, value] : conditions) command.AddCondition(group, name, value);
        VornexCodebaseDataConnection connection(folder.Path());
        const bool isDone = command.Execute(connection);
        EXPECT_EQ(isDone, !command.GetError().IsSet());
        if (const Values* const values = command.GetParameters(group)) parameters = *values;
        return command.GetError().code;
    }
    int Insert(Values parameters) const { return Run(DataCommand::Insert, parameters); }

    // Number, name and comment of all patients as another program reads them.
    std::string List(const char* encoding = "cp1252") const {
        return Testing::RunPython(
            "import dbfread, sys\n"
            "for r in dbfread.DBF(sys.argv[1], encoding=sys.argv[2]):\n"
            "    print(*(r[c] for c in ('NUMERO', 'NOM', 'PRENOM', 'DATE', 'INFO', 'EXTNUM')), sep='|')",
            {File("dbf"), encoding});
    }

    const Testing::TempFolder folder;
};

PatientDataRow& AddPatient(PatientDataSet& dataSet, const char* lastName, const char* firstName) {
    PatientDataRow* const patient = dataSet.NewPatientRow();
    patient->PatientsName.GetComponent(PersonNameComponent::FamilyName).SetText(lastName);
    patient->PatientsName.GetComponent(PersonNameComponent::GivenName).SetText(firstName);
    patient->PatientsBirthDate.SetDateTimeText("19850102");
    EXPECT_TRUE(dataSet.AddPatient(patient, false));
    return *patient;
}

TEST_F(PatientTable, OtherProgramsReadWhatIsWritten) {
    const auto adapter = CreateDataAdapter(DataAdapterType::VornexCodebase, folder.Path());
    PatientDataSet dataSet;
    PatientDataRow& dupont = AddPatient(dataSet, "Dupont", "Zoé");
    PatientDataRow& durand = AddPatient(dataSet, "durand", "Max");
    PatientDataRow& adam = AddPatient(dataSet, "Adam", "Eva");
    dupont.PatientComments.SetText("Allergic to\r\nlatex\u2026");
    adam.OtherPatientIDs.Item(0).SetText("X-7");
    adam.HasPhoto.SetValue(true);
    ASSERT_TRUE(adapter->Update(dataSet)) << adapter->GetError().message;
    EXPECT_EQ(dupont.PatientID.GetText(), "D0000001");
    EXPECT_EQ(dupont.OtherPatientIDs.GetAt(0).GetText(), "D0000001");
    EXPECT_EQ(durand.PatientID.GetText(), "D0000002");

    dupont.PatientsAddress.Item(2).SetText("Orléans");
    dupont.SetState(DataRowState::Modified);
    durand.SetState(DataRowState::Deleted);
    ASSERT_TRUE(adapter->Update(dataSet)) << adapter->GetError().message;
    EXPECT_EQ(durand.GetState(), DataRowState::Removed);

    EXPECT_EQ(List(),
              "D0000001|Dupont|Zoé|1985-01-02|Allergic to\r\nlatex\u2026|D0000001\n"
              "A0000001|Adam|Eva|1985-01-02|None|X-7\n");
    EXPECT_EQ(
        Testing::RunTool("perl -MXBase -e '$t = new XBase $ARGV[0] or die; "
                         "$c = $t->prepare_select_with_index([$ARGV[1], \"CRITERE_NO\", \"C\"], \"NOM\", "
                         "\"VILLE\") or die; while (@r = $c->fetch) { print \"@r\\n\" }' " +
                         Testing::Quote(File("dbf")) + " " + Testing::Quote(File("cdx"))),
        "Adam \nDupont Orl\351ans\n");

    PatientDataSet found;
    ASSERT_TRUE(adapter->FillDataSet(found));
    DataCollection<PatientDataRow*> patients;
    ASSERT_TRUE(found.GetAllPatients(patients));
    ASSERT_EQ(patients.GetCount(), 2u);
    EXPECT_EQ(patients.First()->PatientID.GetText(), "A0000001");
    EXPECT_EQ(patients.First()->GetState(), DataRowState::Loaded);
    EXPECT_TRUE(patients.First()->HasPhoto.HasValue(true));
    PatientDataRow& last = **++patients.begin();
    EXPECT_EQ(last.PatientsName.ToDisplayString(), "Dupont^Zoé");
    EXPECT_EQ(last.PatientComments.GetText(), "Allergic to\r\nlatex\u2026");
    EXPECT_EQ(last.PatientsBirthDate.Format(DateTimeKind::Date), "19850102");
    EXPECT_TRUE(last.HasPhoto.HasValue(false));

    // The number of a deleted patient is not given again.
    EXPECT_TRUE(adapter->UpdateRow(AddPatient(found, "Dietrich", "Kim")));
    EXPECT_NE(List().find("D0000003|Dietrich"), std::string::npos);
}

TEST_F(PatientTable, KeepsItsRules) {
    const Values adam = {{"NOM", "Adam"}, {"PRENOM", "Eva"}, {"DATE", "19850102"}, {"EXTNUM", "7"}};
    const auto with = [&adam](const char* column, const std::string& value) {
        Values values = adam;
        values[column] = value;
        return values;
    };
    ASSERT_EQ(Insert(adam), DataAdapterError::None);
    ASSERT_EQ(Insert({{"NOM", "Adam"}, {"PRENOM", "Eva"}, {"DATE", "19850103"}}), DataAdapterError::None);
    const std::pair<Values, int> inserts[] = {
        {{}, 41},
        {with("NOM", " "), 27},
        {with("NOM", "Ελένη"), 27},
        {{{"NOM", "Adam"}, {"DATE", "19850102"}}, 28},
        {with("DATE", "1985010"), 29},
        {with("SECU", std::string(32, '1')), 32},
        {with("SECU", std::string(31, '1')), 42},
        {with("PRENOM", "eva"), 43},
        {{{"NOM", "B"}, {"PRENOM", "C"}, {"DATE", "19850102"}, {"COLOUR", "red"}}, 17},
    };
    for (const auto& [values, error] : inserts) EXPECT_EQ(Insert(values), error) << values.size();

    const struct {
        Values values, conditions;
        int error;
    } updates[] = {
        {{{"NOM", "Adam"}}, {}, 67},
        {{{"NOM", ""}}, {{"NUMERO", "A0000001"}}, 53},
        {{{"VILLE", "Bonn"}}, {{"NUMERO", ""}}, 52},
        {{{"NUMERO", "A0000009"}, {"EXTNUM", "8"}}, {{"NUMERO", "A0000001"}}, 66},
        {{{"VILLE", "Bonn"}}, {{"NUMERO", "A0000009"}}, 68},
        {{{"DATE", "19850102"}}, {{"NUMERO", "A0000002"}}, 69},
        {{{"DATE", "19850102"}}, {{"NUMERO", "A0000001"}}, DataAdapterError::None},
    };
    for (const auto& update : updates) {
        Values values = update.values;
        EXPECT_EQ(Run(DataCommand::Update, values, update.conditions), update.error) << update.error;
    }
    Values none;
    EXPECT_EQ(Run(DataCommand::Delete, none), 49);
    EXPECT_EQ(Run(DataCommand::Delete, none, {{"NOM", "Adam"}}), 50);
    EXPECT_EQ(Run(DataCommand::Delete, none, {{"NUMERO", "AB"}}), 51);
    EXPECT_EQ(Run(DataCommand::Select, none), 70);
    EXPECT_EQ(List(), "A0000001|Adam|Eva|1985-01-02|None|7\nA0000002|Adam|Eva|1985-01-03|None|A0000002\n");
}

TEST_F(PatientTable, SelectsByTheBeginningOfNames) {
    for (const char* name : {"Dupont", "DURAND", "Adam"})
        ASSERT_EQ(Insert({{"NOM", name}, {"PRENOM", "Max"}, {"DATE", "19850102"}}), DataAdapterError::None);
    VornexCodebaseDataCommand select(DataCommand::Select);
    select.AddParameter(group, "NOM");
    select.AddCondition(group, "NOM", "du");
    select.AddCondition(group, "PRENOM", "");
    std::string names;
    select.SetRecordHandler([&names](const Values& record) {
        names += record.at("NOM") + " ";
        return true;
    });
    VornexCodebaseDataConnection connection(folder.Path());
    EXPECT_TRUE(select.Execute(connection));
    EXPECT_EQ(names, "DURAND Dupont ");
}

TEST_F(PatientTable, UsesItsCodePage) {
    std::string table = Testing::ReadBytes(File("dbf"));
    table[29] = '\xC9';
    Testing::WriteBytes(File("dbf"), table);
    ASSERT_EQ(Insert({{"NOM", "Жуков"}, {"PRENOM", "Юрий"}, {"DATE", "19850102"}, {"EXTNUM", "1"}}),
              DataAdapterError::None);
    EXPECT_NE(List("cp1251").find("|Жуков|Юрий|"), std::string::npos);
    EXPECT_EQ(Insert({{"NOM", "Zoë"}, {"PRENOM", "A"}, {"DATE", "19850102"}}), 27);
}

TEST_F(PatientTable, AFailedChangeLeavesItAsItWas) {
    const Values eva = {{"NOM", "Adam"}, {"PRENOM", "Eva"}, {"DATE", "19850102"}};
    ASSERT_EQ(Insert(eva), DataAdapterError::None);
    const auto files = [this] { return Testing::ReadBytes(File("dbf")) + Testing::ReadBytes(File("cdx")); };
    const std::string before = files();
    // There is no room for another record, or for the index only.
    for (const rlim_t bytes : {800, 4000}) {
        const Testing::FullDisk full(bytes);
        EXPECT_EQ(Insert({{"NOM", "Beck"}, {"PRENOM", "Kim"}, {"DATE", "19850102"}}), 48);
        Values values = {{"VILLE", "Bonn"}};
        EXPECT_EQ(Run(DataCommand::Update, values, {{"NUMERO", "A0000001"}}), 18);
    }
    EXPECT_EQ(files(), before);

    // Somebody else has the table.
    Platform::SharedFile other;
    ASSERT_TRUE(other.Open(File("dbf"), Platform::SharedFile::Access::Read) && other.Lock(1));
    CodebaseSession session;
    EXPECT_EQ(session.Init(1), DbfTable::Failed);
    EXPECT_EQ(session.Init(), DbfTable::Done);
    session.lockAttempts = 1;
    CodebaseTable table;
    EXPECT_EQ(table.Open(session, folder.File("patients"), GetPatientTableFormat()), DbfTable::Done);
    session.access = DbfTable::Access::Write;
    EXPECT_EQ(table.Open(session, folder.File("patients"), GetPatientTableFormat()), DbfTable::Locked);
}

TEST_F(PatientTable, LeavesTheTagsOfOthersAlone) {
    IndexTag tag;
    tag.name = "VILLE";
    tag.keyLength = 25;
    Testing::WriteBytes(File("cdx"), MakeCompoundIndex({&tag, 1}));
    EXPECT_EQ(Insert({{"NOM", "Adam"}, {"PRENOM", "Eva"}, {"DATE", "19850102"}}), 13);
    PatientDataSet dataSet;
    EXPECT_TRUE(VornexCodebaseDataAdapter(folder.Path()).FillDataSet(dataSet));
}

TEST_F(PatientTable, SurvivesDamagedFiles) {
    ASSERT_EQ(Insert({{"NOM", "Adam"}, {"PRENOM", "Eva"}, {"DATE", "19850102"}, {"INFO", "text"}}),
              DataAdapterError::None);
    VornexCodebaseDataAdapter adapter(folder.Path());
    PatientDataSet dataSet;
    const std::string table = Testing::ReadBytes(File("dbf")), memos = Testing::ReadBytes(File("fpt"));
    const auto write = [this](const std::string& newTable, const std::string& newMemos) {
        Testing::WriteBytes(File("dbf"), newTable);
        Testing::WriteBytes(File("fpt"), newMemos);
    };
    const auto alter = [](std::string bytes, std::size_t position) {
        if (position < bytes.size()) bytes[position] = static_cast<char>(~bytes[position]);
        return bytes;
    };
    for (std::size_t i = 0; i < table.size(); i += 7) {
        // Only the end marks may be missing.
        write(table.substr(0, i), memos);
        EXPECT_EQ(adapter.FillDataSet(dataSet), i >= 513 + 284) << i;
        write(table, memos.substr(0, i));
        EXPECT_EQ(adapter.FillDataSet(dataSet), i >= 512 + 12) << i;
        write(alter(table, i), alter(memos, i));
        adapter.FillDataSet(dataSet);
        if (i % 100 == 0)
            Insert({{"NOM", "Beck"}, {"PRENOM", "Kim"}, {"DATE", "19850102"}, {"INFO", "more"}});
    }
    write(table, memos);
    EXPECT_TRUE(adapter.FillDataSet(dataSet));
    VornexCodebaseDataAdapter missing(folder.File("missing"));
    EXPECT_FALSE(missing.FillDataSet(dataSet));
    EXPECT_EQ(missing.GetError().code, 13);
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
