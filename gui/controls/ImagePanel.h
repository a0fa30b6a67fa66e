#pragma once

// A panel that shows one image at its natural size, centred on the background colour.

#include <wx/bitmap.h>
#include <wx/panel.h>

namespace Controls {

class wxImagePanel : public wxPanel {
  public:
    explicit wxImagePanel(wxWindow* parent, wxWindowID id = wxID_ANY,
                          const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize,
                          long style = wxTAB_TRAVERSAL);

    // An invalid image empties the panel and gives false. The caller refreshes.
    bool SetImage(const wxImage& image);
    const wxBitmap& GetBitmap() const { return m_bitmap; }

  protected:
    virtual void OnPaint(wxPaintEvent& event);

  private:
    wxBitmap m_bitmap;
};

}  // namespace Controls
