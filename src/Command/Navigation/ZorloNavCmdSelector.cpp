/*
 * Picks the model point nearest to the user's aim for a navigation tool. InitFilters must run
 * before Select, because it fills the filter that each pick uses. Select works out where the pick
 * starts, collects sorted candidates from the view and turns the first into a point. It returns
 * false, with the result untouched, when nothing usable is hit.
 */
#include "Command/Navigation/ZorloNavCmdSelector.h"

#include "KU/SelectionSet.h"
#include "Scene/Mesh/TSFilter.h"
#include "Scene/Part/Collector/GeometryFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Selector/SelectSorter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Special/CustomGraphicsFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "VO/SceneView.h"
#include "VOData/Selection.h"

void QVxZorloNavCmdSelector::InitFilters()
{
    constexpr uint32_t kVertices = 10, kEdges = 0x57, kFaces = 0x1BF; // of every kind of body
    constexpr uint32_t kCurves = 0x1F;                                // of every kind
    // Clearing first lets the method be called again without doubling the filters.
    m_filter.Clear();
    m_filter.Add(MakeCounted<WUxPointFilter>(WUxPointFilter::Cached));
    m_filter.Add(MakeCounted<QVxWorkpointFilter>());
    m_filter.Add(MakeCounted<QIxVertexFilter>(kVertices));
    m_filter.Add(MakeCounted<YOxVertexFilter>());
    m_filter.Add(MakeCounted<WUxCurveFilter>(kCurves));
    m_filter.Add(MakeCounted<QIxEdgeFilter>(kEdges));
    m_filter.Add(MakeCounted<YOxEdgeFilter>());
    m_filter.Add(MakeCounted<QVxWorkaxisFilter>());
    m_filter.Add(MakeCounted<QVxWorkplaneFilter>());
    m_filter.Add(MakeCounted<QIxFaceFilter>(kFaces));
    m_filter.Add(MakeCounted<YOxFaceFilter>());
    m_filter.Add(MakeCounted<QVxTSFaceFilter>());
    m_filter.Add(MakeCounted<VOxCustomGraphicsFilter>());
}

bool QVxZorloNavCmdSelector::Select(VOxSceneView* view, const PkGePoint3d& start, const PkGeVector3d& direction,
                                    PkGePoint3d& found)
{
    const JOxWorldCamera& camera = *view->GetGraphicsContext()->GetCamera();
    PkGePoint3d point = start;
    // In perspective the pick starts at the eye, moved along the ray to the near limit. With the
    // eye at the origin, direction (0, 0, -2) and a near limit of -5, it starts at (0, 0, -5).
    // Other projections use the given start.
    if (camera.GetProjectionType() == JOxCamera::Perspective) {
        double nearest, farthest;
        camera.GetDepthLimits(nearest, farthest);
        point = camera.GetPosition() + direction.normal() * std::abs(nearest);
    }

    QVxSelectSorter sorter;
    // The sorter keeps the caller's start, not the moved point.
    sorter.SetViewpoint(start, view->GetToleranceFigurer());
    const auto candidates = MakeCounted<ZOxSelectionSet>();
    // The flag must be reset right after the pick, before any of the returns below.
    view->SelectAndIgnoreInteraction(true);
    view->Select(point, candidates, &m_filter, &sorter, nullptr, {.depth = 0, .isSorted = true});
    view->SelectAndIgnoreInteraction(false);
    if (candidates->IsEmpty())
        return false;
    const SmartPtr<VOxSelection> first = VOxToSceneSelection(candidates->GetSelections().front());
    if (!first)
        return false;
    // ClosestPoint is multiplied by the selection's net transform before it is handed out.
    found = first->NetXform() * first->ClosestPoint();
    return true;
}
