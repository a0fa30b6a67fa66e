#include <gtest/gtest.h>

#include "datamodel/dicomcodec/mapping/MappingTestSupport.h"
#include "datamodel/dicomcodec/mapping/RowMapping.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Direction = ElementMapper::Direction;

void PutData(DicomDataSet& dataSet, const std::string& key, int length, const std::string& bytes) {
    DicomDataSet& item = PutItem(dataSet, AttributeId::Vornex_CustomDataSequence);
    Put(item, AttributeId::Vornex_CustomDataKey, key);
    Put(item, AttributeId::Vornex_CustomDataLength, Words({length, length >> 16}));
    Put(item, AttributeId::Vornex_CustomDataValue, bytes);
}

CustomDataMap Read(DicomDataSet& dataSet, bool loadValues) {
    CustomDataMap data;
    Map(Direction::Read, dataSet,
        [&data, loadValues](ElementMapper& map) { MapCustomData(map, data, loadValues); });
    return data;
}

TEST(CustomDataMapping, LoadsValuesWhenTheyAreWanted) {
    DicomDataSet dataSet;
    PutData(dataSet, "a ", 3, "one!");
    PutData(dataSet, "b ", 2000000000, "four");
    CustomDataMap data = Read(dataSet, false);
    EXPECT_EQ(data.GetCount(), 2u);
    EXPECT_TRUE(data.GetAt("a").IsNull() && data.GetAt("b").IsNull());

    EXPECT_TRUE(LoadCustomDataValues(dataSet, data, "b"));
    EXPECT_TRUE(data.GetAt("a").IsNull());
    EXPECT_EQ(data.GetAt("b").ToByteString(), "four") << "no longer than what is there";
    EXPECT_FALSE(LoadCustomDataValues(dataSet, data, "c"));
    EXPECT_TRUE(LoadCustomDataValues(dataSet, data, ""));
    EXPECT_EQ(data.GetAt("a").ToByteString(), "one");
    EXPECT_EQ(Read(dataSet, true).GetAt("a").ToByteString(), "one");

    PutData(dataSet, " ", 2, "xx");
    EXPECT_EQ(Read(dataSet, true).GetCount(), 0u) << "data without a key spoil the rest";
}

TEST(CustomDataMapping, KeepsWhatWasNotLoaded) {
    DicomDataSet dataSet;
    PutData(dataSet, "a ", 4, "left");
    PutData(dataSet, "b ", 3, "old!");
    CustomDataMap data = Read(dataSet, false);
    data.Item("b").SetBytes("new value");
    data.Item("c").SetBytes("added");
    Map(Direction::Update, dataSet, [&data](ElementMapper& map) { MapCustomData(map, data, false); });

    EXPECT_EQ(Get(dataSet, AttributeId::Vornex_CustomDataSequence), "3 items");
    EXPECT_EQ(Get(dataSet, AttributeId::Vornex_PrivateCreatorID), "VORNEX");
    const CustomDataMap result = Read(dataSet, true);
    EXPECT_EQ(result.GetAt("a").ToByteString(), "left");
    EXPECT_EQ(result.GetAt("b").ToByteString(), "new value");
    EXPECT_EQ(result.GetAt("c").ToByteString(), "added");

    DicomDataSet foreign;
    Put(foreign, AttributeId::Vornex_PrivateCreatorID, "SOMEBODY ELSE ");
    EXPECT_FALSE(
        Map(Direction::Update, foreign, [&data](ElementMapper& map) { MapCustomData(map, data, false); }));
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
