#include "processing/filters/CrioV2Lut.h"

#include "platform/TemporaryFolder.h"
#include "processing/chain/ChainTesting.h"
#include "processing/chain/ConfigureImageProcessor.h"
#include "processing/engines/EngineTesting.h"

namespace {

// For the old form of the arguments: the input, and 0, 0, 250.
constexpr char kCopy[] = R"(cat "$1" > "$2"; printf '\0\0\0\0\0\0\0\0\372\0\0\0' >> "$2")";

class CrioV2Lut : public testing::Test {
  protected:
    CrioV2Lut() {
        std::filesystem::create_directory(m_temporary);
        setenv("TMPDIR", m_temporary.c_str(), 1);
        filter.GetMutableInfos()->SetByName("PIXELSIZEX", "0.0185");
    }
    ~CrioV2Lut() override {
        EXPECT_TRUE(std::filesystem::is_empty(m_temporary));
        setenv("TMPDIR", m_formerTemporary.c_str(), 1);
    }

    void Install(const std::string& commands, bool versioned = false) {
        installation.Write(installation.File("settings.ini"),
                           "[SOFTWARE\\Classes\\VORNEX]\nZephaneProcPath = "
                           "/bin/false\n[SOFTWARE\\ZMR\\Tavisk]\nZephaneProcPath = " +
                               installation.WriteScript("the program", commands, versioned));
    }

    BDImage Fallback(const BDBuffer2D& input) {
        Algorithm_CRIOV2Filter job(nullptr, LutJobIndex::CRIOV2ENDO, false);
        BDImage table;
        EXPECT_TRUE(table.Create(input) && job.Init(input) && job.SetInput(input) &&
                    job.Algorithm_CRIOFilter::Process(table));
        return Stamped(table, StampId::Cross, 254);
    }

    CrioProcessingResult Result() {
        return dynamic_cast<const InfosCRIO&>(*filter.GetInfos()).GetCrioValues().processingResult;
    }

    const TestInstallation installation;
    const TestImage image = MakeRadiograph(259, 256, 1, 12, 1);
    Algorithm_CRIOV2Filter filter{nullptr, LutJobIndex::CRIOV2ENDO, false};

  private:
    const std::string m_formerTemporary = Platform::UserTemporaryFolder();
    const std::string m_temporary = installation.File("tem \"po' rary");
};

TEST_F(CrioV2Lut, ShowsWhatTheProgramMakesOfTheNegative) {
    Install(std::string(
                R"sh([ "$3 $4 $5 $6 $7 $(stat -c %a "${1%/*}")" = "1 259 256 0.0185 1 700" ] || exit; )sh") +
            kCopy);
    for (const auto& [components, bits] : {std::pair{1, 12}, {3, 8}}) {
        const TestImage input = MakeRadiograph(259, 256, components, bits, 2);
        const TestImage negative(259, 256, components, bits, [&](int x, int y, int plane) {
            return input.GetMaxValue() - GetSample(input, x, y, plane);
        });
        EXPECT_TRUE(RunOn(filter, input).IsEqual(negative));
        EXPECT_EQ(Result(), (CrioProcessingResult{true, false, 2.5f, 0}));
    }
}

TEST_F(CrioV2Lut, FallsBackToTheTableWithFourCrosses) {
    const BDImage fallback = Fallback(image);
    EXPECT_TRUE(RunOn(filter, image).IsEqual(fallback)) << "nothing installed";
    for (const std::string after :
         {"; truncate -s -1 \"$2\"", "; echo >> \"$2\"", "; exit 3", "; rm \"$2\"; mkfifo \"$2\""}) {
        Install(kCopy + after);
        EXPECT_TRUE(RunOn(filter, image).IsEqual(fallback)) << after;
    }
    // Only the first plane gets an answer.
    const TestImage colour = MakeRadiograph(259, 256, 3, 8, 1);
    Install(std::string("mkdir \"$0.done\" 2>&- || exit 0; ") + kCopy);
    EXPECT_TRUE(RunOn(filter, colour).IsEqual(Fallback(colour)));
    EXPECT_FALSE(Result().processed);
}

TEST_F(CrioV2Lut, RunsTheStandInFromTheChain) {
    const std::string record = installation.File("record");
    Install("echo $1 $4 $5 $6 > " + record + "; exec " +
                Testing::Quote(Testing::ProgramPath("standin/TaviskStandIn")) + " \"$@\"",
            true);
    const std::vector<StepOverrider> overrides{{Step::LUTJOBS, "TAVISKVERSIONNUMBER", "1.0.4.0"},
                                               {Step::LUTJOBS, "PIXELSIZEX", "0.03"}};
    for (const int bits : {8, 12, 16}) {
        const TestImage input = MakeRadiograph(259, 256, 1, bits, 3);
        TestProcessor processor(input, DeviceFamily::CRIOV2);
        ASSERT_TRUE(ConfigureImageProcessor(processor, input, DeviceFamily::CRIOV2, nullptr, "", overrides));
        processor.Enable(Id::ENHANCEFILTER, false);
        processor.Enable(Id::CRIOV2ENDO);
        EXPECT_TRUE(processor.Picture().IsEqual(input));
        EXPECT_EQ(Testing::ReadBytes(record), "VER1 1 1 1\n");
        processor.Enable(Id::ENHANCEFILTER);
        processor.Enable(Id::CRIOV2DEJ);
        EXPECT_TRUE(processor.Picture().IsEqual(input));
        EXPECT_EQ(Testing::ReadBytes(record), "VER1 2 2 1\n");
    }

    // A profile has settings for the program, also when it changes nothing else.
    TestProcessor processor(image, DeviceFamily::CRIOV2);
    ASSERT_TRUE(ConfigureImageProcessor(processor, image, DeviceFamily::CRIOV2, nullptr, "", overrides));
    const auto arguments = [&] {
        processor.Picture();
        return Testing::ReadBytes(record);
    };
    EXPECT_EQ(arguments(), "VER1 0 1 1\n");
    ASSERT_TRUE(processor.LoadStepsFile(installation.Write(installation.File("profile.xml"), R"(
        <vornex type="processings2d"><Steps>
          <Step id="1" name="FILTERING"><Algo id="10001" name="ENHANCEFILTER" enabled="false" value="2"/></Step>
          <Step id="2" name="LUTJOBS"><Algo id="20053" name="CRIOV2PERIO" enabled="true" value="0"/></Step>
        </Steps></vornex>)")));
    EXPECT_EQ(arguments(), "VER1 0 0 2\n");
    ASSERT_TRUE(processor.RestoreDefaults());
    EXPECT_EQ(arguments(), "VER1 0 1 1\n");
}

}  // namespace
