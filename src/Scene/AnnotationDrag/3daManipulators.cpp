/*
 * Finds what each drag grabs and makes the request for where it went. FindGrip works out the node,
 * anchor or point from what was picked and keeps it for the rest of the drag, so it has to run
 * before the other steps. Nodes and anchors are looked up in the start layout, while MakeRequest
 * takes the new place from the copy's current layout, or from the end that the landing line's
 * MoveGrip has kept.
 */
#include "Scene/AnnotationDrag/3daManipulators.h"

#include "Ze/Annotation/AnchorGeometry.h"
#include "Ze/DisplayListHotPoint.h"

SmartPtr<ZOxChangeRequest> QVx3daDimTextManipulator::MakeRequest() const
{
    return MakeCounted<QVx3daMoveDimTextRequest>(GetAnnotation(), GetUtil().GetLayout().textPoint);
}

// The inherited MoveGrip moves the same textPoint as a drag of the text; only the request says
// that the bend is meant.
SmartPtr<ZOxChangeRequest> QVx3daDimElbowManipulator::MakeRequest() const
{
    return MakeCounted<QVx3daMoveDimElbowRequest>(GetAnnotation(), GetUtil().GetLayout().textPoint);
}

SmartPtr<ZOxChangeRequest> QVx3daGeneralNoteManipulator::MakeRequest() const
{
    return MakeCounted<QVx3dSymbolMoveOriginRequest>(GetAnnotation(), GetUtil().GetLayout().textPoint);
}

namespace {
// Of the leader, that was picked; 0: none.
int GetPickedNode(const SmartPtr<VOxSelection>& selection)
{
    const auto* annotation = dynamic_cast<const QVx3daSelection*>(selection.get());
    const auto item = annotation ? TQuRefCast<ZExDisplayListHotPoint>(annotation->GetPickedItem()) : nullptr;
    int node = 0;
    // Only a hot point's id is read as a node of the leader; a hit on a text leaves 0.
    if (item)
        ZExLeaderNodeTree::AnalyzeItemID(item->GetId(), &node);
    return node;
}

ZExLeaderNodeTree GetLeader(const QVx3daAnnoUtil& util)
{
    return util.GetStartLayout().GetPlace().leader;
}

PkGePoint3d ToComponent(const QVx3daAnnoUtil& util, const PkGePoint3d& inPlane)
{
    // Positions in the leader are relative to the frame of its place, but grips are in the
    // component's coordinates.
    return util.GetStartLayout().GetPlace().frame * inPlane;
}
} // namespace

int QVx3daRootPointManipulator::FindNode(const ZExLeaderNodeTree& leader) const
{
    const ZExLeaderNodeTree::Node* node = leader.GetNode(GetPickedNode(GetSelection()));
    // An anchor of 0 or more marks an end of the leader. Such a node, like one that isn't found,
    // gives the root; a bend, with its negative anchor, gives its own id.
    return node && node->anchor < 0 ? node->id : ZExLeaderNodeTree::kRoot;
}

bool QVx3daRootPointManipulator::MovesWhole() const
{
    // Reads the annotation's own layout and not the copy's, since there is no copy before
    // StartDrag.
    return GetAnnotation() && FindNode(GetAnnotation()->GetLayout().GetPlace().leader) == ZExLeaderNodeTree::kRoot;
}

std::optional<PkGePoint3d> QVx3daRootPointManipulator::FindGrip()
{
    const ZExLeaderNodeTree leader = GetLeader(GetUtil());
    // This m_node is the id of a leader node, not the annotation node that the base keeps
    // privately under the same name. MoveGrip and MakeRequest go on with it.
    m_node = FindNode(leader);
    const ZExLeaderNodeTree::Node* node = leader.GetNode(m_node);
    // If the leader doesn't even have the root, there is no grip and the drag doesn't start.
    return node ? std::optional(ToComponent(GetUtil(), node->position)) : std::nullopt;
}

SmartPtr<ZOxChangeRequest> QVx3daRootPointManipulator::MakeRequest() const
{
    // Takes the place of a node that the moved layout doesn't have; its default position goes
    // through the frame too.
    const ZExLeaderNodeTree::Node root{.id = ZExLeaderNodeTree::kRoot};
    const ZEx3daPlace place = GetUtil().GetLayout().GetPlace();
    const ZExLeaderNodeTree::Node* node = place.leader.GetNode(m_node);
    return MakeCounted<QVx3dSymbolMoveRootRequest>(GetAnnotation(), place.frame * (node ? *node : root).position,
                                                   m_node);
}

std::optional<PkGePoint3d> QVx3daLandingLineManipulator::FindGrip()
{
    // The picked point is kept, as MoveGrip measures from it how far the grip has gone.
    return m_grip = GetPickedPoint();
}

void QVx3daLandingLineManipulator::MoveGrip(const PkGePoint3d& grip)
{
    // The landing begins at the edge of the symbol, which only that knows: it grows as far as the grip has gone.
    const ZEx3daLayout& start = GetUtil().GetStartLayout();
    PkGePoint3d origin;
    PkGeVector3d across, up;
    start.GetPlane().getCoordSystem(origin, across, up);
    // Turned to the side of the text on which the landing was picked, so that longer is positive
    // on both sides.
    across = across.normal() * ((m_grip - start.textPoint).dotProduct(across) < 0 ? -1 : 1);
    const bool isSecond = m_line == QVx3dSymbolModifyLandingLineRequest::SecondLandingLine;
    const double length = isSecond ? start.secondLanding : start.landing;
    // With the text at x = 0 and a landing of 3 to the left, picked at -4 and dragged to -6, the
    // grip has gone 2 along across: the length is 5 and the end is at -5. Dragged to 0 instead, 3
    // - 4 is held at 0, so the landing can't turn over to the other side.
    m_end = start.textPoint + across * std::max(length + (grip - m_grip).dotProduct(across), 0.0);
    GetUtil().MoveLanding(m_end, isSecond);
}

SmartPtr<ZOxChangeRequest> QVx3daLandingLineManipulator::MakeRequest() const
{
    // GetRequest comes here only after the layout has changed, so MoveGrip has set m_end by then.
    return MakeCounted<QVx3dSymbolModifyLandingLineRequest>(GetAnnotation(), m_end, m_line);
}

std::optional<PkGePoint3d> QVx3daAnchorPointManipulator::FindGrip()
{
    const ZExLeaderNodeTree leader = GetLeader(GetUtil());
    const ZExLeaderNodeTree::Node* node = leader.GetNode(GetPickedNode(GetSelection()));
    // Without a picked end the first anchor is dragged. The index comes from the leader but is
    // used in points, so it is checked against their number before the drag can start.
    m_anchor = node && node->anchor >= 0 ? node->anchor : 0;
    const std::vector<PkGePoint3d>& points = GetUtil().GetStartLayout().points;
    return size_t(m_anchor) < points.size() ? std::optional(points[size_t(m_anchor)]) : std::nullopt;
}

SmartPtr<ZOxChangeRequest> QVx3daAnchorPointManipulator::MakeRequest() const
{
    return MakeCounted<QVx3daAnnotationMoveAnchorRequest>(GetUtil().GetLayout().points[size_t(m_anchor)],
                                                          GetAnnotation(), m_anchor);
}

namespace {
// Whether it is attached to such geometry, wherever that is.
template <class Test> bool IsAttachedTo(const QVx3daSelection& selection, const Test& test)
{
    const TQuRef<ZEx3DAnnotation> annotation = selection.GetAnnotation();
    // Only the first reference decides, even if there are more.
    return annotation && !annotation->GetReferences().empty() &&
           test(ZExAnchorGeometry(annotation->GetReferences().front()));
}
} // namespace

bool QVx3daCurveAnchorPointManipulator::CanCreateFor(const QVx3daSelection& selection)
{
    // Unlike the test for surfaces below, this one also needs a symbol.
    return selection.GetAnnotation() && selection.GetAnnotation()->IsSymbol() &&
           IsAttachedTo(selection, [](const ZExAnchorGeometry& geometry) { return geometry.IsCurve(); });
}

bool QVx3daSurfaceAnchorPointManipulator::CanCreateFor(const QVx3daSelection& selection)
{
    return IsAttachedTo(selection, [](const ZExAnchorGeometry& geometry) { return geometry.IsSurface(); });
}
