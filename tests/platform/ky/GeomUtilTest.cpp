/*
 * Checks that cutting to a box of 4 by 3 by 2 gives a plane's corners in order and within the
 * plane, and gives a line the two ends between which it runs inside, or nothing where they miss
 * the box.
 */
#include "ky/GeomUtil.h"

namespace {

const BBox kBox({0, 0, 0}, {4, 3, 2});

double AreaOf(const std::vector<PkGePoint3d>& corners) // wrong when they aren't in order
{
    // The cross products of a fan from the first corner add up to twice the area. With fewer than
    // three corners the loop doesn't run and 0 comes out, which the case beside the box needs.
    PkGeVector3d sum;
    for (size_t i = 1; i + 1 < corners.size(); ++i)
        sum = sum + (corners[i] - corners[0]).crossProduct(corners[i + 1] - corners[0]);
    return sum.length() / 2;
}

} // namespace

TEST(GeomUtil, CutsPlanesToABox)
{
    struct Case
    {
        const char* name;
        PkGePlane plane;
        size_t corners;
        double area;
    };
    const Case cases[] = {
        {"level", PkGePlane({9, 9, 1}, {0, 0, 1}), 4, 12},
        {"on a side", PkGePlane({0, 0, 2}, {0, 0, -1}), 4, 12},
        {"through two edges", PkGePlane({0, 0, 0}, {2, 0, -4}), 4, 3 * std::sqrt(20)},
        {"off a corner", PkGePlane({1, 0, 0}, {1, 1, 1}), 3, std::sqrt(3) / 2},
        {"with six corners", PkGePlane({2, 1.5, 1}, {1, 1, 1}), 6, 5.75 * std::sqrt(3)},
        {"beside it", PkGePlane({0, 0, 3}, {0, 0, 1}), 0, 0},
    };
    for (const Case& each : cases) {
        const std::vector<PkGePoint3d> corners = KYxGeomUtil::Trim(each.plane, kBox);
        EXPECT_EQ(corners.size(), each.corners) << each.name;
        EXPECT_NEAR(AreaOf(corners), each.area, 1e-9) << each.name;
        for (const PkGePoint3d& corner : corners)
            EXPECT_TRUE(each.plane.isOn(corner)) << each.name;
    }
    EXPECT_TRUE(KYxGeomUtil::Trim(PkGePlane(), BBox()).empty());
}

TEST(GeomUtil, CutsLinesToABox)
{
    PkGePoint3d start, end;
    ASSERT_TRUE(KYxGeomUtil::Projection(PkGeLine3d({1, 1, -7}, {0, 0, 5}), kBox, start, end));
    EXPECT_EQ(start, (PkGePoint3d{1, 1, 0}));
    EXPECT_EQ(end, (PkGePoint3d{1, 1, 2}));
    ASSERT_TRUE(KYxGeomUtil::Projection(PkGeLine3d({4, 0, 0}, {0, 1, 0}), kBox, start, end)); // along an edge
    EXPECT_EQ(end, (PkGePoint3d{4, 3, 0}));
    EXPECT_FALSE(KYxGeomUtil::Projection(PkGeLine3d({5, 1, 1}, {0, 0, 1}), kBox, start, end));
    // Here x lies in the box for steps of -6 to -2 and y for 0 to 3, so no step satisfies both.
    EXPECT_FALSE(KYxGeomUtil::Projection(PkGeLine3d({6, 0, 0}, {1, 1, 0}), kBox, start, end));
}
