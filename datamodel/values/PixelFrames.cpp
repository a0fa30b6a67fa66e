#include "datamodel/values/PixelFrames.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <utility>

namespace BrelmontDental::DataModule {

FrameDataType& FrameDataType::operator=(const FrameDataType& other) {
    m_fragments = other.m_fragments;
    return *this;
}

void FrameDataType::SetBuffer(unsigned int fragment, PointerDataType buffer) {
    m_fragments[fragment] = std::move(buffer);
}

const PointerDataType& FrameDataType::GetFragment(unsigned int fragment) const {
    static const PointerDataType none;
    const auto found = m_fragments.find(fragment);
    return found == m_fragments.end() ? none : found->second;
}

const PointerDataType& FrameDataType::GetPlane(unsigned int plane) const {
    return GetFragment(HasPlanes() ? plane : 0);
}

bool FrameDataType::IsIncomplete() const {
    if (m_fragments.empty()) return true;
    const auto count = static_cast<unsigned int>(m_fragments.size());
    // A compressed frame is one fragment, however its planes will lie.
    const bool compressed = count == 1 && m_description.Encapsulated.HasValue(true);
    if (HasPlanes() && !compressed && !m_description.SamplesPerPixel.HasValue(count)) return true;
    return std::any_of(m_fragments.begin(), m_fragments.end(),
                       [](const auto& fragment) { return fragment.second.IsNull(); });
}

FrameContainerDataType& FrameContainerDataType::operator=(const FrameContainerDataType& other) {
    if (this == &other) return *this;
    PixelDescription::operator=(other);
    m_modified = other.m_modified;
    DeleteFrames();
    for (const auto& [index, frame] : other.m_frames) CreateFrame(index) = frame;
    return *this;
}

void FrameContainerDataType::Clear() {
    DeleteFrames();
    PixelDescription::operator=({});
    m_modified = false;
}

FrameDataType* FrameContainerDataType::GetFrame(unsigned int index) {
    const auto found = m_frames.find(index);
    return found == m_frames.end() ? nullptr : &found->second;
}

const FrameDataType* FrameContainerDataType::GetFrame(unsigned int index) const {
    return const_cast<FrameContainerDataType*>(this)->GetFrame(index);
}

FrameDataType& FrameContainerDataType::CreateFrame(unsigned int index) {
    m_frames.erase(index);
    return m_frames.try_emplace(index, *this, index).first->second;
}

bool FrameContainerDataType::IsIncomplete() const {
    if (m_frames.empty() || m_frames.size() != GetFrameCount()) return true;
    if (Rows.IsEmpty() || Columns.IsEmpty() || RowStride.IsEmpty() || BitsAllocated.IsEmpty() ||
        SamplesPerPixel.IsEmpty() || Interlacing.IsEmpty())
        return true;
    return std::any_of(m_frames.begin(), m_frames.end(),
                       [](const auto& frame) { return frame.second.IsIncomplete(); });
}

bool FrameCoversPixels(const FrameDataType& frame) {
    if (frame.IsIncomplete()) return false;
    const PixelDescription& description = frame.GetDescription();
    const std::uint64_t rows = description.Rows.GetValue();
    const std::uint64_t columns = description.Columns.GetValue();
    const std::uint64_t samples = description.SamplesPerPixel.GetValue();
    const std::uint64_t bits =
        std::max(description.BitsAllocated.GetValue(), description.BitsStored.GetValue());
    if (rows == 0 || columns == 0 || samples == 0 || bits == 0) return false;
    // Within these limits the numbers below cannot overflow.
    if (samples > UINT16_MAX || bits > 64) return false;

    const bool planes = description.Interlacing.HasValue(Interlacing::Planes);
    const std::uint64_t rowBytes = (bits + 7) / 8 * columns * (planes ? 1 : samples);
    const auto stride =
        static_cast<std::uint64_t>(std::llabs(static_cast<long long>(description.RowStride.GetValue())));
    const std::uint64_t needed = (rows - 1) * stride + rowBytes;
    for (unsigned int plane = 0; plane < (planes ? samples : 1); ++plane)
        if (frame.GetPlane(plane).GetSize() < needed) return false;
    return true;
}

}  // namespace BrelmontDental::DataModule
