#include "gui/controls/annotations/GraphicLayer.h"

#include <gtest/gtest.h>

#include "gui/controls/annotations/GraphicAxes.h"
#include "gui/controls/annotations/ObjectReader.h"

namespace {

const GraphicObjectColor kRed(255, 0, 0, 255), kGreen(0, 255, 0, 255), kBlue(0, 0, 255, 255);

TEST(GraphicObjects, AnUndefinedColourEqualsOnlyItselfAndIsCopiedAsWhite) {
    const GraphicObjectColor undefined;
    EXPECT_FALSE(undefined.IsOk());
    EXPECT_EQ(undefined, undefined);
    EXPECT_NE(undefined, GraphicObjectColor());
    EXPECT_EQ(GraphicObjectColor(undefined), GraphicObjectColor::White());
}

TEST(GraphicObjects, RefusedValuesChangeNothing) {
    GraphicObjectPolygon polygon;
    ASSERT_TRUE(polygon.SetColour(kRed) && polygon.SetPenWidth(20) && polygon.SetFillingRule(1));
    EXPECT_FALSE(polygon.SetColour({}) || polygon.SetPenWidth(21) || polygon.SetFillingRule(2));
    EXPECT_FALSE(polygon.SetUnit(2) || polygon.SetUnit(-1) || polygon.SetPenStyle(6) ||
                 polygon.SetBrushStyle(8));
    EXPECT_EQ(polygon.GetColour(), kRed);
    EXPECT_EQ(polygon.GetPenWidth(), 20);
    EXPECT_EQ(polygon.GetFillingRule(), 1);
    EXPECT_EQ(polygon.GetUnit(), GraphicObjectUnit::Pixel);
}

TEST(GraphicObjects, PointsFollowTheUnitOfTheirShape) {
    GraphicObjectPoint point;
    point.SetUnit(GraphicObjectUnit::Display);
    GraphicObjectLine line;
    line.SetStartPoint(point);
    EXPECT_EQ(line.GetStartPoint().GetUnit(), GraphicObjectUnit::Pixel);

    GraphicObjectGridCurved grid;
    grid.SetPoints({point, point});
    EXPECT_EQ(grid.GetCurve().GetPoints()[1].GetUnit(), GraphicObjectUnit::Pixel);
    EXPECT_TRUE(grid.SetUnit(GraphicObjectUnit::Display) && line.SetUnit(GraphicObjectUnit::Display));
    EXPECT_EQ(grid.GetCurve().GetPoints()[1].GetUnit(), GraphicObjectUnit::Display);
    EXPECT_EQ(line.GetEndPoint().GetUnit(), GraphicObjectUnit::Display);
}

TEST(GraphicObjects, ALabelFollowsItsNoteUntilItHasAColourOfItsOwn) {
    GraphicObjectNote note;
    note.SetColour(kRed);
    EXPECT_EQ(note.GetLabelColour(), kRed);
    note.SetLabelColour(kBlue);
    note.SetColour(kGreen);
    EXPECT_EQ(note.GetLabelColour(), kBlue);
}

TEST(GraphicObjects, EachTypeCodeMakesItsClass) {
    for (int type = 0; type <= GraphicObjectType::Note; ++type) {
        EXPECT_EQ(CreateObject(type)->GetType(), type);
        EXPECT_EQ(CreateObject(type)->GetVersion(), type == GraphicObjectType::GridCurved ? 1.1 : 1);
    }
    EXPECT_EQ(CreateObject(GraphicObjectType::NotePositioner)->GetTypeName(), "NOTE");
    EXPECT_FALSE(CreateObject(-1) || CreateObject(15));
    EXPECT_EQ(GraphicObjectTypeName(15), "UNKNOWN");
}

TEST(GraphicLayer, SortsByUnitAndForgetsWhatItDeletes) {
    GraphicObjectContainerSorted layer(1);
    auto inPercent = CreateObject(GraphicObjectType::Line);
    inPercent->SetUnit(GraphicObjectUnit::Display);
    GraphicObjectBase* const line = inPercent.get();
    auto withAttached = CreateObject(GraphicObjectType::Point);
    withAttached->SetAttachedObject(CreateObject(GraphicObjectType::Text));
    ASSERT_TRUE(layer.Add(std::move(inPercent)) && layer.Add(std::move(withAttached)));
    EXPECT_FALSE(layer.Add(nullptr));
    EXPECT_EQ(layer.GetDisplayObjects(), GraphicObjectContainerSorted::UnitList{line});
    EXPECT_EQ(layer.GetPixelCount(), 1u);

    const GraphicObjectPoint stranger;
    EXPECT_FALSE(layer.Remove(&stranger));
    line->SetUnit(GraphicObjectUnit::Pixel);
    EXPECT_TRUE(layer.Remove(line));
    EXPECT_EQ(layer.GetDisplayCount(), 0u);
    EXPECT_EQ(layer.Clear(), 2u);
    EXPECT_EQ(layer.GetCount() + layer.GetPixelCount(), 0u);
}

}  // namespace
