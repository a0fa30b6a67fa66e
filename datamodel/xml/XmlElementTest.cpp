#include "datamodel/xml/XmlElement.h"

#include <gtest/gtest.h>

#include "datamodel/xml/XmlNames.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

TEST(XmlElement, NewDocumentsBeginAsDetectionExpects) {
    const VornexTiXmlDocument document(XmlDocumentType::FileRepositories);
    document.GetRoot().NewChild("list").SetIntAttribute("count", -2);
    EXPECT_EQ(document.ToText(), R"(<?xml version="1.0" encoding="UTF-8" standalone="yes" ?>
<!--File Repository database-->
<vornex type="filerepositories" version="1.0">
    <list count="-2" />
</vornex>
)");
    EXPECT_EQ(GetXmlDocumentTypeOf(document), XmlDocumentType::FileRepositories);
    EXPECT_EQ(DetectDataAdapterTypeFromHeader(document.ToText()), DataAdapterType::FileRepositoryXml);
}

TEST(XmlElement, ReadsFilesAndTexts) {
    Testing::TempFolder folder;
    const std::string path = folder.File("list.xml");
    ASSERT_TRUE(SaveXmlDocumentAs(VornexTiXmlDocument("special", "2", ""), path));
    EXPECT_EQ(VornexTiXmlDocument(path).GetRoot().GetAttribute("type"), "special");
    EXPECT_EQ(VornexTiXmlDocument("<a b='1'/>").GetRoot().GetAttribute("b"), "1");
    // A path in a text leads nowhere.
    EXPECT_FALSE(VornexTiXmlDocument::FromText(path).GetRoot());

    const struct {
        const char* text;
        XmlDocumentType::Enum type;
    } cases[] = {
        {"<vornex type='DicomSERVERS'/>", XmlDocumentType::DicomServers},
        {"<Vornex type='dicomservers'/>", XmlDocumentType::Unknown},
        {"<vornex/>", XmlDocumentType::Unknown},
        {"no document", XmlDocumentType::Unknown},
    };
    for (const auto& test : cases)
        EXPECT_EQ(GetXmlDocumentTypeOf(VornexTiXmlDocument(test.text)), test.type) << test.text;
}

TEST(XmlElement, WalksElementsOnly) {
    const VornexTiXmlDocument document("<a>text<!--b--><b n='1'>inner</b> <c/><b n='2'/></a>");
    const VornexTiXmlElement root = document.GetRoot();
    std::string names;
    for (VornexTiXmlElement child = root.NextChild(); child; child = root.NextChild(child))
        names += child.GetName();
    EXPECT_EQ(names, "bcb");
    EXPECT_EQ(root.FirstChild("b").GetText(), "inner");
    EXPECT_FALSE(root.FirstChild("B"));
    std::string text = "old";
    EXPECT_FALSE(root.GetAttribute("n", text));
    EXPECT_EQ(text, "");
    EXPECT_FALSE(root.FirstChild("c").HasChildren());
}

TEST(XmlElement, TakesOnlyWholeElementsFromTexts) {
    const VornexTiXmlDocument document("<a><b/></a>");
    const VornexTiXmlElement root = document.GetRoot();
    EXPECT_FALSE(root.AddChildFromText("no element"));
    EXPECT_FALSE(root.AddChildFromText("<c"));
    EXPECT_TRUE(root.AddChildFromText("<c><d/></c>"));
    EXPECT_TRUE(root.ReplaceChild("b", root.FirstChild("c")));
    EXPECT_FALSE(root.ReplaceChild("x", root.FirstChild("c")));
    EXPECT_TRUE(root.AddText("<"));
    EXPECT_EQ(root.ToStreamString(), "<a><c><d /></c><c><d /></c>&lt;</a>");
}

TEST(XmlElement, OneThatStandsForNothingIsEmpty) {
    const VornexTiXmlElement nothing;
    nothing.SetAttribute("a", "1");
    EXPECT_FALSE(nothing.NewChild("a") || nothing.NextChild() || nothing.FirstChild("a"));
    EXPECT_FALSE(nothing.AddText("a") || nothing.AddChildFromText("<a/>") || nothing.HasAttribute("a"));
    EXPECT_EQ(nothing.GetName() + nothing.GetText() + nothing.ToString() + nothing.ToStreamString(), "");
}

TEST(XmlElement, NumbersInAttributes) {
    const auto document = VornexTiXmlDocument::FromText("<a i=' +12px' w='word' big='99999999999' d='2,5'/>");
    const VornexTiXmlElement root = document.GetRoot();
    int value = 0;
    EXPECT_TRUE(root.GetIntAttribute("i", value));
    for (const char* name : {"w", "big", "absent"}) EXPECT_FALSE(root.GetIntAttribute(name, value)) << name;
    EXPECT_EQ(value, 12);
    EXPECT_EQ(root.GetDoubleAttribute("d", 7), 2.5);
    EXPECT_EQ(root.GetDoubleAttribute("w", 7), 7);
    root.SetDoubleAttribute("d", 0.1);
    EXPECT_EQ(root.GetAttribute("d"), "0.1");
}

TEST(XmlNames, FindsNamesInAnyLetterCase) {
    EXPECT_EQ(GetXmlElementType("PATIENT"), XmlElementType::Patient);
    EXPECT_EQ(GetXmlElementType(""), XmlElementType::Unknown);
    EXPECT_EQ(XmlAttributeNameFromText("Given"), XmlAttributeName::Given);
    EXPECT_EQ(XmlAttributeNameFromText("height"), XmlAttributeName::Height);
    EXPECT_EQ(XmlAttributeNameFromText("foo"), XmlAttributeName::Unknown);
    EXPECT_EQ(GetXmlAttributeName(XmlAttributeName::Height), "height");
    EXPECT_EQ(GetXmlAttributeName(static_cast<XmlAttributeName>(30)), "unknown");
    EXPECT_EQ(GetXmlDocumentTypeVersion(11), "0.0");
    EXPECT_EQ(ConfigurationTypeName(-1), "unknown");
    EXPECT_FALSE(IsPackageXmlEntryName("Patient.xml"));
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule
