#include "datamodel/values/MultiDataType.h"

#include <gtest/gtest.h>

#include "datamodel/codes/ImageType.h"
#include "datamodel/values/FunctionalGroups.h"
#include "datamodel/values/PointerData.h"

using namespace BrelmontDental::DataModule;

namespace {

using Ints = MultiCodedStringDataType<NumberDataType<int>, unsigned int>;
using Doubles = MultiCodedStringDataType<NumberDataType<double>, unsigned int>;

template <typename List>
std::string Positions(const List& list) {
    std::string text;
    for (const auto& [position, item] : list)
        text += std::to_string(position) + (item.IsEmpty() ? "- " : "+ ");
    return text;
}

}  // namespace

TEST(MultiDataTypeTest, ReadsTextsByPositionAndWritesThemBack) {
    struct Case {
        const char* text;
        std::size_t pieces;
        const char* positions;
        const char* written;
    };
    const Case intCases[] = {
        {"", 1, "", ""},
        {"\\\\", 3, "", ""},
        {"7\\x", 2, "0+ 1+ ", "7\\0"},
        {"1\\\\3", 3, "0+ 2+ ", "1\\\\3"},
        {"\\-4\\", 3, "1+ ", "\\-4"},
    };
    Ints ints;
    for (const Case& c : intCases) {
        EXPECT_EQ(ints.FromString(c.text), c.pieces) << c.text;
        EXPECT_EQ(Positions(ints), c.positions) << c.text;
        EXPECT_EQ(ints.ToString(), c.written) << c.text;
    }

    Doubles doubles;
    EXPECT_EQ(doubles.FromString("1.5/abc/2", "/"), 3u);
    EXPECT_EQ(Positions(doubles), "0+ 1- 2+ ");
    EXPECT_EQ(doubles.ToString(), "1.50000000E+000\\\\2.00000000E+000");

    MultiCodedStringDataType<CodedStringDataType<ImageType::Enum>, ImageTypeCharacteristics::Enum> types;
    types.FromString("DERIVED\\PRIMARY\\PRIVATE TERM");
    EXPECT_TRUE(types.GetAt(ImageTypeCharacteristics::PixelData).HasValue(ImageType::Derived));
    EXPECT_EQ(types.ToString(), "DERIVED\\PRIMARY\\PRIVATE TERM");
}

TEST(MultiDataTypeTest, EmptyItemsKeepTheirPlacesOnDisplay) {
    CoreMultiDataType<StringDataType, unsigned int> texts;
    EXPECT_EQ(texts.ToDisplayString(", "), "");
    texts.Item(0).SetValue("A");
    texts.Item(1);
    texts.Item(2).SetValue("C");
    texts.Item(4);
    EXPECT_EQ(texts.ToDisplayString("/"), "'A'//'C'//");

    CoreMultiDataType<PixelMeasuresDataType, unsigned int> items;
    items.Item(1).SliceThickness.SetValue(0.2);
    EXPECT_EQ(items.ToDisplayString("/"), "/...");

    CoreMultiDataType<PointerDataType, std::string> custom;
    custom.Item("b").SetBytes("\x01");
    custom.Item("a");
    EXPECT_EQ(custom.ToDisplayString("; ").substr(0, 25), "[a] []; [b] [1 bytes @ 0x");
}

TEST(MultiDataTypeTest, KnowsWhatIsThereAndWhatIsEmpty) {
    Ints list;
    EXPECT_TRUE(list.IsEmpty());
    EXPECT_EQ(list.GetLength(), 0u);
    list.Item(5);
    EXPECT_TRUE(list.IsEmpty());
    EXPECT_TRUE(list.Contains(5));
    EXPECT_FALSE(list.Contains(0));
    EXPECT_EQ(list.GetLength(), 6u);
    EXPECT_TRUE(list.GetAt(0).IsEmpty());
    EXPECT_EQ(list.GetCount(), 1u) << "reading must not add an item";
    list.Item(5).SetValue(1);
    EXPECT_FALSE(list.IsEmpty());
}

TEST(MultiDataTypeTest, CopiesReplaceItemsAndFlags) {
    Ints source;
    source.Item(0).SetValue(3);
    source.Item(5).SetModified(true);
    source.SetModified(true);
    Ints target;
    target.FromString("1\\2\\3");
    target = source;
    EXPECT_EQ(Positions(target), "0+ 5- ");
    EXPECT_TRUE(target.GetAt(5).IsModified());
    EXPECT_TRUE(target.IsModified());

    target.Clear();
    EXPECT_EQ(target.GetCount(), 0u);
    EXPECT_TRUE(target.IsModified()) << "a sequence that was emptied is still written";
}
