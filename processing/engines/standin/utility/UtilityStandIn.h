#pragma once

// What the stand-in engine knows of its utility library beyond EngineApi.h.

#include <vector>

#include "processing/engines/EngineApi.h"

class StandInImage : public Zephane_IPL::Image {
  public:
    StandInImage(int imageWidth, int imageHeight, int stride)
        : width(imageWidth),
          height(imageHeight),
          m_stride(stride),
          m_pixels(std::size_t{1} * stride * imageHeight) {}

    std::uint16_t* GetData() override { return m_pixels.data(); }
    int GetStride() override { return m_stride; }

    const int width;
    const int height;

  private:
    const int m_stride;
    std::vector<std::uint16_t> m_pixels;
};

// Of the utility library: passes a message to the info callback, while the log is enabled.
extern "C" __attribute__((visibility("default"))) void QRB_LogInfo(const char* source, int number,
                                                                   const char* message);
