// The JPEG library for samples of 8 bits.

#include <cstdio>

extern "C" {
#include <gdcmjpeg/8/jpeglib.h>
// After it
#include <gdcmjpeg/8/jerror.h>
}

#include "imaging/bdcodec/BDDecoderJpegCommon.inc"
#include "imaging/bdcodec/BDEncoderJpegCommon.inc"

std::unique_ptr<BDJpegCompressor> CreateJpegCompressor8() { return std::make_unique<Compressor>(); }
std::unique_ptr<BDJpegDecompressor> CreateJpegDecompressor8() { return std::make_unique<Decompressor>(); }
