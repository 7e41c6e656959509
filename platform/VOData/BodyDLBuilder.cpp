/*
 * Joins the faces of a body's display list into one mesh and edges that follow one another into
 * longer polylines. Both are built on the first request by walking the node's entities, then kept
 * and handed out again without another look at the node. The display list itself isn't kept but
 * asked of the node.
 */
#include "VOData/BodyDLBuilder.h"

TQU_TRANSIENT_META_IMPL(VOxBodyDLBuilder, TQuIDed)

void VOxBodyDLBuilder::AddFace(VOxDisplayListMesh::Geometry& mesh, const VOxBodyDLEntity::FaceMesh& face)
{
    // Corners count from the start of their own face, so they are shifted by the points already
    // there: after 4 points, a face's corner 2 becomes 6.
    const auto start = uint32_t(mesh.points.size());
    mesh.points.insert(mesh.points.end(), face.points.begin(), face.points.end());
    mesh.normals.insert(mesh.normals.end(), face.normals.begin(), face.normals.end());
    for (const uint32_t corner : face.triangles)
        mesh.corners.push_back(start + corner);
}

TQuRef<VOxBodyDisplayList> VOxBodyDLBuilder::GetDisplayList() const
{
    return m_node ? TQuRef<VOxBodyDisplayList>(&m_node->GetBodyDisplayList()) : nullptr;
}

TQuRef<VOxDisplayList> VOxBodyDLBuilder::GetCoalescedFaceDL()
{
    if (m_faces || !m_node)
        return m_faces;
    m_faces = TQuOwned(new VOxDisplayList);
    VOxDisplayListMesh::Geometry mesh;
    for (const VOxBodyDLEntity* face : m_node->GetBodyDisplayList().GetFaces())
        AddFace(mesh, face->GetMesh());
    // Without triangles the result is an empty list, not a null one, so it isn't built again.
    if (!mesh.corners.empty())
        m_faces->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListMesh(std::move(mesh))));
    return m_faces;
}

TQuRef<VOxDisplayList> VOxBodyDLBuilder::GetCoalescedEdgeDL()
{
    if (m_edges || !m_node)
        return m_edges;
    m_edges = TQuOwned(new VOxDisplayList);
    std::vector<PkGePoint3d> line;
    const auto finish = [&] {
        if (!line.empty())
            m_edges->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine(std::exchange(line, {}))));
    };
    // An edge is compared with the end of the current line alone. Edges A-B, C-B and C-D give the
    // one line A-B-C-D, the second taken backwards.
    for (const VOxBodyDLEntity* edge : m_node->GetBodyDisplayList().GetEdges()) {
        const std::span<const PkGePoint3d> points = edge->GetPolyline();
        if (points.empty())
            continue;
        // It goes on with the line, in either direction, or begins another one.
        if (!line.empty() && points.front().isEqualTo(line.back()))
            line.insert(line.end(), points.begin() + 1, points.end());
        else if (!line.empty() && points.back().isEqualTo(line.back()))
            line.insert(line.end(), points.rbegin() + 1, points.rend());
        else {
            finish();
            line.assign(points.begin(), points.end());
        }
    }
    // No further edge comes to end the last line.
    finish();
    return m_edges;
}

void VOxBodyDLBuilder::AddToDump(std::vector<std::pair<std::wstring, std::wstring>>& values) const
{
    const TQuRef<VOxBodyDisplayList> list = GetDisplayList();
    values.emplace_back(L"Faces", std::to_wstring(list ? list->GetFaces().size() : 0));
    values.emplace_back(L"Edges", std::to_wstring(list ? list->GetEdges().size() : 0));
}
