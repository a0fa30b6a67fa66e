#include "apps/viewer/FrameImages.h"

#include "imaging/bdcodec/BDImageCodec.h"
#include "loading/LoadImage.h"
#include "processing/chain/ConfigureImageProcessor.h"

namespace Viewer {

namespace {

// Empty for a device that nobody here knows, and when a step fails.
BDImage ProcessImageDefault(const BDBuffer2D& raw, const DataModule::PatientDataSet& dataSet,
                            const ImageInfos& infos, unsigned int frame) {
    BDImage result;
    const ImageWindowingInfos& windowing = infos.windowing;
    if (IsGenericFamily(infos.deviceFamily) || windowing.windows.empty()) return result;
    BDImage picture;
    if (!raw.CloneTo(picture) || !ApplyWindowInPlace(picture, windowing, windowing.windows.front()))
        return result;
    ImageProcessorEx processor(GetBufferTools());
    if (!ReprocessImage(dataSet, picture, processor, nullptr, "", frame)) return result;
    bool unprocessed = false;
    const BDBuffer2D* processed = processor.GetProcessedImage(&unprocessed);
    if (processed && !unprocessed) processed->CloneTo(result);
    return result;
}

}  // namespace

bool FrameImages::Load(const std::string& path, unsigned int frame, ImageInfos& infos) {
    m_processed.Release();
    m_wantsProcessed = true;
    DataModule::PatientDataSet dataSet;
    if (!LoadImageFile(path, m_raw, frame, 0, false, &infos, &dataSet)) return false;
    m_rawWindowing = infos.windowing;
    m_processed = ProcessImageDefault(m_raw, dataSet, infos, frame);
    if (HasProcessed()) {
        const WindowRanges sliders = ComputeWindowRanges(infos.bitsStored, m_rawWindowing.offset);
        const WindowLevel first = sliders.Clamp(ToWindowLevel(m_rawWindowing.windows.front()));
        m_processedWindowing = GetWindowingOfPicture(first, m_rawWindowing.invert, m_processed.GetMaxValue());
    }
    return true;
}

BDImage FrameImages::Render(const WindowLevel& window) const {
    const BDBuffer2D& source = GetShown();
    const ImageWindow values{static_cast<double>(window.center), static_cast<double>(window.width)};
    BDImage display;
    const bool rendered = source.IsValid() &&
                          display.Create(source.width, source.height, source.components, 8) &&
                          ApplyValueLut(source, display, GetShownWindowing(), values);
    if (!rendered) display.Release();
    return display;
}

std::optional<WindowLevel> FrameImages::ComputeAutoWindow() const {
    return Viewer::ComputeAutoWindow(GetShown(), GetShownWindowing());
}

bool FrameImages::Save(const std::string& path) const {
    const ImageWindowingInfos& windowing = GetShownWindowing();
    const bool smallestIsWhite = windowing.invert != (windowing.slope < 0);
    if (!smallestIsWhite) return GetShown().Save(path, BDImageSave8Bits);
    ImageWindowingInfos inverse;
    inverse.invert = true;
    BDImage positive;
    return GetShown().CloneTo(positive) &&
           ApplyWindowInPlace(positive, inverse, GetWholeRange(inverse, positive.bits)) &&
           positive.Save(path, BDImageSave8Bits);
}

}  // namespace Viewer
