#pragma once

// A DICOM data set as a tree: elements in the order of their tags, sequences with their items, each item
// again a data set. Values are held as the bytes of the file with binary numbers in little-endian order,
// whatever order the file has. Long values, pixels above all, stay in the file until somebody asks for them.

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "datamodel/dicomcodec/DataStream.h"
#include "datamodel/dictionary/ValueRepresentation.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

inline constexpr std::uint32_t undefinedLength = 0xFFFFFFFF;
inline constexpr std::uint64_t noOffset = ~std::uint64_t{0};

// Tags are passed as one word, (0010,0020) as 0x00100020.
constexpr std::uint32_t MakeTag(std::uint16_t group, std::uint16_t element) {
    return std::uint32_t{group} << 16 | element;
}
constexpr std::uint16_t TagGroup(std::uint32_t tag) { return static_cast<std::uint16_t>(tag >> 16); }
constexpr std::uint16_t TagElement(std::uint32_t tag) { return static_cast<std::uint16_t>(tag); }

// The tags that the encoding itself depends on.
struct Tag {
    static constexpr std::uint32_t MetaGroupLength = 0x00020000;
    static constexpr std::uint32_t TransferSyntaxUID = 0x00020010;
    static constexpr std::uint32_t SpecificCharacterSet = 0x00080005;
    static constexpr std::uint32_t NumberOfFrames = 0x00280008;
    static constexpr std::uint32_t BitsAllocated = 0x00280100;
    static constexpr std::uint32_t PixelRepresentation = 0x00280103;
    static constexpr std::uint32_t LUTData = 0x00283006;
    static constexpr std::uint32_t IconImageSequence = 0x00880200;
    static constexpr std::uint32_t PixelData = 0x7FE00010;
    static constexpr std::uint32_t Item = 0xFFFEE000;
    static constexpr std::uint32_t ItemDelimitation = 0xFFFEE00D;
    static constexpr std::uint32_t SequenceDelimitation = 0xFFFEE0DD;
};

// The order of elements in a file.
constexpr bool ComesBefore(std::uint32_t first, std::uint32_t second) {
    const bool firstIsMeta = TagGroup(first) == 0x0002;
    const bool secondIsMeta = TagGroup(second) == 0x0002;
    return firstIsMeta != secondIsMeta ? firstIsMeta : first < second;
}

// How the elements of a data set are encoded. The numbers are those of the byte-order modes.
enum class DicomEncoding : int { ImplicitLittleEndian = 0, ExplicitLittleEndian = 1, ExplicitBigEndian = 2 };

class DicomDataSet;

// Bytes of an encapsulated value between two item headers, in the element's stream.
struct DicomFragment {
    std::uint64_t offset = 0;
    std::uint32_t length = 0;
};

class DicomDataSetElement {
  public:
    enum class Form : std::uint8_t {
        Value,
        Sequence,
        Encapsulated,  // compressed pixel data: fragments, the first of them the offset table
    };

    DicomDataSetElement(std::uint32_t tag, ValueRepresentation vr, Form form = Form::Value);
    ~DicomDataSetElement();
    DicomDataSetElement(const DicomDataSetElement&) = delete;
    DicomDataSetElement& operator=(const DicomDataSetElement&) = delete;

    std::uint32_t GetTag() const { return m_tag; }
    Form GetForm() const { return m_form; }
    bool IsSequence() const { return m_form == Form::Sequence; }
    bool IsEncapsulated() const { return m_form == Form::Encapsulated; }

    ValueRepresentation GetVr() const { return m_vr; }
    void SetVr(ValueRepresentation vr);
    // The two letters of a representation that the table has no code for, such as "OV"; otherwise empty.
    // The file gets them back as they were.
    std::string_view GetVrLetters() const { return {m_vrLetters.data(), m_vrLetters[0] ? 2u : 0u}; }
    void SetVrLetters(char first, char second) { m_vrLetters = {first, second}; }

    // Place of the element's tag in the stream that it was read from.
    std::uint64_t GetElementOffset() const { return m_elementOffset; }
    void SetElementOffset(std::uint64_t offset) { m_elementOffset = offset; }

    // The length field: the size of a value; for a sequence what the file said, undefinedLength included.
    std::uint32_t GetLength() const { return m_length; }
    void SetLength(std::uint32_t length) { m_length = length; }

    // Value. The bytes of a value that is still in the file are read now and kept; they are null when they
    // cannot be read. They end with a zero byte that does not count.
    const std::string* GetBytes() const;
    // Bytes of a value without keeping them; gives the number of bytes, at most size.
    std::size_t ReadBytes(std::uint64_t offset, void* buffer, std::size_t size) const;
    // Bytes of the value that are really there; fewer than its length in a file that was cut.
    std::uint64_t GetAvailableSize() const;
    // Replaces whatever the element held. Even lengths are the caller's business.
    void SetBytes(std::string bytes);
    // The value lies in a stream; units of more than one byte are in the other byte order there.
    void SetStored(std::shared_ptr<const IDataStream> stream, std::uint64_t offset, std::uint32_t length,
                   unsigned swappedUnit = 1);
    bool IsStored() const { return m_stream && !m_loaded; }
    const std::shared_ptr<const IDataStream>& GetStream() const { return m_stream; }

    // Sequence.
    std::size_t GetItemCount() const { return m_items.size(); }
    // Null beyond the last item.
    DicomDataSet* GetItem(std::size_t index) const;
    DicomDataSet& AddItem();
    DicomDataSet& AddItem(std::unique_ptr<DicomDataSet> item);
    // Hands an item over and leaves its place empty: for whoever takes the sequence apart.
    std::unique_ptr<DicomDataSet> TakeItem(std::size_t index);
    const std::vector<std::unique_ptr<DicomDataSet>>& GetItems() const { return m_items; }

    // Encapsulated value.
    const std::vector<DicomFragment>& GetFragments() const { return m_fragments; }
    void SetFragments(std::shared_ptr<const IDataStream> stream, std::vector<DicomFragment> fragments);

  private:
    std::uint32_t m_tag;
    std::uint32_t m_length = 0;
    ValueRepresentation m_vr;
    Form m_form;
    std::uint8_t m_swappedUnit = 1;
    std::array<char, 2> m_vrLetters{};
    mutable bool m_loaded = true;
    std::uint64_t m_elementOffset = noOffset;
    std::uint64_t m_storedOffset = 0;
    mutable std::string m_bytes;
    std::shared_ptr<const IDataStream> m_stream;
    std::vector<std::unique_ptr<DicomDataSet>> m_items;
    std::vector<DicomFragment> m_fragments;
};

class DicomDataSet {
  public:
    using Elements = std::vector<std::unique_ptr<DicomDataSetElement>>;

    // Elements by ascending tag, but the meta group comes first as it does in a file.
    const Elements& GetElements() const { return m_elements; }
    bool IsEmpty() const { return m_elements.empty(); }

    // Null when the data set has no such element.
    DicomDataSetElement* Find(std::uint32_t tag) const;
    // The same by attribute id; the id 0 finds nothing.
    DicomDataSetElement* FindAttribute(int id) const;
    // False, and the element is gone, when the tag is there already.
    bool Insert(std::unique_ptr<DicomDataSetElement> element);
    // Puts the element in place of one with the same tag.
    DicomDataSetElement& Replace(std::unique_ptr<DicomDataSetElement> element);
    // False when the data set has no such element.
    bool Remove(std::uint32_t tag) { return Take(tag) != nullptr; }
    // The same, but the caller gets the element; null when there is none.
    std::unique_ptr<DicomDataSetElement> Take(std::uint32_t tag);
    void Clear() { m_elements.clear(); }

    // For readers: takes elements as they come. Sort puts them in order in the end. Of several with one tag
    // the first stays; false when another of them said something else.
    void Append(std::unique_ptr<DicomDataSetElement> element) { m_elements.push_back(std::move(element)); }
    bool Sort();

    // Place of the item's tag in the stream it was read from.
    std::uint64_t GetItemOffset() const { return m_itemOffset; }
    void SetItemOffset(std::uint64_t offset) { m_itemOffset = offset; }

  private:
    Elements::const_iterator LowerBound(std::uint32_t tag) const;

    Elements m_elements;
    std::uint64_t m_itemOffset = noOffset;
};

// True when both hold the same elements with the same bytes.
bool IsEqual(const DicomDataSet& first, const DicomDataSet& second);

// Reverses the bytes of each whole unit of 2, 4 or 8 bytes.
void SwapUnits(char* bytes, std::size_t size, unsigned unit);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
