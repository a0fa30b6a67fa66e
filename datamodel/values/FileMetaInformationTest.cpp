#include "datamodel/values/FileMetaInformation.h"

#include <gtest/gtest.h>

#include "datamodel/values/DisFilter.h"
#include "datamodel/values/PageBoxes.h"

using namespace BrelmontDental::DataModule;

TEST(FileMetaInformationTest, DescribesNewFiles) {
    const CodedStringDataType<SOPClass::Enum> sopClass(SOPClass::VerificationSOPClass);
    const DicomFileMetaInformationDataType meta(sopClass, UIDDataType("1.2.3"), TransferSyntax::Tiff);
    EXPECT_FALSE(meta.IsIncomplete());
    EXPECT_EQ(meta.FileMetaInformationVersion.ToDisplayString(" "), "0 1");
    EXPECT_EQ(meta.MediaStorageSOPInstanceUID.ToString(), "1.2.3");
    EXPECT_EQ(meta.ImplementationClassUID.ToString(), GetUidRoot() + ".50.7.0.0.0");
    EXPECT_EQ(meta.ImplementationVersionName.ToString(), "QUELM");
    EXPECT_TRUE(DicomFileMetaInformationDataType(sopClass, {}, TransferSyntax::Tiff).IsIncomplete());
}

TEST(FileMetaInformationTest, CopiesNeverShareANewUid) {
    const DicomFileMetaInformationDataType meta;
    const DicomFileMetaInformationDataType copy = meta;
    EXPECT_TRUE(copy.MediaStorageSOPInstanceUID.IsEmpty());
    EXPECT_NE(copy.MediaStorageSOPInstanceUID.ToString(), meta.MediaStorageSOPInstanceUID.ToString());
    EXPECT_EQ(copy.TransferSyntaxUID.GetValue(), TransferSyntax::ImplicitVRLittleEndian);
}

TEST(DisFilterTest, NeedsAllItsValues) {
    DISFiltersDataType filters;
    filters.Item(0).FilterClass.FromString("OTHER");
    filters.Item(0).FilterType.SetValue(3);
    EXPECT_TRUE(filters.IsEmpty());
    filters.Item(0).FilterStrength.SetValue(50);
    EXPECT_EQ(filters.ToDisplayString("; "), "OTHER(3,50)");
}

TEST(PageBoxesTest, BoxesTakeTheKindOfTheOther) {
    ImageBoxDataType image;
    EXPECT_EQ(image.BoxKind, 1);
    image = TextBoxDataType();
    EXPECT_EQ(image.BoxKind, 2);
    image.ClearAll();
    EXPECT_EQ(image.BoxKind, 0);

    ImageZoneDataType zone;
    zone.Position.SetValue(10);
    EXPECT_TRUE(zone.IsIncomplete());
    EXPECT_EQ(zone.ToDisplayString(), "Position: 10, Width: 0");
}
