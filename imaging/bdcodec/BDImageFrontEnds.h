#pragma once

// Binds the codecs to planar images: a buffer as the source of rows, an image as their destination, and the
// callback of the image files as the progress of a codec.

#include "imaging/bdcodec/BDCodec.h"
#include "imaging/bdcodec/BDRowConverters.h"

// Tells the callback how many rows are done, as soon as the image has pixels.
class BDImageProgress : public BDCodecProgress {
  public:
    BDImageProgress(const BDBuffer2D& image, BDImageProgressCallback callback, void* user)
        : m_image(image), m_callback(callback), m_user(user) {}
    bool OnProgress(int percent) override;

  private:
    const BDBuffer2D& m_image;
    BDImageProgressCallback m_callback;
    void* m_user;
};

// Brings samples to the precision that the encoder asks for.
class BDImageRowSource : public BDRowSource {
  public:
    explicit BDImageRowSource(const BDBuffer2D& buffer) : m_buffer(buffer) {}
    bool BeginRows(const BDEncoder& encoder) override;
    bool ReadRow(int row, std::uint8_t* samples, std::size_t bytes) override;

  private:
    const BDBuffer2D& m_buffer;
    BDInterlacer m_interlacer;
};

// Creates the image in the format of the stream. It is empty after a failure.
class BDImageRowSink : public BDRowSink {
  public:
    explicit BDImageRowSink(BDImage& image) : m_image(image) {}
    bool BeginRows(const BDDecoder& decoder) override;
    bool StoreRow(int row, std::uint8_t* samples, std::size_t bytes) override;
    void AbortRows() override { m_image.Release(); }

  private:
    BDImage& m_image;
    BDDeinterlacer m_deinterlacer;
};
