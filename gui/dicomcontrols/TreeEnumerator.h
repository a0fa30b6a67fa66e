#pragma once

// A walk over the rows of a tree-list control.

#include <wx/treebase.h>

namespace DicomControls {

class wxTreeListCtrl;

class wxTreeListCtrlEnumerator {
  public:
    class Callback {
      public:
        virtual ~Callback() = default;
        // False cancels the walk.
        virtual bool OnBegin() { return true; }
        virtual void OnEnd() {}
        // False stops it.
        virtual bool OnItem(const wxTreeItemId& item) = 0;
    };

    // Visits every row but the root, each after all that lie below it. True when it went through to the end.
    static bool Enumerate(const wxTreeListCtrl& control, Callback& callback);
};

}  // namespace DicomControls
