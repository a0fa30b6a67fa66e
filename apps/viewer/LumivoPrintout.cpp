#include "apps/viewer/LumivoPrintout.h"

#include <wx/intl.h>

#include "apps/viewer/LumivoDicomPanel.h"

namespace Viewer {

namespace {

enum Sheet { ImageSheet = 1, TestSheet = 2 };

// Each word in a box that is as large as the context says it is.
void DrawMeasuredWords(wxDC& dc, wxPoint position) {
    for (const wxString word : {"This ", "is ", "GetTextExtent ", "testing ", "string. ", "Enjoy ", "it!"}) {
        dc.DrawRectangle(position, dc.GetTextExtent(word.Left(word.length() - 1)));
        dc.DrawText(word, position);
        position.x += dc.GetTextExtent(word).x;
    }
}

void DrawHeader(wxDC& dc, const wxString& text, int left, int right, int top) {
    const wxSize size = dc.GetTextExtent(text);
    dc.DrawText(text, (left + right - size.x) / 2, top);
    dc.SetPen(*wxBLACK_PEN);
    dc.DrawLine(left, top + size.y, right, top + size.y);
}

}  // namespace

LumivoPrintout::LumivoPrintout(const LumivoDicomPanel& page, const wxPageSetupDialogData& pageSetup)
    : wxPrintout(_("Lumivo printout")), m_page(page), m_pageSetup(pageSetup) {}

bool LumivoPrintout::OnPrintPage(int sheet) {
    wxDC* dc = GetDC();
    if (!dc) return false;
    dc->SetFont(*wxNORMAL_FONT);
    if (sheet == ImageSheet) DrawImagePage(*dc);
    if (sheet == TestSheet) DrawTestPage(*dc);
    const wxRealPoint scale = GetDotsPerScreenPixel();
    SetDotsPerUnit(scale.x, scale.y);
    dc->DrawText(wxString::Format("PAGE %d : Not finished at all", sheet), 0, 0);
    return true;
}

bool LumivoPrintout::HasPage(int sheet) { return sheet == ImageSheet || sheet == TestSheet; }

void LumivoPrintout::GetPageInfo(int* first, int* last, int* selectedFirst, int* selectedLast) {
    *first = *selectedFirst = ImageSheet;
    *last = *selectedLast = TestSheet;
}

void LumivoPrintout::SetDotsPerUnit(double across, double down) {
    int width = 0, height = 0;
    GetPageSizePixels(&width, &height);
    const wxSize size = GetDC()->GetSize();
    GetDC()->SetUserScale(across * size.x / width, down * size.y / height);
    GetDC()->SetDeviceOrigin(0, 0);
}

wxRealPoint LumivoPrintout::GetDotsPerScreenPixel() const {
    wxSize printer, screen;
    GetPPIPrinter(&printer.x, &printer.y);
    GetPPIScreen(&screen.x, &screen.y);
    return {static_cast<double>(printer.x) / screen.x, static_cast<double>(printer.y) / screen.y};
}

void LumivoPrintout::DrawImagePage(wxDC& dc) {
    SetDotsPerUnit(1, 1);
    m_page.PrintImage(dc, GetLogicalPageRect(), GetLogicalPageMarginsRect(m_pageSetup));
}

void LumivoPrintout::DrawTestPage(wxDC& dc) {
    const double scale = GetDotsPerScreenPixel().x;
    SetDotsPerUnit(scale, scale);
    wxSize printer, sheet;
    GetPPIPrinter(&printer.x, &printer.y);
    GetPageSizeMM(&sheet.x, &sheet.y);
    const auto mm = [unitsPerMm = printer.x / (scale * 25.4)](int length) {
        return static_cast<int>(length * unitsPerMm);
    };

    dc.SetPen(*wxBLACK_PEN);
    dc.DrawLine(50, 250, 50 + mm(50), 250);
    dc.DrawLine(50, 250, 50, 250 + mm(50));

    dc.SetBackgroundMode(wxBRUSHSTYLE_TRANSPARENT);
    dc.SetBrush(*wxTRANSPARENT_BRUSH);
    dc.SetFont(wxFontInfo(15).Family(wxFONTFAMILY_SWISS));
    DrawMeasuredWords(dc, {200, 250});
    dc.DrawText("Some test text", 200, 300);

    dc.SetPen(*wxRED_PEN);
    for (const int y : {mm(20), mm(sheet.y - 20)}) dc.DrawLine(mm(20), y, mm(sheet.x - 20), y);
    DrawHeader(dc, "A header", mm(10), mm(sheet.x - 10), mm(10));
}

}  // namespace Viewer
