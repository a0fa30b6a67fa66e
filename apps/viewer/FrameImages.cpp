#include "apps/viewer/FrameImages.h"

#include "loading/LoadImage.h"
#include "processing/chain/ConfigureImageProcessor.h"

namespace Viewer {

namespace {

// Empty for a device that nobody here knows, and when a step fails.
BDImage ProcessImageDefault(const BDBuffer2D& source, const DataModule::PatientDataSet& dataSet,
                            int deviceFamily, unsigned int frame) {
    BDImage result;
    if (IsGenericFamily(deviceFamily)) return result;
    ImageProcessorEx processor(GetBufferTools());
    if (!ReprocessImage(dataSet, source, processor, nullptr, "", frame)) return result;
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
    m_processed = ProcessImageDefault(m_raw, dataSet, infos.deviceFamily, frame);
    return true;
}

BDImage FrameImages::Render(const ImageWindowingInfos& windowing, const WindowLevel& window) const {
    const BDBuffer2D& source = GetShown();
    const ImageWindow values{static_cast<double>(window.center), static_cast<double>(window.width)};
    BDImage display;
    const bool rendered = source.IsValid() &&
                          display.Create(source.width, source.height, source.components, 8) &&
                          ApplyValueLut(source, display, windowing, values);
    if (!rendered) display.Release();
    return display;
}

}  // namespace Viewer
