#include "datamodel/dicomcodec/DicomStreamReader.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <exception>
#include <string>
#include <utility>
#include <vector>

#include "datamodel/dicomcodec/DeflatedData.h"
#include "datamodel/dicomcodec/ElementEncoding.h"
#include "datamodel/dictionary/DicomDictionary.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using VR = ValueRepresentation;

constexpr std::uint64_t preambleSize = 128;
// Longer values stay in the file.
constexpr std::uint32_t longestLoadedValue = 4096;
// Real files nest a dozen levels at most; every tree of this depth can be walked and destroyed recursively.
constexpr int deepestNesting = 256;
constexpr std::uint64_t largestInflatedSize = std::uint64_t{256} << 20;

std::uint32_t ReadNumber(const unsigned char* bytes, int size, bool bigEndian) {
    std::uint32_t number = 0;
    for (int i = 0; i < size; ++i) number |= std::uint32_t{bytes[i]} << 8 * (bigEndian ? size - 1 - i : i);
    return number;
}

std::uint32_t ReadTag(const unsigned char* bytes, bool bigEndian) {
    return ReadNumber(bytes, 2, bigEndian) << 16 | ReadNumber(bytes + 2, 2, bigEndian);
}

// A position in a stream that moves forward through a buffer. Far jumps cost nothing: after each the buffer
// starts small again, so that a file of many fragments is not read as a whole.
class Cursor {
  public:
    explicit Cursor(const IDataStream& stream) : m_stream(&stream), m_size(stream.GetSize()) {}

    std::uint64_t Tell() const { return m_position; }
    std::uint64_t GetSize() const { return m_size; }
    std::uint64_t GetRemaining() const { return m_position < m_size ? m_size - m_position : 0; }
    void Seek(std::uint64_t position) { m_position = position; }
    void Skip(std::uint64_t count) { m_position += count; }

    // The next bytes, at most 16, without moving; null when the stream ends before.
    const unsigned char* Peek(std::size_t count) {
        if (m_position < m_start || m_position + count > m_start + m_filled) {
            if (GetRemaining() < count) return nullptr;
            const bool goesOn = m_position <= m_start + m_filled && m_position >= m_start;
            m_next = goesOn ? std::min(m_next * 2, m_buffer.size()) : smallest;
            m_start = m_position;
            m_filled = m_stream->ReadAt(m_start, m_buffer.data(), m_next);
            if (m_filled < count) return nullptr;
        }
        return m_buffer.data() + (m_position - m_start);
    }

    bool Read(char* out, std::size_t count) {
        std::size_t done = 0;
        if (m_position >= m_start && m_position < m_start + m_filled) {
            done = static_cast<std::size_t>(std::min<std::uint64_t>(count, m_start + m_filled - m_position));
            std::memcpy(out, m_buffer.data() + (m_position - m_start), done);
        }
        const bool read = m_stream->ReadExactly(m_position + done, out + done, count - done);
        m_position += count;
        return read;
    }

  private:
    static constexpr std::size_t smallest = 512;

    const IDataStream* m_stream;
    std::uint64_t m_size;
    std::uint64_t m_position = 0;
    std::uint64_t m_start = 0;
    std::size_t m_filled = 0;
    std::size_t m_next = smallest;
    std::array<unsigned char, 1 << 15> m_buffer;
};

struct Header {
    std::uint32_t tag = 0;
    std::uint32_t length = 0;
    VrLayout layout{VR::Unknown, true, false, 1};
    char letters[2] = {};
    std::uint64_t offset = 0;
    std::uint64_t valueOffset = 0;
};

class Reader {
  public:
    explicit Reader(std::shared_ptr<const IDataStream> stream)
        : m_stream(std::move(stream)), m_cursor(*m_stream) {}

    DicomReadResult Read(DicomDataSet& root);
    std::unique_ptr<DicomDataSetElement> ReadAllAsSequence(std::uint32_t tag);

  private:
    using Result = DicomReadResult;

    bool ReadMetaGroup(DicomDataSet& root);
    void ChooseEncoding();
    bool Inflate();
    bool SkipZeros(std::uint64_t end);
    bool ReadElements(DicomDataSet& set, std::uint64_t end, bool delimited, DicomEncoding encoding,
                      int depth);
    bool ReadHeader(Header& header, DicomEncoding encoding, const DicomDataSet& set);
    bool ReadElement(const Header& header, DicomDataSet& set, DicomEncoding encoding, int depth);
    bool ReadValue(const Header& header, DicomDataSet& set, DicomEncoding encoding);
    bool ReadSequence(const Header& header, DicomDataSet& set, DicomEncoding encoding, int depth);
    bool ReadFragments(const Header& header, DicomDataSet& set, DicomEncoding encoding);

    // Where a sequence or item ends. One that claims more than there is ends with the stream.
    std::uint64_t GetEnd(std::uint32_t length) {
        if (length == undefinedLength) return m_cursor.GetSize();
        if (length > m_cursor.GetRemaining()) m_clipped = true;
        return std::min(m_cursor.GetSize(), m_cursor.Tell() + length);
    }

    // Ends the reading at a damaged place, or where the stream ends too early.
    bool Fail(Result::Status status) {
        m_result.status = status;
        m_result.everything = false;
        return false;
    }

    std::shared_ptr<const IDataStream> m_stream;
    Cursor m_cursor;
    Result m_result;
    bool m_clipped = false;  // something claims more bytes than there are
};

// True when the bytes look like the first element of a data set in this encoding.
bool LooksLikeElement(const unsigned char* bytes, DicomEncoding encoding, std::uint64_t remaining) {
    const bool bigEndian = encoding == DicomEncoding::ExplicitBigEndian;
    const std::uint32_t group = ReadNumber(bytes, 2, bigEndian);
    if (group == 0 || group > 0x00FF) return false;
    if (encoding != DicomEncoding::ImplicitLittleEndian)
        return bytes[4] >= 'A' && bytes[4] <= 'Z' && bytes[5] >= 'A' && bytes[5] <= 'Z' &&
               ParseVr(static_cast<char>(bytes[4]), static_cast<char>(bytes[5])).inTable;
    const std::uint32_t length = ReadNumber(bytes + 4, 4, false);
    return length == undefinedLength || length + std::uint64_t{8} <= remaining;
}

DicomReadResult Reader::Read(DicomDataSet& root) {
    if (!CheckDicomFile(*m_stream, true)) return m_result;
    m_result.everything = true;
    if (CheckDicomFile(*m_stream, false)) m_cursor.Seek(preambleSize + 4);
    if (!ReadMetaGroup(root)) return m_result;
    ChooseEncoding();
    if (m_result.transferSyntax == TransferSyntax::DeflatedExplicitVRLittleEndian && !Inflate()) {
        Fail(Result::Broken);
        return m_result;
    }
    if (m_cursor.GetRemaining() < 8) {
        Fail(Result::Unreadable);
        return m_result;
    }
    if (ReadElements(root, m_cursor.GetSize(), false, m_result.encoding, 0))
        m_result.status = Result::Complete;
    if (!root.Sort()) m_result.everything = false;
    if (m_clipped && m_result.status == Result::Complete) Fail(Result::Cut);
    return m_result;
}

std::unique_ptr<DicomDataSetElement> Reader::ReadAllAsSequence(std::uint32_t tag) {
    m_result.everything = true;
    Header header;
    header.tag = tag;
    header.length = static_cast<std::uint32_t>(m_cursor.GetSize());
    DicomDataSet set;
    const bool isRead = ReadSequence(header, set, DicomEncoding::ImplicitLittleEndian, 0);
    return isRead && m_result.everything && !m_clipped ? set.Take(tag) : nullptr;
}

bool Reader::ReadMetaGroup(DicomDataSet& root) {
    DicomEncoding encoding = DicomEncoding::ExplicitLittleEndian;
    while (const unsigned char* const bytes = m_cursor.Peek(8)) {
        if (ReadNumber(bytes, 2, false) != 0x0002) break;
        // Some old writers leave the representations out here, too.
        if (root.IsEmpty() && !LooksLikeElement(bytes, encoding, m_cursor.GetRemaining()))
            encoding = DicomEncoding::ImplicitLittleEndian;
        Header header;
        if (!ReadHeader(header, encoding, root) || !ReadElement(header, root, encoding, 0)) {
            m_result.status = Result::Unreadable;
            return false;
        }
    }
    m_result.hasStaleMetaGroup = !root.Sort();
    m_result.transferSyntax = GetNamedSyntax(root);
    return true;
}

// The transfer syntax decides, unless the first element cannot be read that way and can be in another.
void Reader::ChooseEncoding() {
    using Encoding = DicomEncoding;
    const Encoding expected = GetEncoding(m_result.transferSyntax);
    m_result.encoding = expected;
    if (m_result.transferSyntax == TransferSyntax::DeflatedExplicitVRLittleEndian) return;
    const unsigned char* const bytes = m_cursor.Peek(8);
    if (!bytes || LooksLikeElement(bytes, expected, m_cursor.GetRemaining())) return;
    for (const Encoding other :
         {Encoding::ExplicitLittleEndian, Encoding::ExplicitBigEndian, Encoding::ImplicitLittleEndian}) {
        if (!LooksLikeElement(bytes, other, m_cursor.GetRemaining())) continue;
        m_result.encoding = other;
        return;
    }
}

bool Reader::Inflate() {
    const std::uint64_t position = m_cursor.Tell();
    std::shared_ptr<const IDataStream> unpacked = InflateDataStream(*m_stream, position, largestInflatedSize);
    if (!unpacked) return false;
    m_stream = std::move(unpacked);
    m_cursor = Cursor(*m_stream);
    m_cursor.Seek(position);
    return true;
}

// Some media fill a file up with zeros, which can be no elements. Gives whether there were any.
bool Reader::SkipZeros(std::uint64_t end) {
    const std::uint64_t start = m_cursor.Tell();
    while (m_cursor.Tell() < end) {
        const auto size = static_cast<std::size_t>(std::min<std::uint64_t>(end - m_cursor.Tell(), 8));
        const unsigned char* const next = m_cursor.Peek(size);
        if (!next || std::any_of(next, next + size, [](unsigned char c) { return c != 0; })) break;
        m_cursor.Skip(size);
    }
    return m_cursor.Tell() != start;
}

bool Reader::ReadElements(DicomDataSet& set, std::uint64_t end, bool delimited, DicomEncoding encoding,
                          int depth) {
    while (m_cursor.Tell() < end) {
        if (SkipZeros(end)) continue;
        Header header;
        if (!ReadHeader(header, encoding, set)) return false;
        if (header.tag == Tag::ItemDelimitation) {
            if (delimited) return true;
            continue;
        }
        if (header.tag == Tag::SequenceDelimitation || header.tag == Tag::Item) {
            // An item that nobody closed ends where the next one or the end of the sequence begins.
            if (depth == 0) return Fail(Result::Broken);
            m_cursor.Seek(header.offset);
            return true;
        }
        if (!ReadElement(header, set, encoding, depth)) return false;
    }
    return !delimited || Fail(Result::Cut);
}

bool Reader::ReadHeader(Header& header, DicomEncoding encoding, const DicomDataSet& set) {
    const bool bigEndian = encoding == DicomEncoding::ExplicitBigEndian;
    header.offset = m_cursor.Tell();
    const unsigned char* const bytes = m_cursor.Peek(8);
    if (!bytes) return Fail(Result::Cut);
    header.tag = ReadTag(bytes, bigEndian);
    if (encoding == DicomEncoding::ImplicitLittleEndian || TagGroup(header.tag) == 0xFFFE) {
        header.layout.vr = GetImplicitVr(header.tag);
        if (TagGroup(header.tag) == 0x0009 && TagElement(header.tag) >= 0x1100 && !HasOwnPrivateGroup(set))
            header.layout.vr = VR::UN;
        header.length = ReadNumber(bytes + 4, 4, bigEndian);
        m_cursor.Skip(8);
    } else {
        header.letters[0] = static_cast<char>(bytes[4]);
        header.letters[1] = static_cast<char>(bytes[5]);
        header.layout = ParseVr(header.letters[0], header.letters[1]);
        if (header.layout.longForm) {
            const unsigned char* const all = m_cursor.Peek(12);
            if (!all) return Fail(Result::Cut);
            header.length = ReadNumber(all + 8, 4, bigEndian);
            m_cursor.Skip(12);
        } else {
            header.length = ReadNumber(bytes + 6, 2, bigEndian);
            m_cursor.Skip(8);
        }
    }
    header.valueOffset = m_cursor.Tell();
    return true;
}

bool Reader::ReadElement(const Header& header, DicomDataSet& set, DicomEncoding encoding, int depth) {
    const bool undefined = header.length == undefinedLength;
    const VR vr = header.layout.vr;
    if (undefined && (header.tag == Tag::PixelData || vr == VR::OB || vr == VR::OW))
        return ReadFragments(header, set, encoding);
    if (undefined || vr == VR::SQ) return ReadSequence(header, set, encoding, depth);
    return ReadValue(header, set, encoding);
}

bool Reader::ReadValue(const Header& header, DicomDataSet& set, DicomEncoding encoding) {
    const std::uint64_t remaining = m_cursor.GetRemaining();
    if (header.length > remaining) {
        if (header.tag != Tag::PixelData) return Fail(Result::Cut);
        m_clipped = true;
    }
    auto element = std::make_unique<DicomDataSetElement>(header.tag, header.layout.vr);
    if (!header.layout.inTable) element->SetVrLetters(header.letters[0], header.letters[1]);
    element->SetElementOffset(header.offset);
    const unsigned unit = encoding == DicomEncoding::ExplicitBigEndian ? header.layout.unit : 1;
    if (header.length > longestLoadedValue || header.length > remaining) {
        element->SetStored(m_stream, header.valueOffset, header.length, unit);
        m_cursor.Skip(header.length);
    } else {
        std::string bytes(header.length, '\0');
        if (!m_cursor.Read(bytes.data(), bytes.size())) return Fail(Result::Cut);
        SwapUnits(bytes.data(), bytes.size(), unit);
        element->SetBytes(std::move(bytes));
    }
    set.Append(std::move(element));
    return true;
}

bool Reader::ReadSequence(const Header& header, DicomDataSet& set, DicomEncoding encoding, int depth) {
    if (depth == deepestNesting) return Fail(Result::Broken);
    const bool delimited = header.length == undefinedLength;
    // A sequence of unknown representation hides an implicit encoding, whatever surrounds it.
    if (header.layout.vr == VR::UN) encoding = DicomEncoding::ImplicitLittleEndian;
    const bool bigEndian = encoding == DicomEncoding::ExplicitBigEndian;

    auto owned =
        std::make_unique<DicomDataSetElement>(header.tag, VR::SQ, DicomDataSetElement::Form::Sequence);
    DicomDataSetElement& sequence = *owned;
    sequence.SetElementOffset(header.offset);
    sequence.SetLength(header.length);
    set.Append(std::move(owned));

    const std::uint64_t end = GetEnd(header.length);
    while (m_cursor.Tell() < end) {
        const std::uint64_t offset = m_cursor.Tell();
        const unsigned char* const bytes = m_cursor.Peek(8);
        if (!bytes) return Fail(Result::Cut);
        const std::uint32_t tag = ReadTag(bytes, bigEndian);
        const std::uint32_t length = ReadNumber(bytes + 4, 4, bigEndian);
        m_cursor.Skip(8);
        if (tag == Tag::SequenceDelimitation) {
            if (delimited) return true;
            continue;
        }
        if (tag == Tag::ItemDelimitation) continue;
        if (tag != Tag::Item) return Fail(Result::Broken);
        DicomDataSet& item = sequence.AddItem();
        item.SetItemOffset(offset);
        // The file is not cut where it has all of the sequence: the item's length is wrong.
        const bool isTooLong =
            !delimited && !m_clipped && length != undefinedLength && length > m_cursor.GetRemaining();
        const bool read = ReadElements(item, isTooLong ? end : GetEnd(length), length == undefinedLength,
                                       encoding, depth + 1);
        // An item longer than its sequence may have swallowed what belongs behind it.
        if (!item.Sort() || isTooLong || (!delimited && m_cursor.Tell() > end)) m_result.everything = false;
        if (!read) return false;
    }
    return !delimited || Fail(Result::Cut);
}

bool Reader::ReadFragments(const Header& header, DicomDataSet& set, DicomEncoding encoding) {
    const bool bigEndian = encoding == DicomEncoding::ExplicitBigEndian;
    std::vector<DicomFragment> fragments;
    bool closed = false;
    bool damaged = false;
    while (!closed && !damaged) {
        const unsigned char* const bytes = m_cursor.Peek(8);
        if (!bytes) break;
        const std::uint32_t tag = ReadTag(bytes, bigEndian);
        const std::uint32_t length = ReadNumber(bytes + 4, 4, bigEndian);
        closed = tag == Tag::SequenceDelimitation;
        damaged = !closed && (tag != Tag::Item || length == undefinedLength);
        if (!damaged) m_cursor.Skip(8);
        if (closed || damaged) break;
        fragments.push_back({m_cursor.Tell(), length});
        m_cursor.Skip(length);
    }
    auto element = std::make_unique<DicomDataSetElement>(header.tag, header.layout.vr);
    element->SetFragments(m_stream, std::move(fragments));
    element->SetElementOffset(header.offset);
    set.Append(std::move(element));
    // A writer that forgot to close the last value of a file has lost nothing.
    if (!closed && !damaged && m_cursor.Tell() == m_cursor.GetSize()) return true;
    return closed || Fail(damaged ? Result::Broken : Result::Cut);
}

}  // namespace

DicomReadResult ReadDicomDataSet(std::shared_ptr<const IDataStream> stream, DicomDataSet& root) {
    root.Clear();
    try {
        return Reader(std::move(stream)).Read(root);
    } catch (const std::exception&) {
        return {};
    }
}

std::unique_ptr<DicomDataSetElement> ReadHiddenSequence(std::uint32_t tag, std::string bytes) {
    // A reader is too large for the stack of a caller that goes down through sequences.
    return std::make_unique<Reader>(std::make_shared<MemoryDataStream>(std::move(bytes)))
        ->ReadAllAsSequence(tag);
}

bool CheckDicomFile(const IDataStream& stream, bool allowNoPreamble) {
    unsigned char head[preambleSize + 4];
    if (!stream.ReadExactly(0, head, sizeof head)) return false;
    if (std::memcmp(head + preambleSize, "DICM", 4) == 0) return true;
    if (!allowNoPreamble) return false;
    constexpr DicomEncoding encodings[] = {DicomEncoding::ImplicitLittleEndian,
                                           DicomEncoding::ExplicitLittleEndian,
                                           DicomEncoding::ExplicitBigEndian};
    return std::any_of(std::begin(encodings), std::end(encodings), [&](DicomEncoding encoding) {
        const std::uint32_t tag = ReadTag(head, encoding == DicomEncoding::ExplicitBigEndian);
        return (TagGroup(tag) == 0x0002 || TagGroup(tag) == 0x0008) &&
               LooksLikeElement(head, encoding, stream.GetSize());
    });
}

bool CheckDicomFile(const std::string& path, bool allowNoPreamble) {
    const auto stream = FileInputDataStream::Open(path);
    return stream && CheckDicomFile(*stream, allowNoPreamble);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
