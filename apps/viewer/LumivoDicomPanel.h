#pragma once

// What the notebook and the menus ask of a page, be it that of an image or of a DICOMDIR.

#include <wx/dc.h>

#include "apps/common/DocumentPage.h"

namespace Viewer {

class LumivoDicomPanel : public DocumentPage {
  public:
    // False when nothing at all can be shown of the file. Frames and window presets count from 0.
    virtual bool Load(const wxString& path, unsigned int frame, unsigned int preset) = 0;

    virtual bool HasImage() const { return false; }
    // In the format that the extension names.
    virtual bool SaveImage(const wxString& /*path*/) const { return false; }
    // The rectangles are in printer dots: the sheet, and what lies within its margins.
    virtual bool PrintImage(wxDC& /*dc*/, const wxRect& /*sheet*/, const wxRect& /*printable*/) const {
        return false;
    }

    virtual bool CanSearch() const { return false; }
    virtual void FindNext() {}
    virtual void FindPrevious() {}

  protected:
    using DocumentPage::DocumentPage;
};

}  // namespace Viewer
