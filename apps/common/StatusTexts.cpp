#include "apps/common/StatusTexts.h"

std::string FormatImageSize(const ImageDescription& image) {
    if (image.columns <= 0 || image.rows <= 0) return {};
    std::string text = std::to_string(image.columns);
    for (const int number : {image.rows, image.bits, image.samples, image.frames}) {
        if (number == 0) break;
        text += " x " + std::to_string(number);
    }
    return text;
}

std::string FormatZoomPercent(int percent) { return percent < 0 ? "" : std::to_string(percent) + " %"; }
