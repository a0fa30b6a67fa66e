#include "apps/workbench/ControlPages.h"

#include <wx/image.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/statline.h>
#include <wx/translation.h>

#include "apps/workbench/OravexCanvas.h"
#include "apps/workbench/QuickActionControls.h"
#include "apps/workbench/QuickActions.h"
#include "gui/controls/BitmapFunctions.h"
#include "imaging/luts/HistogramDrawing.h"

namespace {

constexpr wxWindowID kCaptionId = 10004;
constexpr wxWindowID kHistogramViewId = 10014;
constexpr wxWindowID kHighlightScaleId = 10016;  // and the three that follow
constexpr wxWindowID kZoomScaleId = 10020;       // likewise
constexpr wxWindowID kAutoFitId = 10024;
constexpr wxWindowID kInformationTextId = 10025;
constexpr wxWindowID kSeparatorId = 10027;

constexpr int kSmallestHighlight = 10;
constexpr int kLargestHighlight = 500;

// The texts have room for as many digits as the largest number.
OravexControlPanelHilite::Scale CreateScale(wxStaticBoxSizer& group, wxWindowID id, const wxString& largest) {
    wxWindow* const box = group.GetStaticBox();
    const wxFont font = GetPaneFont(6);
    const OravexControlPanelHilite::Scale scale{
        CreateQuickActionText(box, largest, font.Bold(), id, wxALIGN_CENTRE_HORIZONTAL),
        CreateQuickActionText(box, "10", font, id + 1),
        new wxSlider(box, id + 2, 0, 0, 1, wxDefaultPosition, box->FromDIP(wxSize(50, wxDefaultCoord))),
        CreateQuickActionText(box, largest, font, id + 3, wxALIGN_RIGHT)};
    LeaveWheelToPane(*scale.slider);
    // Beside the slider the texts would leave its thumb hardly any way to go.
    auto* texts = new wxBoxSizer(wxHORIZONTAL);
    texts->Add(scale.minimum);
    texts->Add(scale.value, 1);
    texts->Add(scale.maximum);
    group.Add(texts, 0, wxEXPAND | wxLEFT | wxRIGHT | wxTOP, box->FromDIP(4));
    group.Add(scale.slider, 0, wxEXPAND);
    return scale;
}

}  // namespace

OravexControlPanelRememberSettings::OravexControlPanelRememberSettings(wxWindow* parent,
                                                                       std::function<void()> saveAsDefault)
    : wxPanel(parent) {
    wxWindow* const button = CreateQuickActionButton(this, QuickAction::SaveDefault, kSaveDefaultId);
    button->Bind(wxEVT_BUTTON, [saveAsDefault](wxCommandEvent&) { saveAsDefault(); });
    auto* text =
        new wxStaticText(this, kCaptionId,
                         _("Push this button if you want to make the curent settings the default ones "
                           "for this type of image."));
    text->SetFont(GetPaneFont());
    text->Wrap(FromDIP(150));
    SetSizer(new wxBoxSizer(wxHORIZONTAL));
    GetSizer()->Add(button, 0, wxALIGN_CENTER_VERTICAL | wxALL, FromDIP(2));
    GetSizer()->Add(
        new wxStaticLine(this, kSeparatorId, wxDefaultPosition, FromDIP(wxSize(-1, 30)), wxLI_VERTICAL), 0,
        wxALIGN_CENTER_VERTICAL | wxLEFT | wxRIGHT, FromDIP(4));
    GetSizer()->Add(text, 0, wxALIGN_CENTER_VERTICAL);
}

OravexControlPanelHistogram::OravexControlPanelHistogram(wxWindow* parent)
    : wxPanel(parent),
      m_view(new Controls::wxImagePanel(this, kHistogramViewId, wxDefaultPosition, FromDIP(wxSize(130, 100)),
                                        wxBORDER_SUNKEN)) {
    SetSizer(new wxBoxSizer(wxVERTICAL));
    GetSizer()->Add(m_view, 1, wxEXPAND | wxALL, FromDIP(5));
    m_view->Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        RenderHistogramImage();
        event.Skip();
    });
}

bool OravexControlPanelHistogram::RedrawHistogram(const BDBuffer2D& image, const BDLut* lut) {
    // An alpha plane would make the view transparent.
    BDBuffer2D colours;
    BDHistogram histogram;
    if (!image.GetColorPlanes(colours, false) || !histogram.CreateFor(colours) ||
        !ComputeHistogram(GetBufferTools(), colours, histogram)) {
        return false;
    }
    m_histogram = std::move(histogram);
    if (!lut || !lut->CopyTo(m_lut)) m_lut.Release();
    return RenderHistogramImage();
}

bool OravexControlPanelHistogram::RenderHistogramImage() {
    constexpr unsigned flags =
        kHistogramLimitScale | kHistogramGreyRamp | kHistogramBackground | kHistogramGrid;
    const wxSize size = m_view->GetClientSize();
    BDImageMemory picture;
    wxImage image;
    if (!m_histogram.IsValid() || !picture.Create(size.x, size.y, m_histogram.GetChannelCount(), 8) ||
        !DrawHistogramImage(GetBufferTools(), m_histogram, picture, flags) ||
        (m_lut.IsValid() && !DrawLutCurve(GetBufferTools(), m_lut, picture)) ||
        !BufferToImage(image, &picture)) {
        return false;
    }
    m_view->Refresh();
    return m_view->SetImage(image);
}

void OravexControlPanelHilite::Scale::Enable(bool enable) const {
    for (wxWindow* part : std::initializer_list<wxWindow*>{value, minimum, slider, maximum})
        part->Enable(enable);
}

OravexControlPanelHilite::OravexControlPanelHilite(wxWindow* parent, OravexCanvasAlgoHilite& canvas)
    : wxPanel(parent), m_canvas(canvas) {
    wxStaticBoxSizer* const highlightGroup = CreatePaneGroup(this, _("Highlight (pix)"));
    m_highlight = CreateScale(*highlightGroup, kHighlightScaleId, "500");
    m_highlight.slider->SetRange(kSmallestHighlight, kLargestHighlight);
    m_highlight.slider->SetValue(canvas.GetHighlightSize().width);
    m_highlight.value->SetLabel(wxString() << m_highlight.slider->GetValue());
    m_highlight.minimum->SetLabel(wxString() << kSmallestHighlight);
    m_highlight.maximum->SetLabel(wxString() << kLargestHighlight);

    wxStaticBoxSizer* const zoomGroup = CreatePaneGroup(this, _("Zoom (%)"));
    m_zoom = CreateScale(*zoomGroup, kZoomScaleId, "1000");
    InitZoomSlider();
    m_autoFit = new wxCheckBox(zoomGroup->GetStaticBox(), kAutoFitId, _("Auto-fit"));
    m_autoFit->SetFont(GetPaneFont());
    zoomGroup->Add(m_autoFit, 0, wxALIGN_CENTER | wxBOTTOM, FromDIP(2));

    SetSizer(new wxBoxSizer(wxHORIZONTAL));
    GetSizer()->Add(highlightGroup, 1, wxEXPAND | wxRIGHT, FromDIP(2));
    GetSizer()->Add(zoomGroup, 1, wxEXPAND);

    for (wxSlider* slider : {m_highlight.slider, m_zoom.slider}) {
        slider->Bind(wxEVT_SLIDER, [this](wxCommandEvent&) {
            OnHighlightSlider();
            OnZoomSlider();
        });
    }
    m_autoFit->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent&) { OnAutoFit(); });
}

void OravexControlPanelHilite::EnableZoomControls(bool enable) {
    m_zoom.Enable(enable);
    m_autoFit->SetValue(!enable);
}

void OravexControlPanelHilite::SetZoomIndex(unsigned index) {
    if (SetZoomLabel(*m_zoom.value, index) && m_zoom.slider->GetValue() != static_cast<int>(index)) {
        m_zoom.slider->SetValue(static_cast<int>(index));
    }
}

bool OravexControlPanelHilite::SetZoomLabel(wxStaticText& text, unsigned index) {
    float factor = 0;
    if (!m_canvas.GetZoomLevel(index, factor)) return false;
    text.SetLabel(wxString() << static_cast<int>(factor * 100));
    return true;
}

void OravexControlPanelHilite::InitZoomSlider() {
    const unsigned last = m_canvas.GetZoomCount() - 1;
    m_zoom.slider->SetRange(0, static_cast<int>(last));
    m_zoom.slider->SetPageSize(1);
    SetZoomLabel(*m_zoom.minimum, 0);
    SetZoomLabel(*m_zoom.maximum, last);
    SetZoomIndex(m_canvas.GetZoomIndex());
}

void OravexControlPanelHilite::OnHighlightSlider() {
    const int size = m_highlight.slider->GetValue();
    m_highlight.value->SetLabel(wxString() << size);
    m_canvas.SetHighlightSize(size, size);
}

void OravexControlPanelHilite::OnZoomSlider() {
    const auto index = static_cast<unsigned>(m_zoom.slider->GetValue());
    SetZoomLabel(*m_zoom.value, index);
    m_canvas.SetZoomIndex(index);
}

void OravexControlPanelHilite::OnAutoFit() {
    const bool fit = m_autoFit->GetValue();
    m_canvas.SetAutoFit(fit);
    SetZoomIndex(m_canvas.GetZoomIndex());
    m_canvas.SetZoomIndex(m_canvas.GetZoomIndex());
    m_canvas.SetFocus();
    EnableZoomControls(!fit);
}

OravexControlPanelImageInfos::OravexControlPanelImageInfos(wxWindow* parent)
    : wxPanel(parent),
      m_text(new wxTextCtrl(this, kInformationTextId, wxEmptyString, wxDefaultPosition, wxDefaultSize,
                            wxTE_MULTILINE | wxTE_READONLY | wxHSCROLL)) {
    m_text->SetFont(GetPaneFont());
    // All six lines, and the scroll bar below them.
    m_text->SetMinSize({FromDIP(130), 6 * m_text->GetCharHeight() + FromDIP(26)});
    m_text->SetForegroundColour(*wxBLACK);
    m_text->SetBackgroundColour(*wxLIGHT_GREY);
    SetSizer(new wxBoxSizer(wxVERTICAL));
    GetSizer()->Add(m_text, 1, wxEXPAND | wxALL, FromDIP(5));
}
