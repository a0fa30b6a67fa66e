#include <gtest/gtest.h>

#include "datamodel/core/rows/XRay3DCraniofacialImageDataRow.h"
#include "datamodel/dicomcodec/mapping/ImageMapping.h"
#include "datamodel/dicomcodec/mapping/MappingTestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Direction = ElementMapper::Direction;
using Id = AttributeId;

void MapVolume(Direction direction, DicomDataSet& dataSet, XRay3DCraniofacialImageDataRow& row) {
    EXPECT_TRUE(Map(direction, dataSet, [&row](ElementMapper& map) { MapImageRow(map, row, {}); }));
}

// The only item of a group in one of the two sequences of groups.
DicomDataSet& GetGroup(const DicomDataSet& dataSet, int groupsId, std::size_t index, int groupId) {
    return *dataSet.FindAttribute(groupsId)->GetItem(index)->FindAttribute(groupId)->GetItem(0);
}

TEST(XRay3DMapping, WindowsLiveInTheSharedGroups) {
    DicomDataSet dataSet;
    DicomDataSet& shared = PutItem(dataSet, Id::SharedFunctionalGroupsSequence);
    DicomDataSet& lut = PutItem(shared, Id::FrameVOILUTSequence);
    Put(lut, Id::WindowCenter, "400 ");
    Put(lut, Id::WindowWidth, "2000");
    Put(lut, Id::WindowCenterWidthExplanation, "BONE");
    DicomDataSet& rescale = PutItem(shared, Id::PixelValueTransformationSequence);
    Put(rescale, Id::RescaleIntercept, "-1000 ");
    Put(rescale, Id::RescaleSlope, "1 ");
    Put(PutItem(shared, Id::CTExposureSequence), Id::KVP, "90");

    XRay3DCraniofacialImageDataRow row;
    MapVolume(Direction::Read, dataSet, row);
    EXPECT_TRUE(row.ImagePixel.VOILUT.Windows.GetAt(0).Center.HasValue(400));
    EXPECT_TRUE(row.ImagePixel.ModalityLUT.Rescale.RescaleIntercept.HasValue(-1000));

    // A window that is set as for any other image arrives there, too, and its neighbours stay.
    XRay3DCraniofacialImageDataRow change;
    change.ImagePixel.VOILUT.Windows.Item(0).Center.SetValue(500);
    change.ImagePixel.VOILUT.Windows.Item(0).Width.SetValue(1500);
    MapVolume(Direction::Update, dataSet, change);
    EXPECT_EQ(Get(dataSet, Id::WindowCenter), "none");
    EXPECT_EQ(Get(dataSet, Id::SharedFunctionalGroupsSequence), "1 items");
    const auto group = [&dataSet](int id) -> DicomDataSet& {
        return GetGroup(dataSet, Id::SharedFunctionalGroupsSequence, 0, id);
    };
    EXPECT_EQ(Get(group(Id::FrameVOILUTSequence), Id::WindowCenterWidthExplanation), "BONE");
    EXPECT_EQ(Get(group(Id::PixelValueTransformationSequence), Id::RescaleIntercept), "-1000");
    EXPECT_EQ(Get(group(Id::CTExposureSequence), Id::KVP), "90");
    XRay3DCraniofacialImageDataRow result;
    MapVolume(Direction::Read, dataSet, result);
    EXPECT_TRUE(result.ImagePixel.VOILUT.Windows.GetAt(0).Center.HasValue(500));
}

TEST(XRay3DMapping, NewVolumesHaveGroupsForEachFrame) {
    XRay3DCraniofacialImageDataRow row;
    row.PerFrameFunctionalGroupsSequence.Item(1).FrameContentSequence->FrameComments.SetText("second");
    DicomDataSet dataSet;
    Put(dataSet, Id::NumberOfFrames, "3 ");
    MapVolume(Direction::Write, dataSet, row);
    ASSERT_EQ(Get(dataSet, Id::PerFrameFunctionalGroupsSequence), "3 items");
    EXPECT_EQ(Get(GetGroup(dataSet, Id::PerFrameFunctionalGroupsSequence, 1, Id::FrameContentSequence),
                  Id::FrameComments),
              "second");
    const DicomDataSet& third = *dataSet.FindAttribute(Id::PerFrameFunctionalGroupsSequence)->GetItem(2);
    for (const int id : {Id::FrameContentSequence, Id::PlanePositionSequence, Id::PlaneOrientationSequence})
        EXPECT_EQ(Get(third, id), "0 items");

    // Frames of a file know more than their comment.
    DicomDataSet& content =
        GetGroup(dataSet, Id::PerFrameFunctionalGroupsSequence, 1, Id::FrameContentSequence);
    Put(content, Id::FrameAcquisitionNumber, Words({5}));
    row.PerFrameFunctionalGroupsSequence.Item(1).FrameContentSequence->FrameComments.SetText("changed");
    MapVolume(Direction::Update, dataSet, row);
    EXPECT_EQ(Get(dataSet, Id::PerFrameFunctionalGroupsSequence), "3 items");
    EXPECT_EQ(Get(content, Id::FrameComments), "changed");
    EXPECT_EQ(Get(content, Id::FrameAcquisitionNumber), "5");
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
