#include "datamodel/dicomcodec/DicomDataSet.h"

#include <algorithm>
#include <utility>

#include "datamodel/dictionary/DicomDictionary.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

namespace {

bool IsEqualElement(const DicomDataSetElement& first, const DicomDataSetElement& second) {
    if (first.GetTag() != second.GetTag() || first.GetForm() != second.GetForm() ||
        first.GetItemCount() != second.GetItemCount())
        return false;
    if (first.IsEncapsulated()) return false;
    for (std::size_t i = 0; i < first.GetItemCount(); ++i)
        if (!IsEqual(*first.GetItem(i), *second.GetItem(i))) return false;
    if (first.IsSequence()) return true;
    if (first.GetLength() != second.GetLength()) return false;
    const std::string* const a = first.GetBytes();
    const std::string* const b = second.GetBytes();
    return a && b && *a == *b;
}

}  // namespace

void SwapUnits(char* bytes, std::size_t size, unsigned unit) {
    if (unit < 2) return;
    char* const end = bytes + size / unit * unit;
    // Pixels
    if (unit == 2) {
        for (; bytes != end; bytes += 2) std::swap(bytes[0], bytes[1]);
    }
    for (; bytes != end; bytes += unit) std::reverse(bytes, bytes + unit);
}

DicomDataSetElement::DicomDataSetElement(std::uint32_t tag, ValueRepresentation vr, Form form)
    : m_tag(tag), m_vr(vr), m_form(form) {
    if (form == Form::Encapsulated) m_length = undefinedLength;
}

DicomDataSetElement::~DicomDataSetElement() = default;

void DicomDataSetElement::SetVr(ValueRepresentation vr) {
    m_vr = vr;
    m_vrLetters = {};
}

const std::string* DicomDataSetElement::GetBytes() const {
    if (m_form != Form::Value) return nullptr;
    if (m_loaded) return &m_bytes;
    // The length comes from a file that may be shorter than it says: memory grows only with what is there.
    constexpr std::size_t step = 1 << 24;
    std::string bytes;
    while (bytes.size() < m_length) {
        const std::size_t done = bytes.size();
        const std::size_t count = std::min<std::size_t>(step, m_length - done);
        bytes.resize(done + count);
        if (ReadBytes(done, bytes.data() + done, count) != count) return nullptr;
    }
    m_bytes = std::move(bytes);
    m_loaded = true;
    return &m_bytes;
}

std::size_t DicomDataSetElement::ReadBytes(std::uint64_t offset, void* buffer, std::size_t size) const {
    if (m_form != Form::Value || offset >= m_length) return 0;
    size = static_cast<std::size_t>(std::min<std::uint64_t>(size, m_length - offset));
    if (m_loaded) {
        std::copy_n(m_bytes.data() + offset, size, static_cast<char*>(buffer));
        return size;
    }
    char* const out = static_cast<char*>(buffer);
    const bool isWhole = offset % m_swappedUnit == 0 && size % m_swappedUnit == 0;
    if (isWhole) {
        const std::size_t count = m_stream->ReadAt(m_storedOffset + offset, out, size);
        SwapUnits(out, count, m_swappedUnit);
        return count;
    }

    // Whole units around the wanted range, since a unit can only be swapped as a whole.
    const std::uint64_t first = offset / m_swappedUnit * m_swappedUnit;
    const std::uint64_t last = std::min<std::uint64_t>(
        m_length, (offset + size + m_swappedUnit - 1) / m_swappedUnit * m_swappedUnit);
    std::string units(static_cast<std::size_t>(last - first), '\0');
    const std::size_t count = m_stream->ReadAt(m_storedOffset + first, units.data(), units.size());
    SwapUnits(units.data(), count, m_swappedUnit);
    const std::size_t lead = static_cast<std::size_t>(offset - first);
    size = std::min(size, count > lead ? count - lead : 0);
    std::copy_n(units.data() + lead, size, out);
    return size;
}

std::uint64_t DicomDataSetElement::GetAvailableSize() const {
    if (m_form != Form::Value) return 0;
    if (m_loaded) return m_length;
    const std::uint64_t end = m_stream->GetSize();
    return std::min<std::uint64_t>(m_length, end > m_storedOffset ? end - m_storedOffset : 0);
}

void DicomDataSetElement::SetBytes(std::string bytes) {
    m_form = Form::Value;
    m_length = static_cast<std::uint32_t>(bytes.size());
    m_bytes = std::move(bytes);
    m_loaded = true;
    m_stream.reset();
    m_items.clear();
    m_fragments.clear();
}

void DicomDataSetElement::SetStored(std::shared_ptr<const IDataStream> stream, std::uint64_t offset,
                                    std::uint32_t length, unsigned swappedUnit) {
    SetBytes({});
    m_stream = std::move(stream);
    m_storedOffset = offset;
    m_length = length;
    m_swappedUnit = static_cast<std::uint8_t>(swappedUnit);
    m_loaded = false;
}

DicomDataSet* DicomDataSetElement::GetItem(std::size_t index) const {
    return index < m_items.size() ? m_items[index].get() : nullptr;
}

DicomDataSet& DicomDataSetElement::AddItem() { return AddItem(std::make_unique<DicomDataSet>()); }

DicomDataSet& DicomDataSetElement::AddItem(std::unique_ptr<DicomDataSet> item) {
    return *m_items.emplace_back(std::move(item));
}

std::unique_ptr<DicomDataSet> DicomDataSetElement::TakeItem(std::size_t index) {
    return std::move(m_items[index]);
}

void DicomDataSetElement::SetFragments(std::shared_ptr<const IDataStream> stream,
                                       std::vector<DicomFragment> fragments) {
    SetBytes({});
    m_form = Form::Encapsulated;
    m_length = undefinedLength;
    m_stream = std::move(stream);
    m_fragments = std::move(fragments);
}

DicomDataSet::Elements::const_iterator DicomDataSet::LowerBound(std::uint32_t tag) const {
    // Files are sorted, so that a new element nearly always comes last.
    if (m_elements.empty() || ComesBefore(m_elements.back()->GetTag(), tag)) return m_elements.end();
    return std::lower_bound(
        m_elements.begin(), m_elements.end(), tag,
        [](const auto& element, std::uint32_t other) { return ComesBefore(element->GetTag(), other); });
}

DicomDataSetElement* DicomDataSet::Find(std::uint32_t tag) const {
    const auto found = LowerBound(tag);
    return found != m_elements.end() && (*found)->GetTag() == tag ? found->get() : nullptr;
}

DicomDataSetElement* DicomDataSet::FindAttribute(int id) const {
    const DicomAttribute& attribute = DicomDictionary::GetAttribute(id);
    return attribute.id == 0 ? nullptr : Find(attribute.GetTag());
}

bool DicomDataSet::Insert(std::unique_ptr<DicomDataSetElement> element) {
    const auto place = LowerBound(element->GetTag());
    if (place != m_elements.end() && (*place)->GetTag() == element->GetTag()) return false;
    m_elements.insert(place, std::move(element));
    return true;
}

DicomDataSetElement& DicomDataSet::Replace(std::unique_ptr<DicomDataSetElement> element) {
    DicomDataSetElement& result = *element;
    Remove(result.GetTag());
    Insert(std::move(element));
    return result;
}

std::unique_ptr<DicomDataSetElement> DicomDataSet::Take(std::uint32_t tag) {
    const auto found = LowerBound(tag);
    if (found == m_elements.end() || (*found)->GetTag() != tag) return nullptr;
    const auto place = m_elements.begin() + (found - m_elements.cbegin());
    std::unique_ptr<DicomDataSetElement> element = std::move(*place);
    m_elements.erase(place);
    return element;
}

bool DicomDataSet::Sort() {
    const auto notAscending = [](const auto& a, const auto& b) {
        return !ComesBefore(a->GetTag(), b->GetTag());
    };
    if (std::adjacent_find(m_elements.begin(), m_elements.end(), notAscending) == m_elements.end())
        return true;
    std::stable_sort(m_elements.begin(), m_elements.end(),
                     [](const auto& a, const auto& b) { return ComesBefore(a->GetTag(), b->GetTag()); });
    bool isSame = true;
    const auto end =
        std::unique(m_elements.begin(), m_elements.end(), [&isSame](const auto& a, const auto& b) {
            if (a->GetTag() != b->GetTag()) return false;
            isSame = isSame && IsEqualElement(*a, *b);
            return true;
        });
    m_elements.erase(end, m_elements.end());
    return isSame;
}

bool IsEqual(const DicomDataSet& first, const DicomDataSet& second) {
    return std::equal(first.GetElements().begin(), first.GetElements().end(), second.GetElements().begin(),
                      second.GetElements().end(),
                      [](const auto& a, const auto& b) { return IsEqualElement(*a, *b); });
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
