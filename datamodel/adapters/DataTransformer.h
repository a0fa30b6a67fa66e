#pragma once

// Turns the frames of an image from the encoding of a transfer syntax into plain samples and back.
//
// A decoder takes frames as the file holds them. A compressed frame is one fragment with the whole stream of
// that frame. Native frames are described by the row stride and interlacing of their container; their samples
// are little-endian, whatever the byte order of the file. After decoding, the description fits the new bytes.
//
//     auto decoder = CreatePixelDataDecoder(row, 1, Interlacing::Planes);
//     if (!decoder || !decoder->DecodeImage(row)) return false;
//
// A frame whose stream is damaged, cut or of another size than the description says is refused.

#include <memory>

#include "datamodel/codes/PixelTerms.h"

namespace BrelmontDental::DataModule {
class FrameDataType;
class ImagePixelDataType;
class InstanceDataRow;
class PointerDataType;
}  // namespace BrelmontDental::DataModule

namespace BrelmontDental::DataModule::DataTransformerModule {

class FrameWriter;
struct FrameFormat;

class DataTransformer {
  public:
    virtual ~DataTransformer() = default;
    // False for encodings that leave samples as they are, or nearly so (native, RLE).
    virtual bool UsesCodec() const = 0;
};

class DataTransformerEncoder : public DataTransformer {
  public:
    explicit DataTransformerEncoder(int transferSyntax) : m_transferSyntax(transferSyntax) {}
    int GetTransferSyntax() const { return m_transferSyntax; }

    // Takes decoded frames of any interlacing and row stride. The result is one block: native samples with
    // packed rows, or one compressed stream.
    virtual bool EncodeFrame(const FrameDataType& frame, PointerDataType& out) const = 0;
    // Frame frameIndex of an image row, or of a raw-data row's pixels.
    bool Encode(const InstanceDataRow& row, PointerDataType& out, unsigned int frameIndex) const;

  private:
    int m_transferSyntax;
};

class DataTransformerDecoder : public DataTransformer {
  public:
    DataTransformerDecoder(int rowAlignment, int layout);

    // Decodes all frames in place; frames that are missing or incomplete stay so. Changes nothing on failure.
    bool Decode(ImagePixelDataType& pixel) const;
    // The image and its icon, or the pixels of a raw-data row; true for a row without pixels. An icon that
    // cannot be decoded is dropped.
    bool DecodeImage(InstanceDataRow& row) const;

  protected:
    // Compressed frames have one fragment, whatever the description says of colour planes.
    virtual bool HasPixels(const FrameDataType& frame) const;
    virtual bool CanDecode(const ImagePixelDataType& /*pixel*/) const { return true; }
    // The frame lies as wanted already.
    virtual bool IsDecoded(const FrameDataType& /*frame*/, int /*rowStride*/) const { return false; }
    // Colours are what the image's attributes say of them. The writer wants grey or RGB.
    virtual bool DecodeFrame(const FrameDataType& frame, PhotometricInterpretation::Enum colors,
                             FrameWriter& writer) const = 0;

    int m_rowAlignment;
    int m_layout;

  private:
    // 0 when the image would be too large.
    int GetRowStride(const FrameFormat& format) const;
};

// Transfer syntaxes are the numbers of TransferSyntax::Enum. Null when there is no such encoder or decoder.
// The pixel description says whether native colour is written by plane or by pixel.
std::unique_ptr<DataTransformerEncoder> CreateDataTransformerEncoder(const ImagePixelDataType& pixel,
                                                                     int transferSyntax);
std::unique_ptr<DataTransformerEncoder> CreateImageEncoder(const InstanceDataRow& row, int transferSyntax);
// Whether images can be written in the transfer syntax at all.
bool CanCreateEncoder(int transferSyntax);

// rowAlignment: decoded rows are lengthened to a multiple of it, a power of two; 1 packs them, and a negative
// one stores the last row first. layout: one of Interlacing::Enum.
std::unique_ptr<DataTransformerDecoder> CreateDataTransformerDecoder(int transferSyntax, int rowAlignment,
                                                                     int layout);
// For the transfer syntax that the row was read with; null when the row has none.
std::unique_ptr<DataTransformerDecoder> CreatePixelDataDecoder(const InstanceDataRow& row, int rowAlignment,
                                                               int layout);

}  // namespace BrelmontDental::DataModule::DataTransformerModule
