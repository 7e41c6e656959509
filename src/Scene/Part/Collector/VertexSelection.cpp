/*
 * Represents a vertex of a collector's body, given either by itself or as one end of an edge. Both
 * constructors hand the base class an edge and keep the vertex separately, and the point, geometry
 * and sphere are made from that vertex. MakePoint is the common source of the position, in the
 * node's coordinates or moved by the net transform.
 */
#include "Scene/Part/Collector/VertexSelection.h"

#include "Scene/Part/Resources.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"

constinit const VOxSelectionRecord YOxVertexSelection::kRecord{
    .type = 145, .name = MSG_COLLECTED_VERTEX, .word = L"collected vertex", .rank = Point};

namespace {
// The base class is given an edge even when only the vertex is known. The first one found serves;
// a vertex without edges gives a null edge.
VYxEDGE EdgeAt(const VYxVERTEX& vertex)
{
    const std::vector<VYxEDGE> edges = vyx::get_all_edges(vertex);
    return edges.empty() ? VYxEDGE() : edges.front();
}

// The half is measured from the centre: 0.5 around (1, 2, 3) gives a box from (0.5, 1.5, 2.5) to
// (1.5, 2.5, 3.5).
BBox BoxAround(const PkGePoint3d& point, double half)
{
    const PkGeVector3d reach(half, half, half);
    return {point - reach, point + reach};
}
} // namespace

YOxVertexSelection::YOxVertexSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxVERTEX& vertex,
                                       const VOxScenePath& path)
    : YOxBodyNodeSelection(node, EdgeAt(vertex), path, vyx::get_position(vertex),
                           BoxAround(vyx::get_position(vertex), kPointSize)),
      m_which(Itself), m_vertex(vertex)
{
    SetTypes();
}

// Anything but EdgeEnd takes the start vertex. The box is filled in the body, once m_vertex is
// set, because MakePoint reads it.
YOxVertexSelection::YOxVertexSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxEDGE& edge, EWhichVertex which,
                                       const VOxScenePath& path, const PkGePoint3d& point, const BBox& box)
    : YOxBodyNodeSelection(node, edge, path, point, box), m_which(which),
      m_vertex(which == EdgeEnd ? vyx::get_end_vertex(edge) : vyx::get_start_vertex(edge))
{
    TakeBoxWhenEmpty(BoxAround(MakePoint(true), kPointSize));
}

bool YOxVertexSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The cast is reached only after the base class has agreed, and relies on that to mean the
    // other selection is of this class too.
    return YOxBodyNodeSelection::IsEqual(other) && static_cast<const YOxVertexSelection&>(*other).m_which == m_which;
}

bool YOxVertexSelection::CanDelete() const
{
    return IsRepaired();
}

void YOxVertexSelection::Draw(VOxGraphicsContext* context, bool)
{
    Drawing(*this, context).Marker(ClosestPoint(), m_style);
}

std::unique_ptr<PkGeEntity3d> YOxVertexSelection::AllocPkGeRep() const
{
    return m_vertex ? std::make_unique<PkGePosition3d>(MakePoint(true)) : nullptr;
}

void YOxVertexSelection::SetTypes()
{
    YOxBodyNodeSelection::SetTypes(MeasuredPoint, VertexPoint, VertexGeom);
}

PkGePoint3d YOxVertexSelection::MakePoint(bool inNode) const
{
    // A null vertex gives the origin here, whereas AllocPkGeRep checks for it and returns no
    // geometry.
    const PkGePoint3d position = m_vertex ? vyx::get_position(m_vertex) : PkGePoint3d();
    return inNode ? position : NetXform() * position;
}

VYxBODY YOxVertexSelection::MakeBody() const
{
    return vyx::create_sphere(MakePoint(), kPointSize);
}
