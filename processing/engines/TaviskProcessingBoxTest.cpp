#include "processing/engines/TaviskProcessingBox.h"

#include <chrono>
#include <thread>

#include "platform/FileIo.h"
#include "platform/TemporaryFolder.h"
#include "processing/engines/EngineTesting.h"

namespace {

using Box = TaviskProcessingBox;

constexpr int kWord = 0x8490;
const TaviskRunArguments kArguments{"/in \"a\" $b", "\"/out\"", 30, 20, 1.0 / 3};

Box::Result RunBox(int word, std::vector<std::string> candidates,
                   const TaviskRunArguments& arguments = kArguments) {
    Box box(word);
    box.SetCandidates(std::move(candidates));
    return box.Run(arguments);
}

TEST(TaviskProcessingBox, GivesEachKindOfProgramItsArguments) {
    const TestInstallation installation;
    const std::string record = installation.File("record");
    const std::string commands = R"(printf '%s|' "${0##*/}" "$@" > )" + record;
    const std::string old = installation.WriteScript("old", commands, false);
    const std::string versioned = installation.WriteScript("it's \"new\"", commands, true);
    installation.Write(old + ".version", "none");

    const struct {
        int word;
        std::vector<std::string> candidates;
        const char* recorded;
    } cases[] = {
        {kWord | 9, {"/missing", old}, R"(old|/in "a" $b|"/out"|9|30|20|0.33333333|1|)"},
        {kWord | 2, {old, versioned}, R"(it's "new"|VER1|/in "a" $b|"/out"|2|1|1|30|20|0.33333333|1|)"},
        {0xE001, {versioned}, R"(it's "new"|VER1|/in "a" $b|"/out"|1|2|2|30|20|0.33333333|1|)"},
        {1, {versioned}, R"(it's "new"|/in "a" $b|"/out"|1|30|20|0.33333333|1|)"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(RunBox(c.word, c.candidates), Box::Done);
        EXPECT_EQ(Testing::ReadBytes(record), c.recorded);
    }
    EXPECT_EQ(RunBox(kWord | 3, {old, versioned}), Box::NoArguments);
}

TEST(TaviskProcessingBox, StartsTheProgramInTheTemporaryFolderWithoutOurFiles) {
    const TestInstallation installation;
    const Platform::File open(std::fopen("/dev/null", "r"));
    const std::string check = "[ . -ef " + Testing::Quote(Platform::UserTemporaryFolder()) +
                              " ] && [ ! /dev/null -ef /proc/$$/fd/" + std::to_string(fileno(open.get())) +
                              " ]";
    EXPECT_EQ(RunBox(kWord, {installation.WriteScript("check", check, false)}), Box::Done);
}

TEST(TaviskProcessingBox, TellsWhyItCouldNotRun) {
    const TestInstallation installation;
    const std::string good = installation.WriteScript("good", "", false);
    EXPECT_EQ(RunBox(-1, {good}), Box::NotReady);
    EXPECT_EQ(RunBox(kWord, {}), Box::NotReady);
    EXPECT_EQ(RunBox(kWord, {"/missing", "/", "true", std::filesystem::relative(good)}), Box::NoProgram);
    EXPECT_EQ(RunBox(kWord, {good}, {"a", "b", 1, 1, 0}), Box::NoArguments);
    EXPECT_EQ(RunBox(kWord, {installation.WriteScript("bad", "exit 1", false), good}), Box::Failed);
    EXPECT_EQ(RunBox(kWord, {installation.Write(installation.File("text"), "no program")}), Box::Failed);
}

TEST(TaviskProcessingBox, LeavesALateProgramRunning) {
    const TestInstallation installation;
    const std::string signal = installation.File("signal");
    Box box(kWord);
    box.SetCandidates({installation.WriteScript(
        "late", "while [ -e $0 ] && ! rm " + signal + " 2>&-; do sleep 0.02; done", false)});
    EXPECT_EQ(box.Run(kArguments, 50), Box::Failed);
    EXPECT_EQ(RunBox(kWord, {installation.WriteScript("next", "", false)}), Box::Done);

    installation.Write(signal, "");
    for (int i = 0; i < 3000 && std::filesystem::exists(signal); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_FALSE(std::filesystem::exists(signal));
}

}  // namespace
