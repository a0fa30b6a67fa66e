#include "datamodel/adapters/AddPatientRows.h"

#include <gtest/gtest.h>

#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/PatientDataSetComparer.h"
#include "datamodel/core/rows/EncapsulatedDocumentDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

TEST(AddRowsForChanges, ChangesNothingYet) {
    for (const auto sopClass :
         {SOPClass::DigitalXRayImageStorage_ForPresentation, SOPClass::EncapsulatedPDFStorage}) {
        PatientDataSet dataSet;
        const auto rows = AddRowsForChanges(dataSet, SOPClassValue(sopClass));
        ASSERT_TRUE(rows);
        EXPECT_EQ(GetPatientOfInstance(rows->instance), rows->patient);
        EXPECT_TRUE(rows->instance->SOPClassUID.HasValue(sopClass));
        EXPECT_TRUE(rows->series->Modality.IsEmpty());
        const auto* const document = dynamic_cast<EncapsulatedDocumentDataRow*>(rows->instance);
        EXPECT_TRUE(!document || document->MIMETypeOfEncapsulatedDocument.IsEmpty());
    }
}

// One file read again and again: only what an earlier fill left out is taken.
TEST(AddPatientRows, TakesOnlyWhatIsMissing) {
    const struct {
        int options;
        bool hasPixels, hasIcon;
        bool isAdded;
    } fills[] = {
        {FillOption::None, false, false, true},       {FillOption::None, false, false, false},
        {FillOption::ImageBuffer, true, false, true}, {FillOption::ImageBuffer, true, false, false},
        {FillOption::IconBuffer, false, true, true},  {FillOption::IconAndFrame, false, true, false},
    };
    PatientDataSet dataSet;
    ASSERT_TRUE(dataSet.SetComparer(std::make_unique<BasicPatientDataSetComparer>(false)));
    for (const auto& fill : fills) {
        const SOPClassValue sopClass(SOPClass::ComputedRadiographyImageStorage);
        const InstanceWithParents rows = {dataSet.NewPatientRow(), dataSet.NewStudyRow(),
                                          dataSet.NewSeriesRow(sopClass), dataSet.NewEquipmentRow(sopClass),
                                          dataSet.NewInstanceRow(sopClass)};
        rows.patient->PatientID.SetText("1");
        rows.patient->PatientsName.GetComponent(PersonNameComponent::FamilyName).SetText("A");
        rows.patient->PatientsName.GetComponent(PersonNameComponent::GivenName).SetText("B");
        rows.study->StudyInstanceUID.SetValue("1.1");
        rows.series->SeriesInstanceUID.SetValue("1.2");
        rows.instance->SOPInstanceUID.SetValue("1.3");
        auto& image = static_cast<ImageDataRow&>(*rows.instance);
        if (fill.hasPixels) image.ImagePixel.PixelData.SetBytes("pixels");
        if (fill.hasIcon) image.IconImage.PixelData.SetBytes("icon");

        DataCollection<InstanceDataRow*> instances;
        EXPECT_EQ(AddRowsToPatientDataSet(dataSet, rows, fill.options, instances), fill.isAdded);
        EXPECT_EQ(instances.GetCount(), fill.isAdded);
    }
    DataCollection<InstanceDataRow*> instances;
    ASSERT_TRUE(dataSet.GetAllInstances(instances));
    ASSERT_EQ(instances.GetCount(), 1u);
    const auto& image = static_cast<const ImageDataRow&>(*instances.First());
    EXPECT_EQ(image.ImagePixel.PixelData.ToByteString(), "pixels");
    EXPECT_EQ(image.IconImage.PixelData.ToByteString(), "icon");
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule
