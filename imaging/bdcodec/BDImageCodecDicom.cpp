#include <algorithm>
#include <array>
#include <cstring>
#include <ctime>
#include <random>
#include <vector>

#include "imaging/bdcodec/BDCodecJpeg.h"
#include "imaging/bdcodec/BDImageCodecs.h"
#include "imaging/bdcodec/BDRowConverters.h"
#include "imaging/bdcodec/DicomImageParser.h"
#include "imaging/bdcodec/openjpeg/openjpeg_wrapper.h"
#include "platform/FileIo.h"

namespace {

using namespace std::string_view_literals;

// Samples as they lie in the file or come out of a decoder.
struct StoredPixels {
    std::vector<std::uint8_t> bytes;
    int bytesPerSample = 0;
    bool isPlanar = false;
};

// Puts the samples of a compressed frame in place of its stream.
bool DecodePixels(const std::string& transferSyntax, const DicomImageDescription& description,
                  StoredPixels& pixels) {
    constexpr std::string_view jpegFamily = "1.2.840.10008.1.2.4.";
    if (!transferSyntax.starts_with(jpegFamily)) return false;
    const std::string_view member = std::string_view(transferSyntax).substr(jpegFamily.size());
    BDMemoryRowSink sink;
    BDDecoderJpeg jpeg(&sink);
    jpeg.keepLosslessColors = true;
    BDDecoderJpeg2000 jpeg2000(&sink);
    BDDecoder* decoder = nullptr;
    if (member == "51" || member == "57" || member == "70") decoder = &jpeg;
    if (member == "90" || member == "91") decoder = &jpeg2000;
    if (decoder == nullptr || !decoder->DecodeMemory(pixels.bytes.data(), pixels.bytes.size()) ||
        decoder->IsDamaged()) {
        return false;
    }
    if (decoder->width != description.columns || decoder->height != description.rows ||
        decoder->components != description.samplesPerPixel) {
        return false;
    }
    pixels = {std::move(sink.pixels), decoder->GetContainerBits() / 8, false};
    return true;
}

bool IsSupported(const DicomImageDescription& description, bool isBigEndian) {
    const std::string& colors = description.photometricInterpretation;
    const bool isGrey = colors == "MONOCHROME1" || colors == "MONOCHROME2";
    return (isGrey || colors.starts_with("RGB")) && description.highBit + 1 == description.bitsStored &&
           (description.samplesPerPixel == 1 || description.samplesPerPixel == 3) &&
           (description.bitsAllocated == 8 || (description.bitsAllocated == 16 && !isBigEndian)) &&
           description.bitsStored <= description.bitsAllocated;
}

// Makes samples unsigned, and black the lowest value.
template <class Stored, class Sample>
void CopyRow(const DicomImageDescription& description, const Stored* from, std::ptrdiff_t step, Sample* to) {
    const int mask = (1 << description.bitsStored) - 1;
    const int sign = description.pixelRepresentation == 1 ? 1 << (description.bitsStored - 1) : 0;
    const int flip = sign ^ (description.photometricInterpretation == "MONOCHROME1" ? mask : 0);
    for (int x = 0; x < description.columns; ++x) to[x] = static_cast<Sample>((from[x * step] ^ flip) & mask);
}

template <class Stored>
void CopyRow(const DicomImageDescription& description, const StoredPixels& pixels, const BDImage& image,
             int row) {
    const auto* samples = reinterpret_cast<const Stored*>(pixels.bytes.data());
    const std::size_t columns = image.width, rows = image.height, planes = image.components;
    for (std::size_t plane = 0; plane < planes; ++plane) {
        const Stored* from = pixels.isPlanar ? samples + (plane * rows + row) * columns
                                             : samples + row * columns * planes + plane;
        const std::ptrdiff_t step = pixels.isPlanar ? 1 : static_cast<std::ptrdiff_t>(planes);
        if (image.GetBytesPerSample() == 1) {
            CopyRow(description, from, step, image.GetRow(plane, row));
        } else {
            CopyRow(description, from, step, image.GetRowAs<std::uint16_t>(plane, row));
        }
    }
}

bool CopyPixels(const DicomImageDescription& description, const StoredPixels& pixels, BDImage& image,
                BDImageProgressCallback progress, void* user) {
    const std::size_t needed = CheckedImageBytes(description.columns, description.rows,
                                                 description.samplesPerPixel, pixels.bytesPerSample);
    if (needed == 0 || pixels.bytes.size() < needed) return false;
    if (!image.Create(description.columns, description.rows, description.samplesPerPixel,
                      description.bitsStored)) {
        return false;
    }
    const auto copyRow = pixels.bytesPerSample == 1 ? CopyRow<std::uint8_t> : CopyRow<std::uint16_t>;
    for (int row = 0; row < image.height; ++row) {
        if (progress != nullptr && !progress(image, row, user)) {
            image.Release();
            return false;
        }
        copyRow(description, pixels, image, row);
    }
    return true;
}

bool LoadPixels(DicomImageParser& parser, const DicomImageDescription& description, BDImage& image,
                BDImageProgressCallback progress, void* user) {
    if (!description.IsComplete() || !IsSupported(description, parser.IsBigEndian())) return false;
    StoredPixels pixels{{}, description.bitsAllocated / 8, description.planarConfiguration == 1};
    return parser.ReadPixels(description, pixels.bytes) &&
           (!description.isEncapsulated || DecodePixels(parser.transferSyntax, description, pixels)) &&
           CopyPixels(description, pixels, image, progress, user);
}

std::string MakeUid() {
    std::random_device random;
    std::string uid = "2.999.3.41.6";
    for (int i = 0; i < 7; ++i) uid += '.' + std::to_string(random() & 0xFF);
    return uid;
}

std::string FormatNow(const char* format) {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    char text[32] = "";
    if (localtime_r(&now, &local) != nullptr) std::strftime(text, sizeof text, format, &local);
    return text;
}

// Explicit VR little endian, group by group.
class DicomWriter {
  public:
    DicomWriter() : m_stream(128, 0) { AppendText(m_stream, "DICM"); }

    void BeginGroup(std::uint16_t group) { m_group = group; }
    void Add(std::uint16_t element, std::string_view representation, std::string_view value) {
        AddHeader(m_elements, element, representation, value.size());
        AppendText(m_elements, value);
        if (value.size() % 2 != 0) m_elements.push_back(0);
    }
    void AddNumber(std::uint16_t element, int value) {
        AddHeader(m_elements, element, "US", 2);
        Append(m_elements, value, 2);
    }
    // Begins the group with its length.
    void EndGroup() {
        AddHeader(m_stream, 0, "UL", 4);
        Append(m_stream, m_elements.size(), 4);
        m_stream.insert(m_stream.end(), m_elements.begin(), m_elements.end());
        m_elements.clear();
    }
    const std::vector<std::uint8_t>& GetStream() const { return m_stream; }

  private:
    static void Append(std::vector<std::uint8_t>& to, std::size_t value, int bytes) {
        for (int i = 0; i < bytes; ++i) to.push_back(static_cast<std::uint8_t>(value >> (8 * i)));
    }
    static void AppendText(std::vector<std::uint8_t>& to, std::string_view text) {
        to.insert(to.end(), text.begin(), text.end());
    }
    void AddHeader(std::vector<std::uint8_t>& to, std::uint16_t element, std::string_view representation,
                   std::size_t size) const {
        const bool isLong = representation == "OB" || representation == "OW";
        Append(to, m_group, 2);
        Append(to, element, 2);
        AppendText(to, representation);
        if (isLong) Append(to, 0, 2);
        Append(to, size + size % 2, isLong ? 4 : 2);
    }

    std::vector<std::uint8_t> m_stream;
    std::vector<std::uint8_t> m_elements;
    std::uint16_t m_group = 0;
};

void WriteAttributes(DicomWriter& writer) {
    constexpr std::string_view secondaryCapture = "1.2.840.10008.5.1.4.1.1.7";
    const std::string instance = MakeUid(), today = FormatNow("%Y%m%d"), now = FormatNow("%H%M%S.000");
    writer.BeginGroup(0x0002);
    writer.Add(0x0001, "OB", "\0\1"sv);
    writer.Add(0x0002, "UI", secondaryCapture);
    writer.Add(0x0003, "UI", instance);
    writer.Add(0x0010, "UI", "1.2.840.10008.1.2.1");
    writer.Add(0x0012, "UI", MakeUid());
    writer.Add(0x0013, "SH", "Experimental BDImage DICOM export");
    writer.EndGroup();
    writer.BeginGroup(0x0008);
    writer.Add(0x0008, "CS", "DERIVED\\PRIMARY");
    writer.Add(0x0012, "DA", today);
    writer.Add(0x0013, "TM", now);
    writer.Add(0x0016, "UI", secondaryCapture);
    writer.Add(0x0018, "UI", instance);
    writer.Add(0x0020, "DA", today);
    writer.Add(0x0023, "DA", today);
    writer.Add(0x0030, "TM", now);
    writer.Add(0x0033, "TM", now);
    writer.Add(0x0060, "CS", "OT");
    writer.Add(0x0064, "CS", "SI");
    writer.Add(0x0090, "PN", "Anonymized");
    writer.EndGroup();
    writer.BeginGroup(0x0010);
    writer.Add(0x0010, "PN", "Anonymized");
    writer.Add(0x0020, "LO", "0");
    writer.Add(0x0030, "DA", today);
    writer.Add(0x0040, "CS", "M");
    writer.EndGroup();
    writer.BeginGroup(0x0020);
    writer.Add(0x000D, "UI", MakeUid());
    writer.Add(0x000E, "UI", MakeUid());
    writer.Add(0x0011, "IS", "1");
    writer.Add(0x0013, "IS", "1");
    writer.EndGroup();
}

void WriteImageAttributes(DicomWriter& writer, const BDBuffer2D& buffer) {
    writer.BeginGroup(0x0028);
    writer.AddNumber(0x0002, buffer.components);
    writer.Add(0x0004, "CS", buffer.components == 1 ? "MONOCHROME2" : "RGB");
    if (buffer.components > 1) writer.AddNumber(0x0006, 0);
    writer.AddNumber(0x0010, buffer.height);
    writer.AddNumber(0x0011, buffer.width);
    writer.AddNumber(0x0100, buffer.GetContainerBits());
    writer.AddNumber(0x0101, buffer.bits);
    writer.AddNumber(0x0102, buffer.bits - 1);
    writer.AddNumber(0x0103, buffer.isUnsigned ? 0 : 1);
    writer.EndGroup();
}

class DicomImageCodec : public BDImageCodec {
  public:
    const char* GetName() const override { return "DICOM"; }
    int GetId() const override { return Dicom; }
    std::span<const std::string_view> GetExtensions() const override {
        static constexpr std::string_view extensions[] = {"dcm", "dicom", "pano",   "qvt",    "ceph", "yrm",
                                                          "sc",  "io",    "crceph", "crpano", "crio"};
        return extensions;
    }
    std::span<const BDImageSignature> GetSignatures() const override {
        static constexpr BDImageSignature signatures[] = {{128, "DICM"}};
        return signatures;
    }

    bool Load(BDImage& image, const std::string& path, BDImageProgressCallback progress, void* user,
              unsigned flags) const override {
        if ((flags & BDImageThumbnail) != 0) return LoadThumbnail(image, path);
        image.Release();
        DicomImageParser parser;
        return parser.Open(path) && LoadPixels(parser, parser.image, image, progress, user);
    }

    bool Save(const BDBuffer2D& buffer, const std::string& path, BDImageProgressCallback progress, void* user,
              unsigned) const override {
        const BDInterlacer interlacer(buffer, 0);
        const std::size_t rowBytes = buffer.GetRowBytes() * buffer.components;
        if (path.empty() || !interlacer.IsValid() || buffer.width > UINT16_MAX || buffer.height > UINT16_MAX)
            return false;
        std::string pixels(rowBytes * buffer.height, '\0');
        for (int row = 0; row < buffer.height; ++row) {
            if (progress != nullptr && !progress(buffer, row, user)) return false;
            interlacer.Interlace(row, pixels.data() + row * rowBytes, 0, 1);
        }
        DicomWriter writer;
        WriteAttributes(writer);
        WriteImageAttributes(writer, buffer);
        writer.BeginGroup(0x7FE0);
        writer.Add(0x0010, "OW", pixels);
        writer.EndGroup();
        return Platform::WriteFileSafely(path, std::as_bytes(std::span(writer.GetStream())));
    }

    bool ReadInfo(BDBuffer2DInfo& info, const std::string& path, unsigned) const override {
        info = BDBuffer2DInfo(0, 0, 1, 8);
        DicomImageParser parser;
        if (!parser.Open(path) || !parser.image.HasFormat()) return false;
        const DicomImageDescription& image = parser.image;
        info = BDBuffer2DInfo(image.columns, image.rows, image.samplesPerPixel, image.bitsStored);
        return true;
    }

    bool HasThumbnail(const std::string& path) const override {
        DicomImageParser parser;
        return parser.Open(path) && parser.icon.IsComplete();
    }

    bool LoadThumbnail(BDImage& image, const std::string& path) const override {
        image.Release();
        DicomImageParser parser;
        return parser.Open(path) && LoadPixels(parser, parser.icon, image, nullptr, nullptr);
    }
};

}  // namespace

const BDImageCodec& GetDicomImageCodec() {
    static const DicomImageCodec codec;
    return codec;
}
