// The thumbnail of a file is its icon, as large as fits the host's box.

#include <sys/stat.h>

#include <algorithm>

#include "imaging/buffertools/BufferTools.h"
#include "imaging/buffertools/PlaneOps.h"
#include "loading/FirstImage.h"
#include "platform/FileIo.h"
#include "shell/DibSectionHolder.h"
#include "shell/KestrinShell.h"

namespace Kestrin {
namespace {

constexpr int cubicInterpolation = 0;

// The image's own size when there is no box, or when nothing would be left of a side.
BDSize FitInto(const BDBuffer2DInfo& image, ThumbnailSize box) {
    const BDSize own(image.width, image.height);
    if (box.width <= 0 || box.height <= 0) return own;
    const float ratio =
        std::max(static_cast<float>(image.height) / box.height, static_cast<float>(image.width) / box.width);
    const auto scale = [ratio](int side, int limit) {
        return static_cast<int>(std::min<double>(side / ratio + 0.5, limit));
    };
    const BDSize fitted(scale(image.width, box.width), scale(image.height, box.height));
    return fitted.width > 0 && fitted.height > 0 ? fitted : own;
}

BitmapHandle ToBitmap(const BDBuffer2D& image) {
    DibSectionHolder holder;
    return holder.SetImage(image) ? holder.Detach() : nullptr;
}

BitmapHandle ExtractThumbnail(const std::string& path, ThumbnailSize box) {
    BDImage icon;
    if (!LoadFirstImage(path, icon)) return nullptr;
    const BDSize size = FitInto(icon, box);
    if (size.width == icon.width && size.height == icon.height) return ToBitmap(icon);
    BDImage scaled;
    const bool isScaled = scaled.Create(size.width, size.height, icon.components, icon.bits) &&
                          ConvertBuffer2D(GetBufferTools(), icon, scaled, cubicInterpolation);
    return isScaled ? ToBitmap(scaled) : nullptr;
}

}  // namespace

HRESULT CKestrinShell::GetLocation(ThumbnailSize size, std::uint32_t flags) noexcept {
    m_thumbnailSize = size;
    return flags & IEIFLAG_ASYNC ? E_PENDING : S_OK;
}

HRESULT CKestrinShell::Extract(BitmapHandle& bitmap) noexcept {
    bitmap.reset();
    return Guard([&] {
        bitmap = ExtractThumbnail(m_path, m_thumbnailSize);
        return S_OK;
    });
}

HRESULT CKestrinShell::GetDateStamp(std::timespec& time) noexcept {
    return Guard([&] {
        const Platform::File file = Platform::OpenFile(m_path, "rb");
        struct stat status {};
        if (!file || ::fstat(::fileno(file.get()), &status) != 0) return E_FAIL;
        time = status.st_mtim;
        return S_OK;
    });
}

}  // namespace Kestrin
