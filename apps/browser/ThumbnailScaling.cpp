#include "apps/browser/ThumbnailScaling.h"

#include <algorithm>

#include "gui/controls/BitmapFunctions.h"
#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/PlaneOps.h"

namespace Browser {

wxSize FitThumbnailSize(const wxSize& source, const wxSize& box, int margin) {
    const wxSize room(std::max(box.x - 2 * margin, 0), std::max(box.y - 2 * margin, 0));
    const float scale = std::min((room.x + 1.0f) / (source.x + 1.0f), (room.y + 1.0f) / (source.y + 1.0f));
    const auto fit = [scale](int side, int most) {
        return std::max(std::min(static_cast<int>(side * scale), most), 1);
    };
    return {fit(source.x, room.x), fit(source.y, room.y)};
}

bool ScaleBufferToImage(wxImage& picture, const BDBuffer2D& buffer, const wxSize& size, ScaleMode mode) {
    if (!buffer.IsValid()) return false;
    if (wxSize(buffer.width, buffer.height) == size) return BufferToImage(picture, &buffer);
    // The kernels count the other way round.
    const int interpolation = mode == ScaleMode::Nearest ? 2 : mode == ScaleMode::Bilinear ? 1 : 0;
    BDImageMemory scaled;
    return scaled.Create(size.x, size.y, buffer.components, buffer.bits) &&
           ConvertBuffer2D(GetBufferTools(), buffer, scaled, interpolation) &&
           BufferToImage(picture, &scaled);
}

bool BufferToThumbnail(wxImage& picture, const BDBuffer2D& buffer, const wxSize& box, ScaleMode mode) {
    return ScaleBufferToImage(picture, buffer, FitThumbnailSize({buffer.width, buffer.height}, box, 0), mode);
}

}  // namespace Browser
