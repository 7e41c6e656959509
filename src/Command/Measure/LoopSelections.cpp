// Lets a pick stand for the loops and areas to which it belongs.
#include "Command/Measure/SceneDocUI.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvSrv/Selection/Sketch/SketchLoopSelection.h"
#include "QvSrv/Selection/ViewTypeSelection.h"
#include "Scene/Part/Collector/LoopSelection.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Sketch/ProfileUtil.h"

#include <algorithm>

namespace {
// --- Of bodies -------------------------------------------------------------------------------------------------------

double DistanceTo(const PkGePoint3d& point, const VYxLOOP& loop)
{
    // A loop without edges keeps this largest value and therefore sorts to the front in FindLoops.
    double distance = std::numeric_limits<double>::max();
    for (const VYxEDGE& edge : vyx::get_all_edges(loop))
        distance = std::min(distance, vyx::make_curve3d(edge)->closestPointTo(point).distanceTo(point));
    return distance;
}

// The nearest one last.
std::vector<VYxLOOP> FindLoops(const VYxENTITY& entity, const PkGePoint3d& point)
{
    std::vector<VYxLOOP> loops = vyx::get_all_loops(entity);
    // Distances of 5, 1 and 3 come out as 5, 3, 1, and loops equally far away keep their order.
    // The loops are inserted in this order, so the nearest one goes in last.
    std::ranges::stable_sort(loops, std::greater(), [&](const VYxLOOP& loop) { return DistanceTo(point, loop); });
    return loops;
}

// Those that run along the edge, or around the face.
std::vector<SmartPtr<VOxSelection>> MakeBodyLoops(const SmartPtr<VOxSelection>& pick)
{
    std::vector<SmartPtr<VOxSelection>> loops;
    if (const auto part = DynamicCast<QIxBodyNodeSelection>(pick); part && part->GetBodyNode()) {
        const JAxGUID view = part->SpecialDisplayFilter();
        // A pick with a special display filter gives loops that carry the same filter; the default
        // GUID stands for no filter.
        for (const VYxLOOP& loop : FindLoops(part->GetEntity(), part->ClosestPoint()))
            if (view == JAxGUID())
                loops.push_back(
                    MakeCounted<QIxLoopSelection>(part->GetBodyNode(), loop, part->GetPath(), part->ClosestPoint()));
            else
                loops.push_back(MakeCounted<QIxViewTypeLoopSelection>(view, part->GetBodyNode(), loop, part->GetPath(),
                                                                      part->ClosestPoint()));
    }
    if (const auto collected = DynamicCast<YOxBodyNodeSelection>(pick))
        for (const VYxLOOP& loop : FindLoops(collected->GetEntity(), collected->ClosestPoint()))
            loops.push_back(MakeCounted<YOxLoopSelection>(collected->GetBodyNode(), loop, collected->GetPath(),
                                                          collected->ClosestPoint()));
    return loops;
}

// --- Of sketches -----------------------------------------------------------------------------------------------------

// Which of them pass where the curve was picked.
QVxSceneDocUI::Loops TakePicked(const QVxSceneDocUI::Loops& loops, const WUxCurveSelection& pick)
{
    const KYxSketchOccGeom& curve = pick.GetSketchGeomOccGeom();
    const PkGePoint3d point = curve.GetTransform() * pick.ClosestPoint();
    QVxSceneDocUI::Loops picked;
    std::ranges::copy_if(loops, std::back_inserter(picked),
                         [&](const KYxLoopPtr& loop) { return loop->Passes(curve, point); });
    return picked;
}

// Where a curve goes on clearly only at one end, and branches at the other: it and its neighbour.
KYxLoopPtr FindPair(const WUxCurveSelection& pick)
{
    const auto isUsable = [](const TQuRef<KYxCurve2>& curve) {
        return curve && curve->IsOpen() && !curve->IsGeomFlagOn(KYxGeometry2::Construction);
    };
    const TQuRef<KYxCurve2> curve = pick.GetCurve();
    if (!isUsable(curve))
        return nullptr;
    // These count the curves that use each end point. With 3 at the start and 2 at the end, the
    // pair is joined at the end; with 2 and 3, at the start. Counts such as 2 and 2, 3 and 3 or 1
    // and 2 give no pair.
    const size_t atStart = curve->GetStartPoint()->GetCurveUses().size(),
                 atEnd = curve->GetEndPoint()->GetCurveUses().size();
    const bool isAtEnd = atStart > 2 && atEnd == 2;
    if (!isAtEnd && !(atStart == 2 && atEnd > 2))
        return nullptr;
    const TQuRef<KYxPoint2> shared = isAtEnd ? curve->GetEndPoint() : curve->GetStartPoint();
    const std::vector<TQuRef<KYxCurve2>> uses = shared->GetCurveUses();
    // The shared point has exactly two uses, and the comparison serves as the index: if the first
    // use is the picked curve, it is true and takes entry 1, else entry 0.
    const TQuRef<KYxCurve2> next = uses[uses.front() == curve];
    // The neighbour must have the shared point as one of its ends, and its two ends must differ,
    // or the direction of travel would be unclear.
    if (!isUsable(next) || next->GetStartPoint() == next->GetEndPoint() ||
        (next->GetStartPoint() != shared && next->GetEndPoint() != shared))
        return nullptr;

    // Runs along a curve from the given end to the other one; isForward is false if that goes
    // against the curve's own direction.
    const auto along = [&](const TQuRef<KYxCurve2>& passed, const TQuRef<KYxPoint2>& start) {
        const KYxSketchOccPath& path = pick.GetSketchGeomOccGeom().GetSketchOccPath();
        const bool isForward = passed->GetStartPoint() == start;
        const TQuRef<KYxPoint2> end = isForward ? passed->GetEndPoint() : passed->GetStartPoint();
        return KYxCurve2Traversal(KYxICurve2(KYxSketchOccGeom(passed, path)), KYxIPoint2(KYxSketchOccGeom(start, path)),
                                  KYxIPoint2(KYxSketchOccGeom(end, path)), isForward);
    };
    // The path starts at the branching end, follows the picked curve to the shared point and goes
    // on along the neighbour.
    const TQuRef<KYxPoint2> first = isAtEnd ? curve->GetStartPoint() : curve->GetEndPoint();
    return std::make_shared<const KYxLoop>(std::vector{along(curve, first), along(next, shared)}, false);
}
} // namespace

bool QVxSceneDocUI::IsClosedEdge(const SmartPtr<VOxSelection>& edge)
{
    const auto geometry = DynamicCast<QVxGeometrySelection>(edge);
    // This owns the geometry that curve points into, so it has to live until the answer is given.
    // A pick without curve geometry counts as not closed.
    const std::unique_ptr<PkGeEntity3d> form = geometry ? geometry->AllocPkGeRep() : nullptr;
    const auto* curve = dynamic_cast<const PkGeCurve3d*>(form.get());
    return curve && curve->isClosed();
}

// A closed edge without evenIfClosed stays in the set even if removePick is true, as the return
// comes before the removal. A pick that is no edge gets no loops but is still removed if asked.
void QVxSceneDocUI::MakeEdgeLoopLengthSelections(const SmartPtr<ZOxSelectionSet>& set,
                                                 const SmartPtr<VOxSelection>& pick, bool removePick, bool evenIfClosed)
{
    if (DynamicCast<QIxEdgeSelection>(pick) || DynamicCast<YOxEdgeSelection>(pick)) {
        if (!evenIfClosed && IsClosedEdge(pick))
            return;
        for (const SmartPtr<VOxSelection>& loop : MakeBodyLoops(pick))
            InsertSelection(set, pick, loop, false);
    }
    if (removePick)
        RemoveSelection(set, pick);
}

// A face without a body node stays picked: MakeBodyLoops would give nothing for it, and the pick
// would be gone without a replacement.
void QVxSceneDocUI::MakeFaceLoopLengthSelections(const SmartPtr<ZOxSelectionSet>& set,
                                                 const SmartPtr<VOxSelection>& pick)
{
    if (const auto face = DynamicCast<QIxFaceSelection>(pick); face && !face->GetBodyNode())
        return;
    for (const SmartPtr<VOxSelection>& loop : MakeBodyLoops(pick))
        InsertSelection(set, pick, loop, false);
    RemoveSelection(set, pick);
}

void QVxSceneDocUI::MakeEdgeAreaSelections(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& pick)
{
    const auto edge = DynamicCast<QIxEdgeSelection>(pick);
    if (!edge)
        return;
    // The faces that meet at the edge take its place. The pick is passed to each insertion, so it
    // is removed after them.
    for (const VYxFACE& face : vyx::get_all_faces(edge->GetEntity()))
        InsertSelection(set, pick,
                        MakeCounted<QIxFaceSelection>(edge->GetBodyNode(), face, edge->GetPath(), edge->ClosestPoint()),
                        true);
    RemoveSelection(set, pick);
}

// Searches in up to three steps, going on while nothing is found: closed loops, open loops, then a
// pair of curves. A sketch whose closed loops can't be had goes on to the open ones as well.
void QVxSceneDocUI::MakeSketchLoopLengthSelections(const SmartPtr<ZOxSelectionSet>& set,
                                                   const SmartPtr<VOxSelection>& pick, bool removePick,
                                                   bool evenIfClosed)
{
    const auto curve = DynamicCast<WUxCurveSelection>(pick);
    if (!curve || !curve->GetCurve() || (!evenIfClosed && !curve->GetCurve()->IsOpen()))
        return;
    const TQuRef<KYxPlanarSketch> sketch = curve->GetSketchGeomOccGeom().GetPlanarSketch(true);
    Loops closed, picked;
    if (GetLoopsInSketch(sketch, closed).IsOk())
        picked = TakePicked(closed, *curve);
    if (Loops open; picked.empty() && GetOpenLoopsInSketch(sketch, open).IsOk())
        picked = TakePicked(open, *curve);
    // A pair is tried only while the pick is alone in the set; picked is empty here, so no loop
    // has been inserted yet.
    if (const KYxLoopPtr pair = picked.empty() && set->GetCount() == 1 ? FindPair(*curve) : nullptr)
        picked.push_back(pair);
    for (const KYxLoopPtr& loop : picked)
        InsertSelection(set, pick, MakeCounted<WUxCurveLoopSelection>(*curve, loop), false);
    if (removePick)
        RemoveSelection(set, pick);
}

void QVxSceneDocUI::Make3dSketchLoopLengthSelections(const SmartPtr<ZOxSelectionSet>& set,
                                                     const SmartPtr<VOxSelection>& pick, bool removePick,
                                                     bool evenIfClosed)
{
    const auto curve = DynamicCast<J4xCurveSelection>(pick);
    // IsBounded decides here what IsOpen decides for a planar sketch, and a curve that is refused
    // stays picked.
    if (!curve || !curve->GetCurve() || (!evenIfClosed && !curve->GetCurve()->IsBounded()))
        return;
    // A curve in space gives one loop, made from the path that KYxGeomUtil returns for it.
    InsertSelection(set, pick,
                    MakeCounted<J4xCurveLoopSelection>(*curve, KYxGeomUtil::Get3dPathFromCurve(curve->GetCurve())),
                    false);
    if (removePick)
        RemoveSelection(set, pick);
}

void QVxSceneDocUI::MakeSketchAreaSelections(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& pick)
{
    const auto curve = DynamicCast<WUxCurveSelection>(pick);
    if (!curve || !curve->GetCurve())
        return;
    // An area needs a closed loop, so open loops and pairs aren't tried here. If the picked place
    // lies on two of the closed loops, both areas are inserted.
    if (Loops closed; GetLoopsInSketch(curve->GetSketchGeomOccGeom().GetPlanarSketch(true), closed).IsOk())
        for (const KYxLoopPtr& loop : TakePicked(closed, *curve))
            InsertSelection(set, pick, MakeCounted<WUxCurveAreaSelection>(*curve, loop), false);
    RemoveSelection(set, pick);
}
