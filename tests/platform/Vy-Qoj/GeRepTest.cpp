/*
 * Checks that the curves, surfaces and lines made from edges, loops and faces lie where the body
 * has them. Each test builds small solids, converts their parts with make_curve3d, make_surface or
 * make_lines_along, and holds the result against what the topology and geometry functions say of
 * the same part, or against lengths worked out by hand. The tests share no state, only the two
 * helpers below.
 */
#include "Vy-Qoj/GeRep.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"

namespace {
// Two pipes that cross, of different size: straight, round and other edges and faces.
VYxBODY CrossedPipes()
{
    // The pipes have the radii 2 and 1 and cross at the origin. The edges where their walls meet
    // are neither straight nor circles, which brings in the third kind of curve.
    return vyx::combine(vyx::create_cylinder({0, 0, -4}, {0, 0, 1}, 2, 8),
                        vyx::create_cylinder({-4, 0, 0}, {1, 0, 0}, 1, 8), vyx::BooleanOp::Unite);
}

PkGeTol Within(double distance)
{
    PkGeTol tolerance;
    tolerance.setEqualPoint(distance);
    return tolerance;
}
} // namespace

TEST(GeRep, CurvesOfEdgesRunAlongThem)
{
    const PkGeMatrix3d moved = PkGeMatrix3d().setToTranslation({1, 2, 3});
    std::set<PkGeEntity3d::EntityType> types;
    for (const VYxBODY& body : {CrossedPipes(), vyx::create_box({0, 0, 0}, {4, 3, 2})})
        for (const VYxEDGE& edge : vyx::get_all_edges(body)) {
            const auto curve = vyx::make_curve3d(edge);
            types.insert(curve->type());
            double start, end;
            curve->getInterval(start, end);
            for (const double place : {0.0, 0.3, 1.0}) {
                // The places 0 and 1 are the two ends of the interval, so the ends of the edge are
                // checked too.
                const PkGePoint3d point = curve->evalPoint(std::lerp(start, end, place));
                EXPECT_TRUE(vyx::is_point_on_edge(point, edge, Within(1e-6)));
                // A point beside the curve leads back to it.
                const PkGeVector3d aside = curve->evalDerivative(std::lerp(start, end, place)).perpVector() * 0.01;
                EXPECT_TRUE(curve->closestPointTo(point + aside).isEqualTo(point, Within(1e-3)));
            }
            for (const PkGePoint3d& point : curve->getSamplePoints(0.01))
                EXPECT_TRUE(vyx::is_point_on_edge(point, edge, Within(1e-6)));
            for (const PkGePoint3d& point : curve->orthoProject(PkGePlane::kXYPlane)->getSamplePoints(0.01))
                EXPECT_NEAR(point.z, 0, 1e-6);

            // Taken before the curve is moved, since transformBy changes the curve itself; the
            // point moved in the same way must then lie on it.
            const PkGePoint3d middle = curve->evalPoint((start + end) / 2);
            curve->transformBy(moved);
            EXPECT_TRUE(curve->isOn(moved * middle, Within(1e-6)));
        }
    // Gathered over both bodies. The sets must be equal, so a kind that is missing fails as well
    // as a fourth one.
    EXPECT_EQ(types, (std::set{PkGeEntity3d::kLineSeg, PkGeEntity3d::kCircArc, PkGeEntity3d::kOtherCurve}));
}

TEST(GeRep, TheCurveOfALoopIsClosed)
{
    for (const VYxLOOP& loop : vyx::get_all_loops(vyx::create_box({0, 0, 0}, {4, 3, 2}))) {
        const auto curve = vyx::make_curve3d(loop);
        ASSERT_TRUE(curve);
        EXPECT_TRUE(curve->isClosed());
        // A closed curve could still leave out an edge, so the middle of each one must lie on it.
        for (const VYxEDGE& edge : vyx::get_all_edges(loop))
            EXPECT_TRUE(curve->isOn(vyx::edge_mid_position(edge), Within(1e-6)));
    }
}

TEST(GeRep, SurfacesHaveTheNormalsOfTheirFaces)
{
    // The inner cylinder reaches from -1 to 5 and so sticks out at both ends of the outer one,
    // which makes the bore go right through.
    const VYxBODY pipe = vyx::combine(vyx::create_cylinder({0, 0, 0}, {0, 0, 1}, 2, 4),
                                      vyx::create_cylinder({0, 0, -1}, {0, 0, 1}, 1, 6), vyx::BooleanOp::Subtract);
    for (const VYxFACE& face : vyx::get_all_faces(pipe)) {
        const auto surface = vyx::make_surface(face);
        EXPECT_EQ(surface->type() == PkGeEntity3d::kPlane, vyx::is_PlanarFace(face));
        const PkGePoint3d point = vyx::average_point(face);
        const PkGeVector3d outwards = vyx::face_normal(face, point);
        EXPECT_TRUE(surface->isOn(point, Within(1e-6)));
        EXPECT_TRUE(surface->normalAt(point).isEqualTo(outwards, Within(1e-6)));
        // A step of 0.1 is small against the bore's radius of 1: from its wall the point moves
        // towards the axis but stays nearest to where it started.
        EXPECT_TRUE(surface->closestPointTo(point + outwards * 0.1).isEqualTo(point, Within(1e-6)));
    }
}

TEST(GeRep, LinesAlongAFaceEndAtItsHoles)
{
    const VYxBODY plate = vyx::combine(vyx::create_box({0, 0, 0}, {4, 3, 2}),
                                       vyx::create_cylinder({2, 1.5, -1}, {0, 0, 1}, 0.5, 4), vyx::BooleanOp::Subtract);
    for (const VYxFACE& face : vyx::get_all_faces(plate)) {
        if (!face.GetId().text.ends_with(".top"))
            continue;
        for (const bool isFirst : {true, false}) {
            const auto lines = vyx::make_lines_along(face, 3, isFirst);
            ASSERT_EQ(lines.size(), 4u) << "the one in the middle is cut in two";
            double length = 0;
            for (const auto& line : lines)
                length += line->startPoint().distanceTo(line->endPoint());
            // Lines along x are at least 1.5 long, even the two halves beside the hole, while
            // those along y don't change x at all. That tells which side of the plate they follow.
            const double side = std::abs(lines[0]->startPoint().x - lines[0]->endPoint().x) > 1 ? 4 : 3;
            // Three lines lose the hole's diameter of 1 once: 3 * 4 - 1 = 11 along x, 3 * 3 - 1 =
            // 8 along y.
            EXPECT_NEAR(length, 3 * side - 1, 1e-5);
        }
        // One top face is enough; the failure below is reached only if no id ended in ".top".
        return;
    }
    FAIL() << "no top";
}
