#include "shell/KestrinShellTreeView.h"

#include <gmock/gmock.h>

using namespace Kestrin;
using namespace testing;

TEST(KestrinShellTreeView, ShowsValueAndDetailsOnceEach) {
    const std::pair<std::vector<std::string>, std::string> cases[] = {
        {{"a", "b"}, "a|b"},
        {{"LO", "", ""}, "LO"},
        {{"LO", "x", "x"}, "LO|x"},
        {{"CS", "M", "Male"}, "CS|M|Male"},
        {{"LO", "A\xE9", ""}, "LO|\\x41\\xe9"},
        {{"LO", "\xE9", "é"}, "LO|\\xe9|é"},
    };
    for (const auto& [columns, text] : cases)
        EXPECT_EQ(KestrinShellTreeView::FormatValues(columns, "|"), text);
}

TEST(KestrinShellTreeView, NestsRowsAndExpandsTheFirstAtTheEnd) {
    TreeControl tree;
    {
        KestrinShellTreeView view(tree, false);
        view.BeginDataSet("root");
        view.BeginSequence("sequence", {"SQ"});
        view.BeginItem("item");
        view.EndItem();
        view.EndLevel();
        view.AddElement("element", {"US"});
    }
    const auto item = FieldsAre("item", 2, false, IsEmpty());
    EXPECT_THAT(tree.items,
                ElementsAre(FieldsAre("root ", 0, true,
                                      ElementsAre(FieldsAre("sequence SQ", 0, false, ElementsAre(item)),
                                                  FieldsAre("element US", 1, false, IsEmpty())))));
}
