/*
 * Finds what a sketch fills by one shared routine, which starts from the outline depths that the
 * sketch remembers. FindBorders leaves that memory as it is, while JudgeOutlines writes the depths
 * it finds back into it.
 */
#include "ky/Sketch/SketchOutlines.h"

#include "ky/Sketch/ProfileFill.h"
#include "ky/Sketch/ProfileMemory.h"

namespace kyx {

void BeginOutlines(KYxPlanarSketch& sketch)
{
    // A sketch that has a memory but no outline now is begun afresh.
    if (KYxProfileMemory::Of(sketch) && FindBorders(sketch))
        return;
    KYxProfileMemory::Begin(sketch);
    JudgeOutlines(sketch);
}

static Borders Fill(const KYxPlanarSketch& sketch, const TQuRef<KYxProfileMemory>& memory, bool isToRemember)
{
    ProfileGraph graph(sketch, ProfileGraph::ECuts::AtCrossings);
    const ProfileFill fill(graph, memory ? memory->GetKnown() : ProfileFill::Depths());
    if (memory && isToRemember)
        memory->Take(fill.GetDepths());
    return fill.HasOutline() ? Borders(fill.FindBorders()) : Borders();
}

Borders FindBorders(const KYxPlanarSketch& sketch)
{
    return Fill(sketch, KYxProfileMemory::Of(sketch), false);
}

Borders JudgeOutlines(const KYxPlanarSketch& sketch)
{
    return Fill(sketch, KYxProfileMemory::Of(sketch), true);
}

} // namespace kyx
