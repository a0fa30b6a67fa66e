#pragma once

// One page for each opened image, of the kind that the processing mode asks for.

#include "apps/common/DocumentNotebook.h"

class OravexDicomPanel;

class OravexNotebook : public DocumentNotebook {
  public:
    explicit OravexNotebook(wxWindow* parent);

    // A file of no known kind, and a DICOMDIR, is passed over in silence. One that cannot be loaded is
    // reported.
    bool OpenFile(const wxString& path) override;
    // Null without pages.
    OravexDicomPanel* GetCurrentDicomPanel() const;

  private:
    OravexDicomPanel* CreateFilePage(const wxString& path);
};
