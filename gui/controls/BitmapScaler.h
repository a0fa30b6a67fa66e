#pragma once

// Draws a bitmap at a zoom factor, at a cost that follows the visible area and not the size of the bitmap.
// The toolkit's own calls convert the whole bitmap on every paint, so this goes to the library below them.

#include <wx/bitmap.h>

#include <vector>

class wxDC;

class BitmapScaler {
  public:
    // Fills the target, given in device units before scrolling, as far as the clip box of the context goes.
    // Smooth interpolates, and averages when it reduces; otherwise each place shows the nearest pixel.
    void Draw(wxDC& dc, const wxBitmap& bitmap, const wxRect& target, double zoom, bool smooth);
    // Lets go of what was kept of the last bitmap.
    void Clear() { m_halves.clear(); }

  private:
    const wxBitmap& Halved(const wxBitmap& bitmap, std::size_t times);

    // The last bitmap that was reduced smoothly, then each entry at half the size of the one before.
    // Holding it makes whoever draws into it take a copy, so the halves are never out of date.
    std::vector<wxBitmap> m_halves;
};
