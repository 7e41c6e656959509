/*
 * Checks how picked edges, faces, work planes and sketch geometry are turned into origins. The
 * fixture builds a plate through scripted commands and picks in the view that these open. An
 * inference engine is set up with flags or a mode, an adjustor passes it to the view's selection,
 * and the candidates come back already converted. The first of them is written out as text, which
 * the tables of cases compare. The adjustor is given the engine's address, so the engine has to
 * live as long as the adjustor does.
 */
#include "Bench.h"
#include "Interfaces/TweakOriginInferenceEngine.h"
#include "KU/SelectionFilter.h"
#include "Scene/Origin/OriginSelectorBase.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Selector/SelectSorter.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

#include <gmock/gmock.h>

namespace {
// A plate with a hole, seen from above.
class OriginInference : public testing::Test
{
protected:
    OriginInference()
    {
        // The plate reaches from the origin to (8, 6, 1), and the hole of radius 1 stands at (6,
        // 3). Window size and view are fixed here because places are turned into pixels later.
        bench.Play({"part", "box 0 0 0  8 6 1", "cylinder 6 3 0 1 1 cut", "size 960 600", "view top"});
        view = VOxSceneUtil::GetActiveView();
    }

    // Picks as the mouse would: the point is projected to the screen, cut to a whole pixel and
    // taken back to a point in front of the scene, from which the selection starts. The filter has
    // one item and is new each time, so picks don't affect one another.
    template <class Filter> SmartPtr<ZOxSelectionSet> PickAt(const PkGePoint3d& point, ZOxSelectAdjustor* adjustor)
    {
        ZOxSelectionFilter filter;
        filter.Add(MakeCounted<Filter>());
        const PkGePoint3d pixel = view->GetGraphicsContext()->GetDrawTarget()->WorldToDevice(point);
        const auto candidates = MakeCounted<ZOxSelectionSet>();
        const PkGePoint3d before = view->GetPointBefore({static_cast<int>(pixel.x), static_cast<int>(pixel.y)});
        QVxSelectSorter sorter(before, view->GetToleranceFigurer());
        view->Select(before, candidates, &filter, &sorter, adjustor);
        return candidates;
    }

    // What the first candidate is, with its origin when it has one.
    static std::string Describe(const SmartPtr<ZOxSelectionSet>& candidates)
    {
        // The snapped point and the axis point are written only when they are set, so their
        // absence can be tested as well. The stream rounds to six significant digits: 3.9999999
        // comes out as 4, but a zero that is off by 1e-12 would still show.
        if (candidates->IsEmpty())
            return "nothing";
        const SmartPtr<ZOxSelection> first = candidates->GetFirst();
        const std::wstring kind = first->Dump_Name().front();
        std::ostringstream text;
        text << std::string(kind.begin(), kind.end());
        if (const auto* origin = dynamic_cast<const QVxOriginSelectionInterface*>(first.get())) {
            if (const auto& snapped = origin->PickPoint())
                text << " at " << snapped->x << " " << snapped->y << " " << snapped->z;
            if (const auto& axis = origin->AxisPoint())
                text << " about " << axis->x << " " << axis->y << " " << axis->z;
        }
        return text.str();
    }

    Bench bench;
    VOxSceneView* view;
};
} // namespace

TEST_F(OriginInference, PicksBecomeOriginsByTheirKind)
{
    // The first three are on the top edge from (0, 0, 1) to (8, 0, 1): its end, its middle and a
    // place where nothing snaps. The last is on the top face, clear of the hole.
    const PkGePoint3d corner{0, 0, 1}, middle{4, 0, 1}, quarter{2, 0, 1}, inside{2, 3, 1};
    using Engine = QVxOriginInferenceEngine;
    // An origin arises only if the flag for its kind is set. With the flag for edges alone a face
    // stays a plain face, and without flags an edge stays an edge. Only the end and the middle of
    // the edge give a point.
    const struct
    {
        uint32_t kinds;
        bool isEdge;
        PkGePoint3d place;
        std::string origin;
    } cases[] = {
        {Engine::PartEdges, true, quarter, "origin on edge"},
        {Engine::PartEdges, true, middle, "origin on edge at 4 0 1"},
        {Engine::PartEdges, true, corner, "origin on edge at 0 0 1"},
        {Engine::PartFaces, false, inside, "origin on face"},
        {Engine::PartEdges, false, inside, "face"},
        {0, true, quarter, "edge"},
    };
    for (const auto& [kinds, isEdge, place, origin] : cases) {
        // New for each case, so that no flag is left over from the one before.
        Engine engine;
        engine.SetFlag(kinds);
        QVxOriginAdjustor adjustor(&engine);
        EXPECT_EQ(Describe(isEdge ? PickAt<QIxEdgeFilter>(place, &adjustor) : PickAt<QIxFaceFilter>(place, &adjustor)),
                  origin);
    }
}

TEST_F(OriginInference, WorkFeaturesGiveDirectionsAndPointsNothing)
{
    // The click lands on the top face at z = 1, and the plane is made 1 cm above it. That is why
    // the pick below is at z = 2.
    bench.Play({"command ID_CG_OFFSET_PLANE", "click at 2 3 1", "type 1 cm", "key Enter"});
    QVxOriginInferenceEngine engine;
    engine.SetFlag(QVxOriginInferenceEngine::WorkPlanes | QVxOriginInferenceEngine::WorkPoints);
    QVxOriginAdjustor adjustor(&engine);
    const auto planes = PickAt<QVxWorkplaneFilter>({2, 3, 2}, &adjustor);
    const auto normal = DynamicCast<QVxWorkPlaneNormalSelection>(planes->GetFirst());
    // Has to stop the test on failure, because the selection is dereferenced next.
    ASSERT_TRUE(normal);
    EXPECT_TRUE(normal->GetVector().isEqualTo({0, 0, 1}));
    EXPECT_TRUE(normal->Direction().isParallelTo({0, 0, 1}));
}

TEST_F(OriginInference, CtrlSlidesAnOriginAlongWhatWasDrawn)
{
    // The engine leaves it to an override to make the selection for sketch geometry; this one
    // hands on the sketch, the geometry, the path and the picked point unchanged.
    struct Engine : QVxOriginInferenceEngine
    {
        SmartPtr<WUxOriginSketchGeomSelectionBase>
        MakeSketchGeomSelection(const WUxSketchGeomSelection& pick) const override
        {
            return MakeCounted<WUxOriginSketchGeomSelectionBase>(pick.GetSketch(), pick.GetSketchGeomOccGeom(),
                                                                 pick.GetPath(), pick.ClosestPoint());
        }
    } engine;
    // The using lines make the base's constructor and GetClosestPoint callable from the test. It
    // is built with two null pointers, as nothing but that method is called on it.
    struct Target : QVxOriginSelectorTarget
    {
        using QVxOriginSelectorTarget::GetClosestPoint;
        using QVxOriginSelectorTarget::QVxOriginSelectorTarget;
    } target(nullptr, nullptr);
    engine.SetFlag(QVxOriginInferenceEngine::SketchGeometry);
    QVxOriginAdjustor adjustor(&engine);

    // Everything drawn lies beside the plate, so the plate can't get in the way of the picks.
    bench.Play({"sketch \"XY Plane\"", "line 0 -1  4 -1", "circle 10 1  1", "point 3 -2"});
    // On the line from (0, -1) to (4, -1) the cursor is dropped square onto it: (3, -3) gives (3,
    // -1). Beyond its end the end is taken, so (9, 4) gives (4, -1) and not (9, -1). With the
    // circle the place under the cursor comes back as it is, and a point stays where it was drawn.
    const struct
    {
        bool isPoint;
        PkGePoint3d place;
        std::string origin;
        PkGePoint3d cursor, slid;
    } cases[] = {
        {false, {1, -1, 0}, "origin in sketch", {3, -3, 0}, {3, -1, 0}},
        {false, {2, -1, 0}, "origin in sketch at 2 -1 0", {9, 4, 0}, {4, -1, 0}},
        {false, {11, 1, 0}, "origin in sketch", {10.5, 1, 0}, {10.5, 1, 0}},
        {true, {3, -2, 0}, "origin in sketch at 3 -2 0", {8, 8, 0}, {3, -2, 0}},
    };
    for (const auto& [isPoint, place, origin, cursor, slid] : cases) {
        const auto candidates =
            isPoint ? PickAt<WUxPointFilter>(place, &adjustor) : PickAt<WUxCurveFilter>(place, &adjustor);
        ASSERT_EQ(Describe(candidates), origin);
        const PkGePoint3d pixel = view->GetGraphicsContext()->GetDrawTarget()->WorldToDevice(cursor);
        const PkGePoint3d point = target.GetClosestPoint(VOxToSceneSelection(candidates->GetFirst()),
                                                         {int(std::lround(pixel.x)), int(std::lround(pixel.y))}, view);
        // The cursor was rounded to whole pixels, so the result can't be exact.
        EXPECT_LT(point.distanceTo(slid), 0.02) << point.x << " " << point.y << " " << point.z;
    }
}

TEST_F(OriginInference, TweaksShowAndPlaceOriginsByTheirMode)
{
    QVxSelectorState owner;
    const PkGePoint3d middle{4, 0, 1}, quarter{2, 0, 1}, onHole{7, 3, 1};
    using Engine = QVxTweakOriginInferenceEngine;
    // The point handed in becomes the origin, and the geometry supplies only the axis point: the
    // middle of the edge, or the centre (6, 3, 1) for a place on the rim. At the quarter nothing
    // snaps, so neither of the two is shown.
    const auto useAxis = [](Engine& engine) { engine.UseAxisPointMode({9, 9, 9}); };
    const struct
    {
        std::function<void(Engine&)> setUp;
        PkGePoint3d place;
        std::string origin;
    } cases[] = {
        {&Engine::UseSnapPointMode, middle, "tweaked edge at 4 0 1"},
        {&Engine::UseGeometryOnlyMode, middle, "tweaked edge"},
        {useAxis, middle, "tweaked edge at 9 9 9 about 4 0 1"},
        {useAxis, quarter, "tweaked edge"},
        {useAxis, onHole, "tweaked edge at 9 9 9 about 6 3 1"},
    };
    for (const auto& [setUp, place, origin] : cases) {
        Engine engine(&owner);
        engine.EnableFaceAndEdgeInference();
        setUp(engine);
        QVxOriginAdjustor adjustor(&engine);
        EXPECT_EQ(Describe(PickAt<QIxEdgeFilter>(place, &adjustor)), origin);
    }

    // Without edge inference enabled, a picked edge is dropped altogether. The fallback lets it
    // through as an ordinary edge, and the adjustor sees this change because it works on the same
    // engine.
    Engine onlyFaces(&owner);
    QVxOriginAdjustor adjustor(&onlyFaces);
    EXPECT_EQ(Describe(PickAt<QIxEdgeFilter>(quarter, &adjustor)), "nothing");
    onlyFaces.EnableSelectionFallback();
    EXPECT_EQ(Describe(PickAt<QIxEdgeFilter>(quarter, &adjustor)), "edge");
}

// A step may be activated again while it runs.
TEST_F(OriginInference, ForcedHighlightsEndWithTheStep)
{
    ZOxSelectionPreferences* preferences = KAxUtil::GetPreferences()->GetSelectionPreferences();
    // The step forces highlighting on and must give back what was set before. False is the telling
    // case: if a second activation stored the forced value as the user's, true would come back.
    for (const bool usersChoice : {false, true}) {
        preferences->SetEnablePrehighlight(usersChoice);
        bench.Play({"text Origin edges"});
        EXPECT_TRUE(preferences->GetEnablePrehighlight());
        bench.Play({"command ID_CG_OFFSET_PLANE", "key Esc", "key Esc"});
        EXPECT_EQ(preferences->GetEnablePrehighlight(), usersChoice);
    }
}
