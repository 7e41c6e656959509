#include "AnalysisBenchmark.h"

#include "Benchmark.h"
#include "QvVoObjects/AnalysisColoring.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "pkge232/Curves3d.h"

#include <numbers>

namespace {
constexpr int kFaces = 10'000;

// A disc with a rim of half cylinders.
VYxBODY MakeScallopedDisc()
{
    constexpr double kRadius = 1000;
    const auto at = [](int corner) {
        const double angle = 2 * std::numbers::pi * corner / kFaces;
        return PkGePoint3d{kRadius * std::cos(angle), kRadius * std::sin(angle), 0};
    };
    std::vector<vyx::OutlineCurve> rim;
    for (int i = 0; i < kFaces; ++i) {
        const PkGePoint3d start = at(i), end = at((i + 1) % kFaces), middle = start + (end - start) * 0.5;
        rim.push_back({std::make_shared<PkGeCircArc3d>(middle, PkGeVector3d::kZAxis, (start - middle).normal(),
                                                       start.distanceTo(middle), 0, std::numbers::pi),
                       "side" + std::to_string(i + 1)});
    }
    return vyx::create_extrusion({&rim, 1}, {0, 0, 1});
}
} // namespace

void MeasureAnalysis(std::ostream& output)
{
    const VYxBODY body = MakeScallopedDisc();
    const std::vector<VYxFACE> faces = vyx::get_all_faces(body);
    const double mesh = Milliseconds([&] { vyx::facet_body(body); });
    const VOxValueScale scale(-1, 1, true);
    const double draft = Milliseconds([&] { QVxAnalysisColoring::ByDraft(faces, PkGeVector3d::kZAxis, scale); });
    const double curvature =
        Milliseconds([&] { QVxAnalysisColoring::ByCurvature(faces, &VYxCurvatures::GetMean, scale); });
    output << faces.size() << " faces: mesh " << mesh << " ms, draft " << draft << " ms, curvature " << curvature
           << " ms\n";
}
