/*
 * Exercises a part's 3D sketch: lines that share points, arcs that stay round and splines with
 * handles. The fixture gives each test a fresh database, part and sketch. A test draws geometry,
 * moves points through Drag, which takes pairs of point and target, and reads the curves back to
 * see that they followed.
 */
#include "ky/Part.h"
#include "ky/Sketch3d.h"
#include "tqu/TxnMgr.h"

#include <gtest/gtest.h>

namespace {

class SpaceSketch : public testing::Test
{
protected:
    static void ExpectAt(const PkGePoint3d& point, const PkGePoint3d& place)
    {
        EXPECT_LT(point.distanceTo(place), 1e-5) << point.x << ", " << point.y << ", " << point.z;
    }

    // Members are built in this order: the part needs the database, and the sketch needs the part.
    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);
    TQuRef<KYxSketch3d> sketch = KYxSketch3d::Create(part);
};

TEST_F(SpaceSketch, CurvesThatShareAPointFollowIt)
{
    const auto a = sketch->NewPoint({0, 0, 0}), b = sketch->NewPoint({1, 0, 0}), c = sketch->NewPoint({1, 2, 3});
    const auto ab = sketch->NewLine(a, b), bc = sketch->NewLine(b, c);
    ASSERT_TRUE(sketch->Drag({{b, {0, 0, 4}}}).IsOk());
    ExpectAt(ab->GetLine3().endPoint(), {0, 0, 4});
    ExpectAt(bc->GetRootPosition(), {0, 0, 4});
    EXPECT_EQ(b->GetCurveUses().size(), 2u);
    EXPECT_EQ(part->GetAllFeatures().back(), TQuRef<KYxFeature>(sketch)) << "what is drawn is no step of the history";
}

TEST_F(SpaceSketch, AnArcStaysRoundWhenAnEndIsDragged)
{
    const auto center = sketch->NewPoint({0, 0, 1}), start = sketch->NewPoint({2, 0, 1}),
               end = sketch->NewPoint({0, 2, 1});
    const auto arc = sketch->NewArc(center, start, end);
    ExpectAt(arc->GetCurve()->endPoint(), {0, 2, 1});
    ASSERT_TRUE(sketch->Drag({{start, {3, 0, 2}}}).IsOk());
    // The radius starts at 2. After the drag the end must again be one radius away from the
    // center.
    EXPECT_NEAR(center->GetPoint().distanceTo(end->GetPoint()), arc->GetRadius(), 1e-5);
    EXPECT_GT(arc->GetRadius(), 2.1);
}

TEST_F(SpaceSketch, AHandleStaysSymmetricAndBendsItsSpline)
{
    const auto a = sketch->NewPoint({0, 0, 0}), b = sketch->NewPoint({2, 0, 0}), c = sketch->NewPoint({4, 0, 0});
    const auto spline = sketch->NewSpline({a, b, c});
    const auto handle = sketch->NewHandle(spline, b, {1, 0, 0});
    ExpectAt(handle->GetEndPoint()->GetPoint(), {3, 0, 0});

    TQuRef<KYxHandle3> found;
    EXPECT_TRUE(handle->GetStartPoint()->IsSplineHandleTip(&found));
    EXPECT_EQ(found, handle);
    EXPECT_FALSE(b->IsSplineHandleTip());

    // Points a and b get their present places as targets, which leaves the turning to the handle.
    ASSERT_TRUE(sketch->Drag({{a, {0, 0, 0}}, {b, {2, 0, 0}}, {handle->GetStartPoint(), {2, 0, -1}}}).IsOk());
    const PkGePoint3d middle = b->GetPoint();
    ExpectAt(handle->GetLine().midPoint(), middle);
    const PkGeSpline3d curve = spline->GetSpline3();
    // Knot 1 belongs to b, the second of the three fit points.
    EXPECT_TRUE(curve.evalDerivative(curve.GetKnot(1)).isParallelTo(handle->GetLine().direction()));
    // The sign is dropped because only the tilt towards Z matters here.
    EXPECT_GT(std::abs(handle->GetLine().direction().z), 0.5);
}

} // namespace
