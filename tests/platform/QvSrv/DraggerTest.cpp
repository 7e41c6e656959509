#include "QvSrv/Drag/Dragger.h"

#include <numbers>

namespace {
// What lies under the cursor when the user looks down on the XY plane.
PkGeLine3d Down(double x, double y)
{
    return PkGeLine3d({x, y, 100}, {0, 0, -1});
}

PkGeLine3d AtAngle(double degrees, double radius = 2)
{
    const double angle = degrees * std::numbers::pi / 180;
    return Down(radius * std::cos(angle), radius * std::sin(angle));
}
} // namespace

TEST(Dragger, MovesAlongAnAxisInSteps)
{
    const PkGeMatrix3d moved = PkGeMatrix3d().setToTranslation({1, 0, 0});
    QVxAxialMoveDragger dragger(0.5, {1, 0, 0}, Down(3, 0), moved);
    EXPECT_EQ(dragger.GetSignedOffset(), 1);

    EXPECT_FALSE(dragger.SnapDrag(Down(3, 0), Down(3.2, 4))) << "it is still nearest to where it was";
    EXPECT_TRUE(dragger.SnapDrag(Down(3.2, 4), Down(3.4, 4)));
    EXPECT_EQ(dragger.GetSignedOffset(), 1.5);
    EXPECT_TRUE(dragger.SnapDrag(Down(3.4, 4), Down(0, 4)));
    EXPECT_EQ(dragger.GetSignedOffset(), -2);
    EXPECT_EQ(dragger.GetTransform().translation(), (PkGeVector3d{-2, 0, 0}));

    QVxAxialMoveDragger towardsViewer(0.5, {0, 0, 1}, Down(3, 0), {});
    EXPECT_FALSE(towardsViewer.SnapDrag(Down(3, 0), Down(9, 0)));
}

TEST(Dragger, MovesInAPlane)
{
    QVxPlanarMoveDragger inPlane(0.5, {2, 0, 0}, {1, 0, 0}, {1, 0, 0}, {0, 1, 0});
    EXPECT_TRUE(inPlane.SnapDrag(Down(5, 5), Down(4.4, 7.1)));
    EXPECT_EQ(inPlane.GetOffsets(), (PkGeVector2d{0.5, 2}));

    QVxFreeMoveDragger free({2, 0, 0}, {1, 0, 0});
    EXPECT_TRUE(free.FreeDrag(Down(5, 5), Down(4, 7)));
    EXPECT_EQ(free.GetOffset(), (PkGeVector3d{0, 2, 0}));
}

TEST(Dragger, TurnsPastHalfATurnAndBackwards)
{
    const struct
    {
        double start;
        std::vector<double> way; // of the mouse
        double angle;
        bool isBackwards;
    } cases[] = {{0, {0, 90, 190}, 190, false}, {0, {0, -30}, 330, true},           {0, {0, 60, -30}, 330, true},
                 {-20, {0, 50}, 30, false},     {0, {0, 120, 240, 370}, 10, false}, {0, {0, 7}, 5, false}};
    for (const auto& [start, way, angle, isBackwards] : cases) {
        const double degree = std::numbers::pi / 180;
        QVxAxialRotateDragger dragger(5 * degree, {0, 0, 1}, {}, start * degree);
        for (size_t i = 1; i < way.size(); ++i)
            dragger.SnapDrag(AtAngle(way[i - 1]), AtAngle(way[i]));
        EXPECT_NEAR(dragger.GetAngle() / degree, angle, 1e-9);
        EXPECT_EQ(dragger.SignFlipped(), isBackwards) << angle;
    }
}

TEST(Dragger, ChangesSizes)
{
    QVxRadiusDragger radius(0.5, 3, {}, {1, 0, 0}, {0, 1, 0});
    EXPECT_TRUE(radius.SnapDrag(AtAngle(0, 4), AtAngle(90, 5)));
    EXPECT_EQ(radius.GetRadialDistance(), 4);
    EXPECT_TRUE(radius.SnapDrag(AtAngle(90, 5), AtAngle(90, 0.5)));
    EXPECT_EQ(radius.GetRadialDistance(), 0);

    QVxAxialScaleDragger axial({1, 0, 0}, Down(3, 0), {1, 0, 0});
    EXPECT_TRUE(axial.SnapDrag(Down(3, 0), Down(6, 9)));
    EXPECT_NEAR(axial.GetScaleRatio(), 2.5, 1e-12);
    EXPECT_FALSE(axial.SnapDrag(Down(6, 9), Down(-1, 0))) << "would turn things inside out";

    QVxPlanarScaleDragger planar(Down(0, 2), {}, {1, 0, 0}, {0, 1, 0});
    EXPECT_TRUE(planar.SnapDrag(Down(0, 2), Down(3, 0)));
    EXPECT_NEAR(planar.GetScaleRatio(), 1.5, 1e-12);

    QVxGlobalScaleDragger global(Down(0, 0), {1, 0, 0}, 2);
    EXPECT_TRUE(global.SnapDrag(Down(0, 0), Down(-2, 0)));
    EXPECT_NEAR(global.GetScaleRatio(), 0.5, 1e-12);
}
