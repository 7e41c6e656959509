/*
 * Moves the camera so that what the user clicked becomes the centre of turning. A pixel goes first
 * through a pick with a broad filter; the picked point, or else the pixel's own place at the
 * camera's target distance, then becomes the camera's target. The navigation tool, if the view has
 * one, gets that same target as its pivot, so both ways of turning share one centre.
 */
#include "Command/Navigation/Rotate/RotationCenter.h"

#include "KU/SelectionFilter.h"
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
#include "VO/ZorloNavTool.h"

namespace {
// Selects along the pixel with one filter for all kinds of geometry and returns the first entry of
// the set, or null when nothing passed. The sorter gets the same point and the view's tolerance.
SmartPtr<VOxSelection> PickAt(VOxSceneView& view, CPoint pixel)
{
    ZOxSelectionFilter filter;
    filter.Add(MakeCounted<WUxPointFilter>(WUxPointFilter::OnActiveSketch | WUxPointFilter::ExceptProjected |
                                           WUxPointFilter::ExceptOfObject | WUxPointFilter::Cached));
    filter.Add(MakeCounted<QVxWorkpointFilter>());
    filter.Add(
        MakeCounted<QIxVertexFilter>(QIxVertexFilter::SurfaceBodies | QIxVertexFilter::SurfaceBodiesAmongOthers));
    filter.Add(MakeCounted<WUxCurveFilter>(WUxCurveFilter::AnyKind | WUxCurveFilter::OnActiveSketch |
                                           WUxCurveFilter::ExceptProjected | WUxCurveFilter::ExceptOfObject |
                                           WUxCurveFilter::Open));
    filter.Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::AnyCurve | QIxEdgeFilter::SurfaceBodies |
                                          QIxEdgeFilter::SurfaceBodiesAmongOthers));
    filter.Add(MakeCounted<QVxWorkaxisFilter>());
    filter.Add(MakeCounted<QVxWorkplaneFilter>());
    filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies |
                                          QIxFaceFilter::CompositeBodies));
    filter.Add(MakeCounted<YOxVertexFilter>());
    filter.Add(MakeCounted<YOxEdgeFilter>());
    filter.Add(MakeCounted<YOxFaceFilter>());
    filter.Add(MakeCounted<VOxCustomGraphicsFilter>());
    filter.Add(MakeCounted<QVxTSFaceFilter>());
    filter.Add(MakeCounted<QVxTSEdgeFilter>());
    filter.Add(MakeCounted<QVxTSVertexFilter>());

    const PkGePoint3d point = view.GetPointBefore(pixel);
    QVxSelectSorter sorter(point, view.GetToleranceFigurer());
    const auto found = MakeCounted<ZOxSelectionSet>();
    view.Select(point, found, &filter, &sorter);
    return found->IsEmpty() ? nullptr : VOxToSceneSelection(found->GetFirst());
}

void MoveTo(VOxSceneView& view, JOxWorldCamera& camera, CPoint pixel)
{
    // The closest point is taken through the net transform of the picked object before it is
    // compared with the camera's target.
    if (const SmartPtr<VOxSelection> picked = PickAt(view, pixel)) {
        const PkGePoint3d point = picked->NetXform() * picked->ClosestPoint();
        // A parallel camera is shifted by the way from its target to the point: from target (1, 0,
        // 0) to point (5, 2, 0) it moves by (4, 2, 0). A perspective one gets the new target
        // directly.
        if (camera.GetProjectionType() == JOxCamera::Perspective)
            camera.SetTarget(point, true);
        else
            camera.Dolly(point - camera.GetTarget());
    } else if (const JOxDrawTarget* target = view.GetGraphicsContext()->GetDrawTarget())
        camera.Dolly(target->DeviceToWorld({double(pixel.x), double(pixel.y), camera.GetDistance()}) -
                     camera.GetTarget());
}
} // namespace

void SetRotationCenter(VOxSceneView& view, CPoint pixel)
{
    JOxWorldCamera& camera = *view.GetGraphicsContext()->GetCamera();
    MoveTo(view, camera, pixel);
    // Read after the move, so the pivot is the new target. If nothing could be moved, it is the
    // old one.
    if (VOxZorloNavTool* tool = view.GetZorloNavTool())
        tool->SetPivotPoint(camera.GetTarget());
}
