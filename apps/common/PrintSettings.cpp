#include "apps/common/PrintSettings.h"

#include <wx/print.h>
#include <wx/printdlg.h>

PrintSettings::PrintSettings() {
    // What GTK prints with unless a printer says otherwise. A preview would assume four times as much.
    constexpr int dotsPerInch = 300;
    m_printData.SetQuality(dotsPerInch);
    m_pageSetupData.SetPrintData(m_printData);
    const wxPoint margins(15, 15);
    m_pageSetupData.SetMarginTopLeft(margins);
    m_pageSetupData.SetMarginBottomRight(margins);
}

PrintSettings::Outcome PrintSettings::Print(wxWindow* parent, wxPrintout& printout) {
    wxPrintDialogData dialogData(m_printData);
    wxPrinter printer(&dialogData);
    if (!printer.Print(parent, &printout)) {
        return wxPrinter::GetLastError() == wxPRINTER_ERROR ? Outcome::Failed : Outcome::Cancelled;
    }
    m_printData = printer.GetPrintDialogData().GetPrintData();
    return Outcome::Printed;
}

void PrintSettings::PageSetup(wxWindow* parent) {
    m_pageSetupData.SetPrintData(m_printData);
    // Unlike the toolkit's other dialogs, this one does not look for the frame itself.
    wxPageSetupDialog dialog(wxGetTopLevelParent(parent), &m_pageSetupData);
    dialog.ShowModal();
    m_pageSetupData = dialog.GetPageSetupDialogData();
    m_printData = m_pageSetupData.GetPrintData();
}

bool PrintSettings::Preview(wxWindow* parent, const wxString& title, std::unique_ptr<wxPrintout> toShow,
                            std::unique_ptr<wxPrintout> toPrint) {
    wxPrintDialogData dialogData(m_printData);
    auto preview = std::make_unique<wxPrintPreview>(toShow.release(), toPrint.release(), &dialogData);
    if (!preview->IsOk()) return false;
    auto* frame = new wxPreviewFrame(preview.release(), parent, title, wxPoint(100, 100),
                                     parent->FromDIP(wxSize(600, 650)));
    frame->Initialize();
    // Shown at once, and not when its borders have been measured: only then can it take the keyboard.
    frame->SetClientSize(frame->GetClientSize());
    frame->Centre();
    frame->Show();
    frame->Raise();
    return true;
}
