#include "gui/controls/FoldPanelBar.h"

#include <wx/control.h>
#include <wx/dcclient.h>
#include <wx/renderer.h>
#include <wx/settings.h>
#include <wx/sizer.h>

#include <algorithm>

#include "gui/controls/BitmapFunctions.h"

namespace Controls {

// The bar at the top of a page. Space and Enter work as a click does.
class wxFoldPanel::Caption : public wxControl {
  public:
    explicit Caption(wxFoldPanel* page) : m_page(*page) {
        SetBackgroundStyle(wxBG_STYLE_PAINT);
        Create(page, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_NONE | wxFULL_REPAINT_ON_RESIZE);
        SetFont(GetFont().Bold());
        SetCursor(wxCursor(wxCURSOR_HAND));

        Bind(wxEVT_PAINT, &Caption::OnPaint, this);
        for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK})
            Bind(type, [this](wxMouseEvent&) { Toggle(); });
        Bind(wxEVT_KEY_DOWN, [this](wxKeyEvent& event) {
            const int key = event.GetKeyCode();
            key == WXK_SPACE || key == WXK_RETURN ? Toggle() : event.Skip();
        });
        for (const auto& type : {wxEVT_SET_FOCUS, wxEVT_KILL_FOCUS}) {
            Bind(type, [this](wxFocusEvent& event) {
                Refresh();
                event.Skip();
            });
        }
    }

  private:
    int Padding() const { return FromDIP(5); }
    int ArrowSpace() const { return FromDIP(22); }
    void Toggle() { m_page.Expand(!m_page.IsExpanded()); }

    wxSize DoGetBestSize() const override {
        return {ArrowSpace() + GetTextExtent(m_page.GetLabel()).x + Padding(),
                GetCharHeight() + 2 * Padding()};
    }

    void OnPaint(wxPaintEvent&) {
        wxPaintDC dc(this);
        const wxRect area = GetClientRect();
        const wxColour face = wxSystemSettings::GetColour(wxSYS_COLOUR_BTNFACE);
        const int darker = wxSystemSettings::GetAppearance().IsDark() ? -1 : 1;
        const wxColour text =
            wxSystemSettings::GetColour(IsEnabled() ? wxSYS_COLOUR_BTNTEXT : wxSYS_COLOUR_GRAYTEXT);
        DrawRectangleFilledNoBorder(dc, area, face.ChangeLightness(100 - 8 * darker));
        DrawRectangleFilledNoBorder(dc, {0, area.GetBottom(), area.width, 1},
                                    face.ChangeLightness(100 - 18 * darker));

        const int half = FromDIP(4);
        wxPoint arrow[] = {{-half, -half / 2}, {half, -half / 2}, {0, half - half / 4}};
        if (!m_page.IsExpanded())
            for (wxPoint& corner : arrow) std::swap(corner.x, corner.y);
        dc.SetPen(*wxTRANSPARENT_PEN);
        dc.SetBrush(text);
        dc.DrawPolygon(3, arrow, ArrowSpace() / 2, area.height / 2);

        dc.SetFont(GetFont());
        dc.SetTextForeground(text);
        const int room = std::max(1, area.width - ArrowSpace());
        dc.DrawText(Ellipsize(m_page.GetLabel(), dc, wxELLIPSIZE_END, room, wxELLIPSIZE_FLAGS_NONE),
                    ArrowSpace(), Padding());
        if (HasFocus()) wxRendererNative::Get().DrawFocusRect(this, dc, area.Deflate(2, 2));
    }

    wxFoldPanel& m_page;
};

wxFoldPanel::wxFoldPanel(wxFoldPanelBar* bar, const wxString& caption, bool collapsed)
    : wxPanel(bar), m_bar(*bar), m_expanded(!collapsed), m_content(new wxBoxSizer(wxVERTICAL)) {
    SetLabel(caption);
    m_caption = new Caption(this);
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(m_caption, wxSizerFlags().Expand());
    column->Add(m_content, wxSizerFlags().Expand().Border(wxBOTTOM, FromDIP(6)));
    SetSizer(column);
}

void wxFoldPanel::Expand(bool expand) {
    m_expanded = expand;
    m_content->ShowItems(expand);
    m_caption->Refresh();
    InvalidateBestSize();
    m_bar.Relayout();
}

wxFoldPanelBar::wxFoldPanelBar(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                               long style)
    : wxScrolledWindow(parent, id, position, size, style | wxVSCROLL) {
    // The colour that controls which paint themselves take for that of their parent.
    SetBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_BTNFACE));
    SetScrollRate(0, FromDIP(10));
    SetSizer(new wxBoxSizer(wxVERTICAL));
}

wxFoldPanel* wxFoldPanelBar::AddFoldPanel(const wxString& caption, bool collapsed) {
    auto* page = new wxFoldPanel(this, caption, collapsed);
    GetSizer()->Add(page, wxSizerFlags().Expand());
    Relayout();
    return page;
}

void wxFoldPanelBar::AddFoldPanelWindow(wxFoldPanel* page, wxWindow* window, int spacing, int leftSpacing,
                                        int rightSpacing) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->AddSpacer(FromDIP(leftSpacing));
    row->Add(window, wxSizerFlags(1).Border(wxTOP, FromDIP(spacing)));
    row->AddSpacer(FromDIP(rightSpacing));
    page->m_content->Add(row, wxSizerFlags().Expand());
    m_windows.emplace_back(window, FromDIP(leftSpacing) + FromDIP(rightSpacing));
    page->Expand(page->IsExpanded());
}

void wxFoldPanelBar::Relayout() {
    const int position = GetViewStart().y;
    InvalidateBestSize();
    FitInside();
    Layout();
    Scroll(wxDefaultCoord, position);
}

wxSize wxFoldPanelBar::DoGetBestSize() const {
    int width = GetSizer()->GetMinSize().x;
    for (const auto& [window, spacing] : m_windows)
        if (window) width = std::max(width, window->GetEffectiveMinSize().x + spacing);
    // Any height will do.
    return {width + wxSystemSettings::GetMetric(wxSYS_VSCROLL_X, this), FromDIP(100)};
}

}  // namespace Controls
