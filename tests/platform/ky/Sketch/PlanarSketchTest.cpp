/*
 * Draws planar sketches, adds constraints and dimensions, and checks where the solver puts the
 * points. The Triangle fixture is fully determined by its constraints, so its tests can predict
 * positions from the three lengths d0, d1 and d2; the other tests draw sketches of their own. A
 * new constraint or dimension is solved as it is added, while a changed parameter takes effect
 * through the part's Update. Further tests cover dragging, deleting, saving, the choice of an
 * angle and scaling.
 */
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/DerivedCurves2.h"
#include "ky/Sketch/EllipticArc2.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "ky/Sketch/Spline2.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Point3.h"
#include "tqu/TxnMgr.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <numbers>

namespace {

using Type = KYxConstraint2Type;
using Geometries = std::vector<TQuRef<KYxGeometry2>>;

// A triangle with a fixed corner, a level side, and three lengths: 4, 3 and 5 cm.
class Triangle : public testing::Test
{
protected:
    Triangle()
    {
        // The sketch lies on the third origin feature. Its points keep their x and y in space and
        // have z = 0, which a later test relies on when it compares positions in space.
        EXPECT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &sketch).IsOk());
        a = sketch->NewPoint({0, 0});
        b = sketch->NewPoint({4, 0});
        c = sketch->NewPoint({4, 3});
        ab = sketch->NewLine(a, b);
        ac = sketch->NewLine(a, c);
        Constrain(Type::Fixed, {a});
        Constrain(Type::Horizontal, {ab});
        // The order gives the names: d0 for the side from a to b, d1 for the distance from b to c,
        // which has no line of its own, and d2 for the side from a to c. Without a text the
        // dimensions take the lengths as drawn. With the fixed corner and the level side they
        // leave no freedom.
        for (const Geometries& ends : {Geometries{ab}, Geometries{b, c}, Geometries{ac}})
            EXPECT_TRUE(sketch->NewDimension(Type::Distance, ends, {}).IsOk());
    }

    void Constrain(Type::Constraint2Type type, const Geometries& geometries)
    {
        EXPECT_TRUE(sketch->NewConstraint(type, geometries).IsOk());
    }
    // Update runs only if the equation was accepted, so the caller sees the first error, from the
    // parameter or from the solver.
    JAxResult SetDimension(const wchar_t* name, const wchar_t* value)
    {
        const JAxResult error = TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(name))->SetEquation(value);
        return error.IsError() ? error : part->Update();
    }
    static void ExpectAt(const TQuRef<KYxPoint2>& point, double x, double y)
    {
        EXPECT_NEAR(point->GetPosition().x, x, 1e-5);
        EXPECT_NEAR(point->GetPosition().y, y, 1e-5);
    }

    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);
    TQuRef<KYxPlanarSketch> sketch;
    TQuRef<KYxPoint2> a, b, c;
    TQuRef<KYxLine2> ab, ac;
};

TEST_F(Triangle, DrivesWhatIsMadeFromIt)
{
    TQuRef<KYxGeometry3> axis, point;
    ASSERT_TRUE(KYxGeometry3::Create(part, {KYxWorkMethod::AxisOnLine, {{.node = ac}}}, &axis).IsOk());
    ASSERT_TRUE(KYxGeometry3::Create(part, {KYxWorkMethod::PointOnPoint, {{.node = c}}}, &point).IsOk());
    EXPECT_TRUE(SetDimension(L"d2", L"6 cm").IsOk());
    // From x² + y² = 6² and (x - 4)² + y² = 3² follows 8x = 43, so x = 5.375 and y = √(36 -
    // 5.375²) ≈ 2.66634.
    ExpectAt(c, 5.375, 2.66634);
    // The work point and the work axis must follow in the same Update. The x of the unit direction
    // is 5.375 / 6, the cosine of the side's slope.
    EXPECT_TRUE(TQuRefCast<KYxPoint3>(point)->GetPoint().isEqualTo(c->GetPosition3d()));
    EXPECT_NEAR(TQuRefCast<KYxLine3>(axis)->GetDirection().x, 5.375 / 6, 1e-9);
}

TEST_F(Triangle, IsAsBeforeWhenItCantBecomeSo)
{
    uint32_t id = 0;
    ASSERT_TRUE(TQuTxnMgr::StartTxn(&database, L"edit", id).IsOk());
    EXPECT_TRUE(SetDimension(L"d2", L"8 cm").IsError()) << "the other two sides reach only 7 cm";
    // The abort brings back the old parameter and the old positions. The next dimension then has
    // to be solved from there, which shows that the failure has left nothing behind in the solver.
    ASSERT_TRUE(TQuTxnMgr::AbortTxns(id).IsOk());
    ExpectAt(c, 4, 3);
    EXPECT_TRUE(SetDimension(L"d1", L"3.5 cm").IsOk());
}

TEST_F(Triangle, IsDraggedAsFarAsItsDimensionsLetIt)
{
    // A drag against the dimensions is no error: the corner just stays, as nothing in the triangle
    // is free to move.
    EXPECT_TRUE(sketch->Drag(c, {9, 9}).IsOk());
    ExpectAt(c, 4, 3);
    const TQuRef<KYxPoint2> free = sketch->NewPoint({7, 0});
    Constrain(Type::PointOnCurve, {free, ab});
    // The point can move along the line only, so of the way to (8, 2) just the part along x
    // remains. It ends beyond b at x = 4, so the constraint holds on the endless line and not only
    // between its ends.
    EXPECT_TRUE(sketch->Drag(free, {8, 2}).IsOk());
    ExpectAt(free, 8, 0);
}

TEST_F(Triangle, SurvivesDeletionsAndFiles)
{
    // Deleting a point takes along what is built on it: the side ab with its constraints and the
    // parameters of its dimensions. The reference ab turns null although nobody has assigned to
    // it.
    ASSERT_TRUE(sketch->Delete(b).IsOk());
    EXPECT_FALSE(ab);
    EXPECT_EQ(sketch->GetConstraints().size(), 2u) << "the fixed corner and the length of the last side";
    EXPECT_FALSE(part->GetFragment()->FindVariable(L"d0"));

    const std::filesystem::path file = std::filesystem::temp_directory_path() / "planar-sketch";
    ASSERT_TRUE(database.Save(file.string()).IsOk());
    TQuDatabase copy;
    ASSERT_TRUE(copy.Load(file.string()).IsOk());
    std::filesystem::remove(file);
    const auto loaded = TQuRefCast<KYxPart>(KYxComponent::Of(copy));
    const auto copied = TQuRefCast<KYxPlanarSketch>(loaded->GetAllFeatures()[0]);
    // What remains is a, c and the line between them, in this order, so c is at index 1 below.
    EXPECT_EQ(copied->GetGeometries().size(), 3u);
    const auto length = TQuRefCast<KYxReal>(loaded->GetFragment()->FindVariable(L"d2"));
    ASSERT_TRUE(length->SetEquation(L"10 cm").IsOk());
    ASSERT_TRUE(loaded->Update().IsOk());
    // One length leaves c free to turn about a. The solver keeps the direction of (4, 3), so twice
    // the length gives (8, 6).
    EXPECT_TRUE(TQuRefCast<KYxPoint2>(copied->GetGeometries()[1])->GetPosition3d().isEqualTo({8, 6, 0}));
}

TEST_F(Triangle, RefusesCirclesWithoutSize)
{
    const TQuRef<KYxArc2> circle = sketch->NewCircle(c, 2);
    ASSERT_TRUE(sketch->NewDimension(Type::Radius, {circle}, {}).IsOk());
    // The circle's radius is the fourth dimension, d3. No transaction takes back the refused
    // values, so the valid one that follows must work right after them.
    for (const wchar_t* radius : {L"0 cm", L"-1 cm"})
        EXPECT_TRUE(SetDimension(L"d3", radius).IsError()) << radius;
    EXPECT_TRUE(SetDimension(L"d3", L"1 cm").IsOk());
    EXPECT_NEAR(circle->GetRadius(), 1, 1e-9);

    // Both ends come to the same distance from the centre.
    const TQuRef<KYxArc2> arc = sketch->NewArc(a, sketch->NewPoint({2, 0}), sketch->NewPoint({0, 3}));
    // The arc is drawn with its start 2 and its end 3 from the centre. Being an arc is itself a
    // condition for the solver, and a is fixed at the origin, so the distance from there must
    // equal the radius.
    ASSERT_TRUE(part->Update().IsOk());
    EXPECT_NEAR(arc->GetEndPoint()->GetPosition().distanceTo({}), arc->GetRadius(), 1e-9);
}

// Each constraint and dimension has a shape that it corrects.
TEST(PlanarSketch, KnowsItsConstraints)
{
    TQuDatabase database;
    const TQuRef<KYxPart> part = KYxPart::Create(database);
    // Makes a new sketch for every case, so that no constraint meets those of an earlier one. pick
    // chooses the geometries, and a value turns the constraint into a dimension.
    const auto solved = [&](Type::Constraint2Type type, auto pick, const wchar_t* value = nullptr) {
        TQuRef<KYxPlanarSketch> sketch;
        EXPECT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &sketch).IsOk());
        const auto line = [&](double x, double y, double toX, double toY) {
            return sketch->NewLine(sketch->NewPoint({x, y}), sketch->NewPoint({toX, toY}));
        };
        const TQuRef<KYxLine2> level = line(0, 0, 4, 0), leaning = line(0, 1, 3, 1.5);
        const TQuRef<KYxArc2> circle = sketch->NewCircle(sketch->NewPoint({1, 2}), 1.5);
        // Since this line can't move, the correction has to show in the leaning line or the
        // circle, and the expected numbers refer to the x axis.
        EXPECT_TRUE(sketch->NewConstraint(Type::Fixed, {level}).IsOk());
        const Geometries geometries = pick(level, leaning, circle);
        const JAxResult result =
            value ? sketch->NewDimension(type, geometries, {.text = value}) : sketch->NewConstraint(type, geometries);
        EXPECT_TRUE(result.IsOk()) << type;
        // Returns start and end of the leaning line. The third entry is no point: its x is the
        // radius of the circle and its y the height of the centre.
        return std::array{leaning->GetStartPoint()->GetPosition(), leaning->GetEndPoint()->GetPosition(),
                          PkGePoint2d{circle->GetRadius(), circle->GetCenter()->GetPosition().y}};
    };
    const auto both = [](auto level, auto leaning, auto) { return Geometries{level, leaning}; };
    const auto tangent = [](auto level, auto, auto circle) { return Geometries{level, circle}; };
    const auto round = [](auto, auto, auto circle) { return Geometries{circle}; };
    const auto length = [](const std::array<PkGePoint2d, 3>& shape) { return shape[0].distanceTo(shape[1]); };

    auto shape = solved(Type::Parallel, both);
    EXPECT_NEAR(shape[0].y, shape[1].y, 1e-9);
    shape = solved(Type::Perpendicular, both);
    EXPECT_NEAR(shape[0].x, shape[1].x, 1e-9);
    shape = solved(Type::Collinear, both);
    EXPECT_NEAR(std::abs(shape[0].y) + std::abs(shape[1].y), 0, 1e-9);
    EXPECT_NEAR(length(solved(Type::Equal, both)), 4, 1e-9);
    shape = solved(Type::Tangent, tangent);
    // The level line lies on the x axis, so the circle touches it when its radius equals the
    // height of its centre.
    EXPECT_NEAR(shape[2].x, shape[2].y, 1e-9);
    shape = solved(Type::Distance, both, L"2 cm");
    EXPECT_NEAR(shape[0].y, 2, 1e-9);
    EXPECT_NEAR(shape[1].y, 2, 1e-9);
    shape = solved(Type::Angle, both, L"45 deg");
    // At 45 degrees the line goes as far up as it goes to the right.
    EXPECT_NEAR(shape[1].x - shape[0].x, shape[1].y - shape[0].y, 1e-9);
    EXPECT_NEAR(solved(Type::Diameter, round, L"5 cm")[2].x, 2.5, 1e-9);
}

// Where a line is turned by a quarter, nothing says which way is shorter.
TEST(PlanarSketch, ABlockStaysAtItsInsertionPoint)
{
    TQuDatabase database;
    const TQuRef<KYxPart> part = KYxPart::Create(database);
    TQuRef<KYxPlanarSketch> sketch;
    ASSERT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &sketch).IsOk());
    const auto block = KYxSketchRigidSetDef::Create(sketch, L"Corner");
    const auto end = block->NewPoint({1, 0});
    const auto line = block->NewLine(block->GetInsertPoint(), end);
    ASSERT_TRUE(block->NewDimension(Type::Distance, {line}, {.text = L"2 cm"}).IsOk());
    // Nothing was fixed by hand, yet the whole change from 1 to 2 cm goes to the other end. If the
    // insertion point could move, a block would shift wherever it is used.
    EXPECT_EQ(block->GetInsertPoint()->GetPosition(), PkGePoint2d());
    EXPECT_NEAR(end->GetPosition().x, 2, 1e-8);
    // Dragging the insertion point succeeds without effect, like dragging a fully determined
    // corner.
    EXPECT_TRUE(block->Drag(block->GetInsertPoint(), {5, 5}).IsOk());
    EXPECT_EQ(block->GetInsertPoint()->GetPosition(), PkGePoint2d());
}

// Two sides of a triangle, drawn head to tail.
TEST(PlanarSketch, AnAngleIsTheOneInWhichItsTextStands)
{
    TQuDatabase database;
    const TQuRef<KYxPart> part = KYxPart::Create(database);
    TQuRef<KYxPlanarSketch> sketch;
    ASSERT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &sketch).IsOk());
    const auto corner = sketch->NewPoint({4, 3});
    const auto side = sketch->NewLine(sketch->NewPoint({4, 0}), corner),
               slope = sketch->NewLine(corner, sketch->NewPoint({0, 0}));
    // Adds a dimension that only measures, with its text at the given place, and turns its value
    // from radians into degrees. If none was made it returns 0, which fails the expectations
    // instead of using a null reference.
    const auto measureAt = [&](const PkGePoint2d& text) {
        TQuRef<KYxDimensionConstraint2> angle;
        EXPECT_TRUE(sketch->NewDimension(Type::Angle, {side, slope}, {L"", text, true}, &angle).IsOk());
        return angle ? angle->GetParameter()->GetValue() * 180 / std::numbers::pi : 0;
    };
    // The lines meet at (4, 3) and go down and to the lower left from there, with a cosine of 9 /
    // 15 = 0.6, or 53.13 degrees. The first text stands between them and the second in the
    // opposite sector, which has the same angle. The third stands in a neighbouring sector: 180 -
    // 53.13 = 126.87.
    EXPECT_NEAR(measureAt({3.3, 1.5}), 53.1301, 1e-4);
    EXPECT_NEAR(measureAt({4.7, 4.5}), 53.1301, 1e-4);
    EXPECT_NEAR(measureAt({3, 4}), 126.8699, 1e-4);

    TQuRef<KYxDimensionConstraint2> driving;
    // Without the last flag the dimension drives the lines. A measuring one in the same sector
    // must then read the new 60 degrees.
    ASSERT_TRUE(sketch->NewDimension(Type::Angle, {side, slope}, {L"60 deg", {3.3, 1.5}}, &driving).IsOk());
    EXPECT_NEAR(measureAt({3.3, 1.5}), 60, 1e-6);
}

TEST(PlanarSketch, TurnsLinesFromEveryPlace)
{
    TQuDatabase database;
    const TQuRef<KYxPart> part = KYxPart::Create(database);
    const struct
    {
        Type::Constraint2Type type;
        PkGePoint2d end; // of the second line
        // The wanted amount, without its sign: 1 for lines along each other, 0 for a right angle.
        double cosine;
    } cases[] = {{Type::Parallel, {1, 4}, 1},
                 {Type::Parallel, {-2, 1}, 1},
                 {Type::Perpendicular, {4, 1}, 0},
                 {Type::Perpendicular, {-3, 1}, 0},
                 {Type::Collinear, {1, 4}, 1}};
    for (const auto& [type, end, cosine] : cases) {
        TQuRef<KYxPlanarSketch> sketch;
        ASSERT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &sketch).IsOk());
        const TQuRef<KYxLine2> level = sketch->NewLine(sketch->NewPoint({0, 0}), sketch->NewPoint({4, 0})),
                               other = sketch->NewLine(sketch->NewPoint({1, 1}), sketch->NewPoint(end));
        ASSERT_TRUE(sketch->NewConstraint(type, {level, other}).IsOk()) << type << ' ' << end.x;
        const auto way = [](const auto& line) {
            return line->GetEndPoint()->GetPosition() - line->GetStartPoint()->GetPosition();
        };
        const PkGeVector2d a = way(level), b = way(other);
        // Lines may point opposite ways, hence the absolute value. Should a line shrink to a
        // point, the division gives no number and the check fails, so collapsing doesn't pass as a
        // solution.
        EXPECT_NEAR(std::abs(a.dotProduct(b)) / a.length() / b.length(), cosine, 1e-9) << type << ' ' << end.x;
    }

    // A line goes on where an arc ends.
    TQuRef<KYxPlanarSketch> sketch;
    ASSERT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &sketch).IsOk());
    const TQuRef<KYxPoint2> center = sketch->NewPoint({0, 0}), joint = sketch->NewPoint({2, 0});
    const TQuRef<KYxArc2> arc = sketch->NewArc(center, joint, sketch->NewPoint({0, 2}));
    const TQuRef<KYxLine2> line = sketch->NewLine(joint, sketch->NewPoint({3, -3}));
    // Line and arc share the point joint, so they have to touch right there: the line must stand
    // at a right angle to the radius. As drawn, (1, -3) · (2, 0) = 2, so there is something to
    // correct.
    ASSERT_TRUE(sketch->NewConstraint(Type::Tangent, {line, arc}).IsOk());
    const PkGeVector2d along = line->GetEndPoint()->GetPosition() - joint->GetPosition();
    EXPECT_NEAR(along.dotProduct(joint->GetPosition() - center->GetPosition()), 0, 1e-9);
}

} // namespace

TEST(PlanarSketch, ScalesCurvesOfAllKindsAboutWhatIsFixed)
{
    TQuDatabase database;
    const TQuRef<KYxPart> part = KYxPart::Create(database);
    TQuRef<KYxPlanarSketch> sketch;
    ASSERT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &sketch).IsOk());
    const TQuRef<KYxPoint2> fixed = sketch->NewPoint({3, 1}), a = sketch->NewPoint({4, 4}),
                            b = sketch->NewPoint({6, 4}), c = sketch->NewPoint({4, 6});
    // The fixed point is the centre of the scaling and must keep its place, as the expected
    // positions are computed from it.
    ASSERT_TRUE(sketch->NewConstraint(Type::Fixed, {fixed}).IsOk());
    const TQuRef<KYxLine2> line = sketch->NewLine(a, b);
    sketch->NewCircle(a, 1);
    sketch->NewArc(a, b, c);
    sketch->NewGeometry<KYxEllipticArc2>(L"Ellipse")->Define(a, {2, 1}, 1);
    sketch->NewGeometry<KYxSpline2>(L"Spline")->Define({a, b, c});
    sketch->NewGeometry<KYxOffsetCurve2>(L"Offset")->Define(line, 0.5);
    sketch->NewGeometry<KYxRefSpline>(L"Reference")->Define({{0, 0}, {1, 1}, {2, 0}});
    sketch->NewGeometry<KYxRefSpline>(L"Moved")->Define({{0, 0}, {1, 1}, {2, 0}}, {3, 2}, 0.5);

    const auto sample = [&] {
        std::vector<PkGePoint2d> points;
        for (const TQuRef<KYxGeometry2>& each : sketch->GetGeometries()) {
            const std::unique_ptr<PkGeEntity3d> shape = each->GetGeometry();
            // Points have no curve and are skipped, which leaves the eight curves drawn above.
            if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(shape.get())) {
                double start = 0, end = 0;
                curve->getInterval(start, end);
                // A third of the way is not the middle, so a curve that came out reversed would
                // give another point.
                points.push_back(sketch->ToSketch(curve->evalPoint(start + (end - start) / 3)));
            }
        }
        return points;
    };
    const std::vector<PkGePoint2d> before = sample();
    // Besides the points, sizes such as the radius of the circle and the distance of the offset
    // have to double, otherwise the samples miss their places.
    sketch->Scale(2);
    const std::vector<PkGePoint2d> after = sample();
    // Stops here if a curve was lost, as the loop pairs the samples by index.
    ASSERT_EQ(after.size(), 8u);
    for (size_t i = 0; i < after.size(); ++i) {
        // Twice as far from (3, 1) as before: a sample at (4, 4), for example, has to arrive at
        // (5, 7).
        const PkGePoint2d wanted = fixed->GetPosition() + (before[i] - fixed->GetPosition()) * 2;
        EXPECT_LT(after[i].distanceTo(wanted), 1e-6) << i;
    }
}
