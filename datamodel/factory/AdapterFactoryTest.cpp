#include "datamodel/factory/AdapterFactory.h"

#include <gtest/gtest.h>

#include "datamodel/core/PatientDataSet.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

TEST(AdapterFactory, MakesTheAdapterOfEachKind) {
    const std::string samples = Testing::SampleFolder() + "/test_files/";
    const std::pair<int, std::string> dicom[] = {
        {DataAdapterType::EtiamFile, samples + "CT_small.dcm"},
        {DataAdapterType::VornexFile, samples + "CT_small.dcm"},
        {DataAdapterType::VornexDir, samples + "dicomdirtests/DICOMDIR"},
        {DataAdapterType::EtiamDir, samples + "dicomdirtests/DICOMDIR"},
    };
    for (const auto& [type, path] : dicom) {
        const auto adapter = CreateDataAdapter(type, path);
        ASSERT_TRUE(adapter) << type;
        EXPECT_EQ(adapter->GetType(), type);
        PatientDataSet dataSet;
        EXPECT_TRUE(adapter->FillDataSet(dataSet)) << type;
    }
    for (const int type :
         {DataAdapterType::ImplantXml, DataAdapterType::TransferSimpleXml, DataAdapterType::DicomServerXml,
          DataAdapterType::FileRepositoryXml, DataAdapterType::VornexCodebase, DataAdapterType::Jpeg,
          DataAdapterType::Tiff, DataAdapterType::Zip, DataAdapterType::SQLite})
        EXPECT_TRUE(CreateDataAdapter(type, "store")) << type;
    for (const int type : {-1, 1, 15, 18, 1 << 30}) EXPECT_FALSE(CreateDataAdapter(type, "store")) << type;
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule
