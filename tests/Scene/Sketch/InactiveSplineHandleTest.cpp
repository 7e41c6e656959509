// Handles that splines show before they are bent there.
#include "Scene/Sketch/InactiveSplineHandle.h"
#include "PartScene.h"
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"
#include "Scene/Task/SketchTask.h"
#include "VOData/DisplayListItems.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Geometry3.h"
#include "ky/Sketch3d/Sketch3d.h"

namespace {
class InactiveSplineHandle : public PartScene
{
protected:
    InactiveSplineHandle()
    {
        AddBox({0, 0, 0}, 8, 6, 1);
        LookAlong({0, 0, -1}, {0, 1, 0});
        for (const TQuRef<KYxGeometry3>& feature : part->GetWorkFeatures())
            if (feature->GetName() == L"XY Plane")
                KYxPlanarSketch::Create(part, {.node = feature}, &sketch);
        fitPoint = sketch->NewPoint({4, 3});
        spline = sketch->NewGeometry<KYxSpline2>(L"Spline");
        spline->Define({sketch->NewPoint({1, 1}), fitPoint, sketch->NewPoint({7, 1})});
        handle = TQuNew<WUxInactiveSplineHandle>(database.TransientSegment(), spline, fitPoint);
        VOxDisplayList& list = *handle->GetDisplayList();
        list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine({{2, 3, 2}, {6, 3, 2}})));
        list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint({2, 3, 2})));
        list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint({6, 3, 2})));
        root->AddChild(handle);
    }

    SmartPtr<WUxInactiveSplineHandleSelection> Pick(const PkGePoint3d& point)
    {
        const SmartPtr<ZOxSelectionSet> candidates = PickAt(point);
        const QVxSketchTasksSelectSorter sorter(nullptr);
        SmartPtr<ZOxSelection> best;
        for (const SmartPtr<ZOxSelection>& each : candidates->GetSelections())
            if (!best || sorter.Compare(each, best))
                best = each;
        return DynamicCast<WUxInactiveSplineHandleSelection>(best);
    }

    TQuRef<KYxPlanarSketch> sketch;
    TQuRef<KYxPoint2> fitPoint;
    TQuRef<KYxSpline2> spline;
    TQuRef<WUxInactiveSplineHandle> handle;
};

TEST_F(InactiveSplineHandle, TellsItsPartsApart)
{
    EXPECT_FALSE(Pick({4, 3, 2})) << "no filter admits it";
    Accept<WUxInactiveSplineHandleFilter>();
    const struct
    {
        PkGePoint3d place;
        bool isStart, isEnd;
    } cases[] = {{{4, 3, 2}, false, false}, {{2, 3, 2}, true, false}, {{6, 3, 2}, false, true}};
    for (const auto& [place, isStart, isEnd] : cases) {
        const auto picked = Pick(place);
        ASSERT_TRUE(picked) << place.x;
        EXPECT_EQ(picked->IsStartPoint(), isStart) << place.x;
        EXPECT_EQ(picked->IsEndPoint(), isEnd) << place.x;
        EXPECT_EQ(picked->GetSpline(), spline);
        EXPECT_EQ(picked->GetPoint(), fitPoint);
        EXPECT_FALSE(picked->GetManipulator()->StartDrag(&context, place)) << "it only tells that it is there";
    }
    handle->GetDisplayList()->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint({4, 5, 2})));
    EXPECT_FALSE(Pick({2, 3, 2})->IsPoint()) << "another shape has no ends";
}
} // namespace
