#include "imaging/luts/BDLut.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <type_traits>
#include <vector>

#include "imaging/buffertools/Blocks.h"
#include "imaging/buffertools/KernelBySize.h"
#include "imaging/buffertools/KernelRows.h"
#include "imaging/buffertools/RowBands.h"

namespace {

constexpr int kMinBits = 8;
constexpr int kMaxBits = 16;

bool IsDepth(int bits) { return bits >= kMinBits && bits <= kMaxBits; }

// Cut toward zero and limited before the conversion, which is undefined for what an int cannot hold. Not a
// number is 0.
int ToEntry(double value, int largest) {
    if (!(value > 0)) return 0;
    return value < largest ? static_cast<int>(value) : largest;
}

// A hyperbola through the ends of the range, which bends a line down for a positive curvature and up for a
// negative one.
class Bend {
  public:
    Bend(int curvature, int fullScale) : m_curvature(curvature), m_largest(fullScale - 1) {
        if (curvature == 0) return;
        const auto pull = static_cast<float>(fullScale / 2 * (128.0 - std::abs(curvature)) / 128);
        m_near = static_cast<float>(double{pull} * pull / (2 * double{pull} - fullScale));
        m_far = static_cast<float>(m_largest - double{m_near});
        m_factor = static_cast<float>(m_near * (double{m_near} - fullScale - 1));
    }

    int Apply(int value) const {
        if (m_curvature == 0) return value;
        if (m_curvature == -128) return m_largest;
        const double bent = m_curvature > 0 ? m_factor / (double{m_far} - value) + m_near
                                            : m_factor / (double{m_near} - value) + m_far;
        return ToEntry(bent + 0.5, m_largest);
    }

  private:
    int m_curvature;
    int m_largest;
    float m_near = 0;
    float m_far = 0;
    float m_factor = 0;
};

// Calls work with the first entry of a channel, in the type that the table has.
template <class Work>
decltype(auto) WithEntries(const BDImage& table, int channel, Work work) {
    return table.bits <= 8 ? work(table.GetRowAs<std::uint8_t>(channel, 0))
                           : work(table.GetRowAs<std::uint16_t>(channel, 0));
}

// Limited to the range of the table.
template <class Entry>
void StoreEntry(Entry& entry, int value, int largest) {
    entry = static_cast<Entry>(std::clamp(value, 0, largest));
}

// Shifts left for a negative distance.
std::uint32_t ShiftRight(std::uint32_t value, int distance) {
    return distance >= 0 ? value >> distance : value << -distance;
}

}  // namespace

bool BDLut::Create(int inBits, int outBits, int channels, bool identity) {
    Release();
    if (!IsDepth(inBits) || !IsDepth(outBits) || channels < 1 || channels > BDBuffer2D::MaxPlanes) {
        return false;
    }
    return m_table.Create(1 << inBits, 1, channels, outBits) && (identity ? FillIdentity() : Clear());
}

bool BDLut::CreateLike(const BDLut& other, bool identity) {
    return Create(other.GetInputBits(), other.GetOutputBits(), other.GetChannelCount(), identity);
}

bool BDLut::CopyTo(BDLut& other) const { return &other == this || m_table.CloneTo(other.m_table); }

int BDLut::GetInputBits() const {
    return IsValid() ? BitsForValue(static_cast<std::uint32_t>(m_table.width)) - 1 : 0;
}

bool BDLut::HasRange(int first, int count, int channel) const {
    return IsValid() && channel >= 0 && channel < GetChannelCount() && first >= 0 && count >= 0 &&
           first <= GetSize() - count;
}

int BDLut::Load(int index, int channel) const {
    return WithEntries(m_table, channel, [&](const auto* entries) -> int { return entries[index]; });
}

void BDLut::Store(int index, int value, int channel) {
    WithEntries(m_table, channel,
                [&](auto* entries) { StoreEntry(entries[index], value, GetFullScale() - 1); });
}

bool BDLut::GetValue(int index, int& value, int channel) const {
    return GetValues(index, std::span(&value, 1), channel);
}

bool BDLut::GetValues(int first, std::span<int> values, int channel) const {
    const int count = static_cast<int>(values.size());
    if (!HasRange(first, count, channel)) return false;
    WithEntries(m_table, channel,
                [&](const auto* entries) { std::copy_n(entries + first, count, values.begin()); });
    return true;
}

bool BDLut::SetValue(int index, int value, int channel) { return SetChannelValues(index, 1, value, channel); }

bool BDLut::SetValues(int first, std::span<const int> values, int channel) {
    const int count = static_cast<int>(values.size());
    if (!HasRange(first, count, channel)) return false;
    WithEntries(m_table, channel, [&, largest = GetFullScale() - 1](auto* entries) {
        for (int i = 0; i < count; ++i) StoreEntry(entries[first + i], values[i], largest);
    });
    return true;
}

bool BDLut::SetChannelValues(int first, int count, int value, int channel) {
    if (!HasRange(first, count, channel)) return false;
    value = std::clamp(value, 0, GetFullScale() - 1);
    WithEntries(m_table, channel, [&](auto* entries) { std::fill_n(entries + first, count, value); });
    return true;
}

bool BDLut::Clear() { return IsValid() && m_table.Fill(0); }

bool BDLut::FillLinear(int first, int count, int startValue, int endValue, int channel) {
    if (!HasRange(first, count, channel)) return false;
    const std::int64_t rise = static_cast<std::int64_t>(endValue) - startValue;
    const std::int64_t half = rise < 0 ? -(count / 2) : count / 2;
    const int largest = GetFullScale() - 1;
    WithEntries(m_table, channel, [&](auto* entries) {
        for (int i = 0; i < count; ++i) {
            // Exact, since the dividend has less than 53 bits, and faster than a division of whole numbers.
            const auto step = static_cast<std::int64_t>(static_cast<double>(rise * i + half) / count);
            entries[first + i] = static_cast<std::remove_reference_t<decltype(*entries)>>(
                std::clamp<std::int64_t>(startValue + step, 0, largest));
        }
    });
    return true;
}

bool BDLut::FillIdentityChannel(int channel) {
    return IsValid() && FillLinear(0, GetSize(), 0, GetFullScale(), channel);
}

bool BDLut::FillIdentity() {
    for (int i = 0; i < GetChannelCount(); ++i) {
        if (!FillIdentityChannel(i)) return false;
    }
    return IsValid();
}

bool BDLut::FillInverseChannel(int channel) {
    return IsValid() && FillLinear(0, GetSize(), GetFullScale() - 1, -1, channel);
}

bool BDLut::FillInverse() {
    for (int i = 0; i < GetChannelCount(); ++i) {
        if (!FillInverseChannel(i)) return false;
    }
    return IsValid();
}

bool BDLut::FillRangeWithSource(int first, int count, int lowValue, int highValue, int channel) {
    if (!HasRange(first, count, channel)) return false;
    const int after = first + count;
    return SetChannelValues(0, first, lowValue, channel) &&
           FillLinear(first, count, lowValue, highValue, channel) &&
           SetChannelValues(after, GetSize() - after, highValue, channel);
}

bool BDLut::FillSpan(int first, int last, int channel) {
    return IsValid() && FillRangeWithSource(first, std::max(last - first, 0) + 1, 0, GetFullScale(), channel);
}

bool BDLut::FillWithFiller(int first, int count, float lowValue, float highValue, const Filler& filler,
                           int channel) {
    if (!HasRange(first, count, channel)) return false;
    // Curves are defined in single precision; a range of one entry shows their beginning.
    const float step = count > 1 ? 1.0f / static_cast<float>(count - 1) : 0.0f;
    const float range = highValue - lowValue;
    return ForRows(count, [&](int i) {
        const double y = filler.Compute(static_cast<float>(i) * step);
        const auto value = static_cast<float>(y * range + lowValue);
        Store(first + i, ToEntry(value + 0.5, GetFullScale() - 1), channel);
    });
}

bool BDLut::FillRange(int first, int count, const Filler& filler, int channel) {
    return IsValid() &&
           FillWithFiller(first, count, 0, static_cast<float>(GetFullScale() - 1), filler, channel);
}

bool BDLut::Fill(const Filler& filler, int channel) { return FillRange(0, GetSize(), filler, channel); }

bool BDLut::FillBrightnessContrast(int brightness, int contrast, int curvature, int channel) {
    if (!HasRange(0, GetSize(), channel)) return false;
    const int largest = GetFullScale() - 1;

    // The line turns around the middle of the range. Settings are kept in single precision, as everywhere,
    // and calculated with in double.
    const auto slope = static_cast<float>(contrast < 0 ? (contrast + 128) / 128.0 : 128.0 / (128 - contrast));
    const auto relativeOffset = static_cast<float>((128 - double{slope} * (128 - brightness)) / 256);
    const auto offset = static_cast<float>(double{relativeOffset} * largest);
    const auto tableSlope = static_cast<float>(double{slope} * largest / (GetSize() - 1));

    const Bend bend(curvature, GetFullScale());
    return ForRows(GetSize(), [&](int i) {
        const int value = ToEntry(i * double{tableSlope} + offset + 0.5, largest);
        Store(i, bend.Apply(value), channel);
    });
}

bool BDLut::CompressToRange(int first, int last, int channel) {
    if (!HasRange(0, GetSize(), channel)) return false;
    if (first == 0 && last == GetSize() - 1) return true;
    if (GetInputBits() != GetOutputBits()) return false;
    std::vector<int> squeezed(GetSize());
    for (int i = 0; i < GetSize(); ++i) {
        if (i > last) {
            squeezed[i] = GetFullScale() - 1;
        } else if (i >= first) {
            const double place =
                i == first ? 0 : (static_cast<double>(i) - first) / (static_cast<double>(last) - first);
            squeezed[i] = Load(static_cast<int>(place * (GetSize() - 1)), channel);
        }
    }
    return SetValues(0, squeezed, channel);
}

bool BDLut::CopyChannel(const BDLut& source, int sourceChannel, BDLut& destination, int destinationChannel) {
    BDBuffer2D from;
    BDBuffer2D to;
    return source.m_table.GetPlane(from, sourceChannel) &&
           destination.m_table.GetPlane(to, destinationChannel) && from.CopyTo(to);
}

namespace {

class ApplyLutBlocks : public BufferToolsBlocks {
  public:
    // Works the shifts between the depths of images and table into the table: it then has an entry for
    // every value that the source's depth allows.
    ApplyLutBlocks(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                   const BDLut& table)
        : BufferToolsBlocks(tools), m_tables(table.GetChannelCount()) {
        const int inShift = source.bits - table.GetInputBits();
        const int outShift = table.GetOutputBits() - destination.bits;
        for (int channel = 0; channel < table.GetChannelCount(); ++channel) {
            auto& entries = m_tables[channel];
            entries.resize(std::size_t{1} << source.bits);
            WithEntries(table.GetTable(), channel, [&](const auto* curve) {
                if (inShift == 0 && outShift == 0) {
                    std::copy_n(curve, entries.size(), entries.begin());
                    return;
                }
                for (std::uint32_t i = 0; i < entries.size(); ++i) {
                    entries[i] =
                        static_cast<std::uint16_t>(ShiftRight(curve[ShiftRight(i, inShift)], outShift));
                }
            });
        }
    }

    bool ProcessBlock(const BDBuffer2D& source, const BDBuffer2D& destination, int) override {
        const bool allAlike = source.components == 1 && m_tables.size() == 1;
        for (int i = 0; i < destination.components; ++i) {
            const bool done =
                allAlike && i > 0 ? CopyFirstPlane(source, destination, i) : MapPlane(source, destination, i);
            if (!done) return false;
        }
        return true;
    }

  private:
    bool CopyFirstPlane(const BDBuffer2D& source, const BDBuffer2D& destination, int plane) const {
        return KernelBySize(destination, &BufferTools::Copy8u, &BufferTools::Copy16u, [&](auto kernel) {
            return (GetBufferTools()->*kernel)(PlaneStart(destination, 0), PlaneStart(destination, plane),
                                               source.width, source.height, destination.stride,
                                               destination.stride);
        });
    }

    bool MapPlane(const BDBuffer2D& source, const BDBuffer2D& destination, int plane) const {
        const auto& table = m_tables[plane % m_tables.size()];
        const int sourcePlane = plane % source.components;
        const auto map = [&](auto from, auto to) {
            using Source = decltype(from);
            using Destination = decltype(to);
            // Files hold samples above their depth: overlay bits and the signs of negative values.
            const auto mask = static_cast<unsigned>(table.size() - 1);
            const std::uint16_t* entries = table.data();
            return ForRows(source.height, [&](int row) {
                Kernels::LookUpRow(source.GetRowAs<const Source>(sourcePlane, row),
                                   destination.GetRowAs<Destination>(plane, row), source.width, entries,
                                   mask);
            });
        };
        const bool narrowSource = source.GetContainerBits() == 8;
        if (destination.GetContainerBits() == 8) {
            return narrowSource ? map(std::uint8_t{}, std::uint8_t{}) : map(std::uint16_t{}, std::uint8_t{});
        }
        return narrowSource ? map(std::uint8_t{}, std::uint16_t{}) : map(std::uint16_t{}, std::uint16_t{});
    }

    std::vector<std::vector<std::uint16_t>> m_tables;
};

bool HasTableSamples(const BDBuffer2D& buffer) {
    return buffer.IsValid() && buffer.bits >= 1 && buffer.bits <= kMaxBits;
}

}  // namespace

bool ApplyLut(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
              const BDLut& table) {
    if (!tools || !table.IsValid() || !HasTableSamples(source) || !HasTableSamples(destination) ||
        source.width <= 0 || source.height <= 0 || destination.width < source.width ||
        destination.height < source.height) {
        return false;
    }
    return ApplyLutBlocks(tools, source, destination, table).Process(source, destination, 1, 0, 0, 0, true);
}
