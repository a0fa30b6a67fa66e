#include "datamodel/dicomcodec/mapping/LutMapping.h"

#include <algorithm>
#include <cstdint>

#include "datamodel/core/rows/RowValues.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using PixelRepresentationValue = CodedNumberDataType<PixelRepresentation::Enum>;

// Palettes have elements of their own for each colour.
struct LutElements {
    AttributeId::Enum descriptor;
    AttributeId::Enum data;
};
constexpr LutElements greyLut = {AttributeId::LUTDescriptor, AttributeId::LUTData};
constexpr LutElements palettes[] = {
    {AttributeId::RedPaletteColorLookupTableDescriptor, AttributeId::RedPaletteColorLookupTableData},
    {AttributeId::GreenPaletteColorLookupTableDescriptor, AttributeId::GreenPaletteColorLookupTableData},
    {AttributeId::BluePaletteColorLookupTableDescriptor, AttributeId::BluePaletteColorLookupTableData},
};

bool IsUsable(const LUTDataType& lut) {
    const int bits = lut.BitsStored.GetValue();
    return bits >= 1 && bits <= 16 &&
           lut.GetEntryCount() == static_cast<std::size_t>(lut.NumberOfEntries.GetValue());
}

void ReadTable(const DicomDataSet& dataSet, const LutElements& elements,
               const PixelRepresentationValue& pixelRepresentation, LUTDataType& lut) {
    IntList descriptor;
    ReadValue(dataSet, elements.descriptor, descriptor);
    lut.PixelRepresentation = pixelRepresentation;
    if (lut.SetDescriptor(descriptor) && ReadValue(dataSet, elements.data, lut.Data)) {
        // Entries of 8 bits may fill a word each, whatever representation the element has.
        lut.Data.SetWordData(true);
        lut.CompactData();
        if (IsUsable(lut)) return;
    }
    lut.Clear();
    lut.SetModified(false);
}

bool HaveSameTable(const LUTDataType& first, const LUTDataType& second) {
    const auto firstBytes = first.Data.GetBytes();
    const auto secondBytes = second.Data.GetBytes();
    return first.NumberOfEntries.IsEqual(second.NumberOfEntries) &&
           first.FirstMappedValue.IsEqual(second.FirstMappedValue) &&
           first.BitsStored.IsEqual(second.BitsStored) &&
           std::equal(firstBytes.begin(), firstBytes.end(), secondBytes.begin(), secondBytes.end());
}

void WriteTable(ElementMapper& map, const LutElements& elements, const LUTDataType& lut) {
    if (lut.IsEmpty()) return;
    LUTDataType current;
    ReadTable(map.GetDataSet(), elements, lut.PixelRepresentation, current);
    if (HaveSameTable(current, lut)) return;

    // Only the first mapped value has a sign, but all three have one representation.
    const int first = lut.FirstMappedValue.GetValue();
    const bool isSigned =
        first < 0 || (first <= INT16_MAX && lut.PixelRepresentation.HasValue(PixelRepresentation::Signed));
    const int entries = lut.NumberOfEntries.GetValue() & 0xFFFF;
    IntList descriptor;
    descriptor.Item(0).SetValue(isSigned ? static_cast<std::int16_t>(entries) : entries);
    descriptor.Item(1).SetValue(first);
    descriptor.Item(2) = lut.BitsStored;
    map.Value(elements.descriptor, descriptor, isSigned ? ValueRepresentation::SS : ValueRepresentation::US);
    PointerDataType data = lut.Data;
    data.SetWordData(true);
    map.Value(elements.data, data);
}

void MapGreyLutItem(ElementMapper& map, LUTDataType& lut, const PixelRepresentationValue& signedness) {
    if (map.IsReading())
        ReadTable(map.GetDataSet(), greyLut, signedness, lut);
    else
        WriteTable(map, greyLut, lut);
    if (lut.IsEmpty()) return;
    map.Value(AttributeId::LUTExplanation, lut.Explanation);
    map.Value(AttributeId::ModalityLUTType, lut.ModalityLUTType);
}

// LUTs that could not be read.
void RemoveEmpty(CoreMultiDataType<LUTDataType, unsigned int>& luts) {
    CoreMultiDataType<LUTDataType, unsigned int> rest;
    for (const auto& [index, lut] : luts)
        if (!lut.IsEmpty()) rest.Item(static_cast<unsigned int>(rest.GetCount())) = lut;
    rest.SetModified(luts.IsModified());
    luts = rest;
}

}  // namespace

void MapModalityLut(ElementMapper& map, ImagePixelDataType& pixel) {
    map.SingleItem(AttributeId::ModalityLUTSequence, pixel.ModalityLUT.LUT,
                   [&pixel](ElementMapper& item, LUTDataType& lut) {
                       MapGreyLutItem(item, lut, pixel.PixelRepresentation);
                   });
    MapRescale(map, pixel.ModalityLUT.Rescale);
}

void MapVoiLut(ElementMapper& map, ImagePixelDataType& pixel) {
    auto luts = pixel.VOILUT.LUTs;
    // A new object gets no empty items. An existing one keeps what it has.
    if (map.IsWriting() && !map.IsUpdating()) RemoveEmpty(luts);
    map.Items(AttributeId::VOILUTSequence, luts, [&pixel](ElementMapper& item, LUTDataType& lut) {
        MapGreyLutItem(item, lut, pixel.PixelRepresentation);
    });
    if (map.IsReading()) pixel.VOILUT.LUTs = luts;
    MapWindows(map, pixel.VOILUT.Windows);
    map.Value(AttributeId::VOILUTFunction, pixel.VOILUT.Function);
}

void MapPalettes(ElementMapper& map, ImagePixelDataType& pixel) {
    auto& luts = pixel.PaletteLUTs;
    if (map.IsReading()) {
        ResetValue(luts);
        if (!map.HasElement(palettes[PaletteColor::Red].data)) return;
    }
    bool complete = true;
    for (const auto color : {PaletteColor::Red, PaletteColor::Green, PaletteColor::Blue}) {
        if (map.IsWriting()) {
            WriteTable(map, palettes[color], luts.GetAt(color));
        } else {
            ReadTable(map.GetDataSet(), palettes[color], pixel.PixelRepresentation, luts.Item(color));
            complete = complete && !luts.GetAt(color).IsEmpty();
        }
    }
    if (map.IsReading()) luts.SetModified(complete);
}

void MapRescale(ElementMapper& map, RescaleDataType& rescale) {
    map.Value(AttributeId::RescaleIntercept, rescale.RescaleIntercept);
    map.Value(AttributeId::RescaleSlope, rescale.RescaleSlope);
    map.Value(AttributeId::RescaleType, rescale.RescaleType);
}

void MapWindows(ElementMapper& map, CoreMultiDataType<WindowDataType, unsigned int>& windows) {
    DoubleList centers;
    DoubleList widths;
    if (map.IsWriting()) {
        for (const auto& [index, window] : windows) {
            if (window.IsEmpty()) continue;
            const auto place = static_cast<unsigned int>(centers.GetCount());
            centers.Item(place) = window.Center;
            widths.Item(place) = window.Width;
        }
        centers.SetModified(windows.IsModified());
        widths.SetModified(windows.IsModified());
    }
    map.Value(AttributeId::WindowCenter, centers);
    map.Value(AttributeId::WindowWidth, widths);
    if (map.IsWriting()) return;

    TextList explanations;
    map.Value(AttributeId::WindowCenterWidthExplanation, explanations);
    ResetValue(windows);
    // Which centre belongs to which width is anybody's guess then.
    if (centers.GetLength() != widths.GetLength()) return;
    windows.SetModified(centers.IsModified() && widths.IsModified());
    for (const auto& [index, center] : centers) {
        const auto& width = widths.GetAt(index);
        if (center.IsEmpty() || width.IsEmpty()) continue;
        WindowDataType& window = windows.Item(index);
        window.Center = center;
        window.Width = width;
        window.Explanation = explanations.GetAt(index);
    }
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
