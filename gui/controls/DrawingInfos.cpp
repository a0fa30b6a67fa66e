#include "gui/controls/DrawingInfos.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

bool HasTwoBits(int value) { return value >= 0 && value <= 3; }

int Scaled(int size, float scale) {
    constexpr double limit = 1 << 30;
    const double scaled = static_cast<float>(size) * scale + 0.5;
    return std::isnan(scaled) ? 0 : static_cast<int>(std::clamp(scaled, -limit, limit));
}

}  // namespace

DrawingInfos::DrawingInfos(float scaleX, float scaleY, int imageWidth, int imageHeight, float pixelSizeX,
                           float pixelSizeY, int referenceResolution, int deviceResolution, int orientation,
                           const GraphicObjectColor* colour, int partsMask, std::vector<int> excludedLayers,
                           float resolutionRatio, int originX, int originY, bool textFlag)
    : m_scaleX(scaleX),
      m_scaleY(scaleY),
      m_imageWidth(imageWidth),
      m_imageHeight(imageHeight),
      m_pixelSizeX(pixelSizeX),
      m_pixelSizeY(pixelSizeY),
      m_referenceResolution(referenceResolution),
      m_deviceResolution(deviceResolution),
      m_orientation(orientation),
      m_partsMask(partsMask),
      m_excludedLayers(std::move(excludedLayers)),
      m_resolutionRatio(resolutionRatio),
      m_originX(originX),
      m_originY(originY),
      m_textFlag(textFlag) {
    if (colour) SetColour(*colour);
}

DrawingInfos& DrawingInfos::operator=(const DrawingInfos& other) {
    if (*this == other) return *this;
    SetScale(other.m_scaleX, other.m_scaleY);
    SetImageWidth(other.m_imageWidth);
    SetImageHeight(other.m_imageHeight);
    SetPixelSizeX(other.m_pixelSizeX);
    SetPixelSizeY(other.m_pixelSizeY);
    SetResolutions(other.m_referenceResolution, other.m_deviceResolution);
    SetOrientation(other.m_orientation);
    m_colour = other.m_colour;
    SetPartsMask(other.m_partsMask);
    SetExcludedLayers(other.m_excludedLayers);
    SetResolutionRatio(other.m_resolutionRatio);
    SetOrigin(other.m_originX, other.m_originY);
    SetTextFlag(other.m_textFlag);
    return *this;
}

bool DrawingInfos::IsValid() const {
    return m_scaleX > 0 && m_scaleY > 0 && m_imageWidth > 0 && m_imageHeight > 0 && m_pixelSizeX > 0 &&
           m_pixelSizeY > 0 && m_referenceResolution > 0 && m_deviceResolution > 0 &&
           HasTwoBits(m_orientation) && HasTwoBits(m_partsMask);
}

void DrawingInfos::SetScale(float x, float y) {
    m_scaleX = x;
    m_scaleY = y;
}

int DrawingInfos::GetScaledWidth() const { return Scaled(m_imageWidth, m_scaleX); }
int DrawingInfos::GetScaledHeight() const { return Scaled(m_imageHeight, m_scaleY); }

void DrawingInfos::SetResolutions(int reference, int device) {
    m_referenceResolution = reference;
    m_deviceResolution = device;
    if (reference > 0) SetResolutionRatio(static_cast<float>(device) / static_cast<float>(reference));
}

bool DrawingInfos::SetResolutionRatio(float ratio) {
    if (!(ratio > 0)) return false;
    m_resolutionRatio = ratio;
    return true;
}

bool DrawingInfos::SetColour(const GraphicObjectColor& colour) {
    if (!colour.IsOk()) return false;
    m_colour = colour;
    return true;
}

bool DrawingInfos::ClearColour() {
    m_colour.reset();
    return true;
}

bool DrawingInfos::GetColour(GraphicObjectColor* colour) const {
    if (m_colour && colour) *colour = *m_colour;
    return m_colour.has_value();
}

bool DrawingInfos::SetPartsMask(int mask) {
    if (!HasTwoBits(mask)) return false;
    m_partsMask = mask;
    return true;
}

bool DrawingInfos::SetExcludedLayers(std::vector<int> layers) {
    m_excludedLayers = std::move(layers);
    return true;
}

void DrawingInfos::SetOrigin(int x, int y) {
    m_originX = x;
    m_originY = y;
}
