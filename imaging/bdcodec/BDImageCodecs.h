#pragma once

// The image-file codecs behind the registry of BDImageCodec.h.

#include "imaging/bdcodec/BDImageCodec.h"

const BDImageCodec& GetJpegImageCodec();
const BDImageCodec& GetJpegLSImageCodec();
const BDImageCodec& GetJpeg2000ImageCodec();
const BDImageCodec& GetTiffImageCodec();
const BDImageCodec& GetPnmImageCodec();
const BDImageCodec& GetPngImageCodec();
const BDImageCodec& GetBmpImageCodec();
const BDImageCodec& GetDicomImageCodec();
