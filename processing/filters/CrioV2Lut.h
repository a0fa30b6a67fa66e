#pragma once

// The LUT jobs of the second generation of intra-oral plates. An external program makes the picture, where
// the machine's settings name one. Without it, or when it fails, the table of the first generation does, and
// a cross in each corner tells the reader so.
//
// The program reads a file with the negative of one plane: rows without gaps, samples of one or two bytes,
// little-endian. It writes the picture in the same layout, and after it three integers of 32 bits: one that
// nobody reads, a flag, and a number in hundredths.

#include <string>
#include <vector>

#include "processing/engines/TaviskProcessingBox.h"
#include "processing/filters/IntraOralFilters.h"

class Algorithm_CRIOV2Filter : public Algorithm_CRIOFilter {
  public:
    Algorithm_CRIOV2Filter(const BufferTools* tools, int lutJobIndex, bool enhance)
        : Algorithm_CRIOFilter(tools, lutJobIndex), m_enhance(enhance) {}

    // Looks for the program each time. What the program says of its run goes into the parameter set.
    bool Process(BDBuffer2D& output) override;

    // For the next run.
    void SetEnhance(bool enhance) { m_enhance = enhance; }
    // Of the last run.
    bool IsEnhanceEnabled() const { return m_box.IsEnhanceEnabled(); }

  private:
    bool ProcessExternally(const BDBuffer2D& output);

    bool m_enhance;
    TaviskProcessingBox m_box;
};

// The programs that the setting "ZephaneProcPath" names, in the order of its keys.
std::vector<std::string> GetTaviskCandidates();
// One of them exists and has a version resource.
bool HasTaviskProcessing();

// By these the chain knows an image, or a steps document, that is meant for the external processing.
inline bool CheckTaviskExtensionCode(int code) { return IsTaviskSettingsWordUsable(code); }
inline bool CheckTaviskVersion(const std::string& version) { return IsTaviskVersionSupported(version); }
inline bool CheckTaviskSettingsText(const std::string& text) { return IsTaviskSettingsTextUsable(text); }

// All planes through the box's program, by way of files that only the user can see and that are gone
// afterwards. The result is that of the last plane. A failure leaves the output alone.
bool ProcessWithTavisk(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                       const BDBuffer2D& output, float pixelSize, TaviskProcessingBox& box,
                       CrioProcessingResult& result);
