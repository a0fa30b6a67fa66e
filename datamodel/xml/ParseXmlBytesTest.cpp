#include "datamodel/xml/ParseXmlBytes.h"

#include <gtest/gtest.h>
#include <tinyxml.h>

#include "testing/TestSupport.h"

namespace {

using namespace BrelmontDental::DataModule::DataAdapterModule;

std::string Repeat(const std::string& text, int count) {
    std::string result;
    for (int i = 0; i < count; ++i) result += text;
    return result;
}

std::string WithAttributes(int count) {
    std::string element = "<a";
    for (int i = 0; i < count; ++i) element += " b" + std::to_string(i) + "='='";
    return element + "/>";
}

TEST(ParseXmlBytes, TakesWellFormedAndRefusesDangerousText) {
    const std::string hiding = R"(<?x a="></a></a></a></a></a></a></a></a>"?>)";
    const struct {
        const char* name;
        std::string text;
        bool parses;
    } cases[] = {
        {"plain", "<a b=\"1\"><c/></a>", true},
        {"declaration and comment", "<?xml version=\"1.0\" encoding=\"UTF-8\"?><!-- <a><a> --><a>é</a>",
         true},
        {"200 levels", Repeat("<a>", 200) + Repeat("</a>", 200), true},
        {"many siblings", "<a>" + Repeat("<b x='>'>1</b><c/>", 5000) + "</a>", true},
        {"1000 attributes", WithAttributes(1000), true},
        {"1001 attributes", WithAttributes(1001), false},
        {"201 levels", Repeat("<a>", 201) + Repeat("</a>", 201), false},
        {"200,000 levels", Repeat("<a>", 200'000), false},
        {"levels behind quoted slashes", Repeat("<a b='/>'>", 200'000), false},
        {"levels behind hidden end tags", Repeat(Repeat("<a>", 8) + hiding, 20'000), false},
        {"value that ends in half a character", "<a b=\"x\xE9\" c=\"y\"/>", false},
        {"the same under its own encoding", "<?xml version='1.0' encoding='ISO-8859-1'?><a b=\"x\xE9\"/>",
         true},
        {"half a character at the end", "<a/>\xE9", false},
        {"zero byte", std::string("<a/>\0", 5), false},
        {"empty", "", false},
        {"no XML", "a text", false},
        {"unclosed", "<a><b></a>", false},
    };
    for (const auto& c : cases) {
        TiXmlDocument document;
        EXPECT_EQ(ParseXmlBytes(c.text, document), c.parses) << c.name;
        EXPECT_EQ(document.RootElement() != nullptr, c.parses) << c.name;
    }
}

TEST(ParseXmlBytes, ReadsRegularFilesOnly) {
    Testing::TempFolder folder;
    Testing::WriteBytes(folder.File("Müller.xml"), "\xEF\xBB\xBF<a><![CDATA[one\r\ntwo\rthree]]></a>\r\n");
    TiXmlDocument document;
    ASSERT_TRUE(ParseXmlFile(folder.File("Müller.xml"), document));
    EXPECT_STREQ(document.RootElement()->GetText(), "one\ntwo\nthree");
    EXPECT_FALSE(ParseXmlFile(folder.Path(), document));
    EXPECT_FALSE(ParseXmlFile(folder.File("missing.xml"), document));
    EXPECT_EQ(document.RootElement(), nullptr);
}

}  // namespace
