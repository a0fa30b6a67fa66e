#include "apps/workbench/RenderPrint.h"

#include <wx/dc.h>
#include <wx/math.h>
#include <wx/msgdlg.h>

#include <algorithm>

namespace {

// 0 for a length that no printer can take.
int ToDots(int pixels, float pixelSize, int resolution) {
    const double dots = static_cast<double>(pixels) * pixelSize * resolution / 25.4;
    return dots > 0 && dots < 1e8 ? static_cast<int>(dots) : 0;
}

}  // namespace

void MyPrintout::GetPageInfo(int* minPage, int* maxPage, int* firstPage, int* lastPage) {
    *minPage = *maxPage = *firstPage = *lastPage = 1;
}

bool MyPrintout::OnPrintPage(int page) {
    wxDC* const dc = GetDC();
    if (page != 1 || !dc || !dc->IsOk()) return false;
    wxSize screenResolution, resolution, pageSize;
    GetPPIScreen(&screenResolution.x, &screenResolution.y);
    GetPPIPrinter(&resolution.x, &resolution.y);
    GetPageSizePixels(&pageSize.x, &pageSize.y);

    DrawingInfos& infos = m_callback->GetDrawingInfos();
    const int width = ToDots(infos.GetImageWidth(), infos.GetPixelSizeX(), resolution.x);
    const int height = ToDots(infos.GetImageHeight(), infos.GetPixelSizeY(), resolution.y);
    if (width == 0 || height == 0 || pageSize.x <= 0 || pageSize.y <= 0) return false;

    // The page of the preview is a small copy of the printer's, texts and pens included.
    const double shareX = static_cast<double>(dc->GetSize().x) / pageSize.x;
    const double shareY = static_cast<double>(dc->GetSize().y) / pageSize.y;
    infos.SetResolutions(screenResolution.x, std::max(1, wxRound(resolution.x * shareX)));
    infos.SetScale(static_cast<float>(shareX * width / infos.GetImageWidth()),
                   static_cast<float>(shareY * height / infos.GetImageHeight()));
    return m_callback->Draw(*dc);
}

namespace Workbench {

void wxRenderPrintPreview::Print() {
    MyPrintout printout("Oravex printout", m_createCallback());
    if (m_settings.Print(&m_parent, printout) == PrintSettings::Outcome::Failed) {
        wxMessageBox(printingProblemText, "Printing", wxOK, &m_parent);
    }
}

bool wxRenderPrintPreview::Preview() {
    const auto createPrintout = [this] {
        return std::make_unique<MyPrintout>("Oravex print preview", m_createCallback());
    };
    if (m_settings.Preview(&m_parent, "Print Preview", createPrintout(), createPrintout())) return true;
    wxMessageBox(previewingProblemText, "Previewing", wxOK, &m_parent);
    return false;
}

}  // namespace Workbench
