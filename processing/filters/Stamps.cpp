#include "processing/filters/Stamps.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <span>

namespace {

struct Point {
    float x;
    float y;
};

// Everything within a radius around a point, a line or a polygon.
struct Shape {
    template <std::size_t count>
    constexpr Shape(int grey, float radius, const Point (&corners)[count])
        : grey(grey), radius(radius), cornerCount(count) {
        for (std::size_t i = 0; i < count; ++i) points[i] = corners[i];
    }

    int grey;
    float radius;
    std::size_t cornerCount;
    std::array<Point, 6> points{};
};

struct Picture {
    int width;
    int height;
    int ground;
    std::span<const Shape> shapes;  // each covers those before it
    std::span<const int> greys;     // the only ones that the picture has; empty for all
};

constexpr int kWhite = 255;
// The darkest grey that is not transparent where the letters' ground is.
constexpr int kInk = 1;

// clang-format off
constexpr int kCrossGreys[] = {0, 192, 255};
constexpr Shape kCross[] = {
    {kWhite, 0, {{1, 1}, {31, 1}, {31, 31}, {1, 31}}},
    {0, 13, {{16, 16}}},
    {kWhite, 10.5f, {{16, 16}}},
    {kWhite, 4.5f, {{8, 8}, {24, 24}}},
    {kWhite, 4.5f, {{24, 8}, {8, 24}}},
    {0, 1.8f, {{7, 7}, {25, 25}}},
    {0, 1.8f, {{25, 7}, {7, 25}}},
};
constexpr Shape kWarning[] = {
    {kInk, 2, {{16, 5}, {28, 26}, {4, 26}}},
    {kWhite, 1.4f, {{16, 12}, {16, 18}}},
    {kWhite, 1.6f, {{16, 23}}},
};
constexpr Shape kNotice[] = {
    {70, 15.5f, {{16, 16}}},
    {110, 14.5f, {{16, 16}}},
    {150, 13.7f, {{16, 16}}},
    {190, 13, {{16, 16}}},
    {40, 12, {{16, 16}}},
    {kWhite, 1.7f, {{16, 9}, {16, 17}}},
    {kWhite, 1.9f, {{16, 22.5f}}},
};
constexpr int kLetterGreys[] = {0, 255};
constexpr Shape kLetterL[] = {
    {kWhite, 0, {{7, 3}, {15, 3}, {15, 37}, {31, 37}, {31, 44}, {7, 44}}},
};
constexpr Shape kLetterR[] = {
    {kWhite, 0, {{5, 3}, {20, 3}, {20, 27}, {13, 27}, {13, 44}, {5, 44}}},
    {kWhite, 12, {{20, 15}}},
    {kWhite, 0, {{14, 26}, {22, 24}, {34, 44}, {24, 44}}},
    {0, 5, {{18, 15}, {20, 15}}},
    {0, 0, {{13, 10}, {19, 10}, {19, 20}, {13, 20}}},
};
constexpr Shape kPliers[] = {
    {kInk, 1.6f, {{14.5f, 3.5f}, {10.5f, 6}, {10.5f, 9}, {16, 13}, {13, 9}, {13, 6}}},
    {kInk, 1.6f, {{17.5f, 3.5f}, {21.5f, 6}, {21.5f, 9}, {16, 13}, {19, 9}, {19, 6}}},
    {kInk, 1.6f, {{16, 13}, {9, 20}}},
    {kInk, 1.6f, {{9, 20}, {8, 28}}},
    {kInk, 1.6f, {{16, 13}, {23, 20}}},
    {kInk, 1.6f, {{23, 20}, {24, 28}}},
    {kInk, 3, {{16, 13.5f}}},
    {kWhite, 0.5f, {{16, 1}, {16, 6}}},
    {kWhite, 1, {{16, 13.5f}}},
};
constexpr Shape kHammer[] = {
    {150, 2, {{7, 26}, {20, 11}}},
    {90, 3, {{14, 6}, {25, 15}}},
};
constexpr int kSpannerGreys[] = {68, 185, 220, 228, 243, 255};
constexpr Shape kSpanner[] = {
    {68, 2.5f, {{9, 23}, {22, 10}}},
    {68, 6, {{22, 10}}},
    {kWhite, 2.2f, {{23, 9}, {30, 2}}},
    {68, 4.5f, {{9, 23}}},
    {kWhite, 1.8f, {{9, 23}}},
};

// By StampId.
constexpr Picture kPictures[StampId::Count] = {
    {32, 32, 192, kCross, kCrossGreys},
    {32, 32, kWhite, kWarning, {}},
    {32, 32, 0, kNotice, {}},
    {37, 47, 0, kLetterL, kLetterGreys},
    {37, 47, 0, kLetterR, kLetterGreys},
    {32, 32, kWhite, kPliers, {}},
    {32, 32, kWhite, kHammer, {}},
    {32, 32, kWhite, kSpanner, kSpannerGreys},
};
// clang-format on

float GetDistance(const Point& from, const Point& to, const Point& point) {
    const float dx = to.x - from.x;
    const float dy = to.y - from.y;
    const float squared = dx * dx + dy * dy;
    const float along = squared > 0 ? ((point.x - from.x) * dx + (point.y - from.y) * dy) / squared : 0;
    const float nearest = std::clamp(along, 0.0f, 1.0f);
    return std::hypot(point.x - from.x - nearest * dx, point.y - from.y - nearest * dy);
}

// The share of a pixel that a shape covers, by the distance of its edge from the pixel's centre.
float GetCoverage(const Shape& shape, const Point& centre) {
    float distance = std::numeric_limits<float>::max();
    bool inside = false;
    const Point* from = &shape.points[shape.cornerCount - 1];
    for (const Point& to : std::span(shape.points.data(), shape.cornerCount)) {
        distance = std::min(distance, GetDistance(*from, to, centre));
        if ((from->y > centre.y) != (to.y > centre.y) &&
            centre.x < from->x + (to.x - from->x) * (centre.y - from->y) / (to.y - from->y)) {
            inside = !inside;
        }
        from = &to;
    }
    return std::clamp(0.5f + shape.radius - (inside ? -distance : distance), 0.0f, 1.0f);
}

int FindNearest(std::span<const int> greys, int grey) {
    return *std::min_element(greys.begin(), greys.end(),
                             [grey](int a, int b) { return std::abs(a - grey) < std::abs(b - grey); });
}

BDImageMemory Render(const Picture& picture) {
    BDImageMemory image;
    if (!image.Create(picture.width, picture.height, 1, 8)) return image;
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            const Point centre{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
            auto grey = static_cast<float>(picture.ground);
            for (const Shape& shape : picture.shapes) {
                grey += (static_cast<float>(shape.grey) - grey) * GetCoverage(shape, centre);
            }
            const int rounded = static_cast<int>(grey + 0.5f);
            image.GetRow(0, y)[x] = static_cast<std::uint8_t>(
                picture.greys.empty() ? rounded : FindNearest(picture.greys, rounded));
        }
    }
    return image;
}

}  // namespace

BDBuffer2D GetStamp(int stampId) {
    static const std::array<BDImageMemory, StampId::Count> stamps = [] {
        std::array<BDImageMemory, StampId::Count> rendered;
        std::transform(std::begin(kPictures), std::end(kPictures), rendered.begin(), Render);
        return rendered;
    }();
    if (stampId < 0 || stampId >= StampId::Count) return {};
    return stamps[static_cast<std::size_t>(stampId)];
}
