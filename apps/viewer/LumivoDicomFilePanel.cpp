#include "apps/viewer/LumivoDicomFilePanel.h"

#include <wx/sizer.h>

#include <algorithm>

#include "apps/common/Panes.h"
#include "apps/viewer/FrameBar.h"
#include "apps/viewer/LumivoCanvas.h"
#include "apps/viewer/LumivoHistogram.h"
#include "apps/viewer/LumivoXMLInfo.h"
#include "apps/viewer/OverlayTexts.h"
#include "apps/viewer/PageLayout.h"
#include "apps/viewer/SearchTreePane.h"
#include "apps/viewer/ViewerIds.h"
#include "apps/viewer/WindowControls.h"
#include "gui/controls/WxText.h"
#include "gui/dicomcontrols/TextFit.h"
#include "loading/FirstImage.h"
#include "loading/LoadImage.h"
#include "platform/FileIo.h"

namespace Viewer {

LumivoDicomFilePanel::LumivoDicomFilePanel(wxWindow* notebook) : LumivoDicomPanel(notebook) {
    auto* splitter = new FilePageSplitter(this, IdPageSplitter);
    wxWindow* attributes = BuildTreeHistogramPane(splitter);
    splitter->SplitHorizontally(attributes, BuildWindowPane(splitter));
    FillWith(*this, *splitter);
}

// The animation must end before the images go.
LumivoDicomFilePanel::~LumivoDicomFilePanel() { DestroyChildren(); }

bool LumivoDicomFilePanel::Load(const wxString& path, unsigned int frame, unsigned int preset) {
    SetPath(path);
    m_currentFrame = -1;

    ImageInfos infos;
    bool loaded = ReadImageInfos(ToPathBytes(path), frame, infos);
    m_controls->SetImageInfos(infos, preset);
    m_frameBar->SetFrameCount(infos.frameCount);
    FillCanvasInfoOverlay(*m_canvas, infos);

    loaded |= m_attributes->DumpFile(path);
    loaded |= ShowFrame(static_cast<int>(frame));
    if (BDImage icon; LoadFirstImage(ToPathBytes(path), icon)) m_histogram->SetThumbnail(icon);
    return loaded;
}

bool LumivoDicomFilePanel::SaveImage(const wxString& path) const {
    const std::string target = ToPathBytes(path);
    return !Platform::IsSameFile(target, ToPathBytes(GetPath())) && m_images.Save(target);
}

bool LumivoDicomFilePanel::PrintImage(wxDC& dc, const wxRect& sheet, const wxRect& printable) const {
    const wxBitmap& image = m_canvas->GetBitmap();
    if (!image.IsOk()) return false;
    DicomControls::DrawRectangleOutline(dc, wxRect(sheet.GetSize()), *wxBLACK, 1);
    const bool fits = image.GetWidth() <= printable.GetRight() && image.GetHeight() <= printable.GetBottom();
    const wxRect room = fits || printable.IsEmpty() ? sheet : printable;
    const double fit = std::min({1.0, static_cast<double>(room.width) / image.GetWidth(),
                                 static_cast<double>(room.height) / image.GetHeight()});
    wxRealPoint scale;
    dc.GetUserScale(&scale.x, &scale.y);
    dc.SetUserScale(scale.x * fit, scale.y * fit);
    dc.DrawBitmap(image, static_cast<int>(room.x / fit), static_cast<int>(room.y / fit));
    dc.SetUserScale(scale.x, scale.y);
    return true;
}

int LumivoDicomFilePanel::GetZoomPercent() const { return m_canvas->GetZoomPercent(); }

void LumivoDicomFilePanel::FindNext() { m_attributes->Search(false); }

void LumivoDicomFilePanel::FindPrevious() { m_attributes->Search(true); }

bool LumivoDicomFilePanel::ShowFrame(int frame) {
    if (frame == m_currentFrame) return true;
    ImageInfos infos;
    if (m_images.Load(ToPathBytes(GetPath()), frame, infos)) {
        const BDBuffer2D& raw = m_images.GetRaw();
        // JPEG and TIFF files do not count their one frame.
        SetImageDescription({raw.width, raw.height, raw.bits, raw.components, std::max(infos.frameCount, 1)});
        FillCanvasInfoOverlay(*m_canvas, infos);
        m_currentFrame = frame;
    } else {
        SetImageDescription({});
        m_currentFrame = -1;
    }
    NotifyImageChanged();
    m_controls->SetProcessed(m_images.HasProcessed(), m_images.ShowsProcessed());
    m_frameBar->SetFrame(frame);
    return ApplyWindow({});
}

bool LumivoDicomFilePanel::ApplyWindow(const WindowRequest& request) {
    const WindowLevel window = m_controls->MoveSliders(request);
    const BDImage display = m_images.Render(window);
    FillCanvasWindowOverlay(*m_canvas, window, m_images.GetShown());
    m_histogram->SetHistogramImage(display);
    return m_canvas->SetImage(display);
}

wxWindow* LumivoDicomFilePanel::BuildTreeHistogramPane(wxWindow* parent) {
    auto* pane = new wxPanel(parent);
    auto* splitter = new ShareSplitter(pane, IdTreeSplitter, 120, 0.25);
    m_histogram = new LumivoHistogram(splitter, IdHistogram);
    m_attributes = new SearchTreePane(splitter);
    splitter->SplitHorizontally(m_histogram, m_attributes);
    FillWith(*pane, *splitter, FromDIP(5));
    return pane;
}

wxWindow* LumivoDicomFilePanel::BuildWindowPane(wxWindow* parent) {
    auto* pane = new wxPanel(parent);
    m_controls = new WindowControls(
        pane, {
                  .applyWindow = [this](const WindowRequest& request) { ApplyWindow(request); },
                  .autoWindow = [this] { OnAutoWindow(); },
                  .showProcessed = [this](bool processed) { OnProcessedImage(processed); },
                  .interpolate = [this](bool interpolate) { OnInterpolation(interpolate); },
                  .showInfo = [this] { OnInfo(); },
              });
    m_canvas = new LumivoCanvasAlgo(pane, IdCanvas);
    m_canvas->Bind(EVT_WINDOW_DRAG, &LumivoDicomFilePanel::OnCanvasWindowDrag, this);
    m_frameBar = new FrameBar(pane, [this](int frame) { ShowFrame(frame); });

    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(m_controls, wxSizerFlags().Expand());
    column->Add(m_canvas, wxSizerFlags(1).Expand());
    column->Add(m_frameBar, wxSizerFlags().Expand());
    pane->SetSizer(column);
    return pane;
}

void LumivoDicomFilePanel::OnAutoWindow() {
    if (const auto window = m_images.ComputeAutoWindow()) {
        ApplyWindow({window->center, window->width});
    }
}

void LumivoDicomFilePanel::OnProcessedImage(bool processed) {
    m_images.ShowProcessed(processed);
    ApplyWindow({});
    m_canvas->SetFocus();
}

void LumivoDicomFilePanel::OnInterpolation(bool interpolate) {
    m_canvas->SetUseGraphicsContext(interpolate);
    m_canvas->SetFocus();
}

void LumivoDicomFilePanel::OnInfo() {
    LumivoXMLInfo(this, GetPath(), m_currentFrame, GetImageDescription().frames).ShowModal();
}

void LumivoDicomFilePanel::OnCanvasWindowDrag(wxCommandEvent& event) {
    const wxPoint movement(event.GetInt(), static_cast<int>(event.GetExtraLong()));
    ApplyWindow(m_controls->GetDragRequest(movement, GetClientSize()));
}

}  // namespace Viewer
