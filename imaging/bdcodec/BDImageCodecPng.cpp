#include <png.h>

#include <array>
#include <csetjmp>
#include <exception>
#include <vector>

#include "imaging/bdcodec/BDImageCodecs.h"
#include "imaging/bdcodec/BDRowConverters.h"
#include "platform/FileIo.h"

namespace {

// The library ends an error by a jump. The point of return is set anew around every call, so that a jump
// passes only the library's frames; the calls may capture pointers and numbers, nothing with a destructor.
template <class Call>
bool Guard(png_structp png, Call call) {
    if (setjmp(png_jmpbuf(png)) != 0) return false;
    call();
    return true;
}

void IgnoreWarning(png_structp, png_const_charp) {}

// The default one would print
[[noreturn]] void JumpBack(png_structp png, png_const_charp) { png_longjmp(png, 1); }

class PngReader {
  public:
    explicit PngReader(std::FILE* file)
        : m_png(png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, JumpBack, IgnoreWarning)),
          m_info(m_png != nullptr ? png_create_info_struct(m_png) : nullptr) {
        if (m_info != nullptr) png_init_io(m_png, file);
    }
    ~PngReader() {
        if (m_png != nullptr) png_destroy_read_struct(&m_png, &m_info, nullptr);
    }
    PngReader(const PngReader&) = delete;
    PngReader& operator=(const PngReader&) = delete;

    bool ReadHeader() {
        return m_info != nullptr && Guard(m_png, [this] { png_read_info(m_png, m_info); }) &&
               GetWidth() > 0 && GetHeight() > 0;
    }
    int GetWidth() const { return static_cast<int>(png_get_image_width(m_png, m_info)); }
    int GetHeight() const { return static_cast<int>(png_get_image_height(m_png, m_info)); }
    int GetBits() const { return png_get_bit_depth(m_png, m_info); }
    int GetColorType() const { return png_get_color_type(m_png, m_info); }

    // Asks for bytes: grey and alpha, or R, G, B and alpha. Gives how often the rows must be read.
    bool StartRows(int& passes) {
        int* result = &passes;
        return Guard(m_png, [this, result] {
            png_set_expand(m_png);
            png_set_strip_16(m_png);
            png_set_add_alpha(m_png, 0xFF, PNG_FILLER_AFTER);
            *result = png_set_interlace_handling(m_png);
            png_read_update_info(m_png, m_info);
        });
    }
    std::size_t GetRowBytes() const { return png_get_rowbytes(m_png, m_info); }
    bool ReadRow(std::uint8_t* row) {
        return Guard(m_png, [this, row] { png_read_row(m_png, row, nullptr); });
    }
    bool Finish() {
        return Guard(m_png, [this] { png_read_end(m_png, nullptr); });
    }

  private:
    png_structp m_png;
    png_infop m_info;
};

class PngWriter {
  public:
    explicit PngWriter(std::vector<std::uint8_t>& stream)
        : m_png(png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, JumpBack, IgnoreWarning)),
          m_info(m_png != nullptr ? png_create_info_struct(m_png) : nullptr) {
        if (m_info != nullptr) png_set_write_fn(m_png, &stream, Write, nullptr);
    }
    ~PngWriter() {
        if (m_png != nullptr) png_destroy_write_struct(&m_png, &m_info);
    }
    PngWriter(const PngWriter&) = delete;
    PngWriter& operator=(const PngWriter&) = delete;

    bool WriteHeader(int width, int height, int colorType) {
        return m_info != nullptr && Guard(m_png, [=, this] {
                   png_set_IHDR(m_png, m_info, width, height, 8, colorType, PNG_INTERLACE_NONE,
                                PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
                   png_write_info(m_png, m_info);
               });
    }
    bool WriteRow(const std::uint8_t* row) {
        return Guard(m_png, [this, row] { png_write_row(m_png, row); });
    }
    bool Finish() {
        return Guard(m_png, [this] { png_write_end(m_png, m_info); });
    }

  private:
    static void Write(png_structp png, png_bytep data, png_size_t size) {
        if (!Append(*static_cast<std::vector<std::uint8_t>*>(png_get_io_ptr(png)), data, size)) {
            png_error(png, "Write Error");
        }
    }
    static bool Append(std::vector<std::uint8_t>& stream, const std::uint8_t* data, std::size_t size) noexcept
        try {
        stream.insert(stream.end(), data, data + size);
        return true;
    } catch (const std::exception&) {
        return false;
    }

    png_structp m_png;
    png_infop m_info;
};

// Which bytes of a pixel go into the planes of the image.
std::vector<int> GetPlaneBytes(int colorType) {
    switch (colorType) {
        case PNG_COLOR_TYPE_GRAY:
            return {0};
        case PNG_COLOR_TYPE_GRAY_ALPHA:
            return {0, 0, 0, 1};
        case PNG_COLOR_TYPE_RGB_ALPHA:
            return {0, 1, 2, 3};
        default:
            return {0, 1, 2};
    }
}

class PngImageCodec : public BDImageCodec {
  public:
    const char* GetName() const override { return "PNG"; }
    int GetId() const override { return Png; }
    std::span<const std::string_view> GetExtensions() const override {
        static constexpr std::string_view extensions[] = {"png"};
        return extensions;
    }
    std::span<const BDImageSignature> GetSignatures() const override {
        static constexpr BDImageSignature signatures[] = {{0, "\x89PNG\r\n\x1A\n"}};
        return signatures;
    }
    bool Load(BDImage& image, const std::string& path, BDImageProgressCallback progress, void* user,
              unsigned flags) const override;
    bool Save(const BDBuffer2D& buffer, const std::string& path, BDImageProgressCallback progress, void* user,
              unsigned flags) const override;
    bool ReadInfo(BDBuffer2DInfo& info, const std::string& path, unsigned flags) const override;
};

// All passes over an image; false when the callback stops them.
bool ReadRows(PngReader& reader, int passes, const BDMemory& pixels, BDImageProgressCallback progress,
              void* user) {
    const BDBuffer2D description(reader.GetWidth(), reader.GetHeight(), 1, 8, 0, true);
    const int height = reader.GetHeight();
    for (int pass = 0; pass < passes; ++pass) {
        for (int row = 0; row < height; ++row) {
            const auto done = static_cast<int>((std::int64_t{pass} * height + row) / passes);
            if (progress != nullptr && !progress(description, done, user)) return false;
            // Each pass completes what the one before has left in the rows.
            if (!reader.ReadRow(pixels.GetData() + row * reader.GetRowBytes())) return false;
        }
    }
    return reader.Finish();
}

bool PngImageCodec::Load(BDImage& image, const std::string& path, BDImageProgressCallback progress,
                         void* user, unsigned flags) const {
    if ((flags & BDImageThumbnail) != 0) return LoadThumbnail(image, path);
    image.Release();
    const Platform::File file = Platform::OpenFile(path, "rb");
    if (!file) return false;
    PngReader reader(file.get());
    int passes = 0;
    if (!reader.ReadHeader()) return false;
    const int width = reader.GetWidth(), height = reader.GetHeight(), colorType = reader.GetColorType();
    if (!reader.StartRows(passes) || CheckedImageBytes(reader.GetRowBytes(), height, 1, 1) == 0) return false;
    BDMemory pixels;
    if (pixels.Allocate(reader.GetRowBytes() * height) == nullptr) return false;
    if (!ReadRows(reader, passes, pixels, progress, user)) return false;

    const std::vector<int> bytes = GetPlaneBytes(colorType);
    if (!image.Create(width, height, static_cast<int>(bytes.size()), 8)) return false;
    const std::size_t pixelBytes = reader.GetRowBytes() / width;
    for (int row = 0; row < height; ++row) {
        for (int plane = 0; plane < image.components; ++plane) {
            const std::uint8_t* from = pixels.GetData() + row * reader.GetRowBytes() + bytes[plane];
            std::uint8_t* to = image.GetRow(plane, row);
            for (int x = 0; x < width; ++x) to[x] = from[x * pixelBytes];
        }
    }
    return true;
}

bool PngImageCodec::Save(const BDBuffer2D& buffer, const std::string& path, BDImageProgressCallback progress,
                         void* user, unsigned) const {
    static constexpr std::array colorTypes = {-1, PNG_COLOR_TYPE_GRAY, -1, PNG_COLOR_TYPE_RGB,
                                              PNG_COLOR_TYPE_RGB_ALPHA};
    if (path.empty() || !buffer.IsValid() || colorTypes[buffer.components] < 0 ||
        buffer.GetBytesPerSample() > 2) {
        return false;
    }
    std::vector<std::uint8_t> stream;
    PngWriter writer(stream);
    if (!writer.WriteHeader(buffer.width, buffer.height, colorTypes[buffer.components])) return false;

    std::vector<std::uint8_t> line(static_cast<std::size_t>(buffer.width) * buffer.components);
    std::vector<std::uint8_t> samples(buffer.width);
    for (int row = 0; row < buffer.height; ++row) {
        for (int i = 0; i < buffer.components; ++i) {
            BDBuffer2D plane;
            buffer.GetPlane(plane, i);
            BDInterlacer(plane, buffer.bits - 8).Interlace(row, samples.data(), 0, 1);
            for (int x = 0; x < buffer.width; ++x) line[x * buffer.components + i] = samples[x];
        }
        if (!writer.WriteRow(line.data()) || (progress != nullptr && !progress(buffer, row, user)))
            return false;
    }
    return writer.Finish() && Platform::WriteFileSafely(path, std::as_bytes(std::span(stream)));
}

bool PngImageCodec::ReadInfo(BDBuffer2DInfo& info, const std::string& path, unsigned) const {
    info = BDBuffer2DInfo(0, 0, 1, 8);
    const Platform::File file = Platform::OpenFile(path, "rb");
    if (!file) return false;
    PngReader reader(file.get());
    if (!reader.ReadHeader()) return false;
    const int colorType = reader.GetColorType();
    const bool isGrey = colorType == PNG_COLOR_TYPE_GRAY || colorType == PNG_COLOR_TYPE_GRAY_ALPHA;
    const int components = isGrey ? 1 : colorType == PNG_COLOR_TYPE_RGB_ALPHA ? 4 : 3;
    info = BDBuffer2DInfo(reader.GetWidth(), reader.GetHeight(), components, reader.GetBits());
    return true;
}

}  // namespace

const BDImageCodec& GetPngImageCodec() {
    static const PngImageCodec codec;
    return codec;
}
