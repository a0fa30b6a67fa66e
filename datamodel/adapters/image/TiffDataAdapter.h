#pragma once

// A TIFF file as a store of one image; the frame of a fill request is the page. Images of the maker's own
// imaging software bring metadata along.

#include "datamodel/adapters/image/ImageFileDataAdapter.h"

namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule {

class TiffDataAdapter : public ImageFileDataAdapter {
  public:
    explicit TiffDataAdapter(std::string path)
        : ImageFileDataAdapter(std::move(path), TransferSyntax::Tiff) {}

  protected:
    // The metadata decides about the SOP class, whatever was asked for.
    std::optional<Header> ReadHeader(std::span<const std::uint8_t> file,
                                     const FillRequest& request) const override;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule
