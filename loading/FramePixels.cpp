#include "loading/FramePixels.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <vector>

#include "datamodel/adapters/transform/FrameSamples.h"
#include "datamodel/values/ImagePixel.h"
#include "loading/ImageWindowing.h"

namespace {

using namespace BrelmontDental::DataModule;
using DataTransformerModule::FrameFormat;
using DataTransformerModule::FrameReader;

// The value of every possible sample, for each plane of the image.
using SampleTable = std::vector<std::uint16_t>;

// Bits above those that are stored hold overlays or the sign, and do not count.
SampleTable MakeGrayTable(const FrameFormat& format) {
    SampleTable table(std::size_t{1} << format.bitsStored);
    const std::size_t zero = format.isSigned ? table.size() / 2 : 0;
    for (std::size_t i = 0; i < table.size(); ++i) table[i] = static_cast<std::uint16_t>(i ^ zero);
    return table;
}

// Empty without a palette. Values before and after it have its first and last colour.
SampleTable MakePaletteTable(const LUTDataType& palette, const FrameFormat& format, int bits) {
    const int count = static_cast<int>(palette.GetEntryCount());
    if (count == 0) return {};
    SampleTable table(std::size_t{1} << format.bitsStored);
    const int size = static_cast<int>(table.size());
    const int shift = palette.BitsStored.GetValue() - bits;
    for (int i = 0; i < size; ++i) {
        const int value = format.isSigned && i >= size / 2 ? i - size : i;
        const int entry = std::clamp(value - palette.FirstMappedValue.GetValue(), 0, count - 1);
        table[i] = static_cast<std::uint16_t>(ShiftValue(static_cast<int>(palette.GetEntry(entry)), shift));
    }
    return table;
}

// Where a sample lies among others.
struct SamplePlace {
    int step;   // from one to the next
    int shift;  // bits below it
};

template <typename Source, typename Destination>
void MapSamples(const Source* samples, SamplePlace place, const SampleTable& table, Destination* row,
                int width) {
    const std::size_t mask = table.size() - 1;
    for (int x = 0; x < width; ++x, samples += place.step)
        row[x] = static_cast<Destination>(table[(*samples >> place.shift) & mask]);
}

template <typename Source>
void MapRow(const Source* samples, SamplePlace place, const SampleTable& table, const BDBuffer2D& image,
            int plane, int row) {
    if (image.GetBytesPerSample() == 1)
        MapSamples(samples, place, table, image.GetRow(plane, row), image.width);
    else
        MapSamples(samples, place, table, image.GetRowAs<std::uint16_t>(plane, row), image.width);
}

void CopyFrame(const FrameReader& reader, const FrameFormat& format, int shift,
               const std::array<SampleTable, 3>& tables, const BDBuffer2D& image) {
    const SamplePlace place{format.samplesPerPixel, shift};
    std::vector<std::uint16_t> line((format.GetRowBytes() + 1) / 2);
    auto* const bytes = reinterpret_cast<std::uint8_t*>(line.data());
    for (int row = 0; row < image.height; ++row) {
        reader.ReadRow(row, bytes);
        for (int plane = 0; plane < image.components; ++plane) {
            const int first = plane % format.samplesPerPixel;
            if (format.bytesPerSample == 1)
                MapRow(bytes + first, place, tables[plane], image, plane, row);
            else
                MapRow(line.data() + first, place, tables[plane], image, plane, row);
        }
    }
}

}  // namespace

bool ExtractPixels(const ImagePixelDataType& pixel, BDImageMemory& image, unsigned int frameIndex) {
    image.Release();
    const FrameDataType* const frame = pixel.Frames.GetFrame(frameIndex);
    const auto format = FrameFormat::FromDescription(pixel.Frames);
    if (!frame || !format) return false;
    const FrameReader reader(*frame, *format);
    if (!reader.IsValid()) return false;

    const bool hasPalette = pixel.PhotometricInterpretation.HasValue(PhotometricInterpretation::PaletteColor);
    constexpr int leastColorBits = 8;
    const int bits = hasPalette ? std::max(format->bitsStored, leastColorBits) : format->bitsStored;
    std::array<SampleTable, 3> tables;
    for (int i = 0; i < 3; ++i) {
        tables[i] = hasPalette ? MakePaletteTable(pixel.PaletteLUTs.GetAt(static_cast<PaletteColor::Enum>(i)),
                                                  *format, bits)
                               : MakeGrayTable(*format);
        if (tables[i].empty()) return false;
    }
    if (!image.Create(format->width, format->height, hasPalette ? 3 : format->samplesPerPixel, bits))
        return false;
    CopyFrame(reader, *format, pixel.GetSampleShift(), tables, image);
    return true;
}

bool ExtractFramePixels(const ImagePixelDataType& pixel, BDImageMemory& image, unsigned int frame,
                        unsigned int window) {
    if (!ExtractPixels(pixel, image, frame)) return false;
    const ImageWindowingInfos windowing = GetWindowing(pixel);
    const ImageWindow seen =
        window < windowing.windows.size() ? windowing.windows[window] : GetWholeRange(windowing, image.bits);
    if (ShowsStoredValues(windowing, seen, image.bits) || ApplyValueLut(image, image, windowing, seen))
        return true;
    image.Release();
    return false;
}
