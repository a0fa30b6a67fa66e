#include "gui/controls/BitmapFunctions.h"

#include <cairo.h>
#include <wx/dcmemory.h>

#include <algorithm>
#include <atomic>
#include <vector>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/bdcodec/DisplayRows.h"
#include "imaging/buffertools/RowBands.h"
#include "platform/LargeBlocks.h"

namespace {

// A larger one could be made, but would paint as nothing.
constexpr int longestBitmapSide = 32767;

bool FillImage(wxImage& image, const BDBuffer2D& buffer) {
    // The toolkit multiplies the sizes in an int.
    if (CheckedImageBytes(buffer.width, buffer.height, 3, 1) == 0) return false;
    const wxSize size(buffer.width, buffer.height);
    const bool reusable = image.IsOk() && image.GetSize() == size && image.HasAlpha() == buffer.HasAlpha() &&
                          image.GetRefData()->GetRefCount() == 1;
    if (!reusable && !image.Create(size, false)) return false;
    if (!ConvertBufferToRgb24(buffer, image.GetData(), std::ptrdiff_t{3} * buffer.width)) return false;
    if (!buffer.HasAlpha()) return true;

    if (!image.HasAlpha()) image.SetAlpha();
    BDBuffer2D alpha;
    return buffer.GetAlphaPlane(alpha) && ConvertBufferToGray8(alpha, image.GetAlpha(), buffer.width);
}

constexpr std::uint32_t opaqueBlack = 0xFF000000u;

// The vector has room for the row as red, green and blue.
bool FillRow(const BDBuffer2D& buffer, int y, std::vector<std::uint8_t>& rgb, std::uint32_t* pixel) {
    BDBuffer2D row;
    if (!buffer.GetSubBuffer(row, 0, y, buffer.width, 1)) return false;
    if (buffer.components == 1) {
        if (!ConvertBufferToGray8(row, rgb.data(), 0)) return false;
        std::transform(rgb.data(), rgb.data() + buffer.width, pixel,
                       [](std::uint8_t grey) { return opaqueBlack | grey * 0x010101u; });
        return true;
    }
    if (!ConvertBufferToRgb24(row, rgb.data(), 0)) return false;
    for (std::size_t i = 0; i < rgb.size(); i += 3)
        *pixel++ = opaqueBlack | rgb[i] << 16 | rgb[i + 1] << 8 | rgb[i + 2];
    return true;
}

// Straight into the form that is painted from. The way over an image takes three large blocks instead of one,
// and this runs at every step of a slider.
bool FillOpaqueBitmap(const wxBitmap& bitmap, const BDBuffer2D& buffer) {
    cairo_t* context = bitmap.CairoCreate();
    cairo_surface_t* surface = cairo_get_target(context);  // the bitmap keeps it
    cairo_destroy(context);
    cairo_surface_flush(surface);
    unsigned char* rows = cairo_image_surface_get_data(surface);
    if (!rows) return false;

    const std::size_t stride = cairo_image_surface_get_stride(surface);
    Platform::PreferLargePages(rows, stride * buffer.height);
    std::atomic<bool> converted = true;
    const bool done = ForRowBands(buffer.height, [&](int first, int last) {
        std::vector<std::uint8_t> rgb(std::size_t{3} * buffer.width);
        for (int y = first; y < last; ++y) {
            if (!FillRow(buffer, y, rgb, reinterpret_cast<std::uint32_t*>(rows + y * stride)))
                converted = false;
        }
    });
    cairo_surface_mark_dirty(surface);
    return done && converted;
}

bool Blit(const wxBitmap& source, const wxPoint& from, wxBitmap& destination, const wxPoint& to,
          const wxSize& size, wxRasterOperationMode rasterOp) {
    wxMemoryDC reader;
    reader.SelectObjectAsSource(source);
    wxMemoryDC writer;
    writer.SelectObject(destination);
    // The toolkit's copy lets the destination show through a transparent source.
    if (rasterOp == wxCOPY && source.HasAlpha() && destination.HasAlpha())
        writer.Blit(to, size, &reader, from, wxCLEAR);
    return writer.Blit(to, size, &reader, from, rasterOp);
}

}  // namespace

bool BufferToImage(wxImage& image, const BDBuffer2D* buffer) {
    if (!buffer || !buffer->IsValid()) return false;
    if (FillImage(image, *buffer)) return true;
    image.Destroy();
    return false;
}

bool BufferToBitmap(wxBitmap& bitmap, const BDBuffer2D* buffer) {
    bitmap = wxNullBitmap;
    if (!buffer || !buffer->IsValid() || buffer->width > longestBitmapSide ||
        buffer->height > longestBitmapSide || CheckedImageBytes(buffer->width, buffer->height, 4, 1) == 0) {
        return false;
    }
    if (buffer->HasAlpha()) {
        if (wxImage image; BufferToImage(image, buffer)) bitmap = wxBitmap(image);
    } else if (const wxBitmap opaque(buffer->width, buffer->height, 24); FillOpaqueBitmap(opaque, *buffer)) {
        bitmap = opaque;
    }
    return bitmap.IsOk();
}

bool RotateImage(const wxImage& source, wxImage& result, int quarterTurns) {
    if (!source.IsOk()) return false;
    const int turns = quarterTurns & 3;
    result = turns == 0 ? source : turns == 2 ? source.Rotate180() : source.Rotate90(turns == 1);
    return result.IsOk();
}

bool MirrorImage(const wxImage& source, wxImage& result, int mode) {
    if (!source.IsOk()) return false;
    const int axes = mode & 3;
    result = axes == 0 ? source : axes == 3 ? source.Rotate180() : source.Mirror(axes == 1);
    return result.IsOk();
}

bool ClipBlitRects(const wxSize& sourceSize, const wxRect& sourceRect, const wxSize& destinationSize,
                   const wxPoint& destinationPosition, wxPoint& from, wxPoint& to, wxSize& size) {
    const wxPoint shift = destinationPosition - sourceRect.GetPosition();
    wxRect rect = sourceRect * wxRect(sourceSize);
    rect.Offset(shift);
    rect.Intersect(wxRect(destinationSize));
    if (rect.IsEmpty()) return false;
    to = rect.GetPosition();
    from = to - shift;
    size = rect.GetSize();
    return true;
}

bool CopyBitmapRect(const wxBitmap& source, const wxRect& rect, wxBitmap& result,
                    wxRasterOperationMode rasterOp) {
    const wxBitmap original = source;  // the result may be the same object
    result = wxNullBitmap;
    wxPoint from, to;
    wxSize size;
    if (!original.IsOk() || !ClipBlitRects(original.GetSize(), rect, rect.GetSize(), {0, 0}, from, to, size))
        return false;
    wxBitmap copy(rect.GetSize(), original.GetDepth());
    if (!copy.IsOk() || !Blit(original, {0, 0}, copy, {0, 0}, rect.GetSize(), wxCLEAR) ||
        !Blit(original, from, copy, to, size, rasterOp)) {
        return false;
    }
    result = copy;
    return true;
}

bool DrawBitmapAt(const wxBitmap& source, wxBitmap& destination, const wxPoint& position,
                  wxRasterOperationMode rasterOp) {
    if (!source.IsOk() || !destination.IsOk()) return false;
    wxPoint from, to;
    wxSize size;
    return ClipBlitRects(source.GetSize(), source.GetSize(), destination.GetSize(), position, from, to,
                         size) &&
           Blit(source, from, destination, to, size, rasterOp);
}

void DrawRectangleFilled(wxDC& dc, const wxRect& rect, const wxColour& fill, const wxColour& border,
                         int borderWidth) {
    dc.SetBrush(fill.IsOk() ? wxBrush(fill) : *wxTRANSPARENT_BRUSH);
    dc.SetPen(borderWidth > 0 ? wxPen(border, borderWidth) : *wxTRANSPARENT_PEN);
    dc.DrawRectangle(rect);
    dc.SetBrush(wxNullBrush);
    dc.SetPen(wxNullPen);
}

void DrawRectangleFilledNoBorder(wxDC& dc, const wxRect& rect, const wxColour& fill) {
    DrawRectangleFilled(dc, rect, fill, fill, 0);
}

void DrawBevel(wxDC& dc, const wxRect& rect, const wxColour& topLeft, const wxColour& bottomRight) {
    DrawRectangleFilledNoBorder(dc, {rect.x, rect.y, rect.width, 1}, topLeft);
    DrawRectangleFilledNoBorder(dc, {rect.x, rect.y, 1, rect.height}, topLeft);
    DrawRectangleFilledNoBorder(dc, {rect.x, rect.GetBottom(), rect.width, 1}, bottomRight);
    DrawRectangleFilledNoBorder(dc, {rect.GetRight(), rect.y, 1, rect.height}, bottomRight);
}
