// The triangles and lines that draw a body, made once for all who show a version of it.
#pragma once

#include "Vy-Qoj/Curvature.h"
#include "Vy-Qoj/Entity.h"
#include "pkge232/Geometry3d.h"

#include <array>
#include <memory>
#include <span>
#include <vector>

// Points of all faces and edges stand in one list each; a face or edge is a range of it.
class VYxMesh
{
public:
    std::span<const PkGePoint3d> FacePoints(const VYxFACE& face) const;
    std::span<const PkGeVector3d> FaceNormals(const VYxFACE& face) const; // one for each point, towards the outside
    // Three corners for each triangle, anticlockwise seen from outside, as numbers of the face's points.
    std::span<const uint32_t> FaceTriangles(const VYxFACE& face) const;
    // Those of the exact surface, one for each point. The first question works them out for the whole body.
    std::span<const VYxCurvatures> FaceCurvatures(const VYxFACE& face) const;
    std::span<const PkGePoint3d> EdgePoints(const VYxEDGE& edge) const; // from its start to its end

    void Trim(); // to what it needs, once it is complete

private:
    friend class VYxMesher;
    friend class VYxMeshDivider;

    std::vector<PkGePoint3d> m_points;
    std::vector<PkGeVector3d> m_normals;
    std::vector<std::array<double, 2>> m_places; // parameters of the points on the surfaces; of flat faces maybe none
    mutable std::vector<VYxCurvatures> m_curvatures;
    std::vector<uint32_t> m_corners;
    std::vector<PkGePoint3d> m_edgePoints;
    // Where the range of each face or edge begins, and one past the last.
    std::vector<uint32_t> m_facePointStart, m_faceCornerStart, m_edgePointStart;
};

namespace vyx {
// The mesh lives as long as somebody has it, also without the body. Empty when the kernel fails.
std::shared_ptr<const VYxMesh> facet_body(const VYxBODY& body);
// The same surface in smaller pieces, for what changes along it: no side of a triangle is longer than that. 0 stands
// for any length, and lengths that would give millions of pieces for longer ones.
std::shared_ptr<const VYxMesh> facet_body(const VYxBODY& body, double longest);
// Another mesh of the body that comes so near to its surface, and at least as near as the usual one.
std::shared_ptr<const VYxMesh> refacet_body(const VYxBODY& body, double deflection);
} // namespace vyx
