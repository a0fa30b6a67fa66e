#pragma once

#include <cstdint>

#include "imaging/bdcodec/BDBuffer.h"

// Calls work(source, destination) for every plane of the input and the same plane of the output, until one
// fails.
template <class Work>
bool ForEachPlane(const BDBuffer2D& input, const BDBuffer2D& output, Work work) {
    for (int i = 0; i < input.components; ++i) {
        BDBuffer2D source;
        BDBuffer2D destination;
        if (!input.GetPlane(source, i) || !output.GetPlane(destination, i) || !work(source, destination)) {
            return false;
        }
    }
    return true;
}

// Calls work(Sample{}) with the type of the samples; false when they have neither 8 nor 16 bits.
template <class Work>
bool WithSampleType(const BDPixelType& type, Work work) {
    switch (type.GetBytesPerSample()) {
        case 1:
            return work(std::uint8_t{});
        case 2:
            return work(std::uint16_t{});
        default:
            return false;
    }
}
