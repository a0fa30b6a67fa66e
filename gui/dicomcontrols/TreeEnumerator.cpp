#include "gui/dicomcontrols/TreeEnumerator.h"

#include "gui/dicomcontrols/TreeListCtrl.h"

namespace DicomControls {
namespace {

bool WalkChildren(const wxTreeListCtrl& control, const wxTreeItemId& parent,
                  wxTreeListCtrlEnumerator::Callback& callback) {
    wxTreeItemIdValue cookie;
    for (wxTreeItemId child = control.GetFirstChild(parent, cookie); child;
         child = control.GetNextChild(parent, cookie)) {
        if (!WalkChildren(control, child, callback) || !callback.OnItem(child)) return false;
    }
    return true;
}

}  // namespace

bool wxTreeListCtrlEnumerator::Enumerate(const wxTreeListCtrl& control, Callback& callback) {
    if (!callback.OnBegin()) return false;
    const bool complete = WalkChildren(control, control.GetRootItem(), callback);
    callback.OnEnd();
    return complete;
}

}  // namespace DicomControls
