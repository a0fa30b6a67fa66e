#include "apps/editor/MaskedText.h"

#include <gtest/gtest.h>

namespace Editor {
namespace {

// The keys are characters, or one of < > for the arrows, [ for Backspace, ] for Delete and $ for End. The
// result shows the caret as |.
std::wstring AfterKeys(MaskedText text, const std::wstring& keys) {
    const std::wstring names = L"[]$<>";  // by MaskKey
    text.MoveToStart();
    for (const wchar_t key : keys) {
        if (const std::size_t named = names.find(key); named != std::wstring::npos)
            text.Press(static_cast<MaskKey>(named));
        else
            text.Type(key);
    }
    return text.GetDisplayText().insert(text.GetCaret(), L"|");
}

TEST(MaskedText, ATimeIsTypedOverItsPattern) {
    const std::pair<std::wstring, std::wstring> cases[] = {
        {L"", L"|__:__:__"},
        {L"1234", L"12:34:|__"},
        {L"1a: _#\u0660"
         L"2",
         L"12:|__:__"},
        {L"1234567", L"12:34:56|"},
        {L"12[", L"12|:__:__"},
        {L"12[[", L"1|_:__:__"},
        {L"[", L"|__:__:__"},
        {L"123456<>>>]", L"12:|__:56"},
        {L"12[]", L"12:|__:__"},
        {L"123456]$", L"12:34:56|"},
        {L"3$", L"03:|__:__"},
        {L"123<", L"|12:03:00"},
        {L"123456<>>>>>>>", L"12:34:|56"},
    };
    for (const auto& [keys, shown] : cases)
        EXPECT_EQ(AfterKeys(MaskedText(L"##:##:##", 8, MaskFill::Zeros), keys), shown)
            << testing::PrintToString(keys);
}

TEST(MaskedText, EachKindTakesItsCharactersAndFillsUpItsWay) {
    struct Case {
        std::wstring mask;
        int kind;
        MaskFill fill;
        std::wstring text, value, clean;
    };
    constexpr MaskFill zeros = MaskFill::Zeros, blanks = MaskFill::Blanks;
    const Case cases[] = {
        {L"§§§§§", 0, zeros, L" a-1 é", L"a1 é ", L"a1é"},
        {L"§§-§§", 1, zeros, L"a1 éb", L"AÉ-B ", L"AÉB"},
        {L"§§§", 2, zeros, L"a-§ÿ!", L"a-!", L"a-!"},
        {L"§§§§", 3, zeros, L"a1 °", L"A ° ", L"A°"},
        {L"§§§", 4, zeros, L"aé b", L"a b", L"ab"},
        {L"§§§", 5, zeros, L"a-1", L"A-1", L"A-1"},
        {L"§###", 6, zeros, L"-12", L"-012", L"012"},
        {L"§###", 6, blanks, L"", L"+   ", L""},
        {L"§§§", 7, zeros, L"a°é1", L"aé ", L"aé"},
        {L"##:##:##", 8, zeros, L"", L"00:00:00", L"000000"},
        {L"##:##:##", 8, zeros, L"9:05", L"90:05:00", L"900500"},
        {L"(##)##", 8, blanks, L"123", L"(12) 3", L"123"},
        {L"##.###", 9, blanks, L"125", L"12.500", L"12.500"},
        {L"###.##", 9, zeros, L"1", L"001.00", L"001.00"},
        {L"§###", 10, blanks, L"-7", L"-  7", L"-7"},
        {L"###-##", 11, blanks, L"7", L"007-00", L"00700"},
        {L"§§#", 12, zeros, L"a1", L"  ", L""},
    };
    for (const Case& c : cases) {
        MaskedText text(c.mask, c.kind, c.fill);
        text.SetValue(c.text);
        EXPECT_EQ(text.GetValue(), c.value) << "kind " << c.kind;
        EXPECT_EQ(text.GetCleanValue(), c.clean) << "kind " << c.kind;
    }
}

TEST(MaskedText, GroupsThatFinishShorterThanTheMaskCanStillBeEdited) {
    MaskedText text(L"###§§", 2, MaskFill::Zeros);
    text.Finish();
    EXPECT_EQ(AfterKeys(text, L"abcd[[[]$xy"), L"__|");
    EXPECT_EQ(AfterKeys(MaskedText(), L"a[]$<>"), L"|");
}

}  // namespace
}  // namespace Editor
