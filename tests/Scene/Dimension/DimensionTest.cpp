// Dimensions in the scene: what a pick takes of them, and how their texts are dragged.
#include "PartScene.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"
#include "Scene/Dimension/DimensionDragManipulator.h"
#include "Scene/Dimension/FeatureDimManipulator.h"
#include "Scene/Dimension/FeatureDimensionFilter.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Geometry3.h"
#include "ky/Sketch3d/Sketch3d.h"

namespace {
// Shows the dimensions of a 4 by 3 by 2 box and lets a pick take nothing but feature dimensions.
// The tests reach a dimension by its index in the display list of the node, which they expect to
// run d0, d1, d2.
class FeatureDimensionTest : public PartScene
{
protected:
    FeatureDimensionTest()
    {
        AddBox({0, 0, 0}, 4, 3, 2);
        node->ShowDimensions(part->GetAllFeatures());
        Accept<QVxFeatureDimensionFilter>();
        // No component of the direction is zero, so none of the planes along the axes is seen
        // edge-on and every text can be hit.
        LookAlong({-1, 2, -1.5});
    }

    PkGePoint3d TextOf(size_t index) const
    {
        // The text point is kept in the frame of the dimension, so it has to be multiplied by that
        // frame before it can serve as a place to pick at. The item is fetched anew on each call
        // and thus shows the state after the last update of the node.
        const auto item =
            TQuRefCast<QVxFeatureDimensionItem>(node->GetFeatureDimNode()->GetDisplayList()->GetItemAt(index));
        return item->GetDimensionState()->GetFrame() * item->GetDimensionState()->GetTextPoint();
    }
};

// Holds a planar sketch with a line from (0, 0) to (4, 0) and a distance dimension of 4 cm whose
// text starts at (2, -1). Drag plays a whole drag and returns the request without executing it, so
// a test can look at the dimension before and after.
class DimensionDragTest : public PartScene
{
protected:
    DimensionDragTest()
    {
        KYxWorkReference plane;
        // The plane is found by its name. Without a match the reference stays empty and the sketch
        // would have nothing to lie on.
        for (const TQuRef<KYxGeometry3>& feature : part->GetOriginFeatures())
            if (feature->GetName() == L"XY Plane")
                plane.node = feature;
        EXPECT_TRUE(KYxPlanarSketch::Create(part, plane, &sketch).IsOk());
        const auto line = sketch->NewLine(sketch->NewPoint({0, 0}), sketch->NewPoint({4, 0}));
        EXPECT_TRUE(
            sketch->NewDimension(KYxConstraint2::Distance, {line}, {L"4 cm", {2, -1}, false}, &dimension).IsOk());
        // The model is brought up to date before the node that displays it. Drag later looks up
        // the scene node of the sketch.
        EXPECT_TRUE(part->Update().IsOk());
        node->Update();
    }

    // What a drag along the rays asks for.
    SmartPtr<ZOxChangeRequest> Drag(bool isOnText, const std::vector<PkGeLine3d>& rays) const
    {
        // The path has to lead from the root through the part to the sketch, as the selection is
        // built on it.
        VOxScenePath path(root);
        path.Push(node);
        path.Push(VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(sketch));
        const auto selection = MakeCounted<WUxDimensionSelection>(sketch, dimension, path, PkGePoint3d());
        QVxDimensionDragManipulator manipulator(selection.get(), dimension, isOnText);
        // The first ray only starts the drag, and each further ray is one step from its
        // predecessor. A single ray is therefore a drag without a step. Steps must report success
        // even if their ray misses the plane.
        EXPECT_TRUE(manipulator.StartDrag(nullptr, rays.front()));
        for (size_t i = 1; i < rays.size(); ++i)
            EXPECT_TRUE(manipulator.Drag(nullptr, rays[i - 1], rays[i]));
        manipulator.EndDrag(nullptr);
        return manipulator.GetRequest();
    }
    // Looks straight down from z = 9, so the ray meets the sketch plane at exactly (x, y).
    static PkGeLine3d Above(double x, double y) { return PkGeLine3d({x, y, 9}, -PkGeVector3d::kZAxis); }

    TQuRef<KYxPlanarSketch> sketch;
    TQuRef<KYxDimensionConstraint2> dimension;
};

// Does the same for a sketch in space, where the plane in which the text moves depends on the
// dimension. Select must run before a manipulator is made, because it creates the dimension that
// the manipulator works on.
class SpaceDimensionDragTest : public PartScene
{
protected:
    // Selects a dimension whose text lies at z = 1.
    SmartPtr<VOxSelection> Select(KYxConstraint3::Constraint3Type type, const TQuRef<KYxGeometry3>& geometry)
    {
        // Each call replaces the dimension member, so a test that selects twice goes on with the
        // newer dimension.
        EXPECT_TRUE(sketch->NewDimension(type, {geometry}, {L"", {2, -1, 1}, false}, &dimension).IsOk());
        EXPECT_TRUE(part->Update().IsOk());
        node->Update();
        const auto attribute = TQu::FindAttribute<QVxFeatureDimensionStateAttr>(*dimension);
        VOxScenePath path(root);
        path.Push(node);
        path.Push(VOxDataUtil::GetSceneTagMap().GetScene<J4xSketch3dNode>(sketch));
        return MakeCounted<QVxFeatureDimensionSelection>(
            attribute, MakeCounted<QVxFeatureDimensionModelProxy>(attribute), path, PkGePoint3d());
    }

    // The initializer uses the part of the base class, which is constructed before this member.
    TQuRef<KYxSketch3d> sketch = KYxSketch3d::Create(part);
    TQuRef<KYxDimensionConstraint3> dimension;
};
} // namespace

TEST_F(FeatureDimensionTest, EachIsPickedAtItsTextAndFollowsTheModel)
{
    const std::wstring names[] = {L"d0", L"d1", L"d2"};
    for (size_t i = 0; i < std::size(names); ++i) {
        // A pick at the text has to give this one dimension and nothing else, which ties the index
        // in the display list to the name of the parameter.
        const SmartPtr<ZOxSelectionSet> picked = PickAt(TextOf(i));
        ASSERT_EQ(picked->GetCount(), 1u) << i;
        const auto selection = DynamicCast<QVxFeatureDimensionSelection>(picked->GetFirst());
        ASSERT_TRUE(selection);
        EXPECT_EQ(selection->GetParameter()->GetName(), names[i]);
        EXPECT_FALSE(selection->GetManipulator()->StartDrag(nullptr, PkGeLine3d())) << "it can only be opened";
        EXPECT_EQ(selection->GetManipulator()->GetPromptCursor(), 0u);
        EXPECT_FALSE(selection->BoundingBox().IsEmpty());
        // A selection can be rebuilt from its target alone and must then compare equal to the one
        // that was picked.
        const SmartPtr<JAxSelection> again(QVxFeatureDimensionSelection::GenerateFromTarget(selection->Target()));
        EXPECT_TRUE(selection->IsEqual(DynamicCast<VOxSelection>(again)));
    }
    // This is the centre of the box, half of 4, 3 and 2. The box is hit there, but the filter
    // takes no faces.
    EXPECT_TRUE(PickAt({2, 1.5, 1})->IsEmpty());

    const double before = TextOf(2).z;
    const auto height = TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(L"d2"));
    ASSERT_TRUE(height->SetEquation(L"6 cm").IsOk());
    ASSERT_TRUE(part->Update().IsOk());
    // TextOf reads the display list of the node, so the new height shows up only after both the
    // part and the node are updated.
    node->Update();
    // The height grows from 2 to 6 cm, and the height of the text grows by the same factor of 3.
    EXPECT_DOUBLE_EQ(TextOf(2).z, before * 3);
    // An empty list of features takes all dimensions away again.
    node->ShowDimensions({});
    EXPECT_EQ(node->GetFeatureDimNode()->GetDisplayList()->GetCount(), 0u);
}

TEST_F(DimensionDragTest, MovesOnlyTheText)
{
    // Runs parallel to the sketch plane at z = 9 and never meets it.
    const PkGeLine3d edgeOn({0, 0, 9}, PkGeVector3d::kXAxis);
    EXPECT_FALSE(Drag(true, {Above(2, -1)})) << "without a step";
    EXPECT_FALSE(Drag(true, {Above(2, -1), edgeOn})) << "past the plane";
    // The same movement gives no request if the drag didn't begin on the text.
    EXPECT_FALSE(Drag(false, {Above(0, -1), Above(3, -1.5)})) << "beside the text";

    // The last step misses the plane.
    const SmartPtr<ZOxChangeRequest> request = Drag(true, {Above(2, -1), Above(3, -1.5), edgeOn});
    ASSERT_TRUE(request);
    EXPECT_EQ(dimension->GetTextPoint(), PkGePoint2d(2, -1)); // until the request is executed
    ASSERT_TRUE(request->_Execute(nullptr).IsOk());
    // The step that missed the plane changes nothing, so the last point hit counts: (2, -1) moved
    // by (1, -0.5) is (3, -1.5). The measured length stays 4.
    EXPECT_EQ(dimension->GetTextPoint(), PkGePoint2d(3, -1.5));
    EXPECT_DOUBLE_EQ(dimension->Measure(), 4);

    // A request can outlive its dimension. Executing it then has to give an error.
    TQuRefDeleteTarget(dimension);
    EXPECT_TRUE(request->_Execute(nullptr).IsError());
}

TEST_F(SpaceDimensionDragTest, MovesTheTextInThePlaneOfTheDimension)
{
    const auto line = sketch->NewLine(sketch->NewPoint({0, 0, 1}), sketch->NewPoint({4, 0, 1}));
    const SmartPtr<VOxSelection> selection = Select(KYxConstraint3::Distance, line);
    // The first ray goes straight through the text at (2, -1, 1). The second is parallel to the
    // plane z = 1 of the dimension.
    const PkGeLine3d start({2, -1, 9}, -PkGeVector3d::kZAxis), edgeOn({0, 0, 9}, PkGeVector3d::kXAxis);
    QVxFeatureDimManipulator manipulator(true, dimension, selection.get());
    ASSERT_TRUE(manipulator.StartDrag(nullptr, start));
    EXPECT_TRUE(manipulator.EndDrag(nullptr));
    EXPECT_FALSE(manipulator.GetRequest()) << "without a step";

    ASSERT_TRUE(manipulator.StartDrag(nullptr, start));
    // From z = 5 the ray falls by 4 to reach z = 1 and moves by -0.5 in y meanwhile, so it hits
    // (3, -1.5, 1). A slanted ray shows that the plane of the dimension is used and not just the
    // origin of the ray.
    EXPECT_TRUE(manipulator.Drag(nullptr, start, PkGeLine3d({3, -1, 5}, {0, -0.5, -4})));
    // A ray that misses the plane doesn't end the drag, and the point from the step before is
    // kept.
    EXPECT_TRUE(manipulator.Drag(nullptr, start, edgeOn));
    EXPECT_TRUE(manipulator.EndDrag(nullptr));
    const SmartPtr<ZOxChangeRequest> request = manipulator.GetRequest();
    ASSERT_TRUE(request);
    ASSERT_TRUE(request->_Execute(nullptr).IsOk());
    EXPECT_TRUE(dimension->GetTextPoint().isEqualTo({3, -1.5, 1}));

    // A start that fails is final: after it the manipulator refuses even the ray that worked
    // before, and it offers no cursor.
    EXPECT_FALSE(manipulator.StartDrag(nullptr, edgeOn));
    EXPECT_FALSE(manipulator.StartDrag(nullptr, start)) << "it has given up";
    EXPECT_EQ(manipulator.GetPromptCursor(), 0u);
}

TEST_F(SpaceDimensionDragTest, MovesTheTextOfATwistedSplineAcrossTheView)
{
    // Only the third point varies. With z = 1 all four points lie in one plane, with z = 2 the
    // spline leaves it and has no plane of its own.
    const auto spline = [&](double z) {
        return sketch->NewSpline({sketch->NewPoint({0, 0, 1}), sketch->NewPoint({1, 1, 1}), sketch->NewPoint({3, 1, z}),
                                  sketch->NewPoint({4, 0, 1})});
    };
    // Both rays look along the y axis, at z = 1 and z = 4. The first lies within the plane of the
    // flat spline, which is why that drag can't start.
    const PkGeLine3d start({2, 9, 1}, -PkGeVector3d::kYAxis), end({3, 9, 4}, -PkGeVector3d::kYAxis);
    for (const double z : {1, 2}) {
        const SmartPtr<VOxSelection> selection = Select(KYxConstraint3::SplineLength, spline(z));
        QVxFeatureDimManipulator manipulator(true, dimension, selection.get());
        if (z == 1) {
            EXPECT_FALSE(manipulator.StartDrag(nullptr, start)) << "the plane of the dimension is seen edge-on";
            continue;
        }
        ASSERT_TRUE(manipulator.StartDrag(nullptr, start));
        EXPECT_TRUE(manipulator.Drag(nullptr, start, end));
        EXPECT_TRUE(manipulator.EndDrag(nullptr));
        ASSERT_TRUE(manipulator.GetRequest()->_Execute(nullptr).IsOk());
        // The text lands where the last ray crosses y = 0, and not at its former y of -1.
        EXPECT_TRUE(dimension->GetTextPoint().isEqualTo({3, 0, 4}));
    }
}
