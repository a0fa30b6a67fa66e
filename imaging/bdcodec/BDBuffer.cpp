#include "imaging/bdcodec/BDBuffer.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <cstring>
#include <functional>
#include <utility>

#include "imaging/buffertools/RowBands.h"

namespace {

constexpr std::int64_t MaxImageBytes = 0x7FFFFFFF;
constexpr int DefaultAlignment = 32;
constexpr std::size_t kLargeCopy = std::size_t{1} << 20;  // bytes that are worth more than one processor

std::int64_t RoundUp(std::int64_t value, std::int64_t alignment) {
    return (value + alignment - 1) / alignment * alignment;
}

// How the planes of a format lie in one block.
struct PlaneLayout {
    std::size_t stride = 0;
    std::size_t planeBytes = 0;
    std::size_t blockBytes = 0;  // with room to move the first plane to the alignment; 0 when impossible

    PlaneLayout(const BDBuffer2DInfo& format, int alignment) {
        if (format.components > BDBuffer2D::MaxPlanes) return;
        const std::size_t bytes = CheckedImageBytes(format.width, format.height, format.components,
                                                    format.GetBytesPerSample(), alignment);
        if (bytes == 0) return;
        planeBytes = bytes / format.components;
        stride = planeBytes / format.height;
        blockBytes = bytes + alignment - 1;
    }
};

template <class Sample>
bool FillRow(std::uint8_t* row, int width, int value) {
    std::fill_n(reinterpret_cast<Sample*>(row), width, static_cast<Sample>(value));
    return true;
}

template <class Sample>
bool IsRowClose(const std::uint8_t* first, const std::uint8_t* second, int width, int tolerance) {
    const auto* a = reinterpret_cast<const Sample*>(first);
    const auto* b = reinterpret_cast<const Sample*>(second);
    return std::equal(a, a + width, b, [tolerance](int x, int y) { return std::abs(x - y) <= tolerance; });
}

bool IsRowClose(const BDBuffer2D& format, const std::uint8_t* a, const std::uint8_t* b, int tolerance) {
    switch (format.GetBytesPerSample()) {
        case 1:
            return format.isUnsigned ? IsRowClose<std::uint8_t>(a, b, format.width, tolerance)
                                     : IsRowClose<std::int8_t>(a, b, format.width, tolerance);
        case 2:
            return format.isUnsigned ? IsRowClose<std::uint16_t>(a, b, format.width, tolerance)
                                     : IsRowClose<std::int16_t>(a, b, format.width, tolerance);
        default:
            return false;
    }
}

// Limits a span to the bounds; false when the limiting leaves nothing.
bool ClipSpan(int& start, int& length, int boundStart, int boundLength) {
    const std::int64_t end = std::int64_t{start} + length;
    const std::int64_t boundEnd = std::int64_t{boundStart} + boundLength;
    if (start >= boundStart && end <= boundEnd) return true;
    start = std::max(start, boundStart);
    length = static_cast<int>(std::max<std::int64_t>(std::min(end, boundEnd) - start, 0));
    return length > 0;
}

void AlignSpan(int& start, int& length, int step) {
    if (step < 2) return;
    const std::int64_t end = (std::int64_t{start} + length + step - 1) / step * step;
    start = start / step * step;
    length = static_cast<int>(std::max<std::int64_t>(end - start, 0));
}

}  // namespace

std::size_t CheckedImageBytes(std::int64_t width, std::int64_t height, std::int64_t components,
                              std::int64_t bytesPerSample, std::int64_t alignment) {
    std::int64_t bytes = 1;
    for (const std::int64_t factor : {width, bytesPerSample}) {
        if (factor <= 0 || factor > MaxImageBytes / bytes) return 0;
        bytes *= factor;
    }
    if (alignment <= 0 || alignment > MaxImageBytes || !std::has_single_bit(std::uint64_t(alignment)))
        return 0;
    bytes = RoundUp(bytes, alignment);
    for (const std::int64_t factor : {height, components}) {
        if (factor <= 0 || factor > MaxImageBytes / bytes) return 0;
        bytes *= factor;
    }
    return static_cast<std::size_t>(bytes);
}

int BitsForValue(std::uint32_t value) { return static_cast<int>(std::bit_width(value)); }

int BitsForSignedValue(int value) {
    const auto magnitude = static_cast<std::uint32_t>(value);
    return BitsForValue(value < 0 ? 0 - magnitude : magnitude);
}

int ShiftValue(int value, int shift) {
    if (shift > 0) return static_cast<int>(value / (std::int64_t{1} << std::min(shift, 32)));
    return static_cast<int>(std::int64_t{value} << std::min(-shift, 32));
}

int BDPixelType::GetContainerBits() const {
    if (bits < 1 || bits > 32) return 0;
    return static_cast<int>(std::bit_ceil(static_cast<unsigned>(bits + 7) / 8)) * 8;
}

int BDPixelType::GetMinValue() const {
    if (isUnsigned || bits < 1) return 0;
    return static_cast<int>(-(std::int64_t{1} << (std::min(bits, 32) - 1)));
}

int BDPixelType::GetMaxValue() const {
    const int valueBits = std::clamp(isUnsigned ? bits : bits - 1, 0, 31);
    return static_cast<int>((std::int64_t{1} << valueBits) - 1);
}

int BDPixelType::Clamp(int value) const { return std::clamp(value, GetMinValue(), GetMaxValue()); }

bool BDPixelType::CanHold(const BDPixelType& other) const {
    return bits == other.bits && isUnsigned == other.isUnsigned && other.components <= components;
}

bool BDPixelType::Equals(const BDPixelType& other) const {
    return components == other.components && bits == other.bits && isUnsigned == other.isUnsigned;
}

BDBuffer2DInfo::BDBuffer2DInfo(int width, int height, int components, int bits, bool isUnsigned)
    : BDPixelType{components, bits, isUnsigned}, width(width), height(height) {}

bool BDBuffer2DInfo::HasSameFormat(const BDBuffer2DInfo& other) const {
    return Equals(other) && width == other.width && height == other.height;
}

BDBuffer2D::BDBuffer2D(int width, int height, int components, int bits, int stride, bool isUnsigned)
    : BDBuffer2DInfo(width, height, components, bits, isUnsigned), stride(stride) {}

BDBuffer2D::BDBuffer2D(const BDBuffer2DInfo& format, int stride) : BDBuffer2DInfo(format), stride(stride) {}

bool BDBuffer2D::SetPlane(void* pointer, int index) {
    if (index < 0 || index >= MaxPlanes) return false;
    plane[index] = static_cast<std::uint8_t*>(pointer);
    return true;
}

void BDBuffer2D::ResetPlanes(int newStride) {
    stride = newStride;
    plane.fill(nullptr);
}

bool BDBuffer2D::FitsInto(const BDBuffer2D& other) const {
    return &other == this || (other.CanHold(*this) && width <= other.width && height <= other.height);
}

bool BDBuffer2D::SelectPlanes(BDBuffer2D& destination, int i0, int i1, int i2, int i3) const {
    if (!IsValid()) return false;
    BDBuffer2D view(*this, stride);
    view.components = 0;
    for (const int index : {i0, i1, i2, i3}) {
        if (index >= 0 && index < components) view.plane[view.components++] = plane[index];
    }
    destination = view;
    return destination.IsValid();
}

bool BDBuffer2D::GetPlane(BDBuffer2D& destination, int index) const {
    return SelectPlanes(destination, index, NoPlane, NoPlane, NoPlane);
}

int BDBuffer2D::GetAlphaIndex() const {
    return IsValid() && (components == 2 || components == 4) ? components - 1 : NoPlane;
}

bool BDBuffer2D::GetColorPlanes(BDBuffer2D& destination, bool expandGray) const {
    if (components >= 3) return SelectPlanes(destination, 0, 1, 2, NoPlane);
    return expandGray ? SelectPlanes(destination, 0, 0, 0, NoPlane) : GetPlane(destination, 0);
}

bool BDBuffer2D::GetSubBuffer(BDBuffer2D& destination, int x, int y, int width, int height) const {
    BDBuffer2D view(*this, stride);
    view.width = width;
    view.height = height;
    const std::ptrdiff_t offset = std::ptrdiff_t{y} * stride + std::ptrdiff_t{x} * GetBytesPerSample();
    for (int i = 0; i < components && i < MaxPlanes; ++i) {
        if (plane[i] != nullptr) view.plane[i] = plane[i] + offset;
    }
    destination = view;
    return destination.IsValid();
}

bool BDBuffer2D::GetSubBuffer(BDBuffer2D& destination, const BDRect& rect) const {
    return GetSubBuffer(destination, rect.x, rect.y, rect.width, rect.height);
}

bool BDBuffer2D::CopyTo(const BDBuffer2D& destination) const {
    if (&destination == this) return true;
    if (!FitsInto(destination)) return false;
    for (int i = 0; i < components; ++i) {
        if (plane[i] == nullptr || destination.plane[i] == nullptr) return false;
        const auto copyRows = [&](int first, int last) {
            for (int row = first; row < last; ++row) {
                std::memmove(destination.GetRow(i, row), GetRow(i, row), GetRowBytes());
            }
        };
        // Rows that other rows are copied over must go first.
        const bool isApart = std::less_equal<>()(GetRow(i, height), destination.plane[i]) ||
                             std::less_equal<>()(destination.GetRow(i, height), plane[i]);
        if (isApart && GetRowBytes() * height > kLargeCopy) {
            ForRowBands(height, copyRows);
        } else {
            copyRows(0, height);
        }
    }
    return true;
}

bool BDBuffer2D::CloneTo(BDImageMemory& destination, int alignment) const {
    if (destination.m_memory.Contains(plane[0])) {
        BDImageMemory copy;
        if (!CloneTo(copy, alignment)) return false;
        destination = std::move(copy);
        return true;
    }
    if (destination.Create(*this, alignment) && CopyTo(destination)) return true;
    destination.FreeMemory();
    return false;
}

bool BDBuffer2D::Fill(int value) const {
    if (!IsValid()) return false;
    const int sample = Clamp(value);
    const std::size_t rowBytes = GetRowBytes();
    for (int i = 0; i < components; ++i) {
        if (plane[i] == nullptr) return false;
        if (height <= 0 || width <= 0) continue;
        bool filled = false;
        switch (GetBytesPerSample()) {
            case 1:
                filled = FillRow<std::uint8_t>(plane[i], width, sample);
                break;
            case 2:
                filled = FillRow<std::uint16_t>(plane[i], width, sample);
                break;
            case 4:
                filled = FillRow<std::uint32_t>(plane[i], width, sample);
                break;
        }
        if (!filled) return false;
        for (int row = 1; row < height; ++row) std::memcpy(GetRow(i, row), plane[i], rowBytes);
    }
    return true;
}

bool BDBuffer2D::IsEqual(const BDBuffer2D& other, int tolerance) const {
    if (&other == this) return true;
    if (!FitsInto(other)) return false;
    for (int i = 0; i < components; ++i) {
        if (plane[i] == nullptr || other.plane[i] == nullptr) return plane[i] == other.plane[i];
        for (int row = 0; row < height; ++row) {
            const std::uint8_t* a = GetRow(i, row);
            const std::uint8_t* b = other.GetRow(i, row);
            if (std::memcmp(a, b, GetRowBytes()) == 0) continue;
            if (tolerance == 0 || !IsRowClose(*this, a, b, tolerance)) return false;
        }
    }
    return true;
}

bool BDBuffer2D::ExtractRect(BDImageMemory& destination, const BDRect& rect, int fillValue) const {
    BDImageMemory result;
    BDRect overlap = rect;
    bool done = result.Create(BDBuffer2DInfo(rect.width, rect.height, components, bits, isUnsigned));
    if (done && !overlap.Intersect(BDRect::FromBuffer(*this))) {
        done = result.Fill(fillValue);
    } else if (done) {
        BDBuffer2D from, to;
        const bool covered = overlap == rect;
        done =
            (covered || result.Fill(fillValue)) && GetSubBuffer(from, overlap) &&
            result.GetSubBuffer(to, overlap.x - rect.x, overlap.y - rect.y, overlap.width, overlap.height) &&
            from.CopyTo(to);
    }
    if (!done) result.Release();
    destination = std::move(result);
    return done;
}

bool BDBuffer2D::CreateOverlapMask(BDImageMemory& destination, const BDRect& rect) const {
    BDImageMemory result(rect.width, rect.height, 1, 8);
    BDRect overlap = rect;
    const bool overlaps = overlap.Intersect(BDRect::FromBuffer(*this));
    bool done = result.Allocate() && result.Fill(0);
    if (done && overlaps) {
        BDBuffer2D view;
        done = result.GetSubBuffer(view, overlap.x - rect.x, overlap.y - rect.y, overlap.width,
                                   overlap.height) &&
               view.Fill(255);
    }
    if (!done) result.Release();
    destination = std::move(result);
    return done;
}

BDMemory::BDMemory(BDMemory&& other) noexcept
    : m_data(std::move(other.m_data)), m_size(std::exchange(other.m_size, 0)) {}

BDMemory& BDMemory::operator=(BDMemory&& other) noexcept {
    m_data = std::move(other.m_data);
    m_size = std::exchange(other.m_size, 0);
    return *this;
}

std::uint8_t* BDMemory::Allocate(std::size_t size) {
    if (size == m_size) return m_data.get();
    Platform::BlockPointer block = Platform::AllocateBlock(size);
    if (!block) return nullptr;
    m_data = std::move(block);
    m_size = size;
    return m_data.get();
}

void BDMemory::Free() {
    m_data.reset();
    m_size = 0;
}

bool BDMemory::Contains(const std::uint8_t* address) const {
    return m_data && !std::less<>()(address, m_data.get()) && std::less<>()(address, m_data.get() + m_size);
}

BDImageMemory::BDImageMemory(BDImageMemory&& other) noexcept
    : BDBuffer2D(other), m_memory(std::move(other.m_memory)) {
    other.Release();
}

BDImageMemory& BDImageMemory::operator=(BDImageMemory&& other) noexcept {
    if (&other == this) return *this;
    BDBuffer2D::operator=(other);
    m_memory = std::move(other.m_memory);
    other.Release();
    return *this;
}

bool BDImageMemory::Allocate(int alignment) {
    if (alignment == 0) alignment = DefaultAlignment;
    const PlaneLayout layout(*this, alignment);
    std::uint8_t* block = layout.blockBytes != 0 ? m_memory.Allocate(layout.blockBytes) : nullptr;
    if (block == nullptr) return false;
    block += (alignment - reinterpret_cast<std::uintptr_t>(block) % alignment) % alignment;
    ResetPlanes(static_cast<int>(layout.stride));
    for (int i = 0; i < components; ++i) plane[i] = block + i * layout.planeBytes;
    return true;
}

bool BDImageMemory::Create(const BDBuffer2DInfo& format, int alignment) {
    ClearPlanes();
    SetFormat(format);
    const PlaneLayout layout(*this, alignment == 0 ? DefaultAlignment : alignment);
    // Two large images at the same time would be one too many.
    if (layout.blockBytes != m_memory.GetSize()) m_memory.Free();
    if (Allocate(alignment)) return true;
    Release();
    return false;
}

bool BDImageMemory::Create(int width, int height, int components, int bits, int alignment) {
    return Create(BDBuffer2DInfo(width, height, components, bits), alignment);
}

void BDImageMemory::FreeMemory() {
    m_memory.Free();
    ClearPlanes();
    components = 0;
}

void BDImageMemory::Release() {
    FreeMemory();
    bits = width = height = 0;
}

BDSize::BDSize(int width, int height) : width(std::max(width, 0)), height(std::max(height, 0)) {}

BDRect::BDRect(int x, int y, int width, int height)
    : x(x), y(y), width(std::max(width, 0)), height(std::max(height, 0)) {}

bool BDRect::Intersect(const BDRect& other) {
    const std::int64_t right = std::min(std::int64_t{x} + width, std::int64_t{other.x} + other.width);
    const std::int64_t bottom = std::min(std::int64_t{y} + height, std::int64_t{other.y} + other.height);
    x = std::max(x, other.x);
    y = std::max(y, other.y);
    const bool overlaps = right > x && bottom > y;
    width = overlaps ? static_cast<int>(right - x) : 0;
    height = overlaps ? static_cast<int>(bottom - y) : 0;
    return overlaps;
}

bool BDRect::ClipTo(const BDRect& bounds) {
    if (ClipSpan(x, width, bounds.x, bounds.width) && ClipSpan(y, height, bounds.y, bounds.height))
        return true;
    *this = BDRect();
    return false;
}

bool BDRect::AlignToGrid(int stepX, int stepY) {
    AlignSpan(x, width, stepX);
    AlignSpan(y, height, stepY);
    return !IsEmpty();
}

void BDRect::Offset(int dx, int dy) {
    x += dx;
    y += dy;
}

void BDRect::Inflate(int left, int top, int right, int bottom) {
    const BDRect grown(x - left, y - top, width + left + right, height + top + bottom);
    *this = grown.IsEmpty() ? BDRect() : grown;
}

bool BDRect::IsInside(const BDRect& other) const {
    if (IsEmpty() || other.IsEmpty()) return false;
    BDRect clipped = *this;
    return clipped.ClipTo(other) && clipped == *this;
}

bool BDRect::operator==(const BDRect& other) const {
    return x == other.x && y == other.y && std::max(width, 0) == std::max(other.width, 0) &&
           std::max(height, 0) == std::max(other.height, 0);
}

bool BDRect::GetAlignedSubBuffer(const BDBuffer2D& source, BDBuffer2D& destination, int stepX,
                                 int stepY) const {
    BDRect area = *this;
    area.AlignToGrid(stepX, stepY);
    return area.ClipTo(BDRect::FromBuffer(source)) && !area.IsEmpty() &&
           source.GetSubBuffer(destination, area);
}
