#include "gui/dicomcontrols/TreeListCtrl.h"

#include <wx/imaglist.h>
#include <wx/listbase.h>
#include <wx/panel.h>
#include <wx/textctrl.h>
#include <wx/utils.h>
#include <wx/weakref.h>

#include <string>

#include "gui/dicomcontrols/TreeListEditors.h"
#include "gui/dicomcontrols/TreeListHeader.h"
#include "gui/dicomcontrols/TreeListMainWindow.h"
#include "testing/windows/WindowTest.h"

namespace DicomControls {
namespace {

std::unique_ptr<wxImageList> MakeSquares(std::initializer_list<wxColour> colours) {
    auto list = std::make_unique<wxImageList>(16, 16);
    for (const wxColour& colour : colours) {
        wxImage square(16, 16);
        square.SetRGB(square.GetSize(), colour.Red(), colour.Green(), colour.Blue());
        list->Add(wxBitmap(square));
    }
    return list;
}

class TreeListTest : public Testing::WindowTest {
  protected:
    // root: aa (a1, a2 (x)), Ab, c (c1); all but c expanded. The second column has the editor.
    void Build(long style, EditorKind editor = EditorKind::None) {
        tree = new wxTreeListCtrl(NewFrame({500, 300}), wxID_ANY, wxDefaultPosition, wxDefaultSize,
                                  style | wxTR_HAS_BUTTONS | wxTR_LINES_AT_ROOT);
        tree->AddColumn({.text = "Name", .width = 150});
        tree->AddColumn({.text = "Value", .editable = editor != EditorKind::None, .editorKind = editor});
        tree->AddColumn({.text = "Hidden", .shown = false});
        tree->AddColumn({.text = "Last", .alignment = wxALIGN_RIGHT});
        const wxTreeItemId root = tree->AddRoot("root");
        for (const char* name : {"aa", "Ab", "c"}) tree->SetItemText(tree->AppendItem(root, name), 1, "5");
        for (const char* name : {"a1", "a2"}) tree->AppendItem(Row("aa"), name);
        tree->AppendItem(Row("a2"), "x");
        tree->ExpandAll(root);
        tree->AppendItem(Row("c"), "c1");
        Show(*tree);
        tree->SetFocus();
        Settle();
    }

    wxTreeItemId Row(const char* name) { return tree->FindItem({}, name); }
    wxPoint Middle(const char* name, int column) {
        const wxRect cell = tree->GetCellRect(Row(name), column);
        return cell.GetPosition() + cell.GetSize() / 2;
    }
    std::string Selection() {
        wxString names;
        for (const wxTreeItemId& row : tree->GetSelections()) names += tree->GetItemText(row) + " ";
        return names.Trim().utf8_string();
    }
    // The selection after each key.
    std::string Walk(std::initializer_list<int> keys, int modifiers = wxMOD_NONE) {
        std::string way;
        for (const int key : keys) {
            PressKey(key, modifiers);
            way += (way.empty() ? "" : ", ") + Selection();
        }
        return way;
    }
    void ClickWith(int key, const char* name) {
        HoldKey(key, true);
        Click(*tree, Middle(name, 1));
        HoldKey(key, false);
    }
    void Record(const wxEventTypeTag<wxTreeEvent>& type, const char* word) {
        tree->GetParent()->Bind(type, [this, word](wxTreeEvent& event) {
            events += word + (":" + tree->GetItemText(event.GetItem())).utf8_string() + " ";
            event.Skip();
        });
    }

    wxTreeListCtrl* tree = nullptr;
    std::string events;
};

TEST_F(TreeListTest, KeysWalkTheShownRows) {
    Build(0);
    EXPECT_EQ(Walk({WXK_DOWN, WXK_RIGHT, WXK_DOWN, WXK_DOWN, WXK_DOWN, WXK_UP, WXK_BACK, WXK_END, WXK_DOWN}),
              "aa, a1, a2, x, Ab, x, a2, c, c");
    EXPECT_EQ(Walk({WXK_RIGHT, WXK_RIGHT, WXK_LEFT, WXK_LEFT, WXK_DOWN, '+', WXK_DOWN}),
              "c, c1, c, c, c, c, c1");
    tree->Collapse(Row("a2"));
    EXPECT_EQ(Walk({WXK_HOME, '-', WXK_DOWN, '*'}), "root, root, root, root");
    EXPECT_TRUE(tree->IsExpanded(Row("a2")));

    Record(wxEVT_TREE_ITEM_ACTIVATED, "activated");
    PressKey(WXK_RETURN);
    EXPECT_EQ(events, "activated:root ");
    tree->Bind(wxEVT_TREE_KEY_DOWN, [](wxTreeEvent&) {});
    EXPECT_EQ(Walk({WXK_DOWN, 'c'}), "root, root");
}

TEST_F(TreeListTest, KeysNeverReachAHiddenRoot) {
    Build(wxTR_HIDE_ROOT);
    EXPECT_EQ(Walk({WXK_END, WXK_BACK, WXK_LEFT, WXK_BACK, WXK_UP, WXK_END, WXK_HOME}),
              "c, Ab, aa, aa, aa, c, aa");
    EXPECT_EQ(tree->GetCellRect(Row("aa"), 0).y, tree->GetMainWindow()->GetPosition().y + 2);
}

TEST_F(TreeListTest, IsOneStopOfTheTabKey) {
    auto* panel = new wxPanel(NewFrame());
    auto* before = new wxTextCtrl(panel, wxID_ANY);
    tree = new wxTreeListCtrl(panel, wxID_ANY, {0, 50});
    auto* after = new wxTextCtrl(panel, wxID_ANY, "", {0, 300});
    Show(*panel);
    before->SetFocus();
    Settle();
    const auto tab = [](int modifiers) {
        PressKey(WXK_TAB, modifiers);
        return wxWindow::FindFocus();
    };
    EXPECT_EQ(tab(wxMOD_NONE), tree->GetMainWindow());
    EXPECT_EQ(tab(wxMOD_NONE), after);
    EXPECT_EQ(tab(wxMOD_SHIFT), tree->GetMainWindow());
    EXPECT_EQ(tab(wxMOD_SHIFT), before);
}

TEST_F(TreeListTest, TypingFindsTheNextShownRow) {
    Build(0);
    // Given directly, since keys through a busy display may come more than half a second apart.
    const auto type = [&](const std::string& text) {
        for (const char letter : text) {
            wxKeyEvent key(wxEVT_CHAR);
            key.m_keyCode = key.m_uniChar = letter;
            tree->GetMainWindow()->ProcessWindowEvent(key);
        }
        return Selection();
    };
    EXPECT_EQ(type("aB"), "Ab");
    EXPECT_TRUE(WaitUntil([&] {
        wxMilliSleep(510);
        return type("c1") == "c";
    }));
}

TEST_F(TreeListTest, SelectsSeveralRowsWithShiftAndControl) {
    Build(wxTR_MULTIPLE);
    Click(*tree, Middle("a1", 1));
    ClickWith(WXK_SHIFT, "Ab");
    EXPECT_EQ(Selection(), "a1 a2 x Ab");
    ClickWith(WXK_CONTROL, "Ab");
    ClickWith(WXK_CONTROL, "a2");
    ClickWith(WXK_CONTROL, "c");
    EXPECT_EQ(Selection(), "a1 x c");
    Click(*tree, Middle("x", 1), wxMOUSE_BTN_RIGHT);
    EXPECT_EQ(Selection(), "a1 x c");
    Click(*tree, Middle("c", 1));
    EXPECT_EQ(Selection(), "c");

    EXPECT_EQ(Walk({WXK_UP, WXK_DOWN}, wxMOD_SHIFT), "Ab c, Ab c");
    EXPECT_EQ(Walk({WXK_UP, WXK_UP, WXK_SPACE, WXK_SPACE}, wxMOD_CONTROL), "Ab c, Ab c, x Ab c, Ab c");
    Click(*tree, Middle("aa", 1), wxMOUSE_BTN_RIGHT);
    EXPECT_EQ(Selection(), "aa");
}

TEST_F(TreeListTest, ButtonsAndDoubleClicksToggleUnlessAHandlerObjects) {
    Build(0);
    Record(wxEVT_TREE_ITEM_EXPANDED, "expanded");
    Record(wxEVT_TREE_ITEM_COLLAPSED, "collapsed");
    Record(wxEVT_TREE_SEL_CHANGED, "selected");
    const wxPoint button(tree->GetMainWindow()->GetLevelX(1), Middle("c", 0).y);
    Click(*tree, button);
    DoubleClick(*tree, Middle("c", 1));
    EXPECT_EQ(events, "expanded:c selected:c collapsed:c ");

    events.clear();
    for (const auto& type : {wxEVT_TREE_ITEM_EXPANDING, wxEVT_TREE_SEL_CHANGING})
        tree->Bind(type, [](wxTreeEvent& event) { event.Veto(); });
    Click(*tree, button);
    Click(*tree, Middle("aa", 1));
    EXPECT_EQ(events, "");
    EXPECT_EQ(Selection(), "c");
}

TEST_F(TreeListTest, TellsOfADragFromRowToRow) {
    Build(0);
    Record(wxEVT_TREE_BEGIN_DRAG, "left");
    Record(wxEVT_TREE_BEGIN_RDRAG, "right");
    Record(wxEVT_TREE_END_DRAG, "end");
    Record(wxEVT_TREE_ITEM_RIGHT_CLICK, "menu");
    for (const wxMouseButton button : {wxMOUSE_BTN_LEFT, wxMOUSE_BTN_RIGHT}) {
        const std::string before = events;
        MoveMouse(*tree, Middle("a1", 1));
        PressMouse(button);
        int step = 0;
        EXPECT_TRUE(WaitUntil([&] {
            MoveMouse(*tree, Middle("a1", 1) + wxPoint(++step % 8, 0));
            return events != before;
        }));
        MoveMouse(*tree, Middle("c", 1));
        ReleaseMouse(button);
    }
    EXPECT_EQ(events, "left:a1 end:c right:a1 end:c ");
    EXPECT_EQ(wxWindow::GetCapture(), nullptr);
}

TEST_F(TreeListTest, SortsChildrenAndSearchesAmongSiblings) {
    Build(wxTR_HIDE_ROOT);
    tree->SortChildren(tree->GetRootItem());
    EXPECT_EQ(Walk({WXK_HOME, WXK_DOWN, WXK_DOWN, WXK_END, WXK_UP}), "Ab, aa, a1, c, x");

    const auto find = [&](const char* start, const char* text) {
        constexpr int mode = wxTreeListCtrl::FindSiblings | wxTreeListCtrl::FindPrefix;
        return tree->GetItemText(tree->FindItem(Row(start), text, mode));
    };
    EXPECT_EQ(find("a2", "a"), "a1");
    EXPECT_EQ(find("aa", "a"), "aa");
    EXPECT_EQ(find("a1", "x"), "");
}

TEST_F(TreeListTest, AVirtualTreeAsksForItsTexts) {
    struct Numbered : wxTreeListCtrl {
        wxString OnGetItemText(const wxTreeItemId& item, int column) const override {
            return wxString::Format("%d/%d", GetItemLevel(item), column);
        }
    };
    tree = new Numbered;
    tree->Create(NewFrame(), wxID_ANY, wxDefaultPosition, wxDefaultSize, wxTreeListCtrl::VirtualTexts);
    for (const char* title : {"First", "Second"}) tree->AddColumn({.text = title});
    const wxTreeItemId child = tree->AppendItem(tree->AddRoot("stored"), "stored");
    EXPECT_EQ(tree->GetItemText(child, 1), "1/1");
    EXPECT_EQ(Row("1/0"), child);
}

TEST_F(TreeListTest, ShowsTheImagesOfButtonsTitlesCellsAndStates) {
    Build(0);
    tree->AddColumn({.text = "Icon", .image = 0});
    tree->AssignImageList(MakeSquares({*wxRED, *wxGREEN, *wxBLUE}));
    tree->AssignButtonsImageList(MakeSquares({*wxCYAN, *wxCYAN, *wxYELLOW, *wxYELLOW}));
    tree->SetItemImage(Row("Ab"), 1, 1);
    tree->SetItemImage(Row("c"), 0, 1);
    tree->SetItemImage(Row("c"), 0, 2, wxTreeItemIcon_Expanded);
    const auto shows = [&](const wxRect& area, const wxColour& colour) {
        Settle();
        const wxImage picture = Picture(*tree);
        for (int x = area.x; x <= area.GetRight(); ++x) {
            if (ColourAt(picture, x, area.y + area.height / 2) == colour) return true;
        }
        return false;
    };
    EXPECT_TRUE(shows(tree->GetHeaderWindow()->GetRect(), *wxRED));
    EXPECT_TRUE(shows(tree->GetCellRect(Row("Ab"), 1), *wxGREEN));
    const wxRect cell = tree->GetCellRect(Row("c"), 0);
    EXPECT_TRUE(shows(cell, *wxCYAN) && shows(cell, *wxGREEN));
    tree->Expand(Row("c"));
    EXPECT_TRUE(shows(cell, *wxYELLOW) && shows(cell, *wxBLUE));
    KeepPicture(*tree, "tree-images");
}

TEST_F(TreeListTest, OwnsAssignedImageListsAndTheWindowsOfItsRows) {
    struct WatchedList : wxImageList, wxTrackable {
        WatchedList() : wxImageList(16, 16) {}
    };
    Build(0);
    auto list = std::make_unique<WatchedList>();
    const wxWeakRef<WatchedList> images(list.get());
    tree->AssignImageList(std::move(list));
    tree->SetButtonsImageList(nullptr);
    EXPECT_TRUE(images);
    tree->SetImageList(nullptr);
    EXPECT_FALSE(images);

    const wxWeakRef<wxWindow> window(new wxPanel(tree));
    tree->SetItemWindow(Row("x"), window);
    EXPECT_FALSE(tree->GetItemWindow(Row("x"))->IsShown());
    tree->Delete(Row("aa"));
    EXPECT_FALSE(window);
    // Still attached when the control goes
    tree->SetItemWindow(Row("c"), new wxPanel(tree));
}

TEST_F(TreeListTest, DeletesChildrenFirstAndForgetsThem) {
    Build(wxTR_MULTIPLE);
    Click(*tree, Middle("a1", 1));
    PressKey(WXK_DOWN, wxMOD_SHIFT);
    Record(wxEVT_TREE_DELETE_ITEM, "");
    tree->Delete(Row("aa"));
    EXPECT_EQ(events, ":a1 :x :a2 :aa ");
    EXPECT_EQ(tree->GetCount(), 3u);
    EXPECT_EQ(tree->GetNextSibling(Row("Ab")), Row("c"));
    EXPECT_EQ(Walk({WXK_DOWN}, wxMOD_SHIFT), "root Ab");

    // As a program does that loads another file on a click
    tree->Bind(wxEVT_TREE_SEL_CHANGED, [&](wxTreeEvent&) { tree->DeleteRoot(); });
    ClickWith(WXK_SHIFT, "c");
    EXPECT_EQ(Walk({WXK_END, 'a'}), "");
    EXPECT_EQ(tree->GetCount(), 0u);
}

TEST_F(TreeListTest, ScrollsRowsAndTitlesTogether) {
    Build(0);
    for (int i = 0; i < 100; ++i) tree->AppendItem(Row("c1"), wxString::Format("%d", i));
    const wxRect window = tree->GetMainWindow()->GetRect();
    tree->EnsureVisible(Row("50"));
    const wxRect row = tree->GetCellRect(Row("50"), 0);
    EXPECT_LE(row.GetBottom(), window.GetBottom());
    EXPECT_GT(row.GetBottom() + 2 * row.height, window.GetBottom());
    EXPECT_FALSE(tree->FindItem({}, "aa", wxTreeListCtrl::FindVisible));
    EXPECT_EQ(tree->GetMainWindow()->GetScrollLines(wxHORIZONTAL), 0);
    tree->EnsureVisible(Row("10"));
    EXPECT_NEAR(tree->GetCellRect(Row("10"), 0).y, window.y, 2);

    tree->SetColumnWidth(1, 70000);
    Settle();
    tree->GetMainWindow()->Scroll(100000, -1);
    Settle();
    int flags = 0;
    int column = -1;
    EXPECT_EQ(tree->HitTest(Middle("12", 3), flags, column), Row("12"));
    EXPECT_EQ(column, 3);
    column = -1;
    tree->Bind(wxEVT_LIST_COL_RIGHT_CLICK, [&](wxListEvent& event) { column = event.GetColumn(); });
    Click(*tree, {Middle("12", 3).x, 10}, wxMOUSE_BTN_RIGHT);
    EXPECT_EQ(column, 3);

    // The rows spring back when there is nothing left to scroll to.
    tree->SetColumnWidth(1, 100);
    Settle();
    EXPECT_EQ(tree->GetCellRect(Row("12"), 0).x, window.x);
    Click(*tree, {Middle("12", 1).x, 10}, wxMOUSE_BTN_RIGHT);
    EXPECT_EQ(column, 1);
}

TEST_F(TreeListTest, ATextStaysInItsCell) {
    Build(0);
    const wxImage before = Picture(*tree);
    tree->SetItemText(Row("a1"), 1, "WW\nWWWWWWWWWWWWWWWWWWWWWWWW\nWW");
    Settle();
    wxImage after = Picture(*tree);
    const auto same = [&] {
        return std::equal(after.GetData(), after.GetData() + 3 * after.GetWidth() * after.GetHeight(),
                          before.GetData());
    };
    EXPECT_FALSE(same());
    const wxRect cell = tree->GetCellRect(Row("a1"), 1);
    after.Paste(before.GetSubImage(cell), cell.x, cell.y);
    EXPECT_TRUE(same());
}

TEST_F(TreeListTest, AClickInTheCurrentRowFlipsACheckCell) {
    Build(wxTreeListCtrl::ColumnLines | wxTreeListCtrl::ParentRowsSpan | wxTR_FULL_ROW_HIGHLIGHT |
          wxTR_ROW_LINES | wxTR_HAS_VARIABLE_ROW_HEIGHT);
    tree->SetCheckCell(Row("Ab"), 1, false);
    tree->SetCheckCell(Row("a1"), 1, false);
    tree->SetItemText(Row("a2"), 0, "a2 has children, so that its text runs on");
    tree->SetItemText(Row("x"), 3, "right");
    tree->SetItemFont(Row("x"), tree->GetFont().Scaled(2));
    tree->SetItemBold(Row("a1"));
    tree->SetItemColours(Row("c"), *wxRED, *wxYELLOW);
    Click(*tree, Middle("Ab", 1));
    EXPECT_FALSE(tree->IsCellChecked(Row("Ab"), 1));
    Click(*tree, Middle("Ab", 1));
    EXPECT_TRUE(tree->IsCellChecked(Row("Ab"), 1));
    KeepPicture(*tree, "tree-styles");
}

class CellEditorTest : public TreeListTest {
  protected:
    void Build(EditorKind kind) {
        TreeListTest::Build(0, kind);
        Record(wxEVT_TREE_BEGIN_LABEL_EDIT, "begin");
        Record(wxEVT_TREE_END_LABEL_EDIT, "end");
    }
    wxWindow* Editor() {
        const wxWindowList& children = tree->GetMainWindow()->GetChildren();
        return children.empty() ? nullptr : children.back();
    }
    void Type(const char* row, const std::string& text) {
        tree->EditLabel(Row(row), 1);
        Settle();
        PressKey('a', wxMOD_CONTROL);
        TypeText(text);
    }
    wxString Value(const char* row) { return tree->GetItemText(Row(row), 1); }
};

TEST_F(CellEditorTest, EnterAndAClickElsewhereStoreEscapeDoesNot) {
    Build(EditorKind::Text);
    Click(*tree, Middle("Ab", 1));
    Click(*tree, Middle("Ab", 1));
    ASSERT_TRUE(WaitUntil([&] { return Editor() && Editor()->HasFocus(); }));
    PressKey(WXK_RETURN);
    EXPECT_EQ(events, "begin:Ab ");
    EXPECT_TRUE(tree->GetMainWindow()->HasFocus());

    Type("Ab", "no");
    PressKey(WXK_ESCAPE);
    EXPECT_EQ(Value("Ab"), "5");
    Type("Ab", std::string(28, 'W'));
    KeepPicture(*tree, "editor-text");
    EXPECT_EQ(Editor()->GetRect().GetRight() + 1, tree->GetMainWindow()->GetClientSize().x);
    Click(*tree, Middle("a1", 0));
    EXPECT_EQ(Value("Ab"), wxString('W', 28));
    EXPECT_EQ(events, "begin:Ab begin:Ab begin:Ab end:Ab ");
    EXPECT_EQ(Editor(), nullptr);
}

TEST_F(CellEditorTest, StoresOnceAndOnlyInItsOwnCell) {
    Build(EditorKind::Text);
    // As a dialog would
    tree->Bind(wxEVT_TREE_END_LABEL_EDIT, [&](wxTreeEvent& event) {
        tree->SetFocus();
        Settle();
        if (event.GetLabel() == "bad") event.Veto();
        event.Skip();
    });
    Type("Ab", "one");
    Type("c", "bad");
    PressKey(WXK_RETURN);
    EXPECT_EQ(events, "begin:Ab end:Ab begin:c end:c ");
    EXPECT_EQ(Value("Ab") + Value("c"), "one5");

    Type("c", "gone");
    tree->Delete(Row("c"));
    Settle();
    EXPECT_EQ(Editor(), nullptr);
    // Still open when the window goes
    Type("Ab", "left");
}

TEST_F(CellEditorTest, EachKindTakesItsOwnValues) {
    const struct {
        EditorKind kind;
        const char* typed;
        const char* stored;
    } cases[] = {
        {EditorKind::Integer, "-12", "-12"},       //
        {EditorKind::Integer, "4294967297", "5"},  //
        {EditorKind::Numeric, "1x.5", "1.5"},      //
        {EditorKind::Combo, "any", "any"},         //
        {EditorKind::Spin, "150", "100"},
    };
    for (const auto& [kind, typed, stored] : cases) {
        Build(kind);
        Type("Ab", typed);
        KeepPicture(*tree, "editor-" + std::to_string(static_cast<int>(kind)));
        PressKey(WXK_RETURN);
        EXPECT_EQ(Value("Ab"), stored) << typed;
        tree->GetParent()->Destroy();
        Settle();
    }

    events.clear();
    Build(static_cast<EditorKind>(5));
    tree->EditLabel(Row("Ab"), 1);
    EXPECT_EQ(events, "begin:Ab ");
    EXPECT_EQ(Editor(), nullptr);
}

TEST_F(CellEditorTest, TheIntegerValidatorStoresOnlyWhatFits) {
    std::int32_t target = 7;
    auto* field = new wxTextCtrl(NewFrame(), wxID_ANY, "", wxDefaultPosition, wxDefaultSize, 0,
                                 wxEditLongValidator(&target));
    wxValidator& validator = *field->GetValidator();
    EXPECT_TRUE(validator.TransferToWindow());
    EXPECT_EQ(field->GetValue(), "7");
    for (const char* text : {"2147483648", "", "x1"}) {
        field->ChangeValue(text);
        EXPECT_FALSE(validator.TransferFromWindow()) << text;
    }
    EXPECT_EQ(target, 7);
    field->ChangeValue("  -2147483648");
    EXPECT_TRUE(validator.TransferFromWindow());
    EXPECT_EQ(target, INT32_MIN);
}

}  // namespace
}  // namespace DicomControls
