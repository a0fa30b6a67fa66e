#include "gui/controls/annotations/drawing/AnnotationRenderer.h"

#include <gmock/gmock.h>
#include <wx/dcmemory.h>

#include <cstring>
#include <ctime>

#include "gui/controls/annotations/GraphicShapes.h"
#include "gui/controls/annotations/TestLayers.h"
#include "testing/TestSupport.h"
#include "testing/windows/WindowTest.h"

namespace {

using namespace Testing;
using Controls::wxRenderer;

wxRenderer RendererOf(const std::string& layersXml, const DrawingInfos& infos = TestInfos()) {
    auto layers = std::make_shared<GraphicLayers>();
    wxRenderer renderer(infos);
    EXPECT_TRUE(ReadLayers(layersXml, *layers) && renderer.LoadFromContainer(layers));
    return renderer;
}

// On black, with the image's corner at the origin.
wxImage Paint(wxRenderer& renderer, double zoom = 1, wxSize size = {1000, 600}, wxPoint origin = {},
              bool complete = true) {
    wxBitmap bitmap(size, 24);
    {
        wxMemoryDC dc(bitmap);
        dc.SetBackground(*wxBLACK_BRUSH);
        dc.SetUserScale(zoom, zoom);
        EXPECT_EQ(renderer.Draw(dc, origin.x, origin.y, 0, 0, true), complete);
    }
    return bitmap.ConvertToImage();
}

wxImage Paint(const std::string& objects, int orientation = 0, double zoom = 1) {
    wxRenderer renderer = RendererOf(LayerXml(objects), TestInfos(orientation));
    return Paint(renderer, zoom, wxSize(1000, 600) * zoom);
}

enum Channel { Red, Green, Blue };

bool IsLit(const wxImage& picture, int x, int y, Channel channel = Red) {
    return picture.GetData()[3 * (y * picture.GetWidth() + x) + channel] > 100;
}

// The box around all that has this channel in it.
wxRect Ink(const wxImage& picture, Channel channel = Red) {
    const wxSize size = picture.GetSize();
    const std::vector<unsigned char> black(3 * size.x);
    wxRect box;
    for (int y = 0; y < size.y; ++y) {
        const unsigned char* row = picture.GetData() + y * black.size();
        if (std::memcmp(row, black.data(), black.size()) == 0) continue;
        for (int x = 0; x < size.x; ++x) {
            if (row[3 * x + channel] > 100) box.Union({x, y, 1, 1});
        }
    }
    return box;
}

// Where each run of lit pixels begins along a row or column.
std::vector<int> Runs(const wxImage& picture, wxOrientation direction, int across) {
    const bool row = direction == wxHORIZONTAL;
    const auto lit = [&](int at) { return row ? IsLit(picture, at, across) : IsLit(picture, across, at); };
    std::vector<int> starts;
    for (int at = 0; at < (row ? picture.GetWidth() : picture.GetHeight()); ++at) {
        if (lit(at) && (at == 0 || !lit(at - 1))) starts.push_back(at);
    }
    return starts;
}

auto Edges(const wxRect& box) { return std::vector{box.x, box.y, box.x + box.width, box.y + box.height}; }

auto AreNear(const std::vector<int>& expected, int tolerance = 1) {
    std::vector<testing::Matcher<int>> matchers;
    for (const int value : expected)
        matchers.push_back(testing::AllOf(testing::Ge(value - tolerance), testing::Le(value + tolerance)));
    return testing::ElementsAreArray(matchers);
}

wxImage Unmirrored(wxImage picture, int orientation) {
    if (orientation & DrawingInfos::MirroredLeftRight) picture = picture.Mirror(true);
    return orientation & DrawingInfos::MirroredTopBottom ? picture.Mirror(false) : picture;
}

using AnnotationRenderer = WindowTest;

TEST_F(AnnotationRenderer, MarksAndMillimetresStayOnTheImageAtAnyZoomAndInAnyOrientation) {
    const std::string objects =
        ObjectXml("ruler", "color='#FF0000' placement='top' showzero='1'") +
        ObjectXml("rectangle", "color='#00FF00' brushstyle='solid'", {{100, 200}, {300, 260}}) +
        ObjectXml("text", "color='#0000FF' backgroundColor='#0000FF' value='36' textorigin='centered'",
                  {{700, 400}});
    for (const double zoom : {0.5, 1.0, 3.0}) {
        const auto scaled = [zoom](std::vector<double> values) {
            std::vector<int> result;
            for (const double value : values) result.push_back(static_cast<int>(value * zoom + 0.5));
            return result;
        };
        for (int orientation = 0; orientation < 4; ++orientation) {
            SCOPED_TRACE(testing::Message() << "zoom " << zoom << ", orientation " << orientation);
            const wxImage picture = Paint(objects, orientation, zoom);
            EXPECT_THAT(Runs(picture, wxHORIZONTAL, 8), AreNear(scaled({0, 333.3, 666.7}), 0));
            const wxImage upright = Unmirrored(picture, orientation);
            EXPECT_THAT(Edges(Ink(upright, Green)), AreNear(scaled({100, 200, 300, 260})));
            const wxRect text = Ink(upright, Blue);
            EXPECT_THAT((std::vector{text.x + text.width / 2, text.y + text.height / 2}),
                        AreNear(scaled({700, 400}), 2));
        }
    }
}

TEST_F(AnnotationRenderer, TurnedShapesAndArcsAreMirroredWithTheImage) {
    const std::pair<std::string, std::vector<int>> cases[] = {
        {ObjectXml("rectangle", "angle='90'", {{100, 300}, {300, 350}}), {100, 100, 151, 301}},
        {ObjectXml("ellipse", "angle='-90'", {{300, 100}, {500, 150}}), {250, 100, 301, 301}},
        {ObjectXml("ellipse", "unit='display'", {{30, 50}, {10, 10}}), {100, 60, 300, 300}},
        {ObjectXml("arc", "", {{200, 200}, {300, 200}, {200, 100}}), {200, 100, 301, 201}},
        {ObjectXml("arc", "", {{200, 200}, {250, 200}, {200, 100}}), {200, 150, 251, 201}},
        {ObjectXml("polygon", "brushstyle='solid'", {{50, 60}, {150, 60}, {150, 90}, {50, 80}}),
         {50, 60, 151, 91}},
    };
    for (const auto& [object, edges] : cases) {
        for (int orientation = 0; orientation < 4; ++orientation) {
            EXPECT_THAT(Edges(Ink(Unmirrored(Paint(object, orientation), orientation))), AreNear(edges, 2))
                << object << " in orientation " << orientation;
        }
    }
}

TEST_F(AnnotationRenderer, RulersOnTheirSides) {
    const std::string bare = "showlabels='0' showzero='1' ";
    EXPECT_THAT(Runs(Paint(ObjectXml("ruler", bare + "placement='left'")), wxVERTICAL, 8),
                AreNear({0, 333}, 0));
    EXPECT_THAT(Runs(Paint(ObjectXml("ruler", bare + "placement='right'"), 2), wxVERTICAL, 992),
                AreNear({266, 599}, 0));
    const wxImage fine =
        Paint(ObjectXml("ruler", "placement='bottom' showlabels='0' showsecondarylabels='1'"));
    EXPECT_EQ(Runs(fine, wxHORIZONTAL, 596).size(), 29u);
    EXPECT_THAT(Runs(fine, wxHORIZONTAL, 590), AreNear({167, 333, 500, 667, 833}, 0));

    const auto labels = [](const std::string& attributes) {
        return Ink(Paint(ObjectXml("ruler", attributes)).GetSubImage({0, 20, 1000, 100}));
    };
    EXPECT_THAT(labels("").GetRight(), testing::AllOf(testing::Gt(990), testing::Lt(1000)));
    const wxRect first = labels("showfirstunitonly='1' showsecondarylabels='1'");
    EXPECT_NEAR(first.x + first.width / 2, 333, 3);
}

TEST_F(AnnotationRenderer, PointsDashesAndHatching) {
    EXPECT_EQ(Ink(Paint(ObjectXml("point", "", {{50, 40}}))), wxRect(50, 40, 1, 1));
    EXPECT_EQ(Ink(Paint(ObjectXml("point", "crossed='1'", {{50, 40}}))), wxRect(45, 35, 11, 11));
    for (const char* type : {"line", "polyline"}) {
        const wxImage dashed =
            Paint(ObjectXml(type, "penstyle='shortdash' penwidth='2'", {{0, 50}, {295, 50}}));
        EXPECT_EQ(Runs(dashed, wxHORIZONTAL, 50).size(), 10u) << type;
    }
    const wxImage hatched =
        Paint(ObjectXml("polygon", "brushstyle='verticalhatch'", {{5, 5}, {205, 5}, {205, 99}, {5, 99}}));
    EXPECT_GT(Runs(hatched, wxHORIZONTAL, 50).size(), 10u);
}

TEST_F(AnnotationRenderer, ANoteKeepsItsLabelBeyondItsLineAndInItsOwnColour) {
    wxRenderer renderer = RendererOf(
        LayerXml(ObjectXml("note", "label='Caries' labelcolor='#0000FF'", {{300, 100}, {200, 200}})));
    ASSERT_TRUE(renderer.SetColour(*wxGREEN));
    const wxImage picture = Paint(renderer);
    EXPECT_TRUE(Ink(picture, Red).IsEmpty());
    const wxRect label = Ink(picture, Blue);
    EXPECT_TRUE(label.width > 20 && label.GetRight() < 195 && label.y > 205);
    EXPECT_TRUE(Ink(picture, Green).Contains(label));
}

TEST_F(AnnotationRenderer, TheBackgroundOfATextStaysOnForTheNextAndTurnsWithIt) {
    const wxImage picture =
        Paint(ObjectXml("text", "backgroundColor='#0000FF'") +
              ObjectXml("text", "color='#FF0000' value='Root canal' angle='90'", {{300, 300}}));
    const wxRect background = Ink(picture, Blue);
    EXPECT_TRUE(background.Contains(Ink(picture, Red)));
    EXPECT_TRUE(background.x == 300 && background.GetBottom() == 299 && background.height > background.width);
}

TEST_F(AnnotationRenderer, AHiddenObjectShowsWhatIsAttachedToIt) {
    auto rounded = std::make_unique<GraphicObjectRectangle>(ReadObject<GraphicObjectRectangle>(
        ObjectXml("rectangle", "brushstyle='solid'", {{10, 20}, {70, 60}})));
    rounded->SetCornerRadius(15);
    auto hidden = std::make_unique<GraphicObjectPoint>();
    hidden->SetVisible(false);
    hidden->SetAttachedObject(std::move(rounded));
    auto layer = std::make_unique<GraphicObjectContainerSorted>(1);
    auto layers = std::make_shared<GraphicLayers>();
    wxRenderer renderer(TestInfos());
    ASSERT_TRUE(layer->Add(std::move(hidden)) && layers->Add(std::move(layer)) &&
                renderer.LoadFromContainer(layers));
    const wxImage picture = Paint(renderer, 1, {100, 100});
    EXPECT_THAT(Edges(Ink(picture)), AreNear({10, 20, 70, 60}));
    EXPECT_FALSE(IsLit(picture, 11, 21));
}

TEST_F(AnnotationRenderer, DrawsTheChosenLayersAndUnits) {
    const auto mark = [](const char* unit, double x) {
        return ObjectXml("line", std::string("unit='") + unit + "'", {{x, 0}, {x, 100}});
    };
    wxRenderer renderer =
        RendererOf(LayerXml(mark("display", 50) + mark("pixel", 10), 1) + LayerXml(mark("pixel", 20), 2));
    const auto marks = [&] { return Runs(Paint(renderer), wxHORIZONTAL, 50); };
    EXPECT_EQ(marks(), (std::vector{10, 20, 500}));
    renderer.HideLayers({1, 1});
    EXPECT_EQ(marks(), std::vector{20});
    renderer.HideAllLayers();
    renderer.ShowLayer(1);
    EXPECT_EQ(marks(), (std::vector{10, 500}));
    renderer.ShowAllLayers();
    ASSERT_TRUE(renderer.SetDrawnUnits(DrawingInfos::DisplayParts));
    EXPECT_EQ(marks(), std::vector{500});
    EXPECT_FALSE(renderer.SetDrawingInfos({}));
    EXPECT_EQ(marks(), std::vector{500});
}

TEST_F(AnnotationRenderer, AShapeWithoutPointsEndsThePassAndTheContextIsPutBack) {
    wxRenderer renderer =
        RendererOf(LayerXml(ObjectXml("spline", "visibility='0'") + ObjectXml("point", "", {{5, 5}}) +
                            ObjectXml("gridcurved", "version='1.1'")) +
                   LayerXml(ObjectXml("point", "", {{9, 9}})));
    EXPECT_EQ(Ink(Paint(renderer, 2, {100, 100}, {30, 40}, false)), wxRect(40, 50, 1, 1));

    wxBitmap bitmap(10, 10);
    wxMemoryDC dc(bitmap);
    dc.SetUserScale(2, 2);
    EXPECT_FALSE(wxRenderer(TestInfos()).Draw(dc, 0, 0, 7, 7));
    EXPECT_EQ(dc.LogicalToDeviceX(1), 2);
    EXPECT_FALSE(renderer.Draw(dc, 0, 0, 7, 7));
    EXPECT_EQ(dc.LogicalToDeviceX(1), 9);
}

TEST_F(AnnotationRenderer, PaperGetsWiderPensAndLargerLetters) {
    const std::string layer =
        LayerXml(ObjectXml("line", "color='#00FF00' penwidth='2'", {{100, 500}, {200, 500}}) +
                 ObjectXml("text", "color='#0000FF' value='Apex'"));
    DrawingInfos printer = TestInfos();
    printer.SetResolutions(96, 576);
    wxRenderer onScreen = RendererOf(layer), onPaper = RendererOf(layer, printer);
    EXPECT_EQ(Ink(Paint(onPaper), Green).height, 6);
    EXPECT_NEAR(Ink(Paint(onPaper), Blue).width, 6 * Ink(Paint(onScreen), Blue).width, 20);
}

// What is left out because it lies outside the window must not be missed inside it.
TEST_F(AnnotationRenderer, AStripShowsWhatTheWholePictureShowsThere) {
    wxRenderer renderer = RendererOf(LayerXml(ObjectXml("ruler", "fontsize='30'") +
                                              ObjectXml("grid",
                                                        "tickcount='5' tickstep='200' ticksperunit='1' "
                                                        "tickbranch='4' tickstart='-1000000' fontsize='20'",
                                                        {{500, 80}})),
                                     TestInfos(3));
    const wxImage whole = Paint(renderer);
    for (const wxRect strip : {wxRect(350, 0, 30, 600), wxRect(460, 535, 10, 10)}) {
        const wxImage alone = Paint(renderer, 1, strip.GetSize(), -strip.GetPosition());
        EXPECT_FALSE(Ink(alone).IsEmpty());
        EXPECT_EQ(Ink(alone), Ink(whole.GetSubImage(strip)));
    }
}

TEST_F(AnnotationRenderer, HostileObjectsCostNeitherTheProgramNorWhatIsDrawnAfterThem) {
    std::vector<std::string> objects = {
        ObjectXml("grid", "tickcount='2000000001' tickstep='1' tickbranch='20'", {{50, 50}}),
        ObjectXml("gridorient", "tickcount='2000000000' directionx='1' orientationy='1' tickspacing='1e300'"),
        ObjectXml("text", "value='x' angle='1e300'"),
    };
    for (int type = 0; IsValidType(type); ++type) {
        const std::string name(GraphicObjectTypeName(type));
        const std::string start =
            "<GraphicObject type='" + name + "' unit='display' color='' label='x' angle='1e30'>";
        objects.push_back(start + "<Point x='1e30' y='nan'/><Point x='-1e300' y='1e300'/></GraphicObject>");
        objects.push_back(ObjectXml(name, "label='x'", {{-2e9, -2e9}, {2e9, 2e9}, {2e9, -2e9}}));
        objects.push_back(ObjectXml(name, "", {{5, 5}}));
    }
    for (const std::string& object : objects) {
        wxRenderer renderer =
            RendererOf(LayerXml(object) +
                       LayerXml(ObjectXml("line", "color='#00FF00' penwidth='3'", {{0, 90}, {99, 90}})));
        const wxImage picture = Paint(renderer, 3, {300, 300});
        EXPECT_TRUE(IsLit(picture, 150, 270, Green) && !IsLit(picture, 150, 270, Red)) << object;
    }
    for (const char* type : {"line", "polyline"})
        EXPECT_THAT(Edges(Ink(Paint(ObjectXml(type, "", {{100, 50}, {1e30, 50}})))),
                    AreNear({100, 50, 1000, 51}))
            << type;
}

TEST_F(AnnotationRenderer, AnOutlineFarIntoALargeZoomedImageIsWhereItBelongs) {
    wxRenderer renderer =
        RendererOf(LayerXml(ObjectXml("polyline", "penwidth='2'", {{900, 500}, {900.5, 500.25}})));
    EXPECT_THAT(Edges(Ink(Paint(renderer, 100, {100, 100}, {-89980, -49980}))), AreNear({20, 20, 70, 45}));
}

TEST_F(AnnotationRenderer, GivesUpOnAFileThatWouldFreezeTheWindow) {
    const std::string grid =
        ObjectXml("grid", "tickcount='201' fontsize='100' showsecondarylabels='1'", {{500, 0}});
    std::string objects;
    for (int i = 0; i < 2000; ++i) objects += grid;
    wxRenderer renderer = RendererOf(LayerXml(objects));
    const auto timeOfPaint = [&] {
        const std::clock_t start = std::clock();
        Paint(renderer, 1, {100, 100}, {-450, 0}, false);
        return std::clock() - start;
    };
    const std::clock_t first = timeOfPaint();
    EXPECT_LT(timeOfPaint(), first / 2);
}

TEST(CreateRenderer, TakesSizeAndDetectorSpacingFromTheImageFile) {
    const TempFolder folder;
    RunPython(R"(
import sys, pydicom
image = pydicom.dcmread(sys.argv[1])
image.Rows, image.Columns, image.PixelData = 2, 4, bytes(16)
image.PixelSpacing = [9, 9]
for name, spacing in (('known', [0.02, 0.04]), ('half', [0.02, 0])):
    image.ImagerPixelSpacing = spacing
    image.save_as(sys.argv[2] + '/' + name)
)",
              {"samples/radiograph.dcm", folder.Path()});
    const std::string layers = folder.File("layers"), broken = folder.File("broken");
    WriteBytes(layers, DocumentXml(LayerXml("")));
    WriteBytes(broken, DocumentXml(LayerXml("") + "<Layer/>"));

    const auto renderer = Controls::CreateRenderer(folder.File("known"), layers);
    ASSERT_TRUE(renderer);
    const DrawingInfos& infos = renderer->GetDrawingInfos();
    EXPECT_EQ(std::tuple(infos.GetImageWidth(), infos.GetImageHeight(), infos.GetPixelSizeX(),
                         infos.GetPixelSizeY()),
              std::tuple(4, 2, 0.04f, 0.02f));
    EXPECT_TRUE(renderer->LoadFromFile(broken));
    EXPECT_EQ(Controls::CreateRenderer(folder.File("half"), layers)->GetDrawingInfos().GetPixelSizeY(),
              0.26458332f);
    EXPECT_FALSE(Controls::CreateRenderer(folder.File("known"), broken));
    EXPECT_FALSE(Controls::CreateRenderer(folder.File("known"), folder.File("missing")));
    EXPECT_FALSE(Controls::CreateRenderer(layers, layers));
}

}  // namespace
