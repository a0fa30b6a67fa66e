#pragma once

// A page of a DocumentNotebook: one opened file, and what the status bar says of it.

#include <wx/event.h>
#include <wx/panel.h>

#include "apps/common/StatusTexts.h"

// A command event whose object is the page that now shows another image.
wxDECLARE_EVENT(EVT_PAGE_IMAGE_CHANGED, wxCommandEvent);

class DocumentPage : public wxPanel {
  public:
    // Empty until a file is loaded.
    const wxString& GetPath() const { return m_path; }
    const ImageDescription& GetImageDescription() const { return m_imageDescription; }
    // -1 where nothing can be zoomed.
    virtual int GetZoomPercent() const { return -1; }

  protected:
    // The page is hidden until the notebook shows it.
    explicit DocumentPage(wxWindow* notebook);

    void SetPath(const wxString& path) { m_path = path; }
    void SetImageDescription(const ImageDescription& description) { m_imageDescription = description; }
    // Tells the notebook that the description has changed.
    void NotifyImageChanged();

  private:
    wxString m_path;
    ImageDescription m_imageDescription;
};
