// What an analysis shows at a point of the edited part.
#include "Application.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Steps.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "steps/Part/GeometryAt.h"

#include <array>
#include <cmath>
#include <numbers>
#include <ostream>

namespace {
// The name of the nearest of six pure colours, by the sum of the differences in red, green and
// blue; alpha is not compared. For (0.9, 0.2, 0) red is 0.3 away and yellow 0.9, so it is "red".
// At equal distance the earlier name wins: (1, 0.5, 0) is 0.5 from both and also gives "red".
std::string DescribeColor(const JOxColor& color)
{
    static constexpr std::array<std::pair<const char*, JOxColor>, 6> kNames{{{"red", {1, 0, 0, 1}},
                                                                             {"yellow", {1, 1, 0, 1}},
                                                                             {"green", {0, 1, 0, 1}},
                                                                             {"cyan", {0, 1, 1, 1}},
                                                                             {"blue", {0, 0, 1, 1}},
                                                                             {"magenta", {1, 0, 1, 1}}}};
    return std::ranges::min_element(kNames, {},
                                    [&](const auto& each) {
                                        const JOxColor& name = each.second;
                                        return std::abs(name.red - color.red) + std::abs(name.green - color.green) +
                                               std::abs(name.blue - color.blue);
                                    })
        ->first;
}

// Prints one line: "nothing" where the face has no analysis colours, "stripes" where it is
// coloured but the analysis has no number for the point, and otherwise the number with its colour.
void Probe(const Application& application, const PkGePoint3d& point, std::ostream& output)
{
    const KYxWorkReference found = FindGeometry(application, point, VYxENTITY::Kind::Face);
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QIxBodyNode>(found.node);
    const VYxBODY shape = node->GetModelerBody();
    // The reference names the face only by its entity, which has to be looked up in the body
    // before the colouring and the analysis can be asked about it.
    const VYxFACE face(vyx::find_entity({&shape, 1}, found.entity));
    const std::shared_ptr<const VOxFaceColoring> coloring = node->GetAnalysisColoring();
    if (!coloring || !coloring->HasFace(face.GetIndex())) {
        output << "nothing\n";
        return;
    }
    const TQuRef<KYxPart> part = node->GetBody()->GetPart();
    const QVxShownAnalysis& analysis = VOxDataUtil::GetSceneTagMap().GetScene<QIxPartNode>(part)->GetShownAnalysis();
    const std::optional<double> value = analysis.GetValue(face, point);
    if (!value) {
        output << "stripes\n";
        return;
    }
    // Draft values are in radians and are printed in degrees: pi / 60 becomes 3.
    const bool isAngle = analysis.GetSettings().style.kind == VOxAnalysisStyle::Draft;
    const double shown = isAngle ? *value * 180 / std::numbers::pi : *value;
    constexpr double kDigits = 1000;
    // Rounds to three decimals, so that tiny numeric differences don't change the output. Adding
    // 0.0 turns a negative zero into a plain one: -0.0002 rounds to -0 and would otherwise be
    // printed as "-0".
    output << std::round(shown * kDigits) / kDigits + 0.0 << (isAngle ? " deg " : " ")
           << DescribeColor(*coloring->GetColorNear(face.GetIndex(), point)) << "\n";
}

// - `probe 2 0 1`: prints the value and the colour that the active analysis shows at that point of the edited part
const StepArea s_probeSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("probe", [&](Words& words) { Probe(application, ReadPoint3(words), scenario.Output()); });
});
} // namespace
