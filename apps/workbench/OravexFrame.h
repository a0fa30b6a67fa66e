#pragma once

// The workbench's main window: its menus, over the notebook of images.

#include "apps/common/DocumentFrame.h"

class OravexNotebook;

class OravexFrame : public DocumentFrame {
  public:
    enum MenuId { OpenId = 10087, ExitId = 10089, ModeId = 10091, StandardModeId, FreeModeId };

    OravexFrame(const wxString& title, const wxSize& size, bool rightToLeft);

    OravexNotebook& GetNotebook() { return *m_notebook; }
    // Asks for files; gives the number of new pages.
    int OpenImageFiles();

  private:
    void BuildMenuBar();

    OravexNotebook* m_notebook;
};
