#include "apps/browser/ThumbnailGrid.h"

#include <wx/dcbuffer.h>
#include <wx/dcmemory.h>
#include <wx/settings.h>

#include <algorithm>
#include <span>
#include <utility>

#include "apps/browser/ThumbnailService.h"
#include "gui/controls/BitmapFunctions.h"

namespace Browser {

wxDEFINE_EVENT(wxEVT_COMMAND_THUMBNAILS_SELECTION_CHANGED, wxCommandEvent);
wxDEFINE_EVENT(wxEVT_COMMAND_THUMBNAILS_HOVER_CHANGED, wxCommandEvent);
wxDEFINE_EVENT(wxEVT_COMMAND_THUMBNAILS_ITEM_ACTIVATED, wxCommandEvent);

namespace {

// In pixels, because the height of a line is.
constexpr int labelFontSize = 14;

std::span<unsigned char> GetSamples(wxImage& image) {
    return {image.GetData(), std::size_t{3} * image.GetWidth() * image.GetHeight()};
}

void HighlightSelected(wxImage& image) {
    const wxColour colour = wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT);
    const int tint[] = {colour.Red(), colour.Green(), colour.Blue()};
    std::size_t channel = 0;
    for (unsigned char& sample : GetSamples(image)) sample = sample * tint[channel++ % 3] / 255;
}

void HighlightHovered(wxImage& image) {
    for (unsigned char& sample : GetSamples(image)) sample += (255 - sample) * 24 / 128;
}

}  // namespace

wxThumbnailsBase::wxThumbnailsBase(wxWindow* parent, wxWindowID id, const wxPoint& position,
                                   const wxSize& size, long style)
    : wxScrolledWindow(parent, id, position, size, style), m_labelFont(GetFont()) {
    m_labelFont.SetPixelSize({0, labelFontSize});
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOX));
    SetThumbnailSize(m_metrics.box, m_metrics.spacing);

    Bind(wxEVT_PAINT, &wxThumbnailsBase::OnPaint, this);
    Bind(wxEVT_SIZE, &wxThumbnailsBase::OnSize, this);
    Bind(wxEVT_LEFT_DOWN, &wxThumbnailsBase::OnMouseDown, this);
    Bind(wxEVT_RIGHT_DOWN, &wxThumbnailsBase::OnMouseDown, this);
    Bind(wxEVT_LEFT_UP, &wxThumbnailsBase::OnMouseUp, this);
    Bind(wxEVT_RIGHT_UP, &wxThumbnailsBase::OnMouseUp, this);
    Bind(wxEVT_LEFT_DCLICK, [this](wxMouseEvent&) { Notify(wxEVT_COMMAND_THUMBNAILS_ITEM_ACTIVATED); });
    Bind(wxEVT_MOTION, [this](wxMouseEvent& event) { SetHovered(GetItemAt(event)); });
    Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent&) { SetHovered(none); });
    Bind(wxEVT_COMMAND_THUMBNAIL_READY, &wxThumbnailsBase::OnThumbnailReady, this);
}

wxThumbnailsBase::~wxThumbnailsBase() { ForgetThumbnailControl(*this); }

void wxThumbnailsBase::SetThumbnailSize(const wxSize& box, const wxSize& spacing) {
    m_metrics.box = box;
    m_metrics.spacing = spacing;
    SetScrollRate((box.x + spacing.x) / 4, (box.y + spacing.y) / 4);
    RecalcLayout(true);
}

void wxThumbnailsBase::SetBorder(BorderMode mode, bool always) {
    m_borderMode = mode;
    m_alwaysBorder = always;
    Refresh();
}

void wxThumbnailsBase::Insert(std::unique_ptr<wxThumbnailItem> item) {
    wxThumbnailsItems::Insert(std::move(item));
    InvalidateLayout();
}

void wxThumbnailsBase::Clear() {
    wxThumbnailsItems::Clear();
    CancelThumbnailRequests(this);
    RecalcLayout(true);
    Refresh();
}

// A long label may have come into a row that had only short ones.
void wxThumbnailsBase::SortByOrder() {
    wxThumbnailsItems::SortByOrder();
    InvalidateLayout();
}

void wxThumbnailsBase::Update() {
    wxScrolledWindow::Update();
    Refresh();
}

void wxThumbnailsBase::InvalidateLayout() {
    if (std::exchange(m_layoutOutdated, true)) return;
    CallAfter([this] {
        GetLayout();
        Refresh();
    });
}

const ThumbnailLayout& wxThumbnailsBase::GetLayout() {
    if (m_layoutOutdated) RecalcLayout(true);
    return m_layout;
}

void wxThumbnailsBase::RecalcLayout(bool repeat) {
    m_layoutOutdated = false;
    wxBitmap surface(10, 10);
    wxMemoryDC dc(surface);
    dc.SetFont(m_labelFont);
    const wxThumbnailItem::TextMeasure measure = [&dc](const wxString& text) {
        wxArrayInt ends;
        dc.GetPartialTextExtents(text, ends);
        return std::vector<int>(ends.begin(), ends.end());
    };
    std::vector<int> labelLines;
    for (int index = 0; index < GetItemCount(); ++index) {
        GetItem(index)->WrapLabel(m_metrics.box.x - m_metrics.labelMargin, measure);
        labelLines.push_back(GetItem(index)->GetLabelLineCount());
    }

    const wxSize clientSize = GetClientSize();
    m_layout = ThumbnailLayout(m_metrics, clientSize.x, labelLines);
    SetVirtualSize(m_layout.GetSize());
    SetMinSize(m_layout.GetMinSize());
    // A scroll bar came or went.
    if (repeat && GetClientSize() != clientSize) RecalcLayout(false);
}

void wxThumbnailsBase::EnsureVisible() {
    if (GetCurrent() == none) return;
    const wxRect cell = GetLayout().GetItemRect(GetCurrent()).Inflate(0, m_metrics.spacing.y / 2);
    const wxRect view(CalcUnscrolledPosition(wxPoint()), GetClientSize());
    if (cell.y >= view.y && cell.GetBottom() <= view.GetBottom()) return;
    const int top = cell.y < view.y ? cell.y : cell.y + cell.height - view.height;
    int unit = 0;
    GetScrollPixelsPerUnit(nullptr, &unit);
    if (unit > 0) Scroll(-1, (top + unit - 1) / unit);
}

int wxThumbnailsBase::GetItemAt(const wxMouseEvent& event) {
    return GetLayout().HitTest(CalcUnscrolledPosition(event.GetPosition()));
}

void wxThumbnailsBase::Notify(wxEventType type) {
    wxCommandEvent event(type, GetId());
    event.SetEventObject(this);
    ProcessWindowEvent(event);
}

void wxThumbnailsBase::ShowSelection() {
    EnsureVisible();
    Refresh();
    Notify(wxEVT_COMMAND_THUMBNAILS_SELECTION_CHANGED);
}

void wxThumbnailsBase::SetHovered(int index) {
    if (!Hover(index)) return;
    Refresh();
    Notify(wxEVT_COMMAND_THUMBNAILS_HOVER_CHANGED);
}

wxBitmap wxThumbnailsBase::GetItemBitmap(int index) {
    const wxBitmap& bitmap = GetItem(index)->GetBitmap(this, m_metrics.box);
    if (!IsSelected(index) && index != GetHovered()) return bitmap;
    wxImage image = bitmap.ConvertToImage();
    // A mask is a colour, which would change with the others.
    if (image.HasMask() && !image.HasAlpha()) image.InitAlpha();
    if (IsSelected(index)) HighlightSelected(image);
    if (index == GetHovered()) HighlightHovered(image);
    return wxBitmap(image);
}

void wxThumbnailsBase::RenderItem(wxDC& dc, int index, const wxRect& cell) {
    const wxRect box(cell.GetPosition(), m_metrics.box);
    const wxBitmap bitmap = GetItemBitmap(index);
    const wxRect picture = wxRect(bitmap.GetSize()).CentreIn(box);
    DrawRectangleFilledNoBorder(dc, picture, *wxWHITE);
    dc.DrawBitmap(bitmap, picture.GetPosition(), true);

    if (m_borderMode != BorderMode::None && (IsSelected(index) || m_alwaysBorder)) {
        wxRect framed = m_borderMode == BorderMode::Picture ? picture : box;
        if (m_borderMode == BorderMode::Cell) framed.height = cell.height - m_metrics.spacing.y;
        DrawRectangleFilled(dc, framed.Inflate(1), wxNullColour, IsSelected(index) ? *wxBLUE : *wxLIGHT_GREY,
                            1);
    }
    RenderLabel(dc, index, {box.x, box.y + box.height});
}

void wxThumbnailsBase::RenderLabel(wxDC& dc, int index, const wxPoint& corner) const {
    const wxThumbnailItem& item = *GetItem(index);
    const int lines = item.GetLabelLineCount();
    if (IsSelected(index) && lines > 0) {
        int width = 0;
        for (int line = 0; line < lines; ++line)
            width = std::max(width, dc.GetTextExtent(item.GetLabelLine(line)).x + 8);
        dc.SetPen(*wxTRANSPARENT_PEN);
        dc.SetBrush(wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT));
        dc.DrawRoundedRectangle(corner.x + (m_metrics.box.x - width) / 2, corner.y, width,
                                lines * m_metrics.lineHeight + 4, 4.0);
    }
    dc.SetTextForeground(IsSelected(index) ? *wxWHITE
                                           : wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOXTEXT));
    for (int line = 0; line < lines; ++line) {
        const wxString text = item.GetLabelLine(line);
        const wxSize margins = wxSize(m_metrics.box.x, m_metrics.lineHeight) - dc.GetTextExtent(text);
        dc.DrawText(text, corner + wxSize(0, line * m_metrics.lineHeight) + margins / 2);
    }
}

void wxThumbnailsBase::OnPaint(wxPaintEvent&) {
    const ThumbnailLayout& layout = GetLayout();
    wxAutoBufferedPaintDC dc(this);
    dc.SetBackground(GetBackgroundColour());
    dc.Clear();
    DoPrepareDC(dc);
    dc.SetFont(m_labelFont);
    // The frame of a picture lies just outside its cell.
    const wxRect view = wxRect(CalcUnscrolledPosition(wxPoint()), GetClientSize()).Inflate(1);
    for (int index = 0; index < GetItemCount(); ++index) {
        if (const wxRect cell = layout.GetItemRect(index); cell.Intersects(view)) RenderItem(dc, index, cell);
    }
}

void wxThumbnailsBase::OnSize(wxSizeEvent&) {
    RecalcLayout(true);
    EnsureVisible();
    Refresh();
}

void wxThumbnailsBase::OnMouseDown(wxMouseEvent& event) {
    if (Press(GetItemAt(event), event)) ShowSelection();
}

void wxThumbnailsBase::OnMouseUp(wxMouseEvent& event) {
    if (Release(GetItemAt(event), event)) ShowSelection();
}

void wxThumbnailsBase::OnThumbnailReady(ThumbnailReadyEvent& event) {
    if (!event.GetPicture().IsOk()) return;
    const wxString path = event.GetString();
    for (int index = 0; index < GetItemCount(); ++index) {
        if (GetItem(index)->GetFilename() == path) GetItem(index)->SetPicture(event.GetPicture());
    }
    Refresh();
}

}  // namespace Browser
