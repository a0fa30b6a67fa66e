#include "datamodel/dicomcodec/mapping/LutMapping.h"

#include <gtest/gtest.h>

#include "datamodel/dicomcodec/mapping/MappingTestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Direction = ElementMapper::Direction;
using VR = ValueRepresentation;

void PutLut(DicomDataSet& item, const std::string& descriptor, const std::string& data, VR dataVr = VR::OW) {
    Put(item, AttributeId::LUTDescriptor, descriptor, VR::US);
    Put(item, AttributeId::LUTData, data, dataVr);
}

ImagePixelDataType ReadVoiLut(DicomDataSet& dataSet,
                              PixelRepresentation::Enum representation = PixelRepresentation::Unsigned) {
    ImagePixelDataType pixel;
    pixel.PixelRepresentation = CodedNumberDataType<PixelRepresentation::Enum>(representation);
    Map(Direction::Read, dataSet, [&pixel](ElementMapper& map) { MapVoiLut(map, pixel); });
    return pixel;
}

TEST(LutMapping, OnlyCompleteLutsAreRead) {
    const std::string bytes(256, 'x');
    std::string words;
    for (int i = 0; i < 256; ++i) words += Words({i});
    const struct {
        const char* what;
        std::string descriptor, data;
        std::size_t entries;
        VR dataVr = VR::OW;
    } cases[] = {
        {"bytes", Words({256, 0, 8}), bytes, 256},
        {"a word for each byte", Words({256, 0, 8}), words, 256},
        {"the same as numbers", Words({256, 0, 8}), words, 256, VR::US},
        {"0 stands for 65536", Words({0, 0, 16}), std::string(131072, 'x'), 65536},
        {"more than 32767 entries", Words({40000, 0, 12}), std::string(80000, 'x'), 40000},
        {"too short", Words({256, 0, 16}), words.substr(2), 0},
        {"no data", Words({2, 0, 16}), "", 0},
        {"two numbers", Words({2, 0}), Words({1, 2}), 0},
        {"entries without bits", Words({2, 0, 0}), Words({1, 2}), 0},
        {"too many bits", Words({2, 0, 60000}), Words({1, 2}), 0},
    };
    for (const auto& lut : cases) {
        SCOPED_TRACE(lut.what);
        DicomDataSet dataSet;
        PutLut(PutItem(dataSet, AttributeId::VOILUTSequence), lut.descriptor, lut.data, lut.dataVr);
        const ImagePixelDataType pixel = ReadVoiLut(dataSet);
        const LUTDataType& read = pixel.VOILUT.LUTs.GetAt(0);
        EXPECT_EQ(read.GetEntryCount(), lut.entries);
        if (lut.data == words && lut.entries != 0) {
            EXPECT_EQ(read.GetEntry(200), 200u);
        }
    }
}

TEST(LutMapping, DescriptorsSurviveTheirSign) {
    const struct {
        PixelRepresentation::Enum representation;
        std::string descriptor;
        int first;
        VR vr;
    } cases[] = {
        {PixelRepresentation::Unsigned, Words({40000, 50000, 16}), 50000, VR::US},
        {PixelRepresentation::Signed, Words({40000, -2000, 16}), -2000, VR::SS},
    };
    for (const auto& lut : cases) {
        DicomDataSet source;
        PutLut(PutItem(source, AttributeId::VOILUTSequence), lut.descriptor, std::string(80000, 'x'));
        ImagePixelDataType pixel = ReadVoiLut(source, lut.representation);
        EXPECT_EQ(pixel.VOILUT.LUTs.GetAt(0).FirstMappedValue.GetValue(), lut.first);

        DicomDataSet copy;
        Map(Direction::Write, copy, [&pixel](ElementMapper& map) { MapVoiLut(map, pixel); });
        const DicomDataSetElement* const sequence = copy.FindAttribute(AttributeId::VOILUTSequence);
        ASSERT_TRUE(sequence && sequence->GetItemCount() == 1);
        const DicomDataSetElement* const descriptor =
            sequence->GetItem(0)->FindAttribute(AttributeId::LUTDescriptor);
        EXPECT_EQ(*descriptor->GetBytes(), lut.descriptor);
        EXPECT_EQ(descriptor->GetVr(), lut.vr);
    }
}

// What cannot be read stays in a file, but does not get into a new one.
TEST(LutMapping, DamagedLutsAreNotWritten) {
    DicomDataSet dataSet;
    PutLut(PutItem(dataSet, AttributeId::VOILUTSequence), Words({4, 0, 16}), Words({1}));
    PutLut(PutItem(dataSet, AttributeId::VOILUTSequence), Words({1, 0, 16}), Words({1}));
    Put(dataSet, AttributeId::ModalityLUTSequence, "no sequence", VR::UN);
    ImagePixelDataType pixel = ReadVoiLut(dataSet);
    const auto map = [&pixel](ElementMapper& mapper) {
        MapModalityLut(mapper, pixel);
        MapVoiLut(mapper, pixel);
    };
    Map(Direction::Update, dataSet, map);
    EXPECT_EQ(Get(dataSet, AttributeId::VOILUTSequence), "2 items");
    EXPECT_EQ(*dataSet.FindAttribute(AttributeId::ModalityLUTSequence)->GetBytes(), "no sequence");

    DicomDataSet copy;
    Map(Direction::Write, copy, map);
    EXPECT_EQ(Get(copy, AttributeId::VOILUTSequence), "1 items");
    EXPECT_EQ(Get(copy, AttributeId::ModalityLUTSequence), "none");
}

TEST(LutMapping, WindowsNeedAWidthForEachCentre) {
    const struct {
        const char *centers, *widths;
        std::size_t windows;
    } cases[] = {{"40\\400", "400\\2000", 2}, {"40\\400", "400", 0}, {"40", "", 0}, {"40\\x", "400\\5", 1}};
    for (const auto& windows : cases) {
        SCOPED_TRACE(windows.centers);
        DicomDataSet dataSet;
        Put(dataSet, AttributeId::WindowCenter, windows.centers);
        Put(dataSet, AttributeId::WindowWidth, windows.widths);
        Put(dataSet, AttributeId::WindowCenterWidthExplanation, "SOFT");
        const auto read = ReadVoiLut(dataSet).VOILUT.Windows;
        EXPECT_EQ(read.GetCount(), windows.windows);
        EXPECT_EQ(read.GetAt(0).Explanation.GetText(), windows.windows ? "SOFT" : "");
        EXPECT_TRUE(read.GetAt(1).Explanation.IsEmpty());
    }
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
