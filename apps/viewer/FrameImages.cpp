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

}  // namespace

bool FrameImages::Load(const std::string& path, unsigned int frame, unsigned int preset, ImageInfos& infos) {
    m_processed.Release();
    m_hasProcessed = false;
    m_wantsProcessed = true;
    m_frame = frame;
    DataModule::PatientDataSet dataSet;
    if (!LoadImageFile(path, m_raw, frame, 0, false, &infos, &dataSet)) return false;
    m_infos = infos;
    ProcessImageDefault(dataSet, preset);
    return true;
}

void FrameImages::SetPreset(unsigned int preset) {
    DataModule::PatientDataSet dataSet;
    if (HasProcessed() && LoadDataSetFromFile(dataSet, m_infos.path, true))
        ProcessImageDefault(dataSet, preset);
}

void FrameImages::ProcessImageDefault(const DataModule::PatientDataSet& dataSet, unsigned int preset) {
    m_processed.Release();
    m_hasProcessed = false;
    const ImageWindowingInfos& windowing = m_infos.windowing;
    if (IsGenericFamily(m_infos.deviceFamily) || preset >= windowing.windows.size()) return;
    const ImageWindow& window = windowing.windows[preset];
    const bool asStored = ShowsStoredValues(windowing, window, m_raw.bits);
    const BDImage windowed = asStored ? BDImage() : SeeThrough(m_raw, windowing, window, m_raw.bits);
    const BDBuffer2D& picture = asStored ? m_raw : windowed;

    ImageProcessorEx processor(GetBufferTools());
    if (!ReprocessImage(dataSet, picture, processor, nullptr, "", m_frame)) return;
    bool failed = false;
    const BDBuffer2D* processed = processor.GetProcessedImage(&failed);
    if (!processed || failed) return;
    m_hasProcessed = processed->IsEqual(picture) || processed->CloneTo(m_processed);
    const WindowLevel shownWith =
        ComputeWindowRanges(m_infos.bitsStored, windowing.offset).Clamp(ToWindowLevel(window));
    m_processedWindowing = GetWindowingOfPicture(shownWith, windowing.invert, processed->GetMaxValue());
}

BDImage FrameImages::Render(const WindowLevel& window) const {
    const ImageWindow values{static_cast<double>(window.center), static_cast<double>(window.width)};
    return SeeThrough(GetShown(), GetShownWindowing(), values, 8);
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
    const int bits = GetShown().bits;
    return SeeThrough(GetShown(), inverse, GetWholeRange(inverse, bits), bits).Save(path, BDImageSave8Bits);
}

}  // namespace Viewer
