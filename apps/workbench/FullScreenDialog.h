#pragma once

// A page's picture on the whole screen, in a modal dialog with a canvas of its own.

#include <wx/dialog.h>
#include <wx/weakref.h>

class OravexCanvasAlgoHilite;

class FullScreenDialogHolder {
  public:
    ~FullScreenDialogHolder() { Close(); }

    // Returns when the dialog is gone, by Close, by Escape or by the window manager. The source then has the
    // zoom that was chosen there, unless it is in fit mode. False while a dialog is open already.
    bool Open(OravexCanvasAlgoHilite& source);
    void Close();

  private:
    wxWeakRef<wxDialog> m_dialog;
};
