/*
 * Turns faces of a body into a colouring for its display list. The three public functions differ
 * in the look they pass and in how they place a point on it; ColorFaces does the rest. It facets
 * the body, then adds points, normals, triangles and places face by face under the index of the
 * face.
 */
#include "QvVoObjects/Analysis/AnalysisColoring.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Topology.h"

namespace {
// The function answers the places of a face's points.
template <class Look, class GetPlaces>
QVxAnalysisColoring::Coloring ColorFaces(std::span<const VYxFACE> faces, const Look& look, double longestFacet,
                                         const GetPlaces& getPlaces)
{
    if (faces.empty())
        return nullptr;
    // The body is found through the first face, and the others are looked up in the same mesh. A
    // face of another body would have no place in it.
    const std::shared_ptr<const VYxMesh> mesh = vyx::facet_body(vyx::find_owning_entity(faces.front()), longestFacet);
    const auto coloring = std::make_shared<VOxFaceColoring>(look, mesh);
    for (const VYxFACE& face : faces)
        coloring->AddFace(face.GetIndex(), {mesh->FacePoints(face), mesh->FaceNormals(face), mesh->FaceTriangles(face)},
                          getPlaces(*mesh, face));
    return coloring;
}
} // namespace

QVxAnalysisColoring::Coloring QVxAnalysisColoring::ByDraft(std::span<const VYxFACE> faces, const PkGeVector3d& pull,
                                                           const VOxValueScale& scale, double longestFacet)
{
    return ColorFaces(faces, scale, longestFacet, [&](const VYxMesh& mesh, const VYxFACE& face) {
        // One place for each normal of the mesh, in the same order, since places belong to the
        // points of the face.
        std::vector<float> places;
        for (const PkGeVector3d& normal : mesh.FaceNormals(face))
            places.push_back(scale.GetPlace(vyx::get_draft_angle(normal, pull)));
        return places;
    });
}

QVxAnalysisColoring::Coloring QVxAnalysisColoring::ByCurvature(std::span<const VYxFACE> faces,
                                                               const CurvatureValue& value, const VOxValueScale& scale,
                                                               double longestFacet)
{
    return ColorFaces(faces, scale, longestFacet, [&](const VYxMesh& mesh, const VYxFACE& face) {
        std::vector<float> places;
        for (const VYxCurvatures& curvatures : mesh.FaceCurvatures(face))
            places.push_back(scale.GetPlace(value(curvatures)));
        return places;
    });
}

QVxAnalysisColoring::Coloring QVxAnalysisColoring::WithStripes(std::span<const VYxFACE> faces,
                                                               const VOxMirroredStripes& stripes, double longestFacet)
{
    // Stripes show every facet. Where there are many faces, they are too small for that.
    constexpr size_t kMany = 1000;
    constexpr double kSmooth = 0.05; // of the body
    // A length that the caller gave stays. With 0, a body of diagonal 200 and 999 faces gets
    // facets up to 0.05 * 200 = 10; with 1000 faces the length stays 0.
    if (longestFacet <= 0 && !faces.empty() && faces.size() < kMany)
        longestFacet = kSmooth * vyx::get_entity_box(vyx::find_owning_entity(faces.front())).Diagonal();
    // Stripes need no value at the points, so the places stay empty.
    return ColorFaces(faces, stripes, longestFacet,
                      [](const VYxMesh&, const VYxFACE&) { return std::vector<float>(); });
}
