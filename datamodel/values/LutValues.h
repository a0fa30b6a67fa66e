#pragma once

// How stored pixel values become visible grey levels, as an image describes it: first the modality LUT or a
// rescale, then one of the VOI LUTs or windows. Palette colour LUTs are LUTDataType too.
//
// A file may hold less data than its LUT descriptor claims. Take entries with GetEntry only.

#include <cstddef>
#include <string>

#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/PixelTerms.h"
#include "datamodel/values/CoreDataType.h"
#include "datamodel/values/MultiDataType.h"
#include "datamodel/values/PointerData.h"
#include "datamodel/values/WStringDataType.h"

namespace BrelmontDental::DataModule {

struct PresentationLUTShape : CodedTerms<PresentationLUTShape> {
    enum Enum : int { Unknown = 0, Identity = 1, Inverse = 2 };
    static const CodeList Codes;
    friend PresentationLUTShape CodeScope(Enum);
};

struct WindowDataType {
    NumberDataType<double> Center;
    NumberDataType<double> Width;
    WStringDataType Explanation;

    // A window needs both numbers.
    bool IsEmpty() const { return Center.IsEmpty() || Width.IsEmpty(); }
    void Clear();
    std::string ToDisplayString() const;
};

class LUTDataType {
  public:
    NumberDataType<int> NumberOfEntries;
    NumberDataType<int> FirstMappedValue;
    NumberDataType<int> BitsAllocated;  // of an entry: 8 or 16
    NumberDataType<int> BitsStored;
    NumberDataType<int> HighBit;
    // That of the image: tells whether the first mapped value is signed.
    CodedNumberDataType<DataModule::PixelRepresentation::Enum> PixelRepresentation;
    WStringDataType Explanation;
    PointerDataType Data;
    CodedStringDataType<DataModule::ModalityLUTType::Enum> ModalityLUTType;

    // True without data, whatever the descriptor says.
    bool IsEmpty() const { return Data.IsNull(); }
    // Leaves the modified flag of the LUT itself, but the one of its data is gone.
    void Clear();
    std::string ToDisplayString() const { return "WIP...."; }

    // Descriptor and data must both be marked.
    bool IsModified() const { return m_modified && Data.IsModified(); }
    void SetModified(bool modified);

    // Takes the three values of a LUT descriptor and marks the LUT as modified. False, and the LUT is
    // cleared, when one is missing. PixelRepresentation must be set before: a signed first value may have
    // been read as an unsigned one.
    bool SetDescriptor(const CoreMultiDataType<NumberDataType<int>, unsigned int>& descriptor);
    // Files may store entries of 8 bits in words of 16. This makes them bytes.
    void CompactData();

    // Number of entries that are really there; less than NumberOfEntries in a broken file.
    std::size_t GetEntryCount() const;
    // 0 beyond the last entry.
    unsigned int GetEntry(std::size_t index) const;

  private:
    std::size_t GetBytesPerEntry() const { return BitsAllocated.GetValue() > 8 ? 2 : 1; }

    bool m_modified = false;
};

struct RescaleDataType {
    NumberDataType<double> RescaleIntercept;
    NumberDataType<double> RescaleSlope;
    CodedStringDataType<ModalityLUTType::Enum> RescaleType;

    // A rescale needs both numbers.
    bool IsEmpty() const { return RescaleIntercept.IsEmpty() || RescaleSlope.IsEmpty(); }
    void Clear();
    bool IsModified() const { return RescaleIntercept.IsModified() && RescaleSlope.IsModified(); }
    void SetModified(bool modified);
    std::string ToDisplayString(const std::string& separator) const;
};

struct ModalityLUTDataType {
    LUTDataType LUT;
    RescaleDataType Rescale;

    bool IsEmpty() const { return LUT.IsEmpty() && Rescale.IsEmpty(); }
    void Clear();
};

struct VOILUTDataType {
    CoreMultiDataType<LUTDataType, unsigned int> LUTs;
    CoreMultiDataType<WindowDataType, unsigned int> Windows;
    CodedStringDataType<VOILUTFunction::Enum> Function;

    // The function alone does not count.
    bool IsEmpty() const { return LUTs.IsEmpty() && Windows.IsEmpty(); }
    void Clear();
};

extern template class CoreMultiDataType<LUTDataType, unsigned int>;
extern template class CoreMultiDataType<LUTDataType, PaletteColor::Enum>;
extern template class CoreMultiDataType<WindowDataType, unsigned int>;

}  // namespace BrelmontDental::DataModule
