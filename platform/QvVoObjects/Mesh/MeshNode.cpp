/*
 * Draws and picks the mesh of a part. The body node has two representations: an indexed mesh, made
 * at once and used for picking and plain shading, and a list of smooth faces with sharp edges,
 * made when a view first needs lines. Queries with a ray all go through FindHits, which turns the
 * ray into a pick line of finite length. The feature node puts such a body below itself.
 */
#include "QvVoObjects/Mesh/MeshNode.h"

#include "VOData/DLSelectionContext.h"
#include "VOData/FacePicture.h"
#include "VOData/GraphicsContext.h"
#include "VOData/RenderContext.h"
#include "Vy-Qoj/MeshRounds.h"
#include "ky/Part/Suppression.h"
#include "tqu/Database.h"

TQU_TRANSIENT_META_IMPL(VOxDisplayListIndexedMesh, VOxDisplayListMesh)
TQU_TRANSIENT_META_IMPL(VOxMeshBodyNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(VOxMeshFeatureNode, VOxGroupNode)

bool QVxMeshEdges::AreShown(VOxGraphicsContext& graphics)
{
    return !graphics.IsRenderStyleOn(VOxGraphicsContext::Faces) ||
           VOxBodyStylePrimAttr::Get(*graphics.GetPrimAttrCtx()).illustration;
}

void QVxMeshEdges::AddTo(VOxBodyDisplayList& list, const VYxMeshBody& mesh)
{
    // The list receives the facets as a shared pointer too, so their arrays can outlive this call;
    // the same goes for the edges below.
    const auto facets = std::make_shared<const VYxSmoothFacets>(vyx::get_smooth_facets(mesh));
    list.AddGeometry(facets);
    list.AddFace(VOxBodyDLEntity::Undetermined, {facets->points, facets->normals, facets->corners});
    const auto edges = std::make_shared<const std::vector<std::array<PkGePoint3d, 2>>>(vyx::get_sharp_edges(mesh));
    list.AddGeometry(edges);
    for (const std::array<PkGePoint3d, 2>& edge : *edges)
        list.AddEdge(VOxBodyDLEntity::Line, edge);
}

bool VOxDisplayListIndexedMesh::OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit)
{
    // A direct hit wins. Only a miss leads to the search nearby, and the hit point stays as it was
    // if that finds nothing as well.
    if (VOxDisplayListMesh::OnQualify(context, hit))
        return true;
    const auto near = FindNear(context->GetPickLine());
    if (near)
        hit = near->point;
    return bool(near);
}

void VOxDisplayListIndexedMesh::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes)
{
    VOxFacePicture(*attributes, nullptr)
        .Draw({GetPoints(), {}, GetCorners()}, VOxBodyDLEntity::Undetermined, *graphics->GetDrawTarget());
}

VOxMeshBodyNode::VOxMeshBodyNode(const TQuRef<KYxMeshFeature>& feature) : m_feature(feature)
{
    const VYxMeshBody& mesh = feature->GetMesh();
    m_item = TQuRef<VOxDisplayListIndexedMesh>(new VOxDisplayListIndexedMesh(mesh.GetPoints(), mesh.GetCorners()));
    GetDisplayList()->Add(m_item);
}

void VOxMeshBodyNode::Render(VOxRenderContext* context)
{
    VOxGraphicsContext* graphics = context->GetGraphicsContext();
    const bool showsLines = QVxMeshEdges::AreShown(*graphics);
    // Built once and kept, so views that never show lines don't pay for finding the sharp edges.
    if (showsLines && !m_lines) {
        m_lines = TQuOwned(new VOxBodyDisplayList);
        QVxMeshEdges::AddTo(*m_lines, GetMesh());
    }
    // The look has to go to the attributes of the list that is drawn below. The scope lasts to the
    // end of the method and so covers both ways of drawing.
    const QVxSurfaceLook::Scope look(
        showsLines ? m_lines->GetAttributes(1, true) : GetDisplayList()->GetAttributes(true),
        m_look.Find(context->Path(), [this](const KYxOccurrencePath& place) {
            return m_feature ? KYxShownAppearance::Of(*m_feature, place).GetLook() : KYxLook();
        }));
    if (!showsLines)
        return VOxDisplayListNode::Render(context);
    // These lines come with the faces, so the render of the display list node is passed over for
    // that of the group; otherwise the triangles would be drawn a second time.
    m_lines->Draw(graphics, graphics->GetPrimAttrCtx());
    VOxGroupNode::Render(context);
}

std::vector<VOxPickableTriangles::Hit> VOxMeshBodyNode::FindHits(const PkGePoint3d& start,
                                                                 const PkGeVector3d& direction) const
{
    // A direction without length can't be normalized.
    if (!m_item || direction.isZeroLength())
        return {};
    const BBox box = m_item->BoundingBox(nullptr);
    // No point of the box is further from its centre than half the diagonal, so the line ends
    // behind the mesh. From 100 away and with a diagonal of 20 it is 120 long, while the furthest
    // corner is at most 110 away.
    const double reach = start.distanceTo(box.Center()) + box.Diagonal();
    return m_item->FindHits(VOxPickLine(start, start + direction.normal() * reach, {}, 0));
}

std::optional<uint32_t> VOxMeshBodyNode::FindNearFacet(const VOxPickLine& line) const
{
    // Looks nearby only after a miss, so an empty answer can also mean that the line hits the
    // mesh.
    const auto near = m_item && m_item->FindHits(line).empty() ? m_item->FindNear(line) : std::nullopt;
    return near ? std::optional(near->triangle) : std::nullopt;
}

std::vector<uint32_t> VOxMeshBodyNode::GetHitMeshIndice(const PkGePoint3d& start, const PkGeVector3d& direction) const
{
    std::vector<uint32_t> facets;
    for (const VOxPickableTriangles::Hit& hit : FindHits(start, direction))
        facets.push_back(hit.triangle);
    return facets;
}

bool VOxMeshBodyNode::GetSelectedMeshIndex(const PkGePoint3d& start, const PkGeVector3d& direction,
                                           uint32_t& facet) const
{
    const auto hits = FindHits(start, direction);
    if (hits.empty())
        return false;
    facet = hits.front().triangle;
    return true;
}

std::vector<uint32_t> VOxMeshBodyNode::GetSelectedMeshIndice(const VYxFacetSelectorData& brush,
                                                             const PkGePoint3d& start,
                                                             const PkGeVector3d& direction) const
{
    const auto hits = FindHits(start, direction);
    if (hits.empty())
        return {};
    // The distance counts along the unit direction: with direction (0, 0, -2) and distance 5 the
    // brush is centred 5 below the start, not 10.
    const PkGePoint3d middle = start + direction.normal() * hits.front().distance;
    return vyx::find_near_facets(GetMesh(), middle, brush.size);
}

TQuRef<VOxMeshFeatureNode> VOxMeshFeatureNode::Create(TQuSegment& segment, const TQuRef<KYxMeshFeature>& feature)
{
    const auto node = TQuNew<VOxMeshFeatureNode>(segment, feature);
    // The feature node owns the body and deletes it in its destructor; being a child only makes it
    // part of the scene.
    node->m_body = TQuNew<VOxMeshBodyNode>(segment, feature);
    node->AddChild(node->m_body);
    return node;
}

bool VOxMeshFeatureNode::IsThere() const
{
    return m_feature && kyx::IsComputed(*m_feature);
}
