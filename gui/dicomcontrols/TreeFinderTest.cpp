#include "gui/dicomcontrols/TreeFinder.h"

#include <gtest/gtest.h>

#include <ctime>
#include <string>

namespace DicomControls {
namespace {

TEST(SearchCriteria, CaseAndWholeWords) {
    const struct {
        const wchar_t* cell;
        const wchar_t* text;
        bool matchCase, wholeWord, isMet;
    } cases[] = {
        {L"xABy", L"ab", false, false, true},    //
        {L"xABy", L"ab", true, false, false},    //
        {L"xABy", L"ab", false, true, false},    //
        {L"x  AB y", L"ab", false, true, true},  //
        {L"x AB y", L"ab", true, true, false},   //
        {L"x AB", L"AB", true, true, true},      //
        {L"x\tAB", L"AB", true, true, false},    //
        {L"x  y", L"", false, true, false},      //
        {L"a b", L"a b", false, true, false},
    };
    for (const auto& [cell, text, matchCase, wholeWord, isMet] : cases)
        EXPECT_EQ((SearchCriteria{text, matchCase, wholeWord}.IsMetBy(cell)), isMet) << cell << " " << text;
}

TEST(SearchCriteria, FindsAWordBehindAMillionBlanksAtOnce) {
    const std::clock_t start = std::clock();
    EXPECT_TRUE((SearchCriteria{.text = "b", .wholeWord = true}.IsMetBy("a" + wxString(' ', 1000000) + "B")));
    EXPECT_LT(std::clock() - start, 5 * CLOCKS_PER_SEC);
}

TEST(CircularList, StepsRoundInBothDirections) {
    CircularListTemplate<char> list;
    const auto walk = [&](const std::string& steps) {
        std::string visited;
        for (const char step : steps) {
            char element = 0;
            if (step == '>' ? list.StepForward(element) : list.StepBackward(element)) visited += element;
        }
        return visited;
    };
    EXPECT_FALSE(list.Rewind());
    EXPECT_EQ(walk("><"), "");
    list.Assign({'A', 'B', 'C'});
    EXPECT_EQ(walk("<<<<"), "ACBA");
    EXPECT_EQ(walk("><>>>"), "BABCA");
    EXPECT_TRUE(list.Rewind());
    EXPECT_EQ(walk("<"), "C");
    list.Append('D');
    EXPECT_EQ(walk("<>"), "DA");
}

}  // namespace
}  // namespace DicomControls
