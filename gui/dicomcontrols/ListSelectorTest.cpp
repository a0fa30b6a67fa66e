#include <sstream>

#include "gui/dicomcontrols/SortableList.h"
#include "testing/windows/WindowTest.h"

namespace DicomControls {
namespace {

struct Letter : wxSortableListCtrlItemData {
    explicit Letter(char letter) : text(letter) {}
    int GetColumnCount() const override { return 1; }
    wxString GetText(int) const override { return text; }

    wxString text;
};

class ListSelectorTest : public Testing::WindowTest {
  protected:
    // The first letter is selected and focused.
    void Fill(const std::string& letters) {
        list->DeleteAllItems();
        long index = 0;
        for (const char letter : letters) list->InsertItem(std::make_unique<Letter>(letter), index);
        list->Select(0);
        list->Focus(0);
        list->SortByColumn(0, 1);
        Settle();
    }

    wxPoint PlaceOf(char letter) const {
        wxRect row;
        list->GetItemRect(list->FindItem(-1, wxString(letter)), row);
        return {30, row.y + row.height / 2};
    }

    // A small letter is a click on its row and a capital is typed; "<" and ">" are the keys up and down, "$"
    // is End. Before them "+" is Shift, "^" Ctrl and "*" the right button. "~" turns the order round, "="
    // refills.
    void Do(const std::string& step) {
        if (step[0] == '=') return Fill(step.substr(1));
        if (step[0] == '~') return list->ToggleSort(0);
        const int held = step[0] == '+' ? WXK_SHIFT : step[0] == '^' ? WXK_CONTROL : WXK_NONE;
        if (held) HoldKey(held, true);
        if (const char what = step.back(); std::islower(what))
            Click(*list, PlaceOf(what), step[0] == '*' ? wxMOUSE_BTN_RIGHT : wxMOUSE_BTN_LEFT);
        else
            PressKey(what == '<' ? WXK_UP : what == '>' ? WXK_DOWN : what == '$' ? WXK_END : int{what});
        if (held) HoldKey(held, false);
    }

    wxString Selected() const {
        wxString letters;
        for (long row = list->GetFirstSelected(); row >= 0; row = list->GetNextSelected(row))
            letters += list->GetItemText(row);
        return letters;
    }

    wxSortableListCtrl* list = new wxSortableListCtrl(NewFrame());
};

TEST_F(ListSelectorTest, SelectsWhatMouseAndKeysSayAlsoAfterSortingAndRefilling) {
    const std::pair<const char*, const char*> cases[] = {
        {"^c ^c e", "e"},      {"^c ^c >", "d"},    {"^c ^c *e", "e"},   {"^c ^c E", "e"},
        {"c +e +a *b", "abc"}, {"+d d +e", "de"},   {"+> +> +<", "ab"},  {"^> ^> +$", "cdef"},
        {"+c ~ +<", "dc"},     {"f =bac +a", "ab"}, {"f =bac +<", "ab"},
    };
    list->AppendColumn("Letter", wxLIST_FORMAT_LEFT, 200);
    Show(*list);
    for (const auto& [steps, selected] : cases) {
        Fill("abcdef");
        std::istringstream script(steps);
        for (std::string step; script >> step;) Do(step);
        EXPECT_EQ(Selected(), selected) << steps;
    }

    wxString activated;
    list->Bind(wxEVT_LIST_ITEM_ACTIVATED, [&](wxListEvent&) { activated += Selected(); });
    DoubleClick(*list, PlaceOf('a'));
    EXPECT_EQ(activated, "a");
}

}  // namespace
}  // namespace DicomControls
