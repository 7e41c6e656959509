// Finds what a pick on a mesh means.
#pragma once

#include "QvVoObjects/Mesh/MeshNode.h"

class QVxMeshUtil
{
public:
    // On the faces to which the facets belong, next to the point within the tolerance; empty when there is none. The
    // point is in the coordinates of the node.
    static VYxMeshVERTEX CreateVertexFromMeshFacet(const TQuRef<VOxMeshBodyNode>& node,
                                                   const std::vector<uint32_t>& facets, const PkGePoint3d& point,
                                                   double tolerance);
    static VYxMeshEDGE CreateEdgeFromMeshFacet(const TQuRef<VOxMeshBodyNode>& node, const std::vector<uint32_t>& facets,
                                               const PkGePoint3d& point, double tolerance);
    static VYxMeshFACE CreateFaceFromMeshFacet(const TQuRef<VOxMeshBodyNode>& node,
                                               const std::vector<uint32_t>& facets); // that of the first one
};
