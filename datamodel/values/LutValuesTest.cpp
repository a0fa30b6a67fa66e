#include "datamodel/values/LutValues.h"

#include <gtest/gtest.h>

using namespace BrelmontDental::DataModule;

namespace {

MultiCodedStringDataType<NumberDataType<int>, unsigned int> Descriptor(const std::string& text) {
    MultiCodedStringDataType<NumberDataType<int>, unsigned int> values;
    values.FromString(text);
    return values;
}

}  // namespace

TEST(LutValuesTest, TakesDescriptors) {
    struct Case {
        const char* descriptor;
        bool isSigned;
        int entries, first, allocated, stored;
    };
    const Case cases[] = {
        {"0\\0\\16", false, 65536, 0, 16, 16},
        {"256\\0\\8", false, 256, 0, 8, 8},
        {"4096\\65000\\12", false, 4096, 65000, 16, 12},
        // The same bits read as an unsigned number
        {"4096\\64512\\12", true, 4096, -1024, 16, 12},
        {"4096\\-1024\\12", true, 4096, -1024, 16, 12},
        {"-25536\\-1024\\16", true, 40000, -1024, 16, 16},
    };
    for (const Case& c : cases) {
        LUTDataType lut;
        lut.PixelRepresentation.FromString(c.isSigned ? 1 : 0);
        ASSERT_TRUE(lut.SetDescriptor(Descriptor(c.descriptor))) << c.descriptor;
        EXPECT_EQ(lut.NumberOfEntries.GetValue(), c.entries) << c.descriptor;
        EXPECT_EQ(lut.FirstMappedValue.GetValue(), c.first) << c.descriptor;
        EXPECT_EQ(lut.BitsAllocated.GetValue(), c.allocated) << c.descriptor;
        EXPECT_EQ(lut.BitsStored.GetValue(), c.stored) << c.descriptor;
        EXPECT_EQ(lut.HighBit.GetValue(), c.stored - 1) << c.descriptor;
        EXPECT_FALSE(lut.SetDescriptor(Descriptor("256\\0")));
        EXPECT_TRUE(lut.NumberOfEntries.IsEmpty());
    }
}

TEST(LutValuesTest, GivesOnlyEntriesThatAreThere) {
    LUTDataType lut;
    EXPECT_EQ(lut.GetEntry(0), 0u);
    lut.SetDescriptor(Descriptor("0\\0\\16"));
    EXPECT_EQ(lut.GetEntryCount(), 0u);
    EXPECT_TRUE(lut.IsEmpty());
    lut.Data.SetBytes("\x01\x02\xFF\xFE\x05");
    EXPECT_EQ(lut.GetEntryCount(), 2u) << "65536 are claimed";
    EXPECT_EQ(lut.GetEntry(1), 0xFEFFu);
    EXPECT_EQ(lut.GetEntry(2), 0u);
    EXPECT_EQ(lut.GetEntry(65535), 0u);
    lut.NumberOfEntries.SetValue(-1);
    EXPECT_EQ(lut.GetEntry(0), 0u);
}

TEST(LutValuesTest, MakesBytesOutOfWords) {
    LUTDataType lut;
    lut.SetDescriptor(Descriptor("3\\0\\8"));
    lut.Data.SetBytes("a-b-c-");
    lut.CompactData();
    EXPECT_EQ(lut.Data.ToByteString(), "a-b-c-") << "these are bytes already";
    lut.Data.SetWordData(true);
    lut.Data.SetModified(true);
    const LUTDataType copy = lut;
    lut.CompactData();
    EXPECT_EQ(lut.Data.ToByteString(), "abc");
    EXPECT_FALSE(lut.Data.IsWordData());
    EXPECT_TRUE(lut.IsModified());
    EXPECT_EQ(copy.Data.ToByteString(), "a-b-c-") << "a copy shares the words";
    lut.Clear();
    EXPECT_FALSE(lut.IsModified());
    EXPECT_FALSE(copy.IsEmpty());
}

TEST(LutValuesTest, IsEmptyUntilItCanBeApplied) {
    ModalityLUTDataType modality;
    modality.Rescale.RescaleIntercept.SetValue(0);
    modality.Rescale.RescaleIntercept.SetModified(true);
    EXPECT_TRUE(modality.IsEmpty());
    EXPECT_FALSE(modality.Rescale.IsModified());
    modality.Rescale.RescaleSlope.SetValue(1);
    EXPECT_FALSE(modality.IsEmpty());
    modality.Rescale.RescaleType.FromString("US");
    EXPECT_EQ(modality.Rescale.ToDisplayString(" - "), "0.00000000E+000 - 1.00000000E+000 - US");

    VOILUTDataType voi;
    voi.Function.FromString("SIGMOID");
    voi.Windows.Item(0).Center.SetValue(40);
    EXPECT_TRUE(voi.IsEmpty());
    EXPECT_EQ(voi.Windows.GetAt(0).ToDisplayString(), "WW: (null), WC: 4.00000000E+001");
    voi.Windows.Item(0).Width.SetValue(400);
    voi.Windows.Item(0).Explanation.SetText("Bone");
    EXPECT_FALSE(voi.IsEmpty());
    EXPECT_EQ(voi.Windows.ToDisplayString(", "), "WW: 4.00000000E+002, WC: 4.00000000E+001 (Bone)");

    CodedStringDataType<PresentationLUTShape::Enum> shape("INVERSE");
    EXPECT_TRUE(shape.HasValue(PresentationLUTShape::Inverse));
    shape.FromString("inverse");
    EXPECT_EQ(shape.ToDisplayString(), "'inverse' (Unknown)");
}
