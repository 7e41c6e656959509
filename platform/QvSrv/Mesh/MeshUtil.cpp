/*
 * Finds the vertex, edge or face that picked facets mean. Without a node the answer is empty;
 * otherwise the mesh goes through VYxMeshUtil::Fit first. Vertices and edges are searched near the
 * point, while a face is looked up by facet number.
 */
#include "QvSrv/Mesh/MeshUtil.h"

VYxMeshVERTEX QVxMeshUtil::CreateVertexFromMeshFacet(const TQuRef<VOxMeshBodyNode>& node,
                                                     const std::vector<uint32_t>& facets, const PkGePoint3d& point,
                                                     double tolerance)
{
    return node ? vyx::find_near_vertex(VYxMeshUtil::Fit(node->GetMesh()), facets, point, tolerance) : VYxMeshVERTEX();
}

VYxMeshEDGE QVxMeshUtil::CreateEdgeFromMeshFacet(const TQuRef<VOxMeshBodyNode>& node,
                                                 const std::vector<uint32_t>& facets, const PkGePoint3d& point,
                                                 double tolerance)
{
    return node ? vyx::find_near_edge(VYxMeshUtil::Fit(node->GetMesh()), facets, point, tolerance) : VYxMeshEDGE();
}

VYxMeshFACE QVxMeshUtil::CreateFaceFromMeshFacet(const TQuRef<VOxMeshBodyNode>& node,
                                                 const std::vector<uint32_t>& facets)
{
    const VYxMeshBody mesh = node ? VYxMeshUtil::Fit(node->GetMesh()) : VYxMeshBody();
    // Holds the face number of each facet. With {0, 0, 1}, facet 2 gives face 1, and facet 3 is
    // out of range and gives an empty face.
    const std::vector<uint32_t>& faces = mesh.GetTopology().facetFaces;
    return !facets.empty() && facets.front() < faces.size() ? VYxMeshFACE(mesh, faces[facets.front()]) : VYxMeshFACE();
}
