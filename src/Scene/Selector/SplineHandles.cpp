/*
 * Turns picks and hovers into calls that add spline handles to a sketch node's display list or
 * clear that list. OnAccept takes a single selected item, finds the sketch around it and hands
 * over to the planar or the 3D Follow; an empty pick clears the node of the sketch under edit
 * instead. A picked spline gets its handles even while a command runs, but clearing waits until
 * the document's UI reports no command context. OnHover does nothing during a command and looks
 * for a planar sketch context alone. No state is kept here, since what is shown lives in the
 * nodes' display lists.
 */
#include "Scene/Selector/SplineHandles.h"

#include "KU/PathedObject.h"
#include "QvSrv/Selection/Sketch/Sketch3dCacheSelection.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

#include <algorithm>

namespace {
using Context = ZOxSceneDoc::ECommandContext;

template <class Spline, class Points> bool AddSplinesThrough(const Points& curves, QVxSketchNodeBase& node)
{
    // The loop does not stop at the first hit, because several splines can meet in one point and
    // each of them gets its handles.
    bool found = false;
    for (const auto& curve : curves)
        if (const auto spline = TQuRefCast<Spline>(curve)) {
            node.AddSplineHandlesToDisplayList(spline);
            found = true;
        }
    return found;
}

// Whether the dimension measures from one tip of a handle to the other.
template <class Handle, class Point, class Dimension> bool MeasuresHandle(const Dimension& dimension)
{
    const auto& ends = dimension.GetGeometries();
    // Unless there are exactly two geometries and both are points, second ends up null and the
    // search below is skipped.
    const auto first = ends.size() == 2 ? TQuRefCast<Point>(ends[0]) : nullptr;
    const auto second = first ? TQuRefCast<Point>(ends[1]) : nullptr;
    return second && std::ranges::any_of(first->GetCurveUses(), [&](const auto& curve) {
               const auto handle = TQuRefCast<Handle>(curve);
               // Both orders are compared, since the dimension may name the tips the other way
               // round than the handle does.
               return handle && ((handle->GetStartPoint() == first && handle->GetEndPoint() == second) ||
                                 (handle->GetStartPoint() == second && handle->GetEndPoint() == first));
           });
}

// The spline that the selected curve is, or that it bends.
TQuRef<KYxSpline2> FindSpline(const TQuRef<KYxCurve2>& curve)
{
    // A handle leads to its owner and another curve is tried itself, so the result is null for a
    // line or for a handle whose owner is no spline. The test of curve comes first so that
    // IsHandle() is not called on null.
    return TQuRefCast<KYxSpline2>(curve && curve->IsHandle() ? curve->GetOwner() : TQuRef<KYxGeometry2>(curve));
}

// More than a test: for a point on splines it also adds their handles to the node. False tells
// Follow to clear the list.
bool KeepsHandles(const WUxSketchSelection& selection, WUxSketchNode& node)
{
    if (const auto* point = dynamic_cast<const WUxPointSelection*>(&selection); point && point->GetPoint()) {
        const std::vector<TQuRef<KYxCurve2>> curves = point->GetPoint()->GetCurveUses();
        // A point on a spline adds handles and ends here. Otherwise the point may be the tip of a
        // handle, which adds nothing but keeps what is already shown.
        return AddSplinesThrough<KYxSpline2>(curves, node) ||
               std::ranges::any_of(curves, [](const auto& curve) { return bool(FindSpline(curve)); });
    }
    const auto* selected = dynamic_cast<const WUxDimensionSelection*>(&selection);
    const TQuRef<KYxDimensionConstraint2> dimension = selected ? selected->GetDimension() : nullptr;
    // A radius dimension is decided here by its first geometry and never reaches the distance
    // test. The check for empty has to precede front().
    if (const auto radius = TQuRefCast<KYxRadius2>(dimension))
        return !radius->GetGeometries().empty() && TQuRefCast<KYxArcHandle2>(radius->GetGeometries().front());
    const auto distance = TQuRefCast<KYxDistanceDimension2>(dimension);
    return distance && MeasuresHandle<KYxHandle2, KYxPoint2>(*distance);
}

void Follow(const WUxSketchSelection& selection, bool isIdle)
{
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(selection.GetSketch());
    // A sketch without a node, or a hidden one, is left alone: nothing is added and nothing
    // cleared.
    if (!node || !selection.GetSketch()->IsVisible())
        return;
    if (const auto* curve = dynamic_cast<const WUxCurveSelection*>(&selection)) {
        const TQuRef<KYxSpline2> spline = FindSpline(curve->GetCurve());
        // Clearing has to come before adding, or the picked spline would lose its handles too.
        // Outside a command just this spline's handles remain; inside one they join those already
        // listed.
        if (isIdle)
            node->RemoveSplineHandlesFromDisplayList();
        if (spline)
            node->AddSplineHandlesToDisplayList(spline);
    } else if (isIdle && !KeepsHandles(selection, *node))
        node->RemoveSplineHandlesFromDisplayList();
}

// Empty for other selections.
TQuRef<KYxConstraint3> GetConstraint3(const ZOxSelection& selection)
{
    const auto object = DynamicCast<KUxIDedObject>(selection.Target().Object());
    return object ? TQuRefCast<KYxConstraint3>(object->ObjectRef()) : nullptr;
}

// In which the selected thing lies; empty when it lies in none.
TQuRef<KYxSketch3d> GetSketch3dAround(const ZOxSelection& selection)
{
    // A constraint is asked for its sketch first, and its answer stands even when that is null.
    if (const TQuRef<KYxConstraint3> constraint = GetConstraint3(selection))
        return constraint->GetSketch3d();
    const auto* geometry = dynamic_cast<const J4xSketch3dSelection*>(&selection);
    return geometry ? geometry->GetSketch3d() : nullptr;
}

bool KeepsHandles(const ZOxSelection& selection, J4xSketch3dNode& node)
{
    if (const TQuRef<KYxConstraint3> constraint = GetConstraint3(selection)) {
        const auto distance = TQuRefCast<KYxDistanceDimension3>(constraint);
        return distance && MeasuresHandle<KYxHandle3, KYxPoint3>(*distance);
    }
    // Splines do not get this far from Follow, which adds them beforehand. A picked handle keeps
    // the list as it is.
    if (const auto* selected = dynamic_cast<const J4xCurveSelection*>(&selection))
        return selected->GetCurve() && selected->GetCurve()->IsHandle();
    const auto* point = dynamic_cast<const J4xPointSelection*>(&selection);
    if (!point || !point->GetPoint())
        return false;
    // The returned flag is not needed, as the search below looks for splines again, together with
    // handles that end in the point.
    AddSplinesThrough<KYxSpline3>(point->GetPoint()->GetCurveUses(), node);
    return std::ranges::any_of(point->GetPoint()->GetCurveUses(),
                               [](const auto& curve) { return curve->IsHandle() || TQuRefCast<KYxSpline3>(curve); });
}

void Follow(const ZOxSelection& selection, const TQuRef<KYxSketch3d>& sketch, bool isIdle)
{
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<J4xSketch3dNode>(sketch);
    if (!node || !sketch->IsVisible())
        return;
    const auto* curve = dynamic_cast<const J4xCurveSelection*>(&selection);
    // The list is not cleared before a spline is added here, so handles that are already listed
    // stay.
    if (const auto spline = curve ? TQuRefCast<KYxSpline3>(curve->GetCurve()) : nullptr)
        node->AddSplineHandlesToDisplayList(spline);
    else if (isIdle && !KeepsHandles(selection, *node))
        node->RemoveSplineHandlesFromDisplayList();
}

TQuRef<QVxSketchNodeBase> FindEditedNode(ZOxSceneDoc& document, std::initializer_list<Context> kinds)
{
    ZOxSceneDoc* edited = KAxDocUtil::GetServerDocument(&document);
    // The order of kinds is the order of precedence: the first active context decides, even if no
    // node is found for its object.
    for (const Context kind : kinds)
        if (const QVxCommandCtx* context = edited ? edited->FindActiveContext(kind) : nullptr)
            return VOxDataUtil::GetSceneTagMap().GetScene<QVxSketchNodeBase>(context->GetEditedObject());
    return {};
}
} // namespace

void QVxSplineHandles::OnAccept(ZOxSceneDoc& document, const ZOxSelectionSet::List& selected, bool isPickEmpty)
{
    const bool isIdle = !document.UI()->IsCommandContext();
    if (selected.size() == 1) {
        // A cached selection leaves the handles as they are.
        if (dynamic_cast<const QVxCachedSelInterface*>(selected.front().get()))
            return;
        if (const auto* inPlane = dynamic_cast<const WUxSketchSelection*>(selected.front().get()))
            Follow(*inPlane, isIdle);
        else if (const TQuRef<KYxSketch3d> inSpace = GetSketch3dAround(*selected.front()))
            Follow(*selected.front(), inSpace, isIdle);
    } else if (isPickEmpty && isIdle)
        if (const auto node = FindEditedNode(document, {Context::Sketch, Context::Sketch3d}))
            node->RemoveSplineHandlesFromDisplayList();
}

void QVxSplineHandles::OnHover(ZOxSceneDoc& document, const ZOxSelectionSet& selected,
                               const ZOxSelectionSet& candidates)
{
    const TQuRef<QVxSketchNodeBase> node =
        document.UI()->IsCommandContext() ? nullptr : FindEditedNode(document, {Context::Sketch});
    if (!node)
        return;
    // While something is still selected, moving the cursor into empty space leaves the handles up.
    if (selected.IsEmpty() && candidates.IsEmpty())
        node->RemoveSplineHandlesFromDisplayList();
    const auto* curve =
        candidates.GetCount() == 1 ? dynamic_cast<const WUxCurveSelection*>(candidates.GetFirst().get()) : nullptr;
    // This is a plain cast and not FindSpline, so hovering over a handle does not bring up its
    // owner.
    const auto spline = curve ? TQuRefCast<KYxSpline2>(curve->GetCurve()) : nullptr;
    if (spline && curve->GetSketch()->IsVisible())
        node->AddSplineHandlesToDisplayList(spline);
}
