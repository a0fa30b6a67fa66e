#pragma once

// The status bar below a notebook of files: the path of the current page and, where images are shown, their
// size and zoom. The notebook keeps it up to date.

#include <wx/statusbr.h>

#include "apps/common/StatusTexts.h"

enum class StatusFields { Path, PathSizeZoom };

class DocumentStatusBar : public wxStatusBar {
  public:
    DocumentStatusBar(wxWindow* parent, StatusFields fields);

    void SetFileName(const wxString& path);
    // These two do nothing in a bar that has the path alone.
    void SetImageSize(const ImageDescription& image);
    void SetZoom(int percent);
    void Clear();

  private:
    // The toolkit would paint the whole frame at once, even in the middle of a layout.
    void DoUpdateStatusText(int) override { Refresh(); }
    void SetField(int field, const wxString& text);
};
