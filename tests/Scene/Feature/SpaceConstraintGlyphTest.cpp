// The glyphs that a space sketch shows of its constraints.
#include "PickBench.h"
#include "QvSrv/Constraint/Util.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"
#include "Scene/Feature/ConstraintBoxManipulator.h"
#include "Scene/Feature/GeoConstraintSelection.h"
#include "Util/ConstraintBarUIUtil.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/ChangeRequest.h"

namespace {
using Type = KYxConstraint3;

// A line along the x axis, another that stands upon its end at a right angle, and a point in the middle of the first.
class SpaceConstraintGlyphTest : public PickBench
{
protected:
    // The lines share the corner point, so they meet without a constraint. The last point lies at
    // (2, 0, 0), halfway between 0 and 4, and fits the midpoint constraint without being moved.
    SpaceConstraintGlyphTest()
    {
        QIxPartNode::Create(part, *document->GetSceneRoot());
        const auto corner = sketch->NewPoint({4, 0, 0});
        line = sketch->NewLine(sketch->NewPoint({0, 0, 0}), corner);
        upright = sketch->NewLine(corner, sketch->NewPoint({4, 3, 0}));
        along = Bind(Type::ParallelToX, {line});
        perpendicular = Bind(Type::Perpendicular, {line, upright});
        inMiddle = Bind(Type::MidPoint, {sketch->NewPoint({2, 0, 0}), line});
        sketch->SetFlag(KYxSketch3d::Edited);
    }

    TQuRef<KYxConstraint3> Bind(Type::Constraint3Type type, const std::vector<TQuRef<KYxGeometry3>>& geometries)
    {
        TQuRef<KYxConstraint3> constraint;
        EXPECT_TRUE(sketch->NewConstraint(type, geometries, &constraint).IsOk());
        return constraint;
    }

    // Asks for a bar at each geometry without checking first whether it has anything to show.
    void Show()
    {
        std::vector<TQuRef<KYxAttribute>> added;
        for (const TQuRef<KYxGeometry3>& geometry : sketch->GetGeometries())
            QVxConstraintBarUIUtil::AddShowConstraintBoxAttr(geometry, sketch, &document->GetTQuDb().TransientSegment(),
                                                             added);
        Update();
    }
    void Update()
    {
        VOxDataUtil::GetSceneTagMap().GetScene<QIxPartNode>(part)->Update();
        qvsrv::QVxUtil::UpdateScene(sketch);
    }

    // The glyph of the constraint, or the grip of the bar beside the geometry; null when it isn't shown.
    SmartPtr<QVxGeoConstraintSelection> Glyph(const TQuRef<KYxConstraint3>& constraint,
                                              const TQuRef<KYxGeometry3>& geometry = {})
    {
        const auto node = VOxDataUtil::GetSceneTagMap().GetScene<J4xSketch3dNode>(sketch);
        VOxScenePath path;
        path.Push(document->GetSceneRoot());
        path.Push(VOxDataUtil::GetSceneTagMap().GetScene<QIxPartNode>(part));
        path.Push(node);
        SmartPtr<QVxGeoConstraintSelection> found;
        const std::function<void(const VOxDisplayList&)> search = [&](const VOxDisplayList& list) {
            for (const TQuRef<VOxDisplayListItem>& item : list) {
                if (const auto inner = TQuRefCast<VOxDisplayList>(item))
                    search(*inner);
                const auto proxy = DynamicCast<QVxGeoConstraint3ModelProxy>(item->GetModelProxy());
                // The geometry is compared even when it is empty. A call without one therefore
                // finds glyphs that belong to no single geometry, such as that of the right angle;
                // the glyph of a constraint on one line needs the line as well.
                if (found || !proxy || proxy->GetConstraint() != constraint || proxy->GetGeometry() != geometry)
                    continue;
                found = MakeCounted<QVxGeoConstraintSelection>(proxy, path, PkGePoint3d());
                found->SetManipulator(std::make_unique<QVxConstraintBoxManipulator>(item, found.get()));
            }
        };
        search(*node->GetDisplayList());
        return found;
    }

    // The transform two owners above the item carries the place of the bar. Added to the origin,
    // its translation can be compared with points of the sketch.
    static PkGePoint3d PlaceOf(const SmartPtr<QVxGeoConstraintSelection>& glyph)
    {
        return PkGePoint3d::kOrigin +
               glyph->GetModelProxy()->GetDisplayListItem()->GetOwner()->GetOwner()->GetTransform().translation();
    }
    // One press, one step and a release, with rays that look down from 10 above the two points.
    // The view's context is handed along, as the limit on how far a bar may go depends on the size
    // of the view.
    void Drag(const SmartPtr<QVxGeoConstraintSelection>& glyph, const PkGePoint3d& from, const PkGePoint3d& to)
    {
        VOxManipulator* manipulator = glyph->GetManipulator();
        const PkGeLine3d start(from + PkGeVector3d{0, 0, 10}, {0, 0, -1}), end(to + PkGeVector3d{0, 0, 10}, {0, 0, -1});
        EXPECT_TRUE(manipulator->StartDrag(view->GetGraphicsContext(), start));
        EXPECT_TRUE(manipulator->Drag(view->GetGraphicsContext(), start, end));
        EXPECT_TRUE(manipulator->EndDrag(view->GetGraphicsContext()));
        Update();
    }

    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    // Has to stay below part: members are initialized in the order of their declaration, and the
    // sketch is created in the part.
    TQuRef<KYxSketch3d> sketch = KYxSketch3d::Create(part);
    TQuRef<KYxLine3> line, upright;
    TQuRef<KYxConstraint3> along, perpendicular, inMiddle;
};
} // namespace

TEST_F(SpaceConstraintGlyphTest, AllAreShownOrNone)
{
    // Asks whether all constraints are in the given state. Both answers are checked each time,
    // because with some bars open and others closed neither is true, as at the end of this test.
    const auto isAll = [&](bool show) { return QVxConstraintBarUIUtil::AllConstraintsShowHide(sketch, show); };
    Update();
    EXPECT_TRUE(isAll(false) && !isAll(true));
    EXPECT_TRUE(QVxConstraintBarUIUtil::HasBoxToShow(line));
    Show();
    EXPECT_TRUE(isAll(true) && !isAll(false));
    EXPECT_FALSE(QVxConstraintBarUIUtil::HasBoxToShow(line));
    // Midpoints and shared ends are shown as dots and not as boxes in a bar. The start of the line
    // is bound to nothing, so it has none.
    EXPECT_TRUE(TQu::FindAttribute<QVxShowCoincidentDotAttr>(*line)) << "in its middle";
    EXPECT_TRUE(TQu::FindAttribute<QVxShowCoincidentDotAttr>(*line->GetEndPoint())) << "where the lines meet";
    EXPECT_FALSE(TQu::FindAttribute<QVxShowCoincidentDotAttr>(*line->GetStartPoint()));

    const auto grip = Glyph({}, line);
    ASSERT_TRUE(grip && grip->CanDelete());
    SmartPtr<ZOxChangeRequest> request;
    // The status isn't looked at here; the request is tested for null before it is used.
    grip->Delete(request);
    ASSERT_TRUE(request && document->ProcessChangeRequest(*request).IsOk());
    EXPECT_FALSE(Glyph(along, line)) << "its bar is closed";
    EXPECT_TRUE(Glyph(perpendicular)) << "which stands elsewhere";
    EXPECT_FALSE(isAll(true) || isAll(false));
}

TEST_F(SpaceConstraintGlyphTest, LeavesDeletingToCommands)
{
    Show();
    const auto glyph = Glyph(along, line);
    ASSERT_TRUE(glyph);
    SmartPtr<ZOxChangeRequest> request;
    EXPECT_TRUE(glyph->CanDelete());
    EXPECT_TRUE(glyph->Delete(request).IsOk());
    // Deleting succeeds but leaves no request, unlike in a planar sketch. Callers can't take
    // success to mean that there is something to process.
    EXPECT_FALSE(request);
}

TEST_F(SpaceConstraintGlyphTest, BarsSlideAlongTheirLineOrStayNearTheirPoint)
{
    Show();
    // The line runs along the x axis, so the step of 1 in y is dropped and the bar comes to x = 3.
    Drag(Glyph(along, line), {2, 0, 0}, {3, 1, 0});
    EXPECT_TRUE(PlaceOf(Glyph(along, line)).isEqualTo({3, 0, 0}));
    // Six further would be x = 9, but the line ends at 4.
    Drag(Glyph(along, line), {3, 0, 0}, {9, 1, 0});
    EXPECT_TRUE(PlaceOf(Glyph(along, line)).isEqualTo({4, 0, 0})) << "it ends there";

    // This bar belongs to the point where the lines meet and has no line to follow, so it takes
    // the step in both directions.
    Drag(Glyph(perpendicular), {4, 0, 0}, {5, 1, 0});
    EXPECT_TRUE(PlaceOf(Glyph(perpendicular)).isEqualTo({5, 1, 0}));
    // Asks for a step of 30 in x. The bar stood at x = 5 and gets 8 further, to 13.
    Drag(Glyph(perpendicular), {4, 0, 0}, {34, 0, 0});
    EXPECT_NEAR(PlaceOf(Glyph(perpendicular)).x, 5 + 8, 0.01) << "a tenth of the view is 8 cm";
}
