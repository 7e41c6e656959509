/*
 * Lets a chain of mesh edges or a group of mesh faces be picked, drawn, boxed and compared as one
 * arc or cylinder. QVxFindRoundOnMesh starts from a pick of a single face, edge or vertex and
 * makes the selection of the round thing it belongs to. That selection keeps the numbers of its
 * pieces, which mean something only together with the mesh body of its entity. Geometry is read in
 * the mesh's own coordinates and NetXform is applied last. QVxGetIdOnMesh goes back from such a
 * selection to an identifier.
 */
#include "QvSrv/Mesh/MeshRoundSelection.h"

#include "QvSrv/Mesh/Resources.h"
#include "QvSrv/Selection/Resources.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Shape.h"

constinit const VOxSelectionRecord QVxMeshArcSelection::kRecord{
    .type = 592, .name = MSG_QV_MESH_EDGE, .word = L"round mesh edge", .rank = Curve};
constinit const VOxSelectionRecord QVxMeshCylinderSelection::kRecord{
    .type = 593, .name = MSG_QV_MESH_FACE, .word = L"round mesh face", .rank = VOxSelection::Face};
template <>
constinit const VOxSelectionRecord QVxMeshEdgeCenterPointSelection::kRecord{
    .type = 594, .name = MSG_QV_CENTER, .word = L"centre on mesh", .rank = VOxSelection::Point};
template <>
constinit const VOxSelectionRecord QVxMeshEdgeArcRadiusSelection::kRecord{
    .type = 595, .name = MSG_QV_RADIUS, .word = L"radius on mesh", .rank = VOxSelection::Curve};
constinit const VOxSelectionRecord QVxMeshAxisSelection::kRecord{
    .type = 596, .name = MSG_QV_AXIS, .word = L"axis on mesh", .rank = Curve};

namespace {
// The box is in the mesh's own coordinates; callers transform the sum once.
template <class Entity> BBox BoxOf(const VYxMeshBody& mesh, const std::vector<uint32_t>& numbers)
{
    BBox box;
    for (const uint32_t each : numbers)
        box.Extend(vyx::get_entity_box(Entity(mesh, each)));
    return box;
}

// Whichever of the pieces was picked.
template <class Selection> bool IsSamePlace(const Selection& one, const SmartPtr<VOxSelection>& other)
{
    // The exact type is compared before the cast, which makes this cast valid and also the one
    // that each IsEqual does after it. An axis therefore never equals a cylinder selection, even
    // with the same faces.
    return other && typeid(one) == typeid(*other) &&
           one.GetBodyNode() == static_cast<const Selection&>(*other).GetBodyNode() &&
           one.GetPath() == other->GetPath();
}
} // namespace

// --- Edges -----------------------------------------------------------------------------------------------------------

bool QVxMeshArcSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    return IsSamePlace(*this, other) && m_arc == static_cast<const QVxMeshArcSelection&>(*other).m_arc;
}

uint32_t QVxMeshArcSelection::HashKey() const
{
    // Needs at least one edge, and equal arcs must begin with the same one or their hashes differ.
    // The last bit keeps the key from being zero: 16 from the base and edge 5 give 16 + 40 = 56,
    // then 57.
    return (QIxPartSelectionBase::HashKey() + 8 * m_arc.edges.front()) | 1;
}

void QVxMeshArcSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!GetBodyNode())
        return;
    const VYxMeshBody& mesh = GetEntity().body; // whose pieces are counted
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    for (const uint32_t each : m_arc.edges) {
        const VYxMeshEDGE edge(mesh, each);
        // Ends are in mesh coordinates, which the modelling matrix set above takes to the scene.
        target->DrawLine(vyx::get_position(vyx::get_start_vertex(edge)), vyx::get_position(vyx::get_end_vertex(edge)));
    }
    target->Pop(0);
}

BBox QVxMeshArcSelection::BoundingBox() const
{
    return BoxOf<VYxMeshEDGE>(GetEntity().body, m_arc.edges).TransformedBy(NetXform());
}

// --- Faces -----------------------------------------------------------------------------------------------------------

bool QVxMeshCylinderSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    return IsSamePlace(*this, other) && m_cylinder == static_cast<const QVxMeshCylinderSelection&>(*other).m_cylinder;
}

uint32_t QVxMeshCylinderSelection::HashKey() const
{
    // As for arcs, with the first face in place of the first edge, so the list must not be empty.
    return (QIxPartSelectionBase::HashKey() + 8 * m_cylinder.faces.front()) | 1;
}

void QVxMeshCylinderSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!GetBodyNode())
        return;
    const VYxMeshBody& mesh = GetEntity().body; // whose pieces are counted
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    std::vector<uint32_t> corners;
    // Corners are indices into the points of the whole mesh, so those of several faces can simply
    // be strung together.
    for (const uint32_t each : m_cylinder.faces)
        std::ranges::copy(vyx::get_corners(VYxMeshFACE(mesh, each)), std::back_inserter(corners));
    target->DrawTriangles({mesh.GetPoints(), {}, corners}); // at once: each call looks at all points
    target->Pop(0);
}

BBox QVxMeshCylinderSelection::BoundingBox() const
{
    return BoxOf<VYxMeshFACE>(GetEntity().body, m_cylinder.faces).TransformedBy(NetXform());
}

VYxShape QVxMeshCylinderSelection::MakeShape() const
{
    // Only a measured face stands for all its pieces; otherwise the base class decides.
    return GetMainType() == MeasuredFace ? VYxShape(GetEntity().body, m_cylinder.faces, NetXform())
                                         : QIxPartSelectionBase::MakeShape();
}

void QVxMeshAxisSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    constexpr float kThickLine = 3; // pixels
    QVxMeshCylinderSelection::Draw(context, isPreview);
    // Box and axis are both in mesh coordinates here. BoundingBox() would not do, as it is already
    // transformed and the matrix below would be applied on top.
    const PkGeLineSeg3d axis =
        QVxRound::FitAxis(GetCylinder().axis, BoxOf<VYxMeshFACE>(GetEntity().body, GetCylinder().faces));
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    // The base class has popped its own matrix by now, so the axis needs it again.
    target->SetModelingMatrix(NetXform());
    target->SetLineStyle({JOxLineStyle::kDashDotted, kThickLine});
    target->DrawLine(axis.startPoint(), axis.endPoint());
    target->Pop(0);
}

// --- From a piece ----------------------------------------------------------------------------------------------------

SmartPtr<QVxMeshBodyNodeSelection> QVxFindRoundOnMesh(const QVxMeshBodyNodeSelection& pick)
{
    if (!pick.GetEntity())
        return nullptr;
    const VYxMeshBody& mesh = pick.GetEntity().body;
    const auto select = [&](const std::optional<VYxMeshCylinder>& cylinder) {
        return cylinder ? MakeCounted<QVxMeshCylinderSelection>(pick, *cylinder) : nullptr;
    };
    if (pick.Face())
        return select(vyx::find_cylinder(pick.Face()));
    const VYxMeshTopology& topology = mesh.GetTopology();
    if (const VYxMeshEDGE edge = pick.Edge()) {
        // An arc goes before a cylinder, so an edge on the rim of a hole gives the rim.
        if (const std::optional<VYxMeshArc> arc = vyx::find_arc(edge))
            return MakeCounted<QVxMeshArcSelection>(pick, *arc);
        const auto [one, other] = topology.edgeFaces[edge.index];
        const std::optional<VYxMeshCylinder> cylinder = vyx::find_cylinder({mesh, one});
        // An edge inside a cylinder has two different faces, both of them in it. With faces 4, 5
        // and 6, the edge between 4 and 5 gives the cylinder, while that between 6 and 9 gives
        // nothing.
        return one != other && cylinder && std::ranges::count(cylinder->faces, other) ? select(cylinder) : nullptr;
    }
    // For a vertex, goes through the edges of the faces round it that end there. The first arc
    // that has the vertex among its inner ones is taken; touching an arc is not enough.
    for (const uint32_t facet : pick.GetFacets())
        for (const uint32_t edge : topology.faces[topology.facetFaces[facet]].edges)
            if (std::ranges::count(topology.edges[edge], pick.Vertex().index))
                if (const std::optional<VYxMeshArc> arc = vyx::find_arc({mesh, edge});
                    arc && std::ranges::count(arc->inner, pick.Vertex().index))
                    return MakeCounted<QVxMeshArcSelection>(pick, *arc);
    return nullptr;
}

// The pick must have an entity, which is not checked here as it is in QVxFindRoundOnMesh.
_GeomId QVxGetIdOnMesh(const QVxMeshBodyNodeSelection& pick)
{
    const VYxMeshBody& mesh = pick.GetEntity().body;
    if (pick.IsA<QVxMeshCylinderSelection>())
        return vyx::get_round_id(pick.Face());
    if (!pick.IsA<QVxMeshArcSelection>())
        return pick.GetEntity().GetId();
    // Who picks it at a corner has another edge there, too.
    const VYxMeshArc& arc = static_cast<const QVxMeshArcSelection&>(pick).GetArc();
    // Takes the first edge that leads back to this very arc, since the identifier is made from the
    // edge alone. If none does, the identifier is an empty one.
    const auto piece =
        std::ranges::find_if(arc.edges, [&](uint32_t edge) { return vyx::find_arc({mesh, edge}) == arc; });
    return piece == arc.edges.end() ? _GeomId() : vyx::get_round_id(VYxMeshEDGE(mesh, *piece));
}
