#pragma once

#include "datamodel/adapters/DataTransformer.h"

namespace BrelmontDental::DataModule::DataTransformerModule {

// DICOM's run lengths, for samples of 8 bits: one segment for each colour plane.
class DataTransformerDecoderRLE : public DataTransformerDecoder {
  public:
    using DataTransformerDecoder::DataTransformerDecoder;
    bool UsesCodec() const override { return false; }

  protected:
    bool DecodeFrame(const FrameDataType& frame, PhotometricInterpretation::Enum colors,
                     FrameWriter& writer) const override;
};

}  // namespace BrelmontDental::DataModule::DataTransformerModule
