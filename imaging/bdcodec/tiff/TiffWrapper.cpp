#include "imaging/bdcodec/tiff/TiffWrapper.h"

#include <tiffio.h>

#include <algorithm>
#include <array>
#include <cstdarg>
#include <cstdio>
#include <cstring>
#include <ctime>
#include <exception>

#include "imaging/bdcodec/BDCodecJpeg.h"
#include "imaging/bdcodec/tiff/TiffDirectory.h"
#include "imaging/buffertools/Debugger.h"

namespace {

void Log(const std::string& text) {
    BDDebuggerString("tiff/TiffWrapper", 67, "TiffWrapper")("%s", text.c_str());
}

int LogMessage(TIFF*, void*, const char* module, const char* format, va_list arguments) {
    char text[2048] = "";
    if (format != nullptr) std::vsnprintf(text, sizeof text, format, arguments);
    Log((module != nullptr ? std::string(module) + ": " : std::string()) + text + ".");
    return 1;  // the library's own handlers stay out of it
}

// The library's file: a stream that is read, or one that is written.
struct MemoryFile {
    std::span<const std::uint8_t> input;
    std::vector<std::uint8_t>* output = nullptr;
    std::uint64_t position = 0;

    std::uint64_t GetSize() const { return output != nullptr ? output->size() : input.size(); }

    static MemoryFile& Get(thandle_t handle) { return *static_cast<MemoryFile*>(handle); }

    static tmsize_t Read(thandle_t handle, void* buffer, tmsize_t size) {
        MemoryFile& file = Get(handle);
        const std::span<const std::uint8_t> data =
            file.output != nullptr ? std::span<const std::uint8_t>(*file.output) : file.input;
        if (size <= 0 || file.position >= data.size()) return 0;
        const std::size_t count = std::min<std::size_t>(size, data.size() - file.position);
        std::memcpy(buffer, data.data() + file.position, count);
        file.position += count;
        return static_cast<tmsize_t>(count);
    }

    static tmsize_t Write(thandle_t handle, void* buffer, tmsize_t size) noexcept try {
        MemoryFile& file = Get(handle);
        if (file.output == nullptr || size <= 0) return 0;
        if (file.position + size > file.output->size()) file.output->resize(file.position + size);
        std::memcpy(file.output->data() + file.position, buffer, size);
        file.position += size;
        return size;
    } catch (const std::exception&) {
        return 0;
    }

    static toff_t Seek(thandle_t handle, toff_t offset, int origin) {
        MemoryFile& file = Get(handle);
        const std::uint64_t base = origin == SEEK_SET   ? 0
                                   : origin == SEEK_CUR ? file.position
                                                        : file.GetSize();
        const std::uint64_t target = base + offset;
        // Refuses negative positions
        if (target > std::uint64_t{INT64_MAX}) return static_cast<toff_t>(-1);
        return file.position = target;
    }
};

struct CloseTiff {
    void operator()(TIFF* tiff) const { TIFFClose(tiff); }
};
using TiffHandle = std::unique_ptr<TIFF, CloseTiff>;

TiffHandle OpenTiff(MemoryFile& file, const char* mode) {
    TIFFOpenOptions* options = TIFFOpenOptionsAlloc();
    if (options == nullptr) return nullptr;
    TIFFOpenOptionsSetErrorHandlerExtR(options, LogMessage, nullptr);
    TIFFOpenOptionsSetWarningHandlerExtR(options, LogMessage, nullptr);
    TIFFOpenOptionsSetMaxSingleMemAlloc(options, INT32_MAX);
    TIFF* tiff = TIFFClientOpenExt(
        "MemSource", mode, &file, MemoryFile::Read, MemoryFile::Write, MemoryFile::Seek,
        [](thandle_t) { return 0; },
        [](thandle_t handle) -> toff_t { return MemoryFile::Get(handle).GetSize(); }, nullptr, nullptr,
        options);
    TIFFOpenOptionsFree(options);
    return TiffHandle(tiff);
}

template <class Value>
Value GetField(TIFF* tiff, std::uint32_t tag) {
    Value value = 0;
    return TIFFGetField(tiff, tag, &value) ? value : Value{0};
}

struct Page {
    tdir_t directory = 0;
    int number = 0;
};

// What a directory of a file with several of them is; false for what is no page of its own.
bool IsPage(TIFF* tiff, std::span<const std::uint8_t> file, int index, Page& page) {
    std::uint16_t number = 0, total = 0;
    std::uint32_t type = 0;
    const bool hasType = TIFFGetField(tiff, TIFFTAG_SUBFILETYPE, &type);
    page.directory = TIFFCurrentDirectory(tiff);
    page.number = index;
    if (TIFFGetField(tiff, TIFFTAG_PAGENUMBER, &number, &total)) {
        page.number = total != 0 && total < number ? total : number;
        return (type & FILETYPE_REDUCEDIMAGE) == 0;
    }
    return hasType ? type == 0 || (type & FILETYPE_PAGE) != 0
                   : IsOldTiffPage(file, TIFFCurrentDirOffset(tiff));
}

// The pages of a file; empty when a directory cannot be read.
std::vector<Page> FindPages(TIFF* tiff, std::span<const std::uint8_t> file) {
    if (TIFFLastDirectory(tiff)) return {Page{}};
    std::vector<Page> pages;
    for (;;) {
        Page page;
        if (IsPage(tiff, file, static_cast<int>(pages.size()), page)) pages.push_back(page);
        if (TIFFLastDirectory(tiff)) break;
        if (!TIFFReadDirectory(tiff)) {
            Log("TiffGetPages: Can't set directory " + std::to_string(TIFFCurrentDirectory(tiff) + 1) +
                " of input file " + TIFFFileName(tiff) + ".");
            return {};
        }
    }
    if (pages.empty()) pages.push_back(Page{});
    return pages;
}

template <class Sample>
void ApplyPalette(const std::uint8_t* line, const std::array<const std::uint16_t*, 3>& palette,
                  int components, int width, std::uint8_t* samples) {
    constexpr int shift = 16 - 8 * sizeof(Sample);
    const auto* from = reinterpret_cast<const Sample*>(line);
    auto* to = reinterpret_cast<Sample*>(samples);
    for (int x = 0; x < width; ++x) {
        for (int c = 0; c < components; ++c) *to++ = static_cast<Sample>(palette[c][from[x]] >> shift);
    }
}

// Four samples lie in three bytes, the first one in the highest bits. They come out as 8 bits.
void UnpackSixBits(const std::uint8_t* line, int width, std::uint8_t* samples) {
    for (int x = 0; x < width; ++x) {
        const std::size_t bit = 6 * static_cast<std::size_t>(x);
        const std::uint8_t* from = line + bit / 8;
        // The two low bits of a sample may begin the next byte.
        const unsigned word = from[0] << 8 | (bit % 8 > 2 ? from[1] : 0);
        samples[x] = static_cast<std::uint8_t>((word << (bit % 8) >> 8) & 0xFC);
    }
}

std::string GetLocalTime() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    char text[32] = "";
    if (localtime_r(&now, &local) != nullptr) std::strftime(text, sizeof text, "%Y:%m:%d %H:%M:%S", &local);
    return text;
}

}  // namespace

struct BDEncoderTiff::State {
    MemoryFile file;
    TiffHandle tiff;
};

BDEncoderTiff::BDEncoderTiff(const BDBuffer2DInfo& format, BDRowSource& source, BDCodecProgress* progress)
    : BDEncoder(format, source, progress) {}

BDEncoderTiff::~BDEncoderTiff() = default;

int BDEncoderTiff::GetPrecisionShift() const {
    if (write8Bits) return bits - 8;
    return scaleToContainer ? bits - GetContainerBits() : 0;
}

bool BDEncoderTiff::BeginCompress(std::vector<std::uint8_t>& stream) {
    m_state = std::make_unique<State>();
    m_state->file.output = &stream;
    m_state->tiff = OpenTiff(m_state->file, "wl");
    TIFF* tiff = m_state->tiff.get();
    if (tiff == nullptr) return false;

    const int streamBits = write8Bits ? 8 : GetContainerBits();
    // The library takes each value in the type of its tag.
    const auto set16 = [tiff](std::uint32_t tag, int value) {
        return TIFFSetField(tiff, tag, static_cast<std::uint16_t>(value)) == 1;
    };
    const auto set32 = [tiff](std::uint32_t tag, int value) {
        return TIFFSetField(tiff, tag, static_cast<std::uint32_t>(value)) == 1;
    };
    const auto setText = [tiff](std::uint32_t tag, const std::string& text) {
        return TIFFSetField(tiff, tag, text.c_str()) == 1;
    };
    const bool predict = compression == LzwWithPredictor && streamBits == 8;
    return set32(TIFFTAG_IMAGEWIDTH, width) && set32(TIFFTAG_IMAGELENGTH, height) &&
           set16(TIFFTAG_ORIENTATION, ORIENTATION_TOPLEFT) && set16(TIFFTAG_SAMPLESPERPIXEL, components) &&
           set16(TIFFTAG_BITSPERSAMPLE, streamBits) && set16(TIFFTAG_PLANARCONFIG, PLANARCONFIG_CONTIG) &&
           set16(TIFFTAG_PHOTOMETRIC, components == 1 ? PHOTOMETRIC_MINISBLACK : PHOTOMETRIC_RGB) &&
           set32(TIFFTAG_ROWSPERSTRIP, height) &&
           set16(TIFFTAG_COMPRESSION, compression == Uncompressed ? COMPRESSION_NONE : COMPRESSION_LZW) &&
           (!predict || set16(TIFFTAG_PREDICTOR, PREDICTOR_HORIZONTAL)) &&
           setText(TIFFTAG_DATETIME, GetLocalTime()) &&
           // The library would stop at the first zero byte; FinishCompress puts the real bytes here.
           setText(TIFFTAG_IMAGEDESCRIPTION,
                   HasBinaryComment() ? std::string(comment.size() - 1, 'X') : comment);
}

bool BDEncoderTiff::WriteRow(int row, const std::uint8_t* samples, std::size_t) {
    return TIFFWriteScanline(m_state->tiff.get(), const_cast<std::uint8_t*>(samples), row, 0) == 1;
}

bool BDEncoderTiff::FinishCompress() {
    if (!TIFFWriteDirectory(m_state->tiff.get())) return false;
    m_state->tiff.reset();
    if (!HasBinaryComment()) return true;
    std::vector<std::uint8_t>& stream = *m_state->file.output;
    const auto description = FindTiffDescription(stream);
    if (description.size() != comment.size()) return false;
    std::copy(comment.begin(), comment.end(), stream.begin() + (description.data() - stream.data()));
    return true;
}

void BDEncoderTiff::Close() { m_state.reset(); }

struct BDDecoderTiff::State {
    MemoryFile file;
    TiffHandle tiff;

    int samplesPerPixel = 0;
    int streamBits = 0;
    bool isInverted = false;
    bool isPlanar = false;
    // Colour maps of a palette image; the library's
    std::array<const std::uint16_t*, 3> palette{};
    std::vector<std::uint8_t> line;    // one row as the library gives it
    std::vector<std::uint8_t> pixels;  // the whole image, when it had to be decoded at once
};

BDDecoderTiff::BDDecoderTiff(BDRowSink* sink, BDCodecProgress* progress) : BDDecoder(sink, progress) {}

BDDecoderTiff::~BDDecoderTiff() = default;

bool BDDecoderTiff::ReadHeader(std::span<const std::uint8_t> stream) {
    static constexpr std::array<std::uint8_t, 4> littleEndian = {'I', 'I', 42, 0};
    static constexpr std::array<std::uint8_t, 4> bigEndian = {'M', 'M', 0, 42};
    const auto startsWith = [&](const std::array<std::uint8_t, 4>& magic) {
        return stream.size() >= magic.size() && std::equal(magic.begin(), magic.end(), stream.begin());
    };
    m_rawComment.clear();
    if (!startsWith(littleEndian) && !startsWith(bigEndian)) return false;

    m_state = std::make_unique<State>();
    m_state->file.input = stream;
    m_state->tiff = OpenTiff(m_state->file, "r");
    TIFF* tiff = m_state->tiff.get();
    if (tiff == nullptr) return false;
    const std::vector<Page> pages = FindPages(tiff, stream);
    const std::size_t index = frameIndex;
    if (index >= pages.size() || !TIFFSetDirectory(tiff, pages[index].directory)) {
        Log("SetFrame: Can't set frame " + std::to_string(frameIndex) + " of input file " +
            TIFFFileName(tiff) + ".");
        return false;
    }
    m_pageCount = static_cast<int>(pages.size());
    m_pageNumber = pages[index].number > m_pageCount ? frameIndex : pages[index].number;
    if (const char* description = GetField<const char*>(tiff, TIFFTAG_IMAGEDESCRIPTION))
        m_comment = description;
    const auto bytes = FindTiffDescription(stream);
    m_rawComment.assign(bytes.begin(), bytes.end());
    return ReadFormat();
}

bool BDDecoderTiff::ReadFormat() {
    TIFF* tiff = m_state->tiff.get();
    std::uint16_t samples = 0, streamBits = 0, planes = 0, photometric = UINT16_MAX;
    TIFFGetFieldDefaulted(tiff, TIFFTAG_SAMPLESPERPIXEL, &samples);
    TIFFGetFieldDefaulted(tiff, TIFFTAG_BITSPERSAMPLE, &streamBits);
    TIFFGetFieldDefaulted(tiff, TIFFTAG_PLANARCONFIG, &planes);
    TIFFGetField(tiff, TIFFTAG_PHOTOMETRIC, &photometric);
    if (streamBits != 8 && streamBits != 16 && (streamBits != 6 || samples != 1)) return false;

    switch (photometric) {
        case PHOTOMETRIC_MINISWHITE:
        case PHOTOMETRIC_MINISBLACK:
            if (samples != 1) return false;
            components = 1;
            break;
        case PHOTOMETRIC_RGB:
            if (samples != 3 && samples != 4) return false;
            components = 3;
            break;
        case PHOTOMETRIC_PALETTE: {
            std::uint16_t *red = nullptr, *green = nullptr, *blue = nullptr;
            if (samples != 1 || !TIFFGetField(tiff, TIFFTAG_COLORMAP, &red, &green, &blue)) return false;
            m_state->palette = {red, green, blue};
            const std::size_t entries = std::size_t{1} << streamBits;
            components =
                std::equal(red, red + entries, green) && std::equal(red, red + entries, blue) ? 1 : 3;
            break;
        }
        default:
            return false;
    }
    m_state->samplesPerPixel = samples;
    m_state->streamBits = streamBits;
    m_state->isInverted = photometric == PHOTOMETRIC_MINISWHITE;
    m_state->isPlanar = samples > 1 && planes == PLANARCONFIG_SEPARATE;
    const auto columns = GetField<std::uint32_t>(tiff, TIFFTAG_IMAGEWIDTH);
    const auto rows = GetField<std::uint32_t>(tiff, TIFFTAG_IMAGELENGTH);
    if (columns > INT32_MAX || rows > INT32_MAX) return false;
    width = static_cast<int>(columns);
    height = static_cast<int>(rows);
    bits = streamBits == 16 ? 16 : 8;
    return true;
}

bool BDDecoderTiff::StartDecompress() {
    TIFF* tiff = m_state->tiff.get();
    const auto method = GetField<std::uint16_t>(tiff, TIFFTAG_COMPRESSION);
    if (method == COMPRESSION_OJPEG || method == COMPRESSION_JPEG) return DecodeJpeg();
    const std::size_t samples =
        static_cast<std::size_t>(width) * (m_state->isPlanar ? 1 : m_state->samplesPerPixel);
    const std::size_t lineBytes = (samples * m_state->streamBits + 7) / 8;
    if (TIFFIsTiled(tiff) || static_cast<std::size_t>(TIFFScanlineSize(tiff)) != lineBytes) return false;
    m_state->line.resize(lineBytes);
    return !m_state->isPlanar || DecodePlanes();
}

bool BDDecoderTiff::DecodePlanes() {
    // One plane after another: to change the plane with each row would decode all from the start each time.
    const std::size_t bytes = bits / 8;
    m_state->pixels.resize(GetRowBytes() * height);
    for (int plane = 0; plane < components; ++plane) {
        std::uint8_t* to = m_state->pixels.data() + plane * bytes;
        for (int row = 0; row < height; ++row) {
            const std::uint8_t* from = m_state->line.data();
            if (TIFFReadScanline(m_state->tiff.get(), m_state->line.data(), row, plane) != 1) return false;
            for (int x = 0; x < width; ++x, from += bytes, to += components * bytes)
                std::memcpy(to, from, bytes);
        }
    }
    return true;
}

bool BDDecoderTiff::DecodeJpeg() {
    TIFF* tiff = m_state->tiff.get();
    std::uint64_t offset = TIFFGetStrileOffset(tiff, 0);
    std::uint64_t size = TIFFGetStrileByteCount(tiff, 0);
    if (GetField<std::uint16_t>(tiff, TIFFTAG_COMPRESSION) == COMPRESSION_OJPEG) {
        offset = GetField<std::uint64_t>(tiff, TIFFTAG_JPEGIFOFFSET);
        size = GetField<std::uint64_t>(tiff, TIFFTAG_JPEGIFBYTECOUNT);
    }
    const auto file = m_state->file.input;
    if (offset > file.size() || size > file.size() - offset) return false;

    BDMemoryRowSink sink;
    BDDecoderJpeg decoder(&sink);
    if (!decoder.DecodeMemory(file.data() + offset, size)) return false;
    if (!decoder.GetFormat().HasSameFormat(GetFormat())) return false;
    m_damaged = decoder.IsDamaged();
    m_state->pixels = std::move(sink.pixels);
    if (components == 3 && bits == 8 && IsMakersDescription()) {
        // The maker's programs wrote blue first.
        for (std::size_t i = 0; i + 2 < m_state->pixels.size(); i += 3) {
            std::swap(m_state->pixels[i], m_state->pixels[i + 2]);
        }
    }
    return true;
}

// The maker's description is a block of data: it has zero bytes, or starts with a version and a T.
bool BDDecoderTiff::IsMakersDescription() const {
    const std::string_view text = m_rawComment;
    if (text.empty()) return false;
    return text.substr(0, text.size() - 1).find('\0') != std::string_view::npos ||
           (text.size() > 2 && text[1] == 'T' && text[0] >= 1 && text[0] <= 9);
}

bool BDDecoderTiff::ReadRow(int row, std::uint8_t* samples, std::size_t bytes) {
    if (!m_state->pixels.empty()) {
        std::memcpy(samples, m_state->pixels.data() + row * bytes, bytes);
        return true;
    }
    if (TIFFReadScanline(m_state->tiff.get(), m_state->line.data(), row, 0) != 1) return false;
    const std::uint8_t* line = m_state->line.data();
    if (m_state->palette[0] != nullptr) {
        std::vector<std::uint8_t> indices;
        if (m_state->streamBits == 6) {
            indices.resize(width);
            UnpackSixBits(line, width, indices.data());
            for (std::uint8_t& index : indices) index >>= 2;
            line = indices.data();
        }
        const auto apply = bits == 8 ? ApplyPalette<std::uint8_t> : ApplyPalette<std::uint16_t>;
        apply(line, m_state->palette, components, width, samples);
    } else if (m_state->streamBits == 6) {
        UnpackSixBits(line, width, samples);
    } else if (m_state->samplesPerPixel == 4) {
        const std::size_t pixelBytes = 3 * (bits / 8);
        for (int x = 0; x < width; ++x)
            std::memcpy(samples + x * pixelBytes, line + x * (pixelBytes + bits / 8), pixelBytes);
    } else {
        std::memcpy(samples, line, bytes);
    }
    if (m_state->isInverted) {
        std::transform(samples, samples + bytes, samples, [](std::uint8_t value) { return ~value; });
    }
    return true;
}

void BDDecoderTiff::Close() { m_state.reset(); }
