#include "imaging/bdcodec/DisplayRows.h"

#include "imaging/bdcodec/BDRowConverters.h"

bool ConvertBufferToRgb24(const BDBuffer2D& buffer, void* destination, std::ptrdiff_t destinationStride) {
    BDBuffer2D planes;
    if (destination == nullptr || buffer.GetBytesPerSample() > 2 || !buffer.GetColorPlanes(planes, true))
        return false;
    const auto interlace = buffer.GetBytesPerSample() == 1 ? InterlaceRows<std::uint8_t, std::uint8_t>
                                                           : InterlaceRows<std::uint16_t, std::uint8_t>;
    interlace({planes.plane[0], planes.plane[1], planes.plane[2]}, destination, planes.width, planes.height,
              planes.stride, destinationStride, planes.bits - 8);
    return true;
}

bool ConvertBufferToGray8(const BDBuffer2D& buffer, void* destination, std::ptrdiff_t destinationStride) {
    if (destination == nullptr || !buffer.IsValid() || buffer.components != 1 ||
        buffer.GetBytesPerSample() > 2) {
        return false;
    }
    const auto convert = buffer.GetBytesPerSample() == 1 ? ConvertRows<std::uint8_t, std::uint8_t>
                                                         : ConvertRows<std::uint16_t, std::uint8_t>;
    convert(buffer.plane[0], destination, buffer.width, buffer.height, buffer.stride, destinationStride,
            buffer.bits - 8);
    return true;
}
