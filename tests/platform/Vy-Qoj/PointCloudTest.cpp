/*
 * Checks two questions put to a VYxPointCloud, the nearest points and the plane around a place,
 * against answers found by sorting or known from how the points were made.
 */
#include "Vy-Qoj/PointCloud.h"

#include <cmath>
#include <random>

TEST(PointCloud, FindsTheNearestPoints)
{
    std::mt19937 random(7);
    std::uniform_real_distribution<double> place(-10, 10);
    std::vector<PkGePoint3d> points{{NAN, 0, 0}};
    for (int i = 0; i < 1000; ++i)
        points.push_back({place(random), place(random), place(random) / 10});
    const VYxPointCloud cloud(points);
    ASSERT_EQ(cloud.GetPoints().size(), 1000);

    // The cloud has dropped the NaN point, and the list must too: its distance is NaN, which no
    // sort can put in order.
    points.erase(points.begin());
    for (const PkGePoint3d& from : {PkGePoint3d{0, 0, 0}, PkGePoint3d{9, -9, 0.5}, PkGePoint3d{50, 0, 0}}) {
        std::ranges::sort(points, {}, [&](const PkGePoint3d& point) { return point.distanceTo(from); });
        EXPECT_EQ(cloud.FindNearest(from, 20), std::vector(points.begin(), points.begin() + 20));
    }
}

TEST(PointCloud, FitsPlanesToWhatIsAround)
{
    const PkGeVector3d normal = PkGeVector3d{1, 2, 5}.normal(), right = normal.perpVector(),
                       up = normal.crossProduct(right);
    std::vector<PkGePoint3d> points;
    for (int x = 0; x < 20; ++x)
        for (int y = 0; y < 20; ++y) {
            // Neighbors lie 0.001 to either side of the plane by turns, so the fit has to even
            // them out.
            const double error = (x + y) % 2 ? 0.001 : -0.001;
            points.push_back(PkGePoint3d{3, 4, 5} + right * x + up * y + normal * error);
        }
    const VYxPointCloud cloud(points);
    const std::optional<PkGePlane> plane = cloud.FitPlane(PkGePoint3d{3, 4, 5} + right * 8 + up * 9);
    ASSERT_TRUE(plane);
    EXPECT_GT(plane->normal().dotProduct(normal), 0.99999);
    EXPECT_LT(std::abs(plane->signedDistanceTo({3, 4, 5})), 0.01);

    // Points in one line, or fewer than three, leave the plane undetermined.
    EXPECT_FALSE(VYxPointCloud({{0, 0, 0}, {1, 1, 1}, {2, 2, 2}, {3, 3, 3}}).FitPlane({1, 1, 1}));
    EXPECT_FALSE(VYxPointCloud({{0, 0, 0}, {1, 1, 1}}).FitPlane({1, 1, 1}));
    EXPECT_FALSE(VYxPointCloud().FitPlane({}));
}
