#include "processing/filters/LateralityMarker.h"

#include <algorithm>

#include "processing/algorithms/AlgorithmIds.h"

bool ShouldInsertLateralityMarkers(int algorithmId, const PanoLutParameters* parameters) {
    if (!IsPanoLutJob(algorithmId) || IsPanoV6LutJob(algorithmId)) return false;
    return !parameters || parameters->IsDefault() || !parameters->IsValid() || parameters->insertMarkersLR;
}

LateralityMarkerProcessor::LateralityMarkerProcessor(const BufferTools* tools, int algorithmId,
                                                     const BDBuffer2D& image)
    : m_tools(tools), m_image(image) {
    std::pair<int, int> left;
    std::pair<int, int> right;
    if (!GetPanoMarkerParameters(algorithmId, left, right)) return;
    m_letters[0] = {StampId::LetterL, StampCorner::BottomRight, left.first, left.second, {}, {}};
    m_letters[1] = {StampId::LetterR, StampCorner::BottomLeft, right.first, right.second, {}, {}};
    for (Letter& letter : m_letters) {
        letter.rect =
            GetStampRect(image, GetStamp(letter.stamp), letter.corner, letter.marginX, letter.marginY);
    }
}

bool LateralityMarkerProcessor::Process() {
    const BDRect bounds = BDRect::FromBuffer(m_image);
    for (Letter& letter : m_letters) {
        BDBuffer2D area;
        if (!letter.rect.IsInside(bounds) || !m_image.GetSubBuffer(area, letter.rect) ||
            !area.CloneTo(letter.covered)) {
            return false;
        }
    }
    m_processed = std::all_of(m_letters.begin(), m_letters.end(),
                              [this](const Letter& letter) { return Paint(letter); });
    if (!m_processed) {
        for (const Letter& letter : m_letters) PutBack(letter);
    }
    return m_processed;
}

bool LateralityMarkerProcessor::Restore() {
    return !m_processed || (PutBack(m_letters[0]) && PutBack(m_letters[1]));
}

bool LateralityMarkerProcessor::Paint(const Letter& letter) {
    Algorithm_LogoStamper stamper(m_tools, letter.corner, 0, letter.marginX, letter.marginY);
    return stamper.SetStamp(letter.stamp) && stamper.Run(m_image, m_image);
}

bool LateralityMarkerProcessor::PutBack(const Letter& letter) const {
    BDBuffer2D area;
    return m_image.GetSubBuffer(area, letter.rect) && letter.covered.CopyTo(area);
}
