#pragma once

// The editor's main window: the File menu above a notebook with a page for each opened file.

#include "apps/common/DocumentFrame.h"

namespace Editor {

class MordalPage;

class MordalNotebook : public DocumentNotebook {
  public:
    explicit MordalNotebook(wxWindow* parent);

    // A file that cannot be edited gives no page and no message. The first page enlarges a frame that is too
    // small for it, as far as the screen allows.
    bool OpenFile(const wxString& path) override;
    // Null without pages.
    MordalPage* GetSelectedPage() const;

  private:
    bool m_hasHadPage = false;
};

class MordalFrame : public DocumentFrame {
  public:
    MordalFrame(const wxString& title, const wxSize& size);

  private:
    MordalNotebook* m_notebook;
};

}  // namespace Editor
