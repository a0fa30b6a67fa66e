#pragma once

// Two sheets: the image of a page, and a test page by which the printer's scale can be checked.

#include <wx/prntbase.h>

namespace Viewer {

class LumivoDicomPanel;

class LumivoPrintout : public wxPrintout {
  public:
    // Both must outlive the printout.
    LumivoPrintout(const LumivoDicomPanel& page, const wxPageSetupDialogData& pageSetup);

    bool OnPrintPage(int sheet) override;
    bool HasPage(int sheet) override;
    void GetPageInfo(int* first, int* last, int* selectedFirst, int* selectedLast) override;

  private:
    // Makes a unit of drawing so many dots of the printer, also on the smaller sheet of the preview.
    void SetDotsPerUnit(double across, double down);
    wxRealPoint GetDotsPerScreenPixel() const;
    void DrawImagePage(wxDC& dc);
    void DrawTestPage(wxDC& dc);

    const LumivoDicomPanel& m_page;
    const wxPageSetupDialogData& m_pageSetup;
};

}  // namespace Viewer
