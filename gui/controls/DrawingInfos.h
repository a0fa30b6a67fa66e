#pragma once

// The settings with which annotations are drawn over an image, on the screen or on paper. A setter with a
// result refuses a value out of range and keeps the old one.

#include <optional>
#include <vector>

#include "gui/controls/annotations/GraphicObjectColor.h"

class DrawingInfos {
  public:
    // Bits of the orientation.
    static constexpr int MirroredLeftRight = 1;
    static constexpr int MirroredTopBottom = 2;
    // Bits of the parts mask: which objects of a layer are drawn, by the unit of their coordinates.
    static constexpr int PixelParts = 1;
    static constexpr int DisplayParts = 2;
    static constexpr int AllParts = PixelParts | DisplayParts;

    DrawingInfos() = default;
    // Stores the values unchecked. The colour may be null.
    DrawingInfos(float scaleX, float scaleY, int imageWidth, int imageHeight, float pixelSizeX,
                 float pixelSizeY, int referenceResolution, int deviceResolution, int orientation,
                 const GraphicObjectColor* colour, int partsMask, std::vector<int> excludedLayers,
                 float resolutionRatio, int originX, int originY, bool textFlag);
    // Copies go through the setters: one of settings without a ratio gets that of their resolutions.
    DrawingInfos(const DrawingInfos& other) { *this = other; }
    DrawingInfos& operator=(const DrawingInfos& other);
    bool operator==(const DrawingInfos&) const = default;

    // Scales, sizes and resolutions are above 0; orientation and parts mask lie in 0..3.
    bool IsValid() const;

    // Device pixels for each image pixel.
    void SetScaleX(float scale) { m_scaleX = scale; }
    void SetScaleY(float scale) { m_scaleY = scale; }
    void SetScale(float scale) { SetScale(scale, scale); }
    void SetScale(float x, float y);
    float GetScaleX() const { return m_scaleX; }
    float GetScaleY() const { return m_scaleY; }

    void SetImageWidth(int width) { m_imageWidth = width; }
    void SetImageHeight(int height) { m_imageHeight = height; }
    int GetImageWidth() const { return m_imageWidth; }
    int GetImageHeight() const { return m_imageHeight; }
    // In device pixels, rounded half up.
    int GetScaledWidth() const;
    int GetScaledHeight() const;

    // Of one image pixel, in millimetres.
    void SetPixelSizeX(float size) { m_pixelSizeX = size; }
    void SetPixelSizeY(float size) { m_pixelSizeY = size; }
    float GetPixelSizeX() const { return m_pixelSizeX; }
    float GetPixelSizeY() const { return m_pixelSizeY; }

    // Dots per inch: those that a layer's sizes refer to, and those of the output. When both are above 0, the
    // ratio becomes device / reference.
    void SetReferenceResolution(int reference) { SetResolutions(reference, m_deviceResolution); }
    void SetDeviceResolution(int device) { SetResolutions(m_referenceResolution, device); }
    void SetResolutions(int reference, int device);
    int GetReferenceResolution() const { return m_referenceResolution; }
    int GetDeviceResolution() const { return m_deviceResolution; }
    // Scales fonts and pens. Above 0, or -1 while nothing has set it.
    bool SetResolutionRatio(float ratio);
    float GetResolutionRatio() const { return m_resolutionRatio; }

    void SetOrientation(int orientation) { m_orientation = orientation; }
    int GetOrientation() const { return m_orientation; }

    // A colour for all objects in place of their own.
    bool SetColour(const GraphicObjectColor& colour);
    bool ClearColour();
    // Whether there is one; the pointer may be null.
    bool GetColour(GraphicObjectColor* colour) const;

    bool SetPartsMask(int mask);
    int GetPartsMask() const { return m_partsMask; }

    // Identifiers of the layers that are not drawn.
    bool SetExcludedLayers(std::vector<int> layers);
    const std::vector<int>& GetExcludedLayers() const { return m_excludedLayers; }

    // Device position of the image's top left corner.
    void SetOriginX(int x) { m_originX = x; }
    void SetOriginY(int y) { m_originY = y; }
    void SetOrigin(int x, int y);
    int GetOriginX() const { return m_originX; }
    int GetOriginY() const { return m_originY; }

    // Whether texts may be drawn smoothed.
    void SetTextFlag(bool flag) { m_textFlag = flag; }
    bool GetTextFlag() const { return m_textFlag; }

  private:
    float m_scaleX = 1;
    float m_scaleY = 1;
    int m_imageWidth = 0;
    int m_imageHeight = 0;
    float m_pixelSizeX = 0;
    float m_pixelSizeY = 0;
    int m_referenceResolution = 96;
    int m_deviceResolution = 96;
    int m_orientation = 0;
    std::optional<GraphicObjectColor> m_colour;
    int m_partsMask = AllParts;
    std::vector<int> m_excludedLayers;
    float m_resolutionRatio = -1;
    int m_originX = 0;
    int m_originY = 0;
    bool m_textFlag = true;
};
