/*
 * Draws the faces and edges that a collector holds, and makes surfaces and curves of them. Both
 * selections work on the one entity kept by their base, read as a face or as an edge, and draw
 * alike whether previewed or not.
 */
#include "QvSrv/Collector/FaceSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "Vy-Qoj/GeRep.h"

constinit const VOxSelectionRecord YOxFaceSelection::kRecord{
    .type = 137, .name = MSG_QV_FACE, .word = L"collected face", .rank = VOxSelection::Face};

void YOxFaceSelection::Draw(VOxGraphicsContext* context, bool)
{
    Drawing(*this, context).Face(Face());
}

std::unique_ptr<PkGeEntity3d> YOxFaceSelection::AllocPkGeRep() const
{
    return vyx::make_surface(Face());
}

constinit const VOxSelectionRecord YOxEdgeSelection::kRecord{
    .type = 136, .name = MSG_QV_EDGE, .word = L"collected edge", .rank = Curve};

void YOxEdgeSelection::Draw(VOxGraphicsContext* context, bool)
{
    Drawing(*this, context).Edge(Edge());
}

std::unique_ptr<PkGeEntity3d> YOxEdgeSelection::AllocPkGeRep() const
{
    return vyx::make_curve3d(Edge());
}
