#include "tools/console/ConsoleFrame.h"

#include <gtest/gtest.h>

namespace Console {
namespace {

TEST(ConsoleFrame, SortsOptionsAndFiles) {
    const struct {
        Arguments arguments;
        bool xml;
        std::string source, destination;
        bool tooManyFiles;
    } cases[] = {
        {{"Dravin"}, false, "", "", false},
        {{"Dravin", "A.dcm", "-XML", "b"}, true, "A.dcm", "b", false},
        {{"Dravin", "-lossy", "a.dcm"}, false, "-lossy", "a.dcm", false},
        {{"Dravin", "a", "b", "c", "-xml"}, true, "a", "b", true},
    };
    for (const auto& [arguments, xml, source, destination, tooManyFiles] : cases) {
        const FileArguments files(arguments, {"-xml", "-offset"});
        EXPECT_EQ(files.HasOption("-xml"), xml);
        EXPECT_FALSE(files.HasOption("-offset"));
        EXPECT_EQ(files.source, source);
        EXPECT_EQ(files.destination, destination);
        EXPECT_EQ(files.tooManyFiles, tooManyFiles);
    }
}

}  // namespace
}  // namespace Console
