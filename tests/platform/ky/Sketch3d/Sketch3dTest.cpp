/*
 * Checks sketches in space: curves follow their points, constraints and dimensions hold once they
 * are applied, and bends fit the lines they round. A test places points and builds curves on them,
 * then drags a point, adds a constraint or changes a dimension, and compares the outcome with
 * places or measures known beforehand. A dimension is changed through the equation of its
 * parameter, followed by an update of the part. Requests that can't be met have to come back as
 * errors, and deleting a point removes the line that ends there but not an axis the part has made
 * from that line.
 */
#include "ky/Part/Part.h"
#include "ky/Sketch3d/SketchUtil3d.h"
#include "tqu/TxnMgr.h"

#include <gtest/gtest.h>

namespace {

class SpaceSketch : public testing::Test
{
protected:
    // Places are compared more coarsely than the values of constraints and dimensions, for which
    // the tests mostly allow 1e-8.
    static void ExpectAt(const PkGePoint3d& point, const PkGePoint3d& place)
    {
        EXPECT_LT(point.distanceTo(place), 1e-5) << point.x << ", " << point.y << ", " << point.z;
    }
    // A refused equation returns at once, without an update. No transaction surrounds the change,
    // so after a refused value the tests set a valid one before they go on.
    JAxResult SetDimension(const TQuRef<KYxDimensionConstraint3>& dimension, const wchar_t* value)
    {
        const JAxResult error = dimension->GetParameter()->SetEquation(value);
        return error.IsError() ? error : part->Update();
    }

    // The order matters for initialisation: the part is created in the database and the sketch in
    // the part.
    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);
    TQuRef<KYxSketch3d> sketch = KYxSketch3d::Create(part);
};

TEST_F(SpaceSketch, CurvesThatShareAPointFollowIt)
{
    const auto a = sketch->NewPoint({0, 0, 0}), b = sketch->NewPoint({1, 0, 0}), c = sketch->NewPoint({1, 2, 3});
    const auto ab = sketch->NewLine(a, b), bc = sketch->NewLine(b, c);
    // Dragging names points with their target places. b is the end of one line and the start of
    // the other, so both lines have to show the new place without being touched themselves.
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
    // The target is about 3.16 from the centre, while the radius was 2. The radius must have
    // grown, or a drag that just put the start back on the old circle would pass as round.
    ASSERT_TRUE(sketch->Drag({{start, {3, 0, 2}}}).IsOk());
    EXPECT_NEAR(center->GetPoint().distanceTo(end->GetPoint()), arc->GetRadius(), 1e-5);
    EXPECT_GT(arc->GetRadius(), 2.1);
}

TEST_F(SpaceSketch, AHandleStaysSymmetricAndBendsItsSpline)
{
    const auto a = sketch->NewPoint({0, 0, 0}), b = sketch->NewPoint({2, 0, 0}), c = sketch->NewPoint({4, 0, 0});
    const auto spline = sketch->NewSpline({a, b, c});
    // The vector leads from b to the end of the handle, (3, 0, 0); by symmetry the start lies on
    // the other side of b, at (1, 0, 0).
    const auto handle = sketch->NewHandle(spline, b, {1, 0, 0});
    ExpectAt(handle->GetEndPoint()->GetPoint(), {3, 0, 0});

    TQuRef<KYxHandle3> found;
    EXPECT_TRUE(handle->GetStartPoint()->IsSplineHandleTip(&found));
    EXPECT_EQ(found, handle);
    EXPECT_FALSE(b->IsSplineHandleTip());

    // Naming a and b with their present places asks for them to stay, so that the tip pulled below
    // b turns the handle instead of shifting the spline.
    ASSERT_TRUE(sketch->Drag({{a, {0, 0, 0}}, {b, {2, 0, 0}}, {handle->GetStartPoint(), {2, 0, -1}}}).IsOk());
    // Read after the drag, so that the handle is compared with where b is now.
    const PkGePoint3d middle = b->GetPoint();
    ExpectAt(handle->GetLine().midPoint(), middle);
    const PkGeSpline3d curve = spline->GetSpline3();
    // Knot 1 belongs to b, the second of the three points. The spline has to run along the handle
    // there.
    EXPECT_TRUE(curve.evalDerivative(curve.GetKnot(1)).isParallelTo(handle->GetLine().direction()));
    // The handle first lay along x, with no z at all. Without this check, a drag that did nothing
    // would pass the ones before.
    EXPECT_GT(std::abs(handle->GetLine().direction().z), 0.5);
}

TEST_F(SpaceSketch, ConstraintsHold)
{
    using Type = KYxConstraint3;
    const auto a = sketch->NewPoint({0, 0, 0}), b = sketch->NewPoint({4, 0.2, 0.3}), c = sketch->NewPoint({5, 2, 1}),
               d = sketch->NewPoint({1, 3, 2}), p = sketch->NewPoint({2, 0.5, 1});
    const auto ab = sketch->NewLine(a, b), cd = sketch->NewLine(c, d);
    const auto circle = sketch->NewCircle(sketch->NewPoint({0, 1.2, 0.1}), {0, 0, 1}, 1);
    // The cosine of the angle between the lines: 1 or -1 when they are parallel, 0 when they are
    // square to each other.
    const auto turn = [&] { return ab->GetDirection().dotProduct(cd->GetDirection()); };
    // The distance of a point from the endless line through ab: the direction has length 1, so the
    // cross product is as long as the perpendicular.
    const auto offLine = [&](const auto& point) {
        return ab->GetDirection().crossProduct(point->GetPoint() - a->GetPoint()).length();
    };
    const struct
    {
        Type::Constraint3Type type;
        std::vector<TQuRef<KYxGeometry3>> geometries;
        // How far the geometry is from meeting the constraint; 0 means that it holds. The cases
        // with std::abs let a line point either way, while ParallelToX also wants ab to keep
        // pointing towards positive x.
        std::function<double()> missing;
    } cases[] = {
        {Type::Parallel, {ab, cd}, [&] { return 1 - std::abs(turn()); }},
        {Type::Collinear, {ab, cd}, [&] { return offLine(c) + offLine(d); }},
        {Type::Perpendicular, {ab, cd}, turn},
        {Type::Equal, {ab, cd}, [&] { return ab->GetLine3().length() - cd->GetLine3().length(); }},
        {Type::ParallelToX, {ab}, [&] { return 1 - ab->GetDirection().x; }},
        {Type::ParallelToY, {cd}, [&] { return 1 - std::abs(cd->GetDirection().y); }},
        {Type::ParallelToZ, {cd}, [&] { return 1 - std::abs(cd->GetDirection().z); }},
        {Type::PointOnPoint, {p, c}, [&] { return p->GetPoint().distanceTo(c->GetPoint()); }},
        {Type::PointOnCurve, {p, ab}, [&] { return offLine(p); }},
        {Type::PointOnCurve, {p, circle}, [&] { return circle->GetCurve()->distanceTo(p->GetPoint()); }},
        {Type::MidPoint, {p, ab}, [&] { return p->GetPoint().distanceTo(ab->GetLine3().midPoint()); }},
        {Type::Tangent, {ab, circle}, [&] { return offLine(circle->GetCenter()) - circle->GetRadius(); }},
    };
    // Noted before the first constraint moves anything, so that the cases can start from the same
    // places for these points.
    const std::pair<TQuRef<KYxPoint3>, PkGePoint3d> places[] = {
        {a, a->GetPoint()}, {b, b->GetPoint()}, {c, c->GetPoint()}, {d, d->GetPoint()}, {p, p->GetPoint()}};
    for (const auto& each : cases) {
        for (const auto& [point, place] : places)
            point->SetPoint(place);
        TQuRef<KYxConstraint3> constraint;
        ASSERT_TRUE(sketch->NewConstraint(each.type, each.geometries, &constraint).IsOk()) << each.type;
        EXPECT_NEAR(each.missing(), 0, 1e-8) << constraint->Describe();
        // Constraints would otherwise pile up, and Parallel and Perpendicular on the same two
        // lines can't hold together.
        ASSERT_TRUE(sketch->Delete(constraint).IsOk());
    }
    // From where nothing says which way is shorter.
    for (const auto& [type, end] : {std::pair{Type::Parallel, PkGePoint3d{0, 5, 0}},
                                    {Type::Collinear, {0, 5, 0}},
                                    {Type::Perpendicular, {4, 1, 0}}}) {
        // The lines start as wrong as they can be: square to each other for Parallel and
        // Collinear, parallel for Perpendicular. Turning either way is then equally far.
        const auto level = sketch->NewLine(sketch->NewPoint({0, 0, 0}), sketch->NewPoint({4, 0, 0})),
                   other = sketch->NewLine(sketch->NewPoint({0, 1, 0}), sketch->NewPoint(end));
        ASSERT_TRUE(sketch->NewConstraint(type, {level, other}).IsOk()) << type;
        // The comparison with Perpendicular serves as the expected cosine: 1 for the parallel
        // types, 0 for the square one.
        EXPECT_NEAR(std::abs(level->GetDirection().dotProduct(other->GetDirection())), type != Type::Perpendicular,
                    1e-8)
            << type;
    }
    ASSERT_TRUE(sketch->NewConstraint(Type::Fixed, {a}).IsOk());
    ASSERT_TRUE(sketch->Drag({{a, {9, 9, 9}}}).IsOk());
    EXPECT_FALSE(KYxSketchUtil3d::IsGeometryUserMovable(sketch, *a));
    // Dragging a fixed point is no error, but it mustn't follow: the target is about 15.6 from the
    // origin.
    EXPECT_LT(a->GetPoint().distanceTo({}), 9);
    EXPECT_TRUE(sketch->NewConstraint(Type::Parallel, {ab, p}).IsError());
    // This line runs wholly along z and has no part in the direction of x that could be kept.
    const auto upright = sketch->NewLine(sketch->NewPoint({0, 0, 0}), sketch->NewPoint({0, 0, 3}));
    EXPECT_TRUE(sketch->NewConstraint(Type::ParallelToX, {upright}).IsError()) << "nothing would be left of it";
}

TEST_F(SpaceSketch, DimensionsDriveIt)
{
    using Type = KYxConstraint3;
    const auto a = sketch->NewPoint({0, 0, 0}), b = sketch->NewPoint({2, 0, 0}), c = sketch->NewPoint({2, 2, 1});
    const auto ab = sketch->NewLine(a, b), bc = sketch->NewLine(b, c);
    const auto circle = sketch->NewCircle(c, {0, 0, 1}, 1);
    const auto spline = sketch->NewSpline({a, sketch->NewPoint({1, 1, 0}), c});
    // Distance depends on what is measured: the length of a line, the way between two points, or
    // that from a point to a line. Lengths are expected in centimetres and angles in radians, so
    // 60 deg becomes about 1.047.
    const struct
    {
        Type::Constraint3Type type;
        std::vector<TQuRef<KYxGeometry3>> geometries;
        const wchar_t* value;
        double expected;
    } cases[] = {
        {Type::Distance, {ab}, L"5 cm", 5},    {Type::Distance, {a, c}, L"6 cm", 6},
        {Type::Distance, {c, ab}, L"1 cm", 1}, {Type::Angle, {ab, bc}, L"60 deg", 1.0471975512},
        {Type::Radius, {circle}, L"3 cm", 3},  {Type::SplineLength, {spline}, L"9 cm", 9},
    };
    for (const auto& each : cases) {
        TQuRef<KYxDimensionConstraint3> dimension;
        ASSERT_TRUE(sketch->NewDimension(each.type, each.geometries, {}, &dimension).IsOk()) << each.type;
        ASSERT_TRUE(SetDimension(dimension, each.value).IsOk()) << each.type;
        EXPECT_NEAR(dimension->Measure(), each.expected, 1e-8) << each.type;
        // The dimension goes, but the points stay where it moved them, so the next case starts
        // from that shape.
        ASSERT_TRUE(sketch->Delete(dimension).IsOk());
    }
    TQuRef<KYxDimensionConstraint3> driving, reference;
    ASSERT_TRUE(sketch->NewDimension(Type::Distance, {ab}, {.text = L"2 cm"}, &driving).IsOk());
    // The same length can be measured twice because the second dimension is asked for as a
    // reference: it drives nothing and has to follow the first to 7.
    ASSERT_TRUE(sketch->NewDimension(Type::Distance, {ab}, {.isReference = true}, &reference).IsOk());
    ASSERT_TRUE(SetDimension(driving, L"7 cm").IsOk());
    EXPECT_NEAR(reference->GetParameter()->GetValue(), 7, 1e-8);
}

TEST_F(SpaceSketch, ABendRoundsTheCornerOfTwoLines)
{
    const auto a = sketch->NewPoint({4, 0, 0}), corner = sketch->NewPoint({0, 0, 0}), b = sketch->NewPoint({0, 0, 4});
    const auto line = sketch->NewLine(a, corner), other = sketch->NewLine(corner, b);
    // With both lines fixed, a change of the radius can alter nothing but the arc.
    ASSERT_TRUE(sketch->NewConstraint(KYxConstraint3::Fixed, {line, other}).IsOk());
    TQuRef<KYxBendConstraint> bend;
    ASSERT_TRUE(sketch->NewBend(line, other, {.text = L"2 cm"}, &bend).IsOk());
    // At a right angle the arc touches each line as far from the corner as its radius. With 2 the
    // centre is at (2, 0, 2) and the visible part of the first line stops at (2, 0, 0), although
    // the line itself still runs to the corner.
    const auto expectRadius = [&](double radius) {
        EXPECT_NEAR(bend->GetArc()->GetRadius(), radius, 1e-8);
        ExpectAt(bend->GetArc()->GetCenter()->GetPoint(), {radius, 0, radius});
        ExpectAt(KYxSketchUtil3d::GetVisiblePortionOfLine(*line).endPoint(), {radius, 0, 0});
    };
    expectRadius(2);
    ASSERT_TRUE(SetDimension(bend, L"1 cm").IsOk());
    expectRadius(1);
    EXPECT_TRUE(KYxSketchUtil3d::IsBendEndPoint(*bend->GetArc()->GetStartPoint()));
    EXPECT_FALSE(KYxSketchUtil3d::IsBendEndPoint(*corner));
    // The new line goes straight on from the first one, so there is no corner to round.
    EXPECT_TRUE(sketch->NewBend(line, sketch->NewLine(corner, sketch->NewPoint({-1, 0, 0})), {}).IsError());
}

TEST_F(SpaceSketch, ABendLeavesItsLinesWhereTheyAre)
{
    const auto corner = sketch->NewPoint({4, 0, 0});
    const auto line = sketch->NewLine(sketch->NewPoint({0, 0, 0}), corner),
               other = sketch->NewLine(corner, sketch->NewPoint({5, 3, 1}));
    TQuRef<KYxBendConstraint> bend;
    ASSERT_TRUE(sketch->NewBend(line, other, {.text = L"2 cm"}, &bend).IsOk());
    // These lines aren't fixed, yet their ends must stay. The corner is about 107.5 degrees wide,
    // so a radius of 3 takes about 2.2 from each line, which fits into their lengths of 4 and
    // 3.32.
    for (const wchar_t* radius : {L"2 cm", L"5 mm", L"3 cm"}) {
        ASSERT_TRUE(SetDimension(bend, radius).IsOk());
        ExpectAt(line->GetStartPoint()->GetPoint(), {0, 0, 0});
        ExpectAt(corner->GetPoint(), {4, 0, 0});
        ExpectAt(other->GetEndPoint()->GetPoint(), {5, 3, 1});
    }
    EXPECT_NEAR(bend->GetArc()->GetRadius(), 3, 1e-8);
}

TEST_F(SpaceSketch, ABendIsNotLargerThanItsLinesAllow)
{
    const auto a = sketch->NewPoint({0, 0, 0}), b = sketch->NewPoint({4, 0, 0}), c = sketch->NewPoint({4, 3, 0});
    const auto first = sketch->NewLine(a, b), middle = sketch->NewLine(b, c),
               last = sketch->NewLine(c, sketch->NewPoint({4, 3, 5}));
    TQuRef<KYxBendConstraint> bend;
    // The corners here are square, so a bend takes its own radius from each of its lines, and 3 cm
    // uses up the middle one. One millimetre more has to be refused.
    ASSERT_TRUE(sketch->NewBend(first, middle, {.text = L"3 cm"}, &bend).IsOk()) << "up to the end of the line";
    EXPECT_TRUE(SetDimension(bend, L"31 mm").IsError());
    ASSERT_TRUE(SetDimension(bend, L"2 cm").IsOk());

    // Nor does it meet the next one, whichever of the two grows.
    TQuRef<KYxBendConstraint> next;
    // Both bends now share the 3 cm of the middle line: 2 + 1 fills it. That is why 11 mm is
    // refused here, and later 26 mm beside 5 mm, while 25 mm just fits.
    ASSERT_TRUE(sketch->NewBend(last, middle, {.text = L"1 cm"}, &next).IsOk());
    EXPECT_TRUE(SetDimension(next, L"11 mm").IsError());
    ASSERT_TRUE(SetDimension(next, L"5 mm").IsOk());
    EXPECT_TRUE(SetDimension(bend, L"26 mm").IsError());
    ASSERT_TRUE(SetDimension(bend, L"25 mm").IsOk());

    // The lines can't become too short for it either.
    EXPECT_TRUE(sketch->Drag({{a, {2, 0, 0}}}).IsError());
    EXPECT_TRUE(sketch->Drag({{a, {1, 0, 0}}}).IsOk());
}

TEST_F(SpaceSketch, WhatIsMadeFromDeletedGeometryStays)
{
    const auto a = sketch->NewPoint({0, 0, 0}), b = sketch->NewPoint({1, 2, 2});
    const auto line = sketch->NewLine(a, b);
    ASSERT_TRUE(sketch->NewDimension(KYxConstraint3::Distance, {line}, {}).IsOk());
    TQuRef<KYxGeometry3> axis;
    // The axis belongs to the part and not to the sketch, and takes its course from the line.
    ASSERT_TRUE(KYxGeometry3::Create(part, {KYxWorkMethod::AxisOnLine, {{.node = line}}}, &axis).IsOk());
    // Deleting the end point takes the line with it, and the dimension that measured the line goes
    // as well.
    ASSERT_TRUE(sketch->Delete(b).IsOk());
    EXPECT_FALSE(line);
    EXPECT_TRUE(sketch->GetConstraints().empty());
    ASSERT_TRUE(axis);
    // The axis outlives its source and keeps the last direction: the line ran to (1, 2, 2) and was
    // 3 long, which gives 2 / 3 for z.
    EXPECT_NEAR(TQuRefCast<KYxLine3>(axis)->GetDirection().z, 2 / 3., 1e-9);
}

} // namespace
