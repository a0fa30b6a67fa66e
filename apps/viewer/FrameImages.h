#pragma once

// The pixels of one frame: as the file has them and, for the devices that have one, after the default
// processing of their family. The processing gets the whole range of values, with bone white as it is tuned
// for. The window comes after it, and both images answer the same windows.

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
    bool Load(const std::string& path, unsigned int frame, ImageInfos& infos);

    const BDBuffer2D& GetRaw() const { return m_raw; }
    bool HasProcessed() const { return m_processed.IsValid(); }
    bool ShowsProcessed() const { return m_wantsProcessed && HasProcessed(); }
    void ShowProcessed(bool processed) { m_wantsProcessed = processed; }
    const BDBuffer2D& GetShown() const { return ShowsProcessed() ? m_processed : m_raw; }

    // The shown image seen through the window, with 8 bits a sample; empty without one.
    BDImage Render(const WindowLevel& window) const;
    // From the smallest to the largest value of the shown image; nothing without one.
    std::optional<WindowLevel> ComputeAutoWindow() const;
    // The shown image with 8 bits a sample and without any window, but never as its negative.
    bool Save(const std::string& path) const;

  private:
    void ProcessImageDefault(const DataModule::PatientDataSet& dataSet, unsigned int frame);
    const ImageWindowingInfos& GetShownWindowing() const {
        return ShowsProcessed() ? m_processedWindowing : m_windowing;
    }

    BDImage m_raw;
    ImageWindowingInfos m_windowing;
    BDImage m_processed;
    ImageWindowingInfos m_processedWindowing;
    bool m_wantsProcessed = true;
};

}  // namespace Viewer
