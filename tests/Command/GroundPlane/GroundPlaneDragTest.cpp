// Drags of the plane under the model, step by step.
#include "Bench.h"
#include "Command/GroundPlane/GroundPlaneManipulators.h"
#include "VO/GroundPlane.h"
#include "VO/SceneView.h"
#include "VOData/DisplayListItems.h"

namespace {
using Part = QVxGroundPlaneSelection;
using Triad = CGUCSTriadNode;

class GroundPlaneDrag : public testing::Test, protected QVxGroundPlaneDragTarget
{
protected:
    GroundPlaneDrag()
    {
        bench.Play({"part"});
        plane = bench.GetApplication().GetView()->GetGroundPlane();
        settings = plane->GetPreference();
        settings.resizeType = GroundPlaneSetting::UserSize;
        settings.originPoint = {1, 2, 3};
        settings.lowerLeft = {-10, -10, 0};
        settings.upperRight = {10, 10, 0};
        settings.minorGridSize = 5;
        plane->LoadPreference(settings);
        for (uint32_t id = 0; id <= Part::ItemCount; ++id)
            picture->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint({})), id);
    }
    ~GroundPlaneDrag() override { TQuRefDeleteTarget(picture); }

    const VOxGroundPlane& GetGroundPlane() const override { return *plane; }
    PkGePoint3d GetOrigin() const override { return settings.originPoint; }
    void SetOrigin(const PkGePoint3d& origin) override
    {
        settings.originPoint = origin;
        plane->LoadPreference(settings);
    }
    void EndOriginDrag() override {}
    void SetExtents(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight) override
    {
        settings.lowerLeft = lowerLeft;
        settings.upperRight = upperRight;
        plane->LoadPreference(settings);
    }

    SmartPtr<Part> Pick(uint32_t item) const
    {
        return MakeCounted<Part>(VOxScenePath(), PkGePoint3d(), picture->FindItem(item));
    }
    std::vector<double> GetExtents() const
    {
        return {settings.lowerLeft.x, settings.lowerLeft.y, settings.upperRight.x, settings.upperRight.y};
    }
    // With the mouse, in a view along the direction.
    static void Drag(VOxManipulator& manipulator, const PkGePoint3d& from, const PkGePoint3d& to,
                     const PkGeVector3d& view = -PkGeVector3d::kZAxis)
    {
        ASSERT_TRUE(manipulator.StartDrag(nullptr, PkGeLine3d(from, view)));
        EXPECT_TRUE(manipulator.Drag(nullptr, PkGeLine3d(from, view), PkGeLine3d(to, view)));
    }

    Bench bench;
    VOxGroundPlane* plane;
    GroundPlaneSetting settings;
    const TQuRef<VOxDisplayList> picture{new VOxDisplayList};
};
} // namespace

TEST_F(GroundPlaneDrag, EdgesAndCornersEndOnTheGrid)
{
    const struct
    {
        Part::EItem item;
        std::vector<double> during, after; // left, lower, right, upper
    } cases[] = {
        {Part::LeftEdge, {-6.3, -10, 10, 10}, {-5, -10, 10, 10}},
        {Part::UpperEdge, {-10, -10, 10, 3.8}, {-10, -10, 10, 0}},
        {Part::RightEdge, {-10, -10, 13.7, 10}, {-10, -10, 10, 10}},
        {Part::LowerEdge, {-10, -16.2, 10, 10}, {-10, -15, 10, 10}},
        {Part::LowerLeftCorner, {-6.3, -16.2, 10, 10}, {-5, -15, 10, 10}},
        {Part::UpperLeftCorner, {-6.3, -10, 10, 3.8}, {-5, -10, 10, 0}},
        {Part::UpperRightCorner, {-10, -10, 13.7, 3.8}, {-10, -10, 10, 0}},
        {Part::LowerRightCorner, {-10, -16.2, 13.7, 10}, {-10, -15, 10, 10}},
    };
    for (const auto& [item, during, after] : cases) {
        SCOPED_TRACE(item);
        SetExtents({-10, -10, 0}, {10, 10, 0});
        const SmartPtr<Part> selection = Pick(item);
        QVxGroundPlaneStretcher stretcher(*this, selection.get());
        Drag(stretcher, {0, 0, 50}, {3.7, -6.2, 50});
        EXPECT_THAT(GetExtents(), testing::Pointwise(testing::DoubleNear(1e-9), during));
        stretcher.EndDrag(nullptr);
        EXPECT_THAT(GetExtents(), testing::Pointwise(testing::DoubleNear(1e-9), after));
        Drag(stretcher, {0, 0, 50}, {30, 30, 50});
        stretcher.CancelDrag(nullptr);
        EXPECT_THAT(GetExtents(), testing::Pointwise(testing::DoubleNear(1e-9), after));
    }
}

TEST_F(GroundPlaneDrag, AnyGridWillDo)
{
    const SmartPtr<Part> selection = Pick(Part::RightEdge);
    QVxGroundPlaneStretcher stretcher(*this, selection.get());
    for (const auto& [grid, end] : {std::pair{0.1, 10.3}, {0., 10.3}, {3., 9.}}) { // 0.1 doesn't go into 10.3 exactly
        settings.minorGridSize = grid;
        SetExtents({-10, -10, 0}, {10, 10, 0});
        Drag(stretcher, {0, 0, 50}, {0.3, 0, 50});
        stretcher.EndDrag(nullptr);
        EXPECT_NEAR(settings.upperRight.x, end, 1e-9) << grid;
    }
    Drag(stretcher, {0, 0, 50}, {5, 0, 50}, PkGeVector3d::kXAxis); // along the plane
    EXPECT_NEAR(settings.upperRight.x, 9, 1e-9);
}

TEST_F(GroundPlaneDrag, TheTriadMovesTheOriginAlongItsAxes)
{
    CGUCSTriadNode triad({});
    const PkGePoint3d from(1, 2, 3), to(3.2, 5.4, 4.6);
    const struct
    {
        Triad::EHotZone zone;
        PkGeVector3d view;
        PkGePoint3d origin; // then
    } cases[] = {
        {Triad::DragY, {0, 0, -1}, {3, 2, 3}}, // in steps of 1
        {Triad::DragX, {0, 0, -1}, {1, 5, 3}},
        {Triad::RotateZ, {0, 1, 0}, {1, 2, 5}},
        {Triad::OriginSphere, {0, 0, -1}, {3.2, 5.4, 3}},
        {Triad::LabelX, {0, 0, -1}, {1, 2, 3}},
    };
    for (const auto& [zone, view, origin] : cases) {
        SCOPED_TRACE(zone);
        SetOrigin(from);
        const auto selection =
            MakeCounted<CGUCSTriadSelection>(VOxScenePath(), PkGePoint3d(), triad.GetDisplayList()->FindItem(zone));
        QVxGroundPlaneTriadMover mover(*this, selection.get());
        Drag(mover, from, to, view);
        mover.EndDrag(nullptr);
        EXPECT_TRUE(settings.originPoint.isEqualTo(origin)) << settings.originPoint.x << ' ' << settings.originPoint.y;
    }
}

TEST_F(GroundPlaneDrag, FiltersTellEdgesFromCorners)
{
    for (uint32_t item = 0; item <= Part::ItemCount; ++item) {
        const SmartPtr<VOxSelection> selection = Pick(item);
        const bool isEdge = item < 4, isCorner = item >= 4 && item < 8;
        EXPECT_EQ(QVxGroundPlaneBoundaryFilter(QVxGroundPlaneBoundaryFilter::Edges).Qualify(selection), isEdge);
        EXPECT_EQ(QVxGroundPlaneBoundaryFilter(QVxGroundPlaneBoundaryFilter::Corners).Qualify(selection), isCorner);
        QVxGroundPlaneBoundaryFilter any;
        EXPECT_EQ(any.Qualify(selection), isEdge || isCorner);
        any.SetActive(false);
        EXPECT_FALSE(any.Qualify(selection));
    }
}
