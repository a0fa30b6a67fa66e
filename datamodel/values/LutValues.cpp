#include "datamodel/values/LutValues.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "datamodel/values/SequenceItem.h"

namespace BrelmontDental::DataModule {

namespace {

constexpr CodeTerm shapeTerms[] = {
    {"", "Unknown"},
    {"IDENTITY", "Identity Presentation LUT Transformation"},
    {"INVERSE", "Inverse Presentation LUT Transformation"},
};

std::string NumberOrNull(const NumberDataType<double>& number) {
    return number.IsEmpty() ? "(null)" : number.ToString();
}

}  // namespace

constinit const CodeList PresentationLUTShape::Codes{shapeTerms, "Unknown"};

void WindowDataType::Clear() { ClearValues(Center, Width, Explanation); }

std::string WindowDataType::ToDisplayString() const {
    std::string text = "WW: " + NumberOrNull(Width) + ", WC: " + NumberOrNull(Center);
    if (!Explanation.IsEmpty()) text += " (" + Explanation.ToDisplayString() + ")";
    return text;
}

void LUTDataType::Clear() {
    ClearValues(NumberOfEntries, FirstMappedValue, BitsAllocated, BitsStored, HighBit, PixelRepresentation,
                Explanation, Data, ModalityLUTType);
}

void LUTDataType::SetModified(bool modified) {
    m_modified = modified;
    Data.SetModified(modified);
}

bool LUTDataType::SetDescriptor(const CoreMultiDataType<NumberDataType<int>, unsigned int>& descriptor) {
    const auto& entries = descriptor.GetAt(0);
    const auto& first = descriptor.GetAt(1);
    const auto& bits = descriptor.GetAt(2);
    if (entries.IsEmpty() || first.IsEmpty() || bits.IsEmpty()) {
        Clear();
        return false;
    }
    // The count has 16 unsigned bits, even where the descriptor is read as signed; 0 stands for 65536.
    const int count = entries.GetValue() & 0xFFFF;
    NumberOfEntries.SetValue(count == 0 ? 65536 : count);
    FirstMappedValue = first;
    if (PixelRepresentation.HasValue(DataModule::PixelRepresentation::Signed) && first.GetValue() > INT16_MAX)
        FirstMappedValue.SetValue(static_cast<std::int16_t>(first.GetValue()));
    BitsAllocated.SetValue(bits.GetValue() <= 8 ? 8 : 16);
    BitsStored = bits;
    HighBit.SetValue(bits.GetValue() - 1);
    m_modified = true;
    return true;
}

void LUTDataType::CompactData() {
    const auto entries = static_cast<std::size_t>(std::max(NumberOfEntries.GetValue(), 0));
    if (GetBytesPerEntry() != 1 || !Data.IsWordData() || entries == 0 || Data.GetSize() / 2 < entries) return;
    SmartBuffer bytes(entries);
    if (!bytes.GetData()) return;
    for (std::size_t i = 0; i < entries; ++i) bytes.GetData()[i] = Data.GetBuffer()[2 * i];
    const bool modified = Data.IsModified();
    Data.SetBuffer(std::move(bytes));
    Data.SetModified(modified);
}

std::size_t LUTDataType::GetEntryCount() const {
    const auto entries = static_cast<std::size_t>(std::max(NumberOfEntries.GetValue(), 0));
    return std::min(entries, Data.GetSize() / GetBytesPerEntry());
}

unsigned int LUTDataType::GetEntry(std::size_t index) const {
    if (index >= GetEntryCount()) return 0;
    const std::uint8_t* data = Data.GetBuffer();
    return GetBytesPerEntry() == 1 ? data[index] : data[2 * index] | data[2 * index + 1] << 8;
}

void RescaleDataType::Clear() { ClearValues(RescaleIntercept, RescaleSlope, RescaleType); }

void RescaleDataType::SetModified(bool modified) {
    RescaleIntercept.SetModified(modified);
    RescaleSlope.SetModified(modified);
}

std::string RescaleDataType::ToDisplayString(const std::string& separator) const {
    return RescaleIntercept.ToString() + separator + RescaleSlope.ToString() + separator +
           RescaleType.ToString();
}

void ModalityLUTDataType::Clear() { ClearValues(LUT, Rescale); }

void VOILUTDataType::Clear() { ClearValues(LUTs, Windows, Function); }

template class CoreMultiDataType<LUTDataType, unsigned int>;
template class CoreMultiDataType<LUTDataType, PaletteColor::Enum>;
template class CoreMultiDataType<WindowDataType, unsigned int>;

}  // namespace BrelmontDental::DataModule
