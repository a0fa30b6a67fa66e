#pragma once

// From pixel buffers to the toolkit's images and bitmaps, and small operations on those. Nothing here windows
// grey levels: samples deeper than 8 bits lose their low bits.

#include <wx/bitmap.h>
#include <wx/dc.h>
#include <wx/image.h>

class BDBuffer2D;

// The last of 2 or 4 components becomes the alpha channel. An image of the right shape is filled in place,
// unless it shares its pixels. A null or invalid buffer leaves the image as it was; any other failure
// destroys it. May be called on any thread.
bool BufferToImage(wxImage& image, const BDBuffer2D* buffer);
// A failure leaves the null bitmap. No side may be longer than 32767.
bool BufferToBitmap(wxBitmap& bitmap, const BDBuffer2D* buffer);

// Only the two lowest bits of turns and mode count. Source and result may be the same object.
// Turns are clockwise.
bool RotateImage(const wxImage& source, wxImage& result, int quarterTurns);
// 1 exchanges left and right, 2 top and bottom, 3 both.
bool MirrorImage(const wxImage& source, wxImage& result, int mode);

// Cuts a copy of sourceRect to destinationPosition down to what lies on both sides; false when nothing does.
bool ClipBlitRects(const wxSize& sourceSize, const wxRect& sourceRect, const wxSize& destinationSize,
                   const wxPoint& destinationPosition, wxPoint& from, wxPoint& to, wxSize& size);
// A new bitmap of the rectangle's size, cleared where the rectangle lies outside the source. False, with the
// null bitmap, when all of it does.
bool CopyBitmapRect(const wxBitmap& source, const wxRect& rect, wxBitmap& result,
                    wxRasterOperationMode rasterOp = wxCOPY);
// Other bitmaps that share the destination's pixels keep theirs. False when nothing lands on it.
bool DrawBitmapAt(const wxBitmap& source, wxBitmap& destination, const wxPoint& position,
                  wxRasterOperationMode rasterOp = wxCOPY);

// The null colour fills nothing, a width of 0 draws no outline. Leaves the null brush and pen selected.
void DrawRectangleFilled(wxDC& dc, const wxRect& rect, const wxColour& fill, const wxColour& border,
                         int borderWidth);
void DrawRectangleFilledNoBorder(wxDC& dc, const wxRect& rect, const wxColour& fill);
// The edges of a raised or sunken box, one pixel wide and inside the rectangle. The null colour leaves two
// out.
void DrawBevel(wxDC& dc, const wxRect& rect, const wxColour& topLeft, const wxColour& bottomRight);
