// The JPEG library for samples of 16 bits.

#include <cstdio>

extern "C" {
#include <gdcmjpeg/16/jpeglib.h>
// After it
#include <gdcmjpeg/16/jerror.h>
}

#include "imaging/bdcodec/BDDecoderJpegCommon.inc"

std::unique_ptr<BDJpegDecompressor> CreateJpegDecompressor16() { return std::make_unique<Decompressor>(); }
