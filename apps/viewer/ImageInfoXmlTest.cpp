#include "apps/viewer/ImageInfoXml.h"

#include <gmock/gmock.h>

#include "testing/TestSupport.h"

namespace Viewer {
namespace {

using namespace Testing;
using testing::ContainsRegex;
using testing::HasSubstr;

class ImageInfoXmlTest : public testing::Test {
  protected:
    void Describe(const std::string& path) { WriteBytes(m_xml, BuildImageInfoXml(path, 0)); }
    std::string Query(const std::string& xpath) {
        std::string answer =
            RunTool("xmllint --xpath " + Quote("string(" + xpath + ")") + " " + Quote(m_xml));
        if (answer.ends_with('\n')) answer.pop_back();
        return answer;
    }
    std::string Field(const std::string& row, const std::string& key) {
        return Query("/vornex/information/" + row + "/*[@key='" + key + "']/@value");
    }

    TempFolder m_folder;
    const std::string m_xml = m_folder.File("info.xml");
};

TEST_F(ImageInfoXmlTest, SaysWhatTheFileSays) {
    const std::string path = SampleFolder() + "/charset_files/chrFren.dcm";
    Describe(path);
    EXPECT_TRUE(IsWellFormedXml(ReadBytes(m_xml)));
    EXPECT_THAT(ReadBytes(m_xml), HasSubstr("\r\n  <information>\r\n    <patient>"));
    EXPECT_THAT(Query("/comment()"), ContainsRegex("Lumivo 2[0-9]{3}/[0-9]{2}/[0-9]{2} [0-9:]{8}"));
    EXPECT_EQ(Query("/vornex/@type"), "imagefileinformation");

    const auto dump = [&path](const std::string& tag) {
        return RunTool("dcmdump +U8 +P " + tag + " " + Quote(path));
    };
    EXPECT_THAT(dump("0010,0010"), HasSubstr("[" + Query("//patient/name/@family") + "^" +
                                             Query("//patient/name/@given") + "]"));
    EXPECT_THAT(dump("0020,000d"), HasSubstr("[" + Field("study", "uid") + "]"));
    EXPECT_THAT(dump("0020,000e"), HasSubstr("[" + Field("series", "uid") + "]"));
    EXPECT_THAT(dump("0008,0018"), HasSubstr("[" + Field("instance", "uid") + "]"));
    EXPECT_EQ(Field("instance/image", "family"), "OTHER");
    EXPECT_EQ(Field("instance/image", "subfamily"), "SC");
}

TEST_F(ImageInfoXmlTest, OnlyOurCamerasTellCaptureModeAndToothSurface) {
    const std::string path = m_folder.File("photo.dcm");
    for (const std::string model : {"YRM", "Other"}) {
        WriteBytes(path, ReadBytes(SampleFolder() + "/test_files/SC_rgb_small_odd.dcm"));
        RunTool("dcmodify -nb -i '(0008,0008)=ORIGINAL\\PRIMARY\\OCCLUSAL\\PORTRAIT' -i '(0008,1090)=" +
                model + "' " + Quote(path));
        Describe(path);
        EXPECT_EQ(Field("instance/image", "capturemode"), model == "YRM" ? "PORTRAIT" : "");
        EXPECT_EQ(Field("instance/image", "toothsurface"), model == "YRM" ? "OCCLUSAL" : "");
    }
}

TEST_F(ImageInfoXmlTest, IsEmptyForWhatIsNoImageFile) {
    EXPECT_EQ(BuildImageInfoXml(SampleFolder() + "/test_files/dicomdirtests/DICOMDIR", 0), "");
    EXPECT_EQ(BuildImageInfoXml(m_folder.File("missing"), 0), "");
    EXPECT_FALSE(IsWellFormedXml(""));
}

}  // namespace
}  // namespace Viewer
