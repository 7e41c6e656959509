/*
 * Times three passes over the same cylinders and prints the total of each in milliseconds: making
 * their meshes, colouring their faces by draft along the z axis, and colouring them by mean
 * curvature. The bodies are made beforehand and stay out of the times.
 */
#include "benchmarks/AnalysisBenchmark.h"

#include "QvVoObjects/Analysis/AnalysisColoring.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "benchmarks/Benchmark.h"

#include <vector>

namespace {
// Makes 10002 faces, the number that is printed.
constexpr int kBodies = 3334; // cylinders, of three faces each
} // namespace

void MeasureAnalysis(std::ostream& output)
{
    std::vector<VYxBODY> bodies;
    for (int i = 0; i < kBodies; ++i)
        bodies.push_back(vyx::create_cylinder({0, 0, 0}, PkGeVector3d::kZAxis, 1, 2));
    // Times one whole pass over all bodies, not a single body.
    const auto measure = [&](const auto& action) {
        return Milliseconds([&] {
            for (const VYxBODY& body : bodies)
                action(body);
        });
    };
    const VOxValueScale scale(-1, 1, true);
    // Holds the meshes until the end, so that letting go of them isn't measured with the making.
    std::vector<std::shared_ptr<const VYxMesh>> shown;
    const double mesh = measure([&](const VYxBODY& body) { shown.push_back(vyx::facet_body(body)); });
    const double draft = measure([&](const VYxBODY& body) {
        QVxAnalysisColoring::ByDraft(vyx::get_all_faces(body), PkGeVector3d::kZAxis, scale);
    });
    const double curvature = measure([&](const VYxBODY& body) {
        QVxAnalysisColoring::ByCurvature(vyx::get_all_faces(body), &VYxCurvatures::GetMean, scale);
    });
    output << kBodies * 3 << " faces: mesh " << mesh << " ms, draft " << draft << " ms, curvature " << curvature
           << " ms\n";
}
