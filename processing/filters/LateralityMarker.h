#pragma once

// The letters that tell the patient's sides of a panoramic image: R in the lower left corner, L in the lower
// right one.
//
//     if (ShouldInsertLateralityMarkers(job)) LateralityMarkerProcessor(tools, job, image).Process();

#include <array>

#include "processing/filters/LogoStamper.h"
#include "processing/luts/PanoLutParameters.h"

// Whether a LUT job marks its images. Parameters that are not the default ones decide it for themselves.
bool ShouldInsertLateralityMarkers(int algorithmId, const PanoLutParameters* parameters = nullptr);

// Marks the images of panoramic jobs and of no other. The pixels of the image must live as long as the
// processor.
class LateralityMarkerProcessor {
  public:
    LateralityMarkerProcessor(const BufferTools* tools, int algorithmId, const BDBuffer2D& image);

    // Keeps what the letters cover. An image without room for both letters stays as it is, and that is false.
    bool Process();
    // Puts back what the letters covered; nothing unless Process succeeded.
    bool Restore();

  private:
    struct Letter {
        StampId::Enum stamp;
        StampCorner::Enum corner;
        int marginX;
        int marginY;
        BDRect rect;
        BDImageMemory covered;
    };

    bool Paint(const Letter& letter);
    bool PutBack(const Letter& letter) const;

    const BufferTools* const m_tools;
    BDBuffer2D m_image;
    std::array<Letter, 2> m_letters{};
    bool m_processed = false;
};
