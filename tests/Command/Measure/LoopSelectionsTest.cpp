// What else a pick can stand for when loops and areas are measured.
#include "Command/Measure/SceneDocUI.h"
#include "KU/Document.h"
#include "PartScene.h"
#include "QvSrv/Selection/Sketch/SketchLoopSelection.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "SketchPen.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Shape.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Sketch3d.h"

namespace {
// Picks edges, faces and curves, lets the document's UI add or put in their place the loops, areas
// and paths they may stand for, and compares the result as text. The sets are changed in place, so
// a test builds one around its pick, passes both to the UI and then describes the set. Lengths and
// areas are chosen to differ, so that the numbers tell which loop or face was found. Sketches have
// a fixture of their own, which builds the picks from curves instead of looking for them in the
// view.
class LoopSelectionsTest : public PartScene
{
protected:
    // Before, at and behind the pick, each with what is measured of it.
    std::string Describe(const SmartPtr<ZOxSelectionSet>& selections) const
    {
        std::ostringstream text;
        for (const SmartPtr<ZOxSelection>& each : selections->GetSelections()) {
            const auto measured = DynamicCast<QVxMeasureableSelection>(each);
            const auto face = DynamicCast<QIxFaceSelection>(each);
            // The position is 0 before anything is written, so no comma comes first. Numbers have
            // the stream's usual six digits, which is why a circle of radius 0.5 reads 3.14159.
            // Whatever isn't a face must be measurable, as its value is asked for without a check.
            text << (text.tellp() ? ", " : "") << ToUtf8(measured->GetTypeName()) << " "
                 << (face ? VYxShape(face->Face()).GetArea() : measured->MakeValue());
        }
        return text.str();
    }
    SmartPtr<ZOxSelectionSet> SetOf(const std::vector<SmartPtr<VOxSelection>>& selections) const
    {
        const auto set = MakeCounted<ZOxSelectionSet>();
        for (const SmartPtr<VOxSelection>& each : selections)
            set->Add(each);
        return set;
    }
    SmartPtr<VOxSelection> PickOne(const PkGePoint3d& point)
    {
        return DynamicCast<VOxSelection>(PickAt(point)->GetFirst());
    }

    ZOxSceneDoc document{QOxDocument::PartDocument, L"Part"};
    // The UI is looked up by the document's address, so the document has to be declared first.
    QVxSceneDocUI& ui = *QVxSceneDocUI::GetUIfromDoc(&document);
};

TEST_F(LoopSelectionsTest, EdgesStandForWhatIsAroundTheirFaces)
{
    AddBox({0, 0, 0}, 4, 3, 2);
    // Looking forward and down shows the front and the top, which meet in the edge picked at y =
    // 0.
    LookAlong({0, 1, -1});
    Accept<QIxEdgeFilter>();
    const SmartPtr<VOxSelection> edge = PickOne({2, 0, 2}), other = PickOne({2, 3, 2});
    ASSERT_TRUE(edge && other);

    const auto set = SetOf({other, edge});
    ui.MakeEdgeLoopLengthSelections(set, edge, false, false);
    EXPECT_EQ(set->GetCount(), 4u);
    EXPECT_EQ(set->GetSelections()[1], edge) << "what was picked comes before what it may stand for";
    ui.RemoveSelection(set, edge);
    // The edge that is left is the other one. The top is 4 by 3 and has 14 around it, the front is
    // 4 by 2 and has 12. Which of them comes first isn't fixed.
    EXPECT_THAT(Describe(set), testing::AnyOf("Edge 4, Loop 14, Loop 12", "Edge 4, Loop 12, Loop 14"));

    const auto area = SetOf({edge, other});
    ui.MakeEdgeAreaSelections(area, edge);
    // The faces take the place of the edge they came from, so the other edge stays last.
    EXPECT_EQ(area->GetLast(), other);
    EXPECT_THAT(Describe(area), testing::AnyOf("Face 12, Face 8, Edge 4", "Face 8, Face 12, Edge 4"));
    const auto untouched = SetOf({DynamicCast<VOxSelection>(area->GetFirst())});
    // A face isn't an edge, so the set stays as it is.
    ui.MakeEdgeAreaSelections(untouched, DynamicCast<VOxSelection>(area->GetFirst()));
    EXPECT_EQ(untouched->GetCount(), 1u);
}

TEST_F(LoopSelectionsTest, ClosedEdgesAreTheirOwnLoop)
{
    Add({.shape = Shape::Cylinder, .dimensions = {L"1 cm", L"2 cm"}});
    LookAlong({0, 1, -1});
    Accept<QIxEdgeFilter>();
    const SmartPtr<VOxSelection> rim = PickOne({0, -1, 2});
    ASSERT_TRUE(rim);
    const auto set = SetOf({rim});
    // A closed edge already has the length of its loop, so without the last flag nothing is added.
    ui.MakeEdgeLoopLengthSelections(set, rim, false, false);
    EXPECT_EQ(set->GetCount(), 1u);
    // Now the loops of the two faces at the rim, the top and the side, replace it.
    ui.MakeEdgeLoopLengthSelections(set, rim, true, true);
    EXPECT_EQ(set->GetCount(), 2u);
    EXPECT_FALSE(set->Contains(rim));
}

TEST_F(LoopSelectionsTest, FacesStandForTheirOutlines)
{
    AddBox({0, 0, 0}, 4, 3, 2);
    Add({.shape = Shape::Cylinder,
         .origin = {2, 1.5, 0},
         .dimensions = {L"0.5 cm", L"2 cm"},
         .operation = KYxSolidFeature::EOperation::Cut,
         .target = part->GetBodies().front()});
    LookAlong({0, 1, -1});
    Accept<QIxFaceFilter>();
    // The point has to miss the hole, which has a radius of 0.5 around (2, 1.5).
    const SmartPtr<VOxSelection> top = PickOne({0.5, 0.5, 2});
    const auto set = SetOf({top});
    ui.MakeFaceLoopLengthSelections(set, top);
    // The outline of the hole counts as well as the outer one, and the face itself is gone from
    // the set.
    EXPECT_THAT(Describe(set), testing::AnyOf("Loop 14, Loop 3.14159", "Loop 3.14159, Loop 14"));
}

// Curves of a sketch on the XY plane.
class SketchLoopsTest : public LoopSelectionsTest
{
protected:
    SmartPtr<VOxSelection> Pick(const TQuRef<KYxCurve2>& curve, const PkGePoint3d& point)
    {
        // The sketch's scene node is asked for only after the part's node has taken in what was
        // drawn.
        node->Update();
        VOxScenePath path(root);
        path.Push(node);
        path.Push(VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(sketch));
        return MakeCounted<WUxCurveSelection>(sketch, KYxSketchOccGeom(curve), path, point);
    }
    std::string DescribeLoops(const SmartPtr<VOxSelection>& pick, bool evenIfClosed = true)
    {
        const auto set = SetOf({pick});
        // Tests draw more curves between two calls, and loops kept from the first would not know
        // of them.
        ui.ClearLoopCaches();
        ui.MakeSketchLoopLengthSelections(set, pick, true, evenIfClosed);
        return Describe(set);
    }

    const SketchPen pen{part};
    // This refers into the pen, so the pen has to be declared before it.
    const TQuRef<KYxPlanarSketch>& sketch = pen.sketch;
};

TEST_F(SketchLoopsTest, CurvesStandForTheLoopsThatPassThere)
{
    pen.Rectangle(0, 0, 6, 4);
    const TQuRef<KYxLine2> divider = pen.Line(2, 0, 2, 4);
    const SmartPtr<VOxSelection> shared = Pick(divider, {2, 1, 0});
    // At x = 2 the divider leaves 2 by 4 on the left, with 12 around it and an area of 8, and 4 by
    // 4 on the right, with 16 for both.
    EXPECT_EQ(DescribeLoops(shared), "Sketch Loop 16, Sketch Loop 12") << "the later one stands nearer to the pick";
    const auto set = SetOf({shared});
    ui.MakeSketchAreaSelections(set, shared);
    EXPECT_EQ(Describe(set), "Sketch Region 16, Sketch Region 8");

    // The lower side belongs to both, but each loop takes only a piece of it.
    const TQuRef<KYxGeometry2> side = pen.At(0, 0)->GetCurveUses()[0];
    const auto lower = TQuRefCast<KYxCurve2>(side);
    // The side is still one curve from 0 to 6, so the point of the pick decides: x = 1 lies left
    // of the divider, x = 4 right of it.
    EXPECT_EQ(DescribeLoops(Pick(lower, {1, 0, 0})), "Sketch Loop 12");
    EXPECT_EQ(DescribeLoops(Pick(lower, {4, 0, 0})), "Sketch Loop 16");
    const TQuRef<KYxArc2> circle = sketch->NewCircle(pen.At(4, 2), 1);
    // Without the flag a closed curve stands for itself, here with 2 pi for a radius of 1.
    EXPECT_EQ(DescribeLoops(Pick(circle, {5, 2, 0}), false), "Sketch Curve 6.28319");
}

TEST_F(SketchLoopsTest, ChainsEndWhereTheyBranch)
{
    const TQuRef<KYxLine2> first = pen.Line(0, 0, 3, 0);
    pen.Line(3, 0, 3, 4);
    // A chain needn't close to count as a loop: 3 and 4 make 7.
    EXPECT_EQ(DescribeLoops(Pick(first, {1, 0, 0})), "Sketch Loop 7");
    pen.Line(3, 4, 6, 4);
    // Three lines now meet at (3, 4), so there is no single way on. Going on would give 10 or 12
    // instead of 7.
    pen.Line(3, 4, 3, 9);
    const auto middle = TQuRefCast<KYxCurve2>(pen.At(3, 0)->GetCurveUses()[1]);
    EXPECT_EQ(DescribeLoops(Pick(middle, {3, 2, 0})), "Sketch Loop 7");
    EXPECT_EQ(DescribeLoops(Pick(first, {1, 0, 0})), "Sketch Loop 7");
}

TEST_F(SketchLoopsTest, LoopsAreFoundAnewAfterAChange)
{
    pen.Rectangle(0, 0, 6, 4);
    QVxSceneDocUI::Loops loops;
    ASSERT_TRUE(ui.GetLoopsInSketch(sketch, loops).IsOk());
    // The list is added to and not emptied, so the second call puts the same loop in it again.
    ASSERT_TRUE(ui.GetLoopsInSketch(sketch, loops).IsOk());
    ASSERT_EQ(loops.size(), 2u);
    EXPECT_EQ(loops[0], loops[1]) << "it was found once";

    uint32_t txn = 0;
    ASSERT_TRUE(TQuTxnMgr::StartTxn(&database, L"divide", txn).IsOk());
    pen.Line(2, 0, 2, 4);
    ASSERT_TRUE(TQuTxnMgr::CommitTxn(txn).IsOk());
    const auto count = [&] {
        // Only the list is emptied here. The UI has to notice by itself that the sketch was
        // changed or the change undone.
        loops.clear();
        EXPECT_TRUE(ui.GetLoopsInSketch(sketch, loops).IsOk());
        return loops.size();
    };
    EXPECT_EQ(count(), 2u);
    ASSERT_TRUE(TQuTxnMgr::UndoTxn(kLastDoneTxn, &database).IsOk());
    EXPECT_EQ(count(), 1u);
}

TEST_F(SketchLoopsTest, ACurveInSpaceStandsForItsPath)
{
    const TQuRef<KYxSketch3d> space = KYxSketch3d::Create(part);
    const auto corner = space->NewPoint({4, 0, 0});
    const auto line = space->NewLine(space->NewPoint({0, 0, 0}), corner);
    // Both lines use the same corner point, which joins them into a path of 4 + 3.
    space->NewLine(corner, space->NewPoint({4, 0, 3}));
    node->Update();
    VOxScenePath path(root);
    path.Push(node);
    path.Push(VOxDataUtil::GetSceneTagMap().GetScene<J4xSketch3dNode>(space));
    const SmartPtr<VOxSelection> pick = MakeCounted<J4xCurveSelection>(space, line, path, PkGePoint3d{1, 0, 0});
    const auto set = SetOf({pick});
    ui.Make3dSketchLoopLengthSelections(set, pick, true, true);
    EXPECT_EQ(Describe(set), "3D Sketch Path 7");
    const auto distance = DynamicCast<QVxMeasureableSelection>(set->GetFirst())
                              ->MakeShape()
                              .GetMinDistance(VYxShape(PkGePosition3d({6, 0, 2})));
    ASSERT_TRUE(distance);
    // The second line runs up at x = 4 and passes z = 2, which is 2 away from the point. The first
    // line alone would be about 2.83 away, so the shape must hold both.
    EXPECT_NEAR(distance->value, 2, 1e-9) << "to the second line";
}
} // namespace
