#include <gtest/gtest.h>

#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/CtImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EncapsulatedDocumentDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/VlImageDataRow.h"
#include "datamodel/dicomcodec/DicomFileDataAdapter.h"
#include "datamodel/dicomcodec/controllers/NewInstance.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

// Errors that the validator finds in a new file with the instance. It does not like our UIDs, whose root is
// meant for examples.
std::string Validate(InstanceDataRow& instance) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("new.dcm");
    if (!DicomFileDataAdapter(path).WriteFile(instance, TransferSyntax::ExplicitVRLittleEndian))
        return "not written";
    return Testing::RunTool("dciodvfy " + Testing::Quote(path) +
                            " 2>&1 | grep ^Error | grep -v 'example root' || true");
}

template <class Rows>
void FillXRay(Rows& rows) {
    SetPixels(rows.instance.ImagePixel, 16, 12);
    rows.series.PresentationIntentType.SetValue(PresentationIntentType::ForPresentation);
    rows.equipment.ImagerPixelSpacing.FromString("0.1\\0.1");
    rows.instance.PixelIntensityRelationship.SetValue(PixelIntensityRelationship::Linear);
    rows.instance.PixelIntensityRelationshipSign.FromString(1);
    rows.instance.PresentationLUTShape.SetValue(PresentationLUTShape::Identity);
    rows.instance.PatientOrientation.FromString("L\\F");
}

TEST(WrittenFiles, SatisfyTheValidator) {
    NewInstance<IoImageDataRow, IoSeriesDataRow, DxEquipmentDataRow> intraOral(
        SOPClass::DigitalIntraoralXRayImageStorage_ForPresentation);
    FillXRay(intraOral);
    intraOral.instance.PrimaryAnatomicStructureSequence.Item(0).SetValue(ToothNumber::T_14);
    // Nobody knows at what time.
    intraOral.study.StudyDate.Parse("20240229", DateTimeKind::Date);
    intraOral.instance.ContentDateAndTime = intraOral.study.StudyDate;
    EXPECT_EQ(Validate(intraOral.instance), "");

    NewInstance<DxImageDataRow, DxSeriesDataRow, DxEquipmentDataRow> panoramic(
        SOPClass::DigitalXRayImageStorage_ForPresentation);
    FillXRay(panoramic);
    panoramic.series.Modality.SetValue(Modality::PX);
    EXPECT_EQ(Validate(panoramic.instance), "");

    NewInstance<CtImageDataRow, CtSeriesDataRow> slice(SOPClass::CTImageStorage);
    SetPixels(slice.instance.ImagePixel, 16, 12);
    slice.series.FrameOfReferenceUID.ResetToDefault();
    slice.series.PatientPosition.SetValue(PatientPosition::HFS);
    slice.instance.PixelSpacing.FromString("0.2\\0.2");
    slice.instance.ImageOrientationPatient.FromString("1\\0\\0\\0\\1\\0");
    slice.instance.ImagePositionPatient.FromString("0\\0\\0");
    slice.instance.PrimaryAnatomicStructureSequence.Item(0).SetValue(ToothNumber::T_14);
    EXPECT_EQ(Validate(slice.instance), "");

    NewInstance<CrImageDataRow, CrSeriesDataRow> plate(SOPClass::ComputedRadiographyImageStorage);
    SetPixels(plate.instance.ImagePixel, 16, 12);
    plate.series.Laterality.SetModified(true);
    EXPECT_EQ(Validate(plate.instance), "");

    NewInstance<EncapsulatedPDFDataRow, EncapsulatedPDFSeriesDataRow, EncapsulatedPDFEquipmentDataRow>
        document(SOPClass::EncapsulatedPDFStorage);
    EXPECT_EQ(Validate(document.instance), "not written") << "a document that was never loaded";
    document.instance.EncapsulatedDocument.SetBytes("%PDF-1.4\n");
    EXPECT_EQ(Validate(document.instance), "");
}

TEST(WrittenFiles, OfPhotographsSatisfyTheValidator) {
    NewInstance<ScImageDataRow, SeriesDataRow, ScEquipmentDataRow> capture(
        SOPClass::SecondaryCaptureImageStorage);
    SetPixels(capture.instance.ImagePixel, 8, 8, 3, PhotometricInterpretation::RGB);
    capture.series.Laterality.SetModified(true);
    EXPECT_EQ(Validate(capture.instance), "");

    NewInstance<VlImageDataRow> photo(SOPClass::VLPhotographicImageStorage);
    SetPixels(photo.instance.ImagePixel, 8, 8, 3, PhotometricInterpretation::RGB);
    photo.series.Laterality.SetModified(true);
    EXPECT_EQ(Validate(photo.instance), "");
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
