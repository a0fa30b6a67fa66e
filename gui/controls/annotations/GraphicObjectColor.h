#pragma once

// The colour of an annotation: red, green, blue and alpha (255 is opaque), or undefined.

#include <cstdint>

class GraphicObjectColor {
  public:
    // An undefined colour. It reads as opaque white, a copy of it is opaque white, and it equals only itself.
    GraphicObjectColor() = default;
    GraphicObjectColor(std::uint8_t red, std::uint8_t green, std::uint8_t blue, std::uint8_t alpha) {
        Set(red, green, blue, alpha);
    }
    GraphicObjectColor(const GraphicObjectColor& other) { *this = other; }
    GraphicObjectColor& operator=(const GraphicObjectColor& other) {
        if (this != &other) Set(other.m_red, other.m_green, other.m_blue, other.m_alpha);
        return *this;
    }

    static GraphicObjectColor White() { return {255, 255, 255, 255}; }

    void Set(std::uint8_t red, std::uint8_t green, std::uint8_t blue, std::uint8_t alpha) {
        m_red = red;
        m_green = green;
        m_blue = blue;
        m_alpha = alpha;
        m_defined = true;
    }

    bool IsOk() const { return m_defined; }
    std::uint8_t Red() const { return m_red; }
    std::uint8_t Green() const { return m_green; }
    std::uint8_t Blue() const { return m_blue; }
    std::uint8_t Alpha() const { return m_alpha; }

    bool operator==(const GraphicObjectColor& other) const {
        return this == &other ||
               (m_defined && other.m_defined && m_red == other.m_red && m_green == other.m_green &&
                m_blue == other.m_blue && m_alpha == other.m_alpha);
    }

  private:
    std::uint8_t m_red = 255;
    std::uint8_t m_green = 255;
    std::uint8_t m_blue = 255;
    std::uint8_t m_alpha = 255;
    bool m_defined = false;
};
