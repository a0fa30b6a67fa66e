#include "datamodel/adapters/FileTypeDetection.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

using namespace std::string_literals;

TEST(FileTypeDetection, KnowsFilesOfOtherPrograms) {
    const std::string samples = Testing::SampleFolder() + "/test_files/";
    const std::pair<std::string, int> cases[] = {
        {"CT_small.dcm", DataAdapterType::EtiamFile},
        {"JPEG2000.dcm", DataAdapterType::EtiamFile},
        {"ExplVR_BigEnd.dcm", DataAdapterType::EtiamFile},
        {"ExplVR_LitEndNoMeta.dcm", DataAdapterType::EtiamFile},
        {"ExplVR_BigEndNoMeta.dcm", DataAdapterType::EtiamFile},
        {"dicomdirtests/DICOMDIR", DataAdapterType::EtiamDir},
        {"dicomdirtests/DICOMDIR-implicit", DataAdapterType::EtiamDir},
        {"zipMR.gz", DataAdapterType::Unknown},
        {"README.txt", DataAdapterType::Unknown},
        {"", DataAdapterType::Unknown},
        {"no such file", DataAdapterType::Unknown},
    };
    for (const auto& [name, type] : cases) EXPECT_EQ(DetectDataAdapterType(samples + name), type) << name;

    const Testing::TempFolder folder;
    const std::pair<std::string, int> pictures[] = {{"a.jpg", DataAdapterType::Jpeg},
                                                    {"a.jp2", DataAdapterType::Jpeg},
                                                    {"a.tif", DataAdapterType::Tiff},
                                                    {"a.png", DataAdapterType::Unknown}};
    for (const auto& [name, type] : pictures) {
        const std::string path = folder.File(name);
        Testing::RunTool("convert -size 8x8 gradient: " + Testing::Quote(path));
        EXPECT_EQ(DetectDataAdapterType(path), type) << name;
    }

    // A pipe without a writer must not be waited for.
    ASSERT_EQ(mkfifo(folder.File("pipe").c_str(), 0600), 0);
    EXPECT_EQ(DetectDataAdapterType(folder.File("pipe")), DataAdapterType::Unknown);
    Testing::WriteBytes(folder.File("empty"), "");
    EXPECT_EQ(DetectDataAdapterType(folder.File("empty")), DataAdapterType::Unknown);
}

TEST(FileTypeDetection, LooksAtTheHeaderOnly) {
    const std::string preamble(128, '\0');
    const std::pair<std::string, int> cases[] = {
        {"", DataAdapterType::Unknown},
        {"D", DataAdapterType::Unknown},
        {"\xFF\xD8", DataAdapterType::Jpeg},
        {"\xFF\x4F\xFF", DataAdapterType::Unknown},
        {"MM\0*"s, DataAdapterType::Tiff},
        {preamble + "DICM", DataAdapterType::EtiamFile},
        {preamble + "DIC", DataAdapterType::Unknown},
        {"<vornex type=\"dicomSERVERS\">", DataAdapterType::DicomServerXml},
        {"<?xml version=\"1.0\"?>\n<vornex type=\"FileCopy\">", DataAdapterType::TransferSimpleXml},
        {"<vornex type=\"FileRepositories\">", DataAdapterType::FileRepositoryXml},
        {"<vornex type=\"Acquisition\">", DataAdapterType::OtherXml},
        {"<vornex type=\"DicomServers", DataAdapterType::OtherXml},
        {"<Vornex type=\"DicomServers\">", DataAdapterType::Unknown},
        {std::string(250, ' ') + "<vornex type=\"DicomServers\">", DataAdapterType::Unknown},
    };
    for (const auto& [header, type] : cases)
        EXPECT_EQ(DetectDataAdapterTypeFromHeader(header), type) << header;
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule
