#include <algorithm>
#include <array>
#include <bit>
#include <vector>

#include "imaging/bdcodec/BDCodecUtils.h"
#include "imaging/bdcodec/BDImageCodecs.h"
#include "imaging/bdcodec/BDRowConverters.h"
#include "platform/FileIo.h"

namespace {

constexpr std::size_t FileHeaderBytes = 14;
constexpr std::size_t HeaderBytes = 54;  // both headers, the second in its shortest form

enum Compression : std::uint32_t { Uncompressed, Rle8, Rle4, BitFields };

struct BmpHeader {
    std::size_t pixelOffset = 0;
    std::size_t paletteOffset = 0;
    int width = 0;
    int height = 0;
    bool isTopDown = false;
    int bits = 0;
    std::uint32_t compression = Uncompressed;
    std::uint32_t colors = 0;

    std::size_t GetRowBytes() const { return (static_cast<std::size_t>(width) * bits + 31) / 32 * 4; }
    // Where a row of the image, counted from its top, stands among the rows of the file.
    std::size_t GetFileRow(int row) const { return isTopDown ? row : height - 1 - row; }
    // An uncompressed row
    const std::uint8_t* GetRow(std::span<const std::uint8_t> data, int row) const {
        return data.data() + pixelOffset + GetFileRow(row) * GetRowBytes();
    }
    // The padding of the last row may be missing.
    bool HasAllRows(std::span<const std::uint8_t> data) const {
        if (pixelOffset > data.size()) return false;
        const std::size_t lastRowBytes = (static_cast<std::size_t>(width) * bits + 7) / 8;
        return compression == Rle4 || compression == Rle8 ||
               (height - 1) * GetRowBytes() + lastRowBytes <= data.size() - pixelOffset;
    }
};

std::uint32_t Read(std::span<const std::uint8_t> data, std::size_t offset, std::size_t bytes) {
    std::uint32_t value = 0;
    for (std::size_t i = 0; i < bytes; ++i) value |= std::uint32_t{data[offset + i]} << (8 * i);
    return value;
}

bool ReadHeader(std::span<const std::uint8_t> data, BmpHeader& header) {
    if (data.size() < HeaderBytes || data[0] != 'B' || data[1] != 'M') return false;
    const std::uint32_t headerSize = Read(data, 14, 4);
    const auto width = static_cast<std::int32_t>(Read(data, 18, 4));
    const auto height = static_cast<std::int32_t>(Read(data, 22, 4));
    header.pixelOffset = Read(data, 10, 4);
    header.paletteOffset = FileHeaderBytes + headerSize;
    header.width = width;
    header.isTopDown = height < 0;
    header.bits = static_cast<int>(Read(data, 28, 2));
    header.compression = Read(data, 30, 4);
    header.colors = Read(data, 46, 4);
    if (header.pixelOffset == 0 || headerSize < 40 || width <= 0 || height == 0 || height == INT32_MIN)
        return false;
    header.height = std::abs(height);
    return Read(data, 26, 2) == 1;
}

bool IsSupported(const BmpHeader& header) {
    switch (header.bits) {
        case 1:
        case 24:
            return header.compression == Uncompressed;
        case 4:
            return header.compression == Uncompressed || header.compression == Rle4;
        case 8:
            return header.compression == Uncompressed || header.compression == Rle8;
        case 16:
        case 32:
            return header.compression == Uncompressed || header.compression == BitFields;
        default:
            return false;
    }
}

// The colours of indices; grey when they are a ramp.
struct Palette {
    std::array<std::uint32_t, 256> colors{};  // 0x00RRGGBB
    bool isGrey = false;

    bool Read(std::span<const std::uint8_t> data, const BmpHeader& header) {
        const std::uint32_t limit = 1u << header.bits;
        const std::uint32_t count =
            header.bits == 1 || header.colors == 0 || header.colors > limit ? limit : header.colors;
        if (header.paletteOffset > data.size() || (data.size() - header.paletteOffset) / 4 < count)
            return false;
        for (std::uint32_t i = 0; i < count; ++i) colors[i] = ::Read(data, header.paletteOffset + 4 * i, 4);
        const std::uint32_t step = 0xFFFFFF / (limit - 1);
        const auto isRamp = [&] {
            for (std::uint32_t i = 0; i < count; ++i) {
                if (colors[i] != i * step) return false;
            }
            return true;
        };
        const bool isWhiteFirst = header.bits == 1 && colors[0] == 0xFFFFFF && colors[1] == 0;
        isGrey = isWhiteFirst || isRamp();
        return true;
    }
};

// One colour of a pixel that is a number, brought to 8 bits.
struct Channel {
    std::uint32_t mask = 0;
    int shift = 0;
    int bits = 0;

    explicit Channel(std::uint32_t mask)
        : mask(mask), shift(std::countr_zero(mask) & 31), bits(std::countr_one(mask >> shift)) {}
    std::uint8_t Get(std::uint32_t pixel) const {
        const std::uint32_t value = (pixel & mask) >> shift;
        return static_cast<std::uint8_t>(bits < 8 ? value << (8 - bits) : value >> (bits - 8));
    }
};

void StorePixel(const BDImage& image, int row, int x, std::uint32_t color) {
    for (int i = image.components - 1; i >= 0; --i, color >>= 8)
        image.GetRow(i, row)[x] = static_cast<std::uint8_t>(color);
}

// Unpacks run lengths of indices into an image. What lies outside of it is dropped.
class RunDecoder {
  public:
    RunDecoder(std::span<const std::uint8_t> data, const BmpHeader& header, const Palette& palette,
               const BDImage& image)
        : m_data(data), m_header(header), m_palette(palette), m_image(image) {}

    // False when the data ends before its end mark.
    bool Decode() {
        while (m_data.size() >= 2) {
            const std::uint8_t count = m_data[0], value = m_data[1];
            m_data = m_data.subspan(2);
            if (count > 0) {
                for (int i = 0; i < count; ++i) Put(m_header.bits == 8 ? value : GetNibble(value, i));
            } else if (value == 0) {
                ++m_row;
                m_column = 0;
            } else if (value == 1) {
                return true;
            } else if (!(value == 2 ? Move() : CopyIndices(value))) {
                return false;
            }
        }
        return false;
    }

  private:
    static std::uint8_t GetNibble(std::uint8_t value, int index) {
        return index % 2 == 0 ? value >> 4 : value & 15;
    }

    void Put(std::uint8_t index) {
        if (m_column < m_header.width && m_row < m_header.height) {
            const auto row = static_cast<int>(m_header.GetFileRow(static_cast<int>(m_row)));
            StorePixel(m_image, row, static_cast<int>(m_column), m_palette.colors[index]);
        }
        ++m_column;
    }
    bool Move() {
        if (m_data.size() < 2) return false;
        m_column += m_data[0];
        m_row += m_data[1];
        m_data = m_data.subspan(2);
        return true;
    }
    bool CopyIndices(int count) {
        const std::size_t bytes = m_header.bits == 8 ? count : (count + 1) / 2;
        const std::size_t padded = bytes + bytes % 2;
        if (m_data.size() < padded) return false;
        for (int i = 0; i < count; ++i) Put(m_header.bits == 8 ? m_data[i] : GetNibble(m_data[i / 2], i));
        m_data = m_data.subspan(padded);
        return true;
    }

    std::span<const std::uint8_t> m_data;
    const BmpHeader& m_header;
    const Palette& m_palette;
    const BDImage& m_image;
    std::int64_t m_row = 0;
    std::int64_t m_column = 0;
};

class BmpImageCodec : public BDImageCodec {
  public:
    const char* GetName() const override { return "BMP"; }
    int GetId() const override { return Bmp; }
    std::span<const std::string_view> GetExtensions() const override {
        static constexpr std::string_view extensions[] = {"bmp"};
        return extensions;
    }
    std::span<const BDImageSignature> GetSignatures() const override {
        static constexpr BDImageSignature signatures[] = {{0, "BM"}};
        return signatures;
    }
    bool Load(BDImage& image, const std::string& path, BDImageProgressCallback progress, void* user,
              unsigned flags) const override;
    bool Save(const BDBuffer2D& buffer, const std::string& path, BDImageProgressCallback progress, void* user,
              unsigned flags) const override;
    bool ReadInfo(BDBuffer2DInfo& info, const std::string& path, unsigned flags) const override;
    bool LoadThumbnail(BDImage& image, const std::string& path) const override;
};

// Asks for the colour of each pixel as 0xRRGGBB; of a grey image only the last byte counts.
template <class GetColor>
bool StoreRows(const BDImage& image, BDImageProgressCallback progress, void* user, GetColor&& getColor) {
    for (int row = 0; row < image.height; ++row) {
        if (progress != nullptr && !progress(image, row, user)) return false;
        for (int x = 0; x < image.width; ++x) StorePixel(image, row, x, getColor(row, x));
    }
    return true;
}

bool LoadPaletteImage(std::span<const std::uint8_t> data, const BmpHeader& header, BDImage& image,
                      BDImageProgressCallback progress, void* user) {
    Palette palette;
    if (!palette.Read(data, header) || !image.Create(header.width, header.height, palette.isGrey ? 1 : 3, 8))
        return false;
    if (header.compression != Uncompressed) {
        if (!BDCodecUtils::CanHoldImage(data.size(), image.GetRowBytes() * image.height)) return false;
        const std::uint32_t background = palette.colors[0];
        return StoreRows(image, progress, user, [background](int, int) { return background; }) &&
               RunDecoder(data.subspan(header.pixelOffset), header, palette, image).Decode();
    }
    return StoreRows(image, progress, user, [&](int row, int x) {
        const std::size_t bit = static_cast<std::size_t>(x) * header.bits;
        const std::uint8_t byte = header.GetRow(data, row)[bit / 8];
        return palette.colors[byte >> (8 - header.bits - bit % 8) & ((1 << header.bits) - 1)];
    });
}

bool LoadColorImage(std::span<const std::uint8_t> data, const BmpHeader& header, BDImage& image,
                    BDImageProgressCallback progress, void* user) {
    std::array<std::uint32_t, 3> masks = {0xFF0000, 0x00FF00, 0x0000FF};
    if (header.bits == 16) masks = {0x7C00, 0x03E0, 0x001F};
    if (header.compression == BitFields) {
        if (data.size() < HeaderBytes + 12) return false;
        for (std::size_t i = 0; i < masks.size(); ++i) masks[i] = Read(data, HeaderBytes + 4 * i, 4);
    }
    if (!image.Create(header.width, header.height, 3, 8)) return false;
    const Channel red(masks[0]), green(masks[1]), blue(masks[2]);
    const std::size_t bytes = header.bits / 8;
    return StoreRows(image, progress, user, [&](int row, int x) {
        const std::uint32_t pixel = Read({header.GetRow(data, row) + x * bytes, bytes}, 0, bytes);
        return std::uint32_t{red.Get(pixel)} << 16 | green.Get(pixel) << 8 | blue.Get(pixel);
    });
}

bool BmpImageCodec::Load(BDImage& image, const std::string& path, BDImageProgressCallback progress,
                         void* user, unsigned flags) const {
    if ((flags & BDImageThumbnail) != 0) return LoadThumbnail(image, path);
    image.Release();
    BDCodecUtils::FileToMemory file;
    BmpHeader header;
    if (!file.Read(path)) return false;
    const std::span data(file.GetData(), file.GetSize());
    if (!ReadHeader(data, header) || !IsSupported(header) || !header.HasAllRows(data)) return false;
    const auto load = header.bits <= 8 ? LoadPaletteImage : LoadColorImage;
    if (load(data, header, image, progress, user)) return true;
    image.Release();
    return false;
}

void Append(std::vector<std::uint8_t>& stream, std::uint32_t value, int bytes) {
    for (int i = 0; i < bytes; ++i) stream.push_back(static_cast<std::uint8_t>(value >> (8 * i)));
}

std::vector<std::uint8_t> MakeHeader(const BDBuffer2D& buffer, std::size_t rowBytes) {
    constexpr std::uint32_t pixelsPerMeter = 9200;
    const bool isGrey = buffer.components == 1;
    const auto pixelOffset = static_cast<std::uint32_t>(HeaderBytes + (isGrey ? 4 * 256 : 0));
    std::vector<std::uint8_t> header = {'B', 'M'};
    Append(header, static_cast<std::uint32_t>(pixelOffset + rowBytes * buffer.height), 4);
    Append(header, 0, 4);
    Append(header, pixelOffset, 4);
    Append(header, 40, 4);
    Append(header, buffer.width, 4);
    Append(header, buffer.height, 4);
    Append(header, 1, 2);
    Append(header, isGrey ? 8 : 24, 2);
    Append(header, Uncompressed, 4);
    Append(header, 0, 4);
    Append(header, pixelsPerMeter, 4);
    Append(header, pixelsPerMeter, 4);
    Append(header, 0, 4);
    Append(header, 0, 4);
    for (std::uint32_t i = 0; isGrey && i < 256; ++i) Append(header, i * 0x010101, 4);
    return header;
}

bool BmpImageCodec::Save(const BDBuffer2D& buffer, const std::string& path, BDImageProgressCallback progress,
                         void* user, unsigned) const {
    // Blue comes first in the file.
    BDBuffer2D planes = buffer;
    if (buffer.components == 3) buffer.SelectPlanes(planes, 2, 1, 0, BDBuffer2D::NoPlane);
    const BDInterlacer interlacer(planes, buffer.bits - 8);
    const std::size_t rowBytes = (static_cast<std::size_t>(buffer.width) * buffer.components + 3) / 4 * 4;
    if (path.empty() || !interlacer.IsValid() || CheckedImageBytes(rowBytes, buffer.height, 1, 1) == 0)
        return false;

    std::vector<std::uint8_t> stream = MakeHeader(buffer, rowBytes);
    std::size_t position = stream.size();
    stream.resize(position + rowBytes * buffer.height);
    for (int row = buffer.height - 1; row >= 0; --row, position += rowBytes) {
        if (progress != nullptr && !progress(buffer, buffer.height - 1 - row, user)) return false;
        interlacer.Interlace(row, stream.data() + position, 0, 1);
    }
    return Platform::WriteFileSafely(path, std::as_bytes(std::span(stream)));
}

bool BmpImageCodec::ReadInfo(BDBuffer2DInfo& info, const std::string& path, unsigned) const {
    info = BDBuffer2DInfo(0, 0, 1, 8);
    const Platform::File file = Platform::OpenFile(path, "rb");
    std::array<std::uint8_t, HeaderBytes> data;
    BmpHeader header;
    if (!file || std::fread(data.data(), 1, data.size(), file.get()) != data.size() ||
        !ReadHeader(data, header))
        return false;
    info = BDBuffer2DInfo(header.width, header.height, 3, 8);
    return true;
}

bool BmpImageCodec::LoadThumbnail(BDImage& image, const std::string& path) const {
    constexpr int side = 120;
    BDImage whole;
    if (!Load(whole, path, nullptr, nullptr, 0)) return false;
    const int factor = std::max(1, std::max(whole.width, whole.height) / side);
    const int width = std::max(1, whole.width / factor), height = std::max(1, whole.height / factor);
    if (!image.Create(width, height, whole.components, 8)) return false;
    for (int plane = 0; plane < image.components; ++plane) {
        for (int y = 0; y < height; ++y) {
            const std::uint8_t* from = whole.GetRow(plane, y * factor);
            std::uint8_t* to = image.GetRow(plane, y);
            for (int x = 0; x < width; ++x) to[x] = from[x * factor];
        }
    }
    return true;
}

}  // namespace

const BDImageCodec& GetBmpImageCodec() {
    static const BmpImageCodec codec;
    return codec;
}
