// The JPEG library for samples of 12 bits.

#include <cstdio>

extern "C" {
#include <gdcmjpeg/12/jpeglib.h>
// After it
#include <gdcmjpeg/12/jerror.h>
}

#include "imaging/bdcodec/BDDecoderJpegCommon.inc"
#include "imaging/bdcodec/BDEncoderJpegCommon.inc"

std::unique_ptr<BDJpegCompressor> CreateJpegCompressor12() { return std::make_unique<Compressor>(); }
std::unique_ptr<BDJpegDecompressor> CreateJpegDecompressor12() { return std::make_unique<Decompressor>(); }
