/*
 * Answers how picks on a mesh are compared, hashed, drawn, bounded and named. The face, edge and
 * vertex kinds have QVxMeshUtil find their entity during construction and store it in the common
 * base, and most later answers come from that entity. The entity may be empty, and then the picked
 * facets or the whole mesh stand in. Geometry stays in the coordinates of the node, and NetXform()
 * is applied when drawing and for boxes. Selections of whole meshes skip the entity and ask the
 * feature, or the children of the part, for their meshes.
 */
#include "QvSrv/Mesh/MeshSelection.h"

#include "QvSrv/Mesh/Resources.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Shape.h"

// constinit has the compiler refuse a record that would need code at start-up, so other static
// initialisers can read these in any order. The three base kinds set the type alone.
constinit const VOxSelectionRecord QVxMeshBodyNodeSelection::kRecord{.type = 599};
constinit const VOxSelectionRecord QVxMeshFaceSelectionBase::kRecord{.type = 603};
constinit const VOxSelectionRecord QVxMeshEdgeSelectionBase::kRecord{.type = 598};
constinit const VOxSelectionRecord QVxMeshFaceSelection::kRecord{
    .type = 602, .name = MSG_QV_MESH_FACE, .word = L"mesh face", .rank = VOxSelection::Face};
constinit const VOxSelectionRecord QVxMeshEdgeSelection::kRecord{
    .type = 601, .name = MSG_QV_MESH_EDGE, .word = L"mesh edge", .rank = Curve};
constinit const VOxSelectionRecord QVxMeshEdgeMidPointSelection::kRecord{
    .type = 600, .name = MSG_QV_MESH_MIDPOINT, .word = L"mesh midpoint", .rank = Point};
constinit const VOxSelectionRecord QVxMeshVertexSelection::kRecord{
    .type = 607, .name = MSG_QV_MESH_VERTEX, .word = L"mesh vertex", .rank = Point};
constinit const VOxSelectionRecord QVxMeshFacetSelection::kRecord{
    .type = 604, .name = MSG_QV_MESH_FACET, .word = L"mesh facet", .rank = VOxSelection::Face};
constinit const VOxSelectionRecord QVxMeshFeatureSelection::kRecord{
    .type = 605, .name = MSG_QV_MESH, .word = L"mesh", .rank = Body};
constinit const VOxSelectionRecord QVxMeshFolderSelection::kRecord{
    .type = 606, .name = MSG_QV_MESH_FOLDER, .word = L"meshes", .rank = Body};

namespace {
void DrawMarker(VOxGraphicsContext& context, const PkGeMatrix3d& placement, const PkGePoint3d& point)
{
    constexpr double kMarker = 9; // pixels
    constexpr int kLift = 1000;   // markers are turned to the viewer: half of one would sink into a slanting face
    JOxDrawTarget* target = context.GetDrawTarget();
    // The matrix and the depth priority belong to the pushed state. Without the matching Pop they
    // would stay on for whatever is drawn next.
    target->Push(0, 0);
    target->SetModelingMatrix(placement);
    target->SetDepthPriority(kLift);
    target->DrawMarker(point, kMarker);
    target->Pop(0);
}

// The corners are indexes into the points of the mesh, three to a triangle, so a caller can draw a
// part of the mesh without making a point list of its own.
void DrawFacets(VOxGraphicsContext& context, const PkGeMatrix3d& placement, const VYxMeshBody& mesh,
                const std::vector<uint32_t>& corners)
{
    JOxDrawTarget* target = context.GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(placement);
    target->DrawTriangles({mesh.GetPoints(), {}, corners});
    target->Pop(0);
}
} // namespace

// --- What lies on a mesh ---------------------------------------------------------------------------------------------

QVxMeshBodyNodeSelection::QVxMeshBodyNodeSelection(const TQuRef<VOxMeshBodyNode>& node,
                                                   const std::vector<uint32_t>& facets, const VYxMeshENTITY& entity,
                                                   const VOxScenePath& path, const PkGePoint3d& point, double tolerance)
    : QIxPartSelectionBase(path, point), m_node(node), m_facets(facets), m_entity(entity), m_tolerance(tolerance)
{
}

VOxBodyDLEntityEnums::EGeomType QVxMeshBodyNodeSelection::GetGeomType() const
{
    switch (m_entity.kind) {
    case VYxMeshENTITY::Kind::Face:
        return Plane;
    case VYxMeshENTITY::Kind::Edge:
        // An edge that ends at the vertex where it starts is closed and so cannot be a straight
        // line.
        return vyx::get_start_vertex(Edge()) == vyx::get_end_vertex(Edge()) ? OtherCurve : Line;
    default:
        return Undetermined;
    }
}

BBox QVxMeshBodyNodeSelection::GetBoundingBox() const
{
    return m_node ? m_node->GetMesh().GetBox() : BBox();
}

bool QVxMeshBodyNodeSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The types must match exactly, and this is tested before the cast. An edge and its midpoint
    // hold the same entity and differ only by type.
    return other && typeid(*this) == typeid(*other) &&
           m_entity == static_cast<const QVxMeshBodyNodeSelection&>(*other).m_entity &&
           QIxPartSelectionBase::IsEqual(other);
}

uint32_t QVxMeshBodyNodeSelection::HashKey() const
{
    // An index of 5 and a kind of value 2 add 40 + 4; on a base key of 100 that makes 144, and the
    // last bit turns it into 145. The key is thus never 0. Different selections may share a key,
    // as 144 and 145 do here, and IsEqual() then decides.
    return (QIxPartSelectionBase::HashKey() + 8 * m_entity.index + 2 * uint32_t(m_entity.kind)) | 1;
}

void QVxMeshBodyNodeSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_node)
        return;
    const VYxMeshBody mesh = m_node->GetMesh();
    switch (m_entity.kind) {
    case VYxMeshENTITY::Kind::Face:
        DrawFacets(*context, NetXform(), mesh, vyx::get_corners(Face()));
        break;
    case VYxMeshENTITY::Kind::Edge: {
        JOxDrawTarget* target = context->GetDrawTarget();
        target->Push(0, 0);
        target->SetModelingMatrix(NetXform());
        target->DrawLine(vyx::get_position(vyx::get_start_vertex(Edge())),
                         vyx::get_position(vyx::get_end_vertex(Edge())));
        target->Pop(0);
        break;
    }
    case VYxMeshENTITY::Kind::Vertex:
        DrawMarker(*context, NetXform(), vyx::get_position(Vertex()));
        break;
    // Reached by facet selections, and also by a face, edge or vertex selection whose search found
    // nothing: the picked triangles are shown instead. Facet 4 owns corners 12 to 14. A facet
    // number beyond the mesh is skipped, as it would read past the end of the corners.
    case VYxMeshENTITY::Kind::None: {
        std::vector<uint32_t> corners;
        for (const uint32_t facet : m_facets)
            if (facet < mesh.CountFacets())
                corners.insert(corners.end(), &mesh.GetCorners()[3 * facet], &mesh.GetCorners()[3 * facet] + 3);
        DrawFacets(*context, NetXform(), mesh, corners);
        break;
    }
    }
}

BBox QVxMeshBodyNodeSelection::BoundingBox() const
{
    // A facet selection has no entity, so its box is that of the whole mesh and not of the
    // triangles it draws.
    return (m_entity ? vyx::get_entity_box(m_entity) : GetBoundingBox()).TransformedBy(NetXform());
}

std::unique_ptr<PkGeEntity3d> QVxMeshBodyNodeSelection::AllocPkGeRep() const
{
    // The geometry is not placed here. GetGeometryXform() hands out the matrix for it separately.
    return m_entity.GetGeometry();
}

void QVxMeshBodyNodeSelection::SetTypes()
{
    // The base goes first because its result is tested next. A plane without ends is then retyped
    // as a planar face, and MakeShape() depends on that main type.
    QIxPartSelectionBase::SetTypes();
    if (GetRdGeomType() == EndlessPlaneGeom)
        QIxPartSelectionBase::SetTypes(MeasuredFace, PlanarFace, PlaneGeom);
}

VYxShape QVxMeshBodyNodeSelection::MakeShape() const
{
    // Only a selection typed as a face is built from the mesh, so SetTypes() must have run before.
    // The shape is placed by NetXform(), unlike the bare geometry.
    return GetMainType() == MeasuredFace ? VYxShape(Face(), NetXform()) : QIxPartSelectionBase::MakeShape();
}

std::wstring QVxMeshBodyNodeSelection::GetNameInModel() const
{
    const std::string id = m_entity.GetId().text;
    // Widens the id one character at a time without decoding, which keeps plain ASCII as it is.
    return {id.begin(), id.end()};
}

// --- The kinds -------------------------------------------------------------------------------------------------------

QVxMeshFaceSelectionBase::QVxMeshFaceSelectionBase(const TQuRef<VOxMeshBodyNode>& node,
                                                   const std::vector<uint32_t>& facets, const VOxScenePath& path,
                                                   const PkGePoint3d& point, double tolerance)
    : QVxMeshBodyNodeSelection(node, facets, QVxMeshUtil::CreateFaceFromMeshFacet(node, facets), path, point, tolerance)
{
}

QVxMeshFaceSelection::QVxMeshFaceSelection(const TQuRef<VOxMeshBodyNode>& node, const std::vector<uint32_t>& facets,
                                           const VOxScenePath& path, const PkGePoint3d& point, double tolerance)
    : QVxMeshFaceSelectionBase(node, facets, path, point, tolerance)
{
}

// An edge needs the point and the tolerance as well as the facets, since a face can have several
// edges. A face is settled by its first facet.
QVxMeshEdgeSelectionBase::QVxMeshEdgeSelectionBase(const TQuRef<VOxMeshBodyNode>& node,
                                                   const std::vector<uint32_t>& facets, const VOxScenePath& path,
                                                   const PkGePoint3d& point, double tolerance)
    : QVxMeshBodyNodeSelection(node, facets, QVxMeshUtil::CreateEdgeFromMeshFacet(node, facets, point, tolerance), path,
                               point, tolerance)
{
}

QVxMeshEdgeSelection::QVxMeshEdgeSelection(const TQuRef<VOxMeshBodyNode>& node, const std::vector<uint32_t>& facets,
                                           const VOxScenePath& path, const PkGePoint3d& point, double tolerance)
    : QVxMeshEdgeSelectionBase(node, facets, path, point, tolerance)
{
}

// The entity is the whole edge. Equality and hash follow that edge, and the midpoint is worked out
// from it on demand.
QVxMeshEdgeMidPointSelection::QVxMeshEdgeMidPointSelection(const TQuRef<VOxMeshBodyNode>& node,
                                                           const std::vector<uint32_t>& facets,
                                                           const VOxScenePath& path, const PkGePoint3d& point,
                                                           double tolerance)
    : QVxMeshEdgeSelectionBase(node, facets, path, point, tolerance)
{
}

void QVxMeshEdgeMidPointSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (GetBodyNode())
        DrawMarker(*context, NetXform(), vyx::edge_mid_len_position(Edge()));
}

std::unique_ptr<PkGeEntity3d> QVxMeshEdgeMidPointSelection::AllocPkGeRep() const
{
    return std::make_unique<PkGePosition3d>(vyx::edge_mid_len_position(Edge()));
}

QVxMeshVertexSelection::QVxMeshVertexSelection(const TQuRef<VOxMeshBodyNode>& node, const std::vector<uint32_t>& facets,
                                               const VOxScenePath& path, const PkGePoint3d& point, double tolerance)
    : QVxMeshBodyNodeSelection(node, facets, QVxMeshUtil::CreateVertexFromMeshFacet(node, facets, point, tolerance),
                               path, point, tolerance)
{
}

// The empty entity makes the base draw the facets themselves. The base reads the parameter and not
// m_line, which is not yet constructed at that point.
QVxMeshFacetSelection::QVxMeshFacetSelection(const TQuRef<VOxMeshBodyNode>& node, const std::vector<uint32_t>& facets,
                                             const VOxScenePath& path, const PkGePoint3d& point,
                                             const VOxPickLine& line)
    : QVxMeshBodyNodeSelection(node, facets, {}, path, point, line.GetTolerance(point)), m_line(line)
{
}

bool QVxMeshFacetSelection::IsBesideMesh() const
{
    return GetBodyNode() && GetBodyNode()->FindNearFacet(m_line);
}

bool QVxMeshFacetSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // All facet selections have an empty entity, so the base alone could not tell two triangles
    // apart. The order counts: {3, 7} differs from {7, 3}. The base call comes first because its
    // type test makes the cast valid.
    return QVxMeshBodyNodeSelection::IsEqual(other) &&
           GetFacets() == static_cast<const QVxMeshFacetSelection&>(*other).GetFacets();
}

uint32_t QVxMeshFacetSelection::HashKey() const
{
    // Only the first facet enters the key. {7, 8} and {7, 9} therefore share one and are told
    // apart by IsEqual().
    return (QVxMeshBodyNodeSelection::HashKey() + 2 * (GetFacets().empty() ? 0 : GetFacets().front())) | 1;
}

SmartPtr<QVxMeshBodyNodeSelection> QVxSelectOnMesh(const TQuRef<VOxMeshFeatureNode>& feature,
                                                   const VYxMeshENTITY& entity, VOxScenePath path)
{
    // The feature must not be null. Facet numbers from the entity's body are used on the mesh of
    // this node, so both must number their triangles alike.
    const TQuRef<VOxMeshBodyNode>& node = feature->GetBodyNode();
    // The path was passed by value, so the caller's own path does not grow.
    path.Push(node);
    const std::vector<VYxMeshTopology::Face>& faces = entity.body.GetTopology().faces;
    // One facet is enough, as the constructor looks up the face from it. The centre of the box may
    // lie off the face, in a hole for example, but it plays no part in that lookup.
    if (const VYxMeshFACE face(entity); face)
        return MakeCounted<QVxMeshFaceSelection>(node, std::vector{faces[face.index].facets.front()}, path,
                                                 vyx::get_entity_box(face).Center(), 0);
    // Any face that borders the edge will do, and the first is taken. The constructor then
    // searches near the edge's midpoint, which lies on the edge, so the smallest tolerance
    // suffices. For a vertex or an empty entity no face matches and the result is null.
    const auto beside = std::ranges::find_if(faces, [&](const VYxMeshTopology::Face& face) {
        return entity.kind == VYxMeshENTITY::Kind::Edge && std::ranges::count(face.edges, entity.index);
    });
    if (beside == faces.end())
        return nullptr;
    return MakeCounted<QVxMeshEdgeSelection>(node, std::vector{beside->facets.front()}, path,
                                             vyx::edge_mid_len_position(VYxMeshEDGE(entity)), vyx::get_resabs());
}

// --- Whole meshes ----------------------------------------------------------------------------------------------------

QVxMeshFeatureSelection::QVxMeshFeatureSelection(const TQuRef<KYxMeshFeature>& feature, const VOxScenePath& path,
                                                 const PkGePoint3d& point)
    : QIxPartSelectionBase(path, point), m_feature(feature)
{
}

std::wstring QVxMeshFeatureSelection::GetNameInModel() const
{
    return m_feature ? m_feature->GetName() : std::wstring();
}

bool QVxMeshFeatureSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // Derived kinds pass this test too, whereas selections on a mesh demand the very same type.
    return other && other->IsKindOf(SelectionTypeID()) &&
           m_feature == static_cast<const QVxMeshFeatureSelection&>(*other).m_feature &&
           QIxPartSelectionBase::IsEqual(other);
}

void QVxMeshFeatureSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (m_feature)
        DrawFacets(*context, NetXform(), m_feature->GetMesh(), m_feature->GetMesh().GetCorners());
}

BBox QVxMeshFeatureSelection::BoundingBox() const
{
    return m_feature ? m_feature->GetMesh().GetBox().TransformedBy(NetXform()) : BBox();
}

namespace {
// Drawing and bounding the folder both go through here, so they agree on which meshes count:
// direct children of the part that are there. When the path does not end with a part, nothing is
// visited.
template <class Visit> void ForEachMesh(const VOxScenePath& path, const Visit& visit)
{
    if (const auto part = TQuRefCast<QIxPartNode>(path.Top()))
        for (const TQuRef<VOxSceneNode>& child : part->GetChildren())
            if (const auto node = TQuRefCast<VOxMeshFeatureNode>(child); node && node->IsThere())
                visit(node->GetFeature()->GetMesh());
}
} // namespace

bool QVxMeshFolderSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The folder has no fields of its own, so the base comparison decides once the kind is right.
    return other && other->IsKindOf(SelectionTypeID()) && QIxPartSelectionBase::IsEqual(other);
}

void QVxMeshFolderSelection::Draw(VOxGraphicsContext* context, bool)
{
    ForEachMesh(GetPath(), [&](const VYxMeshBody& mesh) { DrawFacets(*context, NetXform(), mesh, mesh.GetCorners()); });
}

BBox QVxMeshFolderSelection::BoundingBox() const
{
    BBox box;
    // The boxes are joined in the coordinates of the part and turned once at the end. For a
    // rotated part the result can be larger than boxes turned one by one, but it still holds every
    // mesh.
    ForEachMesh(GetPath(), [&](const VYxMeshBody& mesh) { box.Extend(mesh.GetBox()); });
    return box.TransformedBy(NetXform());
}
