// What planes cut out of solids, and the walls that they show.
#include "Vy-Qoj/Section.h"

#include "Vy-Qoj/Modeling.h"

#include <numbers>

using std::numbers::pi;

namespace {
constexpr PkGeVector3d kUp{0, 0, 1};

// A plate with a hole near its left side.
VYxBODY Plate(const PkGeVector3d& axis = kUp)
{
    const VYxBODY plate = vyx::create_box({0, 0, 0}, {4, 3, 2}, {1});
    return vyx::combine(plate, vyx::create_cylinder({1, 1.5, -1}, axis, 0.5, 8, {2}), vyx::BooleanOp::Subtract);
}

VYxSection Cut(const std::vector<VYxBODY>& bodies, double height, const PkGeVector3d& normal = kUp)
{
    return vyx::cut_section(bodies, PkGePlane({0, 0, height}, normal));
}

VYxBODY Prism(const std::vector<PkGePoint3d>& profile)
{
    return vyx::create_prism(profile, {0, 0, 1}, {1});
}
} // namespace

TEST(Section, HasTheMeasuresOfTheArea)
{
    constexpr double kHole = pi * 0.25;
    for (const double height : {0.0, 0.5, 2.0}) // the first and the last lie in faces
        for (const PkGeVector3d& normal : {kUp, kUp * -1.0}) {
            SCOPED_TRACE(height);
            const VYxSection section = Cut({Plate()}, height, normal);
            ASSERT_EQ(section.regions.size(), 1u);
            EXPECT_NEAR(section.area, 12 - kHole, 1e-6);
            EXPECT_NEAR(section.perimeter, 14 + pi, 1e-6);
            const double x = (12 * 2 - kHole) / (12 - kHole);
            EXPECT_NEAR(section.centroid.x, x, 1e-6);
            EXPECT_NEAR(section.centroid.z, height, 1e-9);
            const double hole = pi * 0.0625 / 4,
                         across = 3.0 * 64 / 12 + 12 * (2 - x) * (2 - x) - hole - kHole * (x - 1) * (x - 1);
            EXPECT_NEAR(section.firstMoment, across, 1e-5);
            EXPECT_NEAR(section.secondMoment, 4.0 * 27 / 12 - hole, 1e-5);
        }
    EXPECT_TRUE(Cut({Plate()}, -1).IsEmpty());
    EXPECT_TRUE(Cut({Plate()}, 2.001).IsEmpty());
    EXPECT_TRUE(Cut({}, 1).IsEmpty());
}

TEST(Section, IsCutOutOfEverySolidButNoSurface)
{
    const std::vector<PkGePoint3d> square{{10, 0, 0}, {11, 0, 0}, {11, 0, 2}, {10, 0, 2}};
    const VYxSection section = Cut(
        {vyx::create_box({0, 0, 0}, {1, 1, 2}), vyx::create_box({5, 0, 0}, {6, 2, 2}), vyx::create_sheet(square)}, 1);
    EXPECT_EQ(section.regions.size(), 2u);
    EXPECT_NEAR(section.area, 3, 1e-9);
    EXPECT_NEAR(section.centroid.x, (0.5 + 2 * 5.5) / 3, 1e-9);
}

// In the step of a body the plane lies in a face and cuts the rest: that is one area.
TEST(Section, JoinsTheFaceInWhichItLiesWithTheRest)
{
    const VYxBODY step = vyx::combine(vyx::create_box({0, 0, 0}, {4, 3, 2}, {1}),
                                      vyx::create_box({2, -1, 1}, {5, 4, 3}, {2}), vyx::BooleanOp::Subtract);
    const VYxSection section = Cut({step}, 1);
    EXPECT_EQ(section.regions.size(), 1u);
    EXPECT_NEAR(section.area, 12, 1e-9);
    EXPECT_NEAR(section.perimeter, 14, 1e-9);
}

// The thickest place is where the largest disc fits in. So the corner of a frame is none, nor is the end of a strip.
TEST(Section, MeasuresWallsAtRightAnglesThroughTheMaterial)
{
    const VYxBODY tube = vyx::combine(vyx::create_cylinder({0, 0, 0}, kUp, 2, 1, {1}),
                                      vyx::create_cylinder({0, 0, -1}, kUp, 1.5, 3, {2}), vyx::BooleanOp::Subtract);
    const struct
    {
        const char* name;
        VYxBODY body;
        double thinnest, thickest;
    } cases[]{
        {"a box", vyx::create_box({0, 0, 0}, {4, 3, 2}), 3, 3},
        {"beside a hole", Plate(), 0.5, 2.52},
        {"a tube", tube, 0.5, 0.5},
        // The corners of a drafted wall are none, but a wedge ends in nothing.
        {"drafted", Prism({{0, 0, 0}, {4, 0, 0}, {3.8, 2, 0}, {0.2, 2, 0}}), 2, 2},
        {"the corner of a hole",
         vyx::combine(
             vyx::create_box({0, 0, 0}, {8, 8, 1}, {1}),
             vyx::create_prism(std::vector<PkGePoint3d>{{4, 0.5, -1}, {4.3, 4, -1}, {3.7, 4, -1}}, {0, 0, 3}, {2}),
             vyx::BooleanOp::Subtract),
         0.5, 4},
        {"a frame",
         vyx::combine(vyx::create_box({0, 0, 0}, {4, 3, 2}, {1}), vyx::create_box({0.2, 0.2, -1}, {3.8, 2.8, 3}, {2}),
                      vyx::BooleanOp::Subtract),
         0.2, 0.2},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        const VYxSection section = Cut({each.body}, 0.5);
        ASSERT_FALSE(section.IsEmpty());
        EXPECT_FALSE(section.HasWallsBelow(each.thinnest));
        EXPECT_TRUE(section.HasWallsBelow(each.thinnest + 0.01));
        EXPECT_FALSE(section.HasWallsAbove(each.thickest));
        EXPECT_TRUE(section.HasWallsAbove(each.thickest * 0.97));
    }
    EXPECT_TRUE(Cut({Prism({{0, 0, 0}, {4, 0, 0}, {4, 1, 0}})}, 0.5).HasWallsBelow(0.01));
}
