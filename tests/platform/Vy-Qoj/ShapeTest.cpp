// Distances between shapes, also where many places are equally near.
#include "Vy-Qoj/Shape.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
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
    const PkGeEllipArc3d ellipse({0, 0, 0}, {3, 0, 0}, {0, 1, 0}, 0, 2 * pi);
    const PkGeSpline3d spline({{{0, 0, 0}}, {{1, 1, 0}}, {{2, 0, 0}}});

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
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        const auto nearest = each.one.GetMinDistance(each.other), farthest = each.other.GetMaxDistance(each.one);
        ASSERT_TRUE(nearest && farthest);
        EXPECT_NEAR(nearest->value, each.nearest, 1e-6);
        EXPECT_NEAR(nearest->here.distanceTo(nearest->there), each.nearest, 1e-6);
        EXPECT_NEAR(farthest->value, each.farthest, 1e-6);
    }
    EXPECT_FALSE(VYxShape().GetMinDistance(Point(0, 0, 0)));
}

TEST(Shape, IsAsLongAsItsCurve)
{
    EXPECT_NEAR(VYxShape(PkGeEllipArc3d({0, 0, 0}, {3, 0, 0}, {0, 1, 0}, 0, 2 * pi)).GetLength(), 13.3648932205553,
                1e-6);
    EXPECT_NEAR(VYxShape(PkGeCircArc3d({0, 0, 0}, PkGeVector3d::kZAxis, PkGeVector3d::kXAxis, 2, 1, 2.5)).GetLength(),
                3, 1e-9);
    const VYxBODY cylinder = vyx::create_cylinder({0, 0, 0}, PkGeVector3d::kZAxis, 1, 4);
    EXPECT_NEAR(FaceAt(cylinder, {1, 0, 2}).GetLength(), 4 * pi, 1e-9) << "its seam is no edge";
}
