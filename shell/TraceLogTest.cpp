#include "shell/TraceLog.h"

#include <gtest/gtest.h>

using namespace Kestrin::TraceLog;

namespace {

struct LineKeeper : OutputterDebugger {
    bool Write(const std::string& line) override {
        lines += line;
        return isWorking;
    }

    std::string lines;
    bool isWorking = true;
};

TEST(TraceLog, ALineHasWhatItsRecordHas) {
    const std::pair<Record, std::string> cases[] = {
        {{"a", 7, 6, 4, "x"}, "a(7) : Id(6,Dicom) : Level(4,Error) : x\n"},
        {{"", 7, 0, 0, "x"}, "x\n"},
        {{"a", -1, 19, 0, ""}, "a : Id(19,Firmware)\n"},
        {{"", -1, 20, 3, "x"}, "Id(20) : Level(3) disabled : x\n"},
        {{"", -1, -1, -1, ""}, "Id(-1) : Level(-1,All) disabled\n"},
    };
    for (const auto& [record, line] : cases) {
        LineKeeper keeper;
        keeper.Output(record);
        EXPECT_EQ(keeper.lines, line);
    }
}

TEST(TraceLog, PassesOnWhatIsEnabledAndRemembersTenErrors) {
    auto owner = std::make_unique<LineKeeper>();
    LineKeeper& keeper = *owner;
    Manager::Instance()->AddOutputter(std::move(owner));
    for (int i = 0; i <= 10; ++i) Manager::Log({"", -1, i == 10 ? 20 : 0, Level::Error, std::to_string(i)});
    keeper.isWorking = false;
    EXPECT_FALSE(Manager::Log({"", -1, 0, Level::Warning, "w"}));
    EXPECT_EQ(keeper.lines, "0\n1\n2\n3\n4\n5\n6\n7\n8\n9\nw\n");
    std::string errors;
    for (const Record& record : Manager::Instance()->GetErrors()) errors += record.text + " ";
    EXPECT_EQ(errors, "10 9 8 7 6 5 4 3 2 1 ");
}

TEST(TraceLog, ALongMessageSaysThatItIsCut) {
    const std::string longest(4095, '%');
    Record record;
    EXPECT_EQ(Formatter()(record, "%s", longest.c_str()), longest);
    Formatter()(record, "%s!", longest.c_str());
    EXPECT_EQ(record.text,
              longest + "... (truncated by TraceLog::Formatter::operator() when longer than 4096 bytes)");
}

}  // namespace
