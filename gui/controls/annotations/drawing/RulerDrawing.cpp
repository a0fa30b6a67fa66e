#include "gui/controls/annotations/drawing/RulerDrawing.h"

#include <algorithm>

#include "gui/controls/WxText.h"
#include "gui/controls/annotations/drawing/DrawingStyle.h"

namespace Controls {
namespace {

bool IsHorizontal(int side) { return side == RulerPlacement::Top || side == RulerPlacement::Bottom; }

// Draws in terms of along the scale and across it, for any side.
class RulerPainter {
  public:
    RulerPainter(wxDC& dc, const Ruler& ruler)
        : m_dc(dc),
          m_horizontal(IsHorizontal(ruler.side)),
          m_nearSide(ruler.side == RulerPlacement::Left || ruler.side == RulerPlacement::Top),
          m_mirrored(ruler.mirrorY && !m_horizontal),
          m_length(m_horizontal ? ruler.bounds.x : ruler.bounds.y),
          m_depth(m_horizontal ? ruler.bounds.y : ruler.bounds.x) {}

    int GetLength() const { return m_length; }

    void DrawBaseline() const {
        const int across = m_nearSide ? 0 : m_depth - 1;
        m_dc.DrawLine(At(0, across), At(m_length, across));
    }

    // The ticks from the first index on, with labels before the second.
    void DrawTicks(const std::vector<RulerTick>& ticks, const wxFont& font, std::size_t first,
                   std::size_t endOfLabels) const {
        m_dc.SetFont(font);
        const DeviceArea area = AreaOfVisibleLabels(m_dc);
        const double low = m_horizontal ? area.left : area.top;
        const double high = m_horizontal ? area.right : area.bottom;
        // Labels that run into one another cannot be read, so then only the rounder numbers are shown.
        const int widest = WidestLabel(ticks);
        const std::size_t stride = endOfLabels < ticks.size() ? 1 : LabelStride(ticks, widest);
        for (std::size_t i = first; i < ticks.size(); ++i) {
            const RulerTick& tick = ticks[i];
            const int along = m_mirrored ? m_length - tick.pixel - 1 : tick.pixel;
            if (along < low || along > high) continue;
            const int across = m_nearSide ? 0 : m_depth - tick.length;
            m_dc.DrawLine(At(along, across), At(along, across + tick.length));
            if (i >= endOfLabels || i % stride != 0 || tick.label.empty()) continue;
            // One that is pushed in from the far end may still meet the one before it.
            if (i <= stride || m_length - widest >= ticks[i - stride].pixel + widest / 2) DrawLabel(tick);
        }
    }

  private:
    wxPoint At(int along, int across) const {
        return m_horizontal ? wxPoint(along, across) : wxPoint(across, along);
    }

    // Along the scale, with a gap. Numbers grow toward the end, where every tenth minor tick has none.
    int WidestLabel(const std::vector<RulerTick>& ticks) const {
        const auto last = std::find_if(ticks.rbegin(), ticks.rend(),
                                       [](const RulerTick& tick) { return !tick.label.empty(); });
        if (last == ticks.rend()) return 0;
        const wxSize size = m_dc.GetTextExtent(ToWxString(last->label + " "));
        return m_horizontal ? size.x : size.y;
    }

    void DrawLabel(const RulerTick& tick) const {
        const wxString text = ToWxString(tick.label);
        const wxSize size = m_dc.GetTextExtent(text);
        const int extent = m_horizontal ? size.x : size.y;
        const int thickness = m_horizontal ? size.y : size.x;
        // Near an end it is pushed inside.
        int along = std::max(0, std::min(tick.pixel - extent / 2, m_length - extent));
        if (m_mirrored) along = m_length - along - extent;
        const int across =
            m_nearSide ? tick.length + (m_horizontal ? 4 : 5) : m_depth - tick.length / 2 - thickness - 6;
        PaintText(m_dc, text, At(along, across));
    }

    wxDC& m_dc;
    bool m_horizontal;
    bool m_nearSide;
    bool m_mirrored;
    int m_length;
    int m_depth;
};

RulerScale MillimetreScale(const GraphicObjectRuler& annotation, const DrawingInfos& infos) {
    RulerScale scale;
    scale.maximum = IsHorizontal(annotation.GetPlacement())
                        ? static_cast<float>(infos.GetImageWidth()) * infos.GetPixelSizeX()
                        : static_cast<float>(infos.GetImageHeight()) * infos.GetPixelSizeY();
    if (const int length = ScaledPenWidth(scale.tickLength, infos); length > 0) scale.tickLength = length;
    scale.units = "mm";
    scale.showMinorTicks = annotation.GetShowSecondaryLabels();
    return scale;
}

}  // namespace

void Ruler::Draw(wxDC& dc) const {
    const RulerPainter painter(dc, *this);
    RulerScale sized = scale;
    sized.length = painter.GetLength();
    const RulerTicks ticks = LayOutRuler(sized);

    dc.SetPen(wxPen(colour, penWidth));
    dc.SetTextForeground(colour);
    if (showBaseline) painter.DrawBaseline();
    const std::size_t majorLabels = showFirstUnitOnly ? 2 : ticks.major.size();
    const std::size_t minorLabels = showFirstUnitOnly ? 0 : ticks.minor.size();
    painter.DrawTicks(ticks.major, majorFont, showZero ? 0 : 1, showLabels ? majorLabels : 0);
    if (scale.showMinorTicks) painter.DrawTicks(ticks.minor, minorFont, 1, showLabels ? minorLabels : 0);
}

void DrawRuler(wxDC& dc, const GraphicObjectRuler& annotation, const DrawingInfos& infos) {
    if (annotation.GetPlacement() < RulerPlacement::Left) return;
    const int fontSize = ScaledFontSize(annotation.GetFontSize(), infos);
    const Ruler ruler{
        .bounds = {LimitToDevice(infos.GetScaledWidth()), LimitToDevice(infos.GetScaledHeight())},
        .side = static_cast<RulerPlacement::Enum>(annotation.GetPlacement()),
        .scale = MillimetreScale(annotation, infos),
        .minorFont = MakeFont(ToDevice(0.66 * fontSize), annotation.GetFontFamily()),
        .majorFont = MakeFont(fontSize, annotation.GetFontFamily(), wxFONTWEIGHT_BOLD),
        .colour = DrawingColour(annotation, infos),
        .penWidth = ScaledPenWidth(1, infos),
        .showLabels = annotation.GetShowLabels(),
        .showBaseline = annotation.GetShowBaseline(),
        .showZero = annotation.GetShowZero(),
        .showFirstUnitOnly = annotation.GetShowFirstUnitOnly(),
        .mirrorY = IsMirroredY(infos),
    };

    // A ruler keeps its side however the image is mirrored.
    const wxPoint origin = dc.GetDeviceOrigin();
    dc.SetDeviceOrigin(infos.GetOriginX(), infos.GetOriginY());
    ruler.Draw(dc);
    dc.SetDeviceOrigin(origin.x, origin.y);
}

}  // namespace Controls
