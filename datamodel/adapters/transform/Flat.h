#pragma once

// Samples as DICOM stores them without compression.

#include "datamodel/adapters/DataTransformer.h"
#include "datamodel/values/PixelFrames.h"

namespace BrelmontDental::DataModule::DataTransformerModule {

// Packed rows from the top; colour by pixel, or by plane.
class DataTransformerEncoderFlat : public DataTransformerEncoder {
  public:
    DataTransformerEncoderFlat(int transferSyntax, bool interleave);
    bool UsesCodec() const override { return false; }
    bool EncodeFrame(const FrameDataType& frame, PointerDataType& out) const override;

  private:
    bool m_interleave;
};

// Takes grey and RGB. Frames that lie as wanted keep their bytes.
class DataTransformerDecoderFlat : public DataTransformerDecoder {
  public:
    using DataTransformerDecoder::DataTransformerDecoder;
    bool UsesCodec() const override { return false; }

  protected:
    bool HasPixels(const FrameDataType& frame) const override { return !frame.IsIncomplete(); }
    bool CanDecode(const ImagePixelDataType& pixel) const override;
    bool IsDecoded(const FrameDataType& frame, int rowStride) const override;
    bool DecodeFrame(const FrameDataType& frame, PhotometricInterpretation::Enum colors,
                     FrameWriter& writer) const override;
};

}  // namespace BrelmontDental::DataModule::DataTransformerModule
