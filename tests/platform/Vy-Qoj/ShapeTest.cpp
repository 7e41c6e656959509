// Distances between shapes, also where many places are equally near.
#include "Vy-Qoj/Shape.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "Vy-Qoj/UserInterrupter.h"
#include "pkge232/Spline3d.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {
using std::numbers::pi;

VYxShape Point(double x, double y, double z)
{
    return VYxShape(PkGePosition3d({x, y, z}));
}
VYxShape Circle(const PkGePoint3d& center, const PkGeVector3d& normal, double radius)
{
    return VYxShape(PkGeCircArc3d(center, normal, radius));
}
// Goes through the faces of the body and returns the first that the point touches, within 1e-9. On
// an edge several faces would do, so the callers give points away from the edges. If no face
// touches the point the result is an empty shape, from which GetMinDistance gives no value.
VYxShape FaceAt(const VYxBODY& body, const PkGePoint3d& point)
{
    for (const VYxFACE& face : vyx::get_all_faces(body))
        if (VYxShape(face).GetMinDistance(Point(point.x, point.y, point.z))->value < 1e-9)
            return VYxShape(face);
    return {};
}
} // namespace

TEST(Shape, FindsTheNearestAndTheFarthestPlaces)
{
    const VYxBODY ball = vyx::create_sphere({0, 0, 0}, 2);
    const VYxBODY inner = vyx::create_cylinder({0, 0, 0}, PkGeVector3d::kZAxis, 1, 4);
    const VYxBODY outer = vyx::create_cylinder({0, 0, 1}, PkGeVector3d::kZAxis, 3, 4);
    const PkGeVector3d up = PkGeVector3d::kZAxis;
    // The half axes are 3 along x and 1 along y, so from the centre the ellipse is 1 to 3 away,
    // and from (5, 0, 0) it is 2 to 8 away.
    const PkGeEllipArc3d ellipse({0, 0, 0}, {3, 0, 0}, {0, 1, 0}, 0, 2 * pi);
    // The curve peaks at (1, 1, 0), which is 4 below the point (1, 5, 0), and its ends are sqrt(1
    // + 25) from that point.
    const PkGeSpline3d spline({{{0, 0, 0}}, {{1, 1, 0}}, {{2, 0, 0}}});

    // The distances are worked out by hand. Circles of radius 1 and 4 that are 4 apart along their
    // axis have hypot(3, 4) = 5 as nearest and hypot(5, 4) = sqrt(41) as farthest distance. The
    // cylinder faces span 0 to 4 and 1 to 5 along their axis, so the farthest places are 1 + 3 = 4
    // across and 5 up. For separate balls the radii are taken from or added to the distance of the
    // centres, whose square is 10.24 + 6.76 + 1.69 = 18.69. A solid counts with its inside, so
    // what lies in it is at distance 0.
    const struct
    {
        const char* name;
        VYxShape one, other;
        double nearest, farthest;
    } cases[] = {
        {"circles about one centre", Circle({0, 0, 0}, up, 1), Circle({0, 0, 0}, up, 3), 2, 4},
        {"circles about one axis", Circle({0, 0, 0}, up, 1), Circle({0, 0, 4}, up, 4), 5, std::sqrt(41)},
        {"the same circle", Circle({0, 0, 0}, up, 1), Circle({0, 0, 0}, up, 1), 0, 2},
        {"circles that cross", Circle({0, 0, 0}, up, 1), Circle({1, 0, 0}, up, 1), 0, 3},
        {"circles at a right angle", Circle({0, 0, 0}, up, 1), Circle({5, 0, 0}, PkGeVector3d::kYAxis, 1), 3, 7},
        {"a circle's own centre", Circle({0, 0, 0}, up, 1), Point(0, 0, 0), 1, 1},
        {"an ellipse", VYxShape(ellipse), Point(0, 0, 0), 1, 3},
        {"the end of an ellipse", VYxShape(ellipse), Point(5, 0, 0), 2, 8},
        {"a spline", VYxShape(spline), Point(1, 5, 0), 4, std::sqrt(26)},
        {"cylinders about one axis", FaceAt(inner, {1, 0, 2}), FaceAt(outer, {3, 0, 2}), 2, std::sqrt(41)},
        {"a point in a ball's face", FaceAt(ball, {2, 0, 0}), Point(0.5, 0, 0), 1.5, 2.5},
        {"a point in a ball", VYxShape(ball), Point(0.5, 0, 0), 0, 2.5},
        {"a ball in a box", VYxShape(ball), VYxShape(vyx::create_box({-3, -3, -3}, {3, 3, 3})), 0, std::sqrt(27) + 2},
        {"balls of which the kernel finds only the seams", VYxShape(vyx::create_sphere({0, 0, 0}, 3.8)),
         VYxShape(vyx::create_sphere({3.2, 2.6, 1.3}, 0.3)), std::sqrt(18.69) - 4.1, std::sqrt(18.69) + 4.1},
        {"such that cross", VYxShape(vyx::create_sphere({0, 0, 0}, 3.1)),
         VYxShape(vyx::create_sphere({-0.9, 3.3, 2.5}, 1.8)), 0, std::sqrt(17.95) + 4.9},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        // One shape is asked for the nearest and the other for the farthest places, so that both
        // serve as the caller and as the argument.
        const auto nearest = each.one.GetMinDistance(each.other), farthest = each.other.GetMaxDistance(each.one);
        ASSERT_TRUE(nearest && farthest);
        EXPECT_NEAR(nearest->value, each.nearest, 1e-6);
        // The two places must really be that far apart; a right value with wrong places would fail
        // here.
        EXPECT_NEAR(nearest->here.distanceTo(nearest->there), each.nearest, 1e-6);
        EXPECT_NEAR(farthest->value, each.farthest, 1e-6);
    }
    // An empty shape has no places, so the result holds no value at all rather than a distance of
    // 0.
    EXPECT_FALSE(VYxShape().GetMinDistance(Point(0, 0, 0)));
}

// A scan has so many facets that nothing may look at all pairs of them.
TEST(Shape, MeasuresLargeMeshesLikeSolids)
{
    // This makes 160 * 160 * 2 = 51200 facets, so two such meshes have about 2.6 billion pairs. As
    // 160 is a multiple of 8, there are corners on the axes and halfway between x and z, where the
    // cases below touch the ball. Elsewhere the facets lie slightly within the radius of 1, and
    // the expected distances would not hold to 1e-6.
    constexpr uint32_t kSteps = 160;
    std::vector<PkGePoint3d> points;
    std::vector<uint32_t> corners;
    // Rows run from one pole to the other, both included. All points of the first and the last row
    // fall together in a pole, so next to the poles one of the two facets of a quad has
    // practically no area.
    for (uint32_t row = 0; row <= kSteps; ++row)
        for (uint32_t i = 0; i < kSteps; ++i) {
            const double down = pi * row / kSteps, around = 2 * pi * i / kSteps;
            points.push_back({std::sin(down) * std::cos(around), std::sin(down) * std::sin(around), std::cos(down)});
            // The remainder joins the last column to the first, so the mesh is closed and has an
            // inside. The box within it counts on that.
            const uint32_t next = row * kSteps + (i + 1) % kSteps, here = row * kSteps + i;
            if (row < kSteps)
                corners.insert(corners.end(), {here, here + kSteps, next, next, here + kSteps, next + kSteps});
        }
    const VYxMeshBody ball(points, corners);
    const VYxShape shape(ball, PkGeMatrix3d::kIdentity);
    // One matrix is for each way of placing a shape: 5 up, turned by 45 degrees about y, and
    // mirrored in y, which takes the ball at y = 3 to y = -3.
    PkGeMatrix3d raised, turned, mirrored;
    mirrored(1, 1) = -1;
    raised.setTranslation({0, 0, 5});
    turned.setToRotation(pi / 4, PkGeVector3d::kYAxis);

    const VYxBODY plate =
        vyx::combine(vyx::create_box({-300, -300, -0.5}, {300, 300, 0.5}),
                     vyx::create_cylinder({0, 0, -1}, PkGeVector3d::kZAxis, 1.5, 2), vyx::BooleanOp::Subtract);
    // The hollow of radius 1.02 is centred 0.001 too low, so the gap is 1.02 - 0.001 - 1 = 0.019
    // at the top and 0.021 at the bottom.
    const VYxBODY socket = vyx::combine(vyx::create_box({-2, -2, -2}, {2, 2, 2}),
                                        vyx::create_sphere({0, 0, -0.001}, 1.02), vyx::BooleanOp::Subtract);

    const struct
    {
        const char* name;
        VYxShape other;
        double distance;
    } cases[] = {
        {"another mesh", VYxShape(ball, raised), 3},
        {"a box", VYxShape(vyx::create_box({3, -1, -1}, {4, 1, 1})), 2},
        {"a slanted face", VYxShape(vyx::create_box({3, -2, -2}, {4, 2, 2}), turned), 2},
        {"a ball", VYxShape(vyx::create_sphere({0, 3, 0}, 0.5)), 1.5},
        {"a mirrored ball", VYxShape(vyx::create_sphere({0, 3, 0}, 0.5), mirrored), 1.5},
        {"a bore around it", FaceAt(vyx::create_cylinder({0, 0, -2}, PkGeVector3d::kZAxis, 1.25, 4), {1.25, 0, 0}),
         0.25},
        {"a small hole in a large plate", VYxShape(plate), 0.5},
        {"a socket that is hardly nearer on one side", VYxShape(socket), 0.019},
        {"a point", Point(0, 4, 0), 3},
        {"a box around it", VYxShape(vyx::create_box({-2, -2, -2}, {2, 2, 2})), 0},
        {"a box within", VYxShape(vyx::create_box({-0.1, -0.1, -0.1}, {0.1, 0.1, 0.1})), 0},
        {"what crosses it", VYxShape(vyx::create_box({0, 0, 0}, {2, 2, 2})), 0},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        // Mesh against solid and solid against mesh must give the same distance, whichever of them
        // is asked.
        const auto nearest = shape.GetMinDistance(each.other), back = each.other.GetMinDistance(shape);
        ASSERT_TRUE(nearest && back);
        EXPECT_NEAR(nearest->value, each.distance, 1e-6);
        EXPECT_NEAR(back->value, each.distance, 1e-6);
        EXPECT_NEAR(nearest->here.distanceTo(nearest->there), each.distance, 1e-6);
    }
}

// All around the shaft of a bought part its bore is about as near.
TEST(Shape, KnowsTheGapBetweenAShaftAndItsBore)
{
    // The shaft is a tube of flat sides from z = -3 to 3 without end caps. It is open, which
    // matters for the pin at the end.
    constexpr uint32_t kSides = 400;
    std::vector<PkGePoint3d> points;
    std::vector<uint32_t> corners;
    for (uint32_t i = 0; i < kSides; ++i) {
        const double around = 2 * pi * i / kSides;
        points.push_back({std::cos(around), std::sin(around), -3});
        points.push_back({std::cos(around), std::sin(around), 3});
        // Points come in pairs, the lower one with an even index and the upper one right after it.
        // The remainder closes the ring.
        const uint32_t here = 2 * i, next = 2 * ((i + 1) % kSides);
        corners.insert(corners.end(), {here, next, next + 1, here, next + 1, here + 1});
    }
    const VYxShape shaft(VYxMeshBody(points, corners), PkGeMatrix3d::kIdentity);
    // The bore is 0.01 off the axis, so its wall is at x = -1.09 on one side and 1.11 on the
    // other. The shaft has a corner line at x = -1, hence the gap of 0.09.
    const VYxShape plate(vyx::combine(vyx::create_box({-5, -5, -1}, {5, 5, 1}),
                                      vyx::create_cylinder({0.01, 0, -2}, PkGeVector3d::kZAxis, 1.1, 4),
                                      vyx::BooleanOp::Subtract));
    EXPECT_NEAR(shaft.GetMinDistance(plate)->value, 0.09, 1e-6);
    EXPECT_NEAR(plate.GetMinDistance(shaft)->value, 0.09, 1e-6);

    // The shaft stands inside a wide pipe, and the inner wall is 100 - wall from the axis. The end
    // faces are rings just 0.1 or 0.01 wide, at nearly the same distance.
    for (const double wall : {0.1, 0.01}) {
        const VYxShape pipe(vyx::combine(vyx::create_cylinder({0, 0, 0}, PkGeVector3d::kZAxis, 100, 50),
                                         vyx::create_cylinder({0, 0, -1}, PkGeVector3d::kZAxis, 100 - wall, 52),
                                         vyx::BooleanOp::Subtract));
        EXPECT_NEAR(shaft.GetMinDistance(pipe)->value, 99 - wall, 1e-6) << "its ends are thin";
    }

    // Ten rows of ten bores, 3 apart. The one with i = 4 is centred on the shaft and leaves a gap
    // of 1.1 - 1 = 0.1.
    std::vector<VYxBODY> bores;
    for (int i = 0; i < 100; ++i)
        bores.push_back(vyx::create_cylinder({3.0 * (i % 10 - 4), 3.0 * (i / 10), -2}, PkGeVector3d::kZAxis, 1.1, 4));
    const VYxShape sheet(vyx::combine(vyx::create_box({-14, -2, -1}, {17, 29, 1}), bores, vyx::BooleanOp::Subtract));
    EXPECT_NEAR(shaft.GetMinDistance(sheet)->value, 0.1, 1e-6) << "one of many bores";

    // The pin is within the shaft, yet the distance isn't 0. It is measured to the middle of a
    // flat side, which is cos(pi / 400) from the axis and so a little nearer than a corner.
    const VYxShape pin(vyx::create_cylinder({0, 0, -1}, PkGeVector3d::kZAxis, 0.5, 2));
    EXPECT_NEAR(shaft.GetMinDistance(pin)->value, std::cos(pi / kSides) - 0.5, 1e-6) << "it is open, so has no inside";
}

// Where round faces cross, the kernel's edges lie a little beside them.
TEST(Shape, MeasuresFromMeshesToEdgesOfRoundFaces)
{
    // The slanted bore leaves the cylinder at about (2.4, 1.8, 2.2), where two round faces meet in
    // a curved edge.
    const PkGeVector3d slanted = PkGeVector3d(1, 0.2, 0.3).normal();
    const VYxShape solid(vyx::combine(vyx::create_cylinder({0, 0, -3}, PkGeVector3d::kZAxis, 3, 6),
                                      vyx::create_cylinder({-5, 0.3, 0}, slanted, 1.3, 12), vyx::BooleanOp::Subtract));
    for (int i = 0; i < 60; ++i) {
        SCOPED_TRACE(i);
        const double around = 2 * pi * i / 60;
        // The first corners go round a circle of radius 1 in front of that mouth, and the other
        // two corners of the facet lie 4 further out.
        const PkGePoint3d top(3.5, 1.2 + std::cos(around), 2 + std::sin(around));
        const VYxMeshBody facet({top, top + PkGeVector3d(4, 1, 0), top + PkGeVector3d(4, 0, 1)}, {0, 1, 2});
        // Here no distance is worked out by hand. The same facet is measured through two
        // constructors, and both must agree within 1e-7.
        const auto nearest = VYxShape(facet, PkGeMatrix3d::kIdentity).GetMinDistance(solid),
                   exact = VYxShape(facet, {0}, PkGeMatrix3d::kIdentity).GetMinDistance(solid);
        ASSERT_TRUE(nearest && exact);
        EXPECT_NEAR(nearest->value, exact->value, 1e-7);
    }
}

// All around a disc its rim is as near to what lies flat above it, and all around a pin its sleeve.
TEST(Shape, AsksTheUserAtTimesWhetherToGoOn)
{
    // Says no to the first 30 questions and yes from the 31st on. A measurement that asks more
    // often than that gets interrupted, so the count stands for long work without any clock.
    struct : vyx::VYxIUserInterrupter
    {
        void Start() override {}
        void Stop() override {}
        bool IsInterrupted() override { return ++asked > 30; }
        int asked = 0;
    } user;
    // Measures within an operation, which must live until the end, as questions and answers belong
    // to it. The count starts anew for each measurement. An interrupted one gives -1, which no
    // distance can be, and its result is not looked at.
    const auto measureShape = [&](const VYxShape& shape, const VYxShape& other) {
        const vyx::InterruptibleOperation operation;
        user.asked = 0;
        const auto nearest = shape.GetMinDistance(other);
        return vyx::InterruptibleOperation::IsInterrupted() ? -1 : nearest->value;
    };
    const auto measure = [&](const VYxMeshBody& mesh, const VYxShape& other) {
        return measureShape(VYxShape(mesh, PkGeMatrix3d::kIdentity), other);
    };
    // A square of two facets at height 3. The flat top of the cylinder is 1 below it and is
    // measured within 30 questions. The torus is as near all along the circle on its top, and
    // there the user is asked more often.
    const VYxMeshBody cover({{-2, -2, 3}, {2, -2, 3}, {2, 2, 3}, {-2, 2, 3}}, {0, 1, 2, 0, 2, 3});
    EXPECT_NEAR(measure(cover, VYxShape(vyx::create_cylinder({0, 0, 0}, PkGeVector3d::kZAxis, 1, 2))), 1, 1e-6);
    EXPECT_EQ(measure(cover, VYxShape(vyx::create_torus({0, 0, 0}, PkGeVector3d::kZAxis, 1, 0.5))), -1);

    // In 20 places a pin of radius 1 stands in a bore face of radius 1.1, so the gap is 0.1 all
    // around each of them.
    VYxShape pins, bores;
    for (int i = 0; i < 20; ++i) {
        pins.Add(VYxShape(vyx::create_cylinder({3.0 * i, 0, 0}, PkGeVector3d::kZAxis, 1, 2)));
        bores.Add(FaceAt(vyx::create_cylinder({3.0 * i, 0, 0}, PkGeVector3d::kZAxis, 1.1, 2), {3.0 * i + 1.1, 0, 1}));
    }
    EXPECT_EQ(measureShape(pins, bores), -1);
    // The operation ended with measureShape, so nobody is asked any more, and the same measurement
    // now runs to its end.
    EXPECT_FALSE(vyx::InterruptibleOperation::AskUser()) << "that is over";
    EXPECT_NEAR(pins.GetMinDistance(bores)->value, 0.1, 1e-6);

    // A prism with 100 sides floats in a closed room, with its lower corners all 3 above the
    // floor.
    std::vector<PkGePoint3d> outline;
    for (int i = 0; i < 100; ++i)
        outline.push_back({std::cos(pi * i / 50), std::sin(pi * i / 50), 0});
    const VYxBODY room = vyx::combine(vyx::create_box({-9, -9, -9}, {9, 9, 9}),
                                      vyx::create_box({-8, -8, -3}, {8, 8, 8}), vyx::BooleanOp::Subtract);
    EXPECT_EQ(measureShape(VYxShape(vyx::create_prism(outline, {0, 0, 1})), VYxShape(room)), -1)
        << "each corner may lie in a wall";

    // A strip in which each new point makes a facet with the two before it. Two points are there
    // from the start, so the corner i + 2 exists when facet i is added.
    std::vector<PkGePoint3d> points{{0, 0, 4}, {0, 1, 4}};
    std::vector<uint32_t> corners;
    for (uint32_t i = 0; i < 300000; ++i) {
        points.push_back({1e-3 * i, i % 2 + 1e-3, 4});
        corners.insert(corners.end(), {i, i + 1, i + 2});
    }
    EXPECT_EQ(measure(VYxMeshBody(points, corners), Point(0, 0, 0)), -1) << "a large scan";
    points.clear();
    corners.clear();

    constexpr uint32_t kSides = 60;
    for (uint32_t i = 0; i < kSides; ++i) {
        // All three are doubles because they share a declaration. The indices are whole numbers up
        // to 119, so the conversion below loses nothing.
        const double around = 2 * pi * i / kSides, here = 2 * i, next = 2 * ((i + 1) % kSides);
        points.push_back({1.2 * std::cos(around), 1.2 * std::sin(around), -1});
        points.push_back({std::cos(around), std::sin(around), 1});
        for (const double corner : {here, next, next + 1, here, next + 1, here + 1})
            corners.push_back(uint32_t(corner));
    }
    const VYxShape taper(vyx::create_cone({0, 0, -2}, PkGeVector3d::kZAxis, 1.2, 0.8, 4));
    // Mesh and cone narrow by 0.1 per unit of height. At z = -1, the lower end of the mesh, the
    // middle of a side is 1.2 * cos(pi / 60) from the axis and the cone 1.1. Dividing by hypot(1,
    // 0.1) turns this level gap into one at right angles to the slope.
    EXPECT_NEAR(measure(VYxMeshBody(points, corners), taper), (1.2 * std::cos(pi / kSides) - 1.1) / std::hypot(1, 0.1),
                1e-6);

    // Two bodies far apart, and between them facets that don't quite hang together.
    const VYxMeshBody apart({{0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {9, 9, 9}, {8, 9, 9}, {9, 8, 9}, {9, 9, 8}},
                            {0, 2, 1, 0, 1, 3, 0, 3, 2, 1, 2, 3, 4, 5, 6, 4, 7, 5, 4, 6, 7, 5, 7, 6});
    points.clear();
    corners.clear();
    // A hundred nearly equal triangles that have no corner in common, as each is shifted by
    // another 1e-7.
    for (uint32_t i = 0; i < 100; ++i) {
        const double aside = 1e-7 * i;
        points.insert(points.end(), {{5 + aside, 4, 4}, {4, 5 + aside, 4}, {4, 4, 5 + aside}});
        corners.insert(corners.end(), {3 * i, 3 * i + 1, 3 * i + 2});
    }
    // An interrupted measurement gives -1 and would fail here too, so this one must be done within
    // 30 questions.
    EXPECT_GT(measure(apart, VYxShape(VYxMeshBody(points, corners), PkGeMatrix3d::kIdentity)), 1);
}

TEST(Shape, IsAsLongAsItsCurve)
{
    // The length of an ellipse has no simple formula, so it stands here as a number, with a wider
    // tolerance than the others.
    EXPECT_NEAR(VYxShape(PkGeEllipArc3d({0, 0, 0}, {3, 0, 0}, {0, 1, 0}, 0, 2 * pi)).GetLength(), 13.3648932205553,
                1e-6);
    // Radius 2 times the angle from 1 to 2.5 makes 3.
    EXPECT_NEAR(VYxShape(PkGeCircArc3d({0, 0, 0}, PkGeVector3d::kZAxis, PkGeVector3d::kXAxis, 2, 1, 2.5)).GetLength(),
                3, 1e-9);
    const VYxBODY cylinder = vyx::create_cylinder({0, 0, 0}, PkGeVector3d::kZAxis, 1, 4);
    // The length of a face is that of its edges, here two circles of 2 * pi each. The seam would
    // add to that, as it is 4 long.
    EXPECT_NEAR(FaceAt(cylinder, {1, 0, 2}).GetLength(), 4 * pi, 1e-9) << "its seam is no edge";
}
