#pragma once

// What the tests of the cephalometric jobs share: a picture, and a model that prepares it again.

#include <cmath>
#include <random>
#include <sstream>
#include <string>

#include "imaging/bdcodec/BDBuffer.h"
#include "testing/TestSupport.h"

namespace CephTesting {

inline int GetSample(const BDBuffer2D& image, int x, int y, int channel = 0) {
    return image.GetBytesPerSample() == 1 ? image.GetRow(channel, y)[x]
                                          : image.GetRowAs<std::uint16_t>(channel, y)[x];
}

inline void SetSample(const BDBuffer2D& image, int x, int y, int value, int channel = 0) {
    if (image.GetBytesPerSample() == 1) {
        image.GetRow(channel, y)[x] = static_cast<std::uint8_t>(value);
    } else {
        image.GetRowAs<std::uint16_t>(channel, y)[x] = static_cast<std::uint16_t>(value);
    }
}

// A head with a soft edge before a field of the given brightness, with noise and one speck.
inline void DrawHead(const BDBuffer2D& image, double field = 0.9) {
    std::mt19937 random(11);
    for (int channel = 0; channel < image.components; ++channel) {
        for (int y = 0; y < image.height; ++y) {
            for (int x = 0; x < image.width; ++x) {
                const double v = static_cast<double>(y) / image.height;
                const double distance = std::hypot(static_cast<double>(x) / image.width - 0.45, v - 0.5);
                const double head = 0.35 + 0.2 * std::cos(distance * 14) + 0.04 * std::sin(x * 0.6) + 0.1 * v;
                const double share = 1 / (1 + std::exp((distance - 0.33) * 60));
                const double value = head * share + field * (1 - share) + 0.02 * (random() % 1000) / 1000;
                SetSample(image, x, y, static_cast<int>(value * image.GetMaxValue()), channel);
            }
        }
        SetSample(image, image.width / 3, image.height / 3, image.GetMaxValue(), channel);
    }
}

struct ModelAnswer {
    int largestDifference = -1;
    int low = -1;  // the window that the model finds
    int high = -1;
};

// Prepares a grey picture as CephModel.py does and compares the given result with that.
inline ModelAnswer AskModel(const std::string& job, int program, const BDBuffer2D& image,
                            const BDBuffer2D& result) {
    const Testing::TempFolder folder;
    const auto write = [&](const std::string& name, const BDBuffer2D& buffer) {
        std::string bytes;
        for (int y = 0; y < buffer.height; ++y) {
            for (int x = 0; x < buffer.width; ++x) {
                const int sample = GetSample(buffer, x, y);
                bytes += {static_cast<char>(sample & 0xFF), static_cast<char>(sample >> 8)};
            }
        }
        Testing::WriteBytes(folder.File(name), bytes);
        return folder.File(name);
    };
    std::istringstream text(Testing::RunPython(
        Testing::ReadBytes("processing/filters/CephModel.py"),
        {job, std::to_string(program), std::to_string(image.width), std::to_string(image.height),
         std::to_string(image.bits), write("image", image), write("result", result)}));
    ModelAnswer answer;
    text >> answer.largestDifference >> answer.low >> answer.high;
    return answer;
}

}  // namespace CephTesting
