#include "ky/Sketch/ProfileMemory.h"

#include "ky/Part/Part.h"
#include "ky/Sketch/SketchUtil.h"
#include "ky/Template/TemplateCopy.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <charconv>

TQU_HELPER_META_IMPL(KYxProfileMemory, KYxAttribute)

KYxProfileMemory::KYxProfileMemory() = default;

TQuRef<KYxProfileMemory> KYxProfileMemory::Of(const KYxPlanarSketch& sketch)
{
    return TQu::FindAttribute<KYxProfileMemory>(sketch);
}

void KYxProfileMemory::Begin(KYxPlanarSketch& sketch)
{
    TQuRef<KYxProfileMemory> memory = Of(sketch);
    if (!memory)
        memory = KYxNewAttribute<KYxProfileMemory>(sketch, *sketch.GetSegment());
    memory->m_sketch = TQuRef<KYxPlanarSketch>(&sketch);
    memory->m_depths = Depths();
    memory->m_visit = 0;
}

KYxProfileMemory::Depths KYxProfileMemory::GetKnown() const
{
    const uint32_t visit = FindVisit(*m_sketch.Get());
    return visit && m_visit == visit ? m_before : m_depths;
}

void KYxProfileMemory::Take(const Depths& depths)
{
    if (const uint32_t visit = FindVisit(*m_sketch.Get()); visit && m_visit != visit) {
        m_before = m_depths.Get();
        m_visit = visit;
    }
    if (depths != m_depths.Get())
        m_depths = depths;
}

void KYxProfileMemory::CopyTo(KYxPlanarSketch& copy, const KYxTemplateCopy& copies) const
{
    Depths depths;
    for (const auto& [name, depth] : m_depths.Get()) {
        const size_t start = std::min(name.find_first_of("0123456789"), name.size());
        uint32_t number = 0; // only of curves of its own: those of blocks are judged where they are drawn
        const auto [end, error] = std::from_chars(name.data() + start, name.data() + name.size(), number);
        if (const TQuRef<KYxNode> drawn = copies.CopyOf(m_sketch->GetFragment()->GetNode(number));
            drawn && end == name.data() + name.size())
            depths[name.substr(0, start) + std::to_string(drawn->GetNodeId())] = depth;
    }
    Begin(copy);
    Of(copy)->m_depths = depths;
}

uint32_t KYxProfileMemory::FindVisit(const KYxPlanarSketch& sketch)
{
    uint32_t last = sketch.GetVisit();
    for (const TQuRef<KYxSketchRigidSetDef>& block : KYxSketchUtil::GetSketchBlockDefs(sketch))
        last = std::max(last, block->GetVisit());
    return last;
}

bool KYxProfileMemory::IsNeededFor(const KYxPlanarSketch& sketch)
{
    const TQuRefBase drawn(&sketch);
    return std::ranges::any_of(KYxComponent::Of(sketch)->GetAllFeatures(), [&](const TQuRef<KYxFeature>& each) {
        const auto other = TQuRefCast<KYxPlanarSketch>(each);
        return other && Of(*other) &&
               (drawn == other || std::ranges::count(KYxSketchUtil::GetSketchBlockDefs(*other), drawn));
    });
}
