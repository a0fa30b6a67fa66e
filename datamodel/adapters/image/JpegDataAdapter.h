#pragma once

// A JPEG, JPEG-LS or JPEG 2000 file as a store of one image. Images are written as ordinary JPEG with 8 bits.

#include "datamodel/adapters/image/ImageFileDataAdapter.h"

namespace BrelmontDental::DataModule::DataAdapterModule::JpegCodecModule {

class JpegDataAdapter : public ImageFileDataAdapter {
  public:
    // The decoder of this transfer syntax knows the other two formats as well.
    explicit JpegDataAdapter(std::string path)
        : ImageFileDataAdapter(std::move(path), TransferSyntax::JPEGBaseline_Process1) {}

  protected:
    // A secondary capture, unless another SOP class was asked for.
    std::optional<Header> ReadHeader(std::span<const std::uint8_t> file,
                                     const FillRequest& request) const override;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::JpegCodecModule
