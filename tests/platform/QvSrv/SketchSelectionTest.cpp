// Selections show what the sketch shows for their object, and nothing else.
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvSrv/Selection/Sketch/SketchTextSelection.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"
#include "VOData/DataUtil.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Geometry3.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "ky/Text/String.h"

#include <gtest/gtest.h>

namespace {
// True if the middle of the selection's box lies less than 6 from the point in the plane z = 0; an
// empty box fails. The reach leaves room for the extent of texts and dimensions, yet is small
// against the 100 between the objects.
bool IsNear(const WUxSketchSelection& selection, double x, double y)
{
    const BBox box = selection.BoundingBox();
    constexpr double kReach = 6;
    return !box.IsEmpty() && box.Center().distanceTo({x, y, 0}) < kReach;
}

TEST(SketchSelection, LiesWhereItsObjectIsShown)
{
    TQuDatabase database;
    const TQuRef<KYxPart> part = KYxPart::Create(database);
    const auto root = TQuNew<VOxGroupNode>(database.TransientSegment());
    VOxScenePath path(root);
    path.Push(QIxPartNode::Create(part, *root));
    TQuRef<KYxPlanarSketch> sketch;
    ASSERT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &sketch).IsOk());
    const TQuRef<KYxLine2> near = sketch->NewLine(sketch->NewPoint({0, 0}), sketch->NewPoint({4, 0}));
    const TQuRef<KYxLine2> far = sketch->NewLine(sketch->NewPoint({100, 0}), sketch->NewPoint({104, 0}));
    TQuRef<KYxDimensionConstraint2> length;
    ASSERT_TRUE(sketch->NewDimension(KYxConstraint2Type::Distance, {near}, {.textPoint = {2, -1}}, &length).IsOk());
    const TQuRef<KYxString> text = KYxString::Create(*sketch, KYxString::AtPoint, L"text", {0, 100}, 0.5);
    // The update comes before the lookup below, so that the scene has a node for the sketch with
    // all that was drawn in it.
    TQuRefCast<QIxPartNode>(path.Top())->Update();
    path.Push(VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(sketch));

    // If a selection took the box of the whole sketch, its middle would be near (52, 50), about 70
    // away from this line's.
    EXPECT_TRUE(IsNear(WUxCurveSelection(sketch, KYxSketchOccGeom(near), path, {}), 2, 0));
    EXPECT_TRUE(IsNear(WUxCurveSelection(sketch, KYxSketchOccGeom(far), path, {}), 102, 0));
    EXPECT_TRUE(IsNear(QVxSketchTextSelection(sketch, text, path, {}), 0, 100));
    EXPECT_TRUE(IsNear(WUxDimensionSelection(sketch, length, path, {}), 2, 0));
}

TEST(SketchSelection, OfASpaceSketchFollowsItsGeometry)
{
    TQuDatabase database;
    const TQuRef<KYxPart> part = KYxPart::Create(database);
    const auto root = TQuNew<VOxGroupNode>(database.TransientSegment());
    const TQuRef<QIxPartNode> node = QIxPartNode::Create(part, *root);
    const TQuRef<KYxSketch3d> sketch = KYxSketch3d::Create(part);
    const auto end = sketch->NewPoint({4, 0, 0});
    const auto line = sketch->NewLine(sketch->NewPoint({0, 0, 0}), end);
    node->Update();
    const auto sketchNode = VOxDataUtil::GetSceneTagMap().GetScene<J4xSketch3dNode>(sketch);
    ASSERT_TRUE(sketchNode && sketchNode->LookUp(line));
    // The point goes to this place, not by this amount: the line then runs from the origin to (0,
    // 0, 8), with its middle at (0, 0, 4).
    ASSERT_TRUE(sketch->Drag({{end, {0, 0, 8}}}).IsOk());
    // The node found before the drag is asked again below, so this update has to bring the moved
    // line into it.
    node->Update();
    EXPECT_LT(sketchNode->LookUp(line)->BoundingBox(nullptr).Center().distanceTo({0, 0, 4}), 1e-5);
}
} // namespace
