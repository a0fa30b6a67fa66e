#pragma once

// The viewer's pages, and the commands of its menus, which act on the page that is shown.

#include "apps/common/DocumentNotebook.h"
#include "apps/common/PrintSettings.h"
#include "apps/viewer/LumivoDicomPanel.h"

namespace Viewer {

class LumivoNotebook : public DocumentNotebook {
  public:
    explicit LumivoNotebook(wxWindow* parent);

    // A file of which nothing can be shown is passed over without a word.
    bool OpenFile(const wxString& path) override;

    bool HasImage() const;
    // These do nothing without an image.
    bool SaveCurrentImage(const wxString& path) const;
    void Print();
    void PageSetup();
    void PrintPreview();

    bool CanSearch() const;
    void FindNext();
    void FindPrevious();

  private:
    LumivoDicomPanel* CurrentPanel() const { return static_cast<LumivoDicomPanel*>(CurrentPage()); }

    PrintSettings m_printSettings;
};

}  // namespace Viewer
