#pragma once

// From a pixel buffer to a small picture. Any thread may call these.

#include <wx/gdicmn.h>
#include <wx/image.h>

class BDBuffer2D;

namespace Browser {

enum class ScaleMode { Nearest, Bilinear, Bicubic };

// The size that fills the box inside its margin, also by enlarging. No side is below 1.
wxSize FitThumbnailSize(const wxSize& source, const wxSize& box, int margin);

// Both are false for an empty buffer.
bool ScaleBufferToImage(wxImage& picture, const BDBuffer2D& buffer, const wxSize& size, ScaleMode mode);
bool BufferToThumbnail(wxImage& picture, const BDBuffer2D& buffer, const wxSize& box, ScaleMode mode);

}  // namespace Browser
