#pragma once

// Frames that an image codec compresses.

#include "datamodel/adapters/DataTransformer.h"

namespace BrelmontDental::DataModule::DataTransformerModule {

// A frame in a JPEG transfer syntax, whichever member of the JPEG family it really is.
bool DecodeJpegFrame(const FrameDataType& frame, PhotometricInterpretation::Enum colors, FrameWriter& writer);
bool DecodeJpegLSFrame(const FrameDataType& frame, PhotometricInterpretation::Enum colors,
                       FrameWriter& writer);
bool DecodeJpeg2000Frame(const FrameDataType& frame, PhotometricInterpretation::Enum colors,
                         FrameWriter& writer);
// Every frame holds the same whole TIFF file; the frame's number selects its page.
bool DecodeTiffFrame(const FrameDataType& frame, PhotometricInterpretation::Enum colors, FrameWriter& writer);

// Lossy for the lossy transfer syntaxes. These refuse signed images with negative samples: the way from 0 to
// -1 is a leap over the whole range there.
bool EncodeJpegFrame(const FrameDataType& frame, int transferSyntax, PointerDataType& out);
// Always lossless
bool EncodeJpeg2000Frame(const FrameDataType& frame, int transferSyntax, PointerDataType& out);
bool EncodeTiffFrame(const FrameDataType& frame, int transferSyntax, PointerDataType& out);

template <auto Function>
class DataTransformerDecoderCodec : public DataTransformerDecoder {
  public:
    using DataTransformerDecoder::DataTransformerDecoder;
    bool UsesCodec() const override { return true; }

  protected:
    bool DecodeFrame(const FrameDataType& frame, PhotometricInterpretation::Enum colors,
                     FrameWriter& writer) const override {
        return Function(frame, colors, writer);
    }
};

template <auto Function>
class DataTransformerEncoderCodec : public DataTransformerEncoder {
  public:
    using DataTransformerEncoder::DataTransformerEncoder;
    bool UsesCodec() const override { return true; }
    bool EncodeFrame(const FrameDataType& frame, PointerDataType& out) const override {
        return Function(frame, GetTransferSyntax(), out);
    }
};

using DataTransformerDecoderJpeg = DataTransformerDecoderCodec<DecodeJpegFrame>;
using DataTransformerDecoderJpegLS = DataTransformerDecoderCodec<DecodeJpegLSFrame>;
using DataTransformerDecoderJpeg2000 = DataTransformerDecoderCodec<DecodeJpeg2000Frame>;
using DataTransformerDecoderTiff = DataTransformerDecoderCodec<DecodeTiffFrame>;
using DataTransformerEncoderJpeg = DataTransformerEncoderCodec<EncodeJpegFrame>;
using DataTransformerEncoderJpeg2000 = DataTransformerEncoderCodec<EncodeJpeg2000Frame>;
using DataTransformerEncoderTiff = DataTransformerEncoderCodec<EncodeTiffFrame>;

}  // namespace BrelmontDental::DataModule::DataTransformerModule
