#include "gui/controls/BitmapScaler.h"

#include <cairo.h>
#include <wx/dc.h>

#include <cmath>
#include <memory>

namespace {

using Context = std::unique_ptr<cairo_t, decltype(&cairo_destroy)>;

// The bitmap keeps its pixels in this form from the first call on.
Context Open(const wxBitmap& bitmap) { return {bitmap.CairoCreate(), cairo_destroy}; }

// Covers the context with the source, enlarged and with its corner at (x, y).
void Paint(cairo_t* context, const wxBitmap& source, double x, double y, double zoom, cairo_filter_t filter) {
    cairo_translate(context, x, y);
    cairo_scale(context, zoom, zoom);
    cairo_set_source_surface(context, cairo_get_target(Open(source).get()), 0, 0);
    cairo_pattern_set_filter(cairo_get_source(context), filter);
    // Without it the outermost pixels would fade into nothing.
    cairo_pattern_set_extend(cairo_get_source(context), CAIRO_EXTEND_PAD);
    cairo_set_operator(context, CAIRO_OPERATOR_SOURCE);
    cairo_paint(context);
}

wxRect ClipBox(cairo_t* context) {
    double left, top, right, bottom;
    cairo_clip_extents(context, &left, &top, &right, &bottom);
    return {wxPoint(std::floor(left), std::floor(top)), wxPoint(std::ceil(right) - 1, std::ceil(bottom) - 1)};
}

}  // namespace

void BitmapScaler::Draw(wxDC& dc, const wxBitmap& bitmap, const wxRect& target, double zoom, bool smooth) {
    auto* screen = static_cast<cairo_t*>(dc.GetImpl()->GetCairoContext());
    if (!screen) return;
    double userScaleX, userScaleY;
    dc.GetUserScale(&userScaleX, &userScaleY);
    cairo_save(screen);
    cairo_scale(screen, 1 / userScaleX, 1 / userScaleY);

    const wxRect visible = ClipBox(screen) * target;
    if (!visible.IsEmpty()) {
        // Scaled here, at the screen's own density: the display would be sent the whole source otherwise.
        const double density = dc.GetContentScaleFactor();
        double factor = zoom * density;
        // Interpolation looks at two pixels in each direction; below a half it would pass some over.
        std::size_t halvings = 0;
        for (; smooth && factor < 0.5; factor *= 2) ++halvings;

        const wxBitmap buffer(visible.GetSize() * density, bitmap.HasAlpha() ? 32 : 24);
        const Context scaled = Open(buffer);
        Paint(scaled.get(), halvings ? Halved(bitmap, halvings) : bitmap, (target.x - visible.x) * density,
              (target.y - visible.y) * density, factor,
              smooth ? CAIRO_FILTER_BILINEAR : CAIRO_FILTER_NEAREST);

        cairo_translate(screen, visible.x, visible.y);
        cairo_scale(screen, 1 / density, 1 / density);
        cairo_set_source_surface(screen, cairo_get_target(scaled.get()), 0, 0);
        cairo_paint(screen);
    }
    cairo_restore(screen);
}

const wxBitmap& BitmapScaler::Halved(const wxBitmap& bitmap, std::size_t times) {
    if (m_halves.empty() || !m_halves.front().IsSameAs(bitmap)) m_halves = {bitmap};
    while (m_halves.size() <= times) {
        const wxBitmap& larger = m_halves.back();
        const wxBitmap half((larger.GetSize() + wxSize(1, 1)) / 2, larger.HasAlpha() ? 32 : 24);
        Paint(Open(half).get(), larger, 0, 0, 0.5, CAIRO_FILTER_BILINEAR);
        m_halves.push_back(half);
    }
    return m_halves[times];
}
