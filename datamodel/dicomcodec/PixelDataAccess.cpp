#include "datamodel/dicomcodec/PixelDataAccess.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "datamodel/dicomcodec/ElementAccess.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Element = DicomDataSetElement;
using Fragments = std::vector<DicomFragment>;

// The fragments of one frame: a range of the table.
struct FrameRange {
    std::size_t begin = 0;
    std::size_t end = 0;
};
using FrameRanges = std::vector<FrameRange>;

// A larger frame of which the file has next to nothing is not worth its memory.
constexpr std::uint64_t unquestionedFrameSize = std::uint64_t{64} << 20;

// By the offset table, which holds the place of each frame's first item behind the table.
FrameRanges SplitByOffsets(const Element& element, unsigned int count) {
    const Fragments& fragments = element.GetFragments();
    const DicomFragment& table = fragments.front();
    if (table.length != std::uint64_t{count} * 4 || fragments.size() <= count) return {};
    std::vector<unsigned char> bytes(table.length);
    if (!element.GetStream()->ReadExactly(table.offset, bytes.data(), bytes.size())) return {};
    FrameRanges frames;
    std::size_t fragment = 1;
    for (unsigned int i = 0; i < count; ++i) {
        const unsigned char* const entry = &bytes[i * 4];
        const std::uint64_t offset =
            entry[0] | entry[1] << 8 | entry[2] << 16 | std::uint32_t{entry[3]} << 24;
        const std::uint64_t start = fragments[1].offset + offset;
        while (fragment < fragments.size() && fragments[fragment].offset < start) ++fragment;
        if (fragment == fragments.size() || fragments[fragment].offset != start) return {};
        if (!frames.empty() && frames.back().begin == fragment) return {};
        if (!frames.empty()) frames.back().end = fragment;
        frames.push_back({fragment, fragments.size()});
    }
    return frames.front().begin == 1 ? frames : FrameRanges();
}

bool BeginsStream(const Element& element, const DicomFragment& fragment) {
    using namespace std::string_view_literals;
    constexpr std::string_view signatures[] = {
        "\xFF\xD8"sv,            // JPEG and JPEG-LS
        "\xFF\x4F\xFF\x51"sv,    // JPEG 2000
        "\0\0\0\x0CjP  "sv,      // the same in its file format
        "\1\0\0\0\x40\0\0\0"sv,  // RLE of grey pixels
        "\3\0\0\0\x40\0\0\0"sv,  // RLE of colours
    };
    char bytes[8];
    const std::size_t count = std::min<std::size_t>(sizeof bytes, fragment.length);
    const std::string_view start(bytes, element.GetStream()->ReadAt(fragment.offset, bytes, count));
    return std::ranges::any_of(signatures, [start](std::string_view one) { return start.starts_with(one); });
}

// A new frame begins wherever a compressed stream does.
FrameRanges SplitByStreamStarts(const Element& element) {
    const Fragments& fragments = element.GetFragments();
    FrameRanges frames;
    for (std::size_t i = 1; i < fragments.size(); ++i) {
        if (BeginsStream(element, fragments[i])) frames.push_back({i, i});
        if (frames.empty()) return {};
        frames.back().end = i + 1;
    }
    return frames;
}

FrameRanges FindFrames(const Element& element, unsigned int count) {
    const std::size_t fragments = element.GetFragments().size();
    if (fragments < 2) return {};
    if (count == 1) return {{1, fragments}};
    if (FrameRanges frames = SplitByOffsets(element, count); !frames.empty()) return frames;
    if (fragments == count + std::size_t{1}) {
        FrameRanges frames;
        for (std::size_t i = 1; i < fragments; ++i) frames.push_back({i, i + 1});
        return frames;
    }
    return SplitByStreamStarts(element);
}

bool ReadEncodedFrame(const Element& element, const FrameRange& range, PointerDataType& out) {
    const Fragments& fragments = element.GetFragments();
    const std::uint64_t streamSize = element.GetStream()->GetSize();
    std::uint64_t size = 0;
    for (std::size_t i = range.begin; i < range.end; ++i) {
        size += fragments[i].length;
        if (fragments[i].offset > streamSize || fragments[i].length > streamSize - fragments[i].offset)
            return false;
    }
    SmartBuffer buffer(static_cast<std::size_t>(size));
    std::uint8_t* place = buffer.GetData();
    if (size == 0 || !place) return false;
    for (std::size_t i = range.begin; i < range.end; ++i) {
        if (!element.GetStream()->ReadExactly(fragments[i].offset, place, fragments[i].length)) return false;
        place += fragments[i].length;
    }
    out.SetBuffer(std::move(buffer));
    return true;
}

bool ReadNativeBlock(const Element& element, std::uint64_t offset, std::uint64_t size, PointerDataType& out) {
    const std::uint64_t available = element.GetAvailableSize();
    if (size == 0 || offset >= element.GetLength()) return false;
    if (size > unquestionedFrameSize && (available <= offset || (available - offset) < size / 16))
        return false;
    SmartBuffer buffer(static_cast<std::size_t>(size));
    if (!buffer.GetData()) return false;
    const std::size_t count = element.ReadBytes(offset, buffer.GetData(), buffer.GetSize());
    std::fill(buffer.GetData() + count, buffer.GetData() + buffer.GetSize(), std::uint8_t{0});
    out.SetBuffer(std::move(buffer));
    return true;
}

void StoreNativeFrame(FrameDataType& frame, const PixelDescription& description,
                      const PointerDataType& block) {
    const unsigned int samples = description.SamplesPerPixel.GetValue();
    if (samples < 2 || !description.Interlacing.HasValue(Interlacing::Planes))
        return frame.SetBuffer(0, block);
    const std::size_t planeSize = block.GetSize() / samples;
    for (unsigned int plane = 0; plane < samples; ++plane)
        frame.SetBuffer(plane, block.GetPart(plane * planeSize, planeSize));
}

double GetNativeFrameBits(const DicomDataSet& dataSet) {
    const auto read = [&dataSet](int attributeId) {
        NumberDataType<unsigned int> number;
        ReadValue(dataSet, attributeId, number);
        return static_cast<double>(number.GetValue());
    };
    StringDataType colours;
    ReadValue(dataSet, AttributeId::PhotometricInterpretation, colours);
    // There two neighbours share their colour.
    const double samples =
        colours.GetValue().ends_with("_422") ? 2 : std::max(1.0, read(AttributeId::SamplesPerPixel));
    return read(AttributeId::Rows) * read(AttributeId::Columns) * samples * read(AttributeId::BitsAllocated);
}

}  // namespace

unsigned int GetNumberOfFrames(const DicomDataSet& dataSet) {
    NumberDataType<int> count;
    ReadValue(dataSet, AttributeId::NumberOfFrames, count);
    return count.GetValue() > 1 ? static_cast<unsigned int>(count.GetValue()) : 1;
}

bool IsEncodedPixelData(const DicomDataSet& dataSet) {
    const Element* const element = dataSet.Find(Tag::PixelData);
    return element && element->IsEncapsulated();
}

bool HasAllNativePixels(const DicomDataSet& dataSet) {
    const double bits = GetNativeFrameBits(dataSet) * GetNumberOfFrames(dataSet);
    const Element* const element = dataSet.Find(Tag::PixelData);
    return element && bits > 0 && bits <= 8.0 * static_cast<double>(element->GetAvailableSize());
}

bool HasUncountedFrames(const DicomDataSet& dataSet) {
    const Element* const element = dataSet.Find(Tag::PixelData);
    if (!element) return false;
    const unsigned int count = GetNumberOfFrames(dataSet);
    if (element->IsEncapsulated()) return SplitByStreamStarts(*element).size() > count;
    const double frameBits = GetNativeFrameBits(dataSet);
    const double bits = 8.0 * static_cast<double>(element->GetAvailableSize());
    // The byte that makes a length even is no frame, however small they are.
    return bits >= frameBits * (count + 1.0) && bits > 16 * std::ceil(frameBits * count / 16);
}

TransferSyntax::Enum FindPixelSyntax(const DicomDataSet& dataSet, TransferSyntax::Enum transferSyntax) {
    const TransferSyntax::Enum declared = GetPixelSyntax(transferSyntax);
    const bool isEncoded = IsEncodedPixelData(dataSet);
    if (isEncoded == TransferSyntax::IsCompressed(declared) || !dataSet.Find(Tag::PixelData)) return declared;
    // The decoder of JPEG tells all kinds of it by their first bytes.
    return isEncoded ? TransferSyntax::JPEGLosslessNonHierarchicalFirstOrderPrediction_Process14
                     : TransferSyntax::ExplicitVRLittleEndian;
}

bool ReadFrames(const DicomDataSet& dataSet, unsigned int first, unsigned int end,
                ImagePixelDataType& pixel) {
    FrameContainerDataType& frames = pixel.Frames;
    frames.Clear();
    const Element* const element = dataSet.Find(Tag::PixelData);
    if (!element || element->IsSequence()) return true;
    if (!pixel.DescribeFrames()) return false;
    frames.Encapsulated.SetValue(element->IsEncapsulated());

    const FrameRanges ranges =
        element->IsEncapsulated() ? FindFrames(*element, GetNumberOfFrames(dataSet)) : FrameRanges();
    const std::uint64_t size = pixel.GetNativeSize(frames.SamplesPerPixel.GetValue());
    for (unsigned int i = first; i < end; ++i) {
        PointerDataType block;
        const bool read = element->IsEncapsulated()
                              ? i < ranges.size() && ReadEncodedFrame(*element, ranges[i], block)
                              : ReadNativeBlock(*element, size * i, size, block);
        if (!read) {
            frames.Clear();
            return false;
        }
        block.SetWordData(!element->IsEncapsulated() && frames.BitsAllocated.GetValue() > 8);
        if (element->IsEncapsulated())
            frames.CreateFrame(i).SetBuffer(0, block);
        else
            StoreNativeFrame(frames.CreateFrame(i), frames, block);
    }
    frames.SetModified(frames.GetFrameCount() != 0);
    return true;
}

bool ReadPixelBuffer(const DicomDataSet& dataSet, ImagePixelDataType& pixel) {
    pixel.PixelData.Reset();
    const Element* const element = dataSet.Find(Tag::PixelData);
    if (!element || element->IsSequence()) return true;
    if (pixel.Rows.IsEmpty() || pixel.Columns.IsEmpty() || pixel.BitsAllocated.IsEmpty() ||
        pixel.PhotometricInterpretation.IsEmpty())
        return false;
    const int samples =
        PhotometricInterpretation::GetSamplesPerPixel(pixel.PhotometricInterpretation.GetValue());
    const bool read =
        element->IsEncapsulated()
            ? element->GetFragments().size() > 1 && ReadEncodedFrame(*element, {1, 2}, pixel.PixelData)
            : ReadNativeBlock(*element, 0, pixel.GetNativeSize(static_cast<unsigned int>(samples)),
                              pixel.PixelData);
    pixel.PixelData.SetWordData(pixel.BitsAllocated.GetValue() > 8);
    pixel.PixelData.SetModified(read);
    return read;
}

bool WriteFrames(DicomDataSet& dataSet, const ImagePixelDataType& pixel,
                 const DataTransformerModule::DataTransformerEncoder& encoder) {
    const FrameContainerDataType& frames = pixel.Frames;
    if (frames.IsIncomplete()) return false;
    const bool encapsulated = encoder.UsesCodec();
    const auto stream = std::make_shared<MemoryDataStream>();
    Fragments fragments(1);  // an empty offset table
    const auto append = [&stream](const PointerDataType& block) {
        const auto owner = std::make_shared<const PointerDataType>(block);
        const auto* const bytes = reinterpret_cast<const char*>(owner->GetBuffer());
        return stream->Append(owner, std::string_view(bytes, owner->GetSize()));
    };
    for (unsigned int i = 0; i < frames.GetFrameCount(); ++i) {
        const FrameDataType* const frame = frames.GetFrame(i);
        PointerDataType block;
        if (!frame || !encoder.EncodeFrame(*frame, block) || block.IsNull()) return false;
        const std::uint64_t offset = append(block);
        if (encapsulated && stream->GetSize() % 2 == 1) stream->Append(std::string(1, '\0'));
        const std::uint64_t length = stream->GetSize() - offset;
        if (length >= undefinedLength) return false;
        fragments.push_back({offset, static_cast<std::uint32_t>(length)});
    }
    if (stream->GetSize() % 2 == 1) stream->Append(std::string(1, '\0'));

    const bool words = !encapsulated && frames.BitsAllocated.GetValue() > 8;
    auto element =
        std::make_unique<Element>(Tag::PixelData, words ? ValueRepresentation::OW : ValueRepresentation::OB);
    if (encapsulated) {
        element->SetFragments(stream, std::move(fragments));
    } else {
        if (stream->GetSize() >= undefinedLength) return false;
        element->SetStored(stream, 0, static_cast<std::uint32_t>(stream->GetSize()));
    }
    dataSet.Replace(std::move(element));
    // Tables of places and lengths of the old fragments
    dataSet.Remove(MakeTag(0x7FE0, 0x0001));
    dataSet.Remove(MakeTag(0x7FE0, 0x0002));

    const auto count = static_cast<int>(frames.GetFrameCount());
    if (count > 1 || GetNumberOfFrames(dataSet) > 1)
        WriteValue(dataSet, AttributeId::NumberOfFrames, NumberDataType<int>(count), MultiCharSetDataType());
    return true;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
