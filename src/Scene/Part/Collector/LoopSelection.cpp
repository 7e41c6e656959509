/*
 * Represents a loop on a collector's body by the edges around it. The base class holds the loop as
 * a general entity; drawing and measuring walk its edges, while the geometry handed out is a
 * single curve made from the whole loop.
 */
#include "Scene/Part/Collector/LoopSelection.h"

#include "Scene/Part/Resources.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"

constinit const VOxSelectionRecord YOxLoopSelection::kRecord{
    .type = 138, .name = MSG_COLLECTED_LOOP, .word = L"collected loop", .rank = Curve};

YOxLoopSelection::YOxLoopSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxLOOP& loop, const VOxScenePath& path,
                                   const PkGePoint3d& point, const BBox& box)
    : YOxBodyNodeSelection(node, loop, path, point, box)
{
    // A caller may leave out the box, and the loop's own box then takes the place of the empty
    // one.
    TakeBoxWhenEmpty(GetEntityBox());
}

void YOxLoopSelection::Draw(VOxGraphicsContext* context, bool)
{
    Drawing drawing(*this, context);
    context->GetDrawTarget()->SetLineStyle({JOxLineStyle::kSolid, kThickLine});
    for (const VYxEDGE& edge : vyx::get_all_edges(GetEntity()))
        drawing.Edge(edge);
}

std::unique_ptr<PkGeEntity3d> YOxLoopSelection::AllocPkGeRep() const
{
    return vyx::make_curve3d(VYxLOOP(GetEntity()));
}

void YOxLoopSelection::SetTypes()
{
    YOxBodyNodeSelection::SetTypes(MeasuredLoop, GetSubType(), GetRdGeomType());
}

double YOxLoopSelection::MakeValue() const
{
    // The lengths add up edge by edge: a rectangle of 2 by 3 gives 2 + 3 + 2 + 3 = 10, and a loop
    // without edges gives 0.
    double length = 0;
    for (const VYxEDGE& edge : vyx::get_all_edges(GetEntity()))
        length += vyx::edge_length(edge);
    return length;
}
