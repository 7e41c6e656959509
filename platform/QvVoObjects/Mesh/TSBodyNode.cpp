/*
 * Turns the control mesh of a freeform body into a display list, and translates between the items
 * of that list and the faces, edges and vertices of the body. The constructor builds the list once
 * and in the order of the mesh, because GetEntity and GetItem match the two sides by index. Before
 * it draws, Render has FollowAnalysis renew the colors of the part's analysis if their state has
 * changed.
 */
#include "QvVoObjects/Mesh/TSBodyNode.h"

#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/Part/SurfaceLook.h"
#include "VOData/DisplayListHotPoint.h"
#include "VOData/FaceColoring.h"
#include "VOData/RenderContext.h"

TQU_TRANSIENT_META_IMPL(VOxTSBodyDLNode, VOxBodyDLNode)

namespace {
// What the display entities refer to.
struct Shape
{
    std::vector<std::array<PkGePoint3d, 4>> faces;
    std::vector<std::array<PkGeVector3d, 4>> normals;
    std::vector<std::array<PkGePoint3d, 2>> edges;
};
// Two triangles that share the diagonal from corner 0 to corner 2.
constexpr std::array<uint32_t, 6> kTriangles{0, 1, 2, 0, 2, 3};
} // namespace

VOxTSBodyDLNode::VOxTSBodyDLNode(const KOxBODY& body) : m_body(body)
{
    const KOxMesh& mesh = *body.GetMesh();
    // It is filled completely before the first entity is added: the entities refer into these
    // vectors, and a vector that grows moves its elements.
    const auto shape = std::make_shared<Shape>();
    for (const KOxBODY::Quad& face : mesh.faces) {
        std::array<PkGePoint3d, 4>& corners = shape->faces.emplace_back();
        std::ranges::transform(face, corners.begin(), [&](uint32_t point) { return mesh.points[point]; });
        // The product of the diagonals gives one normal for all four corners, even if the quad
        // isn't flat. For (0,0,0), (1,0,0), (1,1,0), (0,1,0) the diagonals are (1,1,0) and
        // (-1,1,0), and their product (0,0,2) points along +z.
        shape->normals.emplace_back().fill((corners[2] - corners[0]).crossProduct(corners[3] - corners[1]).normal());
    }
    for (const auto& [start, end] : mesh.edges)
        shape->edges.push_back({mesh.points[start], mesh.points[end]});

    VOxBodyDisplayList& list = GetBodyDisplayList();
    list.SetGeometry(shape);
    for (size_t i = 0; i < shape->faces.size(); ++i)
        list.AddFace(VOxBodyDLEntity::OtherSurface, {shape->faces[i], shape->normals[i], kTriangles});
    for (const std::array<PkGePoint3d, 2>& edge : shape->edges)
        list.AddEdge(VOxBodyDLEntity::Line, edge);
    // The id is the place of the point in the mesh; GetEntity takes the index of the vertex from
    // it.
    for (uint32_t i = 0; i < mesh.points.size(); ++i)
        list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListHotPoint(mesh.points[i])), i);
}

KOxENTITY VOxTSBodyDLNode::GetEntity(const VOxDisplayListItem& item) const
{
    if (!tqu::IsKindOf(&item, VOxBodyDLEntity::_GetMeta()))
        return KOxVERTEX(m_body, item.GetId());
    const auto& entity = static_cast<const VOxBodyDLEntity&>(item);
    return {m_body, entity.GetIndex(), entity.IsFace() ? KOxENTITY::Face : KOxENTITY::Edge};
}

TQuRef<VOxBodyDLEntity> VOxTSBodyDLNode::GetItem(const KOxENTITY& entity)
{
    if (entity.body != m_body || entity.type == KOxENTITY::Vertex)
        return {};
    return entity.type == KOxENTITY::Face ? GetBodyDisplayList().GetFaceItem(entity.index)
                                          : GetBodyDisplayList().GetEdgeItem(entity.index);
}

void VOxTSBodyDLNode::Render(VOxRenderContext* context)
{
    if (std::exchange(m_analyzedSince, QIxPartNode::GetAnalysisState()) != QIxPartNode::GetAnalysisState())
        FollowAnalysis(context->Path());
    const SmartPtr<VOxPrimAttrStack> attributes = GetBodyDisplayList().GetAttributes(1, true);
    const bool isPlain =
        attributes->Find(VOxFaceColoringPrimAttr::kType) && QVxComponentNode::IsBesideWork(context->Path());
    const QVxSurfaceLook::Scope plain(
        attributes, {.color = isPlain ? MakeCounted<VOxFaceColoringPrimAttr>(nullptr) : SmartPtr<VOxPrimitiveAttr>()});
    VOxBodyDLNode::Render(context);
}

void VOxTSBodyDLNode::FollowAnalysis(const VOxScenePath& path)
{
    const SmartPtr<VOxPrimAttrStack> attributes = GetBodyDisplayList().GetAttributes(1, true);
    // The old coloring goes in any case, so that none is left when there is no part or its
    // analysis has nothing for this body.
    if (const SmartPtr<VOxPrimitiveAttr> old = attributes->Find(VOxFaceColoringPrimAttr::kType))
        attributes->Remove(old);
    // The part is the last but one in the path; a path of a single node has none.
    const auto part = path.GetCount() > 1 ? TQuRefCast<QIxPartNode>(path[path.GetCount() - 2]) : TQuRef<QIxPartNode>();
    if (const auto coloring = part ? part->GetShownAnalysis().Color(m_body, GetBodyDisplayList()) : nullptr)
        attributes->Push(MakeCounted<VOxFaceColoringPrimAttr>(coloring));
}
