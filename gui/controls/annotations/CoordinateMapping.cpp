#include "gui/controls/annotations/CoordinateMapping.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

enum Axis { X, Y };

// What an object and the settings say about one axis.
class AxisMapping {
  public:
    AxisMapping(Axis axis, const DrawingInfos& infos)
        : m_axis(axis),
          m_scale(axis == X ? infos.GetScaleX() : infos.GetScaleY()),
          m_imageSize(static_cast<float>(axis == X ? infos.GetImageWidth() : infos.GetImageHeight())),
          m_mirrored(axis == X ? IsMirroredX(infos) : IsMirroredY(infos)) {}

    float Position(const GraphicObjectBase& object) const {
        if (object.GetUnit() == GraphicObjectUnit::Pixel) return MirroredPosition(object) * m_scale;
        const GraphicObjectBase& root = FindPositionRoot(object);
        const float rootPosition = PercentToImage(MirroredPosition(root));
        if (root.GetType() == GraphicObjectType::Point) return rootPosition * m_scale;
        if (&root == &object) return Round(rootPosition) * m_scale;
        return Round(Round(rootPosition) + ImageSizeOf(root) * MirroredPosition(object) / 100) * m_scale;
    }

    int Size(const GraphicObjectBase& object) const {
        if (object.GetUnit() == GraphicObjectUnit::Pixel) return ToDevice(StoredSize(object) * m_scale);
        const GraphicObjectBase& root = FindPositionRoot(object);
        if (&root == &object) return ToDevice(ImageSizeOf(root) * m_scale);
        return ToDevice(Round(StoredSize(object) * ImageSizeOf(root) / 100) * m_scale);
    }

  private:
    static float Round(float value) { return static_cast<float>(RoundHalfUp(value)); }
    float PercentToImage(float percent) const { return percent * m_imageSize / 100; }
    float ImageSizeOf(const GraphicObjectBase& root) const { return Round(PercentToImage(StoredSize(root))); }

    float MirroredPosition(const GraphicObjectBase& object) const {
        float position = 0;
        if (const auto* point = dynamic_cast<const GraphicObjectPoint*>(&object)) {
            position = m_axis == X ? point->GetX() : point->GetY();
        } else if (const auto* rectangle = dynamic_cast<const GraphicObjectBaseRectangle*>(&object)) {
            position = static_cast<float>(m_axis == X ? rectangle->GetX() : rectangle->GetY());
        }
        return m_mirrored ? -position : position;
    }

    float StoredSize(const GraphicObjectBase& object) const {
        const auto* rectangle = dynamic_cast<const GraphicObjectBaseRectangle*>(&object);
        if (!rectangle) return 0;
        return static_cast<float>(m_axis == X ? rectangle->GetWidth() : rectangle->GetHeight());
    }

    Axis m_axis;
    float m_scale;
    float m_imageSize;
    bool m_mirrored;
};

}  // namespace

double RoundHalfUp(double value) { return std::trunc(value + 0.5); }

int LimitToDevice(double value) {
    return std::isfinite(value) ? static_cast<int>(std::clamp<double>(value, -kDeviceLimit, kDeviceLimit))
                                : 0;
}

int ToDevice(double value) { return LimitToDevice(RoundHalfUp(value)); }
DevicePoint ToDevicePoint(double x, double y) { return {ToDevice(x), ToDevice(y)}; }

double ToDeviceAngle(double degrees) { return std::isfinite(degrees) ? std::fmod(degrees, 360) : 0; }
double ToRadians(double degrees) { return ToDeviceAngle(degrees) * std::numbers::pi / 180; }

bool IsMirroredX(const DrawingInfos& infos) {
    return infos.GetOrientation() & DrawingInfos::MirroredLeftRight;
}
bool IsMirroredY(const DrawingInfos& infos) {
    return infos.GetOrientation() & DrawingInfos::MirroredTopBottom;
}

GraphicVector MirrorPoint(GraphicVector point, const DrawingInfos& infos) {
    return {IsMirroredX(infos) ? -point.x : point.x, IsMirroredY(infos) ? -point.y : point.y};
}

const GraphicObjectBase& FindPositionRoot(const GraphicObjectBase& object) {
    const GraphicObjectBase* root = &object;
    while (root->GetOwner() && root->GetOwner()->GetUnit() == GraphicObjectUnit::Display)
        root = root->GetOwner();
    return *root;
}

float ToDisplayX(const GraphicObjectBase& object, const DrawingInfos& infos) {
    return AxisMapping(X, infos).Position(object);
}
float ToDisplayY(const GraphicObjectBase& object, const DrawingInfos& infos) {
    return AxisMapping(Y, infos).Position(object);
}
int ToDisplayXRounded(const GraphicObjectBase& object, const DrawingInfos& infos) {
    return ToDevice(ToDisplayX(object, infos));
}
int ToDisplayYRounded(const GraphicObjectBase& object, const DrawingInfos& infos) {
    return ToDevice(ToDisplayY(object, infos));
}
int ToDisplayWidth(const GraphicObjectBase& object, const DrawingInfos& infos) {
    return AxisMapping(X, infos).Size(object);
}
int ToDisplayHeight(const GraphicObjectBase& object, const DrawingInfos& infos) {
    return AxisMapping(Y, infos).Size(object);
}

DevicePoint ToDisplayPoint(const GraphicObjectBase& object, const DrawingInfos& infos) {
    return {ToDisplayXRounded(object, infos), ToDisplayYRounded(object, infos)};
}

int FinestPrecision(const GraphicObjectBaseMultiPoint& shape, const DrawingInfos& infos, double reach) {
    const bool fits = std::ranges::all_of(shape.GetPoints(), [&](const GraphicObjectPoint& point) {
        const double distance =
            std::max(std::abs(ToDisplayX(point, infos)), std::abs(ToDisplayY(point, infos)));
        return (distance + reach) * kSubPixels <= kDeviceLimit;
    });
    return fits ? kSubPixels : 1;
}

std::vector<DevicePoint> ToDisplayPoints(const GraphicObjectBaseMultiPoint& shape, const DrawingInfos& infos,
                                         int precision, DevicePoint offset) {
    const double steps = precision;
    std::vector<DevicePoint> points;
    points.reserve(shape.GetPoints().size());
    for (const GraphicObjectPoint& point : shape.GetPoints()) {
        points.push_back(ToDevicePoint(ToDisplayX(point, infos) * steps + offset.x * steps / kSubPixels,
                                       ToDisplayY(point, infos) * steps + offset.y * steps / kSubPixels));
    }
    return points;
}

double PathLength(const std::vector<DevicePoint>& points) {
    double length = 0;
    for (std::size_t i = 1; i < points.size(); ++i)
        length += std::hypot(points[i].x - points[i - 1].x, points[i].y - points[i - 1].y);
    return length;
}

DevicePoint TurnAbout(DevicePoint centre, double dx, double dy, double degrees) {
    const double cosine = std::cos(ToRadians(-degrees));
    const double sine = std::sin(ToRadians(-degrees));
    return {centre.x + ToDevice(cosine * dx - sine * dy), centre.y + ToDevice(cosine * dy + sine * dx)};
}
