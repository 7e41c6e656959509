/*
 * Checks closest points, projections, sampling and intersections of lines, arcs, ellipses and
 * planes. Most cases set an expected point worked out by hand against the result; the others test
 * a property, such as lying on both planes. Bounded curves are paired with unbounded ones, because
 * a segment or an arc has to stop at its ends where a line or full circle goes on.
 */
#include "pkge232/Curves3d.h"

#include <numbers>

namespace {
constexpr double kQuarter = std::numbers::pi / 2;
}

TEST(Curves, ClosestPoints)
{
    const PkGeCircArc3d quarter({0, 0, 1}, {0, 0, 1}, {1, 0, 0}, 2, 0, kQuarter);
    const PkGeCircArc3d overStart({0, 0, 0}, {0, 0, 1}, {1, 0, 0}, 1, -kQuarter, kQuarter);
    const PkGeEllipArc3d ellipse({0, 0, 0}, {3, 0, 0}, {0, 1, 0}, 0, 4 * kQuarter);
    const PkGeLineSeg3d segment({0, 0, 0}, {4, 0, 0});
    const PkGeLine3d line({0, 0, 0}, {1, 0, 0});
    const struct
    {
        // Held by reference, so the curves above have to outlive the table.
        const PkGeCurve3d& curve;
        PkGePoint3d point, closest;
    } cases[] = {
        {segment, {1, 5, 0}, {1, 0, 0}},
        {segment, {-3, 1, 0}, {0, 0, 0}},
        {line, {-3, 1, 0}, {-3, 0, 0}},
        {quarter, {5, 5, 9}, {std::numbers::sqrt2, std::numbers::sqrt2, 1}},
        {quarter, {1, -5, 1}, {2, 0, 1}},
        {quarter, {-5, 1, 1}, {0, 2, 1}},
        {overStart, {0, -5, 0}, {0, -1, 0}},
        {overStart, {3, -3, 0}, {std::numbers::sqrt2 / 2, -std::numbers::sqrt2 / 2, 0}},
        {ellipse, {0, 5, 2}, {0, 1, 0}},
        {ellipse, {-9, 0, 0}, {-3, 0, 0}},
        {ellipse, {std::cos(1) * (3 + 1 / 3.0), std::sin(1) * 2, 0}, {3 * std::cos(1), std::sin(1), 0}},
    };
    // Beyond its ends an arc answers with the nearer one: from (1, -5, 1) the squared distance to
    // the start (2, 0, 1) is 26, to the end (0, 2, 1) it is 50. The arc over the start needs its
    // negative angles recognised. The last point is the ellipse's point at parameter 1 plus its
    // normal (cos 1 / 3, sin 1), so the closest point is known exactly.
    for (const auto& [curve, point, closest] : cases)
        EXPECT_LT(curve.closestPointTo(point).distanceTo(closest), 1e-12) << point.x << " " << point.y;
}

TEST(Curves, ClosestPointsOfTwoCurves)
{
    const PkGeCircArc3d circle({0, 0, 0}, {0, 0, 1}, 2);
    const struct
    {
        PkGeLineSeg3d segment;
        PkGePoint3d onSegment, onCircle;
    } cases[] = {
        {{{5, -4, 1}, {5, 4, 1}}, {5, 0, 1}, {2, 0, 0}},    // passes by
        {{{0, 2, -3}, {0, 2, 3}}, {0, 2, 0}, {0, 2, 0}},    // meets it
        {{{-9, 0, 0}, {-4, 0, 0}}, {-4, 0, 0}, {-2, 0, 0}}, // ends before it
    };
    for (const auto& [segment, onSegment, onCircle] : cases) {
        PkGePoint3d other;
        // The result lies on the curve that is asked, and other receives the point on the
        // argument. Asking the other way round has to find the same pair.
        EXPECT_TRUE(circle.closestPointTo(segment, other).isEqualTo(onCircle)) << onCircle.x;
        EXPECT_TRUE(other.isEqualTo(onSegment)) << onSegment.x;
        EXPECT_TRUE(segment.closestPointTo(circle, other).isEqualTo(onSegment)) << onSegment.x;
    }
}

TEST(Curves, CircleSeenFromTheSideIsAnEllipse)
{
    const PkGeCircArc3d circle({1, 2, 3}, {0, 0, 1}, 2);
    // Seen along oblique, at 45° to the circle's axis, the half axes are 2 and √2. Seen along
    // across, the circle is edge-on and shrinks to a stretch of 4.
    const PkGePlane oblique({0, 0, 0}, {0, 1, 1}), across({0, 0, 0}, {1, 0, 0});
    for (const double angle : {0.0, 1.0, 2.5, 4.0}) {
        const PkGePoint3d point = circle.evalPoint(angle);
        EXPECT_TRUE(circle.orthoProject(oblique)->isOn(oblique.closestPointTo(point))) << angle;
        EXPECT_TRUE(circle.orthoProject(across)->isOn(across.closestPointTo(point))) << angle;
    }
    // The centre's projection is inside the ellipse, which shows that isOn can also say no.
    EXPECT_FALSE(circle.orthoProject(oblique)->isOn(oblique.closestPointTo({1, 2, 3})));
}

TEST(Curves, SamplePointsStayNearAnArc)
{
    const PkGeCircArc3d arc({0, 0, 0}, {0, 0, 1}, {1, 0, 0}, 10, 0.5, 3);
    const std::vector<PkGePoint3d> points = arc.getSamplePoints(0.01);
    EXPECT_TRUE(points.front().isEqualTo(arc.startPoint()));
    EXPECT_TRUE(points.back().isEqualTo(arc.endPoint()));
    // A chord is farthest from its arc at its middle. For radius 10 and 0.01 a step may be about
    // 0.089 rad, so the 2.5 rad need some 28 steps; the limit of 60 points catches needless ones.
    for (size_t i = 1; i < points.size(); ++i)
        EXPECT_LT(arc.distanceTo(PkGeLineSeg3d(points[i - 1], points[i]).midPoint()), 0.01);
    EXPECT_LT(points.size(), 60u);
}

TEST(Curves, PlanesMeetInALineOfBoth)
{
    const PkGePlane first({1, 2, 3}, {1, 1, 0}), second({0, 0, 5}, {0, 1, 2});
    PkGeLine3d line;
    ASSERT_TRUE(first.intersectWith(second, line));
    // Two different points on both planes are enough to put the whole line there.
    for (const double along : {0.0, 7.0}) {
        const PkGePoint3d point = line.pointOnLine() + line.direction() * along;
        EXPECT_TRUE(first.isOn(point) && second.isOn(point));
    }
    // The normal is -2 times the first one, so the planes are parallel although they face opposite
    // ways.
    EXPECT_FALSE(first.intersectWith(PkGePlane({9, 9, 9}, {-2, -2, 0}), line));
}

TEST(Curves, LineMeetsPlaneUnlessItEndsBefore)
{
    const PkGePlane plane({0, 0, 2}, {0, 0, 1});
    PkGePoint3d point;
    // From z = 0 the line needs two steps of (0, 1, 1) to reach z = 2, which gives (1, 3, 2). The
    // segment ends at z = 1, and the last line runs parallel to the plane.
    ASSERT_TRUE(PkGeLine3d({1, 1, 0}, {0, 1, 1}).intersectWith(plane, point));
    EXPECT_TRUE(point.isEqualTo({1, 3, 2}));
    EXPECT_FALSE(PkGeLineSeg3d({1, 1, 0}, {1, 1, 1}).intersectWith(plane, point));
    EXPECT_FALSE(PkGeLine3d({1, 1, 0}, {1, 1, 0}).intersectWith(plane, point));
}
