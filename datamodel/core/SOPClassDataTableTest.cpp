#include "datamodel/core/SOPClassDataTable.h"

#include <gtest/gtest.h>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"

namespace BrelmontDental::DataModule {
namespace {

using Type = DataRowType;

TEST(SOPClassDataTable, MakesTheRowsOfTheSOPClass) {
    const struct {
        int sopClass;
        Type::Enum series, equipment, instance;
    } cases[] = {
        {0, Type::Series, Type::Equipment, Type::Instance},
        {1, Type::Series, Type::Equipment, Type::Image},
        {45, Type::CrSeries, Type::Equipment, Type::CrImage},
        {46, Type::DxSeries, Type::DxEquipment, Type::DxImage},
        {47, Type::DxSeries, Type::DxEquipment, Type::DxImage},
        {50, Type::IoSeries, Type::DxEquipment, Type::IoImage},
        {51, Type::IoSeries, Type::DxEquipment, Type::IoImage},
        {52, Type::CtSeries, Type::Equipment, Type::CtImage},
        {56, Type::Series, Type::Equipment, Type::Image},
        {62, Type::ScSeries, Type::ScEquipment, Type::ScImage},
        {78, Type::PresentationStateSeries, Type::Equipment, Type::GrayscalePresentationState},
        {79, Type::PresentationStateSeries, Type::Equipment, Type::Instance},
        {80, Type::Series, Type::Equipment, Type::Instance},
        {87, Type::XRay3DCraniofacialSeries, Type::Equipment, Type::XRay3DCraniofacialImage},
        {90, Type::Series, Type::Equipment, Type::RawData},
        {98, Type::Series, Type::Equipment, Type::VlImage},
        {103, Type::Series, Type::Equipment, Type::VlImage},
        {121, Type::EncapsulatedPDFSeries, Type::EncapsulatedPDFEquipment, Type::EncapsulatedPDF},
        {164, Type::Series, Type::Equipment, Type::VornexReport},
    };
    PatientDataSet dataSet;
    for (const auto& test : cases) {
        const auto sopClass = static_cast<SOPClass::Enum>(test.sopClass);
        const InstanceDataRow* const instance = dataSet.NewInstanceRow(sopClass);
        EXPECT_EQ(dataSet.NewSeriesRow(sopClass)->GetRowType(), test.series) << test.sopClass;
        EXPECT_EQ(dataSet.NewEquipmentRow(sopClass)->GetRowType(), test.equipment) << test.sopClass;
        EXPECT_EQ(instance->GetRowType(), test.instance) << test.sopClass;
        EXPECT_TRUE(instance->SOPClassUID.HasValue(sopClass)) << test.sopClass;
        EXPECT_FALSE(instance->SOPClassUID.IsModified()) << test.sopClass;
    }
}

TEST(SOPClassDataTable, KeepsTheUidOfAnUnknownSOPClass) {
    PatientDataSet dataSet;
    const InstanceDataRow* const row = dataSet.NewInstanceRow(SOPClassValue("1.2.840.10008.5.1.4.1.1.999"));
    EXPECT_EQ(row->SOPClassUID.ToString(), "1.2.840.10008.5.1.4.1.1.999");
    EXPECT_EQ(dataSet.NewInstanceRowFrom(*row)->SOPClassUID.ToString(), "1.2.840.10008.5.1.4.1.1.999");
}

TEST(SOPClassDataTable, CopiesRowsOfAnotherClassThanTheirSOPClassHas) {
    PatientDataSet dataSet;
    InstanceDataRow* const plain = dataSet.NewInstanceRow(SOPClass::UnknownImageStorage);
    plain->InstanceNumber.SetValue(5);
    plain->SOPClassUID.SetValue(SOPClass::DigitalXRayImageStorage_ForPresentation);

    const auto* const copy = dynamic_cast<DxImageDataRow*>(dataSet.NewInstanceRowFrom(*plain));
    ASSERT_NE(copy, nullptr);
    EXPECT_TRUE(copy->InstanceNumber.HasValue(5));
    EXPECT_TRUE(copy->KVP.IsEmpty());
}

}  // namespace
}  // namespace BrelmontDental::DataModule
