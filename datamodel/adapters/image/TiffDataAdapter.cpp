#include "datamodel/adapters/image/TiffDataAdapter.h"

#include "datamodel/adapters/image/MetadataTiffYELM6.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "imaging/bdcodec/tiff/TiffWrapper.h"

namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule {

std::optional<ImageFileDataAdapter::Header> TiffDataAdapter::ReadHeader(std::span<const std::uint8_t> file,
                                                                        const FillRequest& request) const {
    BDDecoderTiff decoder;
    decoder.frameIndex = static_cast<int>(request.frame);
    if (!decoder.DecodeMemory(file.data(), file.size(), true)) return {};
    const MetadataTiffYELM6 metadata(decoder.GetComment(1), decoder.GetFormat(),
                                     ReadToothNotationPreference());
    const auto complete = [metadata, comment = DecodeDescription(decoder.GetComment()),
                           pageCount = decoder.GetPageCount()](const InstanceWithParents& rows) {
        if (auto* const image = dynamic_cast<ImageDataRow*>(rows.instance)) {
            image->NumberOfFrames.SetValue(pageCount);
            image->ImageComments.SetText(comment);
        }
        metadata.Apply(rows);
    };
    return Header{decoder.GetFormat(), metadata.GetSopClass(), complete};
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule
