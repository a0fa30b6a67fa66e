#include "datamodel/adapters/image/JpegDataAdapter.h"

#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "imaging/bdcodec/BDCodecJpeg.h"
#include "imaging/bdcodec/CharlsCodec.h"
#include "imaging/bdcodec/openjpeg/openjpeg_wrapper.h"

namespace BrelmontDental::DataModule::DataAdapterModule::JpegCodecModule {
namespace {

template <class Decoder>
bool ReadFormat(std::span<const std::uint8_t> file, BDBuffer2DInfo& format) {
    Decoder decoder;
    if (!decoder.DecodeMemory(file.data(), file.size(), true)) return false;
    format = decoder.GetFormat();
    return true;
}

void CompleteRows(const InstanceWithParents& rows) {
    if (rows.series->Modality.IsEmpty()) rows.series->Modality.SetValue(Modality::OT);
    if (auto* const equipment = dynamic_cast<ScEquipmentDataRow*>(rows.equipment))
        equipment->ConversionType.SetValue(ConversionType::Workstation);
    if (auto* const image = dynamic_cast<ImageDataRow*>(rows.instance)) {
        image->LossyImageCompression.SetValue(true);
        image->LossyImageCompressionMethod.Item(0).SetValue(LossyCompressionMethod::JPEG);
    }
}

}  // namespace

std::optional<ImageFileDataAdapter::Header> JpegDataAdapter::ReadHeader(std::span<const std::uint8_t> file,
                                                                        const FillRequest& request) const {
    BDBuffer2DInfo format;
    if (request.frame != 0 ||
        (!ReadFormat<BDDecoderJpeg>(file, format) && !ReadFormat<BDDecoderJpegLS>(file, format) &&
         !ReadFormat<BDDecoderJpeg2000>(file, format)))
        return {};
    const bool isForced = request.sopClass != SOPClass::Unknown;
    return Header{format, isForced ? request.sopClass : SOPClass::SecondaryCaptureImageStorage, CompleteRows};
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::JpegCodecModule
