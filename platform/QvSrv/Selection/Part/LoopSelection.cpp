/*
 * Handles a picked loop of a face through the entity that the body node selection already holds:
 * the face, the drawing and the curve are each derived from the loop when asked for, so nothing
 * has to be kept in step.
 */
#include "QvSrv/Selection/Part/LoopSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"

constinit const VOxSelectionRecord QIxLoopSelection::kRecord{
    .type = 380, .name = MSG_QV_LOOP, .word = L"loop", .rank = Curve};

QIxLoopSelection::QIxLoopSelection(const TQuRef<QIxBodyNode>& node, const VYxLOOP& loop, const VOxScenePath& path,
                                   const PkGePoint3d& point)
    : QIxBodyNodeSelection(node, loop, path, point)
{
}

VYxFACE QIxLoopSelection::GetFace() const
{
    return vyx::get_face(GetLoop());
}

void QIxLoopSelection::Draw(VOxGraphicsContext* context, bool)
{
    Drawing drawing(*this, context);
    for (const VYxEDGE& edge : vyx::get_all_edges(GetLoop()))
        drawing.Edge(edge);
}

std::unique_ptr<PkGeEntity3d> QIxLoopSelection::AllocPkGeRep() const
{
    // Built anew on each call and owned by the caller.
    return vyx::make_curve3d(GetLoop());
}
