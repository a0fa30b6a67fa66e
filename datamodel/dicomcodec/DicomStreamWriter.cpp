#include "datamodel/dicomcodec/DicomStreamWriter.h"

#include <algorithm>
#include <string_view>
#include <vector>

#include "datamodel/dicomcodec/DeflatedData.h"
#include "datamodel/dicomcodec/ElementEncoding.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Encoding = DicomEncoding;
using Element = DicomDataSetElement;

constexpr std::size_t preambleSize = 128;
constexpr std::size_t itemHeaderSize = 8;
constexpr std::size_t metaLengthSize = 12;  // the element (0002,0000) itself
constexpr std::size_t copyBlockSize = 1 << 20;

enum class Part { MetaGroup, DataSet, Item };

bool BelongsTo(const Element& element, Part part) {
    const std::uint32_t tag = element.GetTag();
    if (TagElement(tag) == 0) return false;
    return part == Part::Item || (TagGroup(tag) == 0x0002) == (part == Part::MetaGroup);
}

// Sequences and items are closed by a delimiter instead when their length is more than 32 bits can hold, or
// odd, as a value of an odd length makes it: readers object to that.
bool NeedsDelimiter(std::uint64_t contentSize) {
    return contentSize >= undefinedLength || contentSize % 2 == 1;
}

// Without a representation in the file only its open length tells that an unknown element is a sequence.
bool IsOpenSequence(const Element& element, std::uint64_t contentSize, Encoding encoding) {
    return NeedsDelimiter(contentSize) || (encoding == Encoding::ImplicitLittleEndian &&
                                           GetImplicitVr(element.GetTag()) != ValueRepresentation::SQ);
}

// Finds out the sizes of all sequences and items in the order in which the writer comes to them.
class Measurer {
  public:
    Measurer(Encoding encoding, std::vector<std::uint64_t>& sizes) : m_encoding(encoding), m_sizes(sizes) {}

    std::uint64_t Measure(const DicomDataSet& dataSet, Part part, const ElementContext& surroundings) {
        const ElementContext context = surroundings.Enter(dataSet);
        std::uint64_t size = 0;
        for (const auto& element : dataSet.GetElements())
            if (BelongsTo(*element, part)) size += MeasureElement(*element, context);
        return size;
    }

  private:
    std::uint64_t MeasureElement(const Element& element, const ElementContext& context) {
        const bool longForm =
            m_encoding != Encoding::ImplicitLittleEndian && GetElementHeader(element, context).longForm;
        const std::uint64_t header = longForm ? 12 : 8;
        if (element.IsEncapsulated()) {
            std::uint64_t size = header + itemHeaderSize;
            for (const DicomFragment& fragment : element.GetFragments())
                size += itemHeaderSize + fragment.length;
            return size;
        }
        if (!element.IsSequence()) return header + element.GetLength();
        const std::size_t place = m_sizes.size();
        m_sizes.push_back(0);
        std::uint64_t content = 0;
        for (const auto& item : element.GetItems()) {
            const std::size_t itemPlace = m_sizes.size();
            m_sizes.push_back(0);
            const std::uint64_t itemSize = Measure(*item, Part::Item, context);
            m_sizes[itemPlace] = itemSize;
            content += itemHeaderSize + itemSize + (NeedsDelimiter(itemSize) ? itemHeaderSize : 0);
        }
        m_sizes[place] = content;
        return header + content + (IsOpenSequence(element, content, m_encoding) ? itemHeaderSize : 0);
    }

    Encoding m_encoding;
    std::vector<std::uint64_t>& m_sizes;
};

class Writer {
  public:
    Writer(Encoding encoding, Platform::SafeFileWriter& output) : m_encoding(encoding), m_output(output) {}

    bool Write(const DicomDataSet& root, Part part) {
        m_sizes.clear();
        m_nextSize = 0;
        const std::uint64_t size = Measurer(m_encoding, m_sizes).Measure(root, part, {});
        if (part == Part::MetaGroup && !WriteMetaLength(size)) return false;
        return WriteElements(root, part, {});
    }

  private:
    bool IsBigEndian() const { return m_encoding == Encoding::ExplicitBigEndian; }

    bool WriteNumber(std::uint32_t number, int size) {
        char bytes[4];
        for (int i = 0; i < size; ++i)
            bytes[i] = static_cast<char>(number >> 8 * (IsBigEndian() ? size - 1 - i : i));
        return m_output.Write(bytes, static_cast<std::size_t>(size));
    }
    bool WriteTag(std::uint32_t tag) {
        return WriteNumber(TagGroup(tag), 2) && WriteNumber(TagElement(tag), 2);
    }
    bool WriteItemHeader(std::uint32_t tag, std::uint32_t length) {
        return WriteTag(tag) && WriteNumber(length, 4);
    }

    bool WriteMetaLength(std::uint64_t size) {
        return WriteTag(Tag::MetaGroupLength) && m_output.Write("UL", 2) && WriteNumber(4, 2) &&
               WriteNumber(static_cast<std::uint32_t>(size), 4);
    }

    bool WriteElements(const DicomDataSet& dataSet, Part part, const ElementContext& surroundings) {
        const ElementContext context = surroundings.Enter(dataSet);
        return std::all_of(dataSet.GetElements().begin(), dataSet.GetElements().end(),
                           [&](const auto& element) {
                               return !BelongsTo(*element, part) || WriteElement(*element, context);
                           });
    }

    bool WriteElement(const Element& element, const ElementContext& context) {
        const ElementHeader header = GetElementHeader(element, context);
        std::uint32_t length = element.GetLength();
        bool isOpen = false;
        if (element.IsSequence()) {
            const std::uint64_t content = m_sizes[m_nextSize++];
            isOpen = IsOpenSequence(element, content, m_encoding);
            length = isOpen ? undefinedLength : static_cast<std::uint32_t>(content);
        }
        if (!WriteTag(element.GetTag()) || !WriteLength(header, length)) return false;
        if (element.IsEncapsulated()) return WriteFragments(element);
        if (!element.IsSequence()) return WriteValue(element, header.unit);
        for (const auto& item : element.GetItems()) {
            const std::uint64_t size = m_sizes[m_nextSize++];
            const bool open = NeedsDelimiter(size);
            if (!WriteItemHeader(Tag::Item, open ? undefinedLength : static_cast<std::uint32_t>(size)) ||
                !WriteElements(*item, Part::Item, context) ||
                (open && !WriteItemHeader(Tag::ItemDelimitation, 0)))
                return false;
        }
        return !isOpen || WriteItemHeader(Tag::SequenceDelimitation, 0);
    }

    bool WriteLength(const ElementHeader& header, std::uint32_t length) {
        if (m_encoding == Encoding::ImplicitLittleEndian) return WriteNumber(length, 4);
        if (!m_output.Write(header.letters, 2)) return false;
        return header.longForm ? WriteNumber(0, 2) && WriteNumber(length, 4) : WriteNumber(length, 2);
    }

    bool WriteValue(const Element& element, unsigned unit) {
        if (!IsBigEndian()) unit = 1;
        m_block.resize(std::min<std::size_t>(element.GetLength(), copyBlockSize));
        for (std::uint64_t done = 0; done < element.GetLength(); done += m_block.size()) {
            m_block.resize(
                static_cast<std::size_t>(std::min<std::uint64_t>(element.GetLength() - done, copyBlockSize)));
            if (element.ReadBytes(done, m_block.data(), m_block.size()) != m_block.size()) return false;
            SwapUnits(m_block.data(), m_block.size(), unit);
            if (!m_output.Write(m_block.data(), m_block.size())) return false;
        }
        return true;
    }

    bool WriteFragments(const Element& element) {
        for (const DicomFragment& fragment : element.GetFragments()) {
            if (!WriteItemHeader(Tag::Item, fragment.length)) return false;
            for (std::uint64_t done = 0; done < fragment.length; done += m_block.size()) {
                m_block.resize(
                    static_cast<std::size_t>(std::min<std::uint64_t>(fragment.length - done, copyBlockSize)));
                if (!element.GetStream()->ReadExactly(fragment.offset + done, m_block.data(),
                                                      m_block.size()) ||
                    !m_output.Write(m_block.data(), m_block.size()))
                    return false;
            }
        }
        return WriteItemHeader(Tag::SequenceDelimitation, 0);
    }

    Encoding m_encoding;
    Platform::SafeFileWriter& m_output;
    std::vector<std::uint64_t> m_sizes;
    std::size_t m_nextSize = 0;
    std::string m_block;
};

bool HasMetaGroup(const DicomDataSet& root) {
    return !root.IsEmpty() && TagGroup(root.GetElements().front()->GetTag()) == 0x0002;
}

std::uint64_t Measure(const DicomDataSet& dataSet, Part part, Encoding encoding) {
    std::vector<std::uint64_t> sizes;
    return Measurer(encoding, sizes).Measure(dataSet, part, {});
}

}  // namespace

bool WriteDicomDataSet(const DicomDataSet& root, DicomEncoding encoding, Platform::SafeFileWriter& output) {
    if (HasMetaGroup(root)) {
        const std::string head = std::string(preambleSize, '\0') + "DICM";
        if (!output.Write(head.data(), head.size()) ||
            !Writer(Encoding::ExplicitLittleEndian, output).Write(root, Part::MetaGroup))
            return false;
    }
    const auto writeDataSet = [&root, encoding](Platform::SafeFileWriter& target) {
        return Writer(encoding, target).Write(root, Part::DataSet);
    };
    const bool deflated = GetNamedSyntax(root) == TransferSyntax::DeflatedExplicitVRLittleEndian;
    return deflated ? WriteDeflated(output, writeDataSet) : writeDataSet(output);
}

bool SaveDicomFile(const std::string& path, const DicomDataSet& root, DicomEncoding encoding) {
    return Platform::WriteFileSafely(path, [&root, encoding](Platform::SafeFileWriter& output) {
        return WriteDicomDataSet(root, encoding, output);
    });
}

std::uint64_t GetEncodedSize(const DicomDataSet& dataSet, DicomEncoding encoding) {
    return Measure(dataSet, Part::DataSet, encoding);
}

std::uint64_t GetEncodedHeadSize(const DicomDataSet& root) {
    if (!HasMetaGroup(root)) return 0;
    return preambleSize + 4 + metaLengthSize + Measure(root, Part::MetaGroup, Encoding::ExplicitLittleEndian);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
