#pragma once

// From the coordinates of an annotation to device pixels. These count from the image's corner that the
// orientation makes the origin, so they are negative along a mirrored axis; sizes are never mirrored.
//
// An object in display units is placed in percent of the image or, when it has owners in display units, in
// percent of the rectangle of the outermost of them.

#include <compare>
#include <vector>

#include "gui/controls/DrawingInfos.h"
#include "gui/controls/annotations/GraphicAxes.h"

// The graphics library has 24 bits for a coordinate, before scaling as well as after, and wraps around beyond
// them. This leaves room for a size and an origin on top of a position.
inline constexpr int kDeviceLimit = 1 << 21;
// Fine outlines are drawn in hundredths of a pixel.
inline constexpr int kSubPixels = 100;

struct DevicePoint {
    int x = 0;
    int y = 0;
    auto operator<=>(const DevicePoint&) const = default;
};

// Adds one half and cuts toward zero: -2.5 becomes -2, and -0.7 becomes 0.
double RoundHalfUp(double value);
// The only way from a number of a layer file to an int: cut toward zero and kept within the device limit; 0
// when it is not finite.
int LimitToDevice(double value);
// The same, rounded half up.
int ToDevice(double value);
DevicePoint ToDevicePoint(double x, double y);
// An angle in degrees of any size, within one turn.
double ToDeviceAngle(double degrees);
double ToRadians(double degrees);

bool IsMirroredX(const DrawingInfos& infos);
bool IsMirroredY(const DrawingInfos& infos);
GraphicVector MirrorPoint(GraphicVector point, const DrawingInfos& infos);

const GraphicObjectBase& FindPositionRoot(const GraphicObjectBase& object);

// All 0 for an object without a position or a size of its own.
float ToDisplayX(const GraphicObjectBase& object, const DrawingInfos& infos);
float ToDisplayY(const GraphicObjectBase& object, const DrawingInfos& infos);
int ToDisplayXRounded(const GraphicObjectBase& object, const DrawingInfos& infos);
int ToDisplayYRounded(const GraphicObjectBase& object, const DrawingInfos& infos);
int ToDisplayWidth(const GraphicObjectBase& object, const DrawingInfos& infos);
int ToDisplayHeight(const GraphicObjectBase& object, const DrawingInfos& infos);

DevicePoint ToDisplayPoint(const GraphicObjectBase& object, const DrawingInfos& infos);
// The steps in a pixel in which a shape can be drawn: kSubPixels, or 1 when so many would take a point, or
// what lies within a reach of it, beyond the device limit.
int FinestPrecision(const GraphicObjectBaseMultiPoint& shape, const DrawingInfos& infos, double reach = 0);
// In so many steps to the pixel. The offset is in sub-pixels.
std::vector<DevicePoint> ToDisplayPoints(const GraphicObjectBaseMultiPoint& shape, const DrawingInfos& infos,
                                         int precision = 1, DevicePoint offset = {});

// From the first point to the last.
double PathLength(const std::vector<DevicePoint>& points);

// The point that lies so far from the centre, turned about it counter-clockwise on the screen.
DevicePoint TurnAbout(DevicePoint centre, double dx, double dy, double degrees);
