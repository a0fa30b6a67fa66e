#include "gui/controls/annotations/LayerReader.h"

#include <gtest/gtest.h>

#include <climits>

#include "gui/controls/annotations/GraphicAxes.h"
#include "gui/controls/annotations/LayerText.h"
#include "gui/controls/annotations/TestLayers.h"
#include "testing/TestSupport.h"

namespace {

using namespace Testing;

bool ReadFile(const std::string& bytes, GraphicLayers& layers) {
    const TempFolder folder;
    WriteBytes(folder.File("a.ovl.xml"), bytes);
    return LoadLayersFromFile(folder.File("a.ovl.xml"), layers);
}

TEST(LayerText, Colours) {
    const GraphicObjectColor fallback(1, 2, 3, 4);
    const std::pair<const char*, GraphicObjectColor> cases[] = {
        {"#FF000080", {255, 0, 0, 128}},
        {" #ff 00 00", {255, 0, 0, 255}},
        {"#1xx1-1", {1, 0, 0, 255}},
        {"255, 0, 0", {255, 0, 0, 255}},
        {"0,128,255,64", {0, 128, 255, 64}},
        {"300,-5,0", {255, 0, 0, 255}},
        {"255,,7", {255, 0, 0, 7}},
        {",5,6", {0, 5, 6, 255}},
        {"5,6,7,", {5, 6, 7, 255}},
        {"5,,", {5, 0, 0, 255}},
        {",,", {0, 0, 0, 255}},
        {"#FF00", fallback},
        {"1,2,3,4,5", fallback},
        {"1,,,,,,,,2", fallback},
        {"red", fallback},
        {"  ", fallback},
    };
    for (const auto& [text, colour] : cases) EXPECT_EQ(ParseColour(text, fallback), colour) << text;
}

TEST(LayerText, PenWidthsBooleansAndLineBreaks) {
    for (const auto& [text, width] : {std::pair{"0", 1}, {"abc", 1}, {"35", 20}, {" 3px", 3}})
        EXPECT_EQ(ParsePenWidth(text), width) << text;
    for (const char* text : {"1", "TRUE"}) EXPECT_EQ(ParseBool(text), true);
    for (const char* text : {"0", "False"}) EXPECT_EQ(ParseBool(text), false);
    for (const char* text : {"", "yes", "2"}) EXPECT_EQ(ParseBool(text), std::nullopt);
    EXPECT_EQ(DecodeLineBreaks("a{-cr-}{-eol-}b{{-eol-}{-cr"), "a\r\nb{\n{-cr");
}

TEST(LayerReader, FindsTheLayersWithAndWithoutTheCommonRoot) {
    const std::string document = DocumentXml(LayerXml(""));
    const std::pair<std::string, bool> cases[] = {
        {document, true},
        {"<other/>" + document, true},
        {"<Layers version='2.0'>" + LayerXml("") + "</Layers>", true},
        {"\xEF\xBB\xBF<vornex type='STANDARDANNOTATIONS'><x/>" + document + "</vornex>", true},
        {"<vornex type='acquisition'>" + document + "</vornex>", false},
        {document + "<vornex/>", false},
        {"<layers/>", false},
        {"<Layers>" + LayerXml(""), false},
        {"", false},
    };
    GraphicLayers layers;
    for (const auto& [text, good] : cases) {
        EXPECT_EQ(ReadFile(text, layers), good) << text;
        EXPECT_EQ(layers.GetCount(), good ? 1u : 0u) << text;
    }
    EXPECT_TRUE(ReadFile("<Layers/>", layers));
}

TEST(LayerReader, KeepsTheAccentsOfAWesternEuropeanFile) {
    GraphicLayers layers;
    ASSERT_TRUE(ReadFile("<Layers><Layer id='7' name='L\xE9sion \x80' treatmentfree='1'/></Layers>", layers));
    const auto& layer = *layers.GetObjects().at(0);
    EXPECT_EQ(layer.GetName(), "Lésion €");
    EXPECT_EQ(layer.GetId(), 7);
    EXPECT_TRUE(layer.IsTreatmentFree());
}

TEST(LayerReader, AFaultOfStructureEndsTheReadingAfterTheLayersBeforeIt) {
    for (const std::string& bad : {std::string("<Layer/>"), std::string("<Layer id='one'/>"),
                                   LayerXml("<GraphicObject unit='pixel' color=''/>"),
                                   LayerXml("<GraphicObject type='circle' color=''/>"),
                                   LayerXml("<GraphicObject type='point' unit='pixel'/>")}) {
        GraphicLayers layers;
        EXPECT_FALSE(ReadLayers(LayerXml("") + bad + LayerXml(""), layers)) << bad;
        EXPECT_EQ(layers.GetCount(), 1u) << bad;
    }
}

TEST(LayerReader, AnObjectThatCannotBeBuiltIsLeftOut) {
    const std::string box = "<GraphicObject type='rectangle' unit='pixel' color=''>";
    for (const std::string& bad : {ObjectXml("circle", ""), ObjectXml("line", "unit='mm'"),
                                   box + "<Point x='abc' y='1'/></GraphicObject>",
                                   box + "<Point x='1' y='1'/><Point x='1'/></GraphicObject>"}) {
        GraphicLayers layers;
        ASSERT_TRUE(ReadLayers(LayerXml(ObjectXml("POINT", "") + bad + ObjectXml("text", "")), layers))
            << bad;
        EXPECT_EQ(layers.GetObjects().at(0)->GetCount(), 2u) << bad;
    }
}

TEST(LayerReader, Shapes) {
    const auto polygon = ReadObject<GraphicObjectPolygon>(
        ObjectXml("polygon",
                  "unit='Display' color='1,2,3' visibility='0' penwidth='3' penstyle='DotDash' "
                  "brushstyle='crosshatch' fillingrule='winding'",
                  {{1, 2}, {3.5, -4}}));
    EXPECT_EQ(std::tuple(polygon.IsVisible(), polygon.GetPenWidth(), polygon.GetPenStyle(),
                         polygon.GetBrushStyle(), polygon.GetFillingRule()),
              std::tuple(false, 3, 5, 5, 1));
    const GraphicObjectPoint& last = polygon.GetPoints().at(1);
    EXPECT_EQ(std::tuple(last.GetX(), last.GetY(), last.GetUnit(), last.GetColour().Blue()),
              std::tuple(3.5f, -4.f, GraphicObjectUnit::Display, 3));

    const auto ellipse = ReadObject<GraphicObjectEllipse>(
        ObjectXml("ellipse", "visibility='yes' angle='2,5' penstyle='wavy'", {{10.9, -2e9}, {4, 2e9}}));
    EXPECT_EQ(std::tuple(ellipse.IsVisible(), ellipse.GetX(), ellipse.GetWidth(), ellipse.GetHeight(),
                         ellipse.GetAngle(), ellipse.GetPenStyle()),
              std::tuple(true, 10, -6, INT_MAX, 2.5f, 1));

    const auto arc = ReadObject<GraphicObjectArc>(ObjectXml("arc", "brushstyle='solid'", {{1, 2}, {3, 4}}));
    EXPECT_EQ(std::tuple(arc.GetY(), arc.GetStartX(), arc.GetStartY(), arc.GetEndX(), arc.GetBrushStyle()),
              std::tuple(2, 3, 4, 0, 0));
}

TEST(LayerReader, TextsAndNotes) {
    const auto text = ReadObject<GraphicObjectText>(
        ObjectXml("text",
                  "value='a  b' fontsize='1000' fontfamily='modern' fontstyle='italic' fontweight='bold' "
                  "textorigin='centered' backgroundColor='nonsense'"));
    EXPECT_EQ(std::tuple(text.GetText(), text.GetFontSize(), text.GetFontFamily(), text.GetFontStyle(),
                         text.GetFontWeight(), text.GetTextOrigin(), text.HasBackgroundColour()),
              std::tuple("a  b", 500, 5, 1, 2, 4, true));

    const auto note = ReadObject<GraphicObjectNote>(
        "<GraphicObject type='notepositioner' unit='display' color='#00FF00' label='1' showlabel='false' "
        "labelsize='big' showarrow='maybe' labeldecoration='ellipse'>"
        "<Annotation>a{-eol-}\n   b</Annotation><Point x='2,5'/></GraphicObject>");
    EXPECT_EQ(std::tuple(note.HasLabel(), note.GetLabelSize(), note.GetShowArrow(), note.GetLabelDecoration(),
                         note.HasOwnLabelColour(), note.GetAnnotation()),
              std::tuple(false, 12, true, 2, false, "a\n b"));
    EXPECT_EQ(note.GetStartPoint().GetX(), 2.5);
    EXPECT_EQ(note.GetEndPoint().GetUnit(), GraphicObjectUnit::Display);
}

TEST(LayerReader, AGridThatSaysNothingHasNoDirectionAndTheOldVersion) {
    const auto grid = ReadObject<GraphicObjectGridCurved>(ObjectXml("gridcurved", ""));
    EXPECT_EQ(
        std::tuple(grid.GetVersion(), grid.GetOrientation().y, grid.GetDirection().x, grid.GetTickSpacing(),
                   grid.GetTickLabelStep(), grid.GetTicksPerUnit(), grid.GetShowLabelsBothSides()),
        std::tuple(1.0, 0.f, 0.f, 0.f, 1, 10, true));
}

}  // namespace
