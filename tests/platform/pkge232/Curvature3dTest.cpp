/*
 * Checks curvature vectors, which point to the centre of the bend and are as long as one divided
 * by its radius, and the division of a curve into steps of equal length. Expected values come from
 * shapes whose curvature is known, and the equal steps are measured again by adding up short
 * chords.
 */
#include "pkge232/Curvature3d.h"

#include "pkge232/Spline3d.h"

#include <gtest/gtest.h>

#include <numbers>

TEST(Curvature3d, PointsToTheCentreAndIsOneThroughTheRadius)
{
    const auto expect = [](const PkGeCurve3d& curve, double parameter, const PkGeVector3d& expected) {
        const PkGeVector3d found = PkGeCurvature(curve, parameter);
        // A result that isn't a number fails here too, since no comparison with it is true.
        EXPECT_LT((found - expected).length(), 1e-6)
            << "at " << parameter << ": " << found.x << ' ' << found.y << ' ' << found.z;
    };
    expect(PkGeLine3d(), 7, {});
    expect(PkGeLineSeg3d({0, 0, 0}, {1, 2, 3}), 1, {});
    // Without a direction to divide by, the answer still has to be zero.
    expect(PkGeLineSeg3d({1, 2, 3}, {1, 2, 3}), 0, {}); // of no length

    const double pi = std::numbers::pi;
    const PkGeCircArc3d circle({1, 1, 0}, {0, 0, 1}, {1, 0, 0}, 2, 0, 2 * pi);
    // The point at angle 0 is (3, 1, 0) and the centre (1, 1, 0), so the vector points along -x
    // with length 1 / 2.
    expect(circle, 0, {-0.5, 0, 0});
    expect(circle, pi / 2, {0, -0.5, 0});
    expect(circle, 2 * pi, {-0.5, 0, 0});

    // At the ends of its half axes a and b an ellipse has a/b² and b/a².
    const PkGeEllipArc3d ellipse({0, 0, 0}, {4, 0, 0}, {0, 2, 0}, 0, 2 * pi);
    // With a = 4 and b = 2 these are 4 / 4 = 1 and 2 / 16 = 0.125, both towards the centre.
    expect(ellipse, 0, {-1, 0, 0});
    expect(ellipse, pi / 2, {0, -0.125, 0});
}

TEST(Curvature3d, FollowsSplinesUpToTheirEnds)
{
    const PkGeSpline3d spline({{{0, 0, 0}}, {{1, 1, 0}}, {{2, 0, 0}}});
    double start, end;
    spline.getInterval(start, end);
    EXPECT_LT(PkGeCurvature(spline, start).length(), 1e-6) << "free ends are straight";
    EXPECT_LT(PkGeCurvature(spline, end).length(), 1e-6);
    // The three points are symmetrical, so the middle of the interval is the top, where the curve
    // bends straight down.
    const PkGeVector3d top = PkGeCurvature(spline, (start + end) / 2);
    EXPECT_LT(top.y, -0.5);
    EXPECT_NEAR(top.x, 0, 1e-3);
}

TEST(Curvature3d, DividesCurvesIntoStepsOfOneLength)
{
    // An ellipse is slow at the ends of its long axis, so its steps in angles differ.
    const PkGeEllipArc3d ellipse({0, 0, 0}, {4, 0, 0}, {0, 1, 0}, 0, std::numbers::pi);
    const std::vector<double> places = PkGeEqualSteps(ellipse, 6);
    ASSERT_EQ(places.size(), 7u);
    // The ends are compared exactly: they must be the curve's own, not sums of steps with rounding
    // errors.
    EXPECT_EQ(places.front(), 0);
    EXPECT_EQ(places.back(), std::numbers::pi);
    const auto lengthOf = [&](size_t step) {
        double length = 0;
        for (int i = 0; i < 1000; ++i) {
            // Measures a step as 1000 chords between parameters spaced evenly within it.
            const auto at = [&](int part) { return std::lerp(places[step], places[step + 1], part / 1000.0); };
            length += ellipse.evalPoint(at(i)).distanceTo(ellipse.evalPoint(at(i + 1)));
        }
        return length;
    };
    for (size_t step = 1; step < 6; ++step)
        EXPECT_NEAR(lengthOf(step), lengthOf(0), 1e-3) << step;
    EXPECT_TRUE(PkGeEqualSteps(PkGeLine3d(), 6).empty()) << "it has no ends";
}
