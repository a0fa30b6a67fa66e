#include "datamodel/values/FunctionalGroups.h"

#include <gtest/gtest.h>

using namespace BrelmontDental::DataModule;

TEST(FunctionalGroupsTest, SomeValuesDoNotMakeAnItem) {
    FrameAnatomyDataType anatomy;
    anatomy.PrimaryAnatomicStructureSequence.Item(0).SetValue(ToothNumber::T_18);
    EXPECT_TRUE(anatomy.IsEmpty());
    anatomy.AnatomicRegionSequence.SetValue(127);
    anatomy.AnatomicRegionSequence.Modifiers.Item(0).CodeValue.SetText("G-A100");
    EXPECT_FALSE(anatomy.IsEmpty());
    anatomy.Clear();
    EXPECT_TRUE(anatomy.AnatomicRegionSequence.Modifiers.IsEmpty());
    EXPECT_TRUE(anatomy.PrimaryAnatomicStructureSequence.IsEmpty());

    FrameVOILUTDataType voi;
    voi.VOILUTFunction.SetValue(VOILUTFunction::Linear);
    EXPECT_TRUE(voi.IsEmpty());

    XRay3DFrameTypeDataType type;
    type.ReconstructionIndex.SetValue(1);
    EXPECT_TRUE(type.IsEmpty());
    type.FrameType.FromString("ORIGINAL");
    EXPECT_FALSE(type.IsEmpty());
}

TEST(FunctionalGroupsTest, ClearKeepsTheRoleOfTheGroups) {
    XRay3DCraniofacialFunctionalGroupsDataType groups;
    groups.FrameContentSequence->FrameComments.SetText("blurred");
    EXPECT_FALSE(groups.IsEmpty());
    groups.SetShared(true);
    EXPECT_TRUE(groups.IsEmpty());
    groups.PixelMeasuresSequence->SliceThickness.SetValue(0.1);
    groups.PixelMeasuresSequence.Present = true;
    groups.SetModified(true);

    const XRay3DCraniofacialFunctionalGroupsDataType copy = groups;
    groups.Clear();
    for (const auto* item : {&copy, &std::as_const(groups)}) {
        EXPECT_TRUE(item->IsShared());
        EXPECT_TRUE(item->IsModified());
        EXPECT_TRUE(item->PixelMeasuresSequence.Present);
    }
    EXPECT_TRUE(groups.IsEmpty());
    EXPECT_TRUE(groups.FrameContentSequence.IsEmpty());
    EXPECT_FALSE(copy.IsEmpty());
}
