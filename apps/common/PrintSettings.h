#pragma once

// Printing, page setup and preview. What the user chooses in one of them is there for the next. What is drawn
// and what is said after a failure is the caller's business.

#include <wx/cmndata.h>
#include <wx/prntbase.h>

#include <memory>

inline constexpr char printingProblemText[] =
    "There was a problem printing.\nPerhaps your current printer is not set correctly?";
inline constexpr char previewingProblemText[] =
    "There was a problem previewing.\nPerhaps your current printer is not set correctly?";

class PrintSettings {
  public:
    enum class Outcome { Printed, Cancelled, Failed };

    // Margins of 15 mm.
    PrintSettings();

    // Shows the printer dialog first.
    Outcome Print(wxWindow* parent, wxPrintout& printout);
    void PageSetup(wxWindow* parent);
    // Opens the preview frame, which owns both printouts and keeps the user out of every other window while
    // it is open: the printouts may point into a page. False when there can be no preview.
    bool Preview(wxWindow* parent, const wxString& title, std::unique_ptr<wxPrintout> toShow,
                 std::unique_ptr<wxPrintout> toPrint);

    const wxPageSetupDialogData& GetPageSetupData() const { return m_pageSetupData; }

  private:
    wxPrintData m_printData;
    wxPageSetupDialogData m_pageSetupData;
};
