/*
 * Finds the faces whose picture has to be turned by a quarter to run on alike over common edges.
 * It derives for a face where the rows of its picture lead, compares that with the edge between
 * two neighbours, and spreads the answer from face to face. The first face of each connected group
 * stays as it is and is the measure for the others.
 */
#include "Vy-Qoj/Pictures.h"

#include "Jo/Texture.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"

#include <numbers>

namespace {
// Where the rows of a picture lead that the face takes as it likes, see VOxFacePicture.
PkGeVector3d GetRows(const VYxFACE& face, const PkGePoint3d& point)
{
    const PkGeVector3d normal = vyx::face_normal(face, point);
    const vyx::SurfaceEquation surface = vyx::get_surface_equation(face);
    switch (surface.kind) {
    case vyx::SurfaceEquation::Kind::Plane:
        return JOxGetPictureRows(normal);
    case vyx::SurfaceEquation::Kind::Cylinder:
    case vyx::SurfaceEquation::Kind::Cone:
        return surface.axis.crossProduct(normal).normal();
    case vyx::SurfaceEquation::Kind::Sphere:
        return PkGeVector3d::kZAxis.crossProduct(normal).normal();
    default:
        return std::abs(normal.x) > std::max(std::abs(normal.y), std::abs(normal.z)) ? PkGeVector3d::kYAxis
                                                                                     : PkGeVector3d::kXAxis;
    }
}

// The chord between 0.49 and 0.51 of the edge stands for its tangent in the middle. Up to 45° the
// rows count as along it; the absolute value makes the direction of the edge irrelevant.
bool RunsAlong(const VYxFACE& face, const VYxEDGE& edge)
{
    const PkGeVector3d way = vyx::edge_rel_param_position(edge, 0.51) - vyx::edge_rel_param_position(edge, 0.49);
    return std::abs(GetRows(face, vyx::edge_mid_position(edge)).dotProduct(way.normal())) > std::numbers::sqrt2 / 2;
}
} // namespace

bool vyx::get_uv_inconsistent_faces(const std::vector<VYxFACE>& faces, std::vector<VYxFACE>& inconsistent)
{
    inconsistent.clear();
    std::vector<std::optional<bool>> isTurned(faces.size());
    for (size_t first = 0; first < faces.size(); ++first) {
        if (isTurned[first])
            continue;
        isTurned[first] = false;
        std::vector<size_t> open{first}; // whose neighbours follow them
        while (!open.empty()) {
            const size_t one = open.back();
            open.pop_back();
            for (const VYxEDGE& edge : get_all_edges(faces[one]))
                for (const VYxFACE& neighbour : get_all_faces(edge)) {
                    const size_t other = size_t(std::ranges::find(faces, neighbour) - faces.begin());
                    // Neighbours outside the list are passed over, and a face keeps its first
                    // answer, which also ends the walk round closed rings.
                    if (other == faces.size() || isTurned[other])
                        continue;
                    const bool isAlike = RunsAlong(faces[one], edge) == RunsAlong(neighbour, edge);
                    // Alike takes over the state of this face, unlike the opposite: from false,
                    // alike gives false == true, so not turned, and unlike gives false == false,
                    // so turned.
                    isTurned[other] = *isTurned[one] == isAlike;
                    open.push_back(other);
                }
        }
    }
    for (size_t i = 0; i < faces.size(); ++i)
        if (*isTurned[i])
            inconsistent.push_back(faces[i]);
    return !inconsistent.empty();
}
