#include "pkge232/Curves3d.h"

#include <numbers>

TEST(Curves, ClosestPoints)
{
    const PkGeCircArc3d quarter({0, 0, 1}, {0, 0, 1}, {1, 0, 0}, 2, 0, std::numbers::pi / 2);
    const PkGeLineSeg3d segment({0, 0, 0}, {4, 0, 0});
    const struct
    {
        const PkGeCurve3d& curve;
        PkGePoint3d point, closest;
    } cases[] = {
        {segment, {1, 5, 0}, {1, 0, 0}},
        {segment, {-3, 1, 0}, {0, 0, 0}},
        {quarter, {5, 5, 9}, {std::numbers::sqrt2, std::numbers::sqrt2, 1}},
        {quarter, {1, -5, 1}, {2, 0, 1}},
        {quarter, {-5, 1, 1}, {0, 2, 1}},
    };
    for (const auto& [curve, point, closest] : cases)
        EXPECT_LT(curve.closestPointTo(point).distanceTo(closest), 1e-12) << point.x << " " << point.y;
}

TEST(Curves, PlanesMeetInALineOfBoth)
{
    const PkGePlane first({1, 2, 3}, {1, 1, 0}), second({0, 0, 5}, {0, 1, 2});
    PkGeLine3d line;
    ASSERT_TRUE(first.intersectWith(second, line));
    for (const double along : {0.0, 7.0}) {
        const PkGePoint3d point = line.pointOnLine() + line.direction() * along;
        EXPECT_TRUE(first.isOn(point) && second.isOn(point));
    }
    EXPECT_FALSE(first.intersectWith(PkGePlane({9, 9, 9}, {-2, -2, 0}), line));
}
