#include "apps/viewer/FrameImages.h"

#include "imaging/bdcodec/BDImageCodec.h"
#include "loading/LoadImage.h"
#include "processing/chain/ConfigureImageProcessor.h"

namespace Viewer {

namespace {

// Empty without a source.
BDImage SeeThrough(const BDBuffer2D& source, const ImageWindowingInfos& windowing, const ImageWindow& window,
                   int bits) {
    BDImage picture;
    const bool made = source.IsValid() &&
                      picture.Create(source.width, source.height, source.components, bits) &&
                      ApplyValueLut(source, picture, windowing, window);
    if (!made) picture.Release();
    return picture;
}

bool IsNegative(const ImageWindowingInfos& windowing) { return windowing.invert != (windowing.slope < 0); }

BDImage Invert(const BDBuffer2D& source) {
    ImageWindowingInfos inverse;
    inverse.invert = true;
    return SeeThrough(source, inverse, GetWholeRange(inverse, source.bits), source.bits);
}

// Lets the samples of the inverted image mean what they meant before.
ImageWindowingInfos GetWindowingOfInverted(ImageWindowingInfos windowing, int largestValue) {
    windowing.slope = -windowing.slope;
    windowing.offset = largestValue - windowing.offset;
    return windowing;
}

}  // namespace

bool FrameImages::Load(const std::string& path, unsigned int frame, ImageInfos& infos) {
    m_processed.Release();
    m_wantsProcessed = true;
    DataModule::PatientDataSet dataSet;
    if (!LoadImageFile(path, m_raw, frame, 0, false, &infos, &dataSet)) return false;
    m_windowing = infos.windowing;
    if (!IsGenericFamily(infos.deviceFamily)) ProcessImageDefault(dataSet, frame);
    return true;
}

void FrameImages::ProcessImageDefault(const DataModule::PatientDataSet& dataSet, unsigned int frame) {
    const bool isNegative = IsNegative(m_windowing);
    const BDImage inverted = isNegative ? Invert(m_raw) : BDImage();
    m_processedWindowing =
        isNegative ? GetWindowingOfInverted(m_windowing, m_raw.GetMaxValue()) : m_windowing;

    ImageProcessorEx processor(GetBufferTools());
    if (!ReprocessImage(dataSet, isNegative ? inverted : m_raw, processor, nullptr, "", frame)) return;
    bool failed = false;
    const BDBuffer2D* processed = processor.GetProcessedImage(&failed);
    if (processed && !failed && !processed->CloneTo(m_processed)) m_processed.Release();
}

BDImage FrameImages::Render(const WindowLevel& window) const {
    const ImageWindow values{static_cast<double>(window.center), static_cast<double>(window.width)};
    return SeeThrough(GetShown(), GetShownWindowing(), values, 8);
}

std::optional<WindowLevel> FrameImages::ComputeAutoWindow() const {
    return Viewer::ComputeAutoWindow(GetShown(), GetShownWindowing());
}

bool FrameImages::Save(const std::string& path) const {
    return IsNegative(GetShownWindowing()) ? Invert(GetShown()).Save(path, BDImageSave8Bits)
                                           : GetShown().Save(path, BDImageSave8Bits);
}

}  // namespace Viewer
