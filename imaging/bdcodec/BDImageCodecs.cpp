#include "imaging/bdcodec/BDImageCodecs.h"

#include "imaging/bdcodec/BDCodecJpeg.h"
#include "imaging/bdcodec/BDImageFrontEnds.h"
#include "imaging/bdcodec/CharlsCodec.h"
#include "imaging/bdcodec/openjpeg/openjpeg_wrapper.h"
#include "imaging/bdcodec/pnm/PnmWrapper.h"
#include "imaging/bdcodec/tiff/TiffWrapper.h"

using namespace std::string_view_literals;

namespace {

// The files of one encoder and decoder.
template <class Encoder, class Decoder>
class StreamImageCodec : public BDImageCodec {
  public:
    // What saving an image file asks of the encoder, besides its defaults
    using Configure = void (*)(Encoder& encoder, unsigned flags);

    StreamImageCodec(Id id, const char* name, std::span<const std::string_view> extensions,
                     std::span<const BDImageSignature> signatures, Configure configure = nullptr)
        : m_id(id),
          m_name(name),
          m_extensions(extensions),
          m_signatures(signatures),
          m_configure(configure) {}

    const char* GetName() const override { return m_name; }
    int GetId() const override { return m_id; }
    std::span<const std::string_view> GetExtensions() const override { return m_extensions; }
    std::span<const BDImageSignature> GetSignatures() const override { return m_signatures; }

    bool Load(BDImage& image, const std::string& path, BDImageProgressCallback progress, void* user,
              unsigned flags) const override {
        if ((flags & BDImageThumbnail) != 0) return LoadThumbnail(image, path);
        if (path.empty()) return false;
        BDImageProgress reporter(image, progress, user);
        BDImageRowSink sink(image);
        return Decoder(&sink, &reporter).DecodeFile(path);
    }

    bool Save(const BDBuffer2D& buffer, const std::string& path, BDImageProgressCallback progress, void* user,
              unsigned flags) const override {
        if (path.empty() || !buffer.IsValid()) return false;
        BDImageProgress reporter(buffer, progress, user);
        BDImageRowSource source(buffer);
        Encoder encoder(buffer, source, &reporter);
        if (m_configure != nullptr) m_configure(encoder, flags);
        return encoder.EncodeToFile(path);
    }

    bool ReadInfo(BDBuffer2DInfo& info, const std::string& path, unsigned) const override {
        info = BDBuffer2DInfo(0, 0, 1, 8);
        Decoder decoder;
        if (path.empty() || !decoder.DecodeFile(path, true)) return false;
        info = decoder.GetFormat();
        return true;
    }

  private:
    Id m_id;
    const char* m_name;
    std::span<const std::string_view> m_extensions;
    std::span<const BDImageSignature> m_signatures;
    Configure m_configure;
};

void ConfigureJpeg(BDEncoderJpeg& encoder, unsigned flags) {
    encoder.quality = 90;
    if ((flags & BDImageSave8Bits) != 0) encoder.precision = 8;
}

void ConfigureTiff(BDEncoderTiff& encoder, unsigned flags) {
    encoder.compression = BDEncoderTiff::LzwWithPredictor;
    encoder.write8Bits = (flags & BDImageSave8Bits) != 0;
    encoder.scaleToContainer = (flags & BDImageScaleToContainer) != 0;
}

}  // namespace

const BDImageCodec& GetJpegImageCodec() {
    static constexpr std::string_view extensions[] = {"jpg", "jpeg", "jpe"};
    static constexpr BDImageSignature signatures[] = {{0, "\xFF\xD8"}};
    static const StreamImageCodec<BDEncoderJpeg, BDDecoderJpeg> codec(BDImageCodec::Jpeg, "JPEG", extensions,
                                                                      signatures, ConfigureJpeg);
    return codec;
}

const BDImageCodec& GetJpegLSImageCodec() {
    static constexpr std::string_view extensions[] = {"jls"};
    static constexpr BDImageSignature signatures[] = {{0, "\xFF\xD8\xFF\xF7"}};
    static const StreamImageCodec<BDEncoderJpegLS, BDDecoderJpegLS> codec(BDImageCodec::JpegLS, "JpegLS",
                                                                          extensions, signatures);
    return codec;
}

const BDImageCodec& GetJpeg2000ImageCodec() {
    static constexpr std::string_view extensions[] = {"j2k", "jp2"};
    static constexpr BDImageSignature signatures[] = {{0, "\xFF\x4F\xFF\x51"}, {0, "\0\0\0\x0CjP  "sv}};
    static const StreamImageCodec<BDEncoderJpeg2000, BDDecoderJpeg2000> codec(
        BDImageCodec::Jpeg2000, "JPEG2000", extensions, signatures);
    return codec;
}

const BDImageCodec& GetTiffImageCodec() {
    static constexpr std::string_view extensions[] = {"tif", "tiff"};
    static constexpr BDImageSignature signatures[] = {{0, "II\x2A\0"sv}, {0, "MM\0\x2A"sv}};
    static const StreamImageCodec<BDEncoderTiff, BDDecoderTiff> codec(BDImageCodec::Tiff, "TIFF", extensions,
                                                                      signatures, ConfigureTiff);
    return codec;
}

const BDImageCodec& GetPnmImageCodec() {
    static constexpr std::string_view extensions[] = {"pnm", "ppm", "pgm", "pbm", "pam"};
    static constexpr BDImageSignature signatures[] = {{0, "P1"}, {0, "P2"}, {0, "P3"}, {0, "P4"},
                                                      {0, "P5"}, {0, "P6"}, {0, "P7"}};
    static const StreamImageCodec<BDEncoderPnm, BDDecoderPnm> codec(BDImageCodec::Pnm, "PNM", extensions,
                                                                    signatures);
    return codec;
}
