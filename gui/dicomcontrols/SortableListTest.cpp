#include "gui/dicomcontrols/SortableList.h"

#include <string>

#include "testing/windows/WindowTest.h"

namespace DicomControls {
namespace {

// Each letter is a data column; they are shown from the last to the first.
class Letters : public wxSortableListCtrlItemData {
  public:
    Letters(wxString letters, std::shared_ptr<int> life)
        : m_letters(std::move(letters)), m_life(std::move(life)) {}

    int GetColumnCount() const override { return m_letters.length(); }
    int MapColumn(int column) const override { return GetColumnCount() - 1 - column; }
    bool GetColumnInfo(int column, wxString& title, int&, int& width) const override {
        title = GetText(column);
        width = 100;
        return true;
    }
    wxString GetText(int column) const override { return m_letters.Mid(column, 1); }

  private:
    wxString m_letters;
    std::shared_ptr<int> m_life;
};

class SortableListTest : public Testing::WindowTest, public ::testing::WithParamInterface<long> {
  protected:
    SortableListTest() {
        list->InsertColumns(Letters("LN", nullptr));
        long index = 0;
        for (const char* row : {"b2", "a3", "c1", "a1"})
            list->InsertItem(std::make_unique<Letters>(row, life), index);
    }

    // A star marks the selected rows.
    std::string Rows() const {
        wxString rows;
        for (long row = 0; row < list->GetItemCount(); ++row)
            rows +=
                list->GetItemText(row, 1) + list->GetItemText(row, 0) + (list->IsSelected(row) ? "* " : " ");
        return rows.Trim().utf8_string();
    }
    wxListItem Heading(int column) const {
        wxListItem heading;
        list->GetColumn(column, heading);
        return heading;
    }

    std::shared_ptr<int> life = std::make_shared<int>();
    wxSortableListCtrl* list =
        new wxSortableListCtrl(NewFrame(), wxID_ANY, wxDefaultPosition, wxDefaultSize, GetParam());
};

TEST_P(SortableListTest, SortsOnAClickAndKeepsTheSelectionWithoutTelling) {
    Show(*list);
    list->Select(0);
    std::string heard;
    list->GetParent()->Bind(wxEVT_LIST_COL_CLICK, [&](wxListEvent&) { heard = Rows(); });
    for (const auto& type : {wxEVT_LIST_ITEM_SELECTED, wxEVT_LIST_ITEM_DESELECTED})
        list->GetParent()->Bind(type, [](wxListEvent&) { ADD_FAILURE() << "selection event"; });

    Click(*list, {150, 10});
    EXPECT_EQ(heard, "a3 a1 b2* c1");
    EXPECT_EQ(Heading(1).GetImage(), wxSortableListCtrl::AscendingImage);
    Click(*list, {150, 10});
    EXPECT_EQ(heard, "c1 b2* a3 a1");
    EXPECT_EQ(Heading(1).GetImage(), wxSortableListCtrl::DescendingImage);
    Click(*list, {50, 10});
    EXPECT_EQ(heard, "c1 a1 b2* a3");
    EXPECT_EQ(Heading(0).GetImage(), wxSortableListCtrl::AscendingImage);
    EXPECT_EQ(Heading(1).GetImage(), -1);
    EXPECT_EQ(list->GetItemDataObject(3)->GetText(1), "3");
    Click(*list, {400, 10});
    EXPECT_EQ(Rows(), "c1 a1 b2* a3");
}

TEST_P(SortableListTest, RemembersItsOrderAcrossRefillsAndOwnsItsRows) {
    list->SortByColumn(-1, 0);
    EXPECT_EQ(Rows(), "c1 a1 b2 a3");
    list->SortByColumn(1, -5);
    EXPECT_TRUE(list->DeleteItem(1));
    EXPECT_EQ(Rows(), "c1 a1 a3");
    EXPECT_EQ(life.use_count(), 4);
    EXPECT_TRUE(list->DeleteAllItems());
    EXPECT_EQ(life.use_count(), 1);
    EXPECT_EQ(list->GetItemDataObject(0), nullptr);

    long index = 0;
    for (const char* row : {"x1", "y2"}) list->InsertItem(std::make_unique<Letters>(row, life), index);
    EXPECT_EQ(index, 1);
    list->SortByColumn(-1, 0);
    EXPECT_EQ(Rows(), "y2 x1");

    EXPECT_EQ(list->InsertColumns(Letters("PQR", nullptr)), 2);
    EXPECT_EQ(Heading(1).GetText(), "Q");
    EXPECT_EQ(Heading(1).GetImage(), wxSortableListCtrl::DescendingImage);
}

TEST_P(SortableListTest, RowsWithoutDataComeFirstAndKeepTheirOrder) {
    // Enough of them for a sort that is not stable to mix them
    constexpr long bareRows = 40;
    if (list->IsVirtual()) list->SetItemCount(4 + bareRows);
    for (long row = 4; !list->IsVirtual() && row < 4 + bareRows; ++row)
        list->InsertItem(row, wxString::Format("%ld", row));
    list->Select(5);
    const wxString selected = list->GetItemText(5);

    list->SortByColumn(1, 1);
    EXPECT_EQ(list->GetItemDataObject(bareRows - 1), nullptr);
    EXPECT_EQ(list->GetItemText(bareRows, 1), "a");
    EXPECT_EQ(list->GetFirstSelected(), 1);
    EXPECT_EQ(list->GetItemText(1), selected);
    list->SortByColumn(1, -1);
    EXPECT_EQ(list->GetItemText(0, 1), "c");
    EXPECT_EQ(list->GetItemDataObject(4), nullptr);
}

INSTANTIATE_TEST_SUITE_P(, SortableListTest, ::testing::Values(wxLC_ICON, wxLC_VIRTUAL),
                         [](const auto& mode) {
                             return mode.param == wxLC_VIRTUAL ? "Virtual" : "Ordinary";
                         });

}  // namespace
}  // namespace DicomControls
