#pragma once

// A column of the tree-list control.

#include <wx/defs.h>
#include <wx/string.h>

namespace DicomControls {

// What opens over a cell to change its text.
enum class EditorKind {
    None = 0,
    Text = 1,
    Integer = 2,
    Numeric = 3,
    Combo = 4,  // without entries
    Spin = 6,   // 0 to 100
};

struct wxTreeListColumnInfo {
    wxString text;
    int width = 100;
    // wxALIGN_LEFT, wxALIGN_RIGHT or wxALIGN_CENTER
    int alignment = wxALIGN_LEFT;
    // Beside the title; an index into the image list of the tree
    int image = -1;
    bool shown = true;
    // A click on a cell of the current row opens the editor.
    bool editable = false;
    EditorKind editorKind = EditorKind::None;
};

}  // namespace DicomControls
