#include "ky/Sketch/ProfileMemory.h"

#include "ky/Part/Part.h"
#include "ky/Sketch/SketchUtil.h"
#include "ky/Template/TemplateCopy.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <charconv>

TQU_HELPER_META_IMPL(KYxProfileMemory, KYxAttribute)

namespace {
struct SketchVisit
{
    TQuRef<KYxPlanarSketch> sketch;
    uint32_t number;
};

std::vector<SketchVisit>& OpenVisits()
{
    static std::vector<SketchVisit> visits;
    return visits;
}

bool IsOrShows(const KYxPlanarSketch& sketch, const TQuRefBase& other)
{
    return TQuRefBase(&sketch) == other || std::ranges::count(KYxSketchUtil::GetSketchBlockDefs(sketch), other);
}
} // namespace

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

void KYxProfileMemory::Forget(const KYxPlanarSketch& sketch)
{
    TQuRefDeleteTarget(Of(sketch));
}

// --- Visits ----------------------------------------------------------------------------------------------------------

void KYxProfileMemory::Enter(const TQuRef<KYxPlanarSketch>& sketch)
{
    static uint32_t s_lastVisit = 0;
    OpenVisits().push_back({sketch, ++s_lastVisit});
}

void KYxProfileMemory::Leave(const TQuRef<KYxPlanarSketch>& sketch)
{
    std::erase_if(OpenVisits(), [&](const SketchVisit& each) { return each.sketch == sketch; });
}

uint32_t KYxProfileMemory::FindVisit(const KYxPlanarSketch& sketch)
{
    uint32_t last = 0;
    for (const SketchVisit& each : OpenVisits())
        if (IsOrShows(sketch, each.sketch))
            last = std::max(last, each.number);
    return last;
}

bool KYxProfileMemory::IsNeededFor(const KYxPlanarSketch& sketch)
{
    return std::ranges::any_of(KYxComponent::Of(sketch)->GetAllFeatures(), [&](const TQuRef<KYxFeature>& each) {
        const auto other = TQuRefCast<KYxPlanarSketch>(each);
        return other && Of(*other) && IsOrShows(*other, TQuRefBase(&sketch));
    });
}
