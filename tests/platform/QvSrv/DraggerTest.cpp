#include "QvSrv/Drag/Dragger.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"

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
    QVxAxialMoveDragger dragger(0.5, {1, 0, 0}, {3, 0, 0}, moved);
    EXPECT_EQ(dragger.GetSignedOffset(), 1);

    EXPECT_FALSE(dragger.SnapDrag(Down(3, 0), Down(3.2, 4))) << "it is still nearest to where it was";
    EXPECT_TRUE(dragger.SnapDrag(Down(3.2, 4), Down(3.4, 4)));
    EXPECT_EQ(dragger.GetSignedOffset(), 1.5);
    EXPECT_TRUE(dragger.SnapDrag(Down(3.4, 4), Down(0, 4)));
    EXPECT_EQ(dragger.GetSignedOffset(), -2);
    EXPECT_EQ(dragger.GetTransform().translation(), (PkGeVector3d{-2, 0, 0}));

    QVxAxialMoveDragger towardsViewer(0.5, {0, 0, 1}, {3, 0, 0}, {});
    EXPECT_FALSE(towardsViewer.SnapDrag(Down(3, 0), Down(9, 0)));
}

TEST(Dragger, StopsAtSpecialValuesToo)
{
    QVxAxialMoveDragger move(0.5, {1, 0, 0}, {}, {});
    move.SetSnapValues({1.2345});
    const std::pair<double, double> cases[] = {{1.23, 1.2345}, {1.1, 1}, {1.4, 1.5}, {-1.2, -1}};
    double last = 0;
    for (const auto& [mouse, offset] : cases) {
        move.SnapDrag(Down(last, 0), Down(mouse, 0));
        EXPECT_DOUBLE_EQ(move.GetSignedOffset(), offset);
        last = mouse;
    }

    const double degree = std::numbers::pi / 180;
    QVxAxialRotateDragger turn(30 * degree, {0, 0, 1}, {}, 0);
    turn.SetSnapValues({-50 * degree});
    turn.SnapDrag(AtAngle(0), AtAngle(170));
    turn.SnapDrag(AtAngle(170), AtAngle(308));
    EXPECT_NEAR(turn.GetAngle(), 310 * degree, 1e-12);
}

TEST(Dragger, FollowsEdges)
{
    const VYxBODY box = vyx::create_box({0, 0, 0}, {4, 3, 2}, {1, 1});
    std::vector<VYxEDGE> edges; // along x and then along y, in the plane below
    for (const PkGePoint3d& middle : {PkGePoint3d{2, 0, 0}, PkGePoint3d{4, 1.5, 0}})
        for (const VYxEDGE& edge : vyx::get_all_edges(box))
            if (vyx::edge_mid_position(edge).isEqualTo(middle))
                edges.push_back(edge);
    ASSERT_EQ(edges.size(), 2u);
    // The user goes from the origin to (4, 3).
    const std::unordered_map<VYxEDGE, bool> directions{{edges[0], vyx::edge_start_position(edges[0]).x < 1},
                                                       {edges[1], vyx::edge_start_position(edges[1]).y < 1}};

    QVxEdgeDragger place(0.5, edges, directions, {1, 0, 0});
    EXPECT_NEAR(place.GetEdgeParameter(), 0.25, 1e-6);
    EXPECT_TRUE(place.Drag(Down(1, 0), Down(2.03, -0.5)));
    EXPECT_EQ(place.GetEdgeParameter(), 0.5) << "the middle attracts it";
    EXPECT_TRUE(place.Drag(Down(2, 0), Down(4.2, 0.6)));
    EXPECT_EQ(place.GetEdge(), edges[1]);
    EXPECT_NEAR(place.GetEdgeParameter(), 0.2, 1e-6);

    QVxEdgeDragger way(0.5, edges, directions, {1, 0, 0}, QVxEdgeDragger::Length, true);
    EXPECT_NEAR(way.GetDragDistValue(), -1, 1e-6);
    EXPECT_TRUE(way.Drag(Down(1, 0), Down(4.2, 1.1)));
    EXPECT_EQ(way.GetDragDistValue(), -5);
    EXPECT_FALSE(way.Drag(Down(4, 1.1), Down(4, 1.2)));

    EXPECT_FALSE(QVxEdgeDragger(0.5, {}, {}, {}).Drag(Down(0, 0), Down(1, 0)));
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

    QVxGlobalScaleDragger global({1, 0, 0}, Down(0, 0), {}, 2);
    EXPECT_TRUE(global.SnapDrag(Down(0, 0), Down(-2, 0)));
    EXPECT_NEAR(global.GetScaleRatio(), 0.5, 1e-12);
}
