#pragma once

// The pixels of one frame: as the file has them and, for the devices that have one, after the default
// processing of their family. The processing is tuned for the picture that a window preset of the file gives,
// with bone white, and gets just that, as it does in the workbench. Both images then answer the same windows,
// and that of the preset shows the processed image as it is.

#include <string>

#include "apps/viewer/WindowLevel.h"
#include "loading/ImageInfos.h"

namespace BrelmontDental::DataModule {
class PatientDataSet;
}

namespace Viewer {

class FrameImages {
  public:
    // Shows the processed image when there is one. False, and there is no image, when the frame cannot be
    // decoded; processing that fails only leaves the raw image alone.
    bool Load(const std::string& path, unsigned int frame, unsigned int preset, ImageInfos& infos);
    // Processes anew: what one preset cuts off, another may show.
    void SetPreset(unsigned int preset);

    const BDBuffer2D& GetRaw() const { return m_raw; }
    bool HasProcessed() const { return m_hasProcessed; }
    bool ShowsProcessed() const { return m_wantsProcessed && HasProcessed(); }
    void ShowProcessed(bool processed) { m_wantsProcessed = processed; }
    const BDBuffer2D& GetShown() const { return ShowsRawSamples() ? m_raw : m_processed; }

    // The shown image seen through the window, with 8 bits a sample; empty without one.
    BDImage Render(const WindowLevel& window) const;
    // From the smallest to the largest value of the shown image; nothing without one.
    std::optional<WindowLevel> ComputeAutoWindow() const;
    // The shown image with 8 bits a sample and without any window, but never as its negative.
    bool Save(const std::string& path) const;

  private:
    void ProcessImageDefault(const DataModule::PatientDataSet& dataSet, unsigned int preset);
    bool ShowsRawSamples() const { return !m_wantsProcessed || !m_processed.IsValid(); }
    const ImageWindowingInfos& GetShownWindowing() const {
        return ShowsRawSamples() ? m_infos.windowing : m_processedWindowing;
    }

    ImageInfos m_infos;
    unsigned int m_frame = 0;
    BDImage m_raw;
    // Empty also when the processing changes nothing, as for most devices of other makers. The raw image
    // stands in for it then, and has the values beyond the preset too.
    BDImage m_processed;
    ImageWindowingInfos m_processedWindowing;
    bool m_hasProcessed = false;
    bool m_wantsProcessed = true;
};

}  // namespace Viewer
