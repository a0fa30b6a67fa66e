#pragma once

// The viewer's main window, with the menus File and Edit.

#include "apps/common/DocumentFrame.h"

namespace Viewer {

class LumivoNotebook;

class LumivoFrame : public DocumentFrame {
  public:
    LumivoFrame(const wxString& title, const wxSize& size, bool rightToLeft);

    static wxString BuildOpenFileWildcard();
    static wxString BuildSaveFileWildcard();

  private:
    void BuildMenus();
    void OnOpen();
    void OnSave();

    LumivoNotebook* m_notebook;
};

}  // namespace Viewer
