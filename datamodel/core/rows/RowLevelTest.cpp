// What all row classes do with their attributes. Each class lists them once, so a few rows stand for all.

#include "datamodel/core/rows/RowLevel.h"

#include <gtest/gtest.h>

#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/CtImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EncapsulatedDocumentDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/PresentationStateDataRow.h"
#include "datamodel/core/rows/RawDataDataRow.h"
#include "datamodel/core/rows/ReportDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/core/rows/VlImageDataRow.h"
#include "datamodel/core/rows/XRay3DCraniofacialImageDataRow.h"
#include "datamodel/core/rows/XmlStoreRows.h"

namespace BrelmontDental::DataModule {
namespace {

// A member that the list forgets would keep what it held when its row is cleared, and be lost in copies. It
// shows as a gap between two members of the list.
template <class Row, class Base>
void ExpectEveryMemberListed(const char* name) {
    const auto align = [](std::size_t offset, std::size_t alignment) {
        return (offset + alignment - 1) / alignment * alignment;
    };
    const Row row;
    std::size_t end = sizeof(Base);
    bool isFirst = true;
    Row::VisitMembers([&](auto member, RowAttribute attribute) {
        const auto& value = row.*member;
        const std::size_t offset =
            reinterpret_cast<const char*>(&value) - reinterpret_cast<const char*>(&row);
        const std::size_t expected = align(end, alignof(decltype(value)));
        // The first one may begin in the padding of the base.
        EXPECT_TRUE(offset == expected || (isFirst && offset < expected))
            << name << " before " << attribute.id;
        end = offset + sizeof(value);
        isFirst = false;
    });
    EXPECT_EQ(align(end, alignof(Row)), sizeof(Row)) << name << " at the end";
}

TEST(RowLevel, EveryMemberIsInItsList) {
#define EXPECT_LISTED(row, base) ExpectEveryMemberListed<row, base>(#row)
    EXPECT_LISTED(PatientDataRow, DataRow);
    EXPECT_LISTED(StudyDataRow, DataRow);
    EXPECT_LISTED(SeriesDataRow, DataRow);
    EXPECT_LISTED(DxSeriesDataRow, SeriesDataRow);
    EXPECT_LISTED(IoSeriesDataRow, DxSeriesDataRow);
    EXPECT_LISTED(CtSeriesDataRow, SeriesDataRow);
    EXPECT_LISTED(CrSeriesDataRow, SeriesDataRow);
    EXPECT_LISTED(ScSeriesDataRow, SeriesDataRow);
    EXPECT_LISTED(XRay3DCraniofacialSeriesDataRow, SeriesDataRow);
    EXPECT_LISTED(EquipmentDataRow, DataRow);
    EXPECT_LISTED(DxEquipmentDataRow, EquipmentDataRow);
    EXPECT_LISTED(ScEquipmentDataRow, EquipmentDataRow);
    EXPECT_LISTED(InstanceDataRow, DataRow);
    EXPECT_LISTED(ImageDataRow, InstanceDataRow);
    EXPECT_LISTED(DxImageDataRow, ImageDataRow);
    EXPECT_LISTED(IoImageDataRow, DxImageDataRow);
    EXPECT_LISTED(CtImageDataRow, ImageDataRow);
    EXPECT_LISTED(ScImageDataRow, ImageDataRow);
    EXPECT_LISTED(VlImageDataRow, ImageDataRow);
    EXPECT_LISTED(CrImageDataRow, ImageDataRow);
    EXPECT_LISTED(XRay3DCraniofacialImageDataRow, ImageDataRow);
    EXPECT_LISTED(PresentationStateDataRow, InstanceDataRow);
    EXPECT_LISTED(GrayscalePresentationStateDataRow, PresentationStateDataRow);
    EXPECT_LISTED(RawDataDataRow, InstanceDataRow);
    EXPECT_LISTED(EncapsulatedDocumentDataRow, InstanceDataRow);
    EXPECT_LISTED(VornexReportDataRow, ReportDataRow);
    EXPECT_LISTED(ImplantManufacturerDataRow, DataRow);
    EXPECT_LISTED(ImplantBrandDataRow, DataRow);
    EXPECT_LISTED(ImplantModelDataRow, DataRow);
    EXPECT_LISTED(TransferDataRow, DataRow);
    EXPECT_LISTED(DicomServerDataRow, DestinationDataRow);
    EXPECT_LISTED(FileRepositoryDataRow, DestinationDataRow);
#undef EXPECT_LISTED
}

void Fill(IoImageDataRow& row) {
    row.SOPClassUID.SetValue(SOPClass::DigitalIntraoralXRayImageStorage_ForPresentation);
    row.SOPInstanceUID.SetValue("1.2.3");
    row.CustomData.Item("KEY").SetBytes("value");
    row.ImageComments.SetText("comment");
    row.IconImage.Rows.SetValue(64);
    row.Vornex_LEADTOOLSHue.SetValue(7);
    row.Vornex_YELM6DrawDataBuffer.SetBytes("drawing");
    row.KVP.SetValue(70);
    row.ImageLaterality.FromString("X");
    row.PrimaryAnatomicStructureSequence.Item(0);
    row.Vornex_YELM6EnhancedLUT.SetValue(1);
}

TEST(RowLevel, ClearsOneLevelOrAll) {
    class Extension : public DataRowExtension {};
    IoImageDataRow row;
    const std::string ownUid = row.SOPInstanceUID.GetValue();
    Fill(row);
    row.SetExtension(std::make_unique<Extension>());

    row.Clear(false);
    EXPECT_TRUE(row.Vornex_YELM6EnhancedLUT.IsEmpty());
    EXPECT_TRUE(row.KVP.HasValue(70));
    EXPECT_NE(row.GetExtension(), nullptr);

    row.Clear(true);
    EXPECT_TRUE(row.KVP.IsEmpty());
    EXPECT_EQ(row.ImageLaterality.ToString(), "");
    EXPECT_EQ(row.PrimaryAnatomicStructureSequence.GetCount(), 0u);
    EXPECT_TRUE(row.ImageComments.IsEmpty());
    EXPECT_TRUE(row.IconImage.Rows.IsEmpty());
    EXPECT_TRUE(row.IconImage.IsIconImage);
    EXPECT_EQ(row.CustomData.GetCount(), 0u);
    EXPECT_TRUE(row.SOPClassUID.IsEmpty());
    EXPECT_TRUE(row.SOPInstanceUID.IsEmpty());
    EXPECT_EQ(row.SOPInstanceUID.GetValue(), ownUid);
    EXPECT_EQ(row.GetExtension(), nullptr);
    EXPECT_TRUE(row.Vornex_LEADTOOLSHue.HasValue(7)) << "stays for good";
}

TEST(RowLevel, CopiesWhatTheClassesShare) {
    IoImageDataRow source;
    Fill(source);

    IoImageDataRow same;
    same.CopyFrom(source);
    EXPECT_EQ(same.SOPInstanceUID.GetValue(), "1.2.3");
    EXPECT_EQ(same.CustomData.GetAt("KEY").GetBuffer(), source.CustomData.GetAt("KEY").GetBuffer());
    EXPECT_EQ(same.ImageLaterality.ToString(), "X");
    EXPECT_TRUE(same.Vornex_YELM6EnhancedLUT.HasValue(1));
    EXPECT_TRUE(same.Vornex_LEADTOOLSHue.IsEmpty());
    EXPECT_TRUE(same.Vornex_YELM6DrawDataBuffer.IsNull());

    CtImageDataRow cousin;
    cousin.KVP.SetValue(80);
    cousin.CopyFrom(source);
    EXPECT_EQ(cousin.ImageComments.GetText(), "comment");
    EXPECT_TRUE(cousin.KVP.HasValue(80));

    same.CopyFrom(same);
    EXPECT_EQ(same.ImageComments.GetText(), "comment");
}

TEST(RowLevel, OnlyAUidThatIsSetIsCopied) {
    const StudyDataRow source;
    StudyDataRow study;
    const std::string ownUid = study.StudyInstanceUID.GetValue();
    EXPECT_NE(ownUid, source.StudyInstanceUID.GetValue());
    study.StudyInstanceUID.SetValue("1.2.3");
    study.CopyFrom(source);
    EXPECT_TRUE(study.StudyInstanceUID.IsEmpty());
    EXPECT_EQ(study.StudyInstanceUID.GetValue(), ownUid);
}

TEST(RowLevel, SeriesAndEquipmentKeepTheirSOPClass) {
    DxEquipmentDataRow equipment, source;
    equipment.SOPClassUID.SetValue(SOPClass::DigitalXRayImageStorage_ForPresentation);
    source.SOPClassUID.SetValue(SOPClass::DigitalXRayImageStorage_ForProcessing);
    equipment.CopyFrom(source);
    equipment.Clear(true);
    EXPECT_TRUE(equipment.SOPClassUID.HasValue(SOPClass::DigitalXRayImageStorage_ForPresentation));
}

TEST(RowLevel, NewRowsBeginWithTheirDefaults) {
    CrSeriesDataRow series;
    EXPECT_TRUE(series.Modality.HasValue(Modality::CR));
    series.Clear(true);
    EXPECT_TRUE(series.Modality.IsEmpty());
    EXPECT_EQ(series.Modality.GetValue(), 0);

    PatientDataRow patient;
    EXPECT_TRUE(patient.PatientsSex.IsEmpty());
    EXPECT_EQ(patient.PatientsSex.ToString(), "O");
    EXPECT_EQ(patient.PregnancyStatus.GetRawNumber(), -1);

    InstanceDataRow instance;
    EXPECT_TRUE(instance.TransferStatus.HasValue(TransferStatus::New));
    instance.Clear(true);
    EXPECT_TRUE(instance.TransferStatus.IsEmpty());
    EXPECT_EQ(instance.TransferStatus.ToString(), "New");

    EncapsulatedPDFDataRow document;
    EXPECT_EQ(document.MIMETypeOfEncapsulatedDocument.GetText(), "application/pdf");
    document.Clear(false);
    EXPECT_FALSE(document.MIMETypeOfEncapsulatedDocument.IsEmpty());
    document.Clear(true);
    EXPECT_TRUE(document.MIMETypeOfEncapsulatedDocument.IsEmpty());

    EXPECT_TRUE(XRay3DCraniofacialImageDataRow().SharedFunctionalGroupsSequence.Item.IsShared());
    EXPECT_TRUE(RawDataDataRow().IconImage.IsIconImage);
    EXPECT_EQ(DxEquipmentDataRow().FieldOfViewHorizontalFlip.ToString(), "NO");
}

}  // namespace
}  // namespace BrelmontDental::DataModule
