#pragma once

// The dialog behind the "Info" button: what a file says of its image, as XML.

#include <wx/dialog.h>

namespace Viewer {

class LumivoXMLInfo : public wxDialog {
  public:
    // The frame counts from 0, and is -1 for a file of which none is shown.
    LumivoXMLInfo(wxWindow* parent, const wxString& path, int frame, int frameCount);
};

}  // namespace Viewer
