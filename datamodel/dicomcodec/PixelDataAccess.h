#pragma once

// Pixel Data of a data set, frame by frame. The file keeps the pixels; only the frames that are asked for
// come into memory.

#include "datamodel/adapters/DataTransformer.h"
#include "datamodel/codes/TransferSyntax.h"
#include "datamodel/dicomcodec/DicomDataSet.h"
#include "datamodel/values/ImagePixel.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

bool IsEncodedPixelData(const DicomDataSet& dataSet);
// At least 1, whatever the attribute says.
unsigned int GetNumberOfFrames(const DicomDataSet& dataSet);

// Whether native Pixel Data has as many bytes as the attributes that describe it ask for, and any at all.
bool HasAllNativePixels(const DicomDataSet& dataSet);
// Whether Pixel Data, native or compressed, holds a whole frame more than Number of Frames says.
bool HasUncountedFrames(const DicomDataSet& dataSet);

// The syntax that pixels are encoded in: those of a deflated data set are plain once it is unpacked.
constexpr TransferSyntax::Enum GetPixelSyntax(TransferSyntax::Enum transferSyntax) {
    return transferSyntax == TransferSyntax::DeflatedExplicitVRLittleEndian
               ? TransferSyntax::ExplicitVRLittleEndian
               : transferSyntax;
}

// The syntax to decode the pixels of a data set in. It goes by the transfer syntax of the file as long as
// that fits: some files have plain pixels under the name of a compressed syntax, or the other way round.
TransferSyntax::Enum FindPixelSyntax(const DicomDataSet& dataSet, TransferSyntax::Enum transferSyntax);

// Describes the frames from first up to, but not including, end by the attributes of the pixel module, and
// reads them into it. A compressed frame is one fragment with its whole stream, however many fragments the
// file has for it; a native frame has its planes or all samples together. Native pixels that the file ends
// before are 0. False when the attributes do not describe the pixels or a frame is not there; true, and no
// frames, without Pixel Data.
bool ReadFrames(const DicomDataSet& dataSet, unsigned int first, unsigned int end, ImagePixelDataType& pixel);

// Reads the first frame of native pixels as one block into pixel.PixelData.
bool ReadPixelBuffer(const DicomDataSet& dataSet, ImagePixelDataType& pixel);

// Writes the complete frames of the module through the encoder in place of the Pixel Data that the data set
// has, and makes Number of Frames agree. False when a frame is missing or does not encode.
bool WriteFrames(DicomDataSet& dataSet, const ImagePixelDataType& pixel,
                 const DataTransformerModule::DataTransformerEncoder& encoder);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
