#include "datamodel/values/References.h"

#include <gtest/gtest.h>

using namespace BrelmontDental::DataModule;

TEST(ReferencesTest, NeedAnObjectToRefer) {
    ImageReferenceDataType image;
    image.ReferencedFrameNumber.FromString("1\\\\3");
    image.PurposeOfReferenceCodeSequence.CodeValue.SetText("121311");
    EXPECT_TRUE(image.IsEmpty());
    EXPECT_TRUE(image.ContainsFrame(3));
    EXPECT_FALSE(image.ContainsFrame(0));
    image.ReferencedSOPClassUID.SetValue(SOPClass::VerificationSOPClass);
    EXPECT_FALSE(image.IsEmpty());
    EXPECT_EQ(image.ToDisplayString(), "WIP.... '121311' ( [])");

    static_cast<InstanceReferenceDataType&>(image).SetModified(true);
    EXPECT_FALSE(image.IsModified());
    image.SetModified(true);
    EXPECT_TRUE(image.IsModified());
    image.Clear();
    EXPECT_TRUE(image.IsEmpty());
    EXPECT_TRUE(image.PurposeOfReferenceCodeSequence.IsEmpty());
    EXPECT_FALSE(image.ContainsFrame(3));

    RelatedSeriesDataType series;
    series.PurposeOfReferenceCodeSequence.Item(0).CodeValue.SetText("121311");
    EXPECT_TRUE(series.IsEmpty());
    series.SeriesInstanceUID.SetValue("1.2.3");
    EXPECT_FALSE(series.IsEmpty());
}
