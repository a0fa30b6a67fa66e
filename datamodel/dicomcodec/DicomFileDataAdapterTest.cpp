// Whole files: every sample that the outside tools can read, and changed copies of files that hold what other
// makers' files hold. The witnesses are dcmdump and pydicom.

#include "datamodel/dicomcodec/DicomFileDataAdapter.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>

#include <map>

#include "datamodel/adapters/AddPatientRows.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/dicomcodec/DicomDataElement.h"
#include "testing/DicomFiles.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// One line for each step of the walk: depth, tag, representation and length, which dcmdump shows as an even
// number.
class LineWriter : public DataAdapter::CallbackHandler {
  public:
    int OnElement(DicomDataElement& element) override {
        const bool ends = element.kind == DicomElementKind::ItemDelimitation ||
                          element.kind == DicomElementKind::SequenceDelimitation;
        if (ends) --m_depth;
        if (element.kind == DicomElementKind::Item) text += std::to_string(m_depth) + " item\n";
        if (element.kind == DicomElementKind::Value || element.kind == DicomElementKind::Sequence) {
            const bool open = element.length == undefinedLength;
            text += std::to_string(m_depth) + " " + IntToStringWidth(element.group, 4, true) +
                    IntToStringWidth(element.element, 4, true) + " " + std::string(element.GetVrText()) +
                    " " + (open ? "u/l" : UIntToString(element.length + element.length % 2)) + "\n";
        }
        if (element.kind == DicomElementKind::Item || element.kind == DicomElementKind::Sequence) ++m_depth;
        return 1;
    }

    std::string text;

  private:
    int m_depth = 0;
};

// The same lines from dcmdump, for every sample that it can read.
constexpr const char* dumpSamples = R"(
import os, re, subprocess, sys
for folder, _, names in sorted(os.walk(sys.argv[1])):
    for name in sorted(names):
        path = os.path.join(folder, name)
        if name.endswith('.py') or name.endswith('.pyc'): continue
        dump = subprocess.run(['dcmdump', '-q', path], capture_output=True)
        if dump.returncode != 0: continue
        print('FILE', path)
        pattern = r'^( *)\(([0-9a-f]{4}),([0-9a-f]{4})\) (\S\S) (?:(?!^ *\([0-9a-f]{4},).)*?# *(u/l|\d+), *\d+ [^\n]*$'
        for line in re.finditer(pattern, dump.stdout.decode('latin1'), re.M | re.S):
            depth, tag = len(line[1]) // 2, line[2] + line[3]
            vr = {'up': 'UL', '??': 'UN'}.get(line[4], line[4])
            if tag in ('fffee00d', 'fffee0dd') or vr == 'pi': continue
            print(depth, 'item' if tag == 'fffee000' else f'{tag} {vr} {line[5]}')
)";

TEST(DicomFileDataAdapter, WalksEverySampleAsDcmdumpDoes) {
    std::map<std::string, std::string> dumps;
    std::string* current = nullptr;
    for (const std::string& line : Split(Testing::RunPython(dumpSamples, {Testing::SampleFolder()}), '\n')) {
        if (StartsWith(line, "FILE "))
            current = &dumps[line.substr(5)];
        else if (!line.empty())
            *current += line + "\n";
    }
    EXPECT_GT(dumps.size(), 80u);
    for (const auto& [path, dump] : dumps) {
        LineWriter lines;
        EXPECT_TRUE(DicomFileDataAdapter(path).Traverse(lines) || path.find("nooffset") != std::string::npos)
            << path;
        EXPECT_EQ(lines.text, dump) << path;
    }
}

TEST(DicomFileDataAdapter, WalksUntilTheHandlerSaysNo) {
    struct Handler : DataAdapter::CallbackHandler {
        int OnElement(DicomDataElement&) override { return ++calls == 2 ? 7 : calls < 5; }
        int calls = 0;
    } handler;
    EXPECT_FALSE(
        DicomFileDataAdapter(Testing::SampleFolder() + "/test_files/CT_small.dcm").Traverse(handler));
    EXPECT_EQ(handler.calls, 5);
}

// Rows in which every value is missing.
struct SparseRows {
    explicit SparseRows(SOPClass::Enum sopClass = SOPClass::DigitalXRayImageStorage_ForPresentation)
        : rows(*AddRowsForChanges(dataSet, SOPClassValue(sopClass))) {}

    bool Save(const std::string& source, const std::string& target, int transferSyntax = 0,
              const std::vector<int>& removed = {}) const {
        return DicomFileDataAdapter(target).UpdateFile(*instance, source, transferSyntax, removed);
    }

    PatientDataSet dataSet;
    InstanceWithParents rows;
    PatientDataRow* patient = rows.patient;
    InstanceDataRow* instance = rows.instance;
};

class UpdatedFile : public testing::Test {
  protected:
    void SetUp() override { Testing::MakeRichDicomFile(m_source); }

    std::string Run(const std::string& tool, const std::string& from, const std::string& to) {
        return Testing::RunTool(tool + " " + Testing::Quote(from) + " " + Testing::Quote(to));
    }
    // With texts in UTF-8, whatever the file has them in.
    static std::string Dump(const std::string& path) {
        return Testing::RunTool("dcmdump +U8 " + Testing::Quote(path) + " 2>&1");
    }
    static std::string CharSets(const std::string& path) {
        return Testing::RunTool("dcmdump +P 0008,0005 " + Testing::Quote(path));
    }

    Testing::TempFolder m_folder;
    std::string m_source = m_folder.File("source.dcm");
    std::string m_target = m_folder.File("target.dcm");
};

TEST_F(UpdatedFile, DiffersOnlyInWhatTheRowsSay) {
    const std::pair<const char*, const char*> encodings[] = {{"implicit", "dcmconv +ti"},
                                                             {"explicit", "dcmconv +te"},
                                                             {"big endian", "dcmconv +tb"},
                                                             {"deflated", "dcmconv +td"},
                                                             {"open lengths", "dcmconv +te -e"},
                                                             {"JPEG", "dcmcjpeg +e1"},
                                                             {"JPEG-LS", "dcmcjpls"},
                                                             {"RLE", "dcmcrle"}};
    SparseRows rows;
    rows.patient->PatientsName.GetComponent(PersonNameComponent::FamilyName).SetText("Größer");
    rows.instance->SOPInstanceUID.SetValue("1.2.3.4.5");
    for (const auto& [name, tool] : encodings) {
        SCOPED_TRACE(name);
        const std::string source = m_folder.File("encoded.dcm");
        Run(tool, m_source, source);
        ASSERT_TRUE(rows.Save(source, m_target));
        EXPECT_THAT(Testing::ListDicomDifferences(source, m_target), ElementsAre("00080018", "00100010"));
        EXPECT_THAT(Dump(m_target), Not(HasSubstr("W: ")));
        EXPECT_THAT(Dump(m_target), HasSubstr("[Größer]"));
        EXPECT_THAT(Dump(m_target), HasSubstr("(0002,0003) UI [1.2.3.4.5]"));

        // A second save over the file itself
        ASSERT_TRUE(rows.Save(m_target, m_target));
        EXPECT_THAT(Testing::ListDicomDifferences(source, m_target), ElementsAre("00080018", "00100010"));
    }
}

TEST_F(UpdatedFile, TurnsToUtf8ForATextThatItsSetCannotHold) {
    SparseRows rows;
    rows.patient->PatientsName.GetComponent(PersonNameComponent::FamilyName).SetText("Διονυσιος");
    ASSERT_TRUE(rows.Save(m_source, m_target));
    const std::string dump = Dump(m_target);
    EXPECT_THAT(CharSets(m_target), HasSubstr("[ISO_IR 192]"));
    for (const char* text : {"[Διονυσιος]", "[Müller^Jörg]", "Praxis Größe", "[Übersicht]", "[nested Ä]",
                             "(0002,0016) AE [SENDER]"})
        EXPECT_THAT(dump, HasSubstr(text));
    EXPECT_THAT(dump, HasSubstr("(0008,1040) UN 52\\c3\\b6"));
    EXPECT_THAT(dump, Not(HasSubstr("W: ")));
}

TEST_F(UpdatedFile, TurnsUnknownTextsToUtf8OrStaysAsItIs) {
    const struct {
        const char* change;    // of a file that names no representations
        const char* question;  // about the copy; null where there must be none
        const char* answer;
    } cases[] = {
        {"d.ResponsiblePerson = 'Größe^Änne'", "d.ResponsiblePerson", "Größe^Änne"},
        {"i = pydicom.Dataset(); i.IssuerOfPatientID = 'Süd'; d.OtherPatientIDsSequence = [i]",
         "d.OtherPatientIDsSequence[0].IssuerOfPatientID", "Süd"},
        {"d.add_new(0x111002, 'LO', 'Zahn 36: Füllung ersetzt')", "d[0x111002].value.decode().strip()",
         "Zahn 36: Füllung ersetzt"},
        {"d.ResponsiblePerson = 'Jörg'", "d.ResponsiblePerson", "Jörg"},
        {"d.RecommendedDisplayCIELabValue = [0x61e4, 0x6362, 0x7464]", "d.RecommendedDisplayCIELabValue",
         "[25060, 25442, 29796]"},
        {"d.add_new(0x111002, 'UN', b'Praxis Doktor K\\xf6nig\\0')", "d[0x111002].value.decode().strip()",
         "Praxis Doktor König"},
        {"d.add_new(0x111002, 'UN', b'K\\xf6nig\\0')", nullptr, nullptr},
        {"d.add_new(0x111002, 'US', [20000, 50000, 30000])", nullptr, nullptr},
        {"d.add_new(0x111002, 'SL', [-5, -7])", "d[0x111002].value.hex()", "fbfffffff9ffffff"},
        {"d.add_new(0x111002, 'FL', -11.2)", "d[0x111002].value.hex()", "333333c1"},
        {"d.add_new(0x111002, 'OB', bytes(range(128, 256)))", "len(d[0x111002].value)", "128"},
        {"d.add_new(0x111002, 'US', [0xc5c4, 0xd6e4, 0xe9e1])", nullptr, nullptr},
        {"d.add_new(0x111002, 'US', 228)", "d[0x111002].value.hex()", "e400"},
        {"d.add_new(0x111002, 'LT', 'schön'.encode())", "d[0x111002].value.decode()", "schön"},
        {"d.StudyDescription = '“5 €”'.encode('cp1252')", "d.StudyDescription", "“5 €”"},
        {"d.add_new(0x111002, 'FL', [0.1, 0.1, 0.1])", nullptr, nullptr},
        {"d.add_new(0x111002, 'LO', 'Änne')", nullptr, nullptr},
        {"d.add_new(0x111002, 'UN', b'\\xfe\\xff\\0\\xe0 no item: \\xe4')", nullptr, nullptr},
        {"d.SpecificCharacterSet = 'WINDOWS-1251'", nullptr, nullptr},
    };
    const std::string open =
        "import pydicom, sys, warnings; warnings.simplefilter('ignore'); d = pydicom.dcmread(sys.argv[1])\n";
    const std::string implicit = m_folder.File("implicit.dcm"), changed = m_folder.File("changed.dcm");
    Run("dcmconv +ti", m_source, implicit);
    SparseRows rows;
    rows.patient->PatientsName.GetComponent(PersonNameComponent::FamilyName).SetText("Διονυσιος");
    for (const auto& [change, question, answer] : cases) {
        SCOPED_TRACE(change);
        Testing::RunPython(open + change + "; d.save_as(sys.argv[2])", {implicit, changed});
        EXPECT_EQ(rows.Save(changed, m_target), question != nullptr);
        if (!question) continue;
        EXPECT_EQ(
            Testing::RunPython(open + "sys.stdout.buffer.write(str(" + question + ").encode())", {m_target}),
            answer);
        EXPECT_THAT(Dump(m_target), HasSubstr("[nested Ä]"));
    }
}

TEST_F(UpdatedFile, GetsALogOfWhatItLacks) {
    SparseRows rows(SOPClass::UnknownImageStorage);
    setenv("DataModuleLogError", "", 1);
    ASSERT_TRUE(rows.Save(m_source, m_target));
    EXPECT_THAT(Testing::ReadBytes(m_target + ".log"), HasSubstr("(0028,1040)"));
    ASSERT_TRUE(rows.Save(Testing::SampleFolder() + "/test_files/MR_small.dcm", m_target));
    unsetenv("DataModuleLogError");
    EXPECT_THAT(m_folder.Names(), ElementsAre("source.dcm", "target.dcm"));
}

TEST_F(UpdatedFile, GetsADeclarationThatItsWriterForgot) {
    Testing::RunTool("dcmodify -nb -ea '(0008,0005)' " + Testing::Quote(m_source));
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    ASSERT_TRUE(DicomFileDataAdapter(m_source).Fill(dataSet, instances, {}));
    InstanceDataRow& instance = **instances.begin();
    GetPatientOfInstance(&instance)->PatientsName.GetComponent(PersonNameComponent::FamilyName).SetText("Ö");
    ASSERT_TRUE(DicomFileDataAdapter(m_target).UpdateFile(instance, m_source, 0, {}));
    EXPECT_THAT(CharSets(m_target), HasSubstr("[ISO_IR 192]"));
    for (const char* text : {"[Ö^Rüdiger]", "Praxis Größe", "[Übersicht]", "[nested Ä]"})
        EXPECT_THAT(Dump(m_target), HasSubstr(text));
}

TEST_F(UpdatedFile, LosesTheAttributesThatTheCallerNames) {
    ASSERT_TRUE(SparseRows().Save(m_source, m_target, 0,
                                  {AttributeId::IconImageSequence, AttributeId::VOILUTSequence}));
    const std::string dump = Dump(m_target);
    EXPECT_THAT(dump, Not(HasSubstr("(0088,0200)")));
    EXPECT_THAT(dump, Not(HasSubstr("(0028,3010)")));
}

TEST_F(UpdatedFile, TakesNewFramesAndKeepsEverythingElse) {
    PatientDataSet filled;
    DataCollection<InstanceDataRow*> instances;
    FillRequest request;
    request.options = FillOption::AllFrames;
    ASSERT_TRUE(DicomFileDataAdapter(m_source).Fill(filled, instances, request));
    SparseRows rows;
    auto& target = dynamic_cast<ImageDataRow&>(*rows.instance);
    target.ImagePixel = dynamic_cast<ImageDataRow&>(**instances.begin()).ImagePixel;

    ASSERT_TRUE(rows.Save(m_source, m_target,
                          TransferSyntax::JPEGLosslessNonHierarchicalFirstOrderPrediction_Process14));
    const std::string plain = m_folder.File("plain.dcm");
    Run("dcmdjpeg", m_target, plain);
    EXPECT_THAT(Testing::ListDicomDifferences(m_source, plain), IsEmpty());

    // Without frames the program packs and unpacks by itself.
    ASSERT_TRUE(SparseRows().Save(m_target, plain, TransferSyntax::ExplicitVRLittleEndian));
    EXPECT_THAT(Testing::ListDicomDifferences(m_source, plain), IsEmpty());
    ASSERT_TRUE(SparseRows().Save(m_source, m_target, TransferSyntax::JPEG2000ImageCompressionLosslessOnly));
    ASSERT_TRUE(SparseRows().Save(m_target, plain, TransferSyntax::ExplicitVRLittleEndian));
    EXPECT_THAT(Testing::ListDicomDifferences(m_source, plain), IsEmpty());
}

TEST_F(UpdatedFile, IsNotTouchedWhenSomethingFails) {
    const std::string before = Testing::ReadBytes(m_source);
    SparseRows rows;
    rows.patient->PatientID.SetText("ID 2");

    // What a damaged file still has is no file.
    const std::string cut = m_folder.File("cut.dcm");
    Testing::WriteBytes(cut, before.substr(0, before.size() - 10));
    EXPECT_FALSE(rows.Save(cut, m_source));
    EXPECT_FALSE(rows.Save(Testing::SampleFolder() + "/test_files/dicomdirtests/DICOMDIR", m_source));
    EXPECT_FALSE(rows.Save(m_source, m_source, TransferSyntax::RLELossless));
    EXPECT_FALSE(rows.Save(m_source, m_source, TransferSyntax::JPEGBaseline_Process1));  // 12 bits

    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    const auto handler = signal(SIGXFSZ, SIG_IGN);
    const rlimit small{1000, limit.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    EXPECT_FALSE(rows.Save(m_source, m_source));
    setrlimit(RLIMIT_FSIZE, &limit);
    signal(SIGXFSZ, handler);

    EXPECT_EQ(Testing::ReadBytes(m_source), before);
    EXPECT_THAT(m_folder.Names(), ElementsAre("cut.dcm", "source.dcm"));
}

TEST_F(UpdatedFile, ComesBackFromItsRows) {
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    FillRequest request;
    request.options = FillOption::AllFrames;
    ASSERT_TRUE(DicomFileDataAdapter(m_source).Fill(dataSet, instances, request));
    ASSERT_EQ(instances.GetCount(), 1u);
    InstanceDataRow& instance = **instances.begin();
    EXPECT_EQ(GetPatientOfInstance(&instance)->PatientsName.ToDisplayString(), "Äneas^Rüdiger");
    EXPECT_EQ(instance.SourceFile.GetValue(), m_source);
    EXPECT_EQ(instance.GetState(), DataRowState::Loaded);

    // A new file has what the rows have.
    ASSERT_TRUE(DicomFileDataAdapter(m_target).WriteFile(instance, TransferSyntax::ExplicitVRLittleEndian));
    EXPECT_THAT(CharSets(m_target), HasSubstr("[ISO_IR 100]"));
    const std::string dump = Dump(m_target);
    for (const char* text :
         {"(0010,0010) PN [Äneas^Rüdiger]", "(0010,0030) DA (no value available)", "(0008,0060) CS [PX]"})
        EXPECT_THAT(dump, HasSubstr(text));
    EXPECT_THAT(dump, Not(HasSubstr("W: ")));
}

TEST_F(UpdatedFile, ComesBackWholeOrNotAtAll) {
    const auto writeAnew = [this](const std::string& path, int options) {
        PatientDataSet dataSet;
        DataCollection<InstanceDataRow*> instances;
        FillRequest request;
        request.options = options;
        EXPECT_TRUE(DicomFileDataAdapter(path).Fill(dataSet, instances, request)) << path;
        return DicomFileDataAdapter(m_target).WriteFile(*instances.First(),
                                                        TransferSyntax::ExplicitVRLittleEndian);
    };
    const std::string samples = Testing::SampleFolder() + "/test_files/";
    EXPECT_FALSE(writeAnew(samples + "waveform_ecg.dcm", FillOption::AllFrames));
    Run("dcmdrle", samples + "SC_rgb_rle_2frame.dcm", m_source);
    EXPECT_FALSE(writeAnew(m_source, FillOption::ImageBuffer));
    EXPECT_TRUE(writeAnew(m_source, FillOption::AllFrames));

    Testing::RunPython(R"(
import pydicom, sys
d = pydicom.dcmread(sys.argv[1])
d.ImageType = ['DERIVED ', 'PRIMARY', 'AXIAL']
d.add_new(0x00280106, 'SS', -5)
d.is_implicit_VR, d.file_meta.TransferSyntaxUID = True, pydicom.uid.ImplicitVRLittleEndian
d.save_as(sys.argv[2])
)",
                       {samples + "CT_small.dcm", m_source});
    ASSERT_TRUE(writeAnew(m_source, FillOption::AllFrames));
    for (const char* text : {"[DERIVED\\PRIMARY\\AXIAL]", "(0028,0106) SS -5"})
        EXPECT_THAT(Dump(m_target), HasSubstr(text));
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
