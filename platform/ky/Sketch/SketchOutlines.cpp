#include "ky/Sketch/SketchOutlines.h"

#include "ky/Assembly/AssemblyFeature.h"
#include "ky/Part/BodyFeature.h"
#include "ky/Sketch/ProfileFill.h"
#include "ky/Sketch/ProfileJoinedFill.h"
#include "ky/Sketch/ProfileMemory.h"

namespace kyx {

static bool IsUsed(const KYxPlanarSketch& sketch)
{
    return std::ranges::any_of(sketch.GetDependents(), [](const TQuRef<KYxNode>& each) {
        return TQuRefCast<KYxBodyFeature>(each) || TQuRefCast<KYxAssemblyFeature>(each);
    });
}

bool IsOfOlderFile(const KYxPlanarSketch& sketch)
{
    return !KYxProfileMemory::Of(sketch) && IsUsed(sketch);
}

void BeginOutlines(KYxPlanarSketch& sketch)
{
    if (IsOfOlderFile(sketch) || (KYxProfileMemory::Of(sketch) && FindBorders(sketch)))
        return;
    KYxProfileMemory::Begin(sketch);
    JudgeOutlines(sketch);
}

static Borders GetBorders(const ProfileFill& fill)
{
    return fill.HasOutline() ? Borders(fill.FindBorders()) : Borders();
}

Borders JudgeOutlines(const KYxPlanarSketch& sketch)
{
    const TQuRef<KYxProfileMemory> memory = KYxProfileMemory::Of(sketch);
    if (!memory)
        return FindBorders(sketch);
    ProfileGraph graph(sketch, ProfileGraph::ECuts::AtCrossings);
    const ProfileFill fill(graph, memory->GetKnown());
    memory->Take(fill.GetDepths());
    return GetBorders(fill);
}

Borders FindBorders(const KYxPlanarSketch& sketch, bool withNeighbours)
{
    ProfileGraph graph(sketch, ProfileGraph::ECuts::AtCrossings);
    if (!IsOfOlderFile(sketch)) {
        const TQuRef<KYxProfileMemory> memory = KYxProfileMemory::Of(sketch);
        return GetBorders(ProfileFill(graph, memory ? memory->GetKnown() : ProfileFill::Depths()));
    }
    const ProfileJoinedFill fill(graph);
    std::vector<ProfileBorder> borders;
    if (!withNeighbours || graph.HasCrossings() || fill.HasDividedHoles())
        borders = fill.FindBorders();
    else
        for (const std::vector<ProfileGraph::Way>& loop : graph.FindLoops())
            if (graph.BoundsRegion(loop))
                borders.push_back({graph.MakeLoop(loop, true)});
    return borders.empty() ? Borders() : borders;
}

} // namespace kyx
