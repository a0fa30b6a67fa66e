#include "datamodel/core/rows/PresentationStateDataRow.h"

#include <gtest/gtest.h>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"

namespace BrelmontDental::DataModule {
namespace {

constexpr auto dx = SOPClass::DigitalXRayImageStorage_ForPresentation;

FrameNumbers Frame(unsigned int number) {
    FrameNumbers frames;
    frames.Item(0).SetValue(number);
    return frames;
}

TEST(PresentationStateDataRow, NamesImagesBySeries) {
    const UIDDataType series1("1.1"), series2("1.2"), image1("2.1"), image2("2.2"), image3("2.3");
    GrayscalePresentationStateDataRow row;
    EXPECT_TRUE(row.AddReferencedImage(series1, image1, dx));
    EXPECT_FALSE(row.AddReferencedImage(series1, image1, dx)) << "named already";
    EXPECT_TRUE(row.AddReferencedImage(series2, image2, dx, Frame(3)));
    EXPECT_TRUE(row.AddReferencedImage(series1, image3, dx));
    EXPECT_FALSE(row.AddReferencedImage(series1, UIDDataType(), dx));

    ASSERT_EQ(row.ReferencedSeriesSequence.GetCount(), 2u);
    EXPECT_TRUE(row.ReferencedSeriesSequence.GetAt(0).SeriesInstanceUID.Equals("1.1"));
    EXPECT_EQ(row.ReferencedSeriesSequence.GetAt(0).ReferencedImageSequence.GetCount(), 2u);
    EXPECT_TRUE(row.IsImageReferenced(image1));
    EXPECT_FALSE(row.IsImageReferenced(UIDDataType("2.4")));
    EXPECT_TRUE(row.IsImageFrameReferenced(image2, 3));
    EXPECT_FALSE(row.IsImageFrameReferenced(image2, 4));
    EXPECT_FALSE(row.IsImageFrameReferenced(image1, 3)) << "named as a whole";

    PresentationStateDataRow plain;
    EXPECT_FALSE(plain.AddReferencedImage(series1, image1, dx));
    EXPECT_FALSE(plain.IsImageReferenced(image1));
}

TEST(PresentationStateDataRow, FindsTheSeriesOfAnInstance) {
    PatientDataSet dataSet;
    PatientDataRow* const patient = dataSet.NewPatientRow();
    StudyDataRow* const study = dataSet.NewStudyRow();
    SeriesDataRow* const series = dataSet.NewSeriesRow(dx);
    InstanceDataRow* const image = dataSet.NewInstanceRow(dx);
    series->SeriesInstanceUID.SetValue("1.1");
    image->SOPInstanceUID.SetValue("2.1");

    GrayscalePresentationStateDataRow row;
    EXPECT_FALSE(row.AddReferencedInstance(*image)) << "not in a data set yet";
    ASSERT_TRUE(dataSet.AddPatient(patient, false) && dataSet.AddStudy(patient, study, false) &&
                dataSet.AddSeries(study, series, false) && dataSet.AddInstance(series, image, false));
    EXPECT_TRUE(row.AddReferencedInstance(*image));
    EXPECT_TRUE(row.ReferencedSeriesSequence.GetAt(0).SeriesInstanceUID.Equals("1.1"));
    EXPECT_TRUE(row.IsImageReferenced(image->SOPInstanceUID));
}

}  // namespace
}  // namespace BrelmontDental::DataModule
